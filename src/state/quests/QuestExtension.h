/// What the types and states of quests mean, and the keys that their lists are sorted by.
#pragma once

#include "records/stages/QuestData.h"

namespace game {
struct THStageRepeat;
}

namespace game::QuestExtension {

using TableEnum::QuestType;

// clang-format off
constexpr bool IsMain(QuestType type) { return type == QuestType::Main_Quest; }
constexpr bool IsSub(QuestType type) { return type == QuestType::Sub_Quest; }
constexpr bool IsScene(QuestType type) { return type == QuestType::Scene; }
constexpr bool IsStory(QuestType type) { return IsMain(type) || IsSub(type) || IsScene(type); }
constexpr bool IsTutorial(QuestType type) { return type == QuestType::Tutorial; }
constexpr bool IsGuideTutorial(QuestType type) { return type == QuestType::Guide_Quest; }
constexpr bool IsMission(QuestType type) { return type == QuestType::Repeat_Quest; }
constexpr bool IsHiddenAchievement(QuestType type) { return type == QuestType::HiddenAchievement; }
constexpr bool IsAchievement(QuestType type) { return type == QuestType::Achievement || IsHiddenAchievement(type); }
constexpr bool IsQuest(QuestType type) { return !IsAchievement(type); }
constexpr bool IsEventQuest(QuestType type) { return type == QuestType::Limited_Quest; }
constexpr bool IsEvent(QuestType type) {
    return IsEventQuest(type) || type == QuestType::Weekly_Reset_Quest || type == QuestType::Daily_Reset_Quest;
}
constexpr bool HasRemainingTime(QuestType type) { return IsMission(type) || IsEvent(type); }
constexpr bool IsVisibleInQuest(QuestType type) { return IsStory(type) || IsMission(type) || IsAchievement(type); }
/// Quests that come back stay in their lists after their reward.
constexpr bool IsRemainingThoughRewarded(QuestType type) {
    return !IsStory(type) && !IsAchievement(type) && !IsTutorial(type) && !IsGuideTutorial(type);
}

constexpr bool IsPlaying(QuestClearState state) { return state == QuestClearState::Playing; }
constexpr bool IsCleared(QuestClearState state) { return state == QuestClearState::Cleared; }
constexpr bool IsRewarded(QuestClearState state) { return state == QuestClearState::Rewarded; }
constexpr bool IsDone(QuestClearState state) { return IsCleared(state) || IsRewarded(state); }
// clang-format on

/// Whether the group is that of a season pass.
bool IsSeason(std::int32_t eventGroupID);
/// False for a premium mission while the player has no premium pass.
bool IsPremiumMissionCleared(const QuestData& quest);
/// None for the group 0.
std::vector<const THStageRepeat*> GetStageRepeatItems(std::int32_t stageGroup);

/// Types of one family are equal, others go by their numbers. That is no strict order: a mission stands after a main
/// quest and before a scene, which are equal.
std::strong_ordering CompareTypeGroup(QuestType type, QuestType target);
/// Cleared quests first, then those nearest their goal, rewarded ones last.
float GetCompareClearStateOrder(const QuestData& quest);
int GetCompareClearStateOrderForCompleted(const QuestData& quest);
int GetCompareQuestType(const QuestData& quest);

} // namespace game::QuestExtension
