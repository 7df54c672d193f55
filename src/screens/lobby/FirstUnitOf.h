/// How screens find the actor that a stage's trigger file names to them.
#pragma once

#include "engine/objects/Ref.h"

namespace game {

class QZActor;

/// The first living actor of a unit group; absent without one, or without a stage.
engine::Ref<QZActor> FirstUnitOf(std::int32_t groupID);

} // namespace game
