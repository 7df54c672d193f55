#include "screens/season/TreasurePassUI.h"

#include "core/time/TimeManager.h"
#include "core/time/TimeUtility.h"
#include "effects/objects/EffectHolders.h"
#include "net/http/SessionManager.h"
#include "net/packets/EventPackets.h"
#include "records/items/ItemData.h"
#include "records/items/WealthType.h"
#include "screens/season/LuckyItemExchangePopup.h"
#include "screens/season/SeasonGradeItems.h"
#include "screens/season/SeasonPopups.h"
#include "state/Holder.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/ViewInFront.h"
#include "ui/framework/motion/AnimationPlayer.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(TreasurePassUI, FIELD(bannerImg), NEEDED_FIELD(limitTimeText), NEEDED_FIELD(buyPremiumRewardPassBtn),
            NEEDED_FIELD(seasonPassRewardAllButton), NEEDED_FIELD(items), FIELD(animationPlayer), FIELD(showEffect),
            NEEDED_FIELD(exchangePointRoot), NEEDED_FIELD(exchangePointText), NEEDED_FIELD(pointItemPrefabParts),
            METHOD(Set), METHOD(PlayAnimation), METHOD(OpenExchangePopup), METHOD(GetSeasonPassRewardAll),
            METHOD(OnClickBanner))

std::shared_ptr<RewardItemData> ExchangePointsAsReward() {
    const auto points = std::make_shared<RewardItemData>();
    points->Set(static_cast<std::int32_t>(WealthType::SeasonPassChangePoint), 0,
                Holder<SeasonPassTF>().userExchangePoint());
    return points;
}

// Opening

void TreasurePassUI::OpenVeiw(std::int32_t) {
    if (const engine::Ref<TreasurePassUI> open = UI::FindViewInFront<TreasurePassUI>())
        open->Set();
    else if (!createUIOperation.IsPending())
        engine::AsyncStepExecutor::Start(CreateAndOpen());
}

engine::Routine TreasurePassUI::CreateAndOpen() {
    const engine::Ref<TreasurePassUI> view = co_await createUIOperation.Start();
    if (!view) co_return;
    const Action discard{view, [view] {
                             createUIOperation.Clear();
                             view->Destroy();
                         }};
    co_await Request(view, discard);
    if (view && createUIOperation.IsPending()) view->Open();
}

engine::Routine TreasurePassUI::Request(engine::Ref<TreasurePassUI> view, Action onRefused) {
    const std::optional<bool> succeeded =
        co_await SessionManager::Instance().RequestHttpPostAsync(SeasonPassLobbyRequest());
    if (!view) co_return;
    view->HideLoadingScreen();
    if (!succeeded.value_or(false)) co_return onRefused();
    view->m_isFilled = view->IsVisible();
    view->BuildTower();
    view->Set();
}

void TreasurePassUI::BuildTower() {
    m_towerSeasonNo = Holder<SeasonPassTF>().currentSeasonNo();
    items->SetItems();
}

void TreasurePassUI::OnFirstFrame() {
    Base::OnFirstFrame();
    if (m_isFilled || !IsShowingOrShown()) return; // no reply is left to take the loading screen away
    m_showsLoadingScreen = true;
    UI::Manager::loadingManager()->ShowLoadingScreen("TreasurePassUI");
}

void TreasurePassUI::HideLoadingScreen() {
    if (!std::exchange(m_showsLoadingScreen, false)) return;
    if (const engine::Ref<LoadingManager> loading = UI::Manager::loadingManager()) loading->HideLoadingScreen();
}

void TreasurePassUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    Set();
    Holder<SeasonPassTF>().AddRefreshCallback(engine::Callback<>::To<&TreasurePassUI::Set>(this),
                                              engine::Callback<>::To<&TreasurePassUI::PlayAnimation>(this));
    const Action leave{this, [this] {
                           if (!IsClosing()) Close();
                       }};
    if (first) engine::AsyncStepExecutor::Start(Request(this, leave));
    createUIOperation.Clear();
}

// Closing

void TreasurePassUI::OnBackPressed(bool pressed) {
    if (const engine::Ref<TreasurePassAdUI> offer = UI::Manager::GetPlaying<TreasurePassAdUI>())
        offer->Close();
    else
        Base::OnBackPressed(pressed);
}

void TreasurePassUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    if (const engine::Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>())
        season->RemoveRefreshCallback(engine::Callback<>::To<&TreasurePassUI::Set>(this),
                                      engine::Callback<>::To<&TreasurePassUI::PlayAnimation>(this));
}

void TreasurePassUI::OnViewDidDisappear(bool last) {
    createUIOperation.Clear();
    Base::OnViewDidDisappear(last);
}

void TreasurePassUI::OnViewDestroy() {
    Base::OnViewDestroy();
    if (!UI::Manager::doSceneLoading()) HideLoadingScreen();
}

// What it shows

void TreasurePassUI::Set() {
    const SeasonPassTF& season = Holder<SeasonPassTF>();
    if (season.currentSeasonNo() < 1) return;
    if (m_isFilled && m_towerSeasonNo != season.currentSeasonNo()) BuildTower();

    const auto date = [](std::int64_t time) { return TimeUtility::GetYearDayMonthString(time, "{0}.{1}.{2}"); };
    limitTimeText->SetTextByTableID("SPASS_TITLE_DATE",
                                    {date(season.startTime()), date(season.endTime()),
                                     TimeManager::Instance()->GetRemainingTimeString(season.endTime())});
    buyPremiumRewardPassBtn->SetActive(!season.buyPremiumPass());
    seasonPassRewardAllButton->SetInteractable(season.CheckReceiveReward());

    exchangePointRoot->SetActive(season.seasonComplete());
    if (season.seasonComplete()) {
        pointItemData = ExchangePointsAsReward();
        pointItemPrefabParts->Set(pointItemData);
        exchangePointText->SetText(std::to_string(season.userExchangePoint()));
    }
    if (season.resPath() && !season.resPath()->banner().empty())
        Parts::SetPicture(bannerImg, season.resPath()->banner());
}

engine::Routine TreasurePassUI::Animate() {
    for (const engine::Ref<MUEffect>& effect : showEffect)
        if (effect) effect->ShowEffect(true);
    if (animationPlayer) co_await animationPlayer->PlayForwardByCoroutine();
}

// Buttons

void TreasurePassUI::OpenExchangePopup() {
    StartRoutine(LuckyItemExchangePopup::Open(Action()));
}

void TreasurePassUI::GetSeasonPassRewardAll() {
    Holder<SeasonPassTF>().GetSeasonPassRewardAll();
}

void TreasurePassUI::OnClickBanner() {
    engine::AsyncStepExecutor::Start(OpenShopAtPremiumPass());
}

} // namespace game
