/*
 * Collects the shield shares of arriving instances and turns them into points in one go at the
 * next update that still has instances. The points live in the holder's status, which Uninitialize
 * sets back to zero.
 */
#include "battle/abilities/kinds/ShieldAbility.h"

#include "battle/abilities/MBAbilityState.h"
#include "battle/actors/stats/MAState.h"

namespace game {

bool ShieldAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    UpdateAbility::AddAbility(ability, cloneAbility);
    m_addShieldPoint += ability->shieldRatio();
    m_isAddPending = true;
    return true;
}

bool ShieldAbility::UpdateRoutine() {
    if (!UpdateAbility::UpdateRoutine()) return false;
    if (m_isAddPending) AddShieldPoint();
    return true;
}

void ShieldAbility::AddShieldPoint() {
    ShieldProcess(m_addShieldPoint, Shield::Add);
    m_addShieldPoint = 0.0f;
    m_isAddPending = false;
}

void ShieldAbility::ShieldProcess(float addShield, Shield how) {
    if (!abilityState->stateBase()) return;
    MBStateBase& status = abilityState->stateBase()->status;
    // With 1000 maxHp, a share of 0.2 and 100 points left, the sum is 300; a maxShieldPoint of 250
    // cuts it to 250.
    status.shieldPoint =
        how == Shield::Clear ? 0.0f : std::min(status.maxHp * addShield + status.shieldPoint, status.maxShieldPoint);
}

bool ShieldAbility::Uninitialize() {
    if (!UpdateAbility::Uninitialize()) return true;
    abilityState->shield.Init();
    ShieldProcess(0.0f, Shield::Clear);
    return true;
}

} // namespace game
