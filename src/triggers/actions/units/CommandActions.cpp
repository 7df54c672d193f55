// A script commands the units of a group: to move, to act, to die and to rise, and to change their group.
#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/control/MAAIController.h"
#include "battle/actors/control/MAMovementBase.h"
#include "battle/actors/stats/MAState.h"
#include "battle/projectiles/QZProjectile.h"
#include "triggers/actions/units/UnitActions.h"
#include "triggers/engine/stage/QZStageTriggerSystem.h"
#include "ui/framework/ViewFunctions.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {

namespace {

// Moving

struct GroupToArea : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Area, AreaName))

    void Warp(QZActor& unit) const {
        unit.CmdWarp(data().AreaName->position);
        unit.CmdLook(data().AreaName->direction, Immediate::No);
    }
};

struct TriggerAction_MoveUnitToEventArea : GroupToArea {
    enum class GenRangeTypeEnum : std::int32_t { Center, Random };
    enum class MoveTypeEnum : std::int32_t { Walk, Run };
    MORE_PARAMETERS(GroupToArea, (GenRangeTypeEnum, GenRangeType), (MoveTypeEnum, MoveType))

    /// Where a unit runs along, or stands.
    struct Way {
        engine::Vector3 from;
        engine::Vector3 to;
        float radius = 0.0f;

        float DistanceTo(const engine::Vector3& point) const {
            const engine::Vector3 whole = Level(to - from);
            const engine::Vector3 toPoint = Level(point - from);
            const float share = Dot(toPoint, whole) / std::max(LengthSquared(whole), 0.0001f);
            return Length(toPoint - whole * std::clamp(share, 0.0f, 1.0f));
        }
        /// Negative if one of them ends in the other's way.
        float RoomBeside(const Way& other) const {
            return std::min(DistanceTo(other.to), other.DistanceTo(to)) - radius - other.radius;
        }
    };

    bool Doing() override {
        if (!data().AreaName) return true;
        const TriggerEventArea& area = *data().AreaName;
        const bool isRandom = data().GenRangeType == GenRangeTypeEnum::Random;
        std::vector<Way> others = isRandom ? PlacesOfOthers() : std::vector<Way>();
        return ForLiving([&](QZActor& unit) {
            const engine::Vector3 to = isRandom ? DrawPlace(area, unit, others) : area.position;
            unit.CmdMove(data().MoveType == MoveTypeEnum::Run ? "Run" : "Walk", {to.x, 0.0f, to.z}, area.direction);
        });
    }

    std::vector<Way> PlacesOfOthers() const {
        std::vector<Way> places;
        ForAllUnits([&, groupID = data().GroupID.Int()](const QZActor& unit) {
            const engine::Vector3 position = unit.Owner().Position();
            if (unit.triggerUnitGroupID != groupID && unit.IsActiveAndEnabled() && !unit.IsDie())
                places.push_back({position, position, unit.stateBase()->unitSize()});
        });
        return places;
    }

    /// A place is drawn again if it lies in another unit's way, or that one's in this unit's: the heavier would push
    /// the lighter along, or keep it off for ever. Where there is no room for all, the place with the most room is as
    /// good as any.
    static engine::Vector3 DrawPlace(const TriggerEventArea& area, const QZActor& unit, std::vector<Way>& others) {
        constexpr int MostDraws = 200;
        Way best;
        float mostRoom = std::numeric_limits<float>::lowest();
        for (int draw = 0; draw < MostDraws && mostRoom < 0.0f; ++draw) {
            const Way way{unit.Owner().Position(), area.GetRandomPosition(TriggerEventArea::IgnoreYAxis::No),
                          unit.stateBase()->unitSize()};
            float room = std::numeric_limits<float>::max();
            for (const Way& other : others)
                room = std::min(room, way.RoomBeside(other));
            if (room <= mostRoom) continue;
            mostRoom = room;
            best = way;
        }
        others.push_back(best);
        return best.to;
    }
};

struct TriggerAction_WarpUnitToEventArea : GroupToArea {
    bool Doing() override {
        return !data().AreaName || ForLiving([&](QZActor& unit) { Warp(unit); });
    }
};

struct TriggerAction_WarpDieUnitToEventArea : GroupToArea {
    bool Doing() override {
        return !data().AreaName || ForDead([&](QZActor& unit) { Warp(unit); });
    }
};

