/// What the effects of stages and those of units' minds share.
#pragma once

#include "triggers/engine/core/TriggerFamily.h"

namespace game {

/// An action about the effects of one template.
struct EffectAction : TriggerAction {
    PARAMETERS((SceneObject, ObjectName), (std::string, ObjectName_origFileName))
};

/// Ends what the system's actions have made of the template.
struct TriggerAction_DestroyEffect : EffectAction {
    bool Doing() override;
};

/// Where on a unit an effect goes, and how large.
struct EffectOnUnit {
    static constexpr int MaintenanceSlot = 10000; ///< Beyond the signals of any action.

    float scale = 1.0f;
    bool attachChild = false;
    std::string_view attachBoneName; ///< Empty is the unit itself.

    std::string_view ParentBone() const {
        if (!attachChild) return {};
        return attachBoneName.empty() ? "parent" : attachBoneName;
    }
    /// What hangs on the unit outlives its actions, but not the unit.
    std::string_view MaintenanceAction() const { return attachChild ? "AllActions" : ""; }
};

/// 1 for a scale that the file doesn't give.
float FactorOf(const VariableParameter& scale);

bool IsStageTimeStopped();
/// Lets its particles run on while time stands still, or not: one from a pool may bring that along from its last use.
void PlayInRealTime(engine::GameObject& effect, bool isRealTime);

} // namespace game
