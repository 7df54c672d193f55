/// Moves its object as an upright capsule that slides along solid colliders. To others it is a collider itself.
#pragma once

#include "engine/physics/Colliders.h"

namespace engine {

/// What a move ran into.
struct Contacts {
    bool sides = false; ///< Something too steep to walk on.
    bool above = false;
    bool below = false;
};

class CapsuleMover : public RoundCollider {
    ENGINE_CLASS(CapsuleMover, RoundCollider)

public:
    /// From wherever the object stands now: first sideways, then up or down. Colliders on the object and below it are
    /// not in its way. With a radius of 0 it passes through everything; switched off it stays where it is.
    Contacts Move(const Vector3& displacement);

    /// From end to end.
    float Height() const { return m_height; }
    void SetHeight(float height) { m_height = height; }
    /// The gap that it keeps.
    void SetSkinWidth(float width) { m_skinWidth = width; }
    /// One bit for each layer whose colliders are in its way.
    uint32_t LayerMask() const { return m_layerMask; }
    void SetLayerMask(uint32_t mask) { m_layerMask = mask; }

private:
    class Slide;

    ColliderForm Form() const override { return RoundForm(ColliderForm::Kind::UprightCapsule, m_height); }
    std::vector<const CollisionBody*> ObstaclesWithin(const Bounds& bounds) const;

    float m_height = 2.0f;
    float m_skinWidth = 0.01f;
    float m_slopeLimit = 45.0f; // degrees
    uint32_t m_layerMask = 0xFFFFFFFF;
};

} // namespace engine
