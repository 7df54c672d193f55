#include "core/util/DeltaImp.h"

#include "engine/base/NumberFormat.h"
#include "engine/math/Scalar.h"
#include "engine/objects/Clock.h"

#include <algorithm>

namespace game {

DeltaImp::DeltaImp(float value, VariationType type, bool ignoreFps) : m_varType(type), m_ignoreFps(ignoreFps) {
    Reset(value, false);
}

void DeltaImp::Reset() {
    m_delta = m_varType == VariationType::Increase ? 0.0f : m_maxDelta;
}

void DeltaImp::Restart(bool immediate) {
    Reset();
    if (immediate) m_delta = m_varType == VariationType::Increase ? m_maxDelta : 0.0f;
}

void DeltaImp::Reset(float value, bool isRatio) {
    if (isRatio) {
        m_delta = m_varType == VariationType::Increase ? m_maxDelta * value : (1.0f - value) * m_maxDelta;
        return;
    }
    m_maxDelta = value;
    Reset();
}

void DeltaImp::Reset(float value, VariationType type, bool ignoreFps) {
    m_varType = type;
    m_ignoreFps = ignoreFps;
    Reset(value, false);
}

float DeltaImp::FrameTime(float timeScale) const {
    return m_ignoreFps ? engine::Clock::UnscaledDelta() : engine::Clock::Delta() * timeScale;
}

bool DeltaImp::Update(float timeScale) {
    switch (m_varType) {
    case VariationType::Increase:
        if (m_delta == m_maxDelta) return false;
        m_delta = std::min(m_delta + FrameTime(timeScale), m_maxDelta);
        return true;
    case VariationType::Decrease:
        if (m_delta == 0.0f) return false;
        m_delta = std::max(m_delta - FrameTime(timeScale), 0.0f);
        return true;
    case VariationType::Loop:
        m_delta -= FrameTime(timeScale);
        if (m_delta > 0.0f) return false;
        m_delta = m_maxDelta;
        return true;
    case VariationType::PingPong:
        if (m_pingPongForward) {
            m_delta -= FrameTime(timeScale);
            if (m_delta > 0.0f) return false;
            m_delta = 0.0f;
        } else {
            m_delta += FrameTime(timeScale);
            if (m_delta < m_maxDelta) return false;
            m_delta = m_maxDelta;
        }
        m_pingPongForward = !m_pingPongForward;
        return true;
    }
    return false;
}

float DeltaImp::CustomRatio(float range, CustomRatioDir dir) const {
    if (m_varType == VariationType::PingPong) return 0.0f;

    const bool nearStart = dir == CustomRatioDir::Forward;
    const bool rises = m_varType == VariationType::Increase;
    return nearStart == rises ? engine::Clamp01(m_delta / range)
                              : 1.0f - engine::Clamp01((m_maxDelta - m_delta) / range);
}

bool DeltaImp::isActive() const {
    switch (m_varType) {
    case VariationType::Increase:
        return m_delta != m_maxDelta;
    case VariationType::Decrease:
        return m_delta != 0.0f;
    case VariationType::Loop:
        return m_delta == 0.0f;
    case VariationType::PingPong:
        return false;
    }
    return false;
}

std::string DeltaImp::ToString() const {
    return engine::Format("{0},{1}", m_maxDelta, m_ignoreFps);
}

} // namespace game
