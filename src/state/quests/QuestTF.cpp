// Which quest stands in which list.
#include "state/quests/QuestTF.h"

#include "core/util/GameConfig.h"
#include "records/server/StageRecords.h"
#include "state/Holder.h"
#include "state/quests/QuestExtension.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

// Looked up anew on each call, so no reference to the other holder is kept. The callers use the
// result at once, so the stage holder has to exist by then.
engine::Ref<StageTF> QuestTF::stageTF() {
    return FindHolder<StageTF>();
}

// The season is decided before the type: a daily quest of a season goes to the season's daily
// list, while outside seasons its type is sorted by the general rules. A season's quest of another
// type gets null and is then found in `playingOrWaitingQuests` alone.
QuestListForData* QuestTF::GetQuestList(QuestType questType, std::int32_t eventGroupID) {
    if (!QuestExtension::IsSeason(eventGroupID))
        return QuestExtension::IsAchievement(questType) ? &playingOrWaitingAchievements
                                                        : GetCategorizedPlayingQuests(questType);
    switch (questType) {
    case QuestType::Limited_Quest:
        return &seasonLimitedQuests;
    case QuestType::Weekly_Reset_Quest:
        return &seasonWeeklyQuests;
    case QuestType::Daily_Reset_Quest:
        return &seasonDailyQuests;
    default:
        return nullptr;
    }
}

// The first match wins, so a type that counted as both story and mission would go to the story
// list.
QuestListForData* QuestTF::GetCategorizedPlayingQuests(QuestType questType) {
    if (QuestExtension::IsStory(questType)) return &playingStoryQuests;
    if (QuestExtension::IsEvent(questType)) return &playingOrWaitingEventQuests;
    return QuestExtension::IsMission(questType) ? &playingOrWaitingMissionQuests : nullptr;
}

QuestRef QuestTF::FindQuestOrAchievement(std::int32_t questID) const {
    QuestRef quest = playingOrWaitingQuests.TryGetByQuestID(questID);
    return quest ? quest : playingOrWaitingAchievements.TryGetByQuestID(questID);
}

// The gate for everything that comes from the server or the tables. A false answer leaves the
// lists as they were and starts no trigger.
bool QuestTF::AddQuestOrAchievement(const QuestRef& quest) {
    if (!quest) return false;
    const QuestType type = quest->questType();
    if (QuestExtension::IsAchievement(type)) {
        // A hidden achievement stays out while it is being played and can enter once its state has
        // changed.
        const bool isHidden = QuestExtension::IsHiddenAchievement(type) && quest->clearState() == ClearState::Playing;
        if (isHidden || !playingOrWaitingAchievements.Add(quest)) return false;
    } else {
        // Checked before the category list is touched; otherwise that list could get a second
        // record of the same id that the full list doesn't hold.
        if (playingOrWaitingQuests.ContainsQuestID(quest->questID)) return false;
        if (quest->clearState() == ClearState::Rewarded && !QuestExtension::IsRemainingThoughRewarded(type))
            return false;
        if (QuestList* category = GetQuestList(type, quest->eventGroupID())) category->Add(quest);
        playingOrWaitingQuests.Add(quest);
    }
    if (quest->hasTrigger()) QZQuestTriggerManager::Instance().AddQuestTriggerAsync(quest->questID);
    return true;
}

// Starts from an empty record each time. If the entry can't be set, the record is dropped without
// having been listed.
bool QuestTF::AddQuestOrAchievementFromQuestInfo(std::shared_ptr<QuestInfo> info, bool isNew) {
    const auto quest = std::make_shared<QuestData>();
    return quest->Set(std::move(info), isNew) && AddQuestOrAchievement(quest);
}

