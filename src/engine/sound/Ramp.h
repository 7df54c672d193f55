/// A number that moves to a new one in even steps, so that the change isn't heard as a click.
#pragma once

#include <cstdint>

namespace engine {

class Ramp {
public:
    explicit Ramp(float value) : m_value(value), m_target(value) {}

    float Target() const { return m_target; }
    bool IsMoving() const { return m_left > 0; }

    void Set(float value) {
        m_value = m_target = value;
        m_left = 0;
    }

    void MoveTo(float target, int64_t frames) {
        if (frames < 1) return Set(target);
        m_target = target;
        m_left = frames;
        m_step = (target - m_value) / static_cast<float>(frames);
    }

    float Next() {
        if (m_left == 0) return m_value;
        --m_left;
        return m_value = m_left == 0 ? m_target : m_value + m_step;
    }

private:
    float m_value;
    float m_target;
    float m_step = 0.0f;
    int64_t m_left = 0;
};

} // namespace engine
