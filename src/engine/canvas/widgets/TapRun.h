/// Tells which presses count when a finger taps on at a place, by the rule in `Taps.h`.
#pragma once

#include "engine/canvas/widgets/Taps.h"
#include "engine/math/Vector2.h"
#include "engine/objects/GameObject.h"

namespace engine {

/// What a finger meets: something to be pressed, or else whatever lies there, as a panel; or nothing, as in the scene
/// beside it all.
struct TapTarget {
    Ref<GameObject> object;
    Taps::Meaning meaning = {};

    bool operator==(const TapTarget& other) const;
};

/// A press and its release.
struct Tap {
    Vector2 place;
    TapTarget pressed;
    /// The same, or what was closed to touches for the moment: then the finger presses nothing, but means that.
    TapTarget seen;

    bool IsFor(const TapTarget& target) const { return target == pressed || target == seen; }
};

/// The taps of one finger after another at one place. While that still shows what the last of them was for, nothing has
/// come up under the finger, and whatever it presses counts.
class TapRun {
public:
    /// What lies at a place now.
    using Look = TapTarget (*)(const Vector2& place);

    /// The first one, or a later one that counts.
    void Add(const Tap& tap);
    void FramePassed(float seconds) { m_metFor += seconds; }
    /// A drag is no tap, and ends them.
    void End() { *this = TapRun(); }
    bool HasBegun() const { return m_last.has_value(); }

    /// Whether the next press counts.
    bool Counts(const TapTarget& pressed, Look look);

private:
    std::optional<Tap> m_last;
    std::optional<TapTarget> m_met; ///< What a later press has met at its place instead,
    float m_metFor = 0.0f;          ///< and how many seconds ago the first one did.
};

} // namespace engine
