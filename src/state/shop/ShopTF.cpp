/*
 * Holds the goods, packages, bonuses, personal offers and purchase history that the server's
 * replies bring, and leads a purchase from its popup to its result. Confirming a popup runs the
 * checks for price, sale time, buy count and room, and only then sends the request. The reply is
 * used twice: OnRecvBuyGoods renews the history and the offers, while the request's own callback
 * shows new medals and then the result. Goods and coin lists carry versions that go out with the
 * next request, so the lists and their versions have to change together.
 */
#include "state/shop/ShopTF.h"

#include "core/CustomEventManager.h"
#include "core/scene/CurrentScene.h"
#include "core/time/TimeManager.h"
#include "core/util/GameConfig.h"
#include "engine/platform/Settings.h"
#include "logs/MarketingLogManager.h"
#include "net/http/ForShow.h"
#include "net/http/SessionManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/ShopPackets.h"
#include "records/RecordLists.h"
#include "screens/lobby/LobbyUI.h"
#include "screens/shop/ShopPackagePopup.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/InvenTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "state/wealth/WealthTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/SkillRows.h"
#include "ui/framework/notices/MessageBoxWithIcon.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

using TableEnum::ItemType;
using TableEnum::ShopGoodsResetType;

// clang-format off
CLASS_TABLE(ShopTF,
    METHOD(OnRecvGoodsList), PROTOCOL_METHOD("GetGoodsList", First),
    METHOD(OnRecvBuyGoods), PROTOCOL_METHOD("BuyGoods", First),
    METHOD(OnRecvLogin), PROTOCOL_METHOD("Login", First),
    METHOD(OnRecvShopPopup), FOR_SHOW, PROTOCOL_METHOD("NonSyncPVPEnterLobby", First), PROTOCOL_METHOD("Login", Second))
// clang-format on

namespace {

// EnableBuy writes this setting and NeedGuestWarning looks for it. That it exists is what counts,
// not its text.
constexpr const char* GuestWarningKey = "SHOW_SHOP_GUEST_WARNING";

// The type is tested first because goodsValue is a kind of wealth only for ItemType::Goods. For a
// package or an ability the same field holds another key.
bool SellsSeasonPoints(const ShopGoodsInfo& goods) {
    return goods.goodsTypeAsEnum() == ItemType::Goods &&
           static_cast<WealthType>(goods.goodsValue) == WealthType::SeasonPassPoint;
}

void OpenBuyPopup(std::shared_ptr<BuyPopupData> data) {
    // Read before the data is moved into one of the popups, which leaves the pointer null.
    const bool isPackage = data->rewardType == ItemType::Package;
    engine::AsyncStepExecutor::Start(isPackage ? ShopPackagePopup::Create(std::move(data))
                                               : BuyPopup::Create(std::move(data)));
}

} // namespace

void ShopTF::OnDestroy() {
    responseData.clear();
    ListeningComponent::OnDestroy();
}

// The lists

void ShopTF::RequestGoodsList(bool forcibly, std::function<void(bool)> callback) {
    GetGoodsListRequest request;
    request.shopVersion = m_goodsListVersion;
    request.coinVersion = m_noticeCoinListVersion;
    SessionManager::Instance().RequestHttpPostWithCooltime(
        forcibly, request, [callback = std::move(callback)](const HttpRequestResult& outcome) {
            // The callback hears of success and failure alike.
            if (callback) callback(outcome.result);
            // OnRecvGoodsList returns early on a failed reply, so the refresh that it would
            // dispatch is sent from here.
            if (!outcome.result) CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshShop);
        });
}

void ShopTF::RequestCheckRMReward(bool forcibly) {
    // Outside this condition the request is dropped, not kept for later.
    if (LobbyUI::LobbyEntered) SessionManager::Instance().RequestHttpPostWithCooltime(forcibly, CheckRMRewardRequest());
}

