// What a deck's script asks: filters of its two lists of candidates, tests of the units that it has chosen, counts
// over the bench, and the tag gauge.

#include "battle/abilities/MAAbilityState.h"
#include "triggers/ai/autoplay/UserComponent.h"

namespace game {
namespace {

using AutoPlay::ActiveList;
using AutoPlay::ActiveUnit;
using AutoPlay::BenchList;
using AutoPlay::BenchUnit;
using AutoPlay::EventUnit;

/// Holds while any are left. The list isn't restored for the trigger's later conditions.
template <class Stays>
bool Narrow(QZActor::Actors& units, Stays stays) {
    // The order of the tests matters: stays is handed a dereferenced unit, so IsInPlay has to turn
    // an entry away first. What is erased stays erased even when the condition fails. If a list of
    // four loses three, the next filter sees only the one left; if it loses all four, the later
    // filters fail too, as they begin with an empty list.
    std::erase_if(units, [&](const QZActor::Actor& unit) { return !IsInPlay(unit) || !stays(*unit); });
    return !units.empty();
}

/// Compares a column of a unit's row in THUserTagFilter.
template <class T>
struct UserTableCondition : UserCondition {
    PARAMETERS((Variable, FieldName), (Variable, DiffValue), (OperatorType, Operator))

    auto Criterion() const {
        // The value to compare with is converted to T once, when the test is made, while the
        // column is read anew for each unit. The test keeps a pointer to this condition for its
        // parameters, so it mustn't outlive the condition; its users make one in each Doing and
        // drop it there.
        return [this, value = data().DiffValue.template As<T>()](const QZActor& unit) {
            return OperatorCompareTo(data().Operator, UnitMeasures::GetTableValue<T>(unit, data().FieldName), value);
        };
    }
};

// Filters

/// Compares the distance from the event unit; without one it fails and leaves the list alone.
struct TriggerCondition_UserFilterActiveUnitDistance : UserCondition {
    PARAMETERS((Variable, Distance), (OperatorType, Operator))
    bool Doing() override {
        // Returning before Narrow is what keeps the candidates as they were when there is no event
        // unit.
        const Actor centre = chosen(EventUnit);
        if (!centre) return false;
        const float distance = data().Distance.Float();
        return Narrow(userSystem().listFilterActiveUnit, [&](const QZActor& unit) {
            // Narrow asks only whether a unit is in play, so the dead are dropped here.
            return !unit.IsDie() && UnitMeasures::CompareDistance(unit, *centre, data().Operator, distance);
        });
    }
};

struct TriggerCondition_UserFilterActiveUnitExistAbility : UserCondition {
    PARAMETERS((TableEnum::AbilityID, AbilityType), (Variable, Value), (OperatorType, Operator))
    bool Doing() override {
        const std::int32_t value = data().Value.Int();
        return Narrow(userSystem().listFilterActiveUnit, [&](const QZActor& unit) {
            // The count is compared even when it is zero. A unit without the ability stays if the
            // operator accepts 0 against Value, so "fewer than 1" keeps just the units without it.
            const int count = unit.stateBase()->abilityStateBase->GetAbilityCount(data().AbilityType);
            return OperatorCompareTo(data().Operator, count, value);
        });
    }
};

// Keeps the units whose answer equals Possible; with false it leaves those that can't be tagged
// now.
struct TriggerCondition_UserFilterActiveUnitPossibleTag : UserCondition {
    PARAMETERS((bool, Possible))
    bool Doing() override {
        return Narrow(userSystem().listFilterActiveUnit,
                      [this](const QZActor& unit) { return unit.CanTagable() == data().Possible; });
    }
};

// List is a pointer to a member of the system, so one body serves both the active and the bench
// candidates, and T picks how the column is read and compared. The four conditions below differ in
// nothing but these two arguments.
template <UnitList List, class T>
struct UserFilterTable : UserTableCondition<T> {
    bool Doing() override { return Narrow(this->userSystem().*List, this->Criterion()); }
};
struct TriggerCondition_UserFilterActiveUnitTable : UserFilterTable<ActiveList, std::int32_t> {};
struct TriggerCondition_UserFilterActiveUnitTableString : UserFilterTable<ActiveList, engine::NullableText> {};
struct TriggerCondition_UserFilterBenchUnitTable : UserFilterTable<BenchList, std::int32_t> {};
struct TriggerCondition_UserFilterBenchUnitTableString : UserFilterTable<BenchList, engine::NullableText> {};

// The chosen units

template <ChosenUnit Which>
struct UserExistDetect : UserCondition {
    PARAMETERS((bool, Exist))
    bool Doing() override { return static_cast<bool>(chosen(Which)) == data().Exist; }
};
struct TriggerCondition_UserExistDetectActiveUnit : UserExistDetect<ActiveUnit> {};
struct TriggerCondition_UserExistDetectBenchUnit : UserExistDetect<BenchUnit> {};
struct TriggerCondition_UserExistDetectEventUnit : UserExistDetect<EventUnit> {};

// A missing or dead unit fails for either value of Bool, so false means "alive and not in that
// state" rather than just "not in that state". The unit script's AIIsState does the opposite and
// holds for such a unit.
template <ChosenUnit Which>
struct UserCheckActionState : UserCondition {
    PARAMETERS((ActionState, State), (bool, Bool))
    bool Doing() override {
        const Actor unit = chosen(Which);
        return UnitMeasures::IsAlive(unit) && unit->IsState(data().State) == data().Bool;
    }
};
struct TriggerCondition_UserCheckActiveUnitActionState : UserCheckActionState<ActiveUnit> {};
struct TriggerCondition_UserCheckEventUnitActionState : UserCheckActionState<EventUnit> {};

/// Files may name it, but it never holds.
struct TriggerCondition_UserCheckSlotUnitActionState : UserCondition {
    PARAMETERS((Variable, Slot), (ActionState, State), (bool, Bool))
    bool Doing() override { return false; }
};

// With nobody chosen it fails for both values of Possible, so a false Possible can't stand in for
// a test that there is no active unit.
struct TriggerCondition_UserPossibleTagActiveUnit : UserCondition {
    PARAMETERS((bool, Possible))
    bool Doing() override {
        const Actor unit = chosen(ActiveUnit);
        return unit && unit->CanTagable() == data().Possible;
    }
};

// Fails without an event unit, whichever team is asked for.
struct TriggerCondition_UserCheckEventUnitTeam : UserCondition {
    PARAMETERS((TeamEnum, Team))
    bool Doing() override {
        const Actor unit = chosen(EventUnit);
        return unit && IsOnSide(data().Team, UnitMeasures::TeamOf(*unit));
    }
};

// Needs an event unit but doesn't ask whether it is alive, so the stats of a dead one are compared
// as well.
struct TriggerCondition_UserCheckEventUnitState : UserCondition {
    PARAMETERS((StateTypeEnum, StateType), (Variable, DiffValue), (OperatorType, Operator))
    bool Doing() override {
        const Actor unit = chosen(EventUnit);
        return unit && UnitMeasures::CompareStat(*unit, data().StateType, data().Operator, data().DiffValue.Float());
    }
};

// The test is built and run only if there is an event unit; without one the condition fails
// whatever the operator.
template <class T>
struct UserCheckEventTable : UserTableCondition<T> {
    bool Doing() override {
        const QZActor::Actor unit = this->chosen(EventUnit);
        return unit && this->Criterion()(*unit);
    }
};
struct TriggerCondition_UserCheckEventUnitTable : UserCheckEventTable<std::int32_t> {};
struct TriggerCondition_UserCheckEventUnitTableString : UserCheckEventTable<engine::NullableText> {};

// The deck

/// Over the whole bench, whatever the filters have left of it.
template <class T>
struct UserCountBenchTable : UserTableCondition<T> {
    // Two comparisons are at work: the inherited Operator sets a unit's column against DiffValue,
    // and Operator2 sets the number of units that passed against UserCount.
    MORE_PARAMETERS(UserTableCondition<T>, (VariableParameter, UserCount), (TriggerOperatorType, Operator2))
    bool Doing() override {
        // Made once before the loop, so that DiffValue isn't converted again for every unit.
        const auto meets = this->Criterion();
        std::int32_t count = 0;
        // Each unit that passes adds one. With columns 1, 2 and 2 and a test for equal to 2, count
        // ends at 2, and that is what Operator2 compares. An empty bench or one without a match
        // gives 0, which is still compared, so a script can ask for "none".
        for (const QZActor::Actor& unit : this->userSystem().BenchUnits())
            count += meets(*unit);
        return OperatorCompareTo(data().Operator2, count, data().UserCount.Int());
    }
};
struct TriggerCondition_UserCheckBenchUnitTable : UserCountBenchTable<std::int32_t> {};
struct TriggerCondition_UserCheckBenchUnitTableString : UserCountBenchTable<engine::NullableText> {};

/// Compares the gauge's whole steps.
struct TriggerCondition_UserCheckTagGaugeCooltime : UserCondition {
    PARAMETERS((Variable, Value), (OperatorType, Operator))
    bool Doing() override { return OperatorCompareTo(data().Operator, deck().GetTagGaugeValue(), data().Value.Int()); }
};

} // namespace

// The types above are in an unnamed namespace and can't be reached from elsewhere, so a new
// condition has to be added to this list before a script can use it.
void RegisterUserConditions(TriggerRegistry& registry) {
    registry.Add<TriggerCondition_UserFilterActiveUnitDistance, TriggerCondition_UserFilterActiveUnitExistAbility,
                 TriggerCondition_UserFilterActiveUnitPossibleTag, TriggerCondition_UserFilterActiveUnitTable,
                 TriggerCondition_UserFilterActiveUnitTableString, TriggerCondition_UserFilterBenchUnitTable,
                 TriggerCondition_UserFilterBenchUnitTableString, TriggerCondition_UserExistDetectActiveUnit,
                 TriggerCondition_UserExistDetectBenchUnit, TriggerCondition_UserExistDetectEventUnit,
                 TriggerCondition_UserCheckActiveUnitActionState, TriggerCondition_UserCheckEventUnitActionState,
                 TriggerCondition_UserCheckSlotUnitActionState, TriggerCondition_UserPossibleTagActiveUnit,
                 TriggerCondition_UserCheckEventUnitTeam, TriggerCondition_UserCheckEventUnitState,
                 TriggerCondition_UserCheckEventUnitTable, TriggerCondition_UserCheckEventUnitTableString,
                 TriggerCondition_UserCheckBenchUnitTable, TriggerCondition_UserCheckBenchUnitTableString,
                 TriggerCondition_UserCheckTagGaugeCooltime>();
}

} // namespace game
