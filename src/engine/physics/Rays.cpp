#include "engine/physics/Rays.h"
#include "engine/base/StableSort.h"
#include "engine/objects/Layers.h"

namespace engine {

uint32_t Rays::MaskOf(std::initializer_list<std::string_view> layerNames) {
    uint32_t mask = 0;
    for (const std::string_view name : layerNames)
        if (const int layer = Layers::Find(name); layer >= 0) mask |= 1u << layer;
    return mask;
}

std::optional<RayHit> Rays::Nearest(const Ray& ray, float reach, uint32_t mask) {
    const std::vector<RayHit> hits = All(ray, reach, mask);
    return hits.empty() ? std::nullopt : std::optional(hits.front());
}

std::vector<RayHit> Rays::All(const Ray& ray, float reach, uint32_t mask) {
    std::vector<RayHit> hits;
    for (Collider* collider : Collider::All()) {
        if (!(mask >> collider->Owner().Layer() & 1u)) continue;
        if (const std::optional<RayHit> hit = collider->Cast(ray, reach)) hits.push_back(*hit);
    }
    StableSort(hits, [](const RayHit& left, const RayHit& right) { return left.distance < right.distance; });
    return hits;
}

} // namespace engine