// Filters into a new list and sorts that one, so the held list keeps the server's order.
auto ShopTF::GetShopGoodsListForDisplay(TableEnum::GoodsCategory category) const -> std::vector<GoodsRef> {
    std::vector<GoodsRef> shown;
    for (const GoodsRef& goods : m_goodsList)
        if (goods->categoryAsEnum() == category && CheckShopGoodsForDisplay(goods)) shown.push_back(goods);
    SortRecords(shown, &ShopGoodsInfo::sort);
    return shown;
}

auto ShopTF::GetShopGoodsInfo(std::int32_t goodsId) const -> GoodsRef {
    return FindRecord(m_goodsList, goodsId, &ShopGoodsInfo::goodsId);
}

// The result points into m_packageList. A goods reply with new packages clears that map, so don't
// keep the pointer across replies.
auto ShopTF::GetShopPackageList(std::int32_t packageID) const -> const Package* {
    const auto found = m_packageList.find(packageID);
    return found == m_packageList.end() ? nullptr : &found->second;
}

std::shared_ptr<ShopPopupInfo> ShopTF::GetPopupItem(std::int32_t goodsId) const {
    return FindRecord(m_popupGoods, goodsId, &ShopPopupInfo::gID);
}

// Sorts the held offers in place, which is why it isn't const; the order that OnRecvShopPopup gave
// them is lost. An offer whose vlt equals the current time already counts as over.
std::shared_ptr<ShopPopupInfo> ShopTF::GetPopupItemByRemainTime() {
    SortRecords(m_popupGoods, &ShopPopupInfo::vlt);
    const auto found = std::ranges::find_if(m_popupGoods, [](const auto& offer) { return offer->vlt > ServerNow(); });
    return found == m_popupGoods.end() ? nullptr : *found;
}

std::shared_ptr<ShopBonusInfo> ShopTF::GetBonusItem(std::int32_t bonusId) const {
    return FindRecord(m_bonusList, bonusId, &ShopBonusInfo::bonusID);
}

std::shared_ptr<PurchaseHistoryInfo> ShopTF::GetPurchaseHistory(std::int32_t goodsId) const {
    const auto found = m_purchaseHistoryList.find(goodsId);
    return found == m_purchaseHistoryList.end() ? nullptr : found->second;
}

// Nothing resets the stored counts when a day or week ends. Instead a count is valid only if the
// last purchase lies in the current period: 3 bought yesterday count as 0 today for daily goods,
// but still as 3 for goods without a reset. No history counts as 0.
std::int32_t ShopTF::GetShopGoodsBuyCount(const GoodsRef& goods) const {
    const std::shared_ptr<PurchaseHistoryInfo> history = goods ? GetPurchaseHistory(goods->goodsId) : nullptr;
    if (!history) return 0;
    const engine::Ref<TimeManager> clock = TimeManager::Instance();
    switch (goods->resetTypeAsEnum()) {
    case ShopGoodsResetType::Daily:
        return clock->IsToday(history->lastBuyTime) ? history->buyCount : 0;
    case ShopGoodsResetType::Weekly:
        return clock->IsThisWeek(history->lastBuyTime) ? history->buyCount : 0;
    case ShopGoodsResetType::Monthly:
        return clock->IsThisMonth(history->lastBuyTime) ? history->buyCount : 0;
    default:
        return history->buyCount;
    }
}

std::int64_t ShopTF::GetResetRemainTime(const GoodsRef& goods) {
    // Null goods are treated like goods without a reset, and both give 0.
    switch (goods ? goods->resetTypeAsEnum() : ShopGoodsResetType::None) {
    case ShopGoodsResetType::Daily:
        return TimeManager::Instance()->remainSecondToNextMidnight();
    case ShopGoodsResetType::Weekly:
        return TimeManager::Instance()->remainSecondToNextWeek();
    case ShopGoodsResetType::Monthly:
        return TimeManager::Instance()->remainSecondToNextMonth();
    default:
        return 0;
    }
}

