/// Whether the player has seen a thing.
#pragma once

#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game {

enum class NewState : std::int32_t {
    Old = 0,
    OldButShowNew = 1, ///< seen, and shown as new until the player leaves the screen
    New = 2,
};
ENGINE_ENUM(NewState)

} // namespace game
