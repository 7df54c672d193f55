#include "core/util/VarianceDeltaImp.h"

namespace game {

VarianceDeltaImp::VarianceDeltaImp(float value, float delta, VariationType variationType, bool ignoreFps)
    : DeltaImp(delta, variationType, ignoreFps), m_prevValue(value), m_offsetValue(value) {}

void VarianceDeltaImp::Reset(float value) {
    m_prevValue = value;
    m_offsetValue = value;
}

void VarianceDeltaImp::Reset(float value, float delta, VariationType variationType, bool ignoreFps) {
    Reset(value, value, delta, variationType, ignoreFps);
}

void VarianceDeltaImp::Reset(float curValue, float targetValue, float delta, VariationType variationType,
                             bool ignoreFps) {
    DeltaImp::Reset(delta, variationType, ignoreFps);
    m_prevValue = curValue;
    m_offsetValue = targetValue;
}

float VarianceDeltaImp::Update() {
    if (!DeltaImp::Update(1.0f)) return m_offsetValue;
    // Not left to the formula: the target must come out exactly.
    const float rest = ratio();
    return rest == 0.0f ? m_offsetValue : m_offsetValue + (m_prevValue - m_offsetValue) * rest;
}

float VarianceDeltaImp::Update(float value) {
    m_isModify = value != m_prevValue;
    m_isIncrease = m_isModify && value > m_prevValue;
    m_isDecrease = m_isModify && !m_isIncrease;
    m_diffValue = 0.0f;
    if (m_isModify) {
        m_diffValue = value - m_prevValue;
        m_offsetValue = m_prevValue;
        m_prevValue = value;
        Reset();
    }

    if (!DeltaImp::Update(1.0f)) return value;
    const float rest = ratio();
    const float shown = value - (value - m_offsetValue) * rest;
    if (rest == 0.0f) m_offsetValue = shown;
    return shown;
}

} // namespace game
