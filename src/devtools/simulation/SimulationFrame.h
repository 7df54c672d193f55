/// Plays a designer's plans of battles without a player, and writes each battle and each fighter into two CSV files.
///
/// An offline plan makes its medals in the client and asks no server. An online plan plays with a real account, which
/// the GM tool sets up. The frame lives through the changes of scene that it causes, and does nothing in a player's
/// build.
#pragma once

#include "battle/flow/BattleObserver.h"
#include "core/ISceneFrame.h"
#include "devtools/simulation/SimulationLogs.h"
#include "devtools/simulation/SimulationProgress.h"
#include "engine/base/OrderedMap.h"
#include "net/http/ListeningComponent.h"
#include "records/UniqueId.h"
#include "records/server/WealthRecords.h"

namespace game {

class BattleRuleTF;
class QZActor;
class QZItem;
class QZMedal;
struct FinishStageResponse;
struct PreLoginResponse;

class SimulationFrame : public ListeningComponent,
                        public ISceneFrame,
                        public SimulationProgress,
                        private BattleObserver {
    ENGINE_CLASS(SimulationFrame, ListeningComponent)

public:
    static constexpr const char* SceneName = "SimulationScene";
    /// The test server that the development build was given.
    static std::string SIMULATOR_SERVER_URL();

    /// Failed: a plan was refused, or a step of an online plan went wrong; the log tells which.
    enum class RunState { Waiting, Running, Done, Failed };

    using Result = std::function<void(bool succeeded)>;
    using Units = engine::OrderedMap<unique::id, LogSimulator::SimulationUnit*>;
    using RankTargets = std::vector<std::pair<engine::Ref<QZMedal>, TableEnum::RANK>>;
    using EquipTargets = std::vector<std::pair<engine::Ref<QZMedal>, LogSimulator::UnitEquipSetting>>;

    /// The one that was made last.
    static engine::Ref<SimulationFrame> Instance() { return s_instance; }

    bool isLoadingComplete() override { return completeLoadScene; }
    RunState runState() const { return m_runState; }

    // What becomes of a battle.

    /// While its units still exist.
    void OnFinishStage_Offline(BattleRuleType ruleType, BattleResultType resultType);
    void AddTriggerMobUnit(const engine::Ref<QZActor>& actor);

    // Equipment for an online account. No run asks for it by itself.

    /// The medals that don't wear what their level's band says.
    static EquipTargets FindEquipTargets(const Units& units);
    engine::Routine GMToolRequest_CreateEquip(EquipTargets targets, Result result) const;
    static engine::Routine RequestEquipItem(EquipTargets targets, Result result);

    // The result files.

    struct StageTime {
        std::int32_t finishTime = 0;
        std::array<std::int32_t, 3> waves{}; ///< 0 for one that wasn't won; a last wave counts only as the third
    };
    static StageTime GetStageTime(bool isClear);
    /// "Goods-1-500,Equip-201-1"
    static std::string GetRewardInfoString(const RecordList<RewardInfo>& rewards);

    // Settings, which count until its first frame.

    std::vector<std::int32_t> selectedTestDataIDList; ///< THsimulationTestData
    float debugGameSpeed = 2.0f;
    bool useCustomPID = false;
    std::string customPID;
    std::string logFileDirectory; ///< empty: the application's data

    // The state of the run, for others to read.

    Units playerSimulationUnits; ///< online: the account's medal for each unit
    engine::OrderedMap<unique::id, engine::Ref<QZActor>> triggerMobs;
    std::int64_t userNo = 0; ///< 0 offline
    std::string stageLogFilePath;
    std::string battleLogFilePath;

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    // What the battle tells while a run is on.

    bool HasPlayer() const override { return false; }
    void OnUnitsMade() override;
    void OnMobMade(const engine::Ref<QZActor>& mob) override { AddTriggerMobUnit(mob); }
    bool OnBattleCompleted(BattleRuleType ruleType, BattleResultType resultType) override;

    // The run.

    bool CreateTestData(std::int32_t dataID);
    static void StorePreferences();
    void StartSimulation();
    void StartSimulationTest(std::int32_t testIndex);
    void StartStage(std::int32_t stageIndex);
    void LoadBattle() const;
    void OnFinishStage_Online(const FinishStageResponse& response);
    engine::Routine LeaveBattle();
    engine::Routine PlayAgain();
    engine::Routine StartNext(bool isClear);
    void StartNextSimulation(CountUp countUp);
    void RetrySimulation();
    void Start(Next next);
    void End(RunState state);
    void Fail(const std::string& reason);

    // Offline.

    void StartSimulation_Offline();
    void StartSimulationTest_Offline() { StartStage(0); }
    void StartStage_Offline(const LogSimulator::SimulationTest& testData);
    void CreateMedalAndSetDeck(const LogSimulator::SimulationTest& testData);
    std::vector<unique::id> CreateMedals(const LogSimulator::SimulationTeam& team, std::int64_t firstNumber) const;
    engine::Ref<QZMedal> CreateMedalAndEquip(const unique::id& uniqueID,
                                             const LogSimulator::SimulationUnit& data) const;
    engine::Ref<QZItem> CreateEquipItem(std::int64_t uniqueID, const LogSimulator::SimulationUnit& data) const;
    static void RemoveMedalsAndEquips();

    // Online.

    void StartSimulation_Online();
    void OnCreateAccount(bool result, std::int64_t createdUserNo);
    std::string GetPID() const;
    static engine::Routine SignIn(std::string pID, std::optional<PreLoginResponse>& session);
    static engine::Routine CreateAccount(std::string pID, std::function<void(bool, std::int64_t)> result);
    static engine::Routine Login(std::string pID, Result result);
    static std::optional<std::vector<unique::id>> GetLobbyDeck(std::span<const std::int32_t> characters);
    engine::Routine StartSimulationTest_Online(LogSimulator::SimulationTest& testData);
    engine::Routine GMToolRequest_AccountSetting(const LogSimulator::SimulationTest& testData, Result result) const;
    engine::Routine StartStage_Online(LogSimulator::SimulationTest& testData);
    void SetPlayerSimulationUnits(LogSimulator::SimulationTest& testData);
    static RankTargets FindRankUpTargets(const Units& units);
    engine::Routine GMToolRequest_RankUp(RankTargets targetMedals, Result result) const;
    static void SetDeck(const Units& simulationUnits);

    // The result files.

    void InitLogFile();
    std::string GetLogFilePath(const std::string& logFileDir, std::string_view logName) const;
    static void CreateLogFile(const std::string& filePath, const engine::ClassTable& type);
    static void ExportLog(const std::string& filePath, const std::string& log);
    void ExportBattleLog(BattleRuleType ruleType, BattleResultType resultType) const;
    void ExportStageLog(BattleResultType resultType, const RecordList<RewardInfo>& rewards) const;

    static inline engine::Ref<SimulationFrame> s_instance;

    bool completeLoadScene = false;
    RunState m_runState = RunState::Waiting;
    engine::Ref<BattleRuleTF> m_rules; // a reset ends it, and the run with it
    /// What is known of each mob. Most are gone when their battle ends.
    std::unordered_map<unique::id, SimulationBattleLog> m_mobLogs;
};

} // namespace game