// Gives the ability keys that goods would bring. The value is such a key itself for an ability,
// and a package ID for a package, whose lines are then searched one level deep. Other types, and a
// package that isn't in the held list, give an empty result.
std::vector<std::int32_t> ShopTF::AbilitiesIn(ItemType type, std::int32_t value) const {
    if (type == ItemType::Shop_Ability) return {value};
    std::vector<std::int32_t> abilities;
    if (const Package* package = type == ItemType::Package ? GetShopPackageList(value) : nullptr)
        for (const auto& line : *package)
            if (static_cast<ItemType>(line->itemType) == ItemType::Shop_Ability) abilities.push_back(line->itemValue);
    return abilities;
}

// Checks

bool ShopTF::CheckShopGoodsForDisplay(const GoodsRef& goods) const {
    // The end-time check refuses null, so the goods can be read after it. Goods appear from the
    // start of the day on which their sale begins, which can be before they may be bought.
    // Personal goods also need an offer that still runs.
    return CheckEventEndTime(goods) && IsSaleToday(goods) &&
           (!goods->isPersonal() || CheckBuyPersonalItem(goods->goodsId));
}

bool ShopTF::CheckShopGoodsForBuying(const GoodsRef& goods, bool showPopup) const {
    // Stops at the first failure, so the player isn't given the messages of the later checks as
    // well.
    return CheckPrice(goods, showPopup) && CheckSaleTime(goods, showPopup) && CheckBuyCount(goods) &&
           CheckEnableReward(goods);
}

bool ShopTF::CheckPrice(const GoodsRef& goods, bool showPopup) {
    return goods && WealthTF::CheckWealthToUse(goods->priceTypeAsEnum(), goods->GetPrice(), showPopup);
}

bool ShopTF::CheckSaleTime(const GoodsRef& goods, bool showPopup, Callback callback) {
    if (!goods) return false;
    // Kept to choose the message: goods that haven't started get another text than goods whose
    // sale is over.
    const bool hasStarted = CheckEventStartTime(goods);
    if (hasStarted && CheckEventEndTime(goods)) return true;
    if (showPopup)
        MessageBox::Refuse(StringMng::Get("SHOP_CASH_BUY_POP_TITLE"),
                           StringMng::Get(hasStarted ? "SHOP_BUY_FAIL_4" : "SHOP_DAILY_BUY_COUNT_5"),
                           std::move(callback));
    return false;
}

// The start belongs to the sale and the end doesn't: from 100 to 200, goods sell at 100 and at 199
// but not at 200. A time of 0 fails in either check, even for an endless event.
bool ShopTF::CheckEventStartTime(const GoodsRef& goods) {
    return goods && goods->startTime != 0 && (goods->isInfinityEvent() || ServerNow() >= goods->startTime);
}

bool ShopTF::CheckEventEndTime(const GoodsRef& goods) {
    return goods && goods->endTime != 0 && (goods->isInfinityEvent() || ServerNow() < goods->endTime);
}

// Lets goods through from midnight of their first day: with a start at 18:00 they pass at 9:00
// that day. It doesn't look at the end, so it has to be paired with CheckEventEndTime.
bool ShopTF::IsSaleToday(const GoodsRef& goods) {
    return goods && (goods->isInfinityEvent() || ServerNow() >= goods->startTime ||
                     TimeManager::Instance()->IsToday(goods->startTime));
}

bool ShopTF::CheckBuyCount(const GoodsRef& goods) const {
    // The goods' buyCount is the limit, not the purchases made. With a limit of 3, a player who
    // has bought 2 passes and one who has bought 3 doesn't.
    return goods && (!goods->hasBuyCountLimit() || GetShopGoodsBuyCount(goods) < goods->buyCount);
}

// What goodsValue means depends on the type, so each case asks the holder that will take the
// reward.
bool ShopTF::CheckEnableReward(const GoodsRef& goods) {
    if (!goods) return false;
    switch (goods->goodsTypeAsEnum()) {
    case ItemType::Goods:
        return WealthTF::CheckWealthToGet(static_cast<WealthType>(goods->goodsValue), goods->goodsQty, true);
    // Draws need room among the medals, just as characters do, and not among the items.
    case ItemType::Shop_RandomID:
    case ItemType::Shop_RandomTicket:
    case ItemType::Shop_RandomPickStepUp:
    case ItemType::Char:
        return MedalInven::CheckInvenToGet(true, 1);
    default:
        const THItemList* item = GTableMng::Instance().Key2Item<THItemList>(goods->goodsValue);
        // A range over the enum's order, so a new value placed between Soul and Etc would count as
        // taking a slot. Goods without an item row take none and pass.
        const bool takesSlot = item && item->inven >= TableEnum::Inven::Soul && item->inven <= TableEnum::Inven::Etc;
        return !takesSlot || ItemInven::CheckInvenToGet(true, 1);
    }
}

