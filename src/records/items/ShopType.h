/// Where the shop is opened from, which decides its tabs.
#pragma once

#include <cstdint>

namespace game {

enum class ShopType : std::int32_t { Lobby = 1, PVP = 2, Battle = 3 };

} // namespace game