// Safe to repeat for the same row, as a listed id is refused first. Of the rewarded rows just
// achievements go on, since their screens show what has been reached.
bool QuestTF::AddQuestOrAchievementFromTable(const THQuestList* row) {
    if (!row || FindQuestOrAchievement(row->key)) return false;
    // A requirement of 0 is met by itself: with 5 and 0, just quest 5 must have been rewarded.
    if (!IsRewarded(row->requireID1, true) || !IsRewarded(row->requireID2, true)) return false;
    if (row->stage > 0 && !stageTF()->IsAreaUnlocked(StageTF::GetAreaID(row->stage))) return false;
    const bool isRewarded = IsRewarded(row->key);
    if (isRewarded && !QuestExtension::IsAchievement(row->questType)) return false;

    const auto quest = std::make_shared<QuestData>();
    // The made entry holds nothing but the id, so the quest starts without progress.
    if (!quest->Set(std::make_shared<QuestInfo>(QuestInfo{.qID = row->key}), false)) return false;
    // Must come before the adding, whose test for hidden achievements reads the state.
    if (isRewarded) SetRewarded(*quest);
    return AddQuestOrAchievement(quest);
}

// Runs on every merge, because each reward may meet the requirement of another row.
void QuestTF::AddAchievementsFromTable() {
    const auto isAchievement = [](const THQuestList& row) { return QuestExtension::IsAchievement(row.questType); };
    for (const THQuestList* row : GTableMng::Instance().FindItems<THQuestList>(isAchievement))
        AddQuestOrAchievementFromTable(row);
}

// Takes the reference by value, which keeps the record alive after the lists have let go of it;
// its type is still read at the end. Every list is tried, so the caller needn't know where the
// quest stood.
void QuestTF::RemoveQuest(QuestRef quest) {
    playingOrWaitingQuests.Remove(quest);
    for (QuestList* list : {&playingStoryQuests, &playingOrWaitingMissionQuests, &playingOrWaitingEventQuests,
                            &seasonLimitedQuests, &seasonWeeklyQuests, &seasonDailyQuests})
        list->Remove(quest);
    if (QuestExtension::IsRemainingThoughRewarded(quest->questType())) RemoveRewardedQuestIfExists(quest->questID);
}

void QuestTF::RemoveAchievement(QuestRef quest) {
    playingOrWaitingAchievements.Remove(quest);
    if (QuestExtension::IsRemainingThoughRewarded(quest->questType())) RemoveRewardedQuestIfExists(quest->questID);
}

void QuestTF::RemoveQuestOrAchievement(const QuestRef& quest) {
    if (QuestExtension::IsAchievement(quest->questType()))
        RemoveAchievement(quest);
    else
        RemoveQuest(quest);
}

// Works on its own list of references, which stays whole while the quest lists shrink.
void QuestTF::RemoveQuests(Quests quests) {
    for (QuestRef& quest : quests)
        RemoveQuest(std::move(quest));
}

// Reuses the listed record if there is one, so an id never stands twice. A new record goes to the
// full list alone, which keeps the replay out of the story, mission and event lists.
bool QuestTF::AddQuestForDialog(const THQuestList* row) {
    if (!row) return false;
    QuestRef quest = playingOrWaitingQuests.TryGetByQuestID(row->key);
    if (!quest) quest = std::make_shared<QuestData>();
    if (!quest->SetForReplay(row)) return false;
    // A record that was listed has a library stage now, which a remembered search doesn't know.
    if (!playingOrWaitingQuests.Add(quest)) playingOrWaitingQuests.SetDirty();
    // A quest without a dialog trigger is still listed and still answers true.
    if (!quest->dialogTriggerName().empty()) QZQuestTriggerManager::Instance().AddQuestTrigger(row, true);
    return true;
}

// Ends what `AddQuestForDialog` began. A quest that isn't a replay stays listed, but the trigger
// is removed in every case.
void QuestTF::RemoveQuestForDialog(std::int32_t questID) {
    const QuestRef quest = playingOrWaitingQuests.TryGetByQuestID(questID);
    if (quest && quest->isDummy) {
        if (quest->hasQuestInfo()) {
            // It was listed before the replay, as its reward still waits.
            quest->isDummy = false;
            quest->libraryStage = 0;
            playingOrWaitingQuests.SetDirty();
        } else {
            // The replay was put in the full list alone, so no other list has to be searched.
            playingOrWaitingQuests.Remove(quest);
        }
    }
    QZQuestTriggerManager::Instance().RemoveQuestTrigger(questID, true, true);
}

