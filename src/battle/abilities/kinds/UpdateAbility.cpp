/*
 * Runs the instances of one kind of ability on a holder, from arrival to end. An instance sits on
 * the kind's own abilityList and on the list behind timeAbilityDic, and counts as timed while it
 * is on the second. AddAbility puts it on both and adds its values. Remove, RemoveGroup and the
 * frame's update merely queue it; UpdateRemove then takes it off and hands it to OnRemove.
 * Initialize must come first, since the other steps follow the pointers it sets.
 */
#include "battle/abilities/kinds/UpdateAbility.h"

#include "battle/abilities/MBAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"

namespace game {

void UpdateAbility::Initialize(const AbilitySetup& setup) {
    abilityState = setup.abilityState;
    timeAbilityDic = setup.timeAbilityList;
    actorBase = dynamic_cast<QZActor*>(setup.hitable);
    abilityID = setup.id;
    buffType = setup.buffType;
    stack = setup.stack;
    abnormalStackMax = setup.abnormalStackMax;
}

bool UpdateAbility::HasActor() const {
    return IsInPlay(actorBase);
}

bool UpdateAbility::Holds(const AbilityPtr& ability) const {
    return std::ranges::count(abilityList, ability) > 0;
}

bool UpdateAbility::IsTimed(const AbilityPtr& ability) const {
    return std::ranges::count(*timeAbilityDic, ability) > 0;
}

bool UpdateAbility::IsDie() const {
    // Without a state the holder itself answers; with neither, the answer is false.
    const engine::Ref<MBState> state = abilityState->stateBase();
    if (!state) return abilityState->hitableBase() && abilityState->hitableBase()->IsDie();
    return state->status.hp <= 0.0f || (HasActor() && actorBase->IsState(ActionState::Die));
}

// Arriving

bool UpdateAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr&) {
    // The old instances must go first: a Clear after AddTimeAbility would throw out the newcomer
    // too.
    OnStackChecked();
    AddTimeAbility(ability);
    OnCancel(*ability);
    OnMiexedAction(*ability);
    return true;
}

void UpdateAbility::OnStackChecked() {
    if (stack == TableEnum::Apply::Apply) return;
    if (std::ranges::any_of(abilityList, [this](const AbilityPtr& held) { return IsTimed(held); })) Clear();
}

void UpdateAbility::AddTimeAbility(const AbilityPtr& ability) {
    if (Holds(ability)) return;
    abilityList.push_back(ability);
    // This has to come before Keep, which makes the instance timed and so would make the test
    // fail. One that is timed already gets its values no second time.
    if (!IsTimed(ability)) OnAddValue(ability);
    Keep(ability);
}

void UpdateAbility::OnAddValue(const AbilityPtr& ability) {
    if (values == Values::Unused) return;
    abilityState->AddValue(ability);
    abilityState->RefreshOwner();
}

void UpdateAbility::Keep(const AbilityPtr& ability) {
    if (!Holds(ability)) abilityList.push_back(ability);
    if (!IsTimed(ability)) timeAbilityDic->push_back(ability);
    RemoveExcessAbility();
    onUninitialize = false;
}

void UpdateAbility::RemoveExcessAbility() {
    // With 5 held and a maximum of 3, excess is 2, so indices 0 and 1 are marked. A negative
    // maximum counts as 0, and a negative excess skips the loop.
    const int excess = AbilityListCount() - std::max(abnormalStackMax, 0);
    for (int index = 0; index < excess; ++index)
        abilityList[index]->SetRemove();
}

bool UpdateAbility::RaiseSkillCancelled() {
    if (!HasActor() || !actorBase->IsState(ActionState::Skill)) return false;
    actorBase->IsConditionSkill(TableEnum::ActionCondition::cancleActiveSkill);
    return true;
}

bool UpdateAbility::OnCancel(const QZAbility& ability) {
    const bool cancelsAll = ability.motionCancel() == TableEnum::MotionCacel::All_Cancel;
    if (!HasActor() || (!cancelsAll && ability.motionCancel() != TableEnum::MotionCacel::Skill_Cancel)) return false;
    // RaiseSkillCancelled stands first so that it runs for both kinds of cancel. Skill_Cancel then
    // stops the actor only in the Skill state, All_Cancel in any state.
    if (RaiseSkillCancelled() || cancelsAll) actorBase->CmdStop("Stand");
    return true;
}

