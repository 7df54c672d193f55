/// Changes of HP and shield by a percentage, for the scripts of stages and of units. `Action` finds the units.
#pragma once

#include "battle/actors/stats/MAState.h"
#include "triggers/actions/units/UnitActions.h"

namespace game {

/// By a percentage of the most that a unit can have or, with `Relative`, of what it has.
template <class Action>
struct ChangeByRatio : Action {
    MORE_PARAMETERS(Action, (bool, Relative), (VariableParameter, Value), (bool, Add))

    float Ratio() const { return data().Add ? Percent(data().Value.Int()) : -Percent(data().Value.Int()); }
    QZActor::RatioOf Measure() const { return data().Relative ? QZActor::RatioOf::Current : QZActor::RatioOf::Maximum; }
};

template <class Action>
struct ChangeHPByRatio : ChangeByRatio<Action> {
    MORE_PARAMETERS(ChangeByRatio<Action>, (bool, ShowHide))

    void Change(QZActor& unit) const {
        const auto number = data().ShowHide ? QZActor::ShowNumber::Yes : QZActor::ShowNumber::No;
        unit.ForceUpdateHPByRatio(this->Ratio(), this->Measure(), number);
    }
};

template <class Action>
struct ChangeShieldByRatio : ChangeByRatio<Action> {
    void Change(QZActor& unit) const {
        if (unit.stateBase()->status.maxShieldPoint > 0.0f)
            unit.ForceUpdateShieldByRatio(this->Ratio(), this->Measure());
    }
};

} // namespace game
