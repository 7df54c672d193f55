// What a unit's script asks about the unit, its target, those around them, and the stage's variables.

#include "battle/flow/BattleRuleTF.h"
#include "battle/skills/MASkillBase.h"
#include "battle/stage/QZStage.h"
#include "engine/objects/Clock.h"
#include "state/Holder.h"
#include "triggers/ai/AIComponent.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {
namespace {

using UnitMeasures::IsAlive;
using UnitMeasures::IsOnSide;
using UnitMeasures::TeamOf;

// The unit

struct TriggerCondition_AIIsPlayerCharacter : AICondition {
    PARAMETERS((bool, IsLocal))
    bool Doing() override { return me()->isPlayableActor == data().IsLocal; }
};

// Holds takes the unit as an argument so that AICheckTargetUnitState can put the same question,
// with the same parameters, to the target.
struct TriggerCondition_AICheckUnitState : AICondition {
    PARAMETERS((StateTypeEnum, StateType), (Variable, DiffValue), (OperatorType, Operator))
    bool Doing() override { return Holds(me()); }

    bool Holds(const Actor& unit) const {
        // A missing unit fails whatever the operator; a dead one is still compared.
        return unit && UnitMeasures::CompareStat(*unit, data().StateType, data().Operator, data().DiffValue.Float());
    }
};

// A false IsSame turns the question round: it then holds while the current action is a different
// one.
struct TriggerCondition_AICheckCurrentAction : AICondition {
    PARAMETERS((Variable, ActionName), (bool, IsSame))
    bool Doing() override { return (me()->GetCurrentAction() == data().ActionName.TextOrNone()) == data().IsSame; }
};

struct TriggerCondition_AICheckExistMixedAction : AICondition {
    PARAMETERS((Variable, ActionName), (bool, IsSame))
    bool Doing() override { return me()->ExistMixedAction(data().ActionName.Text()) == data().IsSame; }
};

struct TriggerCondition_AICheckChargeSkill : AICondition {
    PARAMETERS((TableEnum::SkillType, SkillType), (Variable, Index), (bool, EnoughCootime))
    bool Doing() override {
        const auto skill = me()->skillBase()->GetSkillInfo(data().SkillType, data().Index.Int());
        // The negation applies to isActive() before the comparison. With the cooldown running,
        // !true is false, so the condition holds for a false EnoughCootime and fails for a true
        // one. A unit without that skill at that index fails for both.
        return skill && !skill->coolTime.isActive() == data().EnoughCootime;
    }
};

/// The real seconds since anybody of its team used a skill of that type.
struct TriggerCondition_AICheckLastUseSkillTime : AICondition {
    PARAMETERS((TableEnum::SkillType, SkillType), (Variable, Time), (OperatorType, Operator))
    bool Doing() override {
        // Without a unit there is no team to ask about, and the condition counts as met rather
        // than failed.
        if (!me()) return true;
        const float usedAt = Holder<BattleRuleTF>().GetLastUseSkillTime(TeamOf(*me()), data().SkillType);
        // Both times have to come from the unscaled clock for the difference to mean anything.
        // With a use at 118 and the clock at 120.5, Time is compared with 2.5.
        const float elapsed = static_cast<float>(engine::Clock::UnscaledNow()) - usedAt;
        return OperatorCompareTo(data().Operator, elapsed, data().Time.Float());
    }
};

struct TriggerCondition_AICheckStageEventAreaCount : AICondition {
    PARAMETERS((std::int32_t, AreaCount), (OperatorType, Operator))
    bool Doing() override {
        return OperatorCompareTo(data().Operator, controller().GetStageEventAreaCount(), data().AreaCount);
    }
};

// A false IsMe holds when another unit was the last one touched.
struct TriggerCondition_AICheckTouchUnitIsMe : AICondition {
    PARAMETERS((bool, IsMe))
    bool Doing() override { return (aiSystem().lastTouchUnit == me()) == data().IsMe; }
};

// The states are compared as numbers, so "greater" and "less" follow the order in which AlertState
// numbers them. Without an infiltration mode the condition fails for every operator.
struct TriggerCondition_AICheckAlertMode : AICondition {
    PARAMETERS((MAModInfiltration::AlertState, State), (OperatorType, Operator))
    bool Doing() override {
        const MAModInfiltration* mode = infiltration();
        return mode && OperatorCompareTo(data().Operator, static_cast<std::int32_t>(mode->alertState()),
                                         static_cast<std::int32_t>(data().State));
    }
};

// The unit or its target. These three hold for one that is missing or dead.

struct TriggerCondition_AIIsState : AICondition {
    PARAMETERS((ObjectTypeEnum, ObjectType), (ActionState, State), (bool, Bool))
    bool Doing() override {
        const Actor unit = subject(data().ObjectType);
        // The state is asked of a living unit only. For one that is alive, a false Bool holds
        // while it is not in State.
        return !IsAlive(unit) || unit->IsState(data().State) == data().Bool;
    }
};

struct TriggerCondition_AICanAttack : AICondition {
    enum class AttackTypeEnum : std::int32_t { Normal, Skill };
    PARAMETERS((ObjectTypeEnum, ObjectType), (AttackTypeEnum, AttackType))
    bool Doing() override {
        const Actor unit = subject(data().ObjectType);
        // Has to come before both questions below, as they dereference the unit.
        if (!IsAlive(unit)) return true;
        if (data().AttackType == AttackTypeEnum::Normal) return unit->CanAttack();
        // Reached for everything but Normal. A living unit with an attack type that is neither of
        // the two fails.
        return data().AttackType == AttackTypeEnum::Skill && unit->CanSkill();
    }
};

struct TriggerCondition_AICanMovable : AICondition {
    PARAMETERS((ObjectTypeEnum, ObjectType))
    bool Doing() override {
        const Actor unit = subject(data().ObjectType);
        return !IsAlive(unit) || unit->CanMovable();
    }
};

// The unit's target

struct TriggerCondition_AIExistTarget : AICondition {
    PARAMETERS((bool, Exist))
    bool Doing() override { return static_cast<bool>(target()) == data().Exist; }
};

struct TriggerCondition_AITargetDistance : AICondition {
    PARAMETERS((Variable, Distance), (OperatorType, Operator))
    bool Doing() override {
        const Actor unit = target();
        // A missing or dead target fails even for "farther than", so this can't be used to find
        // out that the target is gone. The unit itself has to exist once the target is alive.
        return IsAlive(unit) && UnitMeasures::CompareDistance(*unit, *me(), data().Operator, data().Distance.Float());
    }
};

struct TriggerCondition_AICheckTargetTeam : AICondition {
    PARAMETERS((TeamEnum, Team))
    bool Doing() override {
        const Actor unit = target();
        // The side is seen from the unit: its own team is the last argument, the target's the one
        // before. If IsOnSide has no answer, the condition fails, where the ByTeam search
        // criterion lets the candidate pass.
        return unit && IsOnSide(data().Team, TeamOf(*unit), TeamOf(*me())).value_or(false);
    }
};

struct TriggerCondition_AICheckTargetUnitState : TriggerCondition_AICheckUnitState {
    bool Doing() override { return Holds(target()); }
};

// Counts. The unit that they are seen from counts as one of its own side.

struct TriggerCondition_AICheckUnitLiveCount : AICondition {
    PARAMETERS((TeamEnum, Team), (Variable, Value), (OperatorType, Operator))
    bool Doing() override {
        // Unlike AICheckLastUseSkillTime, this fails without a unit, since there is no team to see
        // the sides from.
        if (!me()) return false;
        const std::int32_t ownTeam = TeamOf(*me());
        std::int32_t count = 0;
        for (const Actor& unit : Association<QZActor>::listObject) {
            // The list holds actors that aren't in the battle too, so they are skipped along with
            // the dead before any team is read.
            if (!UnitMeasures::IsInBattle(unit) || unit->IsDie()) continue;
            // Adds one for a unit on the side asked for and nothing otherwise; a unit for which
            // IsOnSide has no answer isn't counted.
            count += IsOnSide(data().Team, TeamOf(*unit), ownTeam).value_or(false);
        }
        return OperatorCompareTo(data().Operator, count, data().Value.Int());
    }
};

/// The dead count too.
struct TriggerCondition_AICheckAroundUnitCount : AICondition {
    PARAMETERS((ObjectTypeEnum, ObjectType), (Variable, Distance), (TeamEnum, Team), (Variable, Value),
               (OperatorType, Operator))
    QZActor::Actors listSearchQuery;

