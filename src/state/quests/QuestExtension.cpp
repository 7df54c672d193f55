/*
 * Looks up what a quest's type, table row and season pass imply, and turns states and types into
 * numbers that sort in ascending order, smallest first.
 */
#include "state/quests/QuestExtension.h"

#include "state/Holder.h"
#include "state/season/SeasonPassTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRuleRows.h"

namespace game::QuestExtension {

bool IsSeason(std::int32_t eventGroupID) {
    // One row of THPassGrade with this group is enough to make it a season's.
    return GTableMng::Instance().Value2Item<THPassGrade>("seasonGroup", eventGroupID) != nullptr;
}

bool IsPremiumMissionCleared(const QuestData& quest) {
    // A quest without a table row, or with pMission below 1, is not a premium mission and passes.
    // For a premium one, a missing SeasonPassTF counts as no pass.
    if (!quest.hasItem() || quest.questListTableItem->pMission < 1) return true;
    const engine::Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>();
    return season && season->buyPremiumPass();
}

std::vector<const THStageRepeat*> GetStageRepeatItems(std::int32_t stageGroup) {
    if (stageGroup == 0) return {};
    return GTableMng::Instance().FindItems<THStageRepeat>(
        [stageGroup](const THStageRepeat& row) { return row.stageGroup == stageGroup; });
}

std::strong_ordering CompareTypeGroup(QuestType type, QuestType target) {
    if ((IsStory(type) && IsStory(target)) || (IsAchievement(type) && IsAchievement(target)))
        return std::strong_ordering::equal;
    // Reached when the types don't share a family; two equal types also end here and compare as
    // equal.
    return type <=> target;
}

float GetCompareClearStateOrder(const QuestData& quest) {
    if (IsCleared(quest.clearState())) return -1.0f;
    if (IsRewarded(quest.clearState())) return IsHiddenAchievement(quest.questType()) ? 102.0f : 101.0f;
    // A progress of 0.25 gives 75 and 0.9 gives 10, so the nearer goal sorts first. The clamp
    // keeps the key within 0 to 100, between the -1 of cleared quests and the 101 or 102 of
    // rewarded ones.
    return 100.0f - std::clamp(quest.Progress() * 100.0f, 0.0f, 100.0f);
}

int GetCompareClearStateOrderForCompleted(const QuestData& quest) {
    return IsCleared(quest.clearState()) ? -1 : 0;
}

int GetCompareQuestType(const QuestData& quest) {
    switch (quest.questType()) {
    case QuestType::Main_Quest:
    case QuestType::Scene:
        return 0;
    case QuestType::Sub_Quest:
        return 1;
    case QuestType::Repeat_Quest:
        return 2;
    case QuestType::HiddenAchievement:
        return 3;
    case QuestType::Achievement:
        return 4;
    default:
        // Types not named above share one rank behind the rest.
        return 100;
    }
}

} // namespace game::QuestExtension
