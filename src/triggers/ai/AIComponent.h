/// The bases of the components of unit scripts: how they reach their unit and its target.
///
/// In a script of another kind each of these raises an Error, so a condition fails and an action is done.
#pragma once

#include "battle/actors/control/MAAIController.h"
#include "battle/actors/control/MAMods.h"
#include "triggers/ai/QZAITriggerSystem.h"
#include "triggers/ai/UnitMeasures.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

template <class Kind>
class AIComponent : public Kind {
public:
    using Actor = QZActor::Actor;
    using Extreme = UnitMeasures::Extreme;
    using SkillType = TableEnum::SkillType;
    using StateTypeEnum = UnitMeasures::StateTypeEnum;
    using TeamEnum = UnitMeasures::TeamEnum;
    enum class ObjectTypeEnum : std::int32_t { Me, Target };

protected:
    QZAITriggerSystem& aiSystem() const { return this->template SystemAs<QZAITriggerSystem>(); }
    MAAIController& controller() const { return *aiSystem().aiBase; }
    /// The unit that the script thinks for.
    const Actor& me() const { return controller().actorBase(); }
    Actor target() const { return controller().targetActor(); }
    /// Any other number than Me means the target.
    Actor subject(ObjectTypeEnum objectType) const { return objectType == ObjectTypeEnum::Me ? me() : target(); }
    /// What the search conditions have left of the units that a detect action may choose.
    QZActor::Actors& candidates() const { return controller().listSearchTarget; }

    /// Null for a unit with another mode, or with none.
    MAModInfiltration* infiltration() const {
        const engine::Ref<MAModBase> mode = me() ? me()->modBase() : nullptr;
        return mode ? mode->As<MAModInfiltration>() : nullptr;
    }
};

using AIEvent = AIComponent<TriggerEvent>;
using AICondition = AIComponent<TriggerCondition>;
using AIAction = AIComponent<TriggerAction>;

} // namespace game
