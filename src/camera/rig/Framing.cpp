/*
 * Measures how far units spread and moves values towards targets at a limited pace, for cameras
 * that frame a battle.
 */
#include "camera/rig/Framing.h"

#include "engine/objects/Clock.h"
#include "engine/physics/Rays.h"

namespace game::Framing {

void UnitBox::Add(const engine::Vector3& point) {
    m_min = {std::min(m_min.x, point.x), std::min(m_min.y, point.y), std::min(m_min.z, point.z)};
    m_max = {std::max(m_max.x, point.x), std::max(m_max.y, point.y), std::max(m_max.z, point.z)};
}

// An infinite value leaves by the second return and never reaches the division. Ramp(15, 10, 20)
// gives 0.5.
float Ramp(float value, float low, float high) {
    if (value < low) return 0.0f;
    if (value > high) return 1.0f;
    return engine::Clamp01((value - low) / (high - low));
}

float Approach(float value, float target, float step) {
    return value < target ? std::min(value + step, target) : std::max(value - step, target);
}

// At delay 1 the ratio moves by 100/300 per second, at 100 only by 1/300, which takes 300 seconds
// for the whole way.
float Smooth(float ratio, float target, float delay) {
    return Approach(ratio, target, (101.0f - delay) / 300.0f * engine::Clock::Delta());
}

std::optional<engine::Vector3> TerrainPoint(const engine::Vector3& eye, const engine::Vector3& direction) {
    const auto hit = engine::Rays::Nearest({eye, direction}, 100.0f, engine::Rays::MaskOf({"Terrain"}));
    return hit ? std::optional(hit->point) : std::nullopt;
}

} // namespace game::Framing
