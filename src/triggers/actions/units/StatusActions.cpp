// A script changes how the units of a group are: their HP, skills, abilities, team and alertness.
#include "battle/abilities/MAAbilityState.h"
#include "battle/abilities/QZAbility.h"
#include "battle/actors/control/MAMods.h"
#include "battle/actors/stats/MAState.h"
#include "battle/hits/HitResults.h"
#include "battle/skills/MASkillBase.h"
#include "triggers/actions/GameTimeWait.h"
#include "triggers/actions/units/RatioActions.h"

#include <algorithm>

namespace game {

namespace {

// HP and shield

struct TriggerAction_UpdateActorHPByRatio : ChangeHPByRatio<UnitGroupAction> {
    bool Doing() override {
        return ForLiving([&](QZActor& unit) { Change(unit); });
    }
};

struct TriggerAction_UpdateActorShieldByRatio : ChangeShieldByRatio<UnitGroupAction> {
    bool Doing() override {
        return ForLiving([&](QZActor& unit) { Change(unit); });
    }
};

/// `Ratio` is a fraction of the most HP, at which the units' HP is held.
struct TriggerAction_CheckHitRemainHPRatio : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, Ratio), (HoldingHPRecoveryType, HoldHPType))
    bool Doing() override {
        constexpr std::int32_t noEvent = -1;
        return ForLiving([&](QZActor& unit) { unit.CmdHoldingHP(data().Ratio.Float(), data().HoldHPType, noEvent); });
    }
};

// Skills

/// 100 makes the skill ready. The index -1 stands for all skills of the type.
struct TriggerAction_RefreshSkillCooltime : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (TableEnum::SkillType, SkillType), (Variable, Index), (Variable, Value))
    bool Doing() override {
        return ForLiving([&](QZActor& unit) {
            unit.skillBase()->ResetCooltime(data().SkillType, data().Index.Int(), Percent(data().Value.Int()));
        });
    }
};

struct TriggerAction_ChangeSkillCooltimeScale : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (TableEnum::SkillType, SkillType), (std::int32_t, Value))
    bool Doing() override {
        return ForLiving([&](QZActor& unit) {
            if (const auto skill = unit.skillBase()->GetSkillInfo(data().SkillType, 0))
                skill->timeScale = std::clamp(Percent(data().Value), 0.01f, 2.0f);
        });
    }
};

/// After its delay, all units of the battle use the skills that answer the start of the game.
struct TriggerAction_ConditionSkillGameStart : TriggerAction {
    PARAMETERS((float, Delay))
    GameTimeWait wait;

    bool Doing() override {
        if (!wait.Poll(triggerSystem().elapsedGameTime, data().Delay)) return false;
        ForAllUnits([](QZActor& unit) {
            if (unit.IsActiveAndEnabled() && unit.usingType() == UsingType::Battle)
                unit.IsConditionSkill(TableEnum::ActionCondition::gameStart);
        });
        return true;
    }
};

// Abilities

/// Each member gives it to itself, the dead too. A duration below 0 has no end.
struct TriggerAction_ApplyAbilityByGroupID : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, SkillAbilityID), (float, Duration), (bool, ShowEffect))

    bool Doing() override {
        if (!data().GroupID) return true;
        const PooledRecord<AbilityHitResult> hit;
        return ForMembers([&](QZActor& unit) { Apply(unit, *hit); }, SearchHistory::Yes);
    }

    void Apply(QZActor& unit, AbilityHitResult& hit) const {
        const AbilityPtr ability = MakeScriptAbility(data().SkillAbilityID.Int(), data().Duration, data().ShowEffect);
        if (!ability) return;
        ability->CalculateHitAbility(&unit, 1.0f, &unit.stateBase()->status);
        hit.attacker = unit.hitBase();
        unit.OnAbility(ability, &hit);
    }
};

struct TriggerAction_DissolveAbility : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, AbilityGroupID))
    bool Doing() override {
        return ForLiving(
            [&](QZActor& unit) { unit.stateBase()->abilityStateBase->AbilityClear(data().AbilityGroupID.Int()); });
    }
};

struct TriggerAction_DissolveBuffDebuff : UnitGroupAction {
    bool Doing() override {
        return ForLiving([](QZActor& unit) {
            unit.stateBase()->abilityStateBase->AbilityClear(MBAbilityState::Kinds::Uninitialize);
        });
    }
};

// Sides

struct TriggerAction_ChangeTeam : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, Team))
    bool Doing() override {
        return ForLiving([&](QZActor& unit) { unit.stateBase()->team = data().Team.Int(); });
    }
};

/// Changes how alert the guards of an infiltration are.
struct TriggerAction_ChangeAlertMode : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (MAModInfiltration::AlertState, State))
    bool Doing() override {
        return ForMembers([&](QZActor& unit) {
            if (auto* guard = unit.modBase() ? unit.modBase()->As<MAModInfiltration>() : nullptr)
                guard->ChangeAlertState(data().State);
        });
    }
};

} // namespace

void RegisterStatusActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_UpdateActorHPByRatio, TriggerAction_UpdateActorShieldByRatio,
                 TriggerAction_CheckHitRemainHPRatio, TriggerAction_RefreshSkillCooltime,
                 TriggerAction_ChangeSkillCooltimeScale, TriggerAction_ConditionSkillGameStart,
                 TriggerAction_ApplyAbilityByGroupID, TriggerAction_DissolveAbility, TriggerAction_DissolveBuffDebuff,
                 TriggerAction_ChangeTeam, TriggerAction_ChangeAlertMode>();
}

} // namespace game
