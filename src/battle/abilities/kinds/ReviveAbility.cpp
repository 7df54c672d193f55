/*
 * Holds a dead actor's revival until OnRevive is called. AddAbility enters the wait with the
 * battle rules and ends the kind at once if they don't take it. OnRevive checks the conditions
 * again, since the attacker may have died in the meantime.
 */
#include "battle/abilities/kinds/ReviveAbility.h"

#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleRuleTF.h"
#include "core/CommonConst.h"
#include "core/util/GameConfig.h"

namespace game {

void ReviveAbility::Initialize(const AbilitySetup& setup) {
    UpdateAbility::Initialize(setup);
    values = Values::Unused;
    m_reviveDelay = SundriesFunc::GetGameConfigFloat("REVIVE_DELAY");
}

bool ReviveAbility::AddAbility(const AbilityPtr& ability, const AbilityPtr&) {
    // This kind outlasts the revival, so the state's own test doesn't keep a late instance from the living.
    if (HasActor() && !actorBase->IsDie()) {
        ability->Remove();
        return false;
    }
    // The instance's own time is replaced by the longest one, so that the wait isn't cut short by
    // it.
    ability->holdingTime.Reset(CommonConst::ABILITY_MAX_TIME, VariationType::Decrease, false);
    m_attacker = ability->hitData.attacker;
    AddTimeAbility(ability);
    OnMiexedAction(*ability);
    if (!HasActor()) return true;
    const engine::Ref<BattleRuleTF> rules = actorBase->battleRuleTF();
    const bool waits =
        rules && m_attacker && rules->AddReviveWaitDic(m_attacker, actorBase, ability->reviveApplyCount());
    if (!waits) Uninitialize();
    return true;
}

bool ReviveAbility::IsPossibleRevive() const {
    if (!m_attacker || !HasActor()) return false;
    // An actor that revives itself is dead by nature, so the test that the attacker lives must not
    // reach it.
    if (m_attacker->uniqueID() == actorBase->uniqueID()) return true;
    return !m_attacker->IsDie() && actorBase->stateBase()->enableRevive;
}

void ReviveAbility::OnRevive() {
    if (!IsPossibleRevive()) {
        Uninitialize();
        return;
    }
    float chargeHp = 0.0f;
    float chargeSkillGauge = 0.0f;
    for (const AbilityPtr& ability : abilityList) {
        // From here the instances last only for the delay. Their ratios add up: 0.3 and 0.2 of HP
        // revive with 0.5.
        ability->holdingTime.Reset(m_reviveDelay, VariationType::Decrease, false);
        chargeHp += ability->hpRatio();
        chargeSkillGauge += ability->skillCoolTimeRatio();
    }
    actorBase->CmdRevive(chargeHp, chargeSkillGauge);
}

} // namespace game
