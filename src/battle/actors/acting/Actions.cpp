// How an actor plays its actions, and keeps its state and its hit memories in step with them.

#include "battle/actions/player/MBActionBase.h"
#include "battle/actions/signals/Signals.h"
#include "battle/actors/GlobalResourceTF.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "effects/materials/MaterialChanger.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

namespace game {

namespace {

// A signal whose name stands in one of these lists gets its own hit list when the actions are
// loaded into PreCalculateSignals, damage in one map and abilities in the other.
constexpr std::string_view DamageSignals[] = {"HitTarget", "HitRangeSector", "HitRangeCircle", "HitRangeBox"};
constexpr std::string_view AbilitySignals[] = {"AbilityTarget",   "AbilityRangeSector",     "AbilityRangeCircle",
                                               "AbilityRangeBox", "AuraAbilityRangeCircle", "CastAuraAbility"};

// The memory is keyed by action index, then by the signal's place in its array. The subscript
// makes a missing entry and clear empties one that is already there, so a second pass over the
// same actions starts from empty lists again.
template <class Lists>
void AddHitLists(std::map<int, Lists>& memory, int actionIndex, const ActionElement& action,
                 std::span<const std::string_view> kinds) {
    for (const auto& signal : action.listSignal)
        if (std::ranges::find(kinds, signal->signalName) != kinds.end())
            memory[actionIndex][signal->signalListArrayIndex].clear();
}

// Only the lists are emptied. Their keys stay, so the entries made by AddHitLists are still there
// when the action plays again.
template <class Lists>
void EmptyEach(Lists& lists) {
    for (auto& [key, list] : lists)
        list.clear();
}

} // namespace

// The name comes by value because AcceptAction may rewrite it, and both the player and the state
// lookup must get the rewritten name.
void QZActor::SetActionQueue(std::string actionName, SameAction sameAction, int loopCount, float blendFrame,
                             float startFrame) {
    if (!AcceptAction(actionName, sameAction)) return;
    m_actionBase->SetActionQueue(actionName, loopCount, blendFrame, startFrame);
    // The state is taken as soon as the action is queued. OnChangeAction takes it once more by the
    // name of the action the player has changed to.
    RefreshPreCalculateActionState(actionName);
}

void QZActor::SetAction(std::string actionName, SameAction sameAction, int loopCount, float blendFrame,
                        float startFrame) {
    if (!AcceptAction(actionName, sameAction)) return;
    m_actionBase->SetAction(actionName, startFrame, blendFrame, loopCount);
    RefreshPreCalculateActionState(actionName);
}

// The name is rewritten before it is compared. With readyBattleRun set and "RunBattle" playing, a
// request for "Walk" becomes "RunBattle" and is refused, unless the caller asks for a restart.
bool QZActor::AcceptAction(std::string& actionName, SameAction sameAction) {
    if (currentUsingType == UsingType::None) return false;
    CheckBattleRun(actionName);
    return sameAction == SameAction::Restart || GetCurrentAction() != actionName;
}

// The flag lasts while "Walk" is asked for and drops at the first other name, even if that request
// is then refused as the action already playing. From then on "Walk" stays a walk.
void QZActor::CheckBattleRun(std::string& actionName) {
    if (!readyBattleRun) return;
    if (actionName == "Walk")
        actionName = "RunBattle";
    else
        readyBattleRun = false;
}

void QZActor::SetMixedActionQueue(const std::string& actionName, SameAction sameAction,
                                  ConditionAction conditionAction) {
    if (actionName.empty()) return;
    if (ExistMixedAction(actionName)) {
        if (sameAction == SameAction::Ignore) return;
        // A mixed action that is already there is stopped first, so that the queue below starts it
        // anew instead of adding it to itself.
        StopMixedAction(actionName);
    }
    m_actionBase->SetMixedActionQueue({.actionName = actionName,
                                       .blendFrame = DefaultBlendFrames,
                                       .isConditionAction = conditionAction == ConditionAction::Yes});
}

void QZActor::StopMixedAction(const std::string& actionName) {
    if (!actionName.empty()) m_actionBase->StopMixedAction(actionName);
}

void QZActor::EndMixedActions() {
    m_actionBase->StopAllMixedAction(MBActionBase::Listeners::Told, MBActionBase::Objects::DestroyImmediate,
                                     MBActionBase::ConditionActions::KeepQueued);
}

bool QZActor::ExistMixedAction(std::string_view actionName) const {
    return m_actionBase->ExistMixedAction(actionName);
}

const std::string& QZActor::GetCurrentAction() const {
    return m_actionBase->GetCurrentAction();
}

int QZActor::GetCurrentActionIndex() const {
    return m_actionBase->GetCurrentActionIndex();
}

// A dead actor keeps its action and its AI hears nothing. For the others the stop command goes
// first, so that whatever the AI event sets off comes after it and isn't overridden by "Stand".
void QZActor::OnStop() {
    if (IsDie()) return;
    CmdStop("Stand");
    OnAIEvent(TriggerEventType::AIOnMoveStop);
}

// States

void QZActor::PreCalculateSignals() {
    // The check stands before the clearing, so a call that comes too early leaves the earlier
    // tables as they were.
    if (!m_actionBase || !m_actionBase->isLoaded()) return;
    dicPreCalculateActionState.clear();
    ForgetHitTargets();
    for (int index = 0; index < m_actionBase->GetElementCount(); ++index) {
        const std::shared_ptr<ActionElement> action = m_actionBase->GetElement(index);
        // An action without a state signal gets no entry here, and RefreshPreCalculateActionState
        // then changes nothing for it.
        if (auto state = StateSignal::FirstOf(*action))
            dicPreCalculateActionState.emplace(action->name, std::move(state));
        AddHitLists(dicHitSignalHitedActor, index, *action, DamageSignals);
        AddHitLists(dicAbilitySignalHitedActor, index, *action, AbilitySignals);
    }
}

// An action without an entry leaves the flags of the last one that had them. An action that needs
// other flags must therefore carry a state signal of its own.
void QZActor::RefreshPreCalculateActionState(std::string_view actionName) {
    const auto found = dicPreCalculateActionState.find(actionName);
    if (!actionName.empty() && found != dicPreCalculateActionState.end()) TakeState(*found->second);
}

// The state is replaced as a whole, not merged with the one before. It comes either from the
// table, when an action is set or changes, or from a State signal that fires in the middle of an
// action.
void QZActor::TakeState(const StateSignal& state) {
    actionState = AllOf(Counted(state.state, state.stateCount));
    ignoreHitActionType = AllOf(Counted(state.hitActionType, state.ignoreHitActionCount));
    movable = state.movable;
    hitable = state.hitable;
    tagable = state.tagable;
    skillUsable = state.skillUsable;
    invisibleHUD = state.invisibleHUD;
    abilityHitable = state.abilityHittable;
}

void QZActor::UpdateRunState() {
    const engine::Ref<GlobalResourceTF> resources = GlobalResourceTF::Instance();
    // The ratio is written on each call, so leaving "Run" or "RunBattle" brings the acceleration
    // back to 1. The same value is used while the resources are not there.
    float ratio = 1.0f;
    if (resources && GetCurrentAction() == "Run") ratio = resources->runSpeedRatio();
    if (resources && GetCurrentAction() == "RunBattle") ratio = resources->battleRunSpeedRatio();
    m_movementBase->moveAccelRatio = ratio;
}

// Hit memories

void QZActor::ForgetHitTargets() {
    for (auto& [actionIndex, lists] : dicHitSignalHitedActor)
        EmptyEach(lists);
    for (auto& [actionIndex, lists] : dicAbilitySignalHitedActor)
        EmptyEach(lists);
}

/// An aura's targets stay: it must not reach them again while it lasts.
void QZActor::ForgetHitTargets(int actionIndex) {
    EmptyEach(dicHitSignalHitedActor[actionIndex]);
    for (auto& [signalIndex, targets] : dicAbilitySignalHitedActor[actionIndex])
        std::erase_if(targets, [](const MBAbilityHitableObject& target) { return !target.isAura; });
}

// Lets one ability signal of the named action reach this target again. The lookups use find and
// not the subscript, so an unknown action or signal leaves no empty entry behind.
void QZActor::RemoveDicAbilitySignalHitedActor(std::string_view actionName, int signalIndex,
                                               const engine::Ref<MBHitableObject>& hit) {
    const auto lists = dicAbilitySignalHitedActor.find(m_actionBase->GetElementIndex(actionName));
    if (lists == dicAbilitySignalHitedActor.end()) return;
    if (const auto targets = lists->second.find(signalIndex); targets != lists->second.end())
        std::erase(targets->second, MBAbilityHitableObject{hit});
}

// Changes of action

void QZActor::OnChangeAction(bool isMixedAction, int changeActionIndex, int prevActionIndex) {
    if (!initializeComplete) return;
    // An index of -1 means that no action came before. Without the check the subscripts in
    // ForgetHitTargets would make an entry under -1.
    if (prevActionIndex != -1) ForgetHitTargets(prevActionIndex);
    UpdateRunState();
    OnChangeActionPartial(isMixedAction, changeActionIndex, prevActionIndex);

    const std::string name = m_actionBase->GetElementName(changeActionIndex);
    const std::string prevName = m_actionBase->GetElementName(prevActionIndex);
    // The new state is in place before the condition skills and the AI are told, so that what they
    // start sees the flags of the new action.
    RefreshPreCalculateActionState(name);
    m_skillBase->conditionSkillBase()->OnChangeActionInCondition(isMixedAction, name, prevName);

    if (!m_aiBase) return;
    OnAIEvent(isMixedAction ? TriggerEventType::AIOnAddMixedAction : TriggerEventType::AIOnChangeAction, {name});
    // A mixed action plays beside the main one, so its start doesn't end a skill.
    if (isMixedAction || !m_skillBase) return;

    const auto skill = m_skillBase->GetSkillInfo(m_skillBase->curSkillType(), m_skillBase->curSkillIndex());
    // The skill counts as finished when the action being left is the one that belongs to it. Only
    // the previous name is compared, so a change from that action to itself counts too.
    if (!skill || skill->actionName != prevName) return;
    OnAIEvent(TriggerEventType::AIOnFinishSkill, {skill->skillType, skill->index});
    QZQuestTriggerManager::OnEvent(TriggerEventType::OnFinishSkillByGroupID,
                                   {triggerUnitGroupID, skill->skillType, skill->index});
}

// Effects are reverted only when one mixed action gives way to a different one, and only if the
// action being left is the one noted as their source. Effects that another action has started
// stay.
void QZActor::OnChangeActionPartial(bool isMixedAction, int changeActionIndex, int prevActionIndex) {
    if (!isMixedAction || prevActionIndex == -1 || changeActionIndex == prevActionIndex) return;
    if (m_pictureChanges.currentObjectEffectActionName == m_actionBase->GetElementName(prevActionIndex))
        m_materialChangerBase->RevertAllMaterialEffect();
}

} // namespace game
