/// The shop and its random picks.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// Goods of the shop.
struct THShop : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THShop, TableHeaderInt)
    TableEnum::GoodsCategory category{};
    std::string_view Icon;
    std::string_view name;
    std::string_view desc;
    TableEnum::ItemType goodsType{};
    int32_t goodsValue = 0;
    int32_t goodsQty = 0;
    int32_t priceType = 0;
    int32_t price = 0;
    int32_t priceSale = 0;
    int32_t coinItemID = 0;
    int32_t coinItemCount = 0;
    int32_t dailyBuyCount = 0;
    TableEnum::ShopGoodsResetType dailyCount{};
    int32_t appointPickID = 0;
    int32_t appointPickCount = 0;
    std::string_view billingIOS;
    std::string_view billingAOS;
    int32_t sellType = 0;
    int32_t sort = 0;
    std::string_view startTime;
    std::string_view endTime;
    int32_t actorID = 0;
    std::string_view tagName;
    std::string_view tagBonus;
    std::string_view actionPrefab;
    int32_t coupon = 0;
    std::string_view bannerImg;
    int32_t stepUpGroupID = 0;
    int32_t stepUp = 0;
    int32_t stepUpNextBuyGoodsID = 0;
    std::string_view bannerName;
    std::string_view bannerDesc;
    int32_t callType = 0;
    int32_t callValue = 0;
    int32_t callCount = 0;
    int32_t limitTime = 0;
    std::string_view popupImg;
    std::string_view code;
};

/// What comes with goods.
struct THShopBonus : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THShopBonus, TableHeaderInt)
    TableEnum::ItemType itemType{};
    int32_t itemValue = 0;
    int32_t itemQty = 0;
    TableEnum::ItemType bonusType{};
    int32_t bonusValue = 0;
    int32_t bonusQty = 0;
};

/// An item in a package.
struct THPackage : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPackage, TableHeaderInt)
    int32_t packID = 0;
    int32_t sort = 0;
    TableEnum::ItemType itemType{};
    int32_t itemValue = 0;
    int32_t itemQty = 0;
};

/// A possible result of a random pick or a choice box.
struct THRandomPick : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THRandomPick, TableHeaderInt)
    int32_t pickID = 0; ///< all results of a pick share it
    TableEnum::PickType pickType{};
    int32_t resultType = 0;  ///< a TableEnum::ItemType
    int32_t resultValue = 0; ///< THCharList for a medal, else THItemList
    int32_t resultQty = 0;
    int32_t prob = 0;
};

/// How likely a drawn medal's rank plays an effect, in percent.
struct THRandomPickEffect : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THRandomPickEffect, TableHeaderInt)
    int32_t group = 0; ///< step of the show, from 1
    int32_t effect = 0;
    int32_t probE = 0;
    int32_t probD = 0;
    int32_t probC = 0;
    int32_t probB = 0;
    int32_t probA = 0;
    int32_t probS = 0;
};

/// The odds that players are told.
struct THRandomPickNotice : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THRandomPickNotice, TableHeaderInt)
    int32_t pickID = 0;
    std::string_view pickName;
    int32_t resultType = 0;
    TableEnum::lableType lableType{};
    int32_t grade = 0;
    int32_t value = 0;
    int32_t qty = 0;
    int32_t prob = 0;
    int32_t visible = 0;
};

} // namespace game