void UpdateAbility::OnMiexedAction(const QZAbility& ability) {
    const std::string& name = ability.mixedActionName;
    const engine::Ref<MBActionBase> player = abilityState->actionBase();
    if (name.empty() || !IsInPlay(player)) return;
    const bool isOnce = ability.abilityType() == TableEnum::AbilityType::Once;
    // A lasting ability stops an action of the same name before queueing it again; a Once ability
    // leaves the earlier one alone.
    if (!isOnce && player->ExistMixedAction(name)) player->StopMixedAction(name);
    player->SetMixedActionQueue({.actionName = name, .blendFrame = 3.0f, .unUseNextAction = isOnce});
}

// Running and leaving

bool UpdateAbility::UpdateRoutine() {
    if (abilityList.empty()) return false;
    // The pass walks a copy, since an instance's Update may change abilityList; Holds skips those
    // that left meanwhile.
    m_passList = abilityList;
    for (const AbilityPtr& ability : m_passList)
        if (Holds(ability)) Advance(ability);
    m_passList.clear();
    return UpdateRemove();
}

void UpdateAbility::Advance(const AbilityPtr& ability) {
    ability->Update();
    if (ability->isRemove) QueueRemove(ability);
}

bool UpdateAbility::QueueRemove(const AbilityPtr& ability) {
    if (std::ranges::count(removeList, ability) > 0) return false;
    removeList.push_back(ability);
    return true;
}

// Nothing leaves here; the next UpdateRemove does that. The answer is true only if an instance was
// newly queued, so a repeated call gives false.
bool UpdateAbility::Remove(std::int32_t grade) {
    bool any = false;
    for (const AbilityPtr& ability : abilityList)
        if (ability->grade() <= grade && !ability->isAura()) any |= QueueRemove(ability);
    return any;
}

bool UpdateAbility::RemoveGroup(std::int32_t groupID) {
    bool any = false;
    for (const AbilityPtr& ability : abilityList)
        if (ability->abilityGroupId() == groupID) any |= QueueRemove(ability);
    return any;
}

bool UpdateAbility::UpdateRemove() {
    if (removeList.empty()) return true;
    // Going by index with a copied pointer, the loop also reaches an entry queued while it runs,
    // and growth of removeList can't invalidate the one in hand.
    for (size_t index = 0; index < removeList.size(); ++index) {
        const AbilityPtr ability = removeList[index];
        // An instance that was replaced since it was queued has lost its values already.
        if (std::erase(abilityList, ability) == 0 || !IsTimed(ability)) continue;
        OnLeave(*ability);
        OnRemove(ability);
    }
    removeList.clear();
    OnAllLeft();
    if (!abilityList.empty()) return true;
    Uninitialize();
    return false;
}

void UpdateAbility::OnLeave(const QZAbility& ability) {
    // The leaving instance is off the list by now, so only the others count: while one of them
    // names a mixed action, the reserved one isn't stopped.
    if (std::ranges::all_of(abilityList, &std::string::empty, &QZAbility::mixedActionName)) StopReservedAction(ability);
}

void UpdateAbility::StopReservedAction(const QZAbility& ability) {
    const engine::Ref<MBActionBase> player = abilityState->actionBase();
    if (player && !ability.reserveRemoveMixedActionName.empty())
        player->StopMixedAction(ability.reserveRemoveMixedActionName);
}

void UpdateAbility::OnRemove(const AbilityPtr& ability) {
    if (values == Values::Lent) abilityState->RemoveValue(ability);
    abilityState->AddDeleteAbilityList(ability);
}

void UpdateAbility::Clear() {
    // The list is emptied before the loop, so calls made from it find nothing held. Entries left
    // in removeList are skipped later, as UpdateRemove can't erase them from abilityList any more.
    for (const AbilityPtr& ability : std::exchange(abilityList, {})) {
        if (!IsTimed(ability)) continue;
        if (HasActor()) actorBase->StopMixedAction(ability->reserveRemoveMixedActionName);
        OnRemove(ability);
    }
}

bool UpdateAbility::Uninitialize() {
    // The flag makes a second call do nothing until Keep lowers it for a new instance.
    if (std::exchange(onUninitialize, true)) return false;
    Clear();
    return true;
}

} // namespace game
