/// One of the picks that the gacha's screen lists.
#pragma once

#include "records/ComponentItemData.h"
#include "records/server/ShopRecords.h"

namespace game {

class GachaGroupData : public ComponentItemData {
public:
    std::string_view prefix() const override { return "GachaGoodsInfo"; }

    /// The icon stays.
    void Set(std::int32_t pick, std::int32_t place, std::string name) {
        pickID = pick;
        sort = place;
        nameKey = std::move(name);
    }
    void Set(const NoticeCoinInfo& item) {
        Set(item.pickID, item.idx, item.name);
        icon = item.icon;
    }

    std::int32_t pickID = 0;
    std::int32_t sort = 99;
    std::string nameKey;
    std::string icon; ///< The path of a sprite.
};

} // namespace game
