/// The six planes around what a camera sees.
#pragma once

#include "engine/math/Bounds.h"
#include "engine/math/Plane.h"

#include <array>

namespace engine {

class Frustum {
public:
    /// From projection times view.
    explicit Frustum(const Matrix4& worldToClip);

    /// A box near a corner may count as touching though it is just outside.
    bool Touches(const Bounds& bounds) const;

private:
    std::array<Plane, 6> m_planes;
};

} // namespace engine
