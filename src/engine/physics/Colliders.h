/// Shapes that rays hit and that capsule movers slide along. They follow their objects at once, and nothing moves them.
#pragma once

#include "engine/draw/assets/Mesh.h"
#include "engine/math/Ray.h"
#include "engine/objects/GameObject.h"

#include <memory>

namespace engine {

class Collider;
class CollisionBody;

/// Where a ray met a collider.
struct RayHit {
    ENGINE_RECORD(RayHit)

    Ref<Collider> collider;
    Vector3 point;
    Vector3 normal;
    float distance = 0.0f;
    Vector2 secondUv; ///< On a mesh that has one.

    /// The second uv within the lightmap of the renderer on the collider's object.
    Vector2 LightmapUv() const;
};

/// A collider's shape in its object's space.
struct ColliderForm {
    enum class Kind { Box, Capsule, UprightCapsule, Mesh };

    Kind kind = Kind::Box;
    Vector3 center = {};
    Vector3 size = {};
    float radius = 0.0f;
    float height = 0.0f; ///< Up to twice the radius, a capsule is a sphere.
    Ref<Mesh> mesh = nullptr;
    uint32_t meshVersion = 0;

    bool operator==(const ColliderForm&) const = default;
};

class Collider : public Component {
    ENGINE_CLASS(Collider, Component)

public:
    /// All that are switched on, in that order.
    static std::span<Collider* const> All();

    /// Against this collider alone; none while it is switched off. Only the outside of a shape is hit.
    std::optional<RayHit> Cast(const Ray& ray, float reach);
    /// In the world.
    Bounds GetBounds();
    /// One that isn't solid is only there for rays.
    bool IsSolid() const { return m_solid; }

    /// Brought up to date with its form and place. For the sources of this folder.
    const CollisionBody& Body();

protected:
    Collider();
    ~Collider() override;

    void OnEnable() override;
    void OnDisable() override;

private:
    virtual ColliderForm Form() const = 0;

    bool m_solid = true;
    std::unique_ptr<CollisionBody> m_body;
};

class BoxCollider : public Collider {
    ENGINE_CLASS(BoxCollider, Collider)

public:
    const Vector3& Center() const { return m_center; }
    void SetCenter(const Vector3& center) { m_center = center; }
    const Vector3& Size() const { return m_size; }
    void SetSize(const Vector3& size) { m_size = size; }

private:
    ColliderForm Form() const override { return {.kind = ColliderForm::Kind::Box, .center = m_center, .size = m_size}; }

    Vector3 m_center;
    Vector3 m_size = Vector3::One();
};

/// What spheres, capsules and movers share. A radius of 0 collides with nothing.
class RoundCollider : public Collider {
    ENGINE_CLASS(RoundCollider, Collider)

public:
    const Vector3& Center() const { return m_center; }
    void SetCenter(const Vector3& center) { m_center = center; }
    float Radius() const { return m_radius; }
    void SetRadius(float radius) { m_radius = radius; }

protected:
    RoundCollider() = default;

    ColliderForm RoundForm(ColliderForm::Kind kind, float height) const {
        return {.kind = kind, .center = m_center, .radius = m_radius, .height = height};
    }

private:
    Vector3 m_center;
    float m_radius = 0.5f;
};

class SphereCollider : public RoundCollider {
    ENGINE_CLASS(SphereCollider, RoundCollider)

private:
    ColliderForm Form() const override { return RoundForm(ColliderForm::Kind::Capsule, 0.0f); }
};

/// Along its object's y.
class CapsuleCollider : public RoundCollider {
    ENGINE_CLASS(CapsuleCollider, RoundCollider)

public:
    /// From end to end.
    float Height() const { return m_height; }
    void SetHeight(float height) { m_height = height; }

private:
    ColliderForm Form() const override { return RoundForm(ColliderForm::Kind::Capsule, m_height); }

    float m_height = 2.0f;
};

class MeshCollider : public Collider {
    ENGINE_CLASS(MeshCollider, Collider)

public:
    Ref<Mesh> GetMesh() const { return m_mesh; }
    void SetMesh(const Ref<Mesh>& mesh) { m_mesh = mesh; }

private:
    ColliderForm Form() const override;

    AssetRef<Mesh> m_mesh;
};

} // namespace engine
