/*
 * Takes the planes straight from the rows of the matrix and tests boxes against them, with the
 * normals pointing inwards.
 */
#include "engine/math/Frustum.h"

namespace engine {

Frustum::Frustum(const Matrix4& worldToClip) {
    for (int axis = 0; axis < 3; ++axis) {
        // Inside means -w <= x <= w in clip space. The left half, x + w >= 0, is row 3 plus row 0
        // applied to the point.
        const Vector4 low = worldToClip.Row(3) + worldToClip.Row(axis);
        const Vector4 high = worldToClip.Row(3) - worldToClip.Row(axis);
        m_planes[static_cast<std::size_t>(axis * 2)] = {low.XYZ(), low.w};
        m_planes[static_cast<std::size_t>(axis * 2 + 1)] = {high.XYZ(), high.w};
    }
}

bool Frustum::Touches(const Bounds& bounds) const {
    if (bounds.IsNothing()) return false;
    return std::all_of(m_planes.begin(), m_planes.end(), [&](const Plane& plane) {
        // The corner farthest along the normal; if even this one is behind the plane, the whole
        // box is.
        const Vector3 innermost{plane.normal.x < 0.0f ? bounds.min.x : bounds.max.x,
                                plane.normal.y < 0.0f ? bounds.min.y : bounds.max.y,
                                plane.normal.z < 0.0f ? bounds.min.z : bounds.max.z};
        return plane.Height(innermost) >= 0.0f;
    });
}

} // namespace engine
