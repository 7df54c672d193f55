// A script switches what units may do, and what is shown of them.
#include "battle/abilities/MAAbilityState.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/flow/PseudoRandom.h"
#include "battle/skills/MAConditionSkillBase.h"
#include "battle/skills/MASkillBase.h"
#include "state/Holder.h"
#include "triggers/actions/units/UnitActions.h"
#include "ui/framework/Tween.h"

namespace game {

namespace {

// Switches for all units

struct TriggerAction_OnOffAllUnitAI : TriggerAction {
    PARAMETERS((bool, OnOff))

    bool Doing() override {
        // Holds only units whose AI is on after the switch, so it stays empty when that leaves
        // them all off.
        QZActor::Actors opponents;
        ForAllUnits([&](QZActor& unit) {
            if (!unit.IsActiveAndEnabled() || !unit.aiBase()) return;
            unit.aiBase()->EnableAI(data().OnOff);
            // IsEnabled is read back after the switch, so it decides and not the parameter. The
            // local player's team keeps its intervals.
            if (unit.aiBase()->IsEnabled() && unit.stateBase()->team != QZActor::localPlayerTeam)
                opponents.push_back(&unit);
        });
        // A lone opponent has nobody to act in step with, so its interval is left alone.
        if (opponents.size() >= 2) Stagger(std::move(opponents));
        return true;
    }

    /// Spreads their first thoughts over half a second, so that they don't act as one. In a match the order follows
    /// from its key.
    static void Stagger(QZActor::Actors units) {
        const BattleRuleTF& rule = Holder<BattleRuleTF>();
        const bool isMatch = rule.ruleType() == BattleRuleType::PvP || rule.ruleType() == BattleRuleType::PvPAsync;
        // -1 marks that the clock gives the seed. In a match the local team shifts the key: team 0
        // gives gameKey + 1 and team 1 gives gameKey + 0.
        const std::int64_t seed = isMatch ? rule.gameKey + std::abs(QZActor::localPlayerTeam - 1) : -1;
        PseudoRandom random(seed == -1 ? PseudoRandom::SeedFromClock() : seed);

        const float first = isMatch ? 0.0f : 0.5f;
        // The step is taken from the full count, before the loop shrinks the list. With four units
        // it is 0.125, so the places get 0.5, 0.625, 0.75 and 0.875, or 0 to 0.375 in a match.
        const float step = 0.5f / static_cast<float>(units.size());
        for (int place = 0; !units.empty(); ++place) {
            // Draws among those still left, so each unit gets one place. The upper bound has to be
            // exclusive, since an index equal to the size is the end of the list.
            const auto drawn = units.begin() + random.Range(0, static_cast<std::int32_t>(units.size()));
            (*drawn)->aiBase()->ResetInterval(first + step * static_cast<float>(place));
            // Must follow the use of the iterator, which erasing makes invalid. The list shrinks
            // by one each time, and that ends the loop.
            units.erase(drawn);
        }
    }
};

struct TriggerAction_OnOffConditionSkill : TriggerAction {
    PARAMETERS((bool, OnOff))
    bool Doing() override {
        ForAllUnits([&](QZActor& unit) {
            if (unit.IsActiveAndEnabled() && unit.usingType() == UsingType::Battle)
                unit.skillBase()->conditionSkillBase()->EnableConditionSkill(data().OnOff);
        });
        return true;
    }
};

// Switches for a group

struct GroupSwitch : UnitGroupAction {
    // Adds the switch to the group, so the actions below share both parameters.
    MORE_PARAMETERS(UnitGroupAction, (bool, OnOff))
};

struct TriggerAction_OnOffAllUnitAIByGroupID : GroupSwitch {
    MORE_PARAMETERS(GroupSwitch, (Variable, Delay))
    bool Doing() override {
        return ForLiving([&](QZActor& unit) {
            // Without a Delay in the script the switch is made with 0.
            if (unit.IsActiveAndEnabled())
                unit.aiBase()->EnableAI(data().OnOff, data().Delay ? data().Delay.Float() : 0.0f);
        });
    }
};

struct TriggerAction_OnOffGhostMode : GroupSwitch {
    bool Doing() override {
        return ForLiving([&](QZActor& unit) { unit.CmdGhostMode(data().OnOff); });
    }
};

struct TriggerAction_OnOffMass : GroupSwitch {
    bool Doing() override {
        return ForLiving([&](QZActor& unit) { unit.stateBase()->enableMass = data().OnOff; });
    }
};

struct TriggerAction_OnOffMetabolism : GroupSwitch {
    bool Doing() override {
        // Without a group the right side isn't evaluated, and the action is done at once.
        return !data().GroupID || ForLiving([&](QZActor& unit) { unit.CmdChangeMetabolism(data().OnOff); });
    }
};

struct TriggerAction_PauseUnitAbilityUpdate : GroupSwitch {
    bool Doing() override {
        return ForLiving([&](QZActor& unit) { unit.stateBase()->abilityStateBase->SetPauseUpdate(data().OnOff); });
    }
};

struct TriggerAction_OnOffReviveByGroupID : GroupSwitch {
    bool Doing() override {
        // The history lets the walk reach units that have died, and ForMembers doesn't filter them
        // out, so the flag can be set for them too.
        return ForMembers([&](QZActor& unit) { unit.stateBase()->enableRevive = data().OnOff; }, SearchHistory::Yes);
    }
};

struct TriggerAction_OnOffSkillByGroupID : GroupSwitch {
    bool Doing() override {
        const auto set = [&](QZActor& unit) {
            // Units that aren't local actors are passed over and keep their flag.
            if (unit.IsLocalActor()) unit.stateBase()->enableSkill = data().OnOff;
        };
        return ForMembers(set, SearchHistory::Yes);
    }
};

struct TriggerAction_OnOffTagByGroupID : GroupSwitch {
    bool Doing() override {
        return ForLiving([&](QZActor& unit) {
            if (unit.IsLocalActor()) unit.stateBase()->enableTag = data().OnOff;
        });
    }
};

/// The group -1 stands for all living units of the battle.
struct TriggerAction_InvincibilityByGroupID : GroupSwitch {
    bool Doing() override {
        // A named group gets the command for dead members too, if the lookup still gives them,
        // while the walk for -1 skips the dead and units not used for battle.
        if (data().GroupID.Int() != -1) return ForMembers([&](QZActor& unit) { unit.CmdInvincibility(data().OnOff); });
        ForAllUnits([&](QZActor& unit) {
            if (!unit.IsDie() && unit.usingType() == UsingType::Battle) unit.CmdInvincibility(data().OnOff);
        });
        return true;
    }
};

/// Files may name it, and it has no effect.
struct TriggerAction_IgnoreDamageByGroupID : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, TargetGroupID), (bool, IgnoreEnable))
};

