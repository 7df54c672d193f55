/// What the player has bought in the shop.
#pragma once

#include <cstdint>

namespace game {

class ShopTF {
public:
    static bool HasPurchaseHistory(std::int32_t goodsId) { return false; }
};

} // namespace game
