/*
 * Turns the holder into another character and back. AddAbility finds the target in the holder's
 * state and changes the body, and Uninitialize returns to the original character. Since a change
 * can put another actor in the holder's place, code after it must look the body up by its unique
 * id. If there is nothing to change into, only the life time is renewed.
 */
#include "battle/abilities/kinds/TransActorAbility.h"

#include "battle/abilities/MBAbilityState.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"

namespace game {

bool TransActorAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr&) {
    // Must come before TargetOf, which reads the pair of targets that this refreshes.
    MoveTransActorInfo();
    AddTimeAbility(ability);
    const bool hasCancelled = OnCancel(*ability);
    OnMiexedAction(*ability);
    // Both settings are kept in the kind because the change back needs them too, when the instance
    // may be gone.
    m_transActorPreserveActiveCooltime = ability->transActorPreserveActiveCooltime();
    m_maintainOrigStatus = ability->transActorMaintainOrigStatus();
    if (!HasActor()) return false;

    // The copy that the new body gets ends here: that body is its target already.
    const std::int32_t target = TargetOf(*ability);
    if (target <= 0 || target == actorBase->charListTableID()) {
        RefreshLifeTime(actorBase, ability->holdingTime.value());
        return false;
    }

    // Taken before the change, as the only way to find the new body afterwards.
    const unique::id id = actorBase->uniqueID();
    ChangeBody(target, "Stand");
    if (ability->time <= 0.0f) return true;
    const engine::Ref<QZActor> body = QZActor::Search(id);
    RefreshLifeTime(body, ability->holdingTime.value());
    // The cancel happened on the old body, but the skills that react to it must start on the new
    // one.
    if (hasCancelled && IsInPlay(body)) body->IsConditionSkill(TableEnum::ActionCondition::cancleActiveSkill);
    return true;
}

/// What an actor can turn into is a matter of the character that it was at first.
void TransActorAbility::MoveTransActorInfo() {
    const engine::Ref<MBState> state = abilityState->stateBase();
    // An original id of 0 means that there is no first character to look up, so the targets stay
    // as they are.
    if (!state || state->originalTransActorCharListTableID == 0) return;
    if (const auto* row = GTableMng::Instance().Key2Item<THCharList>(state->originalTransActorCharListTableID))
        state->transActorCharListTableID = {row->transActor1, row->transActor2};
}

std::int32_t TransActorAbility::TargetOf(const QZAbility& ability) const {
    // With the pair {101, 102}, TransActor1 gives 101 and TransActor2 gives 102. Other identifiers
    // give 0, which AddAbility takes as no target.
    const auto [first, second] = abilityState->stateBase()->transActorCharListTableID;
    if (ability.abilityID() == TableEnum::AbilityID::TransActor1) return first;
    return ability.abilityID() == TableEnum::AbilityID::TransActor2 ? second : 0;
}

void TransActorAbility::ChangeBody(std::int32_t charListTableID, const std::string& actionName) {
    actorBase->ChangeBody(charListTableID, {.actionName = actionName,
                                            .preserveActiveCooltime = m_transActorPreserveActiveCooltime,
                                            .maintainOrigStatus = m_maintainOrigStatus});
}

void TransActorAbility::RefreshLifeTime(const engine::Ref<QZActor>& targetActor, float delta) {
    // A time of zero or less leaves the life time alone rather than ending it.
    if (delta > 0.0f && IsInPlay(targetActor)) targetActor->summonLifetime.Reset(delta, VariationType::Decrease, false);
}

void TransActorAbility::Clear() {
    UpdateAbility::Clear();
    abilityState->UpdateDeleteAbility(); // or the next body would get a copy, and be transformed again
}

bool TransActorAbility::Uninitialize() {
    // False is returned only when the body has been changed back; with nothing to undo or no
    // actor, the answer is true.
    if (!UpdateAbility::Uninitialize() || !HasActor()) return true;
    ChangeBody(abilityState->stateBase()->originalTransActorCharListTableID, IsDie() ? "Die" : "Trans_Return");
    return false;
}

} // namespace game