// Personal goods can be had only through an offer in m_popupGoods. Replies replace that list, so
// an offer missing from a new one is withdrawn.
bool ShopTF::CheckBuyPersonalItem(std::int32_t goodsId) const {
    const std::shared_ptr<ShopPopupInfo> offer = GetPopupItem(goodsId);
    return offer && offer->vlt > ServerNow();
}

bool ShopTF::CheckDuplicateTermServer(const GoodsRef& goods) const {
    const auto effects = FindHolder<PeriodAccountEffectTF>();
    if (!goods || !effects) return false;
    // One matching ability is enough, also inside a package. Keys without a table row are passed
    // over.
    return std::ranges::any_of(AbilitiesIn(goods->goodsTypeAsEnum(), goods->goodsValue), [&](std::int32_t key) {
        const auto* ability = GTableMng::Instance().Key2Item<THSkillAbility>(key);
        return ability && effects->IsNotDuplicateTermService(ability->abilityID);
    });
}

bool ShopTF::CheckBuySeasonPassPoint(const GoodsRef& goods) {
    // Only season points are refused, and only once the season is complete. For other goods the
    // season isn't even looked up.
    return goods && !(SellsSeasonPoints(*goods) && Holder<SeasonPassTF>().seasonComplete());
}

bool ShopTF::CheckBuySeasonPremiumPass(const GoodsRef& goods) {
    // Season points require the premium pass; other goods pass without it.
    return goods && (!SellsSeasonPoints(*goods) || Holder<SeasonPassTF>().buyPremiumPass());
}

// The purchase

auto ShopTF::ConfirmStep(const GoodsRef& goods, Callback confirmCallback, bool doBuying) -> Callback {
    // The popup may still be open when the shop is gone, so the shop is tested at the press. The
    // purchase is started before the callback, which therefore doesn't wait for the server's
    // reply. Without doBuying only the callback runs, and buying is left to the caller.
    return [shop = engine::Ref<ShopTF>(this), goods, confirmCallback = std::move(confirmCallback), doBuying] {
        if (doBuying && shop) shop->OnConfirmBuyPopup(goods);
        if (confirmCallback) confirmCallback();
    };
}

void ShopTF::ShowBuyPopup(const GoodsRef& goods, Callback confirmCallback, Callback cancelCallback, bool doBuying) {
    if (!goods) return;
    OpenBuyPopup(BuyPopupData::Create(goods, ConfirmStep(goods, std::move(confirmCallback), doBuying),
                                      std::move(cancelCallback)));
}

void ShopTF::ShowBuySeasonPassPointPopup(const GoodsRef& goods, Callback confirmCallback, Callback cancelCallback,
                                         bool doBuying) {
    if (!goods) return;
    OpenBuyPopup(BuyPopupData::SeasonPassPointUICreate(goods, ConfirmStep(goods, std::move(confirmCallback), doBuying),
                                                       std::move(cancelCallback)));
}

// True lets the caller go on at once, and nextAction isn't called. After a guest warning the
// result is false, and nextAction runs from the button that buys anyway.
bool ShopTF::EnableBuy(const BuyPopupData& data, bool showPopup, Callback nextAction) const {
    if (!WealthTF::CheckWealthToUse(data.priceType, data.price, showPopup)) return false;
    if (!NeedGuestWarning(data)) return true;
    // Written before the player answers. Otherwise the warning would stop each later attempt
    // again.
    engine::Settings::SetText(GuestWarningKey, "");
    if (showPopup)
        MessageBox::ShowSelection(
            StringMng::Get("ACCOUNT_CONNECT_GUEST_POP_TITLE"), StringMng::Get("ACCOUNT_CONNECT_GUEST_POP_MSG"),
            StringMng::Get("ACCOUNT_CONNECT_GUEST_POP_CONNECT"),
            [] { Plugins::zanthorS().ShowChannelConnectView_Guest(); }, StringMng::Get("ACCOUNT_CONNECT_GUEST_POP_BUY"),
            std::move(nextAction));
    return false;
}

