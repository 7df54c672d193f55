/*
 * Describes the shop's records to the engine and works out what they don't store: prices as text,
 * time left, amounts and summed odds. Most of it comes from the record's own fields. A personal
 * offer's end and a bonus's amount are in other records, which are looked up in ShopTF at each
 * call, so those answers depend on what it holds then.
 */
#include "records/server/ShopRecords.h"

#include "core/time/TimeManager.h"
#include "engine/base/NumberFormat.h"
#include "records/medals/MedalData.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"

namespace game {

// An ALIAS belongs to the field right before it, so the two must move together: goodsId is also
// read from "gID".
CLASS_TABLE(ShopGoodsInfo, FIELD(goodsId), ALIAS("gID"), FIELD(category), ALIAS("cate"), FIELD(icon), FIELD(name),
            FIELD(tagName), ALIAS("tn"), FIELD(tagBonus), ALIAS("tb"), FIELD(desc), FIELD(goodsType), ALIAS("gType"),
            FIELD(goodsValue), ALIAS("gVal"), FIELD(goodsQty), ALIAS("gQty"), FIELD(priceType), ALIAS("pType"),
            FIELD(price), FIELD(priceSale), ALIAS("pSale"), FIELD(coinItemID), ALIAS("coinID"), FIELD(coinItemCount),
            ALIAS("coinCnt"), FIELD(buyCount), ALIAS("dBuyCnt"), FIELD(resetType), ALIAS("dCnt"), FIELD(appointPickID),
            ALIAS("appoPickID"), FIELD(appointPickCount), ALIAS("appoPickCnt"), FIELD(sellType), FIELD(callType),
            FIELD(sort), FIELD(startTime), ALIAS("sTime"), FIELD(endTime), ALIAS("eTime"), FIELD(actorID),
            ALIAS("acID"), FIELD(actionTemplate), ALIAS("fab"), FIELD(bannerImg), FIELD(stepUpGroupID), FIELD(stepUp),
            FIELD(stepUpNextBuyGoodsID), FIELD(bannerName), FIELD(bannerDesc), FIELD(lastStep))
CLASS_TABLE(ShopPackageInfo, FIELD(packID), FIELD(sort), FIELD(itemType), FIELD(itemValue), FIELD(itemQty))
CLASS_TABLE(ShopBonusInfo, FIELD(bonusID), FIELD(itemType), FIELD(itemValue), FIELD(itemQty), FIELD(bonusType),
            FIELD(bonusValue), FIELD(bonusQty))
CLASS_TABLE(ShopPopupInfo, FIELD(gID), FIELD(vlt), FIELD(pImg), FIELD(ctype))
CLASS_TABLE(NoticeCoinInfo, FIELD(Key), FIELD(idx), FIELD(name), FIELD(icon), FIELD(pickID))
CLASS_TABLE(PurchaseHistoryInfo, FIELD(goodsId), ALIAS("gID"), FIELD(buyCount), ALIAS("bCnt"), FIELD(lastBuyTime),
            ALIAS("bTime"), FIELD(extra))
CLASS_TABLE(PurchaseHistoryInfos, FIELD(purHis))
CLASS_TABLE(RandomPickNoticeInfo, FIELD(nKey), FIELD(pickID), FIELD(pNm), FIELD(retTy), FIELD(labTy), FIELD(gr),
            FIELD(val), FIELD(prob), FIELD(qty))
CLASS_TABLE(RandomPickNoticeInfoData, FIELD(pickID), FIELD(pNoticeVer), FIELD(pNotices))

namespace {

std::int64_t SecondsUntil(std::int64_t time) {
    // Without a clock ServerNow() is 0, and the whole timestamp would pass for time left.
    if (!TimeManager::Instance()) return 0;
    const std::int64_t now = ServerNow();
    return time > now ? time - now : 0;
}

} // namespace

std::string ShopGoodsInfo::GetPriceString() const {
    // Groups thousands and uses the sale price if there is one: price 12000 with priceSale 9800
    // gives "9,800".
    return engine::Format("{0:#,0}", GetPrice());
}

std::int64_t ShopGoodsInfo::startRemainingTime() const {
    return isInfinityEvent() ? 0 : SecondsUntil(startTime);
}

std::int64_t ShopGoodsInfo::endRemainingTime() const {
    return isInfinityEvent() ? 0 : SecondsUntil(endTime);
}

std::int64_t ShopGoodsInfo::remainingTime() const {
    // With a sale from 100 to 500, this gives 60 at time 40, 300 at time 200 and 0 at time 600.
    if (!isPersonal()) return ServerNow() >= startTime ? endRemainingTime() : startRemainingTime();
    const engine::Ref<ShopTF> shop = FindHolder<ShopTF>();
    const std::shared_ptr<ShopPopupInfo> offer = shop ? shop->GetPopupItem(goodsId) : nullptr;
    // Not cut off at 0, unlike the branch above: an offer until 1000 gives -300 at time 1300. An
    // offer that isn't found gives 0, so 0 alone doesn't tell that one has just ended.
    return offer ? std::max<std::int64_t>(offer->vlt, 0) - ServerNow() : 0;
}

std::int32_t ShopPackageInfo::totalQty() const {
    // For a bonus line itemValue is the bonus's id and the line's own itemQty is ignored, even
    // when the bonus can't be found and the result is 0.
    if (static_cast<TableEnum::ItemType>(itemType) != TableEnum::ItemType::Shop_Bonus) return itemQty;
    const engine::Ref<ShopTF> shop = FindHolder<ShopTF>();
    const std::shared_ptr<ShopBonusInfo> bonus = shop ? shop->GetBonusItem(itemValue) : nullptr;
    return bonus ? bonus->totalQty() : 0;
}

std::int32_t ShopBonusInfo::totalQty() const {
    // Added in 64 bits and then clamped, so 2147483647 + 1 stays 2147483647 instead of
    // overflowing.
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(std::int64_t{itemQty} + bonusQty, INT32_MIN, INT32_MAX));
}

std::shared_ptr<BaseItemData> RandomPickNoticeInfo::GetItemData() const {
    if (labTy == TableEnum::lableType::Item) {
        const auto item = std::make_shared<RewardItemData>();
        item->Set(val, 0, qty);
        return item;
    }
    if (labTy != TableEnum::lableType::Medal) return nullptr;
    const auto character = std::make_shared<CharacterData>();
    character->SetCharacterID(val);
    return character;
}

const engine::OrderedMap<std::int32_t, float>& RandomPickNoticeInfoData::gradeProb() const {
    if (m_gradeProb) return *m_gradeProb;
    // Filled in before the loop, so that a gacha without rank lines is remembered too. Later
    // changes to pNotices don't reach the sums.
    m_gradeProb.emplace();
    // Lines of the same rank add up: 100 and 50 for rank 3 give 150. Character and item lines are
    // left out.
    for (const auto& line : pNotices)
        if (line->labTy == TableEnum::lableType::Grade) (*m_gradeProb)[line->gr] += static_cast<float>(line->prob);
    return *m_gradeProb;
}

} // namespace game
