#include "screens/season/SeasonPopups.h"

#include "core/sound/SoundComponents.h"
#include "effects/objects/EffectHolders.h"
#include "screens/shop/ShopUI.h"
#include "state/Holder.h"
#include "state/season/SeasonPassTF.h"
#include "ui/framework/making/ViewTable.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(SeasonUpgradeUI, NEEDED_FIELD(titleGradeText), NEEDED_FIELD(prevGradeText), NEEDED_FIELD(gradeText),
            FIELD(listTakeEffect), FIELD(listGradeEffect), FIELD(listTakeSound), FIELD(listGradeupSound),
            FIELD(fullRankObject), FIELD(closeTime), METHOD(OnClick), METHOD(CreateTakeEffect),
            METHOD(CreateGradeEffect))
CLASS_TABLE(SeasonBuyUI, METHOD(OnClickGoToShop))
CLASS_TABLE(TreasurePassAdUI, METHOD(OnClickGoToShop))
CLASS_TABLE(TreasureRewardUI)

engine::Routine OpenShopAtPremiumPass() {
    return ShopUI::Open(ShopType::Lobby, TableEnum::GoodsCategory::Package);
}

// A new grade

void SeasonUpgradeUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const SeasonPassTF& season = Holder<SeasonPassTF>();
    const std::string grade = std::to_string(season.userSeasonGradeView());
    titleGradeText->SetText(grade);
    prevGradeText->SetText(std::to_string(std::max(1, season.userSeasonPrevGrade() - 1)));
    Parts::SetTextKey(gradeText, grade);
    Parts::Show(fullRankObject, season.seasonComplete());
    StartRoutine(CloseInTime());
}

engine::Routine SeasonUpgradeUI::CloseInTime() {
    co_await engine::WaitSeconds{closeTime};
    SetDestroyWhenClose(true);
    OnClick();
}

void SeasonUpgradeUI::OnClick() {
    if (IsShowingOrShown()) Close();
}

void SeasonUpgradeUI::CreateEffect(const Effects& effects, const Sounds& sounds) {
    for (const engine::Ref<MUEffect>& effect : effects)
        if (effect) effect->ShowEffect(true);
    for (const engine::Ref<PlaySoundInActive>& sound : sounds)
        if (sound) sound->PlaySound();
}

// The offers

void SeasonBuyUI::OnClickGoToShop() {
    engine::AsyncStepExecutor::Start(OpenShopAtPremiumPass());
    Close();
}

void TreasurePassAdUI::OpenVeiw(Action close) {
    if (const engine::Ref<TreasurePassAdUI> open = UI::Manager::GetPlaying<TreasurePassAdUI>())
        open->closeCallback = std::move(close);
    else if (!createUIOperation.IsPending())
        engine::AsyncStepExecutor::Start(CreateAndOpen(std::move(close)));
}

engine::Routine TreasurePassAdUI::CreateAndOpen(Action close) {
    const auto paths = Holder<SeasonPassTF>().resPath();
    const ViewTable::Item* own = paths ? UI::Manager::viewTable().GetViewFromAssetPath(paths->adUIPopup()) : nullptr;
    const engine::Ref<TreasurePassAdUI> view = co_await createUIOperation.Start(own ? own->name() : "");
    if (!view) co_return;
    view->closeCallback = std::move(close);
    view->Open();
}

void TreasurePassAdUI::Close(Tween tween) {
    const Action callback = closeCallback;
    Base::Close(tween);
    callback();
}

void TreasurePassAdUI::OnClickGoToShop() {
    engine::AsyncStepExecutor::Start(GoToShop(this));
}

engine::Routine TreasurePassAdUI::GoToShop(engine::Ref<TreasurePassAdUI> popup) {
    co_await OpenShopAtPremiumPass();
    if (popup && popup->IsShowingOrShown()) popup->Close();
}

void TreasurePassAdUI::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    createUIOperation.Clear();
}

void TreasurePassAdUI::OnViewDidDisappear(bool last) {
    createUIOperation.Clear();
    Base::OnViewDidDisappear(last);
}

} // namespace game
