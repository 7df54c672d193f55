#include "screens/shop/ShopItems.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "state/shop/ShopTF.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/popups/MedalDetailPopup.h"
#include "ui/parts/wealth/IconAndText.h"

namespace game {

CLASS_TABLE(ShopItem, FIELD(icon), FIELD(nameText), FIELD(subNameText), FIELD(bonusRoot), FIELD(bonusText),
            FIELD(remainTimeRoot), FIELD(remainTimeDescText), FIELD(remainingTimeText), FIELD(buyLimitRoot),
            FIELD(buyLimitText), FIELD(price), FIELD(priceEventRoot), FIELD(originalPriceText), FIELD(button),
            FIELD(enableRoot), FIELD(disableRoot), FIELD(disableLineText), FIELD(disableText), FIELD(rewardX2Mark),
            FIELD(sellTypeSelector), FIELD(goodsCategorySelector), METHOD(OnClickDetail), METHOD(OnNotClick))
CLASS_TABLE(ShopItems, LIST_EVENTS, FIELD(onAskSortList), METHOD(OnSelectSort))

namespace {

/// The moment that its time runs to; 0 for none.
std::int64_t CountdownTarget(const ShopGoodsInfo& goods) {
    if (!goods.isInfinityEvent()) return goods.startRemainingTime() > 0 ? goods.startTime : goods.endTime;
    const auto offer = goods.isPersonal() ? Holder<ShopTF>().GetPopupItem(goods.goodsId) : nullptr;
    return offer ? offer->vlt : 0;
}

} // namespace

// Why goods can't be bought

std::string_view ShopItem::GetDisableDesc(const GoodsRef& goods) {
    const ShopTF& shop = Holder<ShopTF>();
    alarmText = {};
    if (!shop.CheckBuyCount(goods)) return "SHOP_DAILY_BUY_COUNT_3";
    if (!ShopTF::CheckEventStartTime(goods)) return "SHOP_DAILY_BUY_COUNT_5";
    if (shop.CheckDuplicateTermServer(goods)) return "SPASS_KEY_BUY_TAG_2";
    if (!ShopTF::CheckBuySeasonPassPoint(goods)) {
        alarmText = "SPASS_KEY_FULLRANK_ALT";
        return "SPASS_KEY_BUY_TAG_2";
    }
    if (ShopTF::CheckBuySeasonPremiumPass(goods)) return {};
    alarmText = "SPASS_KEY_BUY_ALT";
    return "SPASS_KEY_BUY_TAG_1";
}

std::string_view ShopItem::GetDisableLineDesc(const GoodsRef& goods) {
    const ShopTF& shop = Holder<ShopTF>();
    if (!shop.CheckBuyCount(goods) || !ShopTF::CheckEventStartTime(goods)) return "SHOP_SOLDOUT";
    const bool isOfUse = !shop.CheckDuplicateTermServer(goods) && ShopTF::CheckBuySeasonPassPoint(goods) &&
                         ShopTF::CheckBuySeasonPremiumPass(goods);
    if (!isOfUse) return "SPASS_KEY_BUY_TAG_2";
    const bool hasRunOut = goods->isPersonal() && !shop.CheckBuyPersonalItem(goods->goodsId);
    return hasRunOut ? "SHOP_BUY_FAIL_4" : "";
}

std::string ShopItem::GetResetRemainTimeText(const GoodsRef& goods) {
    constexpr std::int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
    const std::int64_t seconds = ShopTF::GetResetRemainTime(goods);
    const StringMng& texts = StringMng::Instance();
    if (seconds < 1) return {};
    if (seconds >= Day) return texts.GetFormattedString("SHOP_TIME_DAY", seconds / Day);
    if (seconds >= Hour) return texts.GetFormattedString("SHOP_TIME_HOUR", seconds / Hour);
    return texts.GetFormattedString("SHOP_TIME_MIN", std::max<std::int64_t>(seconds / Minute, 1));
}

// Filling a cell

bool ShopItem::Set() {
    const GoodsRef goods = Data();
    if (!goods) return false;
    needBuyCountTextUpdate = goods->hasBuyCountLimit() && !goods->hasTotalBuyCountLimit();
    needActiveCheck = goods->remainingTime() >= 1 || needBuyCountTextUpdate;
    needEventCheck = Holder<EventTF>().HasDoingOrComingShopEvent(goods->goodsId);
    savedActive = IsEnableItem(goods);

    SetEnabledLook(goods);
    Parts::SetPicture(icon, goods->icon);
    SetNames(*goods);
    sellTypeSelector.Set(static_cast<SellType>(goods->sellType));
    goodsCategorySelector.Set(goods->categoryAsEnum());
    SetPrice(*goods);
    SetRemainTime(*goods);
    SetBuyLimit(goods);
    SetRewardX2Mark(*goods);
    StartUpdate();
    return true;
}

void ShopItem::SetEnabledLook(const GoodsRef& goods) {
    Parts::Show(enableRoot, savedActive);
    Parts::Show(disableRoot, !savedActive);
    Parts::SetTextKey(disableText, GetDisableDesc(goods));
    Parts::SetTextKey(disableLineText, GetDisableLineDesc(goods));
    if (button) button->SetInteractable(savedActive);
}

void ShopItem::SetNames(const ShopGoodsInfo& goods) {
    Parts::SetTextKey(nameText, goods.name);
    Parts::Show(subNameText, !goods.tagName.empty());
    Parts::SetTextKey(subNameText, goods.tagName);
    if (!bonusRoot || !bonusText) return;
    bonusRoot->SetActive(!goods.tagBonus.empty());
    Parts::SetTextKey(bonusText, goods.tagBonus);
}

void ShopItem::SetPrice(const ShopGoodsInfo& goods) {
    if (price)
        price->SetPrice(goods.priceTypeAsEnum(), goods.GetPrice(), goods.GetPriceString(),
                        IconAndPrice::ApplyColor::No);
    Parts::Show(priceEventRoot, goods.hasPriceSaleEvent());
    if (goods.hasPriceSaleEvent())
        Parts::SetText(originalPriceText, engine::Format("{0:#,0}", goods.GetOriginalPrice()));
}

void ShopItem::SetRemainTime(const ShopGoodsInfo& goods) {
    if (!remainTimeRoot || !remainingTimeText || !remainTimeDescText) return;
    const std::int64_t target = CountdownTarget(goods);
    remainTimeRoot->SetActive(target > ServerNow());
    if (!remainTimeRoot->IsActiveSelf()) return;
    remainingTimeText->SetTargetTime(target);
    remainTimeDescText->SetTextByTableID(goods.startRemainingTime() > 0 ? "SHOP_TIME_START" : "SHOP_TIME_END");
}

void ShopItem::SetBuyLimit(const GoodsRef& goods) {
    if (!buyLimitRoot || !buyLimitText) return;
    buyLimitRoot->SetActive(goods->hasBuyCountLimit());
    if (!goods->hasBuyCountLimit()) return;
    const std::int64_t bought = Holder<ShopTF>().GetShopGoodsBuyCount(goods);
    const std::int64_t left = std::max<std::int64_t>(goods->buyCount - bought, 0);
    if (goods->hasTotalBuyCountLimit())
        buyLimitText->SetTextByTableID("SHOP_DAILY_BUY_COUNT_1", {left});
    else if (left == 0)
        Parts::SetText(disableText, GetResetRemainTimeText(goods));
    else
        buyLimitText->SetTextByTableID("SHOP_DAILY_BUY_COUNT_2",
                                       {goods->resetType, left, GetResetRemainTimeText(goods)});
}

void ShopItem::SetRewardX2Mark(const ShopGoodsInfo& goods) {
    Parts::Show(rewardX2Mark, Holder<EventTF>().HasDoingShopEvent(EventInfo::Type::ShopFirstRewardX2, goods.goodsId));
}

// Keeping it current

void ShopItem::StartUpdate() {
    StopUpdate();
    if (needActiveCheck || needBuyCountTextUpdate || needEventCheck)
        m_updating = engine::AsyncStepExecutor::Start(UpdateTimeText());
}

engine::Routine ShopItem::UpdateTimeText() {
    // A cell that was never active is destroyed without being disabled.
    const engine::Ref<ShopItem> self = this;
    const GoodsRef goods = Data();
    while (true) {
        co_await engine::WaitSeconds(1.0f);
        if (!self) co_return;
        if (needActiveCheck && IsEnableItem(goods) != savedActive) break;
        if (needBuyCountTextUpdate) SetBuyLimit(goods);
        if (needEventCheck) SetRewardX2Mark(*goods);
        if (remainingTimeText && remainingTimeText->DeltaSeconds() <= 0) SetRemainTime(*goods);
    }
    Set();
}

// Its buttons

void ShopItem::OnClickDetail() {
    const GoodsRef goods = Data();
    if (!goods) return;
    if (goods->categoryAsEnum() == TableEnum::GoodsCategory::Package)
        return Holder<ShopTF>().ShowBuyPopup(goods, nullptr, nullptr, true);
    if (goods->categoryAsEnum() != TableEnum::GoodsCategory::Medal) return;
    if (const auto medal = std::make_shared<MedalData>(); medal->Set(goods->goodsValue, 1, 0, 0))
        StartRoutine(MedalDetailPopup::Open(&Owner(), medal, MedalDetailViewType::Story));
}

void ShopItem::OnNotClick() {
    if (!alarmText.empty()) MessageAlarmUI::Refuse(alarmText);
}

// The grid

void ShopItems::SetItems(TableEnum::GoodsCategory category) {
    ItemList goods = Holder<ShopTF>().GetShopGoodsListForDisplay(category);
    if (category == TableEnum::GoodsCategory::Medal) onAskSortList.Call(goods);
    if (std::exchange(lastUpdateCategory, category) != category) ResetPosition();
    SetItems(std::move(goods), ShowItems::Now, Tween::Yes);
}

void ShopItems::OnSelectSort() {
    if (const SharedItemList goods = SharedItems()) onAskSortList.Call(*goods);
    RefreshAllViews();
}

} // namespace game
