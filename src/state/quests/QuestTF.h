/// The player's quests and achievements, in the lists that screens, maps and triggers ask.
///
/// A quest is in `playingOrWaitingQuests` and, the same record, in at most one other list. An achievement is in its own
/// list alone. A search for one quest answers null for none.
#pragma once

#include "core/ITFBase.h"
#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "records/server/ServerRecord.h"
#include "state/quests/QuestCounters.h"
#include "state/quests/QuestList.h"

#include <unordered_set>

namespace game {

class StageTF;
struct CompleteQuestResponse;
struct FriendLobbyLikeItResponse;
struct GetQuestListResponse;
struct GetQuestRewardResponse;
struct LoginResponse;
struct Quest;
struct THStageList;
struct THStageRepeat;

class QuestTF : public ListeningComponent, public ITFBase, public QuestCounters {
    ENGINE_CLASS(QuestTF, ListeningComponent)

public:
    using QuestType = TableEnum::QuestType;
    using ClearState = QuestClearState;
    using GoalCompleteStreak = QuestData::GoalCompleteStreak;
    using CompareType = QuestData::CompareType;
    using CompareCondition = QuestData::CompareCondition;
    /// The tables' goals go by TableEnum::goalValueType, whose numbers differ.
    enum class GoalCondition : std::int32_t {
        None,
        ItemType,
        ItemID,
        Rank,
        Grade,
        Soul,
        Level,
        WinOrLose,
        ChapterID,
        StageID,
        CharacterID,
        Group,
        Ability,
        Survive,
        Tribe,
        SNSChannel,
        Seconds,
        QuestType,
        Damage
    };
    using QuestIDs = std::vector<std::int32_t>;
    using RewardCallback = std::function<void(bool succeeded, const GetQuestRewardResponse&)>;

    // Switches for developers: every quest item drops; drops are logged.
    static constexpr bool cheatGetQuestItem100Percents = false;
    static constexpr bool showGetQuestItemLog = false;

    static engine::Ref<StageTF> stageTF();

    QuestListForAll playingOrWaitingQuests{"playingOrWaitingQuests"};
    QuestListForData playingStoryQuests{"playingStoryQuests"};
    QuestListForData playingOrWaitingMissionQuests{"playingOrWaitingMissionQuests"};
    QuestListForData playingOrWaitingEventQuests{"playingOrWaitingEventQuests"};
    QuestListForData playingOrWaitingAchievements{"playingOrWaitingAchievements"};
    QuestListForData seasonLimitedQuests{"seasonLimitedQuests"};
    QuestListForData seasonWeeklyQuests{"seasonWeeklyQuests"};
    QuestListForData seasonDailyQuests{"seasonDailyQuests"};

    /// The list for screens that such a quest goes to; null for none.
    QuestListForData* GetQuestList(QuestType questType, std::int32_t eventGroupID);
    /// Like `GetQuestList`, for quests outside seasons, and without achievements.
    QuestListForData* GetCategorizedPlayingQuests(QuestType questType);

    // Adding tells whether the quest was listed.

    bool AddQuestOrAchievement(const QuestRef& quest);
    bool AddQuestOrAchievementFromQuestInfo(std::shared_ptr<QuestInfo> info, bool isNew);
    /// Lists the quest if the player has come as far as it requires.
    bool AddQuestOrAchievementFromTable(const THQuestList* row);
    /// The server tells only of the achievements that have moved.
    void AddAchievementsFromTable();
    /// A quest that comes back loses its mark as rewarded too.
    void RemoveQuest(QuestRef quest);
    void RemoveAchievement(QuestRef quest);
    void RemoveQuestOrAchievement(const QuestRef& quest);
    void RemoveQuests(Quests quests);

    // For the replay of a quest's story. A quest that is listed anyway stays so.

    bool AddQuestForDialog(const THQuestList* row);
    void RemoveQuestForDialog(std::int32_t questID);

    // Rewards that have been taken.

    /// In the order in which they were learned.
    const QuestIDs& rewardedQuestsOrAchievements() const { return m_rewarded; }
    /// With `alsoZero`, 0 counts as rewarded: it stands for no quest where one may be required.
    bool IsRewarded(std::int32_t questID, bool alsoZero = false) const;
    /// The quest that this setting of the game names.
    bool IsRewardedQuestCheckByGameConfig(std::string_view key) const;
    void SetRewarded(QuestData& quest);
    void AddRewardedQuest(std::int32_t questID);
    bool RemoveRewardedQuestIfExists(std::int32_t questID);

    // The state of one quest or achievement.

    bool IsPlayingOrWaiting(std::int32_t questID) const;
    bool IsCleared(std::int32_t questID) const;
    bool IsQuestState(std::int32_t questID, ClearState state) const;
    bool IsCompleteOrRewardedQuestOrAchievement(std::int32_t id) const { return IsRewarded(id) || IsCleared(id); }
    /// Whether one of them was completed by skipping it.
    bool IsSkipQuests(const QuestIDs& ids) const;
    const QuestIDs& skipQuests() const { return m_skipQuests; }

    // Counts and times.

    std::int32_t GetClearedCountOfStory() const;
    std::int32_t GetClearedCountOfMission() const;
    /// How many the player has cleared in this week.
    std::int32_t GetClearedCountByType(QuestType type) const;
    const std::unordered_map<QuestType, std::int32_t>& clearedCountsByType() const { return m_clearedCountsByType; }
    /// When the week's counts start anew.
    std::int64_t ResetTime() const { return m_resetTime; }
    /// The last one that was rewarded.
    std::int32_t LastMainQuestID() const { return m_lastMainQuestID; }
    void UpdateLastMainQuestID(const QuestIDs& rewardedQuestIDs);

    // Searches.