// The set is asked and not the ordered list, so the cost doesn't grow with the number of rewards.
// `NO_ID` never reaches the set: the caller chooses its answer.
bool QuestTF::IsRewarded(std::int32_t questID, bool alsoZero) const {
    return questID == QuestData::NO_ID ? alsoZero : m_rewardedSet.contains(questID);
}

bool QuestTF::IsRewardedQuestCheckByGameConfig(std::string_view key) const {
    return IsRewarded(SundriesFunc::GetGameConfigInt(key));
}

// Changes the record and refreshes its category list, but doesn't record the id. Callers have
// found it among the rewarded ids already.
void QuestTF::SetRewarded(QuestData& quest) {
    quest.SetRewarded();
    if (QuestList* category = GetQuestList(quest.questType(), quest.eventGroupID())) category->SetDirty();
}

// An id that is known moves to the end instead of appearing twice: adding 5 to 3, 5, 8 gives 3, 8,
// 5.
void QuestTF::AddRewardedQuest(std::int32_t questID) {
    RemoveRewardedQuestIfExists(questID);
    m_rewarded.push_back(questID);
    m_rewardedSet.insert(questID);
}

// The list and the set must hold the same ids, so both are changed here. An id missing from the
// set ends the test early and spares the walk through the list.
bool QuestTF::RemoveRewardedQuestIfExists(std::int32_t questID) {
    return m_rewardedSet.erase(questID) != 0 && std::erase(m_rewarded, questID) != 0;
}

// The last main quest in the list wins, so the order matters: main 10, side 20, main 30 leaves 30.
// Without a main quest the old id stays.
void QuestTF::UpdateLastMainQuestID(const QuestIDs& rewardedQuestIDs) {
    for (const std::int32_t id : rewardedQuestIDs) {
        const THQuestList* row = GTableMng::Instance().Key2Item<THQuestList>(id);
        if (row && QuestExtension::IsMain(row->questType)) m_lastMainQuestID = id;
    }
}

Quests QuestTF::GetQuests(GoalKind kind, const ExtraParameters& parameters, const CheckQuestCallback& check) {
    // A goal the quest doesn't have counts as passed, so a quest without goals is found by its
    // kind alone.
    const auto passes = [&](const std::optional<GoalValue>& goal) { return !goal || check(*goal, parameters); };
    return playingOrWaitingQuests.FindAll(
        [&](const QuestData& quest) {
            if (quest.clearState() != ClearState::Playing || quest.goalCompleteType() != kind) return false;
            // Stored first so that `check` is called for both goals, in order, even if the first
            // one fails. Joined directly with `&&`, the second call would be skipped.
            const bool passesFirst = passes(quest.goal1);
            return passes(quest.goal2) && passesFirst;
        },
        true);
}

Quests QuestTF::LoopQuests(GoalKind kind, SetValue setValue, std::int32_t value, const ExtraParameters& parameters,
                           const CheckQuestCallback& check, bool doTriggerEvent) {
    // The list is complete before any value changes, so neither the changes nor the events raised
    // below can disturb the loop.
    const Quests quests = GetQuests(kind, parameters, check);
    for (const QuestRef& quest : quests) {
        switch (setValue) {
        case SetValue::Add:
            quest->AddValueInClient(value);
            break;
        case SetValue::Subtract:
            quest->SubtractValueInClient(value);
            break;
        case SetValue::Reset:
            quest->ResetCurrentInClient();
            break;
        }
        // Raised after the change, so the triggers get the new count and whether the goal is now
        // met.
        if (doTriggerEvent)
            QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnUpdateQuest,
                                     {quest->goalCompleteType(), quest->currentInClient, quest->goalComplete()});
    }
    return quests;
}

// Covers every listed record whatever its state, as a quest may have been counted before its state
// changed.
void QuestTF::ResetCurrentInClient() {
    for (const QuestRef& quest : playingOrWaitingQuests)
        quest->ResetCurrentInClient();
    for (const QuestRef& achievement : playingOrWaitingAchievements)
        achievement->ResetCurrentInClient();
}

void QuestTF::AddRefreshCallback(const engine::Callback<>& callback) {
    // Taking the callback out first keeps a screen that registers again from being called twice.
    m_onRefresh.Remove(callback);
    m_onRefresh.Add(callback);
}

} // namespace game
