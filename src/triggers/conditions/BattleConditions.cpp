// Questions about the running battle and its units.
#include "battle/abilities/MAAbilityState.h"
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/QZStage.h"
#include "screens/battle/stage/BattleMenu.h"
#include "state/Holder.h"
#include "triggers/ai/autoplay/QZUserAITriggerSystem.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

#include <algorithm>

namespace game {

namespace {

// The battle

struct TriggerCondition_CheckBattlePhase : TriggerCondition {
    PARAMETERS((Variable, Phase), (OperatorType, Operator))
    bool Doing() override {
        return OperatorCompareTo(data().Operator, Holder<BattleRuleTF>().currentPhase(), data().Phase.Int());
    }
};

// data().Doing is the parameter from the script, not this method, which has the same name.
struct TriggerCondition_CheckBattlePause : TriggerCondition {
    PARAMETERS((bool, Doing))
    bool Doing() override { return BattlePauseUI::enableBattlePause == data().Doing; }
};

// Compares the continues that remain, not those already used, so the number falls as they are
// spent.
struct TriggerCondition_CheckContinueCount : TriggerCondition {
    PARAMETERS((std::int32_t, Count), (OperatorType, Operator))
    bool Doing() override {
        return OperatorCompareTo(data().Operator, Holder<BattleRuleTF>().GetRemainContinueCount(), data().Count);
    }
};

struct TriggerCondition_CheckReplay : TriggerCondition {
    PARAMETERS((bool, RightReplay))
    bool Doing() override { return ReplayControlTF::IsReplay() == data().RightReplay; }
};

// Compares the bare team number and not a side such as ally or enemy.
struct TriggerCondition_CheckLocalPlayerTeam : TriggerCondition {
    PARAMETERS((Variable, Team), (OperatorType, Operator))
    bool Doing() override { return OperatorCompareTo(data().Operator, QZActor::localPlayerTeam, data().Team.Int()); }
};

// Reads the state of the autoplay system, so it belongs in a deck's script. It fails while no
// target is expected.
struct TriggerCondition_IsTargetEventUnitTeam : TriggerCondition {
    bool Doing() override {
        const auto& autoPlay = SystemAs<QZUserAITriggerSystem>();
        return autoPlay.expectEventTarget && autoPlay.expectEventTarget->stateBase()->team == autoPlay.currentTeam;
    }
};

// Unit groups

QZActor::Actors ActorsOf(const std::vector<unique::id>& ids) {
    QZActor::Actors units;
    // Ids for which no actor is found are left out, so the result can be shorter than the list of
    // ids. What it does hold is never null, and the conditions below dereference it without a
    // test.
    for (const unique::id& id : ids)
        if (const engine::Ref<QZActor> unit = QZActor::Search(id)) units.push_back(unit);
    return units;
}

/// In the group's order; none for a group that the system doesn't know.
QZActor::Actors MembersOf(const TriggerSystem& system, const VariableParameter& group,
                          TriggerSystem::SearchHistory history = TriggerSystem::SearchHistory::No) {
    // An unknown group and one without units both come out as an empty list. A condition that has
    // to tell them apart asks the system itself, as CheckUnitActionState does.
    return ActorsOf(system.GetUnitListByGroupID(group.Int(), history).value_or(std::vector<unique::id>()));
}

// Members() looks the group up anew at each call, so a condition sees the units as they are at
// that moment and nothing has to be kept up to date.
struct GroupCondition : TriggerCondition {
    PARAMETERS((Variable, GroupID))
    QZActor::Actors Members() const { return MembersOf(triggerSystem(), data().GroupID); }
};

struct TriggerCondition_CheckUnitGroupLiveCount : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (Variable, Value), (OperatorType, Operator))
    bool Doing() override {
        const auto members = triggerSystem().GetUnitListByGroupID(data().GroupID.Int());
        // Counts the ids in the system's list and doesn't ask the units whether they are alive. An
        // unknown group counts as 0 and is still compared, so "equal to 0" holds for it.
        const auto count = static_cast<std::int32_t>(members ? members->size() : 0);
        return OperatorCompareTo(data().Operator, count, data().Value.Int());
    }
};

