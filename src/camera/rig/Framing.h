/// The arithmetic that the battle's cameras share.
#pragma once

#include "engine/math/Vector3.h"

#include <limits>
#include <optional>

namespace game::Framing {

/// The box around some units. Without any, its centre and its spread are infinite, which every ramp takes for far away.
class UnitBox {
public:
    void Add(const engine::Vector3& point);
    bool IsEmpty() const { return m_min.x > m_max.x; }
    engine::Vector3 Center() const { return m_min + (m_max - m_min) / 2.0f; }
    float Spread() const { return Length(m_max - m_min); }

private:
    static constexpr float Largest = std::numeric_limits<float>::max();

    engine::Vector3 m_min{Largest, Largest, Largest};
    engine::Vector3 m_max{-Largest, -Largest, -Largest};
};

/// 0 up to `low`, 1 from `high` on.
float Ramp(float value, float low, float high);
/// Stops on the target.
float Approach(float value, float target, float step);
/// One frame of game time at an even speed; the delay runs from 0, some three seconds for the whole way, to 100.
float Smooth(float ratio, float target, float delay);
/// Where a view meets the ground, if it does within 100 units.
std::optional<engine::Vector3> TerrainPoint(const engine::Vector3& eye, const engine::Vector3& direction);

} // namespace game::Framing
