#include "camera/cutscenes/CutsceneUI.h"

#include "battle/flow/GameTimerTF.h"
#include "battle/stage/QZStage.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/dialogs/DialogSkipPopup.h"
#include "camera/dialogs/DialogUI.h"
#include "engine/canvas/widgets/Button.h"
#include "screens/story/DialogReplayUI.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/DialogRows.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

CLASS_TABLE(CutsceneUI, NEEDED_FIELD(skipButton), FIELD(onABBWhenSkipButtonHide), METHOD(OnClickSkipCutScene))

engine::Routine CutsceneUI::OpenMine(std::function<void(const engine::Ref<CutsceneUI>&)> callback) {
    const engine::Ref<CutsceneUI> view = co_await CreateUIViewAsyncOperation<CutsceneUI>::Start();
    if (view) view->Open();
    if (callback) callback(view);
}

void CutsceneUI::OnFrame() {
    Base::OnFrame();
    // A question may go without an answer, or never come.
    if (stopCutScene && !m_question && !m_makingQuestion.IsRunning()) SetAsking(false);
}

void CutsceneUI::OnDestroy() {
    SetAsking(false); // the cutscene may be ended under the open question
    Base::OnDestroy();
}

void CutsceneUI::OnBackPressed(bool pressed) {
    if (!pressed) return;
    if (skipButton->Owner().IsActive())
        OnClickSkipCutScene();
    else
        onABBWhenSkipButtonHide.Call();
}

void CutsceneUI::OnClickSkipCutScene() {
    const engine::Ref<QZCutscene> cutscene = QZCutscene::Instance();
    if (!cutscene || !cutscene->IsPlaying() || stopCutScene) return;
    if (DialogReplayUI::isPlayingReplayUI) return cutscene->SkipCutscene();

    const std::int32_t stageID = QZStage::currentStage() ? QZStage::currentStage()->stageListTableID() : 0;
    const THDialogGroup* group = DialogUI::GetDialogGroup(stageID, cutscene->lastPlayedDialogValue(), false);
    SetAsking(true);

    const std::string title = StringMng::Get("STORY_SKIP_POP_TITLE");
    const std::string message = StringMng::Get("STORY_SKIP_POP_MSG");
    const std::string skip = StringMng::Get("STORY_SKIP_BTN");
    const Action confirm{this, [this] { OnConfirmSkip(); }};
    const Action cancel{this, [this] { SetAsking(false); }};
    const auto keep = [self = engine::Ref<CutsceneUI>(this)](const engine::Ref<MessageBox>& box) {
        if (self) self->m_question = box;
    };
    m_makingQuestion =
        group ? DialogSkipPopup::ShowWithDescription(title, message, StringMng::Get(group->desc), skip, confirm, "",
                                                     cancel, DialogSkipPopup::CheckViewIsAlive::Yes, this, keep)
              : MessageBox::ShowSelection(title, message, skip, confirm, "", cancel,
                                          {.createView = [keep](MessageBox& box) { keep(&box); }});
}

void CutsceneUI::SetAsking(bool isAsking) {
    if (std::exchange(stopCutScene, isAsking) == isAsking) return;
    if (const engine::Ref<GameTimerTF> timers = GameTimerTF::Instance(); timers && isAsking) {
        timers->BeginPause(TimerType::Stage, this);
    } else if (timers) {
        timers->ChangeRootTimeScale(TimerType::Stage, 1.0f, 0.0f); // whatever it was before
        timers->EndPause(TimerType::Stage, this);
    }
    if (QZStageTriggerSystem* triggers = QZTriggerSystem::Instance()) triggers->pauseProcess = isAsking;
}

void CutsceneUI::OnConfirmSkip() {
    if (!stopCutScene) return;
    SetAsking(false);
    if (const engine::Ref<QZCutscene> cutscene = QZCutscene::Instance()) cutscene->SkipCutscene();
    Close(Tween::No);
}

} // namespace game
