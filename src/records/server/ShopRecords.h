/// What the shop and the gacha offer, and what the player has bought.
#pragma once

#include "engine/base/OrderedMap.h"
#include "records/ComponentItemData.h"
#include "records/items/WealthType.h"
#include "records/server/ServerRecord.h"
#include "tables/TableEnum.h"

namespace game {

class BaseItemData;

struct ShopGoodsInfo : ComponentItemData {
    ENGINE_RECORD(ShopGoodsInfo)
    // The window of goods that are always on sale.
    static constexpr std::int64_t InfinityEventStartTime = 978274800;
    static constexpr std::int64_t InfinityEventEndTime = 4102412400;

    std::int32_t goodsId = 0;
    std::int32_t category = 0;
    std::string icon;
    std::string name;
    std::string tagName;
    std::string tagBonus;
    std::string desc;
    std::int32_t goodsType = 0;
    std::int32_t goodsValue = 0; ///< What is sold: an item, a character, a kind of wealth or a gacha's pick.
    std::int32_t goodsQty = 0;
    std::int32_t priceType = 0; ///< A kind of wealth.
    std::int32_t price = 0;
    std::int32_t priceSale = 0;  ///< Below 1 without a sale.
    std::int32_t coinItemID = 0; ///< The gacha coin that pays for it.
    std::int32_t coinItemCount = 0;
    std::int32_t buyCount = 0; ///< The limit until the next reset, 0 for none.
    std::int32_t resetType = 0;
    std::int32_t appointPickID = 0; ///< A guaranteed pick.
    std::int32_t appointPickCount = 0;
    std::int32_t sellType = 0;
    std::int32_t callType = 0; ///< Not 0 for a personal offer, whose time is in a ShopPopupInfo.
    std::int32_t sort = 0;
    std::int64_t startTime = 0;
    std::int64_t endTime = 0;
    std::int32_t actorID = 0; ///< The character on the gacha's screen.
    std::string actionTemplate;
    std::string bannerImg;
    std::int32_t stepUpGroupID = 0;
    std::int32_t stepUp = 0; ///< Its step in the group, 0 for none.
    std::int32_t stepUpNextBuyGoodsID = 0;
    std::string bannerName;
    std::string bannerDesc;
    std::int32_t lastStep = 0; ///< The gacha's screen counts it.

    bool isInfinityEvent() const { return startTime == InfinityEventStartTime && endTime == InfinityEventEndTime; }
    bool isPersonal() const { return callType != 0; }
    bool hasBuyCountLimit() const { return buyCount != 0; }
    bool hasTotalBuyCountLimit() const { return hasBuyCountLimit() && resetType == 0; }

    bool hasPriceSaleEvent() const { return priceSale >= 1; }
    std::int32_t GetPrice() const { return hasPriceSaleEvent() ? priceSale : price; }
    std::int32_t GetEventPrice() const { return priceSale; }
    std::int32_t GetOriginalPrice() const { return price; }
    std::string GetPriceString() const;

    // In seconds; 0 for what is always on sale.

    std::int64_t startRemainingTime() const;
    std::int64_t endRemainingTime() const;
    /// The time until the sale starts, then until it ends. That of a personal offer gets negative.
    std::int64_t remainingTime() const;

    WealthType priceTypeAsEnum() const { return static_cast<WealthType>(priceType); }
    TableEnum::ItemType goodsTypeAsEnum() const { return static_cast<TableEnum::ItemType>(goodsType); }
    TableEnum::GoodsCategory categoryAsEnum() const { return static_cast<TableEnum::GoodsCategory>(category); }
    TableEnum::ShopGoodsResetType resetTypeAsEnum() const {
        return static_cast<TableEnum::ShopGoodsResetType>(resetType);
    }

    std::string_view prefix() const override { return "ShopItem"; }
};

/// One line of a package.
struct ShopPackageInfo {
    ENGINE_RECORD(ShopPackageInfo)
    std::int32_t packID = 0;
    std::int32_t sort = 0;
    std::int32_t itemType = 0;
    std::int32_t itemValue = 0;
    std::int32_t itemQty = 0;

    /// The line's amount; if it names a bonus, that of the bonus.
    std::int32_t totalQty() const;
};

struct ShopBonusInfo {
    ENGINE_RECORD(ShopBonusInfo)
    std::int32_t bonusID = 0;
    std::int32_t itemType = 0;
    std::int32_t itemValue = 0;
    std::int32_t itemQty = 0;
    std::int32_t bonusType = 0;
    std::int32_t bonusValue = 0;
    std::int32_t bonusQty = 0;

    std::int32_t totalQty() const;
};

/// A personal offer.
struct ShopPopupInfo {
    ENGINE_RECORD(ShopPopupInfo)
    std::int32_t gID = 0; ///< The goods.
    std::int64_t vlt = 0; ///< Until when it holds.
    std::string pImg;
    std::int32_t ctype = 0;
};

/// A gacha coin, as the notices show it.
struct NoticeCoinInfo {
    ENGINE_RECORD(NoticeCoinInfo)
    std::int32_t Key = 0;
    std::int32_t idx = 0;
    std::string name;
    std::string icon;
    std::int32_t pickID = 0;
};

struct PurchaseHistoryInfo {
    ENGINE_RECORD(PurchaseHistoryInfo)
    std::int32_t goodsId = 0;
    std::int32_t buyCount = 0; ///< Since the last reset.
    std::int64_t lastBuyTime = 0;
    std::int32_t extra = 0;
};

struct PurchaseHistoryInfos {
    ENGINE_RECORD(PurchaseHistoryInfos)
    RecordList<PurchaseHistoryInfo> purHis;
};

/// One line of a gacha's odds.
struct RandomPickNoticeInfo : ComponentItemData {
    ENGINE_RECORD(RandomPickNoticeInfo)
    std::int32_t nKey = 0;
    std::int32_t pickID = 0;
    std::string pNm; ///< The line's name.
    std::int32_t retTy = 0;
    TableEnum::lableType labTy{};
    std::int32_t gr = 0;  ///< The rank.
    std::int32_t val = 0; ///< The character or item.
    std::int32_t prob = 0;
    std::int32_t qty = 0;

    /// Null for a line that names neither a character nor an item.
    std::shared_ptr<BaseItemData> GetItemData() const;

    std::string_view prefix() const override { return "GachaProbData"; }
};

/// The odds of one gacha, as its screen keeps them.
struct RandomPickNoticeInfoData {
    ENGINE_RECORD(RandomPickNoticeInfoData)
    std::int32_t pickID = 0;
    std::string pNoticeVer;
    RecordList<RandomPickNoticeInfo> pNotices;

    /// The sums of the rank lines, by rank; worked out once.
    const engine::OrderedMap<std::int32_t, float>& gradeProb() const;

private:
    mutable std::optional<engine::OrderedMap<std::int32_t, float>> m_gradeProb;
};

} // namespace game
