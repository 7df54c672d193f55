#include "core/scene/TransformExtentions.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::GameObject;
using engine::Vector3;

void SetDefaultTransform(GameObject& object) {
    object.SetLocalScale(Vector3::One());
    object.SetLocalRotation({});
    object.SetLocalPosition({});
}

void Init(GameObject& object) {
    object.SetLocalPosition({});
    object.SetLocalScale(Vector3::One());
}

void SetLocalPositionX(GameObject& object, float x) {
    object.SetLocalPosition({x, object.LocalPosition().y, object.LocalPosition().z});
}

void SetLocalPositionY(GameObject& object, float y) {
    object.SetLocalPosition({object.LocalPosition().x, y, object.LocalPosition().z});
}

void SetLocalPositionZ(GameObject& object, float z) {
    object.SetLocalPosition({object.LocalPosition().x, object.LocalPosition().y, z});
}

void SetChildrenActive(GameObject& object, bool enable) {
    object.SetActive(enable);
    for (const engine::Ref<GameObject>& child : object.Children())
        if (child) SetChildrenActive(*child, enable);
}

engine::Ref<GameObject> FindChildren(const GameObject& object, std::string_view name) {
    if (const engine::Ref<GameObject> child = object.FindByPath(name)) return child;
    for (size_t index = 0; index < object.ChildCount(); ++index)
        if (const engine::Ref<GameObject> found = FindChildren(*object.Child(index), name)) return found;
    return nullptr;
}

float AngleBetweenOther(const Vector3& from, const Vector3& to) {
    constexpr float DegreesPerRadian = 57.29578f;
    // Rounding may take the product of two directions past 1.
    const float angle = std::acos(std::clamp(engine::Dot(from, to), -1.0f, 1.0f)) * DegreesPerRadian;
    return engine::Cross(from, to).y < 0.0f ? -angle : angle;
}

float AngleBetweenOther(const GameObject& object, const Vector3& direction) {
    return AngleBetweenOther(object.Forward(), direction);
}

float AngleBetweenOther(const GameObject& object, const GameObject& target) {
    return AngleBetweenOther(object, engine::Normalize(target.Position() - object.Position()));
}

} // namespace game
