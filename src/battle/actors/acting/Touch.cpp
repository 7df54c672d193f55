// What the player's finger does to an actor.

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/skills/MASkillBase.h"
#include "camera/cutscenes/QZCutscene.h"
#include "camera/input/InputHandler.h"
#include "camera/input/TouchReceiver.h"
#include "screens/battle/BattleSkillTooltipUI.h"
#include "triggers/engine/stage/QZTriggerSystem.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

namespace {

constexpr float SkillBlockedAlarmSeconds = 2.5f;

// Shared by all actors, since only one can be held at a time.
engine::RoutineHandle toolTipCoroutine;
engine::Ref<BattleSkillTooltipUI> skillTooltipView;
Held<QZActor> touchReserveActor; // touched while it could use its skill

} // namespace

void QZActor::OnTouchDown(const engine::RayHit&) {
    if (!isPlayableActor || QZCutscene::HasStage()) return;
    ShowSkillTooltip();
    if (CanSkill()) touchReserveActor = this;
    TouchReceiver::disableCurrentFrame = true;
}

void QZActor::OnTouchUp(const engine::RayHit&) {
    constexpr auto Active = TableEnum::SkillType::Active;
    if (HideSkillTooltip() || !isPlayableActor || IsReplayLoaded() || QZCutscene::HasStage()) return;
    if (touchReserveActor && touchReserveActor != Actor(this)) return;

    if (!CanSkill()) {
        if (!IsDie() && m_skillBase->IsEnoughCooltime(Active, 0) && m_stateBase->enableSkill && !skillUsable)
            MessageAlarmUI::ShowAlarm("WARRING_ACTIVE1",
                                      {.delta = SkillBlockedAlarmSeconds, .tone = MessageAlarmUI::Tone::Refusal});
        return;
    }
    const auto skill = m_skillBase->GetSkillInfo(Active, 0);
    if (!skill || skill->coolTime.isActive()) return;
    touchReserveActor = nullptr;
    TouchReceiver::disableCurrentFrame = true;
    InputHandler::ResetInputAxes();
    CmdUseSkill(Active, 0, LookTarget::Yes);
}

void QZActor::OnTouch(const engine::RayHit&) {
    if (QZCutscene::HasStage()) return;
    const Actor self = this;
    QZTriggerSystem::OnEvent(TriggerEventType::OnUnitTouch, {uniqueID()});
    for (const Actor& actor : Actors(Association<QZActor>::listObject))
        if (IsInPlay(actor) && actor->currentUsingType == UsingType::Battle && actor->CanTarget())
            actor->OnAIEvent(TriggerEventType::AIOnUnitTouch, {self});
    if (IsInPlay(self)) OnAIEvent(TriggerEventType::AIOnUnitTouchMe, {self});
}

void QZActor::ShowSkillTooltip() {
    const auto skill = m_skillBase->GetSkillInfo(TableEnum::SkillType::Active, 0);
    if (!skill || !CanSkill()) return;
    HideSkillTooltip();
    toolTipCoroutine = StartRoutine(
        BattleSkillTooltipUI::Open(BattleSkillTooltipUI::TooltipPosition::Top, this, skill->skillTableID,
                                   [](const engine::Ref<BattleSkillTooltipUI>& view) { skillTooltipView = view; }));
}

bool QZActor::HideSkillTooltip() {
    toolTipCoroutine.Stop();
    const engine::Ref<BattleSkillTooltipUI> view = std::exchange(skillTooltipView, nullptr);
    if (!view || !view->Owner().IsActive()) return false; // it may have closed by itself
    view->Close();
    return true;
}

void QZActor::OnFocus(bool) {
    HideSkillTooltip();
}

} // namespace game
