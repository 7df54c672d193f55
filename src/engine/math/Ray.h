/// A half line, and where it first meets planes and boxes.
#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Plane.h"

#include <optional>

namespace engine {

struct Ray {
    Vector3 origin;
    Vector3 direction = Vector3::Forward();

    constexpr Vector3 At(float distance) const { return origin + direction * distance; }

    /// The distance in lengths of `direction`, or none when the plane is parallel or behind.
    std::optional<float> Hit(const Plane& plane) const;

    /// The distance to the box; 0 from inside it.
    std::optional<float> Hit(const Bounds& bounds) const;

    constexpr bool operator==(const Ray&) const = default;
};

} // namespace engine
