#include "engine/physics/CollisionBody.h"

#include <btBulletCollisionCommon.h>

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

namespace engine {

namespace {

btVector3 ToBullet(const Vector3& vector) {
    return {vector.x, vector.y, vector.z};
}

Vector3 FromBullet(const btVector3& vector) {
    return {vector.x(), vector.y(), vector.z()};
}

struct NearestOnRay : btCollisionWorld::ClosestRayResultCallback {
    using ClosestRayResultCallback::ClosestRayResultCallback;

    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool isInWorld) override {
        if (result.m_localShapeInfo) triangle = static_cast<size_t>(result.m_localShapeInfo->m_triangleIndex);
        return ClosestRayResultCallback::addSingleResult(result, isInWorld);
    }

    size_t triangle = 0;
};

struct NearestInTheWay : btCollisionWorld::ClosestConvexResultCallback {
    using ClosestConvexResultCallback::ClosestConvexResultCallback;

    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isInWorld) override {
        constexpr float Grazing = -0.001f;
        const btVector3 direction = (m_convexToWorld - m_convexFromWorld).normalized();
        if (result.m_hitFraction >= m_closestHitFraction || result.m_hitNormalLocal.dot(direction) > Grazing)
            return m_closestHitFraction;
        return ClosestConvexResultCallback::addSingleResult(result, isInWorld);
    }
};

} // namespace

/// The object's scale is worked into it.
struct CollisionBody::Shape {
    std::vector<Vector3> vertices;
    std::vector<Vector2> secondUv;
    std::vector<int> indices;
    std::unique_ptr<btTriangleIndexVertexArray> triangles;
    std::unique_ptr<btCollisionShape> solid;
    btCollisionObject object;

    /// Null for a form without extent.
    static std::unique_ptr<Shape> Make(const ColliderForm& form, const Vector3& scale);
    void MakeTriangles(const Mesh& mesh, const Vector3& scale);
    Vector2 SecondUvAt(size_t triangle, const Vector3& point) const;
};

std::unique_ptr<CollisionBody::Shape> CollisionBody::Shape::Make(const ColliderForm& form, const Vector3& scale) {
    auto shape = std::make_unique<Shape>();
    const btVector3 stretch = ToBullet(scale).absolute();
    if (form.kind == ColliderForm::Kind::Mesh) {
        if (form.mesh) shape->MakeTriangles(*form.mesh, scale);
    } else if (form.kind == ColliderForm::Kind::Box) {
        const btVector3 half = ToBullet(form.size).absolute() * stretch / 2.0f;
        if (half.length2() > 0.0f) shape->solid = std::make_unique<btBoxShape>(half);
    } else if (const float radius = form.radius * std::max(stretch.x(), stretch.z()); radius > 0.0f) {
        shape->solid =
            std::make_unique<btCapsuleShape>(radius, std::max(form.height * stretch.y() - 2.0f * radius, 0.0f));
    }
    if (!shape->solid) return nullptr;
    shape->object.setCollisionShape(shape->solid.get());
    return shape;
}

void CollisionBody::Shape::MakeTriangles(const Mesh& mesh, const Vector3& scale) {
    for (const Vector3& vertex : mesh.Vertices())
        vertices.push_back(Scale(vertex, scale));
    secondUv = mesh.SecondUv();
    for (size_t subMesh = 0; subMesh < mesh.SubMeshCount(); ++subMesh)
        indices.insert(indices.end(), mesh.Indices(subMesh).begin(), mesh.Indices(subMesh).end());
    if (indices.empty()) return;
    if (scale.x * scale.y * scale.z < 0.0f) std::ranges::reverse(indices); // mirrored faces keep their front

    triangles = std::make_unique<btTriangleIndexVertexArray>(static_cast<int>(indices.size() / 3), indices.data(),
                                                             3 * sizeof(int), static_cast<int>(vertices.size()),
                                                             &vertices.front().x, sizeof(Vector3));
    constexpr size_t MostCompressedTriangles = size_t{1} << 21;
    solid = std::make_unique<btBvhTriangleMeshShape>(triangles.get(), indices.size() / 3 < MostCompressedTriangles);
}

