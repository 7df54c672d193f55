/*
 * Joins a quest's table rows with the server's record, and derives its state, times, stages, goals
 * and target from them. The setters that take an id or a server record end in the Set that takes a
 * row, which stores the rows before it derives anything. The getters for the server's values ask
 * hasQuestInfo, which needs both rows as well as the record, so before a successful Set they fall
 * back to defaults. The client's own count is separate, and is copied from the server's only by
 * ResetCurrentInClient.
 */
#include "records/stages/QuestData.h"

#include "records/server/StageRecords.h"
#include "state/Holder.h"
#include "state/quests/QuestExtension.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRuleRows.h"

namespace game {

ENUM_TABLE(QuestClearState, MEMBER(Playing), MEMBER(Cleared), MEMBER(Rewarded))

bool QuestData::GoalValue::Compare(std::int32_t value, std::int32_t thisValue) const {
    // The tested value stands on the left and the goal's on the right: with LessThan, 3 against a
    // goal of 5 passes.
    switch (compare) {
    case CompareType::EqualTo:
        return value == thisValue;
    case CompareType::NotEqualTo:
        return value != thisValue;
    case CompareType::LessThanOrEqualTo:
        return value <= thisValue;
    case CompareType::GreaterThanOrEqualTo:
        return value >= thisValue;
    case CompareType::LessThan:
        return value < thisValue;
    case CompareType::GreaterThan:
        return value > thisValue;
    }
    return false;
}

bool QuestData::GoalValue::Compare(const engine::NullableList<std::int32_t>& values) const {
    if (!values.IsPresent()) return true;

    std::ptrdiff_t matches = 0;
    bool isOneUnmet = false;
    for (const std::int32_t goalValue : goalValues) {
        // Counts the values that meet this goal value. The sum over all goal values is what And
        // compares with the number of values.
        const auto count = std::ranges::count_if(values, [&](std::int32_t value) { return Compare(value, goalValue); });
        matches += count;
        isOneUnmet |= count == 0 && !values.empty();
    }
    switch (compareCondition) {
    case CompareCondition::And:
        // With EqualTo and goal values 1 and 2, the list 1, 2 has two matches for two values and
        // passes. The list 1, 2, 3 also has two matches, but for three values, and fails. The list
        // 1 fails because goal value 2 is unmet. An empty list fails for want of a match.
        return !isOneUnmet && matches != 0 && matches == std::ssize(values);
    case CompareCondition::Or:
        return matches != 0;
    case CompareCondition::Not:
        return matches == 0;
    case CompareCondition::Nor:
        return isOneUnmet;
    }
    return false;
}

std::optional<QuestData::MoveDirect> QuestData::MoveDirect::Create(TableEnum::directType directType,
                                                                   std::int32_t directValue) {
    // This is a range check, so it depends on the order of the enum: a kind that is added between
    // World and Area is accepted here without further change.
    if (directType < TableEnum::directType::World || directType > TableEnum::directType::Area) return std::nullopt;
    return MoveDirect{directType, directValue};
}

std::int32_t QuestData::MoveDirect::stageID() const {
    return directType == TableEnum::directType::Stage || directType == TableEnum::directType::EventPop ? directValue
                                                                                                       : 0;
}

std::int32_t QuestData::MoveDirect::areaID() const {
    // Each level is either the target itself or is looked up from the level below. For a stage
    // target, worldID asks chapterID, which asks areaID, which starts from stageID.
    return directType == TableEnum::directType::Area ? directValue : StageTF::GetAreaID(stageID());
}

std::int32_t QuestData::MoveDirect::chapterID() const {
    return directType == TableEnum::directType::Chapter ? directValue : StageTF::GetChapterID(areaID());
}

std::int32_t QuestData::MoveDirect::worldID() const {
    return directType == TableEnum::directType::World ? directValue : StageTF::GetWorldID(chapterID());
}

bool QuestData::MoveDirect::IsUnlocked() const {
    // Answered before the holder is looked up, so an event is open even when there is no StageTF.
    if (directType == TableEnum::directType::EventPop) return true;
    const engine::Ref<StageTF> stages = FindHolder<StageTF>();
    if (!stages) return false;
    if (directType == TableEnum::directType::World) return stages->IsWorldUnlocked(directValue);
    if (directType == TableEnum::directType::Chapter) return stages->IsChapterUnlocked(directValue);
    // What remains is an area or a stage, and a stage is as open as the area it lies in.
    return stages->IsAreaUnlocked(areaID());
}

bool QuestData::Set(const THQuestList* row, bool isNew) {
    const GTableMng& tables = GTableMng::Instance();
    // Both rows are found before any member changes, because hasItem needs the two together.
    const THGoalTable* goalRow = row ? tables.Key2Item<THGoalTable>(row->goal) : nullptr;
    if (!goalRow) {
        Clear();
        return false;
    }
    questListTableItem = row;
    goalTableItem = goalRow;
    // questRepeat and clearState read the members that were stored just above. Moved before those
    // lines, they would answer for the previous rows or for none.
    optionalQuestRepeatTableItem = tables.Key2Item<THQuestRepeat>(questRepeat());
    // A cleared quest is marked new even if the caller passes false, as its reward still waits. A
    // rewarded one never is, and a quest in play follows the caller.
    SetIsNew(clearState() != QuestClearState::Rewarded && (clearState() == QuestClearState::Cleared || isNew));
    stageIDs = GetStageIDs();
    moveDirect = GetMoveDirect();
    Goals rowGoals = GetGoals();
    goal1 = std::move(rowGoals[0]);
    goal2 = std::move(rowGoals[1]);
    key = questID = row->key;
    return true;
}

bool QuestData::SetQuestID(std::int32_t id, bool isNew) {
    return Set(GTableMng::Instance().Key2Item<THQuestList>(id), isNew);
}

bool QuestData::Set(std::shared_ptr<QuestInfo> info, bool isNew) {
    optionalQuestInfo = std::move(info);
    ResetCurrentInClient();
    // The id is read through the member, because info has been moved from.
    return SetQuestID(optionalQuestInfo ? optionalQuestInfo->qID : NO_ID, isNew);
}

bool QuestData::SetForReplay(const THQuestList* row) {
    // Both replay members are written before the row is checked, so they hold even when Set
    // answers false.
    isDummy = true;
    libraryStage = row ? row->libraryStage : 0;
    return Set(row, false);
}

void QuestData::Refresh() {
    // With a server record the row is looked up again by its id, and the client's count returns to
    // the server's. Without one that count stays. Passing isNew keeps the present mark, unless the
    // state overrides it.
    if (optionalQuestInfo)
        Set(optionalQuestInfo, isNew());
    else
        Set(questListTableItem, isNew());
}

bool QuestData::SetRewarded() {
    if (!optionalQuestInfo) return false;
    optionalQuestInfo->qst = static_cast<std::int32_t>(QuestClearState::Rewarded);
    // Raises the count to the goal, so that Progress gives 1 for a goal of 5 whatever was counted
    // before. The client's own count isn't touched.
    optionalQuestInfo->qcnt = goalComplete();
    return true;
}

bool QuestData::ResetQuest() {
    if (!optionalQuestInfo) return false;
    optionalQuestInfo->qst = static_cast<std::int32_t>(QuestClearState::Playing);
    optionalQuestInfo->qcnt = 0;
    return true;
}

// The count starts from a number of the server's, so the sums are made where they can't overflow.

void QuestData::AddValueInClient(std::int32_t add) {
    const std::int64_t sum = std::int64_t{currentInClient} + add;
    // Stops at the goal: 8 plus 5 with a goal of 10 gives 10.
    currentInClient = static_cast<std::int32_t>(std::min<std::int64_t>(sum, goalComplete()));
}

void QuestData::SubtractValueInClient(std::int32_t subtract) {
    const std::int64_t rest = std::int64_t{currentInClient} - subtract;
    // Stops at zero: 3 minus 5 gives 0.
    currentInClient = static_cast<std::int32_t>(std::max<std::int64_t>(rest, 0));
}

const THQuestList& QuestData::Row() const {
    // Static, so that the reference, and the text views that getters take from it, stay valid
    // after the call. It also stands in when only the goal's row is missing.
    static const THQuestList none;
    return hasItem() ? *questListTableItem : none;
}

TableEnum::goalCompleteType QuestData::goalCompleteType() const {
    return hasItem() ? goalTableItem->goalCompleteType : TableEnum::goalCompleteType::NONE;
}

QuestData::GoalCompleteStreak QuestData::goalCompleteStreak() const {
    return static_cast<GoalCompleteStreak>(hasItem() ? goalTableItem->goalCompleteStreak : 0);
}

std::string_view QuestData::waitingMent() const {
    return optionalQuestRepeatTableItem ? optionalQuestRepeatTableItem->waitingMent : std::string_view();
}

std::int32_t QuestData::current() const {
    return hasQuestInfo() ? optionalQuestInfo->qcnt : 0;
}

float QuestData::Progress() const {
    // The zero check avoids a division by zero. The share isn't capped here: a count of 6 for a
    // goal of 4 gives 1.5.
    return goalComplete() == 0 ? 0.0f : static_cast<float>(current()) / static_cast<float>(goalComplete());
}

QuestClearState QuestData::clearState() const {
    return hasQuestInfo() ? static_cast<QuestClearState>(optionalQuestInfo->qst) : QuestClearState::Playing;
}

std::int32_t QuestData::questRepeat() const {
    // A nonzero repeat id from the server wins over the row's; 0 means that the server has set
    // none.
    return hasQuestInfo() && optionalQuestInfo->questRepeat != 0 ? optionalQuestInfo->questRepeat : Row().questRepeat;
}

std::int32_t QuestData::repeatCount() const {
    return hasQuestInfo() ? optionalQuestInfo->rcnt : 0;
}

std::int64_t QuestData::registeredTime() const {
    // Without a server record this is the present time, so the answer moves on from call to call.
    return hasQuestInfo() ? optionalQuestInfo->regTime : ServerNow();
}

std::int64_t QuestData::nextTime() const {
    if (!hasQuestInfo()) return Never;
    if (optionalQuestInfo->nextTime != 0) return optionalQuestInfo->nextTime;
    return optionalQuestInfo->endTime != 0 ? optionalQuestInfo->endTime : Never;
}

void QuestData::SetNextTime(std::int64_t time) {
    if (!hasQuestInfo()) return;
    // Writes the same field that nextTime reads. Writing endTime while nextTime is set would have
    // no visible effect.
    if (optionalQuestInfo->nextTime != 0)
        optionalQuestInfo->nextTime = time;
    else if (optionalQuestInfo->endTime != 0)
        optionalQuestInfo->endTime = time;
}

std::int64_t QuestData::remainingTime() const {
    // A time that has passed gives a negative result: 100 at a clock of 130 is -30. Never gives a
    // huge number, so ask HasRemainingTime first. With both sides at least 0, the subtraction
    // can't overflow.
    return std::max<std::int64_t>(nextTime(), 0) - std::max<std::int64_t>(ServerNow(), 0);
}

bool QuestData::HasRemainingTime() const {
    return QuestExtension::HasRemainingTime(questType()) && nextTime() != Never;
}

bool QuestData::isNewAchievement() const {
    return QuestExtension::IsAchievement(questType()) && clearState() == QuestClearState::Cleared;
}

std::vector<std::int32_t> QuestData::GetStageIDs() const {
    std::vector<std::int32_t> ids;
    // The row's own stage comes before those of its group, and 0 means that it has none.
    if (Row().stage != 0) ids.push_back(Row().stage);
    for (const THStageRepeat* repeat : QuestExtension::GetStageRepeatItems(Row().stageGroup))
        ids.push_back(repeat->stageID);
    return ids;
}

QuestData::Goals QuestData::GetGoals() const {
    // Gives two empty goals, so Set can always read both places.
    if (!hasItem()) return {};
    const auto goal = [](TableEnum::goalValueType condition, std::int32_t value) -> std::optional<GoalValue> {
        if (condition == TableEnum::goalValueType::NONE) return std::nullopt;
        // The type comes from the goal's row and the number from the quest's. The comparison keeps
        // its defaults, EqualTo and And, so a goal of 7 passes 7, 7 and fails 7, 8.
        return GoalValue{.condition = condition, .goalValues = {value}};
    };
    return {goal(goalTableItem->goalValue1Type, Row().goalValue1),
            goal(goalTableItem->goalValue2Type, Row().goalValue2)};
}

} // namespace game
