/*
 * Extends the base state with permissions such as moving or attacking, abilities bound to an
 * action, and a frame rate that follows the speed sums. An ability with an action name becomes a
 * pooled binding, which OnFrame updates until its time or its action ends. Permissions are plain
 * flags, so the end of one ability releases them and CrowdControlRoutine sets them again from the
 * timed abilities that remain. The speed routine polls the sums and adjusts the actor's frame rate
 * to the action it is in.
 */
#include "battle/abilities/MAAbilityState.h"

#include "battle/actions/motion/MBAniBase.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/skills/MASkillBase.h"
#include "core/ClassPool.h"
#include "core/prefs/GameOption.h"
#include "triggers/engine/core/TriggerEvent.h"

namespace game {

CLASS_TABLE(MAAbilityState)

/// An ability that lasts while the actor plays an action, for the ability's time at most.
struct MAAbilityState::ActionDependenceAbilityInfo {
    void Initialize(MAAbilityState& owner, const AbilityPtr& ability) {
        Clear();
        abilityBase = &owner;
        abilityData = ability;
        delta.Reset(ability->time, false);
        maintenanceAction = ability->actionName;
    }

    /// False when it is over.
    bool Update() {
        if (!isApplied && delta.ratio() == 1.0f) {
            // AddValue can lead back to Drop, which clears this object, so the ability is held
            // here and isApplied is set first for Stop to take the effect back.
            const AbilityPtr ability = abilityData;
            isApplied = true;
            abilityBase->AddValue(ability);
            // True keeps the caller from dropping it a second time, when Stop would find
            // abilityData empty.
            if (abilityData != ability) return true; // its own effect has had it dropped
        }
        return delta.Update(1.0f) && delta.isActive() &&
               abilityBase->actionBase()->GetCurrentAction() == maintenanceAction;
    }

    // An instance whose effect was never applied has nothing to subtract. Clear comes last, as it
    // wipes the pointers used before it.
    void Stop() {
        if (isApplied) abilityBase->RemoveValue(abilityData);
        abilityData->Remove();
        Clear();
    }

    void Clear() { *this = {}; }

    DeltaImp delta{0.0f, VariationType::Decrease, false};
    AbilityPtr abilityData;
    std::string maintenanceAction;
    MAAbilityState* abilityBase = nullptr;
    bool isApplied = false;
};

/// A column of an ability, and what it makes of one of the actor's permissions.
struct MAAbilityState::Permission {
    bool IsIn(const QZAbility& ability) const { return (ability.*column)() == TableEnum::Apply::Apply; }

