/// The stages of the game: which are open, which one the player has chosen, whether the world is in its day or its
/// night, the ways to the maps, and the requests that start a battle.
#pragma once

#include "core/ITFBase.h"
#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "records/server/ServerRecord.h"
#include "state/stages/UnlockTree.h"

#include <mutex>

namespace game {

struct FinishStageResponse;
struct LoginResponse;
struct MurrowTrainStartResponse;
struct OpenStage;
struct OpenStagesResponse;
struct OpenedWorld;
struct PossibleStageResponse;

class StageTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(StageTF, ListeningComponent)

public:
    using StageType = TableEnum::StageType;
    using WorldMode = TableEnum::WorldMode;
    using StageRows = std::vector<const THStageList*>;
    using ResultCallback = std::function<void(bool succeeded)>;

    static constexpr std::int32_t INVALID_WORLD_GROUP = 0;
    static constexpr std::int32_t INVALID_WORLD_ID = 0;
    static constexpr std::int32_t INVALID_CHAPTER_ID = 0;
    static constexpr std::int32_t INVALID_AREA_ID = 0;
    static constexpr std::int32_t INVALID_STAGE_ID = 0;
    static constexpr std::int32_t INVALID_STAGE_GROUP = 0;
    static constexpr std::int32_t OPEN_TYPE_CHAPTER = 1;
    static constexpr std::int32_t OPEN_TYPE_AREA = 2;

    // One level up in the tables; 0 without a row.

    static std::int32_t GetAreaID(std::int32_t stageID);
    static std::int32_t GetChapterID(std::int32_t areaID);
    static std::int32_t GetWorldID(std::int32_t chapterID);
    static std::int32_t GetWorldGroup(std::int32_t worldID);

    // All stages below, in the order of the tables. The list is absent where there is no row one level down.

    static engine::NullableList<const THStageList*> GetStageListItemsByAreaID(std::int32_t areaID);
    static engine::NullableList<const THStageList*> GetStageListItemsByChapterID(std::int32_t chapterID);
    static engine::NullableList<const THStageList*> GetStageListItemsByWorldID(std::int32_t worldID);
    static engine::NullableList<const THStageList*> GetStageListItemsByWorldGroup(std::int32_t worldGroup);

    // What is open. Nothing is before the login, and a login ends the tree with all its nodes.

    Unlocked* unlocked() const { return m_unlocked.get(); }
    bool IsWorldUnlocked(std::int32_t worldID) const;
    bool IsChapterUnlocked(std::int32_t chapterID) const { return GetUnlockedChapter(chapterID) != nullptr; }
    bool IsAreaUnlocked(std::int32_t areaID) const;
    bool IsStageUnlocked(std::int32_t stageID) const { return GetUnlockedStage(stageID) != nullptr; }
    UnlockedChapter* GetUnlockedChapter(std::int32_t chapterID) const;
    UnlockedStage* GetUnlockedStage(std::int32_t stageID) const;
    /// Lets the next question see what has changed.
    void RefreshCleared();

    bool UnlockStages(const RecordList<OpenStage>& openStages);
    // False where there are no stages. What these add shows after `RefreshCleared`.
    bool UnlockStage(std::int32_t openType, std::int32_t id);
    bool UnlockChapter(std::int32_t chapterID) { return AddStages(GetStageListItemsByChapterID(chapterID)); }
    bool UnlockArea(std::int32_t areaID) { return AddStages(GetStageListItemsByAreaID(areaID)); }

    // What the player has chosen.

    std::int32_t worldGroup() const { return m_worldGroup; }
    /// The group's world for the mode that held when the group was set.
    std::int32_t worldID() const { return m_worldID; }
    std::int32_t ChapterID() const { return m_chapterID; }
    std::int32_t StageID() const { return m_stageID; }
    std::int32_t LastClearStageID() const { return m_lastClearStageID; }
    /// Who has opened the wanted dungeon that is played; 0 for other stages.
    std::int64_t OwnerUserNo() const { return m_ownerUserNo; }
    /// Whose medal is in the deck, and in which slot, from 1.
    std::int64_t FriendUsn() const { return m_friendUsn; }
    std::int32_t FriendDeckIndex() const { return m_friendDeckIndex; }
    /// The characters that the chosen stage may give.
    const std::vector<std::int32_t>& expectanceRewardMedalCharTableID() const { return m_expectedCharacters; }

