/*
 * Drives a unit's script by stage time and keeps the controller's target and candidates fit for
 * its triggers. Update raises the two time events when the base class reports a tick, and OnEvent
 * passes each event on to the base. Two hooks prepare the ground: OnPreEvent drops or renews the
 * target, and OnPreCondition refills the candidates for triggers that CalculateAdditionalFlag has
 * marked. A reserved destruction is left until the triggers have run.
 */
#include "triggers/ai/QZAITriggerSystem.h"

#include "battle/actors/control/MAAIController.h"
#include "battle/flow/GameTimerTF.h"
#include "core/scene/SceneObjects.h"
#include "triggers/ai/UnitMeasures.h"
#include "triggers/engine/core/TriggerObject.h"

namespace game {

float QZAITriggerSystem::timer() const {
    const engine::Ref<GameTimerTF> timers = GameTimerTF::Instance();
    return timers ? timers->GetTime(TimerType::Stage) : 0.0f;
}

void QZAITriggerSystem::ResetInterval(float deltaWidth) {
    // Dates the last tick back. At stage time 20, with an interval of 1 and a width of 0.3, it
    // becomes 19.3, so a full interval has passed at 20.3.
    lastUpdateTime = GameTimerTF::Instance() ? timer() - updateInterval + deltaWidth : 0.0f;
}

bool QZAITriggerSystem::Update() {
    if (!isActive) return false;
    const CallScope call(*this);
    if (!TriggerSystem::Update()) return false;
    OnEvent(EventType::AIOnGameTime);
    OnEvent(EventType::AIOnGameTimeByCustomValue);
    DestroyIfReserved();
    return true;
}

void QZAITriggerSystem::OnEvent(EventType eventType, const TriggerArguments& arguments) {
    if (!isActive) return;
    // A script without a controller or unit doesn't count as dead and still hears its events.
    const bool isDead = aiBase && aiBase->actorBase() && aiBase->actorBase()->IsDie();
    if (isDead && eventType != EventType::AIOnUnitDead) return;

    const CallScope call(*this);
    TriggerSystem::OnEvent(eventType, arguments);
    // Cleared once the triggers have run, so that a touch can't enter the candidates of a later
    // event.
    lastTouchUnit = nullptr;
    // The unit's end frees the script, which would lose the actions after the one that has raised this event.
    if (!isQueueingEvents()) DestroyIfReserved();
}

void QZAITriggerSystem::OnPreEvent(EventType eventType, TriggerArguments& arguments) {
    TriggerSystem::OnPreEvent(eventType, arguments);
    switch (eventType) {
    case EventType::AIOnGameTime:
    case EventType::AIOnGameTimeByCustomValue:
        CheckTargetBeforeTick();
        break;
    case EventType::AIOnChangeUsingType: {
        const auto usingType = arguments.Get<UsingType>(0);
        if (usingType == UsingType::Exhibit || usingType == UsingType::Battle) ClearTarget();
        break;
    }
    case EventType::AIOnUnitDead:
        ClearTarget();
        break;
    default:
        break;
    }
}

/// The triggers that look for a target run first, so that those of the tick can use it.
void QZAITriggerSystem::CheckTargetBeforeTick() {
    // A dead target is treated like none. AIOnEmptyTarget has no case in OnPreEvent, so raising it
    // from here doesn't lead back to this method.
    if (!aiBase || UnitMeasures::IsAlive(aiBase->targetActor())) return;
    ClearTarget();
    const CompanionScope companion(*this);
    OnEvent(EventType::AIOnEmptyTarget);
}

void QZAITriggerSystem::ClearTarget() {
    if (aiBase) aiBase->SetTargetActor(nullptr);
}

void QZAITriggerSystem::DestroyIfReserved() {
    // One tick can come here several times, from its events and from Update, so the unit must
    // still be in play.
    if (reserveDestroy && IsInPlay(aiBase)) SundriesFunc::Destroy(&aiBase->Owner());
}

void QZAITriggerSystem::CalculateAdditionalFlag(TriggerObject& triggerObject) {
    using enum TriggerAction::ActionType;
    const bool detects = triggerObject.HasAction(
        {AIDetectTargetByDistance, AIDetectTargetByRandom, AIDetectTargetByState, AIDetectTargetByBuffCount});
    // Starts from 0 so that no old bit survives. A trigger that detects a target and hears touches
    // ends with 1 | 2 = 3.
    triggerObject.additionalFlag = 0;
    if (detects) triggerObject.additionalFlag |= DetectsTarget;
    if (triggerObject.HasEvent({EventType::AIOnUnitTouch})) triggerObject.additionalFlag |= HearsTouch;
}

void QZAITriggerSystem::OnPreCondition(EventType, TriggerObject& triggerObject) {
    if (!aiBase || !(triggerObject.additionalFlag & (DetectsTarget | HearsTouch))) return;
    // The list is shared and the search conditions narrow it, so it is rebuilt for each marked
    // trigger. The touched unit is added afterwards, because the rebuild clears the list.
    RefreshSearchTargetList();
    if (triggerObject.additionalFlag & HearsTouch && lastTouchUnit) aiBase->listSearchTarget.push_back(lastTouchUnit);
}

void QZAITriggerSystem::RefreshSearchTargetList() {
    QZActor::Actors& candidates = aiBase->listSearchTarget;
    candidates.clear();
    for (const QZActor::Actor& unit : Association<QZActor>::listObject)
        if (UnitMeasures::IsInBattle(unit) && unit->CanTarget()) candidates.push_back(unit);
}

} // namespace game
