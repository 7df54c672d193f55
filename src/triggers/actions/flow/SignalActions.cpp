// A script speaks to its own triggers, to quests, to the rest of the client and to its author.
#include "core/CustomEventManager.h"
#include "core/log/Debug.h"
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"

namespace game {

namespace {

struct TriggerAction_SendEvent : TriggerAction {
    PARAMETERS((Variable, EventID))
    bool Doing() override {
        triggerSystem().OnEvent(TriggerEventType::OnRecvEvent, {data().EventID.Int()});
        return true;
    }
};

/// The trigger goes on at once. The seconds are real ones, and the event is for whatever file the system has by then.
struct TriggerAction_DelaySendEvent : TriggerAction {
    PARAMETERS((Variable, Time), (Variable, EventID))
    bool Doing() override {
        const float seconds = data().Time.Float();
        engine::AsyncStepExecutor::Start(SendLater(triggerSystem().weak_from_this(), seconds, data().EventID.Int()));
        return true;
    }

    static engine::Routine SendLater(std::weak_ptr<TriggerSystem> receiver, float seconds, std::int32_t eventID) {
        co_await engine::WaitRealSeconds(seconds);
        if (const auto system = receiver.lock()) system->OnEvent(TriggerEventType::OnRecvEvent, {eventID});
    }
};

/// The quest -1 stands for all.
struct TriggerAction_SendEventToQuest : TriggerAction {
    PARAMETERS((Variable, QuestID), (Variable, EventID))
    bool Doing() override {
        const std::int32_t questID = data().QuestID.Int();
        const std::int32_t eventID = data().EventID.Int();
        if (questID == -1)
            QZQuestTriggerManager::OnEvent(TriggerEventType::OnRecvEvent, {eventID});
        else if (const auto quest = QZQuestTriggerManager::Instance().GetQuestTrigger(questID))
            quest->OnEvent(TriggerEventType::OnRecvEvent, {eventID});
        return true;
    }
};

struct TriggerAction_SendCustomEvent : TriggerAction {
    PARAMETERS((CustomEvent::Type, CustomEventType))
    bool Doing() override {
        CustomEventManager::Instance()->Dispatch(data().CustomEventType);
        return true;
    }
};

/// After a wait it is too late for its own event, and cuts the next one short that starts a trigger.
struct TriggerAction_StopAllOtherEvent : TriggerAction {
    bool Doing() override {
        triggerSystem().breakEvent = true;
        return true;
    }
};

struct TriggerAction_DebugLog : TriggerAction {
    PARAMETERS((Variable, Value1), (engine::LogType, LogType))
    bool Doing() override {
        const bool isKnown = data().LogType >= engine::LogType::Error && data().LogType <= engine::LogType::Exception;
        if (Debug::IsLogEnabled())
            engine::Log::Write(isKnown ? data().LogType : engine::LogType::Log, data().Value1.Text());
        return true;
    }
};

// These two are for the authoring tool; the client passes over them.

struct TriggerAction_DebugPauseGame : TriggerAction {};

struct TriggerAction_OutputDebugString : TriggerAction {
    PARAMETERS((Variable, String), (Variable, IntegerValue), (Variable, FloatValue), (Variable, BoolValue))
};

} // namespace

void RegisterSignalActions(TriggerRegistry& registry) {
    registry.Add<TriggerAction_SendEvent, TriggerAction_DelaySendEvent, TriggerAction_SendEventToQuest,
                 TriggerAction_StopAllOtherEvent, TriggerAction_DebugLog, TriggerAction_DebugPauseGame,
                 TriggerAction_OutputDebugString>();
    registry.AddAs<TriggerAction_SendCustomEvent>({"DispatchCustomEvent"});
}

} // namespace game
