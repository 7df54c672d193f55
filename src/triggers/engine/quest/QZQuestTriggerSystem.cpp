#include "triggers/engine/quest/QZQuestTriggerSystem.h"

#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/stage/SystemTwins.h"

namespace game {

void QZQuestTriggerSystem::Free() {
    onClickButtonSystem.Finalization();
    TriggerSystem::Free();
}

bool QZQuestTriggerSystem::Update() {
    const CallScope call(*this);
    if (!TriggerSystem::Update()) return false;
    OnEvent(EventType::OnGameTime);
    OnEvent(EventType::OnGameTimeByCustomValue);
    return true;
}

void QZQuestTriggerSystem::CreateDefaultEvent() {
    for (const char* event :
         {"OnUnitCreateSystem", "OnUnitDeadSystem", "OnPlayerTagSystem", "OnUnitReviveSystem", "OnOpenCloseUISystem"})
        AddBuiltInTrigger(event);
}

void QZQuestTriggerSystem::DoEnterAction(TriggerObject&) {
    wasItTriggerOnce = true;
}

// All quests book a unit before the first of them hears of it. Clicks are each quest's own.
void QZQuestTriggerSystem::OnPreEvent(EventType eventType, TriggerArguments& arguments) {
    if (eventType == EventType::QuestOnCancelTag) return;
    const std::optional<EventType> twin = TakeSystemTwin(eventType, arguments);
    if (!twin) return;
    const CompanionScope companion(*this);
    if (twin == EventType::OnOpenCloseUISystem)
        OnEvent(*twin, arguments);
    else
        QZQuestTriggerManager::OnEvent(*twin, arguments);
}

} // namespace game
