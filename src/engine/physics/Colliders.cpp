#include "engine/physics/Colliders.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/physics/CollisionBody.h"

namespace engine {

CLASS_TABLE(RayHit, FIELD(collider), FIELD(point), FIELD(normal), FIELD(distance), FIELD(secondUv))
CLASS_TABLE(Collider, FIELD(m_solid))
CLASS_TABLE(BoxCollider, FIELD(m_center), FIELD(m_size))
CLASS_TABLE(RoundCollider, FIELD(m_center), FIELD(m_radius))
CLASS_TABLE(SphereCollider)
CLASS_TABLE(CapsuleCollider, FIELD(m_height))
CLASS_TABLE(MeshCollider, FIELD(m_mesh))

namespace {

std::vector<Collider*> g_colliders;

} // namespace

Vector2 RayHit::LightmapUv() const {
    const Ref<Renderer> renderer = collider ? collider->GetComponent<Renderer>() : nullptr;
    if (!renderer) return secondUv;
    const Vector4& place = renderer->LightmapPlace();
    return {secondUv.x * place.x + place.z, secondUv.y * place.y + place.w};
}

Collider::Collider() = default;
Collider::~Collider() = default;

std::span<Collider* const> Collider::All() {
    return g_colliders;
}

void Collider::OnEnable() {
    g_colliders.push_back(this);
}

void Collider::OnDisable() {
    std::erase(g_colliders, this);
}

const CollisionBody& Collider::Body() {
    if (!m_body) m_body = std::make_unique<CollisionBody>();
    m_body->Follow(Form(), Owner());
    return *m_body;
}

Bounds Collider::GetBounds() {
    return Body().GetBounds();
}

std::optional<RayHit> Collider::Cast(const Ray& ray, float reach) {
    if (!IsActiveAndEnabled()) return std::nullopt;
    std::optional<RayHit> hit = Body().Cast({ray.origin, Normalize(ray.direction)}, reach);
    if (hit) hit->collider = this;
    return hit;
}

ColliderForm MeshCollider::Form() const {
    return {.kind = ColliderForm::Kind::Mesh, .mesh = m_mesh, .meshVersion = m_mesh ? m_mesh->Version() : 0};
}

} // namespace engine
