// The actions that steer a unit's scripts themselves. One that pauses its own script or ends its unit doesn't cut its
// trigger short: the actions after it still run in that pass.

#include "triggers/ai/AIComponent.h"

namespace game {
namespace {

/// Waits until the action that plays, or that was just queued, has been replaced.
struct TriggerAction_AIDelayByCurrentAction : AIAction {
    static constexpr int NoAction = -1;
    int reserveActionIndex = NoAction;

    bool Doing() override {
        const int actionIndex = me()->GetCurrentActionIndex();
        if (reserveActionIndex == NoAction) {
            reserveActionIndex = actionIndex;
            return false;
        }
        if (actionIndex == reserveActionIndex) return false;
        reserveActionIndex = NoAction;
        return true;
    }
};

/// The next update ticks.
struct TriggerAction_AIResetInterval : AIAction {
    bool Doing() override {
        aiSystem().lastUpdateTime -= TriggerSystem::updateInterval;
        return true;
    }
};

struct TriggerAction_AIOnOffBaseAI : AIAction {
    PARAMETERS((bool, OnOff))
    bool Doing() override {
        controller().triggerSystem()->isActive = data().OnOff;
        return true;
    }
};

/// Switches the script that it stands in, whichever of the two that is.
struct TriggerAction_AIOnOffModeAI : AIAction {
    PARAMETERS((bool, OnOff))
    bool Doing() override {
        if (me() && me()->aiBase()) aiSystem().isActive = data().OnOff;
        return true;
    }
};

struct TriggerAction_AIChangeAlertMode : AIAction {
    PARAMETERS((MAModInfiltration::AlertState, State))
    bool Doing() override {
        if (MAModInfiltration* mode = infiltration()) mode->ChangeAlertState(data().State);
        return true;
    }
};

struct TriggerAction_AIDestroyImmediate : AIAction {
    bool Doing() override {
        if (me()) aiSystem().reserveDestroy = true;
        return true;
    }
};

} // namespace

void RegisterAIFlowActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_AIDelayByCurrentAction, TriggerAction_AIResetInterval, TriggerAction_AIOnOffBaseAI,
                 TriggerAction_AIOnOffModeAI, TriggerAction_AIChangeAlertMode, TriggerAction_AIDestroyImmediate>();
}

} // namespace game
