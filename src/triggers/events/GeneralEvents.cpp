// What the scripts of stages and of the lobby wait for: their own signals, time, units and the course of a battle.
#include "battle/actors/QZActor.h"
#include "battle/pvp/RelayControlTF.h"
#include "core/CustomEvent.h"
#include "engine/base/Saturate.h"
#include "screens/lobby/QZLobbyStage.h"
#include "triggers/events/PeriodicEvent.h"

namespace game {

namespace {

// The script's own signals and time

struct TriggerEvent_OnRecvEvent : TriggerEvent {
    PARAMETERS((Variable, EventID))
    bool Doing() override { return GetArgument<std::int32_t>(0) == data().EventID.Int(); }
};

struct TriggerEvent_OnCustomTimerUpdate : TriggerEvent {
    PARAMETERS((Variable, Timer))
    bool Doing() override { return GetArgument<TriggerCustomVariable*>(0) == &*data().Timer; }
};

struct TriggerEvent_OnGameTime : PeriodicEvent {
    PARAMETERS((std::int32_t, Time))
    bool Doing() override { return IsDue(data().Time); }
};

struct TriggerEvent_OnGameTimeByCustomValue : PeriodicEvent {
    PARAMETERS((Variable, Time))
    bool Doing() override { return IsDue(data().Time.Int()); }
};

// Units

struct GroupEvent : TriggerEvent {
    PARAMETERS((Variable, GroupID))

