/*
 * Runs the lobby's menu screen: shows icons for the account's valid timed skills, counts down the
 * shop's current offer, and opens other screens from its buttons. Events reach it through the
 * listener registered in OnCreate. A change of the timed skills merely sets a flag, and OnFrame
 * then rebuilds the icons, while shop events refresh the offer at once. The first appearance over
 * a lobby stage also lets LobbyFrame start making actors, so its queue waits for this screen.
 */
#include "screens/lobby/LobbyUI.h"

#include "assets/loader/AssetLoads.h"
#include "assets/pools/ObjectPoolMng.h"
#include "battle/flow/BattleStart.h"
#include "camera/dialogs/DialogUI.h"
#include "client/SceneRoots.h"
#include "engine/base/NumberParse.h"
#include "records/server/UserRecords.h"
#include "screens/gacha/GachaUI.h"
#include "screens/lobby/LobbyFrame.h"
#include "screens/lobby/QZLobbyStage.h"
#include "screens/lobby/menu/LobbyMarks.h"
#include "screens/lobby/menu/LobbySubMenuPopup.h"
#include "screens/shop/ShopUI.h"
#include "state/Holder.h"
#include "state/events/EventTF.h"
#include "state/shop/ShopTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/rows/DialogRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/widgets/RemainingTimeText.h"
#include "ui/parts/common/BuffIcons.h"