    const THWorldTable* CurrentWorld() const;
    const THChapterTable* CurrentChapter() const;
    std::int32_t CurrentAreaID() const { return GetAreaID(m_stageID); }
    // These two answer without a holder too: null and None.
    static const THStageList* CurrentStage();
    static StageType CurrentStageType();

    /// Tells `OnChangedWorld`.
    void SetWorldGroup(std::int32_t worldGroup);
    void SetWorldGroupQuietly(std::int32_t worldGroup);
    static std::int32_t CalculateWorldID(std::int32_t worldGroup);
    void SetChapterID(std::int32_t chapterID) { m_chapterID = chapterID; }
    // These two also choose all that lies above it in the tables.
    void ChooseChapter(std::int32_t chapterID);
    void ChooseStage(std::int32_t stageID, std::int64_t ownerUserNo);
    void SetStageID(std::int32_t stageID) { m_stageID = stageID; }
    void SetOwnerUserNo(std::int64_t ownerUserNo) { m_ownerUserNo = ownerUserNo; }
    void SetStageIDWithOwnerUserNo(std::int32_t stageID, std::int64_t ownerUserNo);
    /// Keeps a stage to return to while a story is replayed.
    void BackupStageID(std::int32_t stageID) { m_backupStageID = stageID; }
    void RevertStageID() { m_stageID = m_backupStageID; }
    /// Takes only ids above 0.
    void SetLastClearStageID(std::int32_t stageID);
    void SetFriendInfo(std::int64_t friendUsn, std::int32_t friendDeckIndex);
    void ResetFriendInfo() { SetFriendInfo(0, 0); }

    engine::BoundEvent<> OnChangedWorld;

    // Day and night. It is day until a quest has opened the night.

    static bool EnableWorldNight();
    static WorldMode GetWorldType();
    static bool SetWorldType(WorldMode worldType);
    /// DayOrNight always holds.
    static bool HasWorldType(WorldMode worldMode);
    /// Changes to that mode if it must, or tells the player why it can't.
    static bool ToggleWorldMode(WorldMode worldType);
    static bool IsWorldDay() { return GetWorldType() == WorldMode::Day; }
    static bool IsWorldNight() { return GetWorldType() == WorldMode::Night; }
    static bool IsNightStage(std::int32_t stageID);

    static inline engine::BoundEvent<WorldMode> onChangeDayAndNight;

    // Kept for each user on the device.

    static std::string GetKeyOfNewStateState(std::int32_t stageID);
    static NewState GetNewStateOfStage(std::int32_t stageID);
    static void SetNewStateOfStage(std::int32_t stageID, NewState value);
    static bool IsNewStage(std::int32_t stageID) { return GetNewStateOfStage(stageID) != NewState::Old; }
    /// Stores the difficulty of the chosen stage, if it is a weekly one.
    void SaveWeeklyDungeonDifficulty() const;
    static void SaveWeeklyDungeonDifficulty(std::int32_t chapterID, std::int32_t difficulty);
    std::int32_t GetWeeklyDungeonDifficulty() const { return GetWeeklyDungeonDifficulty(m_chapterID); }
    static std::int32_t GetWeeklyDungeonDifficulty(std::int32_t chapterID);

    // Kinds of stages. "All" is of every kind that has several types.

    static bool IsPVE(StageType stageType);
    static bool IsPVP(StageType stageType);
    static bool IsWeeklyDungeon(StageType stageType);
    static bool IsMultiPlay(StageType stageType) { return stageType == StageType::Pvp; }
    static bool IsStandAlone(StageType stageType) { return stageType == StageType::EventRental; }

    // A stage that stands alone lends a medal for one slot, and sets the level of all.

