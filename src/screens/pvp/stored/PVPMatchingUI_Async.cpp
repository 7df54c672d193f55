#include "screens/pvp/stored/PVPMatchingUI_Async.h"

#include "core/util/GameConfig.h"
#include "engine/canvas/LayoutElement.h"
#include "net/http/SessionManager.h"
#include "net/packets/PvpPackets.h"
#include "screens/deck/EditDeckUI.h"
#include "screens/lobby/QZLobbyStage.h"
#include "screens/pvp/PVPMatchingPopups.h"
#include "screens/pvp/stored/PVPMatchingStreakBonus.h"
#include "screens/pvp/stored/PVPStageUI.h"
#include "screens/shop/ShopUI.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "state/stages/StageTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/RuleGetters.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/families/DeckUser.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/lists/MyItemSimple.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

CLASS_TABLE_NAMED("PVPMatchingUI_Async.RewardGroup", PVPMatchingUI_Async::RewardGroup, NEEDED_FIELD(rewardIcon),
                  FIELD(layoutElement), FIELD(block))
// clang-format off
CLASS_TABLE(PVPMatchingUI_Async, PVP_STANDING_FIELDS, NEEDED_FIELD(enemyUserInfo), FIELD(rewardItem),
    NEEDED_FIELD(enemyDeckParts), FIELD(streakBonus), NEEDED_FIELD(streakBonusMsg), NEEDED_FIELD(streakBonusCount),
    FIELD(winRewardItems), NEEDED_FIELD(winRewardRefreshTime), NEEDED_FIELD(winRewardRoot), NEEDED_FIELD(winRewardGauge),
    METHOD(WaitRequestMatchEnterLobby), METHOD(OnClickBattle), METHOD(OnClickRequestRefreshMatchList),
    METHOD(OnClickRequestRefreshMatchListInPopup), METHOD(OnClickWinRewardReset), METHOD(OnClickEditDeck),
    METHOD(OnClickPVPShop), METHOD(OnSelected), METHOD(OnDeselected), METHOD(OnUpdateRemainingTimeByWinReward),
    METHOD(OnRecvStartAsyncPvP), PROTOCOL_METHOD("NonSyncPVPStart", First),
    METHOD(OnRefreshPeriodAccountEffect), CUSTOM_EVENT(RefreshPeriodAccountEffect, First))
// clang-format on

namespace {

using SundriesFunc::GetGameConfigInt;

constexpr float SelectedRewardSize = 160.0f;

const PVPWinRewardsContainer& WinRewardTrack() {
    return Holder<PvPStageTF>().asyncWinRewards();
}

} // namespace

// Appearing

void PVPMatchingUI_Async::OnViewCreate() {
    Base::OnViewCreate();
    CustomEventManager::Instance()->AddListener(*this);
}

void PVPMatchingUI_Async::WaitRequestMatchEnterLobby(bool first, Action done) {
    if (!first) return done();
    const engine::Ref<ViewController> before = CurrentStack()->CurrentView();
    const bool isHeldBack = UI::Manager::doSceneLoading() || (before && before->IsShown());
    Holder<PvPStageTF>().RequestMatchEnterAsyncLobby([self = engine::Ref(this), done, isHeldBack](bool succeeded) {
        if (self && succeeded) self->UpdateUI();
        if (isHeldBack) done();
        if (self && !succeeded) self->Close();
    });
    if (!isHeldBack) done();
}

void PVPMatchingUI_Async::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!first) UpdateUI();
}

void PVPMatchingUI_Async::OnViewDidDisappear(bool last) {
    Base::OnViewDidDisappear(last);
    if (const engine::Ref<QZLobbyStage> lobby = QZLobbyStage::Current()) lobby->SetEnvDayNight(StageTF::GetWorldType());
}

void PVPMatchingUI_Async::OnViewDestroy() {
    if (const auto thumbnails = FindHolder<ThumbnailTF>()) thumbnails->ClearCache();
    if (const auto events = CustomEventManager::Instance()) events->RemoveListener(*this);
    if (enemyDeckParts) enemyDeckParts->Clear(true);
    Base::OnViewDestroy();
}