    bool Doing() override {
        const Actor centre = subject(data().ObjectType);
        // A missing centre is an error here and not a failed condition, so a script should make
        // sure of a target before it counts around one.
        if (!centre) throw engine::Error("There is no target to count around");
        // If Search returns false, the condition fails at once, without a comparison, so even
        // "equal to 0" doesn't hold then.
        if (!QZActor::Search(centre->Owner().Position(), data().Distance.Float(), listSearchQuery)) return false;
        std::erase_if(listSearchQuery, [&](const Actor& unit) {
            // The sides are seen from the centre, which may be the target, and not from the unit
            // that runs the script. A unit for which IsOnSide has no answer stays in the count,
            // while AICheckUnitLiveCount leaves it out.
            return !IsOnSide(data().Team, TeamOf(*unit), TeamOf(*centre)).value_or(true);
        });
        const auto count = static_cast<std::int32_t>(listSearchQuery.size());
        return OperatorCompareTo(data().Operator, count, data().Value.Int());
    }
};

// The variables of the stage's script

using UserType = TriggerUserVariable::UserType;

// Accepted lists the types that the stage's variable may have. T is the type in which both it and
// Value2 are compared.
template <class T, UserType... Accepted>
struct StageValueCondition : AICondition {
    PARAMETERS((Variable, KeyName), (Variable, Value2), (OperatorType, Operator))
    bool Doing() override {
        const QZStageTriggerSystem* stageScript = QZTriggerSystem::Instance();
        // Outside a stage, or before there is a stage script, there are no variables to read, and
        // the condition fails for every operator.
        if (!QZStage::currentStage() || !stageScript) return false;
        const VariableParameter variable{{stageScript->GetCustomVariable(data().KeyName.Text())}};
        // Fails if the variable doesn't exist or its type is none of those accepted. For the
        // integer form and an IntegerRandom variable, the first inequality is true and the second
        // false, so the whole is false and the comparison goes on. A Float variable makes both
        // true and is turned away, so nothing is converted between kinds.
        if (!variable || ((variable->userType != Accepted) && ...)) return false;
        const T value = variable.As<T>();
        return OperatorCompareTo(data().Operator, value, data().Value2.template As<T>());
    }
};
struct TriggerCondition_AIOperatorStageCustomValueInteger
    : StageValueCondition<std::int32_t, UserType::Integer, UserType::IntegerRandom> {};
struct TriggerCondition_AIOperatorStageCustomValueFloat
    : StageValueCondition<float, UserType::Float, UserType::FloatRandom> {};
struct TriggerCondition_AIOperatorStageCustomValueBool : StageValueCondition<bool, UserType::Boolean> {};
struct TriggerCondition_AIOperatorStageCustomValueString : StageValueCondition<engine::NullableText, UserType::String> {
};

} // namespace

