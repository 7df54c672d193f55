/// Rays against all colliders that are switched on. A mask has one bit for each layer that is looked at.
#pragma once

#include "engine/physics/Colliders.h"

namespace engine::Rays {

inline constexpr uint32_t AllLayers = 0xFFFFFFFF;
/// Names that no layer has add nothing.
uint32_t MaskOf(std::initializer_list<std::string_view> layerNames);

std::optional<RayHit> Nearest(const Ray& ray, float reach, uint32_t mask = AllLayers);
/// One hit for each collider, the nearest first.
std::vector<RayHit> All(const Ray& ray, float reach, uint32_t mask = AllLayers);

} // namespace engine::Rays
