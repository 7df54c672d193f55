/// The bases of the components of a deck's script: how they reach the deck, and the units that the script has chosen.
///
/// In a script of another kind each of these raises an Error, so a condition fails and an action is done.
#pragma once

#include "battle/flow/BattleDeckTF.h"
#include "triggers/ai/UnitMeasures.h"
#include "triggers/ai/autoplay/QZUserAITriggerSystem.h"
#include "triggers/engine/core/TriggerFamily.h"

namespace game {

/// One of the system's chosen units, and one of its lists, for components that differ only in these.
using ChosenUnit = Held<QZActor> QZUserAITriggerSystem::*;
using UnitList = QZActor::Actors QZUserAITriggerSystem::*;

template <class Kind>
class UserComponent : public Kind {
public:
    using Actor = QZActor::Actor;
    using Extreme = UnitMeasures::Extreme;
    using StateTypeEnum = UnitMeasures::StateTypeEnum;
    using TeamEnum = UnitMeasures::TeamEnum;

protected:
    QZUserAITriggerSystem& userSystem() const { return this->template SystemAs<QZUserAITriggerSystem>(); }
    BattleDeckTF& deck() const { return *engine::Ref<BattleDeckTF>(userSystem().battleDeckTF); }

    /// Absent also when the unit has gone back to its pool.
    Actor chosen(ChosenUnit which) const { return userSystem().*which; }
    /// Neutral is any team.
    bool IsOnSide(TeamEnum side, std::int32_t team) const {
        return UnitMeasures::IsOnSide(side, team, userSystem().currentTeam).value_or(true);
    }
};

using UserEvent = UserComponent<TriggerEvent>;
using UserCondition = UserComponent<TriggerCondition>;
using UserAction = UserComponent<TriggerAction>;

namespace AutoPlay {

inline constexpr ChosenUnit EventUnit = &QZUserAITriggerSystem::expectEventTarget;
inline constexpr ChosenUnit ActiveUnit = &QZUserAITriggerSystem::expectActiveTarget;
inline constexpr ChosenUnit BenchUnit = &QZUserAITriggerSystem::expectBenchTarget;
inline constexpr UnitList ActiveList = &QZUserAITriggerSystem::listFilterActiveUnit;
inline constexpr UnitList BenchList = &QZUserAITriggerSystem::listFilterBenchUnit;

} // namespace AutoPlay

} // namespace game