/// At once, and on this side only. 0 degrees is the world's forward axis.
struct TriggerAction_RotateActorByAngle : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (float, Angle))
    bool Doing() override {
        const float angle = engine::Radians(data().Angle);
        const engine::Vector2 direction{std::sin(angle), std::cos(angle)};
        return ForLiving([&](QZActor& unit) { unit.movementBase()->LookDir(direction, Immediate::Yes); });
    }
};

struct TriggerAction_ReadyBattleRun : UnitGroupAction {
    bool Doing() override {
        return ForLiving([](QZActor& unit) { unit.readyBattleRun = true; });
    }
};

// Acting

struct TriggerAction_PlayActionByGroupID : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, ActionName))
    bool Doing() override {
        const std::string action = data().ActionName.Text();
        return ForLiving([&](QZActor& unit) {
            if (unit.IsState(ActionState::Move))
                unit.CmdStop(action);
            else
                unit.CmdAction(action);
        });
    }
};

struct TriggerAction_PlayMixedActionByGroupID : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, ActionName), (bool, ForceUpdate))
    bool Doing() override {
        return ForMembers([&](QZActor& unit) {
            unit.SetMixedActionQueue(data().ActionName.Text(), QZActor::SameAction::Ignore);
            if (data().ForceUpdate) unit.actionBase()->ForceUpdate();
        });
    }
};

/// Waits until every living member is in one of the states, or in none of them.
struct TriggerAction_DelayByCurrentActionState : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (ActionState, State), (bool, Bool))
    bool Doing() override {
        bool areAllThere = true;
        ForLiving([&](QZActor& unit) { areAllThere &= unit.IsState(data().State) == data().Bool; });
        return areAllThere;
    }
};

struct TriggerAction_RevertActorTintColor : UnitGroupAction {
    bool Doing() override {
        return ForLiving([](QZActor& unit) { unit.RevertTintColor(); });
    }
};

struct TriggerAction_ShowUnitGaugeHUD : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (std::string, UIViewObject_origFileName))
    bool Doing() override {
        const ViewTable::Item* item = SundriesFunc::GetViewTable(data().UIViewObject_origFileName);
        if (!item || !data().GroupID) return true;
        return ForLiving([&](QZActor& unit) { unit.CreateBattleUnitGaugeHUD(item->name()); });
    }
};

// The units' minds

struct TriggerAction_SendEventToAI : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, EventID))
    bool Doing() override {
        const std::int32_t eventID = data().EventID.Int();
        return ForLiving([&](QZActor& unit) { unit.OnAIEvent(TriggerEventType::OnRecvEvent, {eventID}); });
    }
};

/// Hands an area of the stage to the units' own scripts, under a number.
struct TriggerAction_SetUnitEventArea : GroupToArea {
    MORE_PARAMETERS(GroupToArea, (std::int32_t, ArrayIndex))
    bool Doing() override {
        return ForMembers(
            [&](QZActor& unit) { unit.aiBase()->SetStageEventArea(data().ArrayIndex, data().AreaName.target); });
    }
};

// Dying and rising

/// Without `CheckRevive` the other team's units die for good, and their corpses are cleared away.
struct TriggerAction_KillUnitByGroupID : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (bool, CheckRevive))

    bool Doing() override {
        const auto kill = [&](QZActor& unit) {
            if (unit.usingType() == UsingType::Battle)
                KillInBattle(unit);
            else if (unit.usingType() == UsingType::Lobby || unit.usingType() == UsingType::FriendLobby)
                unit.CmdDie("", {.immediate = true, .checkDieSkill = false});
        };
        return ForMembers(kill, data().CheckRevive ? SearchHistory::No : SearchHistory::Yes);
    }

    void KillInBattle(QZActor& unit) const {
        const bool isForGood = !unit.IsLocalActor() && !data().CheckRevive;
        if (isForGood) unit.stateBase()->revivable = false;
        if (!unit.IsDie())
            unit.CmdDie("", {.checkDieSkill = false, .unconditional = true});
        else if (isForGood && unit.GetCurrentAction() == "Die_Loop")
            SundriesFunc::Destroy(&unit.Owner(), 0.0f, UsePool::Yes);
    }
};

