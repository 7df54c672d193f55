/// The kind of every identifier that has none of its own: hands each instance to the kind of its AbilityType.
#pragma once

#include "battle/abilities/kinds/UpdateAbility.h"

#include <array>

namespace game {

/// Applies its values when an instance lands, for good.
class OnceAbility : public UpdateAbility {
public:
    void Initialize(const AbilitySetup& setup) override;

private:
    void OnLeave(const QZAbility&) override {}
};

/// Applies its values at each tick, for good.
class IntervalAbility : public UpdateAbility {
public:
    void Initialize(const AbilitySetup& setup) override;
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
    void Clear() override;

protected:
    virtual void OnArrive(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {}
    void ApplyRoutine(const AbilityPtr& ability);

private:
    void Advance(const AbilityPtr& ability) override;
};

/// Applies them at each tick, and when an instance lands too.
class TickAbility : public IntervalAbility {
    void OnArrive(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
};

class BaseUpdate : public IAbility {
public:
    void Initialize(const AbilitySetup& setup) override { m_setup = setup; }
    /// An instance of a type that has no kind is given back to its pool.
    bool AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) override;
    void Clear() override;
    bool UpdateRoutine() override;
    bool Uninitialize() override;
    bool Remove(std::int32_t grade) override;
    bool RemoveGroup(std::int32_t groupID) override;
    int AbilityListCount() const override { return 0; }
    TableEnum::AbilityID GetAbilityID() const override { return m_setup.id; }
    TableEnum::BuffType IsBuffType() const override { return m_setup.buffType; }

private:
    /// In the order in which they run.
    enum Slot { Once, Tick, Update, Interval, SlotCount };

    template <class Kind>
    std::shared_ptr<UpdateAbility> KindIn(Slot slot);
    /// Calls each kind that exists, and tells whether any said true.
    template <class Call>
    bool ForEach(Call call);

    AbilitySetup m_setup;
    std::array<std::shared_ptr<UpdateAbility>, SlotCount> m_kinds;
};

} // namespace game