    static bool isRevisedData() { return IsStandAlone(CurrentStageType()); }
    static bool UseRevisedData(std::int32_t deckType);
    static bool isFixedSlot(std::int32_t slotIndex, std::int32_t deckType);
    static bool isFixedSlotMedal(std::int32_t medalID, StageType stageType);
    /// 0 for other stages.
    static std::int32_t GetRevisedLevel(std::int32_t stageID);
    static std::int32_t GetRevisedLevel(std::int32_t stageID, std::int32_t deckType);
    /// Gives the medals of the current deck their own levels back.
    static void ClearRevisedData();
    void OnBattleEnded() override { ClearRevisedData(); }

    // The ways to the maps. "Toggle" changes between day and night where the chapter needs it. False is for a target
    // that can't be reached. An absolute link takes the place of the open views.

    void MoveTo(TableEnum::directType directType, std::int32_t directValue, std::int32_t questID);
    static void MoveToWorldMap();
    static void MoveToWorldMap(std::int32_t worldGroup, std::int32_t chapterID);
    bool ToggleAndMoveToWorldMap(std::int32_t chapterID);
    bool ToggleAndMoveToChapterMap(std::int32_t areaID, std::int32_t questID);
    bool ToggleAndMoveToChapterMap(std::int32_t chapterID, bool absoluteDeepLink);
    bool ToggleAndMoveToChapterMap(std::int32_t chapterID, std::int32_t areaID, std::int32_t questID,
                                   bool absoluteDeepLink);
    bool MoveToChapterMap(std::int32_t chapterID, std::int32_t areaID, std::int32_t questID,
                          TableEnum::ChapterType chapterType, bool absoluteDeepLink);
    static void MoveToEventStages();
    void MoveToStage(std::int32_t stageID, std::int64_t ownerUserNo);

    /// Listeners that any thread may add or remove.
    class SharedEvent {
    public:
        void Add(engine::Callback<> listener);
        void Remove(const engine::Callback<>& listener);
        void Call() const;

    private:
        mutable std::mutex m_lock;
        std::vector<engine::Callback<>> m_listeners;
    };
    /// Raised before a move by an absolute link.
    SharedEvent onMoveToChapterMap;

    // What a stage costs. An overload multiplies that.

    static std::int32_t GetTicketCount(std::int32_t stageID, bool useOverload);
    static std::int32_t GetTicketCount(const THStageList* stage, bool useOverload);
    static std::int32_t GetOverloadMultiple(const THStageList* stage);
    /// Whether the player can pay; if not, a popup says so.
    static bool CheckTicketCount(const THStageList& stage, bool useOverload);

    static void RequestPossibleStage(std::int32_t stageListTableID, ResultCallback callback = nullptr);
    // These start the chosen stage with the current deck.
    void RequestStartStage(bool useOverload, ResultCallback result = nullptr);
    void RequestStartStageForStandAlone(ResultCallback result = nullptr) const;
    void RequestMurrowTrainStart(ResultCallback result = nullptr);

private:
    bool AddStages(const StageRows& rows);
    /// Gives the areas that the list names.
    std::vector<std::int32_t> PlantTree(const RecordList<OpenedWorld>& openedWorlds);
    /// Puts the chosen stage, the deck and the friend in it into a request.
    template <class Request>
    Request MakeStartRequest();

    void OnRevsLogin(const LoginResponse& response);
    void OnRecvUnlockStage(const OpenStagesResponse& response);
    void OnRecvPossibleStage(const PossibleStageResponse& response);
    void OnRecvStartStage();
    void OnRecvMurrowTrainStart(const MurrowTrainStartResponse& response);
    void OnRecvFinishStage(const FinishStageResponse& response);

    std::unique_ptr<Unlocked> m_unlocked;
    std::int32_t m_worldGroup = INVALID_WORLD_GROUP;
    std::int32_t m_worldID = INVALID_WORLD_ID;
    std::int32_t m_chapterID = 101;
    std::int32_t m_stageID = -1;
    std::int32_t m_backupStageID = -1;
    std::int32_t m_lastClearStageID = 0;
    std::int64_t m_ownerUserNo = 0;
    std::int64_t m_friendUsn = 0;
    std::int32_t m_friendDeckIndex = -1;
    std::vector<std::int32_t> m_expectedCharacters;
};

} // namespace game