    /// Unknown ids are left out.
    Quests GetQuestDataList(const QuestIDs& ids) const;
    /// The ids that a reply tells as cleared, but for those of `tutoID`.
    static QuestIDs GetCompleteQuest(const std::shared_ptr<Quest>& quest, const QuestIDs& tutoID = {});
    QuestRef GetPlayingMainQuest();
    /// The listed quests of that type, in any state.
    Quests GetPlayingQuestList(QuestType type);
    /// The quests that the chosen stage can move on.
    Quests GetInGameQuests();
    QuestRef GetQuestFromLibraryStage(std::int32_t libraryStageID);
    bool HasMoveToTutorialQuest() const;
    bool HasPlayingQuestTrigger(QuestType questType, const QuestIDs& arrExceptedQuestID = {}) const;
    // False without a holder.
    static bool HasPlayingTutorialQuestTrigger(const QuestIDs& exceptedQuestIDs = {});
    static bool HasPlayingTutorialQuestTrigger(std::int32_t exceptedQuestID);

    // The maps show playing quests that are neither a season's nor limited, and only in what is unlocked.

    QuestRef GetQuestFromStageIDs(std::int32_t stageID, bool possibleNotPlaying);
    QuestRef GetQuestByAreaIDFromStageIDs(std::int32_t areaID);
    QuestRef GetQuestByAreaIDFromMoveDirect(std::int32_t areaID);
    Quests GetQuestsByChapterIDFromMoveDirect(std::int32_t chapterID);
    std::vector<QuestType> GetQuestsTypesByChapterID(std::int32_t chapterID);

    /// What an area offers to play: one stage, or a choice of stages.
    struct AreaStages {
        const THStageList* stageListItem = nullptr;
        std::vector<const THStageRepeat*> stageRepeatItems = {};
        std::int32_t directStageID = 0; ///< Would count before both; no quest names one.
    };
    std::optional<AreaStages> GetStagesWithQuestByAreaID(std::int32_t areaID);
    /// Without a quest, the area's first stage.
    std::optional<AreaStages> GetStagesByQuestOrDefault(std::int32_t areaID, bool checkUnlock);
    /// Whether its area still offers that stage.
    bool IsRetryStage(const THStageList& stage);

    // The client's own counts.

    Quests GetQuests(GoalKind kind, const ExtraParameters& parameters, const CheckQuestCallback& check);
    Quests LoopQuests(GoalKind kind, SetValue setValue, std::int32_t value, const ExtraParameters& parameters,
                      const CheckQuestCallback& check, bool doTriggerEvent) override;
    /// Back to the server's.
    void ResetCurrentInClient();

    // Requests. A reward without room isn't asked for: a popup says so, and the answer is false.

    static bool IsPossibleToGetReward(const QuestData& quest);
    static bool GetReward(const QuestData& quest, RewardCallback callback = nullptr);
    static bool GetRewards(const Quests& quests, RewardCallback callback = nullptr, bool doNotCheckInventory = false);
    /// `quests` gets the cleared achievements of the category.
    bool GetAchievementRewards(TableEnum::AchvCategory category, Quests& quests, RewardCallback callback = nullptr);
    void CompleteQuest(std::int32_t questID, bool isSkip, std::function<void(bool succeeded)> action = nullptr);
    static void GetList(std::int32_t type, std::int32_t questID, std::int64_t delta,
                        std::function<void(bool succeeded, const GetQuestListResponse&)> callback = nullptr);

    // What the server tells.

    void SetQuest(const Quest& quest);
    /// Does nothing if `questInfo` is absent.
    bool SetQuestArray(const QuestIDs& rewardedIDs, const RecordList<QuestInfo>& questInfo, bool isNew);
    /// Missions whose time has come wait a little longer, until the server has their successors. Tells whether any do.
    bool AddNextTimeInMissionQuests();
    /// Removes the event quests whose time is over. Tells whether there were any.
    bool RemoveEventQuests();

    /// A callback is called when a reply has changed the lists, and once however often it was added.
    void AddRefreshCallback(const engine::Callback<>& callback);
    void RemoveRefreshCallback(const engine::Callback<>& callback) { m_onRefresh.Remove(callback); }
    void OnRefreshCallback() const { m_onRefresh.Call(); }
    /// Raised after every reply that may bring quests.
    engine::BoundEvent<> onGetRewards;

private:
    QuestRef FindQuestOrAchievement(std::int32_t questID) const;
    void RemoveRewardedQuestsOrAchievementsInPlaying();
    void AddOrSetQuestsOrAchievementsFromQuestInfo(const RecordList<QuestInfo>& questInfo, bool isNew);
    static void ReportAchievement(const QuestIDs& comIDs);

    void OnReceiveQuests(const GetQuestRewardResponse& response);
    void OnReceiveQuestsWhenLogin(const LoginResponse& response);
    void OnRecvFriendLobbyLikeIt(const FriendLobbyLikeItResponse& response);
    void OnReceiveQuestsWhenGetQuestList(const GetQuestRewardResponse& response) { OnReceiveQuests(response); }
    void OnReceiveQuestsWhenGetQuestReward(const GetQuestRewardResponse& response) { OnReceiveQuests(response); }
    void OnReceiveQuestsWhenStartOrFinishStage(const GetQuestRewardResponse& response);
    void OnReceiveQuestsWhenCompleteQuest(const CompleteQuestResponse& response);

    QuestIDs m_rewarded;
    std::unordered_set<std::int32_t> m_rewardedSet; // the same ids, to be found fast
    QuestIDs m_skipQuests;
    std::unordered_map<QuestType, std::int32_t> m_clearedCountsByType;
    std::int64_t m_resetTime = 0;
    std::int32_t m_lastMainQuestID = 0;
    engine::BoundEvent<> m_onRefresh;
};

} // namespace game