// The opponent

void PVPMatchingUI_Async::UpdateUI() {
    ShowStanding();
    ShowSeasonEnd();
    const PvPStageTF& pvp = Holder<PvPStageTF>();
    if (pvp.asyncTargetDetail()) {
        enemyDeckParts->Clear(true);
        enemyDeckParts->SetDeck(*pvp.asyncTargetDetail());
    }
    if (pvp.asyncMatchList()) {
        enemyUserInfo->SetInfo(pvp.asyncMatchList());
        ShowFirstReward(rewardItem, pvp.asyncMatchList()->rewards);
    }
    SetWinRewardItems();
}

void PVPMatchingUI_Async::OnClickBattle() {
    const PvPStageTF& pvp = Holder<PvPStageTF>();
    if (!pvp.asyncTargetDetail() || !pvp.asyncMatchList()) return;
    enemyDeckParts->Clear(true);
    engine::AsyncStepExecutor::Start(
        PVPStageUI::Open(pvp.asyncTargetDetail()->userNo, pvp.asyncMatchList()->stageID,
                         THStageDeckSaveGetter::GetDeckType(TableEnum::StageType::AsyncPvp)));
}

void PVPMatchingUI_Async::OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& response) {
    if (response.IsSuccess()) enemyDeckParts->Clear(false);
}

void PVPMatchingUI_Async::OnClickRequestRefreshMatchList() {
    BuyPopup::Show({.priceType = WealthType::Gold,
                    .price = GetGameConfigInt("PVP_LIST_REFRESH_PRICE"),
                    .title = StringMng::Get("PVP_LIST_REFRESH_POP_TITLE"),
                    .message = StringMng::Get("PVP_LIST_REFRESH_POP_MSG"),
                    .confirmText = StringMng::Get("PVP_LIST_BTN_REFRESH"),
                    .confirmCallback = Action(this, [this] { RequestRefreshMatch(); })});
}

void PVPMatchingUI_Async::RequestRefreshMatch() {
    Holder<PvPStageTF>().RequestRefreshMatchList([self = engine::Ref(this)](bool succeeded) {
        if (!self || !succeeded) return;
        self->UpdateUI();
        QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnRefreshAsyncMatchList);
    });
}

// Ways to other screens

void PVPMatchingUI_Async::OnClickEditDeck() {
    engine::AsyncStepExecutor::Start(EditDeckUI::OpenDefensePVPDeck());
}

void PVPMatchingUI_Async::OnClickPVPShop() {
    engine::AsyncStepExecutor::Start(ShopUI::Open(ShopType::PVP, TableEnum::GoodsCategory::None));
}

// The streak

void PVPMatchingUI_Async::UpdateStreakBonus() {
    if (streakBonus) streakBonus->Refresh();
    const std::int32_t count = Holder<PeriodAccountEffectTF>().GetCountByAsyncStreakBonus();
    const std::int32_t longest = GetGameConfigInt("PVP_WIN_MAX");
    const std::string nextStep = count < longest ? std::to_string(count + 1) : "MAX";
    streakBonusMsg->SetTextByTableID("PVP_WIN_FIXEDTERM_ABILITY_ID_" + nextStep + "_MSG");
    Parts::Show(streakBonusCount->Owner().Parent(), count > 0);
    if (count > 0) streakBonusCount->SetTextByTableID("PVP_WIN_STREAK_COUNT", {std::min(count, longest)});
}

void PVPMatchingUI_Async::OnSelected(engine::Ref<engine::GameObject> button) {
    PVPMatchingStreakBonus::Explain(button);
}

void PVPMatchingUI_Async::OnDeselected() {
    ToolTip::CloseToolTip();
}

// The rewards for wins

void PVPMatchingUI_Async::RewardGroup::Selected() {
    if (!layoutElement) return;
    // Only once: a step that is selected again would take its large size for its own.
    if (!std::exchange(hasOrigin, true)) {
        originWidth = layoutElement->GetLayoutSize(engine::Axis::Horizontal).minimum;
        originHeight = layoutElement->GetLayoutSize(engine::Axis::Vertical).minimum;
    }
    layoutElement->SetMinimum(engine::Axis::Horizontal, SelectedRewardSize);
    layoutElement->SetMinimum(engine::Axis::Vertical, SelectedRewardSize);
}

