/// A collider as Bullet knows it. For the sources of this folder.
///
/// There is no collision world: a scene has few colliders, and each must be asked before a query whether it has moved,
/// so its box is tested on the way.
#pragma once

#include "engine/physics/Colliders.h"

namespace engine {

class CollisionBody {
public:
    CollisionBody();
    ~CollisionBody();

    /// Takes over the object's place; the shape is made anew only for another form or scale.
    void Follow(const ColliderForm& form, const GameObject& object);

    /// Nothing for a form without extent.
    const Bounds& GetBounds() const { return m_bounds; }

    /// The ray's direction has length 1. The hit names no collider.
    std::optional<RayHit> Cast(const Ray& ray, float reach) const;

    struct Contact {
        float share; ///< How much of the motion passes until they touch.
        Vector3 normal;
    };
    /// Where a capsule, from `offset` beside its place, first runs into this body. What it leaves or only grazes
    /// doesn't count.
    std::optional<Contact> Sweep(const CollisionBody& capsule, const Vector3& offset, const Vector3& motion) const;

private:
    struct Shape;

    std::unique_ptr<Shape> m_shape;
    ColliderForm m_form;
    Vector3 m_scale;
    std::optional<uint32_t> m_placeVersion;
    Bounds m_bounds = Bounds::Nothing();
};

} // namespace engine
