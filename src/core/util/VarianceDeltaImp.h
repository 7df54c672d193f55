/// A value that moves over time: from one to another, or after a value that it follows, as a gauge does.
#pragma once

#include "core/util/DeltaImp.h"

namespace game {

class VarianceDeltaImp : public DeltaImp {
public:
    VarianceDeltaImp(float value, float delta, VariationType variationType, bool ignoreFps);

    static VarianceDeltaImp zero() { return {0.0f, 0.0f, VariationType::Decrease, true}; }
    /// One real second long; its value is 0.
    static VarianceDeltaImp one() { return {0.0f, 1.0f, VariationType::Decrease, true}; }

    using DeltaImp::Reset;
    /// Jumps to a value; the counter runs on.
    void Reset(float value);
    void Reset(float value, float delta, VariationType variationType, bool ignoreFps);
    /// Starts the way from one value to another, for `Update()`.
    void Reset(float curValue, float targetValue, float delta, VariationType variationType, bool ignoreFps);

    /// Moves on by one frame and gives the value on the way to the target.
    float Update();

    /// Moves on by one frame and gives what to show for the value followed. A change during a slide starts the slide
    /// anew from the value followed until then, not from the one shown.
    float Update(float value);

    /// The target of `Update()`; for `Update(value)`, where the slide comes from.
    float offsetValue() const { return m_offsetValue; }

    /// What the last `Update(value)` saw.
    bool isModify() const { return m_isModify; }
    bool isIncrease() const { return m_isIncrease; }
    bool isDecrease() const { return m_isDecrease; }
    float diffValue() const { return m_diffValue; }

private:
    float m_prevValue;
    float m_offsetValue;
    bool m_isModify = false;
    bool m_isIncrease = false;
    bool m_isDecrease = false;
    float m_diffValue = 0.0f;
};

} // namespace game
