/// Small questions about where objects are.
#pragma once

#include "engine/objects/GameObject.h"

namespace game {

/// Back to the place, turn and size of its parent.
void SetDefaultTransform(engine::GameObject& object);
/// Back to the place and size of its parent; the object stays turned as it is.
void Init(engine::GameObject& object);

// One number of the local position; the others stay.

void SetLocalPositionX(engine::GameObject& object, float x);
void SetLocalPositionY(engine::GameObject& object, float y);
void SetLocalPositionZ(engine::GameObject& object, float z);

/// Sets the own flag of the object and of each one below it.
void SetChildrenActive(engine::GameObject& object, bool enable);

/// The first object of that name below this one: each object's children come before what is below them. The name may
/// be a path ("Panel/Title").
engine::Ref<engine::GameObject> FindChildren(const engine::GameObject& object, std::string_view name);

/// Degrees from one direction to the other, both of length 1; seen from above, clockwise is positive. A zero one is
/// at 90.
float AngleBetweenOther(const engine::Vector3& from, const engine::Vector3& to);
/// Degrees from where the object looks to a direction, or to another object.
float AngleBetweenOther(const engine::GameObject& object, const engine::Vector3& direction);
float AngleBetweenOther(const engine::GameObject& object, const engine::GameObject& target);

} // namespace game
