#include "state/wealth/WealthTF.h"

#include "assets/loader/AssetLoads.h"
#include "battle/flow/BattleRuleTF.h"
#include "core/CommonConst.h"
#include "core/CustomEventManager.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/ResponseBundles.h"
#include "screens/shop/ShopUI.h"
#include "screens/social/CommunityUI.h"
#include "sdk/kits/PushManager.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/ViewInFront.h"
#include "ui/framework/notices/MessageBoxWithIcon.h"

namespace game {

// clang-format off
CLASS_TABLE(WealthTF,
    METHOD(OnRecvWealthInfo), PROTOCOL_METHOD("Login", Last),
    METHOD(OnRecvWealthResponseBundle),
        PROTOCOL_METHOD("BuyGoods", Last), PROTOCOL_METHOD("StartStage", Last), PROTOCOL_METHOD("FinishStage", Last),
        PROTOCOL_METHOD("SyncPVPFinish", Last), PROTOCOL_METHOD("SyncPVPRewardReset", Last),
        PROTOCOL_METHOD("NonSyncPVPStart", Last), PROTOCOL_METHOD("NonSyncPVPFinish", Last),
        PROTOCOL_METHOD("NonSyncPVPEnterLobby", Last), PROTOCOL_METHOD("NonSyncPVPRewardReset", Last),
        PROTOCOL_METHOD("NonSyncPVPRefreshMatchList", Last), PROTOCOL_METHOD("MurrowTrainStart", Last),
        PROTOCOL_METHOD("MurrowTrainFinish", Last), PROTOCOL_METHOD("CompleteQuest", Last),
        PROTOCOL_METHOD("RankUpFennik", Last), PROTOCOL_METHOD("EnchantItem", Last),
        PROTOCOL_METHOD("AcquireMailItem", Last), PROTOCOL_METHOD("AcquireFriendshipPoint", Last),
        PROTOCOL_METHOD("GetQuestReward", First), PROTOCOL_METHOD("ChargeEnergyByItem", First),
        PROTOCOL_METHOD("ExpandInventory", First), PROTOCOL_METHOD("SellMedal", First),
        PROTOCOL_METHOD("SellItem", First), PROTOCOL_METHOD("SellSoul", First), PROTOCOL_METHOD("EquipSoul", First),
        PROTOCOL_METHOD("CustomUserLobby", First), PROTOCOL_METHOD("ChangeUserNick", First),
        PROTOCOL_METHOD("SkillUpFennik", First), PROTOCOL_METHOD("SkillUpFennikByItem", First),
        PROTOCOL_METHOD("ChangeUserCharacter", First), PROTOCOL_METHOD("CustomUserCharacter", First),
        PROTOCOL_METHOD("UnlockUserCharParts", First), PROTOCOL_METHOD("UnlockUserLobbyPart", First),
        PROTOCOL_METHOD("ReviveStage", First), PROTOCOL_METHOD("CompleteGeneralPage", First),
        PROTOCOL_METHOD("CompleteLegendPage", First), PROTOCOL_METHOD("FennikLevelup", First),
        PROTOCOL_METHOD("EquipItem", First), PROTOCOL_METHOD("ChangeUserFrame", First),
        PROTOCOL_METHOD("UnlockUserFrameParts", First), PROTOCOL_METHOD("ChangeMedalName", First),
        PROTOCOL_METHOD("ReadNotice", First), PROTOCOL_METHOD("RandomPickByItem", First),
        PROTOCOL_METHOD("ChoiceItem", First), PROTOCOL_METHOD("GetSeasonPassReward", First))
// clang-format on

namespace {

ShopType ShopOfScene() {
    return UI::Manager::isBattleScene() ? ShopType::Battle : ShopType::Lobby;
}

void MoveInLobby(std::string deepLink) {
    UI::Manager::ClearPopupViewStack();
    UI::Manager::LoadSceneAsync("LobbyScene", {.deepLink = std::move(deepLink)});
}

/// What the player is told of a lack, and where its button leads.
struct LackAdvice {
    const char* message;
    const char* button;
    void (*move)();
};

std::optional<LackAdvice> AdviceFor(WealthType type) {
    switch (type) {
    case WealthType::Gold:
        return LackAdvice{"SHOP_BUY_LACK_1", "SHOP_BUY_BTN_1", WealthTF::MoveToGoldShop};
    case WealthType::Energy:
        return LackAdvice{"SHOP_BUY_LACK_2", "SHOP_BUY_BTN_2", WealthTF::MoveToChargeShop};
    case WealthType::Cash:
    case WealthType::CashPay:
        return LackAdvice{"SHOP_BUY_LACK_4", "SHOP_BUY_BTN_4", WealthTF::MoveToCashShop};
    case WealthType::PvPBattery:
        return LackAdvice{"SHOP_BUY_LACK_5", "SHOP_BUY_BTN_5", WealthTF::MoveToChargeShop};
    case WealthType::PvPCoin:
        return LackAdvice{"SHOP_BUY_LACK_6", "SHOP_BUY_BTN_6",
                          PvPStageTF::IsOpenPVP() ? WealthTF::MoveToPVP : WealthTF::MoveToWorldMap};
    case WealthType::FriendPoint:
        return LackAdvice{"SHOP_BUY_LACK_7", "SHOP_BUY_BTN_7", WealthTF::OpenCommunityUI};
    default:
        return std::nullopt;
    }
}

} // namespace

// Steps

void WealthTF::OnCreate() {
    ListeningComponent::OnCreate();
    m_energy.stepSeconds = SundriesFunc::GetGameConfigInt("ENERGY_COOLTIME");
    m_energy.stepCount = SundriesFunc::GetGameConfigInt("ENERGY_RECHARGE_VALUE");
    m_battery.stepSeconds = SundriesFunc::GetGameConfigInt("PVP_ENERGY_COOLTIME");
    m_battery.stepCount = SundriesFunc::GetGameConfigInt("PVP_ENERGY_RECHARGE_VALUE");
    m_maxFriendshipPoint = CommonConst::FRIENDSHIP_POINT_MAX();
}

void WealthTF::OnEnable() {
    ListeningComponent::OnEnable();
    m_energy.recharging = StartRoutine(Recharge(m_energy));
    m_battery.recharging = StartRoutine(Recharge(m_battery));
}

void WealthTF::OnDisable() {
    m_energy.recharging.Stop();
    m_battery.recharging.Stop();
    ListeningComponent::OnDisable();
}

void WealthTF::OnFocus(bool gained) {
    if (gained)
        PushManager::Instance().ClearLocalPush();
    else
        PushManager::Instance().RegistLocalPush(LocalPushType::PUSH_PVP_TICKET_FULL_ALERT);
}

void WealthTF::OnQuit() {
    PushManager::Instance().RegistLocalPush(LocalPushType::PUSH_PVP_TICKET_FULL_ALERT);
}

// Recharge

void WealthTF::Charge::Set(std::int32_t newValue, std::int32_t newMaximum, std::int64_t newChargeTime) {
    value = newValue;
    previousMaximum = std::exchange(maximum, newMaximum);
    chargeTime = newChargeTime;
}

void WealthTF::Charge::CatchUp(std::int64_t now) {
    if (now == 0 || chargeTime > now || stepSeconds <= 0) return;
    // The times are the server's and may be anything, so their distance is taken unsigned.
    const std::uint64_t late = static_cast<std::uint64_t>(now) - static_cast<std::uint64_t>(chargeTime);
    const auto seconds = static_cast<std::uint64_t>(stepSeconds);
    chargeTime = static_cast<std::int64_t>(static_cast<std::uint64_t>(now) + seconds - late % seconds);
    if (value >= maximum || stepCount <= 0) return;

    // The last step is added whole, also where it passes the maximum.
    const auto stepsToFull = static_cast<std::uint64_t>((maximum - value + stepCount - 1) / stepCount);
    value += static_cast<std::int64_t>(std::min(late / seconds + 1, stepsToFull)) * stepCount;
}

engine::Routine WealthTF::Recharge(Charge& charge) {
    while (true) {
        if (charge.chargeTime != 0) charge.CatchUp(ServerNow());
        co_await engine::WaitRealSeconds(1.0f);
    }
}

// Replies

void WealthTF::OnRecvWealthInfo(const LoginResponse& response) {
    if (response.IsFail() || !response.accountInfo) return;
    const LoginAccountInfo& account = *response.accountInfo;
    m_gold = account.gold;
    m_cash = account.cash;
    m_cashPay = account.cashPay;
    m_friendshipPoint = account.fsPnt;
    m_pvpCoin = account.pvpCoin;
    m_energy.Set(account.energy, account.energyMaxCount, account.energyChargeTime);
    m_battery.Set(account.pvpBattery, account.pvpMaxBattery, account.pvpBatteryChargeTime);
}

void WealthTF::OnRecvWealthResponseBundle(const WealthResponseBundle& response) {
    if (response.IsFail()) return;
    if (response.gold != Unchanged) m_gold = response.gold;
    if (response.fsPnt != Unchanged) m_friendshipPoint = response.fsPnt;
    if (response.pvpCoin != Unchanged) m_pvpCoin = response.pvpCoin;
    if (response.cInfo) {
        m_cash = response.cInfo->cash;
        m_cashPay = response.cInfo->cashPay;
    }
    if (const auto& info = response.eInfo) m_energy.Set(info->energy, info->energyMaxCount, info->energyChargeTime);
    if (const auto& info = response.pbInfo)
        m_battery.Set(info->pvpBattery, info->pvpMaxBattery, info->pvpBatteryChargeTime);
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::RefreshGoods);
}

