/// Tells which presses count when a finger taps on at a place, by the rule in `Taps.h`.
#pragma once

#include "engine/canvas/widgets/Taps.h"
#include "engine/math/Vector2.h"
#include "engine/objects/GameObject.h"

namespace engine {

/// What a finger meets: something to be pressed; or nothing, as in the scene beside it all.
struct TapTarget {
    Ref<GameObject> object;
    Taps::Meaning meaning = {};

    bool operator==(const TapTarget& other) const;
};

/// A press and its release.
struct Tap {
    int count = 1; ///< 1 for the first at its place.
    Vector2 place;
    TapTarget pressed;
    /// The same, or what was closed to touches for the moment: then the finger presses nothing, but means that.
    TapTarget seen;
    bool isMeant = true; ///< Nothing has come between press and release.
};

/// The taps of one finger after another at one place. They are for what was seen there at the first, also if that was
/// nothing, until the player has seen something else there.
class TapRun {
public:
    /// What lies at a place now; none where a veil hides it, as while a server is asked.
    using Look = std::optional<TapTarget> (*)(const Vector2& place);

    void Add(const Tap& tap);
    void FramePassed(float seconds, bool isTouched, Look look);
    /// A drag is no tap, and ends them.
    void End() { *this = TapRun(); }

    /// Whether a press that goes on with them counts.
    bool Counts(const TapTarget& pressed) const;

private:
    std::optional<TapTarget> m_meant; ///< What the taps are for,
    bool m_meansScene = false;        ///< and whether also for what lies beside the canvas.
    std::optional<Vector2> m_watched; ///< Their place, until the player has seen what lies there.
    TapTarget m_inSight;              ///< What lies there now,
    float m_inSightFor = 0.0f;        ///< and for how many seconds.
    float m_restedFor = 0.0f;         ///< Seconds without any finger.
};

} // namespace engine