// The conditions can be reached from outside only through this list, so a new one has to be added
// here. The search conditions have a registration of their own.
void RegisterAIUnitConditions(TriggerRegistry& registry) {
    registry.Add<TriggerCondition_AIIsPlayerCharacter, TriggerCondition_AICheckUnitState,
                 TriggerCondition_AICheckCurrentAction, TriggerCondition_AICheckExistMixedAction,
                 TriggerCondition_AICheckChargeSkill, TriggerCondition_AICheckLastUseSkillTime,
                 TriggerCondition_AICheckStageEventAreaCount, TriggerCondition_AICheckTouchUnitIsMe,
                 TriggerCondition_AICheckAlertMode, TriggerCondition_AIIsState, TriggerCondition_AICanAttack,
                 TriggerCondition_AICanMovable, TriggerCondition_AIExistTarget, TriggerCondition_AITargetDistance,
                 TriggerCondition_AICheckTargetTeam, TriggerCondition_AICheckTargetUnitState,
                 TriggerCondition_AICheckUnitLiveCount, TriggerCondition_AICheckAroundUnitCount,
                 TriggerCondition_AIOperatorStageCustomValueInteger, TriggerCondition_AIOperatorStageCustomValueFloat,
                 TriggerCondition_AIOperatorStageCustomValueBool, TriggerCondition_AIOperatorStageCustomValueString>();
}

} // namespace game
