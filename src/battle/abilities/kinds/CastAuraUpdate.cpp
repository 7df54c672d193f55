/*
 * Keeps the mixed actions of a caster's auras playing, and stops them while it is silenced.
 * UpdateRoutine notes the silence first, and Advance then starts or stops the action of its
 * instance to match. The list of names holds each action once, however many instances share it.
 */
#include "battle/abilities/kinds/CastAuraUpdate.h"

#include "battle/abilities/MBAbilityState.h"
#include "battle/actors/QZActor.h"

namespace game {

void CastAuraUpdate::Initialize(const AbilitySetup& setup) {
    UpdateAbility::Initialize(setup);
    values = Values::Unused;
}

bool CastAuraUpdate::AddAbility(const AbilityPtr& ability, const AbilityPtr& cloneAbility) {
    UpdateAbility::AddAbility(ability, cloneAbility);
    const std::string& name = ability->mixedActionName;
    if (std::ranges::count(m_castMixedAction, name) == 0) m_castMixedAction.push_back(name);
    return true;
}

bool CastAuraUpdate::UpdateRoutine() {
    // Read before the base routine, so that the instances advanced in it go by the same answer.
    m_isSilenced = abilityState->IsApplyAbility(TableEnum::AbilityID::Silence);
    return UpdateAbility::UpdateRoutine();
}

void CastAuraUpdate::Advance(const AbilityPtr& ability) {
    if (HasActor()) {
        const std::string& name = ability->mixedActionName;
        const bool isPlaying = actorBase->ExistMixedAction(name);
        if (m_isSilenced && isPlaying) actorBase->StopMixedAction(name);
        if (!m_isSilenced && !isPlaying) actorBase->SetMixedActionQueue(name, QZActor::SameAction::Ignore);
    }
    UpdateAbility::Advance(ability);
}

void CastAuraUpdate::OnLeave(const QZAbility& ability) {
    const std::string& name = ability.reserveRemoveMixedActionName;
    // While another instance in the list still has the name, the action is shared and must play
    // on.
    if (name.empty() || std::ranges::count(abilityList, name, &QZAbility::reserveRemoveMixedActionName) > 0) return;
    std::erase(m_castMixedAction, name);
    StopReservedAction(ability);
}

bool CastAuraUpdate::Uninitialize() {
    if (UpdateAbility::Uninitialize()) m_castMixedAction.clear();
    return true;
}

} // namespace game