// Amounts

std::int64_t WealthTF::totalCash() const {
    std::int64_t total = 0;
    if (__builtin_add_overflow(m_cash, m_cashPay, &total)) return m_cash > 0 ? CommonConst::TOTAL_CASH_MAX : 0;
    return total;
}

WealthType WealthTF::GetWealthType(std::int32_t itemID) {
    const auto type = static_cast<WealthType>(itemID);
    return type >= WealthType::Gold && type <= WealthType::SeasonPassChangePoint ? type : WealthType::None;
}

std::int64_t WealthTF::GetWealth(WealthType type) const {
    switch (type) {
    case WealthType::Gold:
        return gold();
    case WealthType::Energy:
        return energy();
    case WealthType::Cash:
    case WealthType::CashPay:
        return totalCash();
    case WealthType::PvPBattery:
        return pvpBattery();
    case WealthType::PvPCoin:
        return pvpCoin();
    case WealthType::FriendPoint:
        return friendshipPoint();
    default:
        return 0;
    }
}

bool WealthTF::IsEnoughWealth(WealthType type, std::int64_t use) {
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    return wealth && type >= WealthType::Gold && type <= WealthType::FriendPoint && wealth->GetWealth(type) >= use;
}

bool WealthTF::CheckWealthToUse(WealthType type, std::int64_t cost, bool showPopup) {
    if (IsEnoughWealth(type, cost)) return true;
    if (showPopup) ShowWealthLackPopup(type);
    return false;
}