// Only goods that bring an ability, directly or in a package, call for the warning, and only while
// no channel is connected and it hasn't been given yet.
bool ShopTF::NeedGuestWarning(const BuyPopupData& data) const {
    if (engine::Settings::Has(GuestWarningKey) || Plugins::zanthorS().IsConnectedAnyChannel()) return false;
    return !AbilitiesIn(data.rewardType, data.rewardValue).empty();
}

void ShopTF::OnConfirmBuyPopup(const GoodsRef& goods) {
    // Checked when the player confirms, because time and wealth go on changing while the popup is
    // open. Null goods are refused here too, so they can be read below.
    if (!CheckShopGoodsForBuying(goods, true)) return;
    RequestBuyGoods(goods->goodsId, [goods, scene = CurrentScene()](const BuyGoodsResponse& response) {
        // The gacha's screen presents its own draws.
        if (response.IsFail() || goods->categoryAsEnum() == TableEnum::GoodsCategory::RandomPick) return;
        // The scene was noted when the request was sent. If the player has left it by the time of
        // the reply, no popup appears, but the purchase is still logged.
        if (!scene.IsOver()) OnCompleteBuy(goods, response.rewards);
        MarketingLogManager::Instance().OnBuyShopItem(*goods, response.rewards);
    });
}

void ShopTF::RequestBuyGoods(std::int32_t goodsId, std::function<void(const BuyGoodsResponse&)> callback) {
    BuyGoodsRequest request;
    request.goodsId = goodsId;
    request.shopVersion = m_goodsListVersion;
    SessionManager::Instance().RequestHttpPost<BuyGoodsResponse>(
        request, [callback = std::move(callback)](bool, const BuyGoodsResponse& response) {
            // Runs for failed replies as well, so the callback has to test IsFail itself.
            if (callback) callback(response);
        });
}

void ShopTF::OnCompleteBuy(const GoodsRef& goods, const RecordList<RewardInfo>& rewards) {
    // The result popup follows once the new medals have been shown. Goods and rewards are copied
    // into the step because it can run after the reply is gone.
    DictionaryTF::ShowNewMedalList(rewards, true, [goods, rewards] { ShowShopResultPopup(goods, rewards); });
}

void ShopTF::ShowShopResultPopup(const GoodsRef& goods, const RecordList<RewardInfo>& rewards) {
    if (!goods) return;
    MessageBoxWithIcon::Content content{.title = StringMng::Get(goods->name),
                                        .message = GetShopResultMessage(*goods, rewards)};
    // The season can hold back the view of a risen grade until OpenUpgradeUI is called, and the OK
    // button does that. It shows nothing if no view is due.
    if (const auto season = FindHolder<SeasonPassTF>(); season && SellsSeasonPoints(*goods))
        content.onClickOK = {season, [season] { season->OpenUpgradeUI(); }};
    MessageBoxWithIcon::ShowWithImage(std::move(content), goods->icon);
}

