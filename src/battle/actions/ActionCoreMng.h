/// Reads action files once and shares them between all objects that play them.
#pragma once

#include "core/Singleton.h"

namespace game {

class ActionCoreMng : public Singleton<ActionCoreMng> {
    friend Singleton;
    // TODO: read and keep the action files.
    ActionCoreMng() = default;
};

} // namespace game
