/// The abilities that act on an actor, or that a projectile carries along.
#pragma once

#include "core/ComponentEx.h"

namespace game {

class MBAbilityState : public ComponentEx {
    ENGINE_CLASS(MBAbilityState, ComponentEx)
    // TODO: hold the abilities.
};

} // namespace game
