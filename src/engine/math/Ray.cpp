/*
 * Finds where a half line meets a plane or a box. Both tests give a multiple of the ray's
 * direction, so that direction needn't have length 1, and `At` turns the result back into a point.
 */
#include "engine/math/Ray.h"

namespace engine {

std::optional<float> Ray::Hit(const Plane& plane) const {
    const float approach = -Dot(plane.normal, direction);
    if (Approximately(approach, 0.0f)) return std::nullopt;
    // From height 6 with direction (0, -2, 0), approach is 2 and the result 3. Below the plane
    // both signs flip, so either side can be hit.
    const float distance = plane.Height(origin) / approach;
    return distance >= 0.0f ? std::optional(distance) : std::nullopt;
}

std::optional<float> Ray::Hit(const Bounds& bounds) const {
    float enter = 0.0f;
    float leave = std::numeric_limits<float>::infinity();
    const auto narrow = [&](float start, float step, float low, float high) {
        // Parallel to these two faces: dividing could give 0 / 0, so the start alone decides.
        if (step == 0.0f) return start >= low && start <= high;
        const float toLow = (low - start) / step;
        const float toHigh = (high - start) / step;
        enter = std::max(enter, std::min(toLow, toHigh));
        leave = std::min(leave, std::max(toLow, toHigh));
        return enter <= leave;
    };
    const bool hit = !bounds.IsNothing() && narrow(origin.x, direction.x, bounds.min.x, bounds.max.x) &&
                     narrow(origin.y, direction.y, bounds.min.y, bounds.max.y) &&
                     narrow(origin.z, direction.z, bounds.min.z, bounds.max.z);
    return hit ? std::optional(enter) : std::nullopt;
}

} // namespace engine
