// How a unit chooses and drops its target. A detect action chooses among the candidates that the search conditions of
// its trigger have left, and drops the target when it finds nobody.

#include "battle/abilities/MAAbilityState.h"
#include "triggers/ai/AIComponent.h"

namespace game {
namespace {

/// `DistType` 0 is the nearest, 1 the farthest.
struct TriggerAction_AIDetectTargetByDistance : AIAction {
    PARAMETERS((Extreme, DistType))
    bool Doing() override {
        // Distances are measured from the unit itself. The result goes to SetTargetActor
        // unchecked, since null is what drops the target.
        controller().SetTargetActor(UnitMeasures::ChooseByDistance(candidates(), *me(), data().DistType));
        return true;
    }
};

// Compares one stat of the candidates. With values of 300, 120 and 500, the Operation Lowest takes
// the unit with 120.
struct TriggerAction_AIDetectTargetByState : AIAction {
    PARAMETERS((StateTypeEnum, StateType), (Extreme, Operation))
    bool Doing() override {
        controller().SetTargetActor(UnitMeasures::ChooseByStat(candidates(), data().StateType, data().Operation));
        return true;
    }
};

struct TriggerAction_AIDetectTargetByBuffCount : AIAction {
    PARAMETERS((TableEnum::BuffType, BuffType), (Extreme, Operation))
    bool Doing() override {
        // Captures this because the buff type is a parameter of the action; Choose calls it with a
        // candidate.
        const auto buffCount = [this](const QZActor& unit) {
            return unit.stateBase()->abilityStateBase->GetBuffCountByType(data().BuffType);
        };
        // The value that the counts are compared against at first, so it depends on the operation:
        // for Lowest it lies at the high end of int.
        const int worst = UnitMeasures::WorstFor<int>(data().Operation);
        controller().SetTargetActor(UnitMeasures::Choose(candidates(), data().Operation, worst, buffCount));
        return true;
    }
};

struct TriggerAction_AIDetectTargetByRandom : AIAction {
    bool Doing() override {
        const Actor chosen = UnitMeasures::ChooseAtRandom(candidates());
        // Draws only once. If the drawn unit isn't in play, the target is dropped and no other
        // candidate is tried.
        controller().SetTargetActor(IsInPlay(chosen) ? chosen : nullptr);
        return true;
    }
};

struct TriggerAction_AIClearDetectTarget : AIAction {
    bool Doing() override {
        controller().SetTargetActor(nullptr);
        return true;
    }
};

// Drops nothing yet: it notes the index of the current action in the controller and is done, so
// the target stays for now. Running it again during a later action replaces the noted index.
struct TriggerAction_AIClearDetectTargetWhenChangeAction : AIAction {
    bool Doing() override {
        controller().maintenanceActionByClearTarget = me()->GetCurrentActionIndex();
        return true;
    }
};

} // namespace

void RegisterAITargetActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_AIDetectTargetByDistance, TriggerAction_AIDetectTargetByState,
                 TriggerAction_AIDetectTargetByBuffCount, TriggerAction_AIDetectTargetByRandom,
                 TriggerAction_AIClearDetectTarget, TriggerAction_AIClearDetectTargetWhenChangeAction>();
}

} // namespace game