    bool IsGroupAt(int slot) const { return GetArgument<std::int32_t>(slot) == data().GroupID.Int(); }
    /// Negative groups are the game's own: the bench and the summons.
    bool IsScriptGroupAt(int slot) const { return GetArgument<std::int32_t>(slot) >= 0 && IsGroupAt(slot); }
    bool IsMemberAt(int slot) const {
        const engine::Ref<QZActor> unit = QZActor::Search(GetArgument<unique::id>(slot));
        return unit && unit->triggerUnitGroupID == data().GroupID.Int();
    }
};

struct TriggerEvent_OnUnitCreate : GroupEvent {
    bool Doing() override { return IsScriptGroupAt(0); }
};

struct TriggerEvent_OnUnitDead : GroupEvent {
    bool Doing() override { return IsScriptGroupAt(1); }
};

struct TriggerEvent_OnUnitRevive : GroupEvent {
    bool Doing() override { return IsScriptGroupAt(1); }
};

struct TriggerEvent_OnHitUnit : GroupEvent {
    bool Doing() override { return IsGroupAt(0); }
};

struct TriggerEvent_OnTransActor : GroupEvent {
    bool Doing() override { return IsGroupAt(0); }
};

struct TriggerEvent_OnUnitTouch : GroupEvent {
    bool Doing() override { return IsMemberAt(0); }
};

struct TriggerEvent_OnPlayerTagPre : GroupEvent {
    bool Doing() override { return IsMemberAt(0); }
};

/// The incoming unit has the group of the one that it replaces by now.
struct TriggerEvent_OnPlayerTag : GroupEvent {
    bool Doing() override { return IsMemberAt(1); }
};

struct TriggerEvent_OnDragTargetChange : GroupEvent {
    MORE_PARAMETERS(GroupEvent, (bool, CheckType))
    bool Doing() override { return GetArgument<bool>(0) == data().CheckType && IsGroupAt(1); }
};

struct GroupSkillEvent : GroupEvent {
    MORE_PARAMETERS(GroupEvent, (TableEnum::SkillType, SkillType), (Variable, Index))
    bool Doing() override {
        return IsGroupAt(0) && GetArgument<TableEnum::SkillType>(1) == data().SkillType &&
               GetArgument<std::int32_t>(2) == data().Index.Int();
    }
};

struct TriggerEvent_OnUseSkillByGroupID : GroupSkillEvent {};
struct TriggerEvent_OnFinishSkillByGroupID : GroupSkillEvent {};
struct TriggerEvent_QuestOnChargeSkillCooltime : GroupSkillEvent {};

struct TriggerEvent_OnAddAbility : GroupEvent {
    MORE_PARAMETERS(GroupEvent, (TableEnum::AbilityID, AbilityType))
    bool Doing() override {
        return Arguments().Count() > 0 && IsGroupAt(0) && GetArgument<TableEnum::AbilityID>(1) == data().AbilityType;
    }
};

struct TriggerEvent_OnAddAbilityByBuffType : GroupEvent {
    MORE_PARAMETERS(GroupEvent, (TableEnum::BuffType, BuffType))
    bool Doing() override {
        return Arguments().Count() > 0 && IsGroupAt(0) && GetArgument<TableEnum::BuffType>(1) == data().BuffType;
    }
};

// The battle and the rest of the game

struct TriggerEvent_OnCompleteBattle : TriggerEvent {
    PARAMETERS((BattleResultType, CompleteType))
    bool Doing() override { return GetArgument<BattleResultType>(0) == data().CompleteType; }
};

struct TriggerEvent_OnDisconnectRelayServer : TriggerEvent {
    PARAMETERS((RelayControlTF::SessionState, SessionState))
    bool Doing() override { return GetArgument<RelayControlTF::SessionState>(0) == data().SessionState; }
};

struct TriggerEvent_OnCompleteCutscene : TriggerEvent {
    PARAMETERS((SceneObject, ObjectName), (std::string, ObjectName_origFileName))
    bool Doing() override { return GetArgument<engine::Ref<engine::GameObject>>(0) == data().ObjectName; }
};

struct TriggerEvent_OnTouchObject : TriggerEvent {
    PARAMETERS((SceneObject, ObjectName), (std::string, ObjectName_origFileName), (std::string, ChildName))
    bool Doing() override {
        const auto clicked = GetArgument<engine::Ref<engine::GameObject>>(0);
        return clicked && clicked->Name() == data().ChildName;
    }
};

struct TriggerEvent_OnCustomEvent : TriggerEvent {
    PARAMETERS((CustomEvent::Type, CustomEventType))
    bool Doing() override { return GetArgument<CustomEvent::Type>(0) == data().CustomEventType; }
};

struct TriggerEvent_OnUpdateQuest : TriggerEvent {
    PARAMETERS((TableEnum::goalCompleteType, GoalCompleteType), (Variable, Value), (OperatorType, Operator))
    bool Doing() override {
        if (GetArgument<TableEnum::goalCompleteType>(0) != data().GoalCompleteType) return false;
        const auto goal = GetArgument<std::int32_t>(2);
        const std::int32_t progress = std::min(GetArgument<std::int32_t>(1), goal);
        const float percent = goal == 0 ? 0.0f : static_cast<float>(progress) / static_cast<float>(goal) * 100.0f;
        return OperatorCompareTo(data().Operator, engine::ToInt32(percent), data().Value.Int());
    }
};

struct TriggerEvent_OnLobbyDecoSelectType : TriggerEvent {
    PARAMETERS((TableEnum::decoType, decoType))
    bool Doing() override {
        const engine::Ref<QZStage> stage = QZStage::currentStage();
        return stage && stage->As<QZLobbyStage>() && GetArgument<TableEnum::decoType>(0) == data().decoType;
    }
};

/// Matches every firing of its type.
struct TriggerEvent_Dummy : TriggerEvent {};

} // namespace

void RegisterGeneralEvents(TriggerRegistry& registry) {
    registry.Add<TriggerEvent_OnRecvEvent, TriggerEvent_OnCustomTimerUpdate, TriggerEvent_OnGameTime,
                 TriggerEvent_OnGameTimeByCustomValue, TriggerEvent_OnUnitCreate, TriggerEvent_OnUnitDead,
                 TriggerEvent_OnUnitRevive, TriggerEvent_OnHitUnit, TriggerEvent_OnTransActor, TriggerEvent_OnUnitTouch,
                 TriggerEvent_OnPlayerTagPre, TriggerEvent_OnPlayerTag, TriggerEvent_OnDragTargetChange,
                 TriggerEvent_OnUseSkillByGroupID, TriggerEvent_OnFinishSkillByGroupID,
                 TriggerEvent_QuestOnChargeSkillCooltime, TriggerEvent_OnAddAbility,
                 TriggerEvent_OnAddAbilityByBuffType, TriggerEvent_OnCompleteBattle,
                 TriggerEvent_OnDisconnectRelayServer, TriggerEvent_OnCompleteCutscene, TriggerEvent_OnTouchObject,
                 TriggerEvent_OnCustomEvent, TriggerEvent_OnUpdateQuest, TriggerEvent_OnLobbyDecoSelectType>();
    registry.AddAs<TriggerEvent_Dummy>({"OnDestroyTrigger",
                                        "OnDebugSkip",
                                        "OnChangeBattlePhase",
                                        "OnScreenTouch",
                                        "OnScreenTouchAll",
                                        "OnInterruptARSession",
                                        "OnInterruptEndARSession",
                                        "OnPlayARSession",
                                        "OnPauseARSession",
                                        "OnReadyARSession",
                                        "OnRetryARRecognize",
                                        "OnGameStart",
                                        "OnGameInitialize",
                                        "OnPauseGiveup",
                                        "OnCompleteLoadScene",
                                        "LobbyOnRefreshLobbyDeck",
                                        "LobbyOnVisitFriendLobby",
                                        "LobbyOnExitFriendLobby",
                                        "OnCompleteDisposeLobbyDeckUnitAsyncAll",
                                        "OnRefreshAsyncMatchList"});
    registry.AddWithoutRecord<TriggerEvent_Dummy>({"OnGameFinishTime", "LobbyOnRefreshDeco", "TestEvent"});
}

} // namespace game
