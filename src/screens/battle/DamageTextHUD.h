/// The numbers that rise from actors when they are hit or healed.
#pragma once

#include "engine/objects/Routine.h"

namespace game {

class DamageTextHUD {
public:
    /// Makes them ready before the battle begins.
    // TODO: load the numbers into their pool.
    static engine::Routine CacheAsync() { co_return; }
};

} // namespace game
