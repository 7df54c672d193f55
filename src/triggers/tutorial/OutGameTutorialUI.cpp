#include "triggers/tutorial/OutGameTutorialUI.h"

#include "assets/loader/AssetLoads.h"
#include "core/util/SafeGet.h"
#include "engine/base/StableSort.h"
#include "engine/canvas/Image.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/rows/QuestRows.h"
#include "triggers/engine/TriggerAccess.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/widgets/PageIndicator.h"

namespace game {

// clang-format off
CLASS_TABLE(OutGameTutorialUI,
            FIELD(pageIndicator), FIELD(title), FIELD(description), FIELD(rawImage), FIELD(prevButton),
            FIELD(nextButton), FIELD(closeButton), METHOD(OnClickNext), METHOD(OnClickPrev), METHOD(OnClickClose),
            READ_ONLY_PROPERTY(IsSeenTagTutorial), TRIGGER_ACCESS,
            READ_ONLY_PROPERTY(IsSeenShowSkillInfoTutorial), TRIGGER_ACCESS,
            READ_ONLY_PROPERTY(IsSeenWeeklyBoss), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByTagTutorial, SetOpenByTagTutorial), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByShowSkillInfoTutorial, SetOpenByShowSkillInfoTutorial), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByWeeklyBoss, SetOpenByWeeklyBoss), TRIGGER_ACCESS,
            WRITE_ONLY_PROPERTY(OpenByTrigger, SetOpenByTrigger), TRIGGER_ACCESS)
// clang-format on

engine::Routine OutGameTutorialUI::Open(TutorialScene tutorialScene, std::int32_t contentsID, Action onCloseView) {
    const CurrentScene scene;
    const engine::Ref<OutGameTutorialUI> view = co_await CreateUIViewAsyncOperation<OutGameTutorialUI>::Start();
    if (view) {
        view->Open(Tween::Yes);
        view->Init(tutorialScene, contentsID);
    }
    CallWhenClosed(view, scene, std::move(onCloseView));
}

void OutGameTutorialUI::Open(Tween tween, ShowNow show) {
    const bool closes = std::exchange(m_closesWhenOpened, false);
    Base::Open(closes ? Tween::No : tween, show);
    if (closes) Close(Tween::No);
}

void OutGameTutorialUI::Init(TutorialScene tutorialScene, std::int32_t contentsID) {
    tutorialList = TutorialManager::FindTutorialDataList(tutorialScene, contentsID);
    m_closesWhenOpened = tutorialList.empty() && !IsVisible(); // a script sets its property before it opens the view
    if (tutorialList.empty()) return Close(Tween::No);

    engine::StableSort(tutorialList,
                       [](const THTutorial* left, const THTutorial* right) { return left->step < right->step; });
    curPageIndex = 0;
    if (pageIndicator) pageIndicator->Initialize(static_cast<int>(tutorialList.size()), 0);
    SetPage(0);
}

void OutGameTutorialUI::SetPage(int index) {
    const THTutorial* page = SundriesFunc::SafeGet(tutorialList, index);
    if (!page) return;
    if (title) title->SetTextByTableID(std::string(page->title));
    if (description) description->SetTextByTableID(std::string(page->desc));
    if (rawImage)
        rawImage->SetTexture(
            SundriesFunc::LoadAsset<engine::Texture>(std::string(page->img), {.usePool = UsePool::No}));
    if (pageIndicator) pageIndicator->Select(index);
    if (prevButton) prevButton->SetInteractable(index != 0);
    SundriesFunc::SetActive(nextButton, index != lastPageIndex());
    SundriesFunc::SetActive(closeButton, index == lastPageIndex());
}

void OutGameTutorialUI::OnClickNext() {
    curPageIndex = std::min(curPageIndex + 1, lastPageIndex());
    SetPage(curPageIndex);
}

void OutGameTutorialUI::OnClickPrev() {
    curPageIndex = std::max(curPageIndex - 1, 0);
    SetPage(curPageIndex);
}

void OutGameTutorialUI::Close(Tween tween) {
    TutorialManager::AddSeenTutorial(SundriesFunc::SafeGet(tutorialList, 0));
    Base::Close(tween);
}

void OutGameTutorialUI::OnViewDestroy() {
    Base::OnViewDestroy();
    if (rawImage) rawImage->SetTexture(nullptr); // or the last page's picture would count as in use
    UI::Manager::UnloadUnusedAssets();
}

// For triggers

bool OutGameTutorialUI::IsSeenTagTutorial() {
    return TutorialManager::IsSeenTutorial(TutorialScene::Tag, 0);
}

bool OutGameTutorialUI::IsSeenShowSkillInfoTutorial() {
    return TutorialManager::IsSeenTutorial(TutorialScene::ShowSkillInfo, 0);
}

bool OutGameTutorialUI::IsSeenWeeklyBoss() {
    return TutorialManager::IsSeenTutorial(TutorialScene::WeeklyBoss, Holder<StageTF>().CurrentAreaID());
}

void OutGameTutorialUI::SetOpenByTagTutorial(bool) {
    Init(TutorialScene::Tag, 0);
}

void OutGameTutorialUI::SetOpenByShowSkillInfoTutorial(bool) {
    Init(TutorialScene::ShowSkillInfo, 0);
}

void OutGameTutorialUI::SetOpenByWeeklyBoss(bool) {
    Init(TutorialScene::WeeklyBoss, Holder<StageTF>().CurrentAreaID());
}

void OutGameTutorialUI::SetOpenByTrigger(std::int32_t tutorialScene) {
    engine::AsyncStepExecutor::Start(Open(static_cast<TutorialScene>(tutorialScene), 0, {}));
}

} // namespace game