bool WealthTF::IsPossibleToUseCashPay(std::int64_t use) {
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    return wealth && wealth->cashPay() >= use;
}

bool WealthTF::IsPossibleToGetEnergy() {
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    return wealth && wealth->energy() < wealth->energyMax();
}

bool WealthTF::IsPossibleToGetPvPBattery() {
    const engine::Ref<WealthTF> wealth = FindHolder<WealthTF>();
    return wealth && wealth->pvpBattery() < wealth->pvpMaxBattery();
}

// Texts and icons

std::string WealthTF::GetGoldText(std::int64_t value) {
    return SundriesFunc::GetDisplayNumberText(value, CommonConst::GOLD_DISPLAY_MAX());
}

std::string WealthTF::GetStaminaText(std::int64_t value) {
    return SundriesFunc::GetDisplayNumberText(value, CommonConst::STAMINA_DISPLAY_MAX());
}

std::string WealthTF::GetTotalCashText(std::int64_t value) {
    return SundriesFunc::GetDisplayNumberText(value, CommonConst::TOTAL_CASH_DISPLAY_MAX());
}

std::string WealthTF::GetCashText(std::int64_t value) {
    return SundriesFunc::GetDisplayNumberText(value, CommonConst::CASH_DISPLAY_MAX());
}

std::string WealthTF::GetCashPayText(std::int64_t value) {
    return SundriesFunc::GetDisplayNumberText(value, CommonConst::CASH_PAY_DISPLAY_MAX());
}