Vector2 CollisionBody::Shape::SecondUvAt(size_t triangle, const Vector3& point) const {
    const Vector3 local = FromBullet(object.getWorldTransform().invXform(ToBullet(point)));
    const auto corner = [&](size_t index) { return static_cast<size_t>(indices[triangle * 3 + index % 3]); };
    // Each corner counts as much as the triangle between the point and the other two.
    Vector2 sum;
    float whole = 0.0f;
    for (size_t index = 0; index < 3; ++index) {
        const float area = Length(Cross(vertices[corner(index + 1)] - local, vertices[corner(index + 2)] - local));
        sum += secondUv[corner(index)] * area;
        whole += area;
    }
    return whole > 0.0f ? sum / whole : sum;
}

CollisionBody::CollisionBody() = default;
CollisionBody::~CollisionBody() = default;

void CollisionBody::Follow(const ColliderForm& form, const GameObject& object) {
    const uint32_t placeVersion = object.PlaceVersion();
    if (m_placeVersion == placeVersion && m_form == form) return;
    const Vector3 scale = object.WorldScale();
    if (!m_placeVersion || m_form != form || m_scale != scale)
        m_shape = IsFinite(scale) ? Shape::Make(form, scale) : nullptr;
    m_placeVersion = placeVersion;
    m_form = form;
    m_scale = scale;

    m_bounds = Bounds::Nothing();
    const Vector3 center = object.LocalToWorld().Point(form.center);
    if (!m_shape || !IsFinite(center)) return;
    const Quaternion turn = form.kind == ColliderForm::Kind::UprightCapsule ? Quaternion() : object.Rotation();
    const btTransform place({turn.x, turn.y, turn.z, turn.w}, ToBullet(center));
    m_shape->object.setWorldTransform(place);
    btVector3 lowest, highest;
    m_shape->solid->getAabb(place, lowest, highest);
    m_bounds = {FromBullet(lowest), FromBullet(highest)};
}

std::optional<RayHit> CollisionBody::Cast(const Ray& ray, float reach) const {
    constexpr float Room = 0.1f; // around the box, which may be flat
    if (m_bounds.IsNothing() || ray.direction == Vector3() || !IsFinite(ray.origin)) return std::nullopt;
    const Bounds around = Bounds::FromCenter(m_bounds.Center(), m_bounds.Size() + Vector3::One() * Room);
    const std::optional<float> entry = ray.Hit(around);
    if (!entry || !(*entry < reach)) return std::nullopt;

    // Only the piece that crosses the box is tested: a long ray would lose its digits.
    const float length = std::min(Length(around.Size()), reach - *entry);
    const btVector3 from = ToBullet(ray.At(*entry)), to = ToBullet(ray.At(*entry + length));
    NearestOnRay nearest(from, to);
    nearest.m_flags = btTriangleRaycastCallback::kF_FilterBackfaces;
    btCollisionWorld::rayTestSingle(btTransform(btMatrix3x3::getIdentity(), from),
                                    btTransform(btMatrix3x3::getIdentity(), to), &m_shape->object, m_shape->solid.get(),
                                    m_shape->object.getWorldTransform(), nearest);
    if (!nearest.hasHit()) return std::nullopt;

    RayHit hit;
    hit.distance = *entry + length * nearest.m_closestHitFraction;
    hit.point = ray.At(hit.distance);
    hit.normal = Normalize(FromBullet(nearest.m_hitNormalWorld));
    if (!m_shape->secondUv.empty()) hit.secondUv = m_shape->SecondUvAt(nearest.triangle, hit.point);
    return hit;
}

std::optional<CollisionBody::Contact> CollisionBody::Sweep(const CollisionBody& capsule, const Vector3& offset,
                                                           const Vector3& motion) const {
    const btVector3 from = capsule.m_shape->object.getWorldTransform().getOrigin() + ToBullet(offset);
    const btVector3 to = from + ToBullet(motion);
    NearestInTheWay nearest(from, to);
    btCollisionWorld::objectQuerySingle(static_cast<const btConvexShape*>(capsule.m_shape->solid.get()),
                                        btTransform(btMatrix3x3::getIdentity(), from),
                                        btTransform(btMatrix3x3::getIdentity(), to), &m_shape->object,
                                        m_shape->solid.get(), m_shape->object.getWorldTransform(), nearest, 0.0f);
    if (!nearest.hasHit()) return std::nullopt;
    return Contact{nearest.m_closestHitFraction, Normalize(FromBullet(nearest.m_hitNormalWorld))};
}

} // namespace engine
