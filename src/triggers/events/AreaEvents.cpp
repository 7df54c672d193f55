// Units enter, leave and stay in event areas.
#include "battle/actors/QZActor.h"
#include "battle/actors/stats/MAState.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"

#include <algorithm>

namespace game {

namespace {

/// Has its area watched, from its loading to the end of its trigger.
struct AreaEvent : TriggerEvent {
    PARAMETERS((Area, AreaName))

    virtual const VariableParameter& WatchedGroup() const = 0;

    bool OnLoad(const TriggerParameters& parameters) override {
        if (data().AreaName && WatchedGroup())
            triggerSystem().RegisterOnEventByEventArea(data().AreaName->keyName, WatchedGroup().Int());
        return true;
    }
    void Finish() override {
        if (data().AreaName && WatchedGroup())
            triggerSystem().UnregisterOnEventByEventArea(data().AreaName->keyName, WatchedGroup().Int());
    }

    bool IsOfItsArea() const { return data().AreaName && GetArgument<std::string>(0) == data().AreaName->keyName; }

    QZActor::Actors LivingUnitsInside() const {
        QZActor::Actors units;
        const auto& kept = triggerSystem().dicKeepEventArea;
        const auto inside = data().AreaName ? kept.find(data().AreaName->keyName) : kept.end();
        if (inside == kept.end()) return units;
        for (const unique::id& id : inside->second)
            if (const auto unit = QZActor::Search(id); unit && !unit->IsDie()) units.push_back(unit);
        return units;
    }
};

struct GroupAreaEvent : AreaEvent {
    MORE_PARAMETERS(AreaEvent, (Variable, GroupID))
    const VariableParameter& WatchedGroup() const override { return data().GroupID; }
    bool Doing() override { return IsOfItsArea() && GetArgument<std::int32_t>(1) == data().GroupID.Int(); }
};

struct TriggerEvent_OnInsideEventArea : GroupAreaEvent {};
struct TriggerEvent_OnOutsideEventArea : GroupAreaEvent {};

struct TriggerEvent_OnKeepInsideEventArea : GroupAreaEvent {
    bool Doing() override {
        return data().GroupID && std::ranges::any_of(LivingUnitsInside(), [&](const auto& unit) {
                   return unit->triggerUnitGroupID == data().GroupID.Int();
               });
    }
};

/// Matches by moving a unit of one side into the group `ChangeID`.
struct OnInOutEventAreaByTeamBase : AreaEvent {
    enum class TeamEnum : std::int32_t { Alience, Enemy };
    MORE_PARAMETERS(AreaEvent, (TeamEnum, Team), (Variable, TargetID), (Variable, Condition), (Variable, ChangeID))

    const VariableParameter& WatchedGroup() const override { return data().TargetID; }

    bool Doing() override {
        if (!data().Condition.Bool() || !IsOfItsArea() || !IsTarget(GetArgument<std::int32_t>(1))) return false;
        const engine::Ref<QZActor> unit = QZActor::Search(GetArgument<unique::id>(2));
        return unit && IsOfItsSide(*unit) && ChangeTriggerGroupID(*unit, data().ChangeID.Int());
    }

    bool IsTarget(std::int32_t group) const {
        const std::int32_t target = data().TargetID.Int();
        return target == -1 || target == group;
    }

    bool IsOfItsSide(const QZActor& unit) const {
        const bool isLocal = unit.stateBase()->team == QZActor::localPlayerTeam;
        return isLocal ? data().Team != TeamEnum::Enemy : data().Team != TeamEnum::Alience;
    }

    bool ChangeTriggerGroupID(QZActor& unit, std::int32_t changeUnitGroupID) const {
        auto* stage = FindSystem<QZStageTriggerSystem>();
        if (!stage) return false;
        const auto members = stage->dicCreateUnitGroupInfo.find(unit.triggerUnitGroupID);
        if (members == stage->dicCreateUnitGroupInfo.end()) return false;

        members->second.Remove(unit.uniqueID());
        stage->ReserveUnitGroup(unit.uniqueID(), unit.triggerUnitGroupID);
        unit.triggerUnitGroupID = changeUnitGroupID;
        stage->dicCreateUnitGroupInfo[changeUnitGroupID].Add(unit.uniqueID());
        return true;
    }
};

struct TriggerEvent_OnInsideEventAreaByTeam : OnInOutEventAreaByTeamBase {};
struct TriggerEvent_OnOutsideEventAreaByTeam : OnInOutEventAreaByTeamBase {};

struct TriggerEvent_OnKeepInsideEventAreaByTeam : OnInOutEventAreaByTeamBase {
    bool Doing() override {
        if (!data().Condition.Bool() || !data().TargetID) return false;
        bool matches = false;
        for (const engine::Ref<QZActor>& unit : LivingUnitsInside()) {
            if (!IsTarget(unit->triggerUnitGroupID)) continue;
            const std::int32_t changeID = data().ChangeID.Int();
            if (unit->triggerUnitGroupID == changeID || (IsOfItsSide(*unit) && ChangeTriggerGroupID(*unit, changeID)))
                matches = true;
        }
        return matches;
    }
};

} // namespace

void RegisterAreaEvents(TriggerRegistry& registry) {
    registry.Add<TriggerEvent_OnInsideEventArea, TriggerEvent_OnOutsideEventArea, TriggerEvent_OnKeepInsideEventArea,
                 TriggerEvent_OnInsideEventAreaByTeam, TriggerEvent_OnOutsideEventAreaByTeam,
                 TriggerEvent_OnKeepInsideEventAreaByTeam>();
}

} // namespace game
