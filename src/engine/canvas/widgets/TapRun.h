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
    struct Sight {
        TapTarget target;
        Rect place;
    };

    Vector2 place;
    TapTarget pressed;
    std::vector<Sight> around; ///< As far as the next tap may go, the frontmost first.
    /// The same with what is closed to touches, as while a server is asked. Who presses nothing then means that.
    std::vector<Sight> behindVeil;

    /// Whether the next tap is for what lay there already. What the finger has pressed may have moved meanwhile.
    bool Showed(const Tap& next) const;
};

/// The taps of one finger after another, each near the last.
class TapRun {
public:
    /// The first one, or a later one that counts.
    void Add(const Tap& tap);
    void FramePassed(float seconds) { m_metFor += seconds; }
    /// A drag is no tap, and ends them.
    void End() { *this = TapRun(); }

    /// Whether nothing has come up there since the last one, if there was any.
    bool ShowedAlready(const Tap& next) const { return !m_last || m_last->Showed(next); }
    /// Whether the next press counts.
    bool Counts(const Tap& next);

private:
    std::optional<Tap> m_last;
    std::optional<Tap> m_met; ///< The first press that has met what came up since,
    float m_metFor = 0.0f;    ///< and how many seconds ago that was.
};

} // namespace engine
