/// What the player has bought in the shop.
#pragma once

#include "tables/TableEnum.h"

#include "records/server/ShopRecords.h"

namespace game {

class ShopTF {
public:
    static bool HasPurchaseHistory(std::int32_t goodsId) { return false; }

    // TODO: the shop's requests and popups.
    static void RequestGoodsList(bool forcibly) {}
    static void ShowInventoryFullPopup(TableEnum::InvenType invenType) {}
    // TODO: the personal offers and the bonuses of the last list of goods.
    static std::shared_ptr<ShopPopupInfo> GetPopupItem(std::int32_t goodsId) { return nullptr; }
    static std::shared_ptr<ShopBonusInfo> GetBonusItem(std::int32_t bonusId) { return nullptr; }
};

} // namespace game