namespace game {

// The order counts: a CUSTOM_EVENT stands after the METHOD that handles it, so OnRefresh answers
// both RefreshShop and BuyGoods.
CLASS_TABLE(LobbyUI, NEEDED_FIELD(periodSkillIconRoot), FIELD(sceneObjects), NEEDED_FIELD(popupItemRemainTimeParts),
            NEEDED_FIELD(shopEventMark), VARIABLE_PROPERTY(LobbyEntered), TRIGGER_ACCESS,
            VARIABLE_PROPERTY(DoingEntryAction), TRIGGER_ACCESS, METHOD(OnClickGacha), METHOD(OnClickShop),
            METHOD(OnClickPushWorldMapUI), METHOD(OnClickEventBannerButton), METHOD(OnClickPushShop),
            METHOD(OnClickSubMenuButton), METHOD(OnClickStartGame), METHOD(OnClickReset), METHOD(OnClickPop),
            METHOD(OnClickShowAndHideLoading), METHOD(OnClickTestDialog), METHOD(OnRefreshPeriodAccountEffect),
            CUSTOM_EVENT(RefreshPeriodAccountEffect, First), METHOD(OnRefresh), CUSTOM_EVENT(RefreshShop, Last),
            CUSTOM_EVENT(BuyGoods, Last))

namespace {

// Shared by the pool's allocation and the making of each icon, so that the two agree.
constexpr int PeriodSkillPoolSize = 3;

engine::Routine ShowAndHideLoading() {
    UI::Manager::loadingManager()->ShowLoadingScreen("");
    co_await engine::WaitRealSeconds{0.1f};
    UI::Manager::loadingManager()->HideLoadingScreen();
}

} // namespace

void LobbyUI::OnCreate() {
    ViewControllerInMain::OnCreate();
    CustomEventManager::Instance()->AddListener(*this);
}

void LobbyUI::OnDestroy() {
    // The manager is asked for only if it exists, so tearing down does not depend on which of the
    // two goes first.
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    ViewControllerInMain::OnDestroy();
}

void LobbyUI::SetParameters(const ViewParameters& parameters) {
    ViewControllerInMain::SetParameters(parameters);
    // Without a number the reservation stays as it was; without a LobbyFrame there is nowhere to
    // keep one.
    const auto userNo = engine::ParseInt64(GetStringParameter(parameters, "visitFriendUSN").value_or(""));
    if (userNo && LobbyFrame::Instance()) LobbyFrame::Instance()->reservedVisitFriendUSN = *userNo;
}

void LobbyUI::OnViewWillAppear(bool first) {
    ViewControllerInMain::OnViewWillAppear(first);
    // With a refresh already flagged the icons are left to OnFrame, which would otherwise start
    // the same work over again.
    if (first && !isUpdatePeriodSkillUI) m_makingIcons = StartRoutine(SetPeriodSkillUIAsync());

    const engine::Ref<QZLobbyStage> stage = QZLobbyStage::Current();
    // Without a lobby stage the rest is skipped: the actor queue stays held back and the event is
    // not sent.
    if (!stage) return;
    stage->FadeBG(false);
    if (first && LobbyFrame::Instance()) LobbyFrame::Instance()->IsWaitingCreateActorProcess = false;
    CustomEventManager::Instance()->Dispatch(CustomEvent::Type::OnLobbyViewWillAppear);
}

void LobbyUI::OnViewWillDisappear(bool last) {
    ViewControllerInMain::OnViewWillDisappear(last);
    if (const engine::Ref<QZLobbyStage> stage = QZLobbyStage::Current()) stage->FadeBG(true);
}

void LobbyUI::OnViewDidDisappear(bool last) {
    ViewControllerInMain::OnViewDidDisappear(last);
    for (const engine::Ref<engine::GameObject>& object : sceneObjects)
        SundriesFunc::SetActive(object, false);
}

void LobbyUI::OnBackPressed(bool) {
    UI::Manager::ShowExitView();
}

// Timed skills and offers

void LobbyUI::OnFrame() {
    ViewControllerInMain::OnFrame();
    // Once the offer has ended, the next one is looked up. 0 means that none is counted down,
    // which keeps the lookup from running every frame.
    if (m_offerEnd != 0 && ServerNow() >= m_offerEnd) RefreshShopItemRemainTime();
    // The flag is read and cleared in one step, so several events between two frames cost one
    // rebuild.
    if (!std::exchange(isUpdatePeriodSkillUI, false)) return;
    // The earlier routine may still be waiting for its template; left running, it would add a
    // second set of icons beside the new one.
    m_makingIcons.Stop();
    m_makingIcons = StartRoutine(SetPeriodSkillUIAsync());
}

void LobbyUI::SetPeriodSkillUI() {
    RemovePeriodSkillIcons();
    MakePeriodSkillIcons(SundriesFunc::LoadAsset<engine::GameObject>(Parts::PeriodSkillIcon::TemplatePath));
}

engine::Routine LobbyUI::SetPeriodSkillUIAsync() {
    RemovePeriodSkillIcons();
    MakePeriodSkillIcons(co_await LoadAssetAsyncOperation<engine::GameObject>::Start(
        Parts::PeriodSkillIcon::TemplatePath, {.usePool = UsePool::No}));
}

void LobbyUI::RemovePeriodSkillIcons() {
    // The list is held apart from the root, because DestroyImmediate takes the children away while
    // the loop still runs.
    const std::vector<engine::Ref<engine::GameObject>> icons = periodSkillIconRoot->Children();
    for (auto icon = icons.rbegin(); icon != icons.rend(); ++icon)
        SundriesFunc::DestroyImmediate(*icon);
}

void LobbyUI::MakePeriodSkillIcons(const engine::Ref<engine::GameObject>& loaded) {
    // A failed load leaves the root empty, as both callers have removed the old icons by now.
    if (!loaded) return;
    ObjectPoolMng::Instance().Allocation(loaded, PeriodSkillPoolSize);
    for (const auto& info : Holder<PeriodAccountEffectTF>().GetValidSkillInfoList(TableEnum::StageType::AllPve))
        Parts::PeriodSkillIcon::Make(loaded, *periodSkillIconRoot, *info, PeriodSkillPoolSize);
}

void LobbyUI::RefreshShopItemRemainTime() {
    const auto offer = Holder<ShopTF>().GetPopupItemByRemainTime();
    popupItemRemainTimeParts->Owner().SetActive(offer != nullptr);
    m_offerEnd = offer ? offer->vlt : 0;
    if (!offer) return;
    if (const auto countdown = popupItemRemainTimeParts->PartsComponent()) countdown->SetTargetTime(offer->vlt);
    // The event mark gives way to the countdown, and nothing here brings it back when the offer
    // ends.
    if (shopEventMark->isActive()) shopEventMark->HideEventUI();
}

// Buttons

void LobbyUI::OnClickGacha() {
    engine::AsyncStepExecutor::Start(GachaUI::Open());
}

void LobbyUI::OnClickShop() {
    engine::AsyncStepExecutor::Start(ShopUI::Open(ShopType::Lobby, TableEnum::GoodsCategory::None));
}

void LobbyUI::OnClickPushWorldMapUI() {
    DeepLinkManager::MoveWithDeepLinkAsync("StageUI", Tween::Yes);
}

void LobbyUI::OnClickEventBannerButton() {
    // Without an EventTF the button does nothing.
    if (const engine::Ref<EventTF> events = FindHolder<EventTF>())
        engine::AsyncStepExecutor::Start(events->RequestEventBannerAndShowPopup(false, nullptr));
}

void LobbyUI::OnClickStartGame() {
    BattleStart::GiveUpLiveMatch();
    UI::Manager::LoadSceneAsync(BattleScene::NAME);
}

void LobbyUI::OnClickReset() {
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal);
}

void LobbyUI::OnClickShowAndHideLoading() {
    engine::AsyncStepExecutor::Start(ShowAndHideLoading());
}

void LobbyUI::OnClickTestDialog() {
    constexpr std::int32_t FirstStage = 1010101;
    // A stage without such a group opens no dialog.
    if (const auto* group = DialogUI::GetDialogGroup(FirstStage, TableEnum::dialog_value2::BATTLE_PREV, false))
        engine::AsyncStepExecutor::Start(DialogUI::OpenAndWait(group->key, {}));
}

} // namespace game