std::string WealthTF::GetPVPBatteryText(std::int64_t value) {
    return SundriesFunc::GetDisplayNumberText(value, CommonConst::PVP_BATTERY_DISPLAY_MAX());
}

std::string WealthTF::GetPVPCoinText(std::int64_t value) {
    return SundriesFunc::GetDisplayNumberText(value, CommonConst::PVP_COIN_DISPLAY_MAX());
}

std::string WealthTF::GetFriendshipPointText(std::int64_t value) {
    return SundriesFunc::GetDisplayNumberText(value);
}

std::string WealthTF::GetWealthText(WealthType type, bool useTotalCash) const {
    switch (type) {
    case WealthType::Gold:
        return GetGoldText();
    case WealthType::Energy:
        return GetStaminaText();
    case WealthType::Cash:
        return useTotalCash ? GetTotalCashText() : GetCashText();
    case WealthType::CashPay:
        return useTotalCash ? GetTotalCashText() : GetCashPayText();
    case WealthType::PvPBattery:
        return GetPVPBatteryText();
    case WealthType::PvPCoin:
        return GetPVPCoinText();
    case WealthType::FriendPoint:
        return GetFriendshipPointText();
    default:
        return {};
    }
}

std::string WealthTF::GetWealthIconPath(WealthType type) {
    if (type == WealthType::SeasonPassPoint && changeFullRankPointIcon) type = WealthType::SeasonPassChangePoint;
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(static_cast<std::int32_t>(type));
    return row ? SundriesFunc::GetAssetPath(row->icon, CommonConst::EXTENSION_PNG) : std::string();
}

// Popups and where they lead

void WealthTF::ShowWealthLackPopup(WealthType type) {
    MessageBoxWithIcon::Content content{.type = MessageBox::PopupType::Selection,
                                        .title = StringMng::Get("SHOP_BUY_LACK_TITLE"),
                                        .message = {},
                                        .isRefusal = true};
    if (const std::optional<LackAdvice> advice = AdviceFor(type)) {
        content.message = StringMng::Get(advice->message);
        content.okButton = StringMng::Get(advice->button);
        content.onClickOK = advice->move;
    }
    MessageBoxWithIcon::ShowWithImage(std::move(content), GetWealthIconPath(type));
}

void WealthTF::ShowWealthOverPopup(WealthType type) {
    if (type == WealthType::Energy) MessageBox::Refuse("", StringMng::Get("SHOP_BUY_FAIL_2"));
    if (type == WealthType::PvPBattery) MessageBox::Refuse("", StringMng::Get("SHOP_BUY_FAIL_3"));
}

void WealthTF::MoveToShop(ShopType shopType, TableEnum::GoodsCategory category) {
    // Over a battle that goes on, the shop lies on the popups.
    const auto battle = UI::Manager::isBattleScene() ? FindHolder<BattleRuleTF>() : nullptr;
    if (!battle || battle->completeBattle()) UI::Manager::ClearPopupViewStack();
    if (const engine::Ref<ShopUI> shop = UI::FindViewInFront<ShopUI>()) {
        shop->Set(shopType, category);
        shop->SetView();
        return;
    }
    engine::AsyncStepExecutor::Start(ShopUI::Open(shopType, category));
}

void WealthTF::MoveToGoldShop() {
    MoveToShop(ShopOfScene(), TableEnum::GoodsCategory::Package);
}

void WealthTF::MoveToChargeShop() {
    MoveToShop(ShopOfScene(), TableEnum::GoodsCategory::Item);
}

void WealthTF::MoveToCashShop() {
    MoveToShop(ShopOfScene(), TableEnum::GoodsCategory::Crystal);
}

void WealthTF::MoveToWorldMap() {
    MoveInLobby("/LobbyUI/WorldMapUI");
}

void WealthTF::MoveToPVP() {
    MoveInLobby("/LobbyUI/WorldMapUI/SelectPVPPopup/PVPMatchingUI_Async");
}

void WealthTF::OpenCommunityUI() {
    UI::Manager::ClearPopupViewStack();
    if (!UI::FindViewInFront<CommunityUI>()) engine::AsyncStepExecutor::Start(CommunityUI::OpenMine());
}

} // namespace game