std::string ShopTF::GetShopResultMessage(const ShopGoodsInfo& goods, const RecordList<RewardInfo>& rewards) {
    const StringMng& texts = StringMng::Instance();
    // Season points are a kind of wealth but are announced by the goods' name, like everything
    // that isn't wealth.
    if (goods.goodsTypeAsEnum() != ItemType::Goods || SellsSeasonPoints(goods))
        return texts.GetFormattedString("SHOP_COMPLETE_801", texts.GetString(goods.name));

    // Adds up what the server really gave rather than what the goods promise. The result has 64
    // bits, so adding two totals below has room.
    const auto total = [&](WealthType type) -> std::int64_t {
        return RewardInfo::GetTotalQtyByItemID(rewards, static_cast<std::int32_t>(type));
    };
    using SundriesFunc::GetDisplayNumberText;
    switch (static_cast<WealthType>(goods.goodsValue)) {
    case WealthType::Gold:
        return texts.GetFormattedString("SHOP_COMPLETE_1", GetDisplayNumberText(total(WealthType::Gold)));
    case WealthType::Energy:
        return texts.GetString("SHOP_COMPLETE_2");
    // Both kinds of cash are shown as one sum: 100 of one and 50 of the other read as 150.
    case WealthType::Cash:
    case WealthType::CashPay:
        return texts.GetFormattedString("SHOP_COMPLETE_4",
                                        GetDisplayNumberText(total(WealthType::Cash) + total(WealthType::CashPay)));
    case WealthType::PvPBattery:
        return texts.GetString("SHOP_COMPLETE_5");
    // Other wealth has no text of its own, and the popup shows just title and icon.
    default:
        return {};
    }
}

// Replies

void ShopTF::SetPurchaseHistory(const std::shared_ptr<PurchaseHistoryInfos>& history) {
    // Null keeps the held history. Otherwise the new one replaces it whole, so goods missing from
    // it count as not bought, and of two entries for the same goods the last one stays.
    if (!history) return;
    m_purchaseHistoryList.clear();
    for (const auto& purchase : history->purHis)
        m_purchaseHistoryList[purchase->goodsId] = purchase;
}

void ShopTF::OnRecvGoodsList(const GetGoodsListResponse& response) {
    // A failed reply leaves lists and versions as they are.
    if (response.IsFail()) return;
    // The server leaves out the lists whose version the client has.
    if (response.shopGoods.IsPresent()) m_goodsList = response.shopGoods;
    if (response.coinList.IsPresent()) m_noticeCoinList = response.coinList;
    if (response.bonusList.IsPresent()) m_bonusList = response.bonusList;
    // Cleared only when new lines have come. Without this the loop would append them to the old
    // packages and double the contents. Lines with the packIDs 7, 7 and 9 make one package of two
    // lines and one of a single line.
    if (response.packItemList.IsPresent()) m_packageList.clear();
    for (const auto& line : response.packItemList)
        m_packageList[line->packID].push_back(line);
    // Offers have no version and are replaced each time, so an empty list withdraws them all.
    m_popupGoods = response.popupGoods;
    // Stored along with the lists they belong to. A version without its list would make the server
    // leave out something that the client lacks.
    m_goodsListVersion = response.shopVersion;
    m_noticeCoinListVersion = response.coinVersion;
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshShop);
}

void ShopTF::OnRecvBuyGoods(const BuyGoodsResponse& response) {
    if (response.IsFail()) return;
    SetPurchaseHistory(response.purHisInfo);
    m_popupGoods = response.popupGoods;
    // Sent last, so that listeners already find the new counts and offers.
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::BuyGoods);
}

void ShopTF::OnRecvLogin(const LoginResponse& response) {
    if (response.IsFail()) return;
    SetPurchaseHistory(response.purHisInfo);
    // This handler is registered as First for the login and OnRecvShopPopup as Second, so the old
    // offer is cleared before a new one is set.
    openPopupInfo = nullptr;
}

void ShopTF::OnRecvShopPopup(const ShopPopupResponse& response) {
    // A reply without offers keeps the held ones and the offer to open.
    if (response.IsFail() || response.popup.empty()) return;
    m_popupGoods = response.popup;
    engine::StableSort(m_popupGoods, [](const auto& first, const auto& second) {
        // The swapped gID sorts by rising ctype and, within the same ctype, by falling gID. Pairs
        // of ctype and gID (1,5), (1,8) and (0,3) become (0,3), (1,8), (1,5), and the first of
        // them is the one to open.
        return std::tie(first->ctype, second->gID) < std::tie(second->ctype, first->gID);
    });
    openPopupInfo = m_popupGoods.front();
}

} // namespace game
