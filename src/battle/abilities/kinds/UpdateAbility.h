/// The base of the kinds, and itself the kind whose values count for as long as an instance lasts.
#pragma once

#include "battle/abilities/kinds/IAbility.h"

namespace game {

class UpdateAbility : public IAbility {
public:
    void Initialize(const AbilitySetup& setup) override;
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
    void Clear() override;
    bool UpdateRoutine() override;
    /// False when it has been done already; a kind undoes its own effect only on true.
    bool Uninitialize() override;
    int AbilityListCount() const override { return static_cast<int>(abilityList.size()); }

    bool Remove(std::int32_t grade) final;
    bool RemoveGroup(std::int32_t groupID) final;
    TableEnum::AbilityID GetAbilityID() const final { return abilityID; }
    TableEnum::BuffType IsBuffType() const final { return buffType; }

protected:
    /// What becomes of an instance's values.
    enum class Values {
        Lent,   ///< added when it comes, taken back when it ends
        Given,  ///< added, and never taken back
        Unused, ///< never added
    };

    /// Lets the queued instances go. False, and uninitialised, when none is left.
    virtual bool UpdateRemove();
    /// A frame of one instance.
    virtual void Advance(const AbilityPtr& ability);
    /// An instance that the state still holds has left the list, and is about to lose its values.
    virtual void OnLeave(const QZAbility& ability);
    /// All queued instances have left.
    virtual void OnAllLeft() {}

    void OnAddValue(const AbilityPtr& ability);
    void OnRemove(const AbilityPtr& ability);
    /// An ability that doesn't stack takes the place of those that are there.
    void OnStackChecked();
    void AddTimeAbility(const AbilityPtr& ability);
    /// Breaks off what the actor is doing, if the ability asks for that; tells whether it asks.
    bool OnCancel(const QZAbility& ability);
    void OnMiexedAction(const QZAbility& ability);
    /// The oldest beyond the most that stack end at the next update.
    void RemoveExcessAbility();
    bool IsDie() const;

    /// Puts it on both lists, without touching its values.
    void Keep(const AbilityPtr& ability);
    bool Holds(const AbilityPtr& ability) const;
    bool IsTimed(const AbilityPtr& ability) const;
    void StopReservedAction(const QZAbility& ability);
    /// Tells the condition skills, if the actor is using a skill; says whether it is.
    bool RaiseSkillCancelled();
    bool HasActor() const;

    Values values = Values::Lent;
    MBAbilityState* abilityState = nullptr;
    AbilityList abilityList; ///< Oldest first.
    AbilityList removeList;
    AbilityList* timeAbilityDic = nullptr;
    engine::Ref<QZActor> actorBase; ///< Absent when the holder is no actor.
    TableEnum::BuffType buffType{};
    TableEnum::AbilityID abilityID{};
    TableEnum::Apply stack{};
    std::int32_t abnormalStackMax = 0;
    bool onUninitialize = false;

private:
    bool QueueRemove(const AbilityPtr& ability);

    AbilityList m_passList; // those that were there when the update began; kept for its memory
};

} // namespace game