// One member whose answer equals Bool is enough. If one of three has the ability, the condition
// holds for true because of that one and for false because of the other two. So false doesn't mean
// that nobody has it, and a group without members fails for both.
struct TriggerCondition_CheckApplyAbility : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (Variable, SkillAbilityGroupID), (bool, Bool))
    bool Doing() override {
        return std::ranges::any_of(Members(), [&](const auto& unit) {
            const std::int32_t abilityGroup = data().SkillAbilityGroupID.Int();
            return unit->stateBase()->abilityStateBase->IsApplyAbilityByGroupID(abilityGroup) == data().Bool;
        });
    }
};

// The same rule as CheckApplyAbility, with the ability named by its type instead of by a group id.
struct TriggerCondition_CheckApplyAbilityByAbilityType : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (TableEnum::AbilityID, AbilityType), (bool, Bool))
    bool Doing() override {
        return std::ranges::any_of(Members(), [&](const auto& unit) {
            return unit->stateBase()->abilityStateBase->IsApplyAbility(data().AbilityType) == data().Bool;
        });
    }
};

struct TriggerCondition_CheckChargeSkill : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (TableEnum::SkillType, SkillType), (Variable, Index), (bool, EnoughCootime))
    bool Doing() override {
        return std::ranges::any_of(Members(), [&](const auto& unit) {
            const auto skill = unit->skillBase()->GetSkillInfo(data().SkillType, data().Index.Int());
            // Holds for a member whose cooldown is over if EnoughCootime is true, and for one
            // whose cooldown still runs if it is false. Members without the skill are passed over,
            // so a group in which nobody has it fails for both.
            return skill && skill->coolTime.isActive() != data().EnoughCootime;
        });
    }
};

/// Asks every living member, so it holds for a group that has none.
struct TriggerCondition_CheckUnitActionState : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (ActionState, State), (bool, Bool))
    bool Doing() override {
        const auto members = triggerSystem().GetUnitListByGroupID(data().GroupID.Int());
        // A group that the system doesn't know fails, while a known one passes if nobody in it is
        // left to ask. This is why the list is taken from the system and not through Members(),
        // which would make the two look alike.
        return members && std::ranges::all_of(ActorsOf(*members), [&](const auto& unit) {
                   return unit->IsDie() || unit->IsState(data().State) == data().Bool;
               });
    }
};

/// Compares every member's HP; one that fits is enough. The dead ones count once all have died.
struct TriggerCondition_CheckRemainHPRatioByGroupID : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (Variable, Value), (OperatorType, Operator))
    bool Doing() override {
        const QZActor::Actors units = MembersOf(triggerSystem(), data().GroupID, TriggerSystem::SearchHistory::Yes);
        // any_of would give false for an empty list as well; this just leaves early.
        if (units.empty()) return false;
        // Value is a whole percentage and the HP is compared as a fraction: 30 becomes 0.3, and a
        // unit with 200 of 1000 HP, at 0.2, is below it.
        const float ratio = static_cast<float>(data().Value.Int()) * 0.01f;
        return std::ranges::any_of(units, [&](const auto& unit) {
            const MBStateBase& status = unit->stateBase()->status;
            // Units in any other use than battle are passed over, so a group made up of them
            // fails.
            return unit->usingType() == UsingType::Battle &&
                   OperatorCompareTo(data().Operator, status.hp / status.maxHp, ratio);
        });
    }
};

/// Compares the shield of the first member that has one.
struct TriggerCondition_CheckShieldByRatio : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (Variable, Ratio), (OperatorType, Operator))
    bool Doing() override {
        for (const engine::Ref<QZActor>& unit : Members()) {
            const MBStateBase& status = unit->stateBase()->status;
            // Passes over members that can't have a shield, which also keeps the division below
            // from dividing by zero. A shield that is used up still has its maximum, so its owner
            // isn't skipped and is compared as 0.
            if (status.maxShieldPoint <= 0.0f) continue;
            const float percent = status.shieldPoint / status.maxShieldPoint * 100.0f;
            // Returns inside the loop on purpose: the first member with a shield decides, even if
            // a later one would fit. With 50 of 200 points, Ratio is compared with 25.
            return OperatorCompareTo(data().Operator, percent, data().Ratio.Float());
        }
        return false;
    }
};

