#include "screens/story/DialogReplayUI.h"

#include "camera/movies/MoviePlayerMng.h"
#include "core/scene/SceneObjects.h"
#include "engine/canvas/CanvasGroup.h"
#include "tables/GTableMng.h"
#include "tables/rows/DialogRows.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(DialogReplayUI, NEEDED_FIELD(chapterItems), NEEDED_FIELD(diaryItems), NEEDED_FIELD(playingDialogBackground),
            METHOD(SetInitUI), METHOD(SetLastPlayedScene))

namespace {

void ShowDiaryPage(engine::CanvasGroup& page, bool show) {
    page.SetAlpha(show ? 1.0f : 0.0f);
    page.SetInteractable(show);
    page.SetBlocksTouches(show);
}

} // namespace

void DialogReplayUI::StartReplay(engine::Routine replay) {
    s_replay = engine::AsyncStepExecutor::Start(std::move(replay));
}

void DialogReplayUI::StopReplay() {
    if (!s_replay.IsRunning()) return;
    s_replay.Stop();
    MoviePlayerMng::Instance().Stop(MoviePlayerMng::When::Immediate); // one that is being prepared has no view yet
    isPlayingReplayUI = false;
    autoPlayDialogID = 0;
}

void DialogReplayUI::Reset() {
    StopReplay();
    isPlayingReplayUI = false;
    lastPlayedDiaryID = autoPlayDialogID = 0;
}

void DialogReplayUI::OpenMine() {
    if (UI::Manager::isBattleScene()) {
        const ViewControllerDataList views = {std::make_shared<ViewControllerDataWithName>("LobbyUI"),
                                              std::make_shared<ViewControllerDataWithName>("DialogReplayUI")};
        UI::Manager::LoadSceneAsync("LobbyScene", {.viewControllerData = views, .deepLinkTween = Tween::Yes});
    } else if (const engine::Ref<DialogReplayUI> view = CreateUIView<DialogReplayUI>()) {
        view->Open();
    }
}

void DialogReplayUI::OnCreate() {
    ViewControllerInMain::OnCreate();
    chapterGroup = chapterItems->GetComponent<engine::CanvasGroup>();
    diaryGroup = diaryItems->GetComponent<engine::CanvasGroup>();
    if (autoPlayDialogID <= 0) return;
    playingDialogBackground->SetActive(true);
    UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, false);
}

void DialogReplayUI::OnViewDidAppear(bool first) {
    ViewControllerInMain::OnViewDidAppear(first);
    if (!first) return;
    isPlayingReplayUI = false;
    SetLastOpenedUI(lastPlayedDiaryID);
    lastPlayedDiaryID = 0;
    if (autoPlayDialogID > 0) StartReplay(CheckAutoPlayDialog());
}

void DialogReplayUI::OnBackPressed(bool pressed) {
    if (s_replay.IsRunning()) return; // between two dialogs the diary is hidden
    if (chapterGroup->Alpha() > 0.999f)
        ViewControllerInMain::OnBackPressed(pressed);
    else
        SetInitUI(true);
}

void DialogReplayUI::SetInitUI(bool isChapter) {
    ShowDiaryPage(*chapterGroup, isChapter);
    ShowDiaryPage(*diaryGroup, !isChapter);
}

void DialogReplayUI::SetLastPlayedScene(int, DialogReplayDiaryItems::Item viewItem) {
    if (viewItem && (viewItem->Type() == ReplayType::Cutscene || viewItem->Type() == ReplayType::DialogWithCutscene))
        lastPlayedDiaryID = viewItem->dialogData->key;
}

void DialogReplayUI::SetLastOpenedUI(std::int32_t lastPlayedID) {
    const THDialogLibrary* entry = GTableMng::Instance().Key2Item<THDialogLibrary>(lastPlayedID);
    if (!entry) return SetInitUI(true);
    const auto& chapters = chapterItems->Items();
    const auto found =
        std::ranges::find(chapters, entry->chapter, [](const auto& item) { return item->firstStepData->chapter; });
    if (found != chapters.end()) chapterItems->Click(static_cast<int>(found - chapters.begin()));
}

engine::Routine DialogReplayUI::CheckAutoPlayDialog() {
    while (UI::Manager::isVisibleLoadingScreen())
        co_await engine::NextFrame();
    const THDialogLibrary* entry = GTableMng::Instance().Key2Item<THDialogLibrary>(autoPlayDialogID);
    UI::Manager::EnableEventSystem(UI::EventSystemLayer::UI, true);
    if (entry && diaryItems) co_await diaryItems->PlayDialogs(entry, DialogReplayDiaryItems::YieldTime::No);
    SundriesFunc::SetActive(playingDialogBackground, false);
    autoPlayDialogID = 0;
}

} // namespace game
