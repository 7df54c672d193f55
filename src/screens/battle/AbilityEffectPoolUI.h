/// The signs over actors that an ability has taken hold.
#pragma once

#include "engine/objects/Routine.h"

namespace game {

class AbilityEffectPoolUI {
public:
    /// Makes them ready before the battle begins.
    // TODO: load the signs into their pool.
    static engine::Routine CacheAsync() { co_return; }
};

} // namespace game
