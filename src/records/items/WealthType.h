/// The currencies and charges of a player. Each is also the id of its row in the table of items.
#pragma once

#include "engine/classes/EnumTable.h"

#include <cstdint>

namespace game {

enum class WealthType : std::int32_t {
    None = 0,
    Gold = 1,
    Energy = 2,
    Cash = 3,
    CashPay = 4,
    PvPBattery = 5,
    PvPCoin = 6,
    FriendPoint = 7,
    SeasonPassPoint = 8,
    SeasonPassChangePoint = 9,
};
ENGINE_ENUM(WealthType)

} // namespace game
