// What only the scripts of quests and tutorials wait for. Their events of views and skills stand with those of stages.
#include "triggers/engine/core/TriggerFamily.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"

#include <algorithm>

namespace game {

namespace {

struct TriggerEvent_QuestOnStartScene : TriggerEvent {
    PARAMETERS((QZQuestTriggerSystem::SceneType, SceneType))
    bool Doing() override { return GetArgument<QZQuestTriggerSystem::SceneType>(0) == data().SceneType; }
};

struct TriggerEvent_QuestOnChargeTagCooltime : TriggerEvent {
    PARAMETERS((Variable, GaugeValue))
    bool Doing() override { return GetArgument<std::int32_t>(0) == data().GaugeValue.Int(); }
};

struct TriggerEvent_QuestOnClickMoveDirect : TriggerEvent {
    bool Doing() override {
        const auto* quest = FindSystem<QZQuestTriggerSystem>();
        return quest && GetArgument<std::int32_t>(0) == quest->questID;
    }
};

struct DeckSlotEvent : TriggerEvent {
    PARAMETERS((Variable, SlotIndex))
    bool Doing() override { return GetArgument<std::int32_t>(0) == data().SlotIndex.Int(); }
};

struct TriggerEvent_QuestOnModifyAddMyDeck : DeckSlotEvent {};
struct TriggerEvent_QuestOnModifyRemoveMyDeck : DeckSlotEvent {};

struct TriggerEvent_QuestOnModifySwapMyDeck : TriggerEvent {
    PARAMETERS((Variable, Slot1Index), (Variable, Slot2Index))
    bool Doing() override {
        return std::minmax({GetArgument<std::int32_t>(0), GetArgument<std::int32_t>(1)}) ==
               std::minmax({data().Slot1Index.Int(), data().Slot2Index.Int()});
    }
};

/// Matches every firing of its type.
struct TriggerEvent_QuestDummy : TriggerEvent {};

} // namespace

void RegisterQuestEvents(TriggerRegistry& registry) {
    registry.Add<TriggerEvent_QuestOnStartScene, TriggerEvent_QuestOnChargeTagCooltime,
                 TriggerEvent_QuestOnClickMoveDirect, TriggerEvent_QuestOnModifyAddMyDeck,
                 TriggerEvent_QuestOnModifyRemoveMyDeck, TriggerEvent_QuestOnModifySwapMyDeck>();
    registry.AddAs<TriggerEvent_QuestDummy>({"QuestOnInvalidForceTagArea", "QuestOnBeginTag", "QuestOnCancelTag",
                                             "QuestOnStartQuest", "QuestOnStartQuestWhenLogin", "QuestOnFinishQuest",
                                             "QuestDebugAddQuest", "QuestReceivedChapterList"});
    registry.AddWithoutRecord<TriggerEvent_QuestDummy>(
        {"QuestNewMedalAlarmCheck", "QuestNewMedalAlarmClose", "QuestWatchLevelupUICheck", "QuestWatchLevelupUIClose"});
}

} // namespace game
