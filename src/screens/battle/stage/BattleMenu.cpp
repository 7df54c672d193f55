#include "screens/battle/stage/BattleMenu.h"

#include "battle/flow/BattleFrame.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/dialogs/DialogUI.h"
#include "camera/movies/MoviePlayerMng.h"
#include "screens/ar/ARViewer.h"
#include "screens/battle/SkillCutsceneEffect.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "state/Holder.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/making/OpenViewController.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/manager/ViewInFront.h"
#include "ui/framework/notices/AnswersOnceSeen.h"

namespace game {

using engine::Ref;

CLASS_TABLE(BattleMenuHUD, NEEDED_FIELD(viewController))
CLASS_TABLE(BattlePauseUI, METHOD(OnClickResume), METHOD(OnClickGiveupButton), METHOD(OnClickGuide))
CLASS_TABLE(BattleHideHUD, NEEDED_FIELD(images), METHOD(OnClickHide))
CLASS_TABLE(ChoiceTagModeUI, METHOD(OnClickEasy), METHOD(OnClickNormal))

namespace {

/// Whether the player is in the middle of a fight, with nothing else before it.
bool IsFightUnderWay() {
    if (UI::Manager::isVisibleLoadingScreen() || DialogUI::activeDialogUI || Plugins::zanthorS().webViewOpened() ||
        QZCutscene::HasStage() || MoviePlayerMng::Instance().IsPlaying())
        return false;
    const Ref<BattleFrame> frame = BattleFrame::Instance();
    if (!frame || !frame->isLoadingComplete() || !frame->isGameStarted() || !frame->isOpenPauseMenu) return false;
    const Ref<BattleRuleTF> rules = FindHolder<BattleRuleTF>();
    return rules && rules->doUpdate && !rules->completeBattle();
}

bool IsLiveMatch() {
    const Ref<BattleRuleTF> rules = FindHolder<BattleRuleTF>();
    return rules && rules->ruleType() == BattleRuleType::PvP && !ReplayControlTF::IsReplay();
}

/// The menu comes up amid touches for the fight.
engine::Routine PauseUnasked(Ref<OpenViewController> opener) {
    co_await opener->OpenCurrentViewAsync();
    if (const Ref<BattlePauseUI> menu = UI::FindViewInFront<BattlePauseUI>())
        menu->StartRoutine(TakeAnswersOnceSeen(&menu->Owner()));
}

void PauseStageTriggers(bool pauses) {
    if (QZStageTriggerSystem* triggers = QZTriggerSystem::Instance()) triggers->pauseProcess = pauses;
}

} // namespace

// BattleMenuHUD

void BattleMenuHUD::OnBackPressed(bool pressed) {
    if (IsShowingOrShown()) viewController->Open();
}

void BattleMenuHUD::OnFocus(bool gained) {
    if (gained || !IsFightUnderWay()) return;
    if (!BattlePauseUI::enableBattlePause && !disablePauseUIWhenApplicationFocus && IsShowingOrShown())
        engine::AsyncStepExecutor::Start(PauseUnasked(viewController));
}

// BattlePauseUI

void BattlePauseUI::OnCreate() {
    Base::OnCreate();
    enableBattlePause = true;
}

void BattlePauseUI::OnDestroy() {
    enableBattlePause = false;
    // It may go without disappearing first.
    if (const Ref<GameTimerTF> timers = GameTimerTF::Instance()) timers->EndPause(TimerType::Stage, this);
    Base::OnDestroy();
}

void BattlePauseUI::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    if (!IsLiveMatch()) PauseRootTimeScale();
    SkillCutsceneEffect::StopActiveEffect();
}

void BattlePauseUI::OnViewWillDisappear(bool last) {
    Base::OnViewWillDisappear(last);
    ResetRootTimeScale();
}

void BattlePauseUI::PauseRootTimeScale() {
    if (const auto viewer = ARViewer::Instance(); viewer && viewer->IsInterrupted())
        m_reserveRootTimescale = viewer->ReserveRootTimescale();
    if (const Ref<GameTimerTF> timers = GameTimerTF::Instance()) timers->BeginPause(TimerType::Stage, this);
    PauseStageTriggers(true);
}

void BattlePauseUI::ResetRootTimeScale() {
    const Ref<ARViewer> viewer = ARViewer::Instance();
    const bool isInterrupted = viewer && viewer->IsInterrupted();
    if (isInterrupted && !m_isGiveup && m_isResume) {
        ChangeRootTimeScale(0.0f); // the viewer lets the fight and its triggers go on
    } else {
        PauseStageTriggers(false);
        if (isInterrupted || IsLiveMatch()) ChangeRootTimeScale(m_reserveRootTimescale);
    }
    if (const Ref<GameTimerTF> timers = GameTimerTF::Instance()) timers->EndPause(TimerType::Stage, this);
}

void BattlePauseUI::ChangeRootTimeScale(float timeScale) {
    if (const Ref<GameTimerTF> timers = GameTimerTF::Instance())
        timers->ChangeRootTimeScale(TimerType::Stage, timeScale, 0.0f);
}

void BattlePauseUI::OnClickResume() {
    m_isResume = true;
    Close();
}

void BattlePauseUI::OnBackPressed(bool pressed) {
    if (IsPossibleToClose()) OnClickResume();
}

void BattlePauseUI::OnClickGiveupButton() {
    m_isGiveup = true;
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnPauseGiveup);
    Close();
}

void BattlePauseUI::OnClickGuide() {
    Plugins::zanthorS().ShowGuideView();
}

// BattleHideHUD

void BattleHideHUD::OnClickHide() {
    m_isShowHide = !m_isShowHide;
    for (const Ref<engine::GameObject>& image : images)
        image->SetActive(false);
    images.at(m_isShowHide ? 1 : 0)->SetActive(true);
}

} // namespace game
