/// What the pointer knows of quick taps, for the few who ask.
///
/// A finger that taps on at a place, each time within 0.4 s, clicks only what it clicked there first: what has come up
/// under it since, the player hasn't seen yet.
#pragma once

#include <memory>

namespace engine {

class GameObject;

namespace Taps {

/// Gives what fills an object at the moment, as a record does a list's cell; null for nothing. Filled with something
/// else, the object counts as another one that has come up.
using FillingOf = std::shared_ptr<const void> (*)(const GameObject& object);
void SetFillingOf(FillingOf fillingOf);

/// Whether the finger's release is no click for that reason, for those who answer a release like a click.
bool IsStray(int fingerId);
/// Whether something came between the finger's press and its release, so that no click came of them. Until the next
/// frame.
bool HasMissed(int fingerId);

} // namespace Taps

} // namespace engine