struct TriggerAction_OnOffIdentifyCircleByGroupID : GroupSwitch {
    bool Doing() override {
        return ForMembers([&](QZActor& unit) { unit.EnableIdentifyCircle(data().OnOff); });
    }
};

struct TriggerAction_OnOffUnitHUD : GroupSwitch {
    MORE_PARAMETERS(GroupSwitch, (bool, Immediate))
    bool Doing() override {
        const Tween tween = data().Immediate ? Tween::No : Tween::Yes;
        return !data().GroupID || ForLiving([&](QZActor& unit) { unit.ShowBattleUnitHUD(data().OnOff, tween); });
    }
};

} // namespace

void RegisterSwitchActions(TriggerRegistry& registry) {
    // The types are local to this file, so the registry learns of them only here, and a new action
    // has to be added to this list.
    registry.Add<TriggerAction_OnOffAllUnitAI, TriggerAction_OnOffConditionSkill, TriggerAction_OnOffAllUnitAIByGroupID,
                 TriggerAction_OnOffGhostMode, TriggerAction_OnOffMass, TriggerAction_OnOffMetabolism,
                 TriggerAction_PauseUnitAbilityUpdate, TriggerAction_OnOffReviveByGroupID,
                 TriggerAction_OnOffSkillByGroupID, TriggerAction_OnOffTagByGroupID,
                 TriggerAction_InvincibilityByGroupID, TriggerAction_IgnoreDamageByGroupID,
                 TriggerAction_OnOffIdentifyCircleByGroupID, TriggerAction_OnOffUnitHUD>();
}

} // namespace game
