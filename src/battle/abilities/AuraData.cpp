/*
 * Tests whether an actor is still inside an aura that moves with its caster, and has the caster
 * remove its signal for that actor. HitData forwards to its AuraData only while it has both that
 * and an attacker.
 */
#include "battle/abilities/QZAbility.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"

namespace game {

bool AuraData::Check(QZActor& caster) {
    if (!IsInPlay(actor) || caster.IsDie() || !caster.actionBase()->ExistMixedAction(takenActionName)) return false;
    const engine::GameObject& place = caster.Owner();
    const float scale = caster.stateBase()->scaleFactor;
    // The offset follows the caster's axes and size: 2 forward at scale 1.5 lies 3 units ahead.
    pos = place.Position() + place.Right() * (offset.x * scale) + place.Up() * (offset.y * scale) +
          place.Forward() * (offset.z * scale);
    return QZActor::SearchByCheckActor(pos, radius, actor);
}

void AuraData::RemoveDicAbilitySignal(QZActor& caster) const {
    if (actor) caster.RemoveDicAbilitySignalHitedActor(takenActionName, signalIndex, actor->hitBase());
}

bool HitData::CheckAura() {
    return auraData && attacker && auraData->Check(*attacker);
}

void HitData::RemoveAbilitySignal() {
    if (auraData && attacker) auraData->RemoveDicAbilitySignal(*attacker);
    auraData.reset();
}

} // namespace game