    TableEnum::Apply (QZAbility::*column)() const;
    bool MAAbilityState::* flag;
    // What the flag becomes while an applying ability is on; the opposite is its resting value, as
    // with m_moveable, false when applied and otherwise true.
    bool whenApplied;
};

std::span<const MAAbilityState::Permission> MAAbilityState::Permissions() {
    static constexpr Permission All[] = {
        {&QZAbility::skillPossibility, &MAAbilityState::m_skillPossibility, false},
        {&QZAbility::attackPossibility, &MAAbilityState::m_attackPossibility, false},
        {&QZAbility::moveable, &MAAbilityState::m_moveable, false},
        {&QZAbility::hitMotionImmune, &MAAbilityState::m_hitMotionImmune, true},
        {&QZAbility::targetOff, &MAAbilityState::m_targetOff, true},
    };
    return All;
}

// Steps

void MAAbilityState::OnCreate() {
    m_actorBase = GetComponent<QZActor>();
    if (m_actorBase) SetHitableBase(m_actorBase.Get());
    MBAbilityState::OnCreate();
}

void MAAbilityState::OnFirstFrame() {
    // The base starts the speed routine in OnFirstFrame only if this is set beforehand.
    m_hasSpeedRoutine = true;
    m_isSpeedModified = false;
    MBAbilityState::OnFirstFrame();
}

void MAAbilityState::OnFrame() {
    UpdateActionDependenceAbility();
    MBAbilityState::OnFrame();
}

void MAAbilityState::OnDisable() {
    MBAbilityState::OnDisable();
    ActionDependenceAbilityClear();
}

// Abilities that are bound to an action

void MAAbilityState::Drop(const Binding& binding) {
    // The caller must hold its own copy of the pointer: a reference into the list would go bad
    // with this erase.
    std::erase(m_listUpdateActionDependence, binding);
    binding->Stop();
    ClassPoolGenerator<ActionDependenceAbilityInfo>::Release(binding);
}

// Walks a copy because Drop erases from the list. If one of 3 bindings passes the test, 2 < 3
// gives true.
template <class Test>
bool MAAbilityState::StopBindings(Test test) {
    const std::vector<Binding> bindings = m_listUpdateActionDependence;
    for (const Binding& binding : bindings)
        if (test(*binding)) Drop(binding);
    return m_listUpdateActionDependence.size() < bindings.size();
}

void MAAbilityState::UpdateActionDependenceAbility() {
    // The index moves on only if the binding stays, since Drop pulls the next one into its place.
    // AddValue may also change the list, which rules out iterators.
    for (size_t index = 0; index < m_listUpdateActionDependence.size();) {
        const Binding binding = m_listUpdateActionDependence[index];
        if (binding->Update())
            ++index;
        else
            Drop(binding);
    }
}

void MAAbilityState::ActionDependenceAbilityClear() {
    StopBindings([](const ActionDependenceAbilityInfo&) { return true; });
}

bool MAAbilityState::ChangeUpdateActionDependenceAbility(const AbilityPtr& ability) {
    const bool wasBound = StopBindings([&](const ActionDependenceAbilityInfo& info) {
        return info.abilityData->abilityID() == AbilityID::Skill_Damage_Up &&
               info.maintenanceAction == ability->actionName;
    });
    if (wasBound) AddAbilityData(ability);
    return wasBound;
}

// Adding

bool MAAbilityState::AddAbilityData(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    const AbilityID id = ability->abilityID();
    if (MBAbilityState::AddAbilityData(ability, cloneAbility)) {
        if (IsInPlay(m_actorBase)) m_actorBase->OnAIEvent(TriggerEvent::EventType::AIOnAddAbility, {id});
        return true;
    }
    // The base answers false for a refused instance, which it has already removed, and for one
    // with an action name, which it leaves untouched before any refusal check. Only the latter is
    // bound here; its effect waits for the first Update.
    if (ability->actionName.empty()) return false;
    m_listUpdateActionDependence.push_back(ClassPoolGenerator<ActionDependenceAbilityInfo>::Get());
    m_listUpdateActionDependence.back()->Initialize(*this, ability);
    return true;
}

void MAAbilityState::AddValue(const AbilityPtr& ability) {
    MBAbilityState::AddValue(ability);
    if (IsInPlay(m_actorBase)) ChargeSkills(*ability);
    // Asked anew, because ChargeSkills may have dealt damage to this actor through ProcessHp.
    if (IsInPlay(m_actorBase)) ResetTarget(*ability);
}

void MAAbilityState::ChargeSkills(const QZAbility& ability) {
    if (ability.skillCoolTimeRatio() == 0.0f && ability.skillCoolFixedTime() == 0.0f) return;
    float change = 0.0f;
    if (const engine::Ref<MASkillBase> skills = m_actorBase->skillBase())
        skills->ChargeSkillGauge(change, ability.skillCoolTimeRatio(), ability.skillCoolFixedTime());

    const engine::Ref<QZActor> attacker = ability.hitData.attacker;
    if (!IsInPlay(attacker)) return;
    const double factor = GameOption::Instance().MANABURN_FACTOR;
    const auto levelFactor = static_cast<float>(std::pow(factor, attacker->stateBase()->level));
    // For a change of -10, an insert value of 2, a factor of 1.1 and an attacker of level 2 this
    // is -10 * 2 * 1.21 = -24.2, dealt as 24.2 damage.
    const float manaburn = change * static_cast<float>(ability.manaburnInsertValue()) * levelFactor;
    if (manaburn != 0.0f) ProcessHp(ability, {.damage = std::abs(manaburn)});
}

void MAAbilityState::ResetTarget(const QZAbility& ability) {
    const auto aim = [](QZActor& actor, const engine::Ref<QZActor>& target) {
        if (actor.aiBase()) actor.aiBase()->SetTargetActor(IsInPlay(target) ? target : nullptr);
    };
    switch (ability.targetReset()) {
    case TableEnum::TargetReset::Distance_Reset:
        return aim(*m_actorBase, nullptr);
    case TableEnum::TargetReset::Look_Me:
        return aim(*m_actorBase, ability.hitData.attacker);
    case TableEnum::TargetReset::Look_Target:
        // Loops over a copy, so a change of the list while targets are set can't invalidate the
        // loop. Here the others are aimed at this actor, not the reverse.
        for (const engine::Ref<QZActor>& other : std::vector(Association<QZActor>::listObject)) {
            if (!IsInPlay(other) || other->IsDie() || other->usingType() != UsingType::Battle) continue;
            if (other->stateBase()->team != stateBase()->team) aim(*other, m_actorBase);
        }
        return;
    default:
        return;
    }
}

// Clearing and copying

void MAAbilityState::Initialize(Basics basics) {
    // Before the sums are reset: afterwards these would take back what isn't there any more.
    ActionDependenceAbilityClear();
    MBAbilityState::Initialize(basics);
}

void MAAbilityState::InitValue(Limits limits) {
    MBAbilityState::InitValue(limits);
    for (const Permission& permission : Permissions())
        this->*permission.flag = !permission.whenApplied;
    RefreshOwner();
}

void MAAbilityState::AbilityClear(Kinds kinds) {
    MBAbilityState::AbilityClear(kinds);
    ActionDependenceAbilityClear();
}

void MAAbilityState::AbilityClear(std::int32_t abilityGroupID) {
    MBAbilityState::AbilityClear(abilityGroupID);
    StopBindings(
        [&](const ActionDependenceAbilityInfo& info) { return info.abilityData->abilityGroupId() == abilityGroupID; });
}

void MAAbilityState::Clone(MAAbilityState& target) {
    // Drops the timed modifiers from the sums before they are copied, because the target receives
    // the timed abilities as clones. The qualified call leaves this state's permissions as they
    // are.
    MBAbilityState::InitValue(Limits::Keep);
    MBAbilityState::Clone(target);
    target.RefreshOwner();

    const AbilityList originals = timeAbilityList();
    if (originals.empty()) return;
    AbilityList clones;
    for (const AbilityPtr& ability : originals)
        clones.push_back(ability->Clone());
    target.AddAbilityData(clones, originals);
}

// Crowd control

void MAAbilityState::AddValueUpdateRoutine(const QZAbility& ability) {
    MBAbilityState::AddValueUpdateRoutine(ability);
    for (const Permission& permission : Permissions())
        if (permission.IsIn(ability)) this->*permission.flag = permission.whenApplied;
}

bool MAAbilityState::RemoveValueUpdateRoutine(const QZAbility& ability) {
    bool hasChanged = MBAbilityState::RemoveValueUpdateRoutine(ability);
    for (const Permission& permission : Permissions()) {
        if (!permission.IsIn(ability) || this->*permission.flag != permission.whenApplied) continue;
        // Released even if another ability still holds the flag. If one of two abilities that
        // forbid moving ends, m_moveable turns true, the true result raises CCRemove, and
        // CrowdControlRoutine makes it false again from the other.
        this->*permission.flag = !permission.whenApplied;
        hasChanged = true;
    }
    return hasChanged;
}

void MAAbilityState::CrowdControlRoutine() {
    // Asked before the base runs, as that lowers the flag.
    if (!m_flags.Check(CCRemove)) return;
    MBAbilityState::CrowdControlRoutine();
    if (std::ranges::any_of(timeAbilityList(), &QZAbility::returnStandAction) || !IsInPlay(m_actorBase)) return;
    if (!m_actorBase->IsDie() && m_actorBase->IsState(ActionState::Stay)) m_actorBase->CmdStop("Stand");
}

// Pace

engine::Routine MAAbilityState::SpeedRoutine() {
    if (!m_actorBase || !actionBase() || !actionBase()->aniBase()) co_return;
    while (true) {
        co_await engine::WaitSeconds(0.1f);
        FollowSpeed();
    }
}

void MAAbilityState::FollowSpeed() {
    if (attackSpeedRatio() == 1.0f && moveSpeedRatio() == 1.0f) {
        // The rate is restored only once and only if this routine had changed it, so a rate set
        // elsewhere isn't overwritten on each pass.
        if (std::exchange(m_isSpeedModified, false)) m_actorBase->SetFPS(ActionFramesPerSecond);
        return;
    }
    if (m_actorBase->modifyTimeControl) return;

    const float speedRatio = SpeedRatioOfAction();
    if (speedRatio != 1.0f) {
        m_actorBase->SetFPS(speedRatio * ActionFramesPerSecond);
        m_isSpeedModified = true;
    } else if (actionBase()->fps() != 1.0f) { // a rate of 1 is a hit's stiffness, which ends by itself
        m_actorBase->SetFPS(ActionFramesPerSecond);
        m_isSpeedModified = false;
    }
}

float MAAbilityState::SpeedRatioOfAction() const {
    // Both at 0 or below stop every action. With attack at 0 and move at 0.5 an attack stops, a
    // walk runs at half rate and anything else at 1.
    if (attackSpeedRatio() <= 0.0f && moveSpeedRatio() <= 0.0f) return 0.0f;
    if (m_actorBase->IsState(ActionState::Attack)) return attackSpeedRatio();
    return m_actorBase->IsState(ActionState::Move) ? moveSpeedRatio() : 1.0f;
}

} // namespace game
