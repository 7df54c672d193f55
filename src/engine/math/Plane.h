/// An endless plane: the points whose height along the normal is `-distance`.
#pragma once

#include "engine/math/Vector3.h"

namespace engine {

struct Plane {
    Vector3 normal = Vector3::Up();
    float distance = 0.0f;

    static Plane Through(const Vector3& point, const Vector3& normal) {
        const Vector3 unit = Normalize(normal);
        return {unit, -Dot(unit, point)};
    }

    /// Positive on the side that the normal points to.
    constexpr float Height(const Vector3& point) const { return Dot(normal, point) + distance; }

    constexpr bool operator==(const Plane&) const = default;
};

} // namespace engine
