#include "ui/framework/loading/LoadingScreen.h"

#include "battle/stage/QZStage.h"
#include "camera/input/InputHandler.h"
#include "core/sound/SoundMng.h"
#include "engine/base/Random.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tables/rows/DialogRows.h"
#include "tables/rows/StageRows.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(LoadingScreen, FIELD(titleText), FIELD(descText))

namespace {

void TakeTouches(bool takes) {
    UI::Manager::EnableEventSystem(UI::EventSystemLayer::Loading, takes);
    takes ? InputHandler::Enable() : InputHandler::Disable();
}

void ShowStage() {
    const engine::Ref<QZStage> stage = QZStage::currentStage();
    if (stage && stage->IsVisibleStageCamera()) stage->SetActiveCamera(CameraIndex::All, true);
}

int PlayerLevel() {
    const engine::Ref<UserInfoTF> player = FindHolder<UserInfoTF>();
    return std::max(player ? player->level() : 0, 1);
}

} // namespace

void LoadingScreen::SetInfo(std::string_view loadingSceneName) {
    const auto tipsFor = [](std::string_view sceneName) {
        return GTableMng::Instance().Value2Items<THLoadingTip>("enterSceneName", sceneName);
    };
    std::vector<const THLoadingTip*> tips = tipsFor("Common");
    std::ranges::copy(tipsFor(loadingSceneName), std::back_inserter(tips));
    std::erase_if(tips, [level = PlayerLevel(), stage = StageTF::CurrentStage()](const THLoadingTip* tip) {
        return level < tip->level || (stage && !StageData::IsValidStageType(tip->battleType, stage->stageType));
    });
    if (tips.empty()) return;
    const THLoadingTip& tip =
        *tips[static_cast<size_t>(engine::Random::Shared().Range(0, static_cast<int>(tips.size())))];
    if (titleText) titleText->SetTextByTableID(std::string(tip.title));
    if (descText) descText->SetTextByTableID(std::string(tip.desc));
}

void LoadingScreen::Open(std::string_view loadingSceneName, Action onViewDidAppear) {
    SetInfo(loadingSceneName);
    Show(Tween::Yes, {}, std::move(onViewDidAppear));
}

void LoadingScreen::OnViewWillAppear(bool first) {
    View::OnViewWillAppear(first);
    TakeTouches(false);
    if (UI::Manager::doSceneLoading()) SoundMng::Instance().StopBGM(); // else nobody would ask for the music again
}

void LoadingScreen::OnViewDidAppear(bool first) {
    View::OnViewDidAppear(first);
    TakeTouches(true);
}

void LoadingScreen::OnViewWillDisappear(bool last) {
    View::OnViewWillDisappear(last);
    m_willDisappear.Call(last);
    ShowStage();
}

void LoadingScreen::OnViewDidDisappear(bool last) {
    View::OnViewDidDisappear(last);
    m_didDisappear.Call(last);
    TakeTouches(true);
    ShowStage();
}

void LoadingScreen::OnViewDestroy() {
    TakeTouches(true);
    View::OnViewDestroy();
}

void LoadingScreen::OnFrame() {
    if (const auto stage = QZStage::currentStage(); stage && IsShown()) stage->SetActiveCamera(CameraIndex::All, false);
}

} // namespace game
