/// The ability state of a battle actor: adds crowd control, abilities that last for an action, and the actor's pace.
#pragma once

#include "battle/abilities/MBAbilityState.h"

namespace game {

class MAAbilityState : public MBAbilityState {
    ENGINE_CLASS(MAAbilityState, MBAbilityState)

public:
    using MBAbilityState::AddAbilityData;
    using MBAbilityState::Clone;

    void Initialize(Basics basics) override;
    void InitValue(Limits limits) override;
    void AbilityClear(Kinds kinds) override;
    void AbilityClear(std::int32_t abilityGroupID) override;
    bool AddAbilityData(const AbilityPtr& ability, const AbilityPtr& cloneAbility = {}) override;
    void AddValue(const AbilityPtr& ability) override;

    /// For a change of body: the target also gets copies of the timed abilities, and this state loses their modifiers.
    void Clone(MAAbilityState& target);

    void ActionDependenceAbilityClear();
    /// Puts the instance in the place of the skill damage that is bound to its action, for its own full time. If there
    /// is none, the answer is false and the instance stays the caller's.
    bool ChangeUpdateActionDependenceAbility(const AbilityPtr& ability);

    engine::Ref<QZActor> actorBase() const { return m_actorBase; }
    bool skillPossibility() const { return m_skillPossibility; }
    bool attackPossibility() const { return m_attackPossibility; }
    bool moveable() const { return m_moveable; }
    bool targetOff() const { return m_targetOff; }
    bool hitMotionImmune() const { return m_hitMotionImmune; }

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDisable() override;

    void AddValueUpdateRoutine(const QZAbility& ability) override;
    bool RemoveValueUpdateRoutine(const QZAbility& ability) override;
    engine::Routine SpeedRoutine() override;
    void CrowdControlRoutine() override;

private:
    struct ActionDependenceAbilityInfo;
    struct Permission;
    using Binding = std::shared_ptr<ActionDependenceAbilityInfo>;

    static std::span<const Permission> Permissions();

    void UpdateActionDependenceAbility();
    /// Tells whether there was any.
    template <class Test>
    bool StopBindings(Test test);
    void Drop(const Binding& binding);
    void ChargeSkills(const QZAbility& ability);
    void ResetTarget(const QZAbility& ability);
    void FollowSpeed();
    float SpeedRatioOfAction() const;

    engine::Ref<QZActor> m_actorBase;
    bool m_skillPossibility = true;
    bool m_attackPossibility = true;
    bool m_moveable = true;
    bool m_targetOff = false;
    bool m_hitMotionImmune = false;
    bool m_isSpeedModified = false; // outlasts a stop of the routine, which has the rate to restore when it goes on
    std::vector<Binding> m_listUpdateActionDependence;
};

} // namespace game
