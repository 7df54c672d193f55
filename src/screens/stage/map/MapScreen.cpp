/*
 * Gives map views a title, a back key that can be held off, and the destination of the playing
 * main quest.
 */
#include "screens/stage/map/MapScreen.h"

#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/framework/widgets/TopTitle.h"

namespace game {

CLASS_TABLE(MapScreen, FIELD(hiding))

bool MapScreen::SetTitle(const std::string& key) {
    // Inactive objects are searched too, so the title can be set before it is visible.
    const auto title = Owner().GetComponentInChildren<TopTitle>(engine::Search::WithInactive);
    return title && title->SetTitleByTableID(key);
}

void MapScreen::OnBackPressed(bool pressed) {
    if (!hiding) Base::OnBackPressed(pressed);
}

std::optional<QuestData::MoveDirect> MapScreen::MainQuestTarget() {
    const QuestRef quest = Holder<QuestTF>().GetPlayingMainQuest();
    // The result is empty both when no main quest is playing and when the quest has no direct
    // destination.
    return quest ? quest->moveDirect : std::nullopt;
}

void MapScreen::TellTriggersOfChapterList() {
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestReceivedChapterList, {});
}

} // namespace game
