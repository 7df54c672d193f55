#include "screens/quest/QuestMarks.h"

#include "state/Holder.h"
#include "state/stages/WantedDungeonTF.h"

namespace game {

CLASS_TABLE(StoryQuestsNewMarkPrefabParts)
CLASS_TABLE(MissionQuestsNewMarkPrefabParts)
CLASS_TABLE(EventQuestsNewMarkPrefabParts)
CLASS_TABLE(QuestNewMarkPrefabParts)
CLASS_TABLE(WaitingRewardsMark, FIELD(onRefresh))

std::int32_t QuestNewMarkPrefabParts::GetNewCount() {
    std::ptrdiff_t count = 0;
    if (const engine::Ref<QuestTF> quests = FindHolder<QuestTF>())
        for (const QuestList* list : {&quests->playingStoryQuests, &quests->playingOrWaitingMissionQuests,
                                      &quests->playingOrWaitingEventQuests})
            count += std::ranges::count_if(*list, [](const QuestRef& quest) {
                return quest->newState() == NewState::New || WaitingRewardsMark::IsCleared(quest);
            });
    if (const engine::Ref<WantedDungeonTF> wanted = FindHolder<WantedDungeonTF>())
        count += std::ranges::count(wanted->wantedDungeons(), NewState::New, &WantedDungeonData::newState);
    return static_cast<std::int32_t>(count);
}

std::int32_t WaitingRewardsMark::GetNewCount() {
    const engine::Ref<QuestTF> quests = FindHolder<QuestTF>();
    if (!quests) return 0;
    newQuests = FindWaiting(*quests);
    return static_cast<std::int32_t>(newQuests.size());
}

bool WaitingRewardsMark::SetActive(std::int32_t newCount) {
    if (!Base::SetActive(newCount)) return false;
    onRefresh.Call(newQuests);
    return true;
}

} // namespace game
