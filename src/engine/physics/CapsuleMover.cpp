#include "engine/physics/CapsuleMover.h"
#include "engine/physics/CollisionBody.h"

namespace engine {

CLASS_TABLE(CapsuleMover, FIELD(m_height), FIELD(m_skinWidth), FIELD(m_slopeLimit), FIELD(m_layerMask))

/// One move under way.
class CapsuleMover::Slide {
public:
    Slide(CapsuleMover& mover, float reach)
        : m_capsule(mover.Body()),
          m_gap(std::max(mover.m_skinWidth, LeastGap)),
          m_flattest(std::cos(Radians(mover.m_slopeLimit))) {
        const Bounds& own = m_capsule.GetBounds();
        m_obstacles = mover.ObstaclesWithin(
            Bounds::FromCenter(own.Center(), own.Size() + Vector3::One() * (2.0f * (reach + m_gap))));
    }

    /// Walks up slopes; what is steeper is a wall.
    void Sideways(const Vector3& wanted) {
        Vector3 left = wanted;
        for (int turn = 0; turn < MostTurns && Dot(left, wanted) > 0.0f; ++turn) {
            std::optional<Vector3> normal = Advance(left);
            if (!normal) return;
            if (normal->y >= m_flattest) {
                contacts.below = true;
            } else {
                contacts.sides = true;
                normal = Normalize(Vector3{normal->x, 0.0f, normal->z});
                left.y = 0.0f;
            }
            left -= *normal * Dot(left, *normal);
        }
        // The edges of the ground's triangles may hold a capsule that stands a little within it.
        if (contacts.below && !contacts.sides && moved == Vector3()) Vertically(m_gap);
    }

    /// Stops at floors and ceilings, and slips off what is steeper.
    void Vertically(float wanted) {
        Vector3 left = Vector3::Up() * wanted;
        for (int turn = 0; turn < MostTurns && left.y * wanted > 0.0f; ++turn) {
            const std::optional<Vector3> normal = Advance(left);
            if (!normal) return;
            if (std::abs(normal->y) >= m_flattest) {
                (normal->y > 0.0f ? contacts.below : contacts.above) = true;
                return;
            }
            contacts.sides = true;
            left -= *normal * Dot(left, *normal);
        }
    }

    Vector3 moved;
    Contacts contacts;

private:
    static constexpr int MostTurns = 4;
    static constexpr float LeastGap = 0.002f; // what is nearer, a sweep takes as touching
    static constexpr float LeastMotion = 0.00001f;

    /// Goes as far as the way is free and takes that off `left`. Gives the normal of what ended the way.
    std::optional<Vector3> Advance(Vector3& left) {
        const float length = Length(left);
        if (length < LeastMotion) return std::nullopt;
        const Vector3 direction = left / length;
        std::optional<CollisionBody::Contact> first;
        for (const CollisionBody* obstacle : m_obstacles) {
            const auto contact = obstacle->Sweep(m_capsule, moved, direction * (length + m_gap));
            if (contact && (!first || contact->share < first->share)) first = contact;
        }
        // The gap is measured along the normal, so a flat approach stops earlier.
        const float way =
            first ? Clamp(first->share * (length + m_gap) + m_gap / Dot(first->normal, direction), 0.0f, length)
                  : length;
        moved += direction * way;
        left = direction * (length - way);
        return first ? std::optional(first->normal) : std::nullopt;
    }

    const CollisionBody& m_capsule;
    float m_gap;
    float m_flattest; // the least y of a floor's normal
    std::vector<const CollisionBody*> m_obstacles;
};

std::vector<const CollisionBody*> CapsuleMover::ObstaclesWithin(const Bounds& bounds) const {
    std::vector<const CollisionBody*> obstacles;
    for (Collider* collider : All()) {
        const GameObject& object = collider->Owner();
        if (!collider->IsSolid() || !(m_layerMask >> object.Layer() & 1u) || &object == &Owner()) continue;
        const CollisionBody& body = collider->Body();
        if (body.GetBounds().Overlaps(bounds) && !object.IsDescendantOf(Owner())) obstacles.push_back(&body);
    }
    return obstacles;
}

Contacts CapsuleMover::Move(const Vector3& displacement) {
    if (!IsActiveAndEnabled() || !std::isfinite(Length(displacement))) return {};
    if (GetBounds().IsNothing()) {
        Owner().SetPosition(Owner().Position() + displacement);
        return {};
    }
    const Vector3 sideways{displacement.x, 0.0f, displacement.z};
    Slide slide(*this, Length(sideways) + std::abs(displacement.y));
    slide.Sideways(sideways);
    slide.Vertically(displacement.y);
    Owner().SetPosition(Owner().Position() + slide.moved);
    return slide.contacts;
}

} // namespace engine
