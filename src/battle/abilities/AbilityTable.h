/// What each ability does, worked out from the tables once.
#pragma once

#include "core/Singleton.h"

namespace game {

class AbilityTable : public Singleton<AbilityTable> {
    friend Singleton;
    AbilityTable() = default;
};

} // namespace game