/// Compares the charge of the first living member that has an active skill.
struct TriggerCondition_CheckSkillCooltimeByRatio : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (Variable, Ratio), (OperatorType, Operator))
    bool Doing() override {
        for (const engine::Ref<QZActor>& unit : Members()) {
            // The dead are skipped so that the next living member can decide.
            if (unit->IsDie()) continue;
            // Only the active skill at index 0 is looked at. The first member that has one settles
            // the answer, whether the comparison holds or not.
            if (const auto skill = unit->skillBase()->GetSkillInfo(TableEnum::SkillType::Active, 0))
                return OperatorCompareTo(data().Operator, skill->coolTime.ratio() * 100.0f, data().Ratio.Float());
        }
        return false;
    }
};

/// Compares the character of the group's first member.
struct TriggerCondition_CheckUnitTableIDByUnitGruopID : GroupCondition {
    MORE_PARAMETERS(GroupCondition, (Variable, TableID), (OperatorType, Operator))
    bool Doing() override {
        const QZActor::Actors units = Members();
        // The test for an empty group has to come first, as units[0] needs at least one member.
        return !units.empty() && OperatorCompareTo(data().Operator, units[0]->charListTableID(), data().TableID.Int());
    }
};

/// Compares the distance between the first members of two groups.
struct TriggerCondition_CheckUnitDistance : TriggerCondition {
    PARAMETERS((Variable, GroupID1), (Variable, GroupID2), (Variable, Value), (OperatorType, Operator))
    bool Doing() override {
        const QZActor::Actors first = MembersOf(triggerSystem(), data().GroupID1);
        const QZActor::Actors second = MembersOf(triggerSystem(), data().GroupID2);
        // Without a member on both sides there is no distance, and the condition fails for every
        // operator, "farther than" included.
        if (first.empty() || second.empty()) return false;
        const engine::Vector3 between = first[0]->Owner().Position() - second[0]->Owner().Position();
        const float distance = data().Value.Float();
        // Compares squares to do without a square root. With units 3 and 4 apart along two axes,
        // the squared length is 25, and a Value of 5 gives 25 as well, so the two count as equal.
        return OperatorCompareTo(data().Operator, LengthSquared(between), distance * distance);
    }
};

// Areas

/// Counts the living units of one side that a system has last seen in an area.
struct AreaCountCondition : TriggerCondition {
    // Hides the TeamEnum used by the other conditions; the sides here are seen from the local
    // player's team.
    enum class TeamEnum : std::int32_t { Enemy, Alience, Neutral };
    PARAMETERS((Area, AreaName), (TeamEnum, Team), (std::int32_t, PlayerCount), (OperatorType, Operator))

    static constexpr std::int32_t AllGroups = -1;

    bool HoldsIn(const TriggerSystem& system, engine::Search search) const {
        const auto inside = system.dicKeepEventArea.find(data().AreaName->keyName);
        // With no entry for the area the condition fails whatever the operator, even for "equal to
        // 0". An entry that lists nobody gives a count of 0, which is compared.
        if (inside == system.dicKeepEventArea.end()) return false;
        const auto count = std::ranges::count_if(ActorsOf(inside->second), [&](const auto& unit) {
            // ActiveOnly also leaves out living units whose object is switched off; WithInactive
            // counts them.
            if (unit->IsDie() || (search == engine::Search::ActiveOnly && !unit->Owner().IsActive())) return false;
            const bool isLocal = unit->stateBase()->team == QZActor::localPlayerTeam;
            // Every unit is either on the local player's team or an enemy, so Neutral matches none
            // and its count is 0. With one dead unit, two local ones and one other inside, Alience
            // gives 2 and Enemy 1.
            return data().Team == (isLocal ? TeamEnum::Alience : TeamEnum::Enemy);
        });
        return OperatorCompareTo(data().Operator, static_cast<std::int32_t>(count), data().PlayerCount);
    }
};

