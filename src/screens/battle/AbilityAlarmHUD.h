/// Short captions over actors that an action shows.
#pragma once

#include "engine/objects/Routine.h"

namespace game {

class AbilityAlarmHUD {
public:
    /// Makes them ready before the battle begins.
    // TODO: load the captions into their pool.
    static engine::Routine CacheAsync() { co_return; }
};

} // namespace game
