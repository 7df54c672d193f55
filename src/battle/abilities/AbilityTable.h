/// What each ability does, worked out from the tables once.
#pragma once

#include "core/Singleton.h"

namespace game {

class AbilityTable : public Singleton<AbilityTable> {
    friend Singleton;
    // TODO: build the abilities from the tables, and drop them in Finalization.
    AbilityTable() = default;
};

} // namespace game