struct TriggerCondition_InsideAreaPlayerCount : AreaCountCondition {
    // The system keeps track of the units in an area for those that register it, so this has to
    // happen before Doing can find an entry. Finish takes it back with the same key and group; the
    // two have to stay a pair.
    bool OnLoad(const TriggerParameters& parameters) override {
        if (data().AreaName) triggerSystem().RegisterOnEventByEventArea(data().AreaName->keyName, AllGroups);
        return AreaCountCondition::OnLoad(parameters);
    }
    void Finish() override {
        if (data().AreaName) triggerSystem().UnregisterOnEventByEventArea(data().AreaName->keyName, AllGroups);
    }
    bool Doing() override { return data().AreaName && HoldsIn(triggerSystem(), engine::Search::ActiveOnly); }
};

/// A quest asks the stage's script, about the stage's own area of the same name.
struct TriggerCondition_QuestInsideAreaPlayerCountInStage : AreaCountCondition {
    /// The script that watches the area for it. A stage that is played again has a new one.
    std::weak_ptr<TriggerSystem> registeredIn;

    // Registers here and not in OnLoad, because the stage's script may not exist yet when the
    // quest is loaded and may be another one later.
    bool Doing() override {
        TriggerSystem* current = QZTriggerSystem::Instance();
        if (!data().AreaName || !QZStage::currentStage() || !current) return false;
        // Holds the script for the length of the call, while the member keeps just a weak
        // reference and so doesn't prolong the life of a stage that is over.
        const std::shared_ptr<TriggerSystem> script = current->shared_from_this();
        // True on the first call, when registeredIn is empty, and again once a new script has
        // taken over. In between it is false, so the area is registered once per script and not at
        // every evaluation.
        if (registeredIn.lock() != script) {
            script->RegisterOnEventByEventArea(data().AreaName->keyName, AllGroups);
            registeredIn = script;
        }
        // Inactive units count here, unlike in InsideAreaPlayerCount.
        return HoldsIn(*script, engine::Search::WithInactive);
    }
    void Finish() override {
        // If the script is gone, there is nothing left to unregister from. If it is still there,
        // Doing has registered the area, and it does so only after testing AreaName, so the name
        // can be used without another test.
        if (const std::shared_ptr<TriggerSystem> script = registeredIn.lock())
            script->UnregisterOnEventByEventArea(data().AreaName->keyName, AllGroups);
    }
};

} // namespace

// As in the other files, a condition that isn't in this list can't be named by a script. Helpers
// such as GroupCondition and AreaCountCondition are only bases and stay out of it.
void RegisterBattleConditions(TriggerRegistry& registry) {
    registry.Add<TriggerCondition_CheckBattlePhase, TriggerCondition_CheckBattlePause,
                 TriggerCondition_CheckContinueCount, TriggerCondition_CheckReplay,
                 TriggerCondition_CheckLocalPlayerTeam, TriggerCondition_IsTargetEventUnitTeam,
                 TriggerCondition_CheckUnitGroupLiveCount, TriggerCondition_CheckApplyAbility,
                 TriggerCondition_CheckApplyAbilityByAbilityType, TriggerCondition_CheckChargeSkill,
                 TriggerCondition_CheckUnitActionState, TriggerCondition_CheckRemainHPRatioByGroupID,
                 TriggerCondition_CheckShieldByRatio, TriggerCondition_CheckSkillCooltimeByRatio,
                 TriggerCondition_CheckUnitTableIDByUnitGruopID, TriggerCondition_CheckUnitDistance,
                 TriggerCondition_InsideAreaPlayerCount, TriggerCondition_QuestInsideAreaPlayerCountInStage>();
}

} // namespace game
