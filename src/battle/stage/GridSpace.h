/// Where a stage's grid lies in the world: moved and turned with its object, but never scaled.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

/// Until it is given an object, the two spaces are the same.
class GridSpace {
public:
    GridSpace() = default;
    explicit GridSpace(const engine::GameObject& applyTransform)
        : transMat(
              engine::Matrix4::Transform(applyTransform.Position(), applyTransform.Rotation(), engine::Vector3::One())),
          transMatInverse(engine::Inverse(transMat)) {}

    engine::Vector3 ToGrid(const engine::Vector3& world) const { return transMatInverse.Point(world); }
    engine::Vector3 ToWorld(const engine::Vector3& grid) const { return transMat.Point(grid); }

private:
    engine::Matrix4 transMat;
    engine::Matrix4 transMatInverse;
};

struct GridCell {
    std::int32_t col = 0;
    std::int32_t row = 0;

    bool operator==(const GridCell&) const = default;
};

} // namespace game
