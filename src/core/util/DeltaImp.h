/// A time counter: cool-downs, life times, fades. Its owner keeps it by value and updates it once a frame.
#pragma once

#include <concepts>
#include <string>

namespace game {

enum class VariationType {
    Increase = 0, ///< from 0 up to the maximum, then stops
    Decrease = 1, ///< from the maximum down to 0, then stops
    Loop = 2,     ///< from the maximum down to 0, and again from the maximum
    PingPong = 3, ///< down to 0, up to the maximum, and so on
};

/// Which end of its run a counter's `CustomRatio` looks at.
enum class CustomRatioDir { Forward = 0, Backward = 1 };

class DeltaImp {
public:
    /// With `ignoreFps` it runs on real time, whatever the game's time scale and that of the caller.
    DeltaImp(float value, VariationType type, bool ignoreFps);

    /// A counter that is at its end already.
    static DeltaImp zero() { return {0.0f, VariationType::Decrease, true}; }
    /// A counter that is one real second from its end.
    static DeltaImp one() { return {1.0f, VariationType::Decrease, true}; }

    void Reset();
    /// Starts again, or jumps to the end. Takes nothing but a bool, so that no number is mistaken for one.
    void Reset(std::same_as<bool> auto immediate) { Restart(immediate); }
    /// A new maximum; or, with `isRatio`, the same maximum and a place on the way: 0 is the start, 1 the end.
    void Reset(float value, bool isRatio);
    void Reset(float value, VariationType type, bool ignoreFps);

    /// Moves on by one frame. True while a stopping counter moves, and in the frames in which the others turn.
    bool Update(float timeScale);

    /// A ratio over the first or the last `range` seconds of the run, at rest during the others.
    float CustomRatio(float range, CustomRatioDir dir) const;

    float value() const { return m_delta; }
    void SetValue(float value) { m_delta = value; }
    float maxValue() const { return m_maxDelta; }
    float ratio() const { return m_maxDelta == 0.0f ? 0.0f : m_delta / m_maxDelta; }

    /// Whether a counter that stops is still running. Of the others, only a loop that stands at 0 says so.
    bool isActive() const;

    VariationType varType() const { return m_varType; }
    bool ignoreFps() const { return m_ignoreFps; }
    void SetIgnoreFps(bool ignoreFps) { m_ignoreFps = ignoreFps; }

    std::string ToString() const;

private:
    void Restart(bool immediate);
    float FrameTime(float timeScale) const;

    float m_delta = 0.0f;
    float m_maxDelta = 0.0f;
    bool m_pingPongForward = true;
    VariationType m_varType;
    bool m_ignoreFps;
};

} // namespace game
