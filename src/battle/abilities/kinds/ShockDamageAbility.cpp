/*
 * Keeps the summed extra damage of all held instances ready for reading. The sum is made anew
 * whenever the list changes through AddAbility or OnAllLeft.
 */
#include "battle/abilities/kinds/ShockDamageAbility.h"

#include "battle/abilities/MBAbilityState.h"
#include "engine/base/Saturate.h"

namespace game {

bool ShockDamageAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    if (!UpdateAbility::AddAbility(ability, cloneAbility)) return false;
    UpdateValue();
    return true;
}

void ShockDamageAbility::OnLeave(const QZAbility& ability) {
    if (abilityList.empty()) StopReservedAction(ability);
}

void ShockDamageAbility::OnAllLeft() {
    abilityState->RefreshOwner();
    UpdateValue();
}

void ShockDamageAbility::UpdateValue() {
    m_shockDamage = 0;
    for (const AbilityPtr& ability : abilityList) {
        const HitData& hit = ability->hitData;
        // An attack of 200, a ratio of 0.5 and a valueRatio of 1 give 100; a shockDamageAbs of 30
        // makes it 130.
        m_shockDamage += engine::ToInt32(hit.stateValue.attack * ability->shockDamageRatio() * hit.valueRatio) +
                         ability->shockDamageAbs();
    }
}

} // namespace game
