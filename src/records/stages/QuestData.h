/// One quest, achievement or mission: its rows, what the server has told of it, and all that follows from the two.
#pragma once

#include "engine/classes/NullableList.h"
#include "records/ComponentItemData.h"
#include "records/NewState.h"
#include "tables/rows/QuestRows.h"

#include <array>
#include <functional>
#include <limits>
#include <optional>

namespace game {

struct QuestInfo;

/// The "qst" of the server's record.
enum class QuestClearState : std::int32_t {
    Playing = 0,
    Cleared = 1, ///< The goal is reached, and the reward waits.
    Rewarded = 2,
};
ENGINE_ENUM(QuestClearState)

class QuestData : public ComponentItemData, public INewState {
public:
    static constexpr std::int32_t NO_ID = 0;
    /// The `nextTime` of a quest that neither ends nor comes back.
    static constexpr std::int64_t Never = std::numeric_limits<std::int64_t>::max();

    enum class GoalCompleteStreak : std::int32_t { None = 0, ResetWhenFailed = 1 };
    enum class CompareType : std::int32_t {
        EqualTo = 0,
        NotEqualTo = 1,
        LessThanOrEqualTo = 2,
        GreaterThanOrEqualTo = 3,
        LessThan = 4,
        GreaterThan = 5,
    };
    enum class CompareCondition : std::int32_t { And = 0, Or = 1, Not = 2, Nor = 3 };

    /// One condition of a goal.
    struct GoalValue {
        bool Compare(std::int32_t value, std::int32_t thisValue) const;
        bool Compare(std::int32_t value) const { return Compare(engine::NullableList<std::int32_t>{value}); }
        /// An absent list passes. With And, each goal value must be met, and each of the values must meet one.
        bool Compare(const engine::NullableList<std::int32_t>& values) const;

        TableEnum::goalValueType condition{};
        std::vector<std::int32_t> goalValues;
        CompareType compare = CompareType::EqualTo;
        CompareCondition compareCondition = CompareCondition::And;
    };
    using Goals = std::array<std::optional<GoalValue>, 2>;

    /// Where the quest's button leads.
    struct MoveDirect {
        /// None for a kind that leads nowhere.
        static std::optional<MoveDirect> Create(TableEnum::directType directType, std::int32_t directValue);

        // The target and all that it lies in; 0 for the levels below it.

        std::int32_t stageID() const;
        std::int32_t areaID() const;
        std::int32_t chapterID() const;
        std::int32_t worldID() const;
        bool HasStage(std::int32_t id) const { return id != 0 && stageID() == id; }
        bool HasArea(std::int32_t id) const { return id != 0 && areaID() == id; }
        bool HasChapter(std::int32_t id) const { return id != 0 && chapterID() == id; }
        bool HasWorld(std::int32_t id) const { return id != 0 && worldID() == id; }

        // These are like those without `Get`, but 0 for a target that is an area or an event.

        std::int32_t GetStageID() const { return IsAreaOrEvent() ? 0 : stageID(); }
        std::int32_t GetAreaID() const { return IsAreaOrEvent() ? 0 : areaID(); }
        std::int32_t GetChapterID() const { return IsAreaOrEvent() ? 0 : chapterID(); }
        std::int32_t GetWorldID() const { return IsAreaOrEvent() ? 0 : worldID(); }

        bool IsUnlocked() const;
        bool IsSame(std::int32_t value) const { return value == directValue; }
        bool IsSame(TableEnum::directType type, std::int32_t value) const {
            return type == directType && IsSame(value);
        }

        TableEnum::directType directType{};
        std::int32_t directValue = 0;

    private:
        bool IsAreaOrEvent() const {
            return directType == TableEnum::directType::Area || directType == TableEnum::directType::EventPop;
        }
    };

    std::string_view prefix() const override { return "Quest"; }

    // Without the quest's row or its goal's, these clear the record and answer false.

    virtual bool Set(const THQuestList* row, bool isNew);
    bool SetQuestID(std::int32_t id, bool isNew);
    /// A record that had no rows yet starts its own count at 0, whatever the server's is.
    bool Set(std::shared_ptr<QuestInfo> info, bool isNew);
    bool SetForReplay(const THQuestList* row);
    virtual void Refresh();
    /// Forgets the id alone: what comes from the rows can still be asked.
    virtual void Clear() { key = questID = NO_ID; }

    // These change the server's record, and answer false without one.

    bool SetRewarded();
    bool ResetQuest();

