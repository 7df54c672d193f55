// What screens, maps and triggers ask the quest holder.
#include "state/quests/QuestTF.h"

#include "records/server/StageRecords.h"
#include "state/Holder.h"
#include "state/quests/QuestExtension.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRuleRows.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

namespace game {

namespace {

// Walks the whole list, which suits the handful of ids or types it is given. An empty list
// contains nothing.
template <class Value>
bool IsAmong(const Value& value, const std::vector<Value>& values) {
    return std::ranges::find(values, value) != values.end();
}

bool IsBeingPlayed(const QuestData& quest) {
    return QuestExtension::IsPlaying(quest.clearState());
}

// A season is known by the event group and an event quest by its type, so neither test covers the
// other.
bool ShowsOnMaps(const QuestData& quest) {
    return IsBeingPlayed(quest) && !QuestExtension::IsSeason(quest.eventGroupID()) &&
           !QuestExtension::IsEventQuest(quest.questType());
}

// The state is read through each entry's pointer, so the list must not hold null.
std::int32_t CountCleared(const QuestList& quests) {
    return static_cast<std::int32_t>(std::ranges::count(quests, QuestClearState::Cleared, &QuestData::clearState));
}

} // namespace

// An unknown id gives false, the same as a quest in another state.
bool QuestTF::IsPlayingOrWaiting(std::int32_t questID) const {
    const QuestRef quest = FindQuestOrAchievement(questID);
    return quest && IsBeingPlayed(*quest);
}

bool QuestTF::IsCleared(std::int32_t questID) const {
    const QuestRef quest = FindQuestOrAchievement(questID);
    return quest && quest->clearState() == ClearState::Cleared;
}

// Playing and cleared are read from the listed record, but rewarded comes from the recorded ids,
// since most rewarded quests have left the lists.
bool QuestTF::IsQuestState(std::int32_t questID, ClearState state) const {
    switch (state) {
    case ClearState::Playing:
        return IsPlayingOrWaiting(questID);
    case ClearState::Cleared:
        return IsCleared(questID);
    case ClearState::Rewarded:
        return IsRewarded(questID);
    }
    // Reached by any state without a case above.
    return false;
}

bool QuestTF::IsSkipQuests(const QuestIDs& ids) const {
    return std::ranges::any_of(ids, [this](std::int32_t id) { return IsAmong(id, m_skipQuests); });
}

std::int32_t QuestTF::GetClearedCountOfStory() const {
    return CountCleared(playingStoryQuests);
}

std::int32_t QuestTF::GetClearedCountOfMission() const {
    return CountCleared(playingOrWaitingMissionQuests);
}

// A type the server didn't mention counts as 0. Looking it up this way adds no entry to the map.
std::int32_t QuestTF::GetClearedCountByType(QuestType type) const {
    const auto found = m_clearedCountsByType.find(type);
    return found == m_clearedCountsByType.end() ? 0 : found->second;
}

// Follows the order of `ids`, but may be shorter, so results can't be matched to ids by position.
Quests QuestTF::GetQuestDataList(const QuestIDs& ids) const {
    Quests quests;
    for (const std::int32_t id : ids)
        if (QuestRef quest = FindQuestOrAchievement(id)) quests.push_back(std::move(quest));
    return quests;
}

// Rewarded entries aren't included, just those whose reward still waits. A missing quest part
// gives an empty list.
QuestTF::QuestIDs QuestTF::GetCompleteQuest(const std::shared_ptr<Quest>& quest, const QuestIDs& tutoID) {
    if (!quest) return {};
    QuestIDs ids;
    for (const auto& info : quest->qInfo)
        if (static_cast<ClearState>(info->qst) == ClearState::Cleared && !IsAmong(info->qID, tutoID))
            ids.push_back(info->qID);
    return ids;
}

QuestRef QuestTF::GetPlayingMainQuest() {
    return playingStoryQuests.Find("questType.IsPlayingMain", [](const QuestData& quest) {
        return QuestExtension::IsMain(quest.questType()) && IsBeingPlayed(quest);
    });
}

Quests QuestTF::GetPlayingQuestList(QuestType type) {
    return playingOrWaitingQuests.FindAll([type](const QuestData& quest) { return quest.questType() == type; }, false);
}

// A quest without stages counts in every stage. With stage 12 chosen, a playing quest for 11 and
// 12 is found and one for 11 alone is not. The search has no name to be remembered by, as the
// chosen stage can change while the list doesn't.
Quests QuestTF::GetInGameQuests() {
    return playingOrWaitingQuests.FindAll(
        [stageID = stageTF()->StageID()](const QuestData& quest) {
            return IsBeingPlayed(quest) && (!quest.hasStages() || IsAmong(stageID, quest.stageIDs));
        },
        true);
}

// Finds quests set up by `AddQuestForDialog`, which marks the list dirty because this search is
// remembered under the stage's id.
QuestRef QuestTF::GetQuestFromLibraryStage(std::int32_t libraryStageID) {
    return playingOrWaitingQuests.Find("libraryStageID" + std::to_string(libraryStageID),
                                       [=](const QuestData& quest) { return quest.libraryStage == libraryStageID; });
}

bool QuestTF::HasMoveToTutorialQuest() const {
    return std::ranges::any_of(playingOrWaitingQuests, [](const QuestRef& quest) {
        // `hasItem` has to be asked before the table row is used.
        return QuestExtension::IsTutorial(quest->questType()) && IsBeingPlayed(*quest) && quest->hasItem() &&
               quest->questListTableItem->moveToturialScene == 1;
    });
}

// Having a trigger isn't enough: it must be at work now. The manager is asked last, after the
// tests that need just the record.
bool QuestTF::HasPlayingQuestTrigger(QuestType questType, const QuestIDs& arrExceptedQuestID) const {
    return std::ranges::any_of(playingOrWaitingQuests, [&](const QuestRef& quest) {
        return quest->questType() == questType && !IsAmong(quest->questID, arrExceptedQuestID) &&
               IsBeingPlayed(*quest) && quest->hasTrigger() &&
               QZQuestTriggerManager::Instance().IsWorkingQuestTrigger(quest->questID);
    });
}

bool QuestTF::HasPlayingTutorialQuestTrigger(const QuestIDs& exceptedQuestIDs) {
    const engine::Ref<QuestTF> holder = FindHolder<QuestTF>();
    return holder && holder->HasPlayingQuestTrigger(QuestType::Tutorial, exceptedQuestIDs);
}

bool QuestTF::HasPlayingTutorialQuestTrigger(std::int32_t exceptedQuestID) {
    // Naming the type picks the overload for lists; a bare number would call this method again
    // without end. The braces make a list that holds the id, so 7 gives one entry, 7, and not
    // seven zeros.
    return HasPlayingTutorialQuestTrigger(QuestIDs{exceptedQuestID});
}

// `possibleNotPlaying` waives every condition of the maps, so season and event quests are found as
// well. Unlike the searches by area, this one doesn't ask whether the stage is unlocked.
QuestRef QuestTF::GetQuestFromStageIDs(std::int32_t stageID, bool possibleNotPlaying) {
    return playingOrWaitingQuests.Find([=](const QuestData& quest) {
        return IsAmong(stageID, quest.stageIDs) && (possibleNotPlaying || ShowsOnMaps(quest));
    });
}

// Looks at the areas of the quest's stages, whereas `GetQuestByAreaIDFromMoveDirect` asks the
// quest's own areas. The two can therefore answer differently for the same area.
QuestRef QuestTF::GetQuestByAreaIDFromStageIDs(std::int32_t areaID) {
    if (!stageTF()->IsAreaUnlocked(areaID)) return nullptr;
    return playingOrWaitingQuests.Find([areaID](const QuestData& quest) {
        return ShowsOnMaps(quest) &&
               std::ranges::find(quest.stageIDs, areaID, StageTF::GetAreaID) != quest.stageIDs.end();
    });
}

QuestRef QuestTF::GetQuestByAreaIDFromMoveDirect(std::int32_t areaID) {
    if (!stageTF()->IsAreaUnlocked(areaID)) return nullptr;
    return playingOrWaitingQuests.Find(
        [=](const QuestData& quest) { return ShowsOnMaps(quest) && quest.HasArea(areaID); });
}

Quests QuestTF::GetQuestsByChapterIDFromMoveDirect(std::int32_t chapterID) {
    if (!stageTF()->IsChapterUnlocked(chapterID)) return {};
    return playingOrWaitingQuests.FindAll(
        [=](const QuestData& quest) { return ShowsOnMaps(quest) && quest.HasChapter(chapterID); }, true);
}

// Each type appears once, in the order in which it is first met: daily, weekly, daily gives daily,
// weekly.
std::vector<QuestTF::QuestType> QuestTF::GetQuestsTypesByChapterID(std::int32_t chapterID) {
    std::vector<QuestType> types;
    for (const QuestRef& quest : GetQuestsByChapterIDFromMoveDirect(chapterID))
        if (!IsAmong(quest->questType(), types)) types.push_back(quest->questType());
    return types;
}

std::optional<QuestTF::AreaStages> QuestTF::GetStagesWithQuestByAreaID(std::int32_t areaID) {
    const QuestRef quest = GetQuestByAreaIDFromStageIDs(areaID);
    if (!quest) return std::nullopt;
    const THQuestList& row = *quest->questListTableItem;
    // A stage of 0 in the row means that no single stage is named; the group may still offer a
    // choice.
    AreaStages stages{row.stage != 0 ? GTableMng::Instance().Key2Item<THStageList>(row.stage) : nullptr,
                      QuestExtension::GetStageRepeatItems(row.stageGroup)};
    // A quest that leads to the area but names nothing to play counts as no quest, so the caller
    // can fall back on the area's first stage.
    if (!stages.stageListItem && stages.stageRepeatItems.empty()) return std::nullopt;
    return stages;
}

// With `checkUnlock` false, a locked area still gets its first stage: the search for a quest
// refuses locked areas by itself, and the table is asked next.
std::optional<QuestTF::AreaStages> QuestTF::GetStagesByQuestOrDefault(std::int32_t areaID, bool checkUnlock) {
    if (checkUnlock && !stageTF()->IsAreaUnlocked(areaID)) return std::nullopt;
    if (std::optional<AreaStages> stages = GetStagesWithQuestByAreaID(areaID)) return stages;
    const THStageList* first = GTableMng::Instance().Value2Item<THStageList>("area", areaID);
    if (!first) return std::nullopt;
    return AreaStages{first};
}

// Compares with what the area offers now, so the answer can change once a quest moves on. Whether
// the area is unlocked doesn't matter here.
bool QuestTF::IsRetryStage(const THStageList& stage) {
    const std::optional<AreaStages> offered = GetStagesByQuestOrDefault(stage.area, false);
    if (!offered) return false;
    // A single stage outranks the choice. If 101 is offered along with a group of 102 and 103,
    // just 101 counts; without 101, both of the others do.
    if (offered->stageListItem) return offered->stageListItem->key == stage.key;
    return std::ranges::count(offered->stageRepeatItems, stage.key, &THStageRepeat::stageID) != 0;
}

} // namespace game