void PVPMatchingUI_Async::RewardGroup::UnSelected() {
    if (!layoutElement) return;
    if (originWidth > 0.0f) layoutElement->SetMinimum(engine::Axis::Horizontal, originWidth);
    if (originHeight > 0.0f) layoutElement->SetMinimum(engine::Axis::Vertical, originHeight);
}

void PVPMatchingUI_Async::SetWinRewardItems() {
    for (std::int32_t index = 0; index < std::ssize(winRewardItems); ++index)
        if (const auto reward = WinRewardTrack().Item(index))
            winRewardItems[index].rewardIcon->Set(
                BaseItemData::GetRewardData(reward->Type(), reward->itemID, reward->qty));
    UpdateRewardState();
    UpdateWinRewardItems();
}

void PVPMatchingUI_Async::UpdateRewardState() {
    const bool isOpen = WinRewardTrack().CooltimeCheck();
    winRewardRefreshTime->SetActive(!isOpen);
    winRewardRoot->SetActive(isOpen);
    if (!isOpen) winRewardRefreshTime->SetTargetTime(WinRewardTrack().NextRewardTime());
}

void PVPMatchingUI_Async::UpdateWinRewardItems() {
    const PVPWinRewardsContainer& track = WinRewardTrack();
    const bool isOpen = track.CooltimeCheck();
    for (std::int32_t index = 0; index < std::ssize(winRewardItems); ++index) {
        const auto reward = track.Item(index);
        if (!reward) continue;
        RewardGroup& group = winRewardItems[index];
        isOpen && reward->Step() - 1 == track.WinCount() ? group.Selected() : group.UnSelected();
        Parts::Show(group.block, !isOpen || reward->Step() <= track.WinCount());
    }
    Parts::SetFill(winRewardGauge, std::max(0.0f, (static_cast<float>(track.WinCount()) - 1.0f) * 0.5f));
}

void PVPMatchingUI_Async::OnUpdateRemainingTimeByWinReward(std::int64_t deltaSeconds) {
    if (deltaSeconds < 0) {
        winRewardRefreshTime->SetActive(false);
        winRewardRoot->SetActive(true);
    }
    UpdateWinRewardItems();
}

void PVPMatchingUI_Async::OnClickWinRewardReset() {
    if (!WinRewardTrack().CooltimeCheck()) OpenRefreshConfirmPopup();
}

void PVPMatchingUI_Async::OpenRefreshConfirmPopup() {
    engine::AsyncStepExecutor::Start(PVPMatchingRewardRefreshPopup::OpenUntil(
        WinRewardTrack().NextRewardTime(), {this, [this] { AskToPayForRewardReset(); }}));
}

void PVPMatchingUI_Async::AskToPayForRewardReset() {
    if (WinRewardTrack().CooltimeCheck()) return;
    BuyPopup::Show({.priceType = static_cast<WealthType>(GetGameConfigInt("PVP_REWARD_RESET_ID")),
                    .price = WinRewardTrack().Price(GetGameConfigInt("PVP_REWARD_RESET_QTY"),
                                                    GetGameConfigInt("PVP_REWARD_RESET_TIME")),
                    .title = StringMng::Get("BUY_POP_TITLE"),
                    .message = StringMng::Get("PVP_REWARD_COOLTIME_RESET_MSG"),
                    .confirmCallback = Action(this, [this] { RequestRewardReset(); })});
}

void PVPMatchingUI_Async::RequestRewardReset() {
    SessionManager::Instance().RequestHttpPost(NonSyncPVPRewardResetRequest(),
                                               [self = engine::Ref(this)](bool succeeded) {
                                                   if (!self || !succeeded) return;
                                                   self->UpdateRewardState();
                                                   self->UpdateWinRewardItems();
                                               });
}

} // namespace game
