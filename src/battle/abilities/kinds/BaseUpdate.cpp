/*
 * Sorts instances by their AbilityType into up to four kinds, each made when its first instance
 * arrives. The other calls go through ForEach to the kinds that exist, in slot order. The kinds
 * differ in when they apply their values: on landing, at ticks, or both.
 */
#include "battle/abilities/kinds/BaseUpdate.h"

namespace game {

void OnceAbility::Initialize(const AbilitySetup& setup) {
    UpdateAbility::Initialize(setup);
    values = Values::Given;
}

void IntervalAbility::Initialize(const AbilitySetup& setup) {
    UpdateAbility::Initialize(setup);
    values = Values::Given;
}

bool IntervalAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    OnStackChecked();
    // An instance that is held already isn't kept twice and doesn't count as a new arrival, but
    // its mixed action is still handled.
    if (!Holds(ability)) {
        OnArrive(ability, cloneAbility);
        Keep(ability);
    }
    OnMiexedAction(*ability);
    return true;
}

void IntervalAbility::Clear() {
    // The list is emptied before the loop, so whatever the calls below reach sees no instances
    // left.
    for (const AbilityPtr& ability : std::exchange(abilityList, {})) {
        StopReservedAction(*ability);
        if (IsTimed(ability)) OnRemove(ability);
    }
}

void IntervalAbility::Advance(const AbilityPtr& ability) {
    UpdateAbility::Advance(ability);
    if (ability->isTickApply && IsTimed(ability)) ApplyRoutine(ability);
}

void IntervalAbility::ApplyRoutine(const AbilityPtr& ability) {
    OnAddValue(ability);
    OnCancel(*ability);
    // The flag is reset once the values are in, or the same tick would be applied again at the
    // next Advance.
    ability->ResetTickApply();
}

void TickAbility::OnArrive(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    // A copy made for a changed body is no new landing, so it waits for its next tick.
    if (!cloneAbility) ApplyRoutine(ability);
}

template <class Kind>
std::shared_ptr<UpdateAbility> BaseUpdate::KindIn(Slot slot) {
    if (!m_kinds[slot]) {
        m_kinds[slot] = std::make_shared<Kind>();
        m_kinds[slot]->Initialize(m_setup);
    }
    return m_kinds[slot];
}

template <class Call>
bool BaseUpdate::ForEach(Call call) {
    bool any = false;
    // The local pointer keeps a kind alive even if its call ends in Uninitialize, which empties
    // the slots. The result is gathered with |=, so a true from one kind doesn't keep the later
    // ones from running.
    for (const std::shared_ptr<UpdateAbility>& slot : m_kinds)
        if (const std::shared_ptr<UpdateAbility> kind = slot) any |= call(*kind);
    return any;
}

bool BaseUpdate::AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    switch (ability->abilityType()) {
    case TableEnum::AbilityType::Update:
        return KindIn<UpdateAbility>(Update)->AddAbility(ability, cloneAbility);
    case TableEnum::AbilityType::Tick:
        return KindIn<TickAbility>(Tick)->AddAbility(ability, cloneAbility);
    case TableEnum::AbilityType::Once:
        return KindIn<OnceAbility>(Once)->AddAbility(ability, cloneAbility);
    case TableEnum::AbilityType::Interval:
        return KindIn<IntervalAbility>(Interval)->AddAbility(ability, cloneAbility);
    default:
        ability->Remove();
        return false;
    }
}

void BaseUpdate::Clear() {
    ForEach([](UpdateAbility& kind) {
        kind.Clear();
        return true;
    });
}

bool BaseUpdate::UpdateRoutine() {
    return ForEach([](UpdateAbility& kind) { return kind.UpdateRoutine(); });
}

bool BaseUpdate::Uninitialize() {
    // The result tells whether there was any kind to end, not what the kinds answered.
    const bool any = ForEach([](UpdateAbility& kind) {
        kind.Uninitialize();
        return true;
    });
    m_kinds = {};
    return any;
}

bool BaseUpdate::Remove(std::int32_t grade) {
    return ForEach([&](UpdateAbility& kind) { return kind.Remove(grade); });
}

bool BaseUpdate::RemoveGroup(std::int32_t groupID) {
    return ForEach([&](UpdateAbility& kind) { return kind.RemoveGroup(groupID); });
}

} // namespace game