struct TriggerAction_AllKillSummonUnit : TriggerAction {
    bool Doing() override {
        ForAllUnits([](QZActor& unit) {
            const bool isSummon = unit.usingType() == UsingType::Battle && unit.isSummonActor;
            if (isSummon && unit.IsActiveAndEnabled() && !unit.IsDie()) unit.CmdDie("");
        });
        return true;
    }
};

struct TriggerAction_AllKillProjectile : TriggerAction {
    bool Doing() override {
        QZProjectile::Flush(true);
        return true;
    }
};

struct TriggerAction_ReviveAllUnitDead : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (std::int32_t, Hp), (std::int32_t, SkillCoolTime))
    bool Doing() override {
        return ForDead([&](QZActor& unit) { unit.CmdRevive(Percent(data().Hp), Percent(data().SkillCoolTime)); });
    }
};

// Groups

/// Moves the members in the stage's record; the units themselves keep their number. It waits for its group to exist,
/// and never ends for equal groups or outside a stage's script.
struct TriggerAction_ChangeUnitGroupID : UnitGroupAction {
    MORE_PARAMETERS(UnitGroupAction, (Variable, ChangeGroupID))
    bool Doing() override {
        auto* stage = FindSystem<QZStageTriggerSystem>();
        if (!stage) return false;
        const std::int32_t from = data().GroupID.Int();
        const std::int32_t to = data().ChangeGroupID.Int();
        const auto members = stage->GetUnitListByGroupID(from);
        if (from == to || !members) return false;

        UnitIdSet& newGroup = stage->dicCreateUnitGroupInfo[to];
        for (const unique::id& id : *members) {
            newGroup.Add(id);
            stage->ReserveUnitGroup(id, from);
        }
        stage->dicCreateUnitGroupInfo[from].Clear();
        return true;
    }
};

/// Puts those members that were moved into the group back where they came from. It waits for its group to exist.
struct TriggerAction_RevertReservedUnitGroupID : UnitGroupAction {
    bool Doing() override {
        auto* stage = FindSystem<QZStageTriggerSystem>();
        if (!stage) return true;
        const std::int32_t groupID = data().GroupID.Int();
        const auto members = stage->GetUnitListByGroupID(groupID);
        if (!members) return false;

        using Reservation = QZStageTriggerSystem::ReservedUnitGroup;
        std::vector<Reservation>& reservations = stage->listReservedUnitGroupInfo;
        for (const unique::id& id : *members) {
            const auto reserved = std::ranges::find(reservations, id, &Reservation::uniqueID);
            const engine::Ref<QZActor> unit = QZActor::Search(id);
            if (reserved == reservations.end() || !unit || unit->IsDie()) continue;
            unit->triggerUnitGroupID = reserved->unitGroupID;
            stage->dicCreateUnitGroupInfo[reserved->unitGroupID].Add(id);
        }
        UnitIdSet& group = stage->dicCreateUnitGroupInfo[groupID];
        std::erase_if(reservations, [&](const Reservation& reserved) {
            // A unit that was moved into the group that it was in already has nowhere else to be.
            return reserved.unitGroupID == groupID ? group.Contains(reserved.uniqueID)
                                                   : group.Remove(reserved.uniqueID);
        });
        return true;
    }
};

} // namespace

void RegisterCommandActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_MoveUnitToEventArea, TriggerAction_WarpUnitToEventArea,
                 TriggerAction_WarpDieUnitToEventArea, TriggerAction_RotateActorByAngle, TriggerAction_ReadyBattleRun,
                 TriggerAction_PlayActionByGroupID, TriggerAction_PlayMixedActionByGroupID,
                 TriggerAction_DelayByCurrentActionState, TriggerAction_RevertActorTintColor,
                 TriggerAction_SendEventToAI, TriggerAction_SetUnitEventArea, TriggerAction_KillUnitByGroupID,
                 TriggerAction_AllKillSummonUnit, TriggerAction_AllKillProjectile, TriggerAction_ReviveAllUnitDead,
                 TriggerAction_ChangeUnitGroupID, TriggerAction_RevertReservedUnitGroupID>();
    registry.AddAs<TriggerAction_ShowUnitGaugeHUD>({"CreateUnitGaugeHUD"});
}

} // namespace game
