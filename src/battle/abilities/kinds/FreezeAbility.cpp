/*
 * Stops the holder's action by setting its frame rate to zero, and sets it going again when the
 * kind is uninitialized. A motion cancel is only noted on arrival and carried out at that point.
 */
#include "battle/abilities/kinds/FreezeAbility.h"

#include "battle/abilities/MBAbilityState.h"
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"

namespace game {

void FreezeAbility::Initialize(const AbilitySetup& setup) {
    UpdateAbility::Initialize(setup);
    stack = TableEnum::Apply::None;
}

bool FreezeAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr&) {
    OnStackChecked();
    if (ability->motionCancel() == TableEnum::MotionCacel::All_Cancel) {
        m_isMotionCancel = true; // the action is broken off at the thaw, so that its pose stays
        RaiseSkillCancelled();
    }
    AddTimeAbility(ability);
    abilityState->StopSpeedRoutine();
    if (const auto player = abilityState->actionBase()) player->SetFPS(0.0f, MBActionBase::Spawned::Follow);
    OnMiexedAction(*ability);
    return true;
}

bool FreezeAbility::Uninitialize() {
    if (!UpdateAbility::Uninitialize()) return true;
    if (const auto player = abilityState->actionBase()) player->InitFPS();
    abilityState->StartSpeedRoutine();
    // A holder that died while frozen goes to Die, cancel or not. A living one goes to Stand only
    // after a cancel; otherwise its action runs on from the held pose.
    if (HasActor() && (IsDie() || m_isMotionCancel)) actorBase->CmdStop(IsDie() ? "Die" : "Stand");
    m_isMotionCancel = false;
    return true;
}

} // namespace game
