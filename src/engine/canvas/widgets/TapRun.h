/// Tells which presses count when a finger taps on at a place, by the rule in `Taps.h`.
#pragma once

#include "engine/canvas/widgets/Taps.h"
#include "engine/math/Rect.h"
#include "engine/objects/GameObject.h"

#include <vector>

namespace engine {

/// What a finger meets: something to be pressed, or else whatever lies there, as a panel; or nothing, as in the scene
/// beside it all.
struct TapTarget {
    Ref<GameObject> object;
    Taps::Meaning meaning = {};

    bool operator==(const TapTarget& other) const;
};

/// A press, and what could be seen then.
struct Tap {
    static constexpr float FarthestToNext = 0.25f; ///< Inches.

    struct Sight {
        TapTarget target;
        Rect place;
        bool isClosed = false; ///< To touches, as while a server is asked.
    };

    double time = 0.0; ///< Seconds that the player could see.
    Vector2 place;
    TapTarget pressed;
    bool isOnButton = false;   ///< Or on anything else that answers.
    std::vector<Sight> around; ///< As far as the next tap may go, the frontmost first.

    /// Whether the next tap is for what lay there already. What the finger is for may have moved meanwhile.
    bool Showed(const Tap& next) const;
};

/// The taps in one place, each soon after the last. Two thumbs that tap in turn have one run each.
class TapRun {
public:
    bool IsOver(double time) const;
    /// Whether a press there is the next of them.
    bool GoesOnAt(const Vector2& place) const;
    /// Whether that press counts. The first one does.
    bool Counts(const Tap& next) const;
    /// The finger has lifted, there and then. `met`: what had come up under it.
    void Add(const Tap& tap, double time, const Vector2& place, bool isStray, const std::optional<Tap>& met = {});

private:
    /// Whether nothing has come up there since the last one, if there was any.
    bool ShowedAlready(const Tap& next) const { return !m_last || m_last->Showed(next); }
    /// The last of `m_since` whose surroundings the player has seen by then.
    std::vector<Tap>::const_iterator LastSeen(double time) const;

    double m_endTime = 0.0;
    Vector2 m_endPlace;
    std::optional<Tap> m_last; ///< The last one that counted.
    std::vector<Tap> m_since;  ///< What fingers have met since then, in the last second and just before.
};

} // namespace engine