    // The client's own count, which runs ahead of the server's during a battle.

    void AddValueInClient(std::int32_t add);
    void SubtractValueInClient(std::int32_t subtract);
    void ResetCurrentInClient() { currentInClient = current(); }

    bool hasItem() const { return questListTableItem && goalTableItem; }
    bool hasQuestInfo() const { return hasItem() && optionalQuestInfo; }

    // From the rows. The texts are ids of texts.

    TableEnum::QuestType questType() const { return hasItem() ? Row().questType : TableEnum::QuestType::Tutorial; }
    std::int32_t level() const { return Row().level; }
    std::string_view npcName() const { return Row().npc; }
    std::string_view title() const { return Row().title; }
    std::string_view description() const { return Row().desc; }
    std::string_view story() const { return Row().story; }
    std::string_view npcIconAssetPath() const { return Row().icon; }
    std::string_view nameTag() const { return Row().nameTag; }
    std::string_view triggerName() const { return Row().triggerName; }
    bool hasTrigger() const { return !triggerName().empty(); }
    std::string_view dialogTriggerName() const { return Row().libraryTrigger; }
    std::int32_t rewardUserXp() const { return Row().rewardUserXp; }
    std::int32_t eventGroupID() const { return Row().eventGroupID; }
    TableEnum::AchvCategory achievementCategory() const { return Row().achvCategory; }
    std::int32_t goalComplete() const { return Row().goalComplete; }
    TableEnum::goalCompleteType goalCompleteType() const;
    GoalCompleteStreak goalCompleteStreak() const;
    std::string_view waitingMent() const;
    bool hasStages() const { return !stageIDs.empty(); }
    Goals goals() const { return {goal1, goal2}; }

    // From the server's record.

    std::int32_t current() const;
    /// The share of the goal that is reached; 0 for a quest that has nothing to count.
    float Progress() const;
    QuestClearState clearState() const;
    std::int32_t questRepeat() const;
    bool hasRepeat() const { return questRepeat() != 0; }
    std::int32_t repeatCount() const;
    std::int64_t registeredTime() const;
    /// When it comes back, or else when it ends.
    std::int64_t nextTime() const;
    /// Changes nothing for a quest without a time.
    void SetNextTime(std::int64_t time);
    std::int64_t remainingTime() const;
    bool HasRemainingTime() const;

    NewState newState() const override { return m_newState; }
    void SetNewState(NewState state) override { m_newState = state; }
    bool isNew() const { return m_newState != NewState::Old; }
    void SetIsNew(bool isNew) { m_newState = isNew ? NewState::New : NewState::Old; }
    bool isNewAchievement() const;

    // Whether the quest's button leads there.

    bool HasWorld(std::int32_t id) const { return moveDirect && moveDirect->HasWorld(id); }
    bool HasChapter(std::int32_t id) const { return moveDirect && moveDirect->HasChapter(id); }
    bool HasArea(std::int32_t id) const { return moveDirect && moveDirect->HasArea(id); }
    bool HasStage(std::int32_t id) const { return moveDirect && moveDirect->HasStage(id); }

    // What `Set` fills the members of these names with.

    std::vector<std::int32_t> GetStageIDs() const;
    std::optional<MoveDirect> GetMoveDirect() const { return MoveDirect::Create(Row().directType, Row().directValue); }
    Goals GetGoals() const;

    std::int32_t questID = NO_ID;
    const THQuestList* questListTableItem = nullptr;
    const THGoalTable* goalTableItem = nullptr;
    const THQuestRepeat* optionalQuestRepeatTableItem = nullptr;
    std::shared_ptr<QuestInfo> optionalQuestInfo;
    std::vector<std::int32_t> stageIDs; ///< Where it is played; none for anywhere.
    std::optional<MoveDirect> moveDirect;
    std::optional<GoalValue> goal1;
    std::optional<GoalValue> goal2;
    bool showStory = false;        ///< Its cell shows the story's text.
    std::int32_t libraryStage = 0; ///< Where its story is replayed.
    bool isDummy = false;          ///< It is there to replay its story.
    std::int32_t currentInClient = 0;
    std::function<void()> selectCallback; ///< Set by the list that shows it.

private:
    /// An empty row while the record has none.
    const THQuestList& Row() const;

    NewState m_newState = NewState::Old;
};

using QuestRef = std::shared_ptr<QuestData>;
using Quests = std::vector<QuestRef>;

} // namespace game
