/*
 * Turns the few joints a character lists into a full skeleton, and builds small shapes that
 * characters share. The constructor fills in the twins and the root once; Scale then changes all
 * of them together, in place. The shape helpers keep no state: Bolt and Puffs return a solid that
 * the caller still has to place, while AddFlower adds its piece straight to the sculpture it is
 * given.
 */
#include "Character.h"

Skeleton::Skeleton(std::initializer_list<std::pair<const Bone, Vector3>> joints) : m_joints(joints) {
    // emplace never overwrites, so a joint that was listed by hand wins over the mirrored one.
    // Hips must be among the joints, or the lookup for the root throws.
    for (const auto& [bone, place] : joints)
        m_joints.emplace(Twin(bone), Vector3{-place.x, place.y, place.z});
    // The game pins the root's x and z to zero while a clip moves the actor.
    m_joints.emplace(Root, Vector3{0, m_joints.at(Hips).y, 0});
}

void Skeleton::Scale(float factor) {
    for (auto& [bone, place] : m_joints)
        place *= factor;
}

void AddFlower(Sculpture& sculpture, const Vector3& center, const Vector3& facing, float radius, Rgb petals,
               Bone bone) {
    // The petals are laid out around the origin facing up, then turned and moved. The paint ball
    // comes after that, so its centre needs the same turn.
    const Quaternion turn = Quaternion::FromTo(Vector3::Up(), facing);
    const Vector3 petal = Vector3{0.42f, 0.22f, 0.42f} * radius;
    Solid flower = Ball({0, radius * 0.08f, 0}, radius * 0.32f);
    for (float angle = 0; angle < 360; angle += 72)
        flower = flower.With(Egg(Around(angle) * (radius * 0.62f), petal), radius * 0.08f);
    sculpture.Add(petals, flower.Turned(turn).Moved(center), bone)
        .Paint(0xFFCE3D, Ball(center + turn * Vector3{0, radius * 0.2f, 0}, radius * 0.36f));
}

Solid Bolt(float height) {
    // The outline is one unit tall and is rounded before it is scaled, so the rounding grows with
    // the height.
    const Shape flash =
        Polygon({{-0.08f, 0}, {0.1f, 0}, {0.26f, 0.56f}, {0.04f, 0.52f}, {0.14f, 1}, {-0.24f, 0.3f}, {0, 0.34f}});
    return Cushion(Scaled(Grown(flash, 0.035f), height), height * 1.1f, height * 0.075f, height * 0.075f);
}

Solid Puffs(const std::vector<Knot>& balls) {
    // Needs at least one ball. Each further ball blends over a fifth of its own radius.
    Solid puffs = Ball(balls.front().center, balls.front().radius);
    for (size_t index = 1; index < balls.size(); ++index)
        puffs = puffs.With(Ball(balls[index].center, balls[index].radius), balls[index].radius * 0.2f);
    return puffs;
}
