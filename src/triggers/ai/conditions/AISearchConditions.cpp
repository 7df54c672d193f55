// The conditions that work on a unit's candidates for a target. Each criterion has two forms: a filter, which drops
// those that fail it and holds while any are left, and a count, which leaves the list alone.
//
// The list isn't restored between the conditions of a trigger, nor between its groups.

#include "battle/abilities/MAAbilityState.h"
#include "triggers/ai/AIComponent.h"

namespace game {
namespace {

using UnitMeasures::IsAlive;

// The forms. A criterion's `Criterion()` gives the test of one living candidate.

template <class Base>
struct SearchFilter : Base {
    // The test is made before anything is erased and serves the whole pass. A candidate that is
    // dead goes whatever the criterion, and IsAlive has to come first because the criterion gets a
    // dereferenced unit. As the erasing isn't undone, the filters of a trigger add up: each sees
    // just what those before it have left.
    bool Doing() override {
        const auto meets = this->Criterion();
        std::erase_if(this->candidates(), [&](const QZActor::Actor& unit) { return !IsAlive(unit) || !meets(*unit); });
        return !this->candidates().empty();
    }
};

// Wraps the same criteria as SearchFilter but reads the list only. Its place among the conditions
// still matters: after a filter it counts what that filter has left.
template <class Base>
struct SearchCount : Base {
    // Adds to the criterion's own parameters. If the criterion has an Operator, that one judges a
    // single candidate, while Operator2 judges the number of them.
    MORE_PARAMETERS(Base, (VariableParameter, CountOf), (TriggerOperatorType, Operator2))
    bool Doing() override {
        const auto meets = this->Criterion();
        const auto count = std::ranges::count_if(
            this->candidates(), [&](const QZActor::Actor& unit) { return IsAlive(unit) && meets(*unit); });
        // Zero is compared like any other count, so unlike the filter this form can hold for an
        // empty list. Of five candidates with one dead and two that pass, the count is 2.
        return OperatorCompareTo(data().Operator2, static_cast<std::int32_t>(count), data().CountOf.Int());
    }
};

// The criteria

struct ByActionState : AICondition {
    PARAMETERS((ActionState, State))
    auto Criterion() const {
        return [this](const QZActor& unit) { return unit.IsState(data().State); };
    }
};

struct ByDistance : AICondition {
    PARAMETERS((Variable, Distance), (OperatorType, Operator))
    auto Criterion() const {
        // The unit and the distance are fetched once for the pass. The unit has to exist as soon
        // as there is a living candidate, since it is dereferenced for each.
        return [this, own = me(), distance = data().Distance.Float()](const QZActor& unit) {
            return UnitMeasures::CompareDistance(unit, *own, data().Operator, distance);
        };
    }
};

// Does more than leave out the unit itself: a candidate that can't be targeted fails as well.
struct ExceptMe : AICondition {
    auto Criterion() const {
        return [own = me().Get()](const QZActor& unit) { return unit.CanTarget() && &unit != own; };
    }
};

struct ByBuff : AICondition {
    PARAMETERS((TableEnum::AbilityID, AbilityID))
    auto Criterion() const {
        return [this](const QZActor& unit) {
            return unit.stateBase()->abilityStateBase->IsApplyAbility(data().AbilityID);
        };
    }
};

// Ratio is in percent, from 0 to 100: with 300 HP of 1200 the candidate is compared as 25, not as
// 0.25.
struct ByHP : AICondition {
    PARAMETERS((Variable, Ratio), (OperatorType, Operator))
    auto Criterion() const {
        return [this](const QZActor& unit) {
            const MBStateBase& status = unit.stateBase()->status;
            return OperatorCompareTo(data().Operator, status.hp / status.maxHp * 100.0f, data().Ratio.Float());
        };
    }
};

/// Nobody is inside an area that no event of the script watches.
struct ByEventArea : AICondition {
    PARAMETERS((Area, AreaName))
    auto Criterion() const {
        return [this](const QZActor& unit) {
            const auto& areas = triggerSystem().dicKeepEventArea;
            const auto inside = areas.find(data().AreaName->keyName);
            // Both cases end in a plain no: an area without an entry, and an entry that doesn't
            // list the candidate's id. The first test also keeps the end iterator from being read.
            return inside != areas.end() && std::ranges::count(inside->second, unit.uniqueID()) > 0;
        };
    }
};

struct ByPlayable : AICondition {
    PARAMETERS((bool, Playable))
    auto Criterion() const {
        return [this](const QZActor& unit) { return unit.isPlayableActor == data().Playable; };
    }
};

struct ByTeam : AICondition {
    PARAMETERS((TeamEnum, Team))
    auto Criterion() const {
        // The unit's own team is read here, when the test is made, so the unit has to exist even
        // if the list is empty.
        return [this, ownTeam = UnitMeasures::TeamOf(*me())](const QZActor& unit) {
            // IsOnSide may come back without an answer, and then the candidate passes.
            // AICheckTargetTeam takes the same case as a failure.
            return UnitMeasures::IsOnSide(data().Team, UnitMeasures::TeamOf(unit), ownTeam).value_or(true);
        };
    }
};

// T decides how both the column and Value are read, so the integer, float and text forms share
// this body.
template <class T>
struct ByUserFilterTable : AICondition {
    PARAMETERS((Variable, FieldName), (Variable, Value), (OperatorType, Operator))
    auto Criterion() const {
        return [this](const QZActor& unit) {
            const T column = UnitMeasures::GetTableValue<T>(unit, data().FieldName);
            return OperatorCompareTo(data().Operator, column, data().Value.template As<T>());
        };
    }
};

// If no unit has been touched, the pointer is null and equals no candidate, so the filter empties
// the list and fails.
struct ByTouch : AICondition {
    auto Criterion() const {
        return [touched = aiSystem().lastTouchUnit.Get()](const QZActor& unit) { return &unit == touched; };
    }
};

// Registers both forms of a criterion. The names are passed in because the two wrappers are
// templates over the criterion and have no name of their own that a script could use.
template <class Criterion>
void AddSearch(TriggerRegistry& registry, std::string_view filterName, std::string_view countName) {
    registry.AddAs<SearchFilter<Criterion>>({filterName});
    registry.AddAs<SearchCount<Criterion>>({countName});
}

} // namespace

void RegisterAISearchConditions(TriggerRegistry& registry) {
    AddSearch<ByActionState>(registry, "AISearchTargetActionState", "AISearchTargetActionStateOperationCount");
    AddSearch<ByDistance>(registry, "AISearchTargetConditionDistance", "AISearchTargetConditionDistanceOperationCount");
    AddSearch<ExceptMe>(registry, "AISearchTargetConditionExceptMe", "AISearchTargetConditionExceptMeOperationCount");
    AddSearch<ByBuff>(registry, "AISearchTargetConditionHasBuff", "AISearchTargetConditionHasBuffOperationCount");
    AddSearch<ByHP>(registry, "AISearchTargetConditionHP", "AISearchTargetConditionHPOperationCount");
    AddSearch<ByEventArea>(registry, "AISearchTargetConditionInsideEventArea",
                           "AISearchTargetConditionInsideEventAreaOperationCount");
    AddSearch<ByPlayable>(registry, "AISearchTargetConditionPlayable", "AISearchTargetConditionPlayableOperationCount");
    AddSearch<ByTeam>(registry, "AISearchTargetConditionTeam", "AISearchTargetConditionTeamOperationCount");
    AddSearch<ByUserFilterTable<std::int32_t>>(registry, "AISearchTargetConditionUserFilterTableInteger",
                                               "AISearchTargetConditionUserFilterTableIntegerOperationCount");
    AddSearch<ByUserFilterTable<float>>(registry, "AISearchTargetConditionUserFilterTableFloat",
                                        "AISearchTargetConditionUserFilterTableFloatOperationCount");
    AddSearch<ByUserFilterTable<engine::NullableText>>(registry, "AISearchTargetConditionUserFilterTableString",
                                                       "AISearchTargetConditionUserFilterTableStringOperationCount");
    // Registered by hand and not through AddSearch, as this criterion has only the filter form.
    registry.AddAs<SearchFilter<ByTouch>>({"AISearchTargetConditionTouch"});
}

} // namespace game
