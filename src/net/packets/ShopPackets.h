/// What the shop offers, as the server tells it.
#pragma once

#include <cstdint>

namespace game {

struct ShopGoodsInfo {
    std::int32_t goodsId = 0;
    std::int32_t goodsValue = 0; ///< What is sold: of medals, the character's id.
    std::int32_t sort = 0;
};

} // namespace game
