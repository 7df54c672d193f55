/*
 * Plays a queue of battle plans one after another and logs each battle. OnFirstFrame checks the
 * chosen plans, then control goes down from StartSimulation through StartSimulationTest and
 * StartStage to LoadBattle. A battle's end comes back through OnBattleCompleted offline and
 * through the server's FinishStage reply online; both write the logs, leave the battle's scene and
 * let Start pick the next stage, test or plan. The calls in between share the current plan, test
 * and stage, so BeginPlan, BeginTest and BeginStage have to run before anything that reads them.
 */
#include "devtools/simulation/SimulationFrame.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/skills/MASkillBase.h"
#include "client/SceneRoots.h"
#include "core/config/Config.h"
#include "core/config/TestConfig.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "net/packets/StagePackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "state/stages/StageTF.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using LogSimulator::SimulationTeam;
using LogSimulator::SimulationTest;
using LogSimulator::SimulationUnit;

// The finish is read last, when the rules and the inventory have taken it in.
CLASS_TABLE(SimulationFrame, FIELD(selectedTestDataIDList), FIELD(debugGameSpeed), FIELD(useCustomPID),
            FIELD(customPID), FIELD(logFileDirectory), METHOD(OnFinishStage_Online),
            PROTOCOL_METHOD("FinishStage", ZTLogPost))

std::string SimulationFrame::SIMULATOR_SERVER_URL() {
    // Reads the preference's default, not its present value. StorePreferences writes this back, so
    // an address that was set by hand gives way to it during a run.
    return Config::Instance().testConfig().webServerURLPref.defaultValue();
}

void SimulationFrame::OnCreate() {
    // LoadBattle and LeaveBattle both change the scene while this frame's routines go on, so it
    // must not end with the scene it was made in.
    Owner().KeepAcrossScenes();
    s_instance = this;
    ListeningComponent::OnCreate();
}

void SimulationFrame::OnFirstFrame() {
    ListeningComponent::OnFirstFrame();
    // Set ahead of the checks, so isLoadingComplete answers true even if the run is refused.
    completeLoadScene = true;
    if (!TestConfig::IsEditable()) return Fail("It runs in a development build only.");
    // The whole list is built before the first battle, so one bad plan fails the run before any
    // other has been played.
    for (const std::int32_t dataID : selectedTestDataIDList)
        if (!CreateTestData(dataID)) return Fail(engine::Format("Plan {0} can't be run.", dataID));

    m_runState = RunState::Running;
    StartFollowing();
    // Kept for OnLateFrame, which takes an empty reference for a reset of the client.
    m_rules = FindHolder<BattleRuleTF>();
    StorePreferences();
    // An online plan starts to sign in within this call, so the preferences have to be stored by
    // now.
    StartSimulation();
}

bool SimulationFrame::CreateTestData(std::int32_t dataID) {
    // An entry left at 0 fails the run instead of being passed over.
    if (dataID == 0) return false;
    auto plan = LogSimulator::Simulation::CreateSimulation(dataID);
    // Moving the plan out doesn't empty the optional itself, so has_value below still tells
    // whether there was one.
    if (plan) simulationQueue.push_back(std::move(*plan));
    return plan.has_value();
}

void SimulationFrame::StorePreferences() {
    TestConfig& preferences = Config::Instance().testConfig();
    preferences.webServerURLPref.SetManually(SIMULATOR_SERVER_URL());
    preferences.setConfigurationsByPref.SetManually(static_cast<std::int32_t>(SetConfigurationsBy::Customized));
    preferences.useDebugLogPref.SetManually(true);
    preferences.saveLogFilePref.SetManually(true);
}

void SimulationFrame::OnDestroy() {
    // After a run that has ended this is the second call, since End makes it too; in the middle of
    // a run it is the first.
    StopFollowing();
    ListeningComponent::OnDestroy();
}

// Once the state isn't Running, OnFinishStage_Online ignores replies and OnLateFrame stops
// watching the rules. Routines under way aren't stopped here, so a step that fails has to return
// by itself after calling Fail.
void SimulationFrame::End(RunState state) {
    m_runState = state;
    StopFollowing();
}

void SimulationFrame::Fail(const std::string& reason) {
    engine::Log::Warning("[Simulation] " + reason);
    End(RunState::Failed);
}

// From plan to test to stage

void SimulationFrame::StartSimulation() {
    // Running out of plans is the one way to Done.
    if (!BeginPlan()) return End(RunState::Done);
    // The map points at units inside the former plan's tests, which must not be followed once
    // another plan has begun.
    playerSimulationUnits.clear();
    // The file names contain the plan's group, so this has to follow BeginPlan.
    InitLogFile();
    if (isOnlineTest())
        StartSimulation_Online();
    else
        StartSimulation_Offline();
}

void SimulationFrame::StartSimulationTest(std::int32_t testIndex) {
    BeginTest(testIndex);
    // The online routine holds a reference to the test across its waits, so the current test has
    // to stay in place until the routine is through.
    if (isOnlineTest())
        StartRoutine(StartSimulationTest_Online(*curTestData));
    else
        StartSimulationTest_Offline();
}

void SimulationFrame::StartStage(std::int32_t stageIndex) {
    BeginStage(stageIndex);
    StageTF& stages = Holder<StageTF>();
    // RequestStartStage isn't told a stage, so the ID has to be in the holder before the online
    // start.
    stages.SetStageID(curStageData->stageId);
    stages.SetOwnerUserNo(0);
    if (isOnlineTest())
        StartRoutine(StartStage_Online(*curTestData));
    else
        StartStage_Offline(*curTestData);
}

// Both ways of starting a stage end here: the offline one directly, the online one only after the
// server has accepted the start.
void SimulationFrame::LoadBattle() const {
    // For each battle, since the end of the last one has set it back.
    Holder<GameTimerTF>().ChangeRootTimeScale(TimerType::Stage, debugGameSpeed, 0.0f);
    UI::Manager::LoadSceneAsync(BattleScene::NAME);
}

// From a battle's end to the next

void SimulationFrame::OnUnitsMade() {
    // Nobody steers the local team, so it needs an AI as well. Its table ID was put into the same
    // holder before the battle was loaded.
    Holder<BattleDeckTF>().InitializeUserAI(QZActor::localPlayerTeam);
}

// Online the answer is false and nothing is written yet, because the result and the rewards come
// with the server's reply to OnFinishStage_Online.
bool SimulationFrame::OnBattleCompleted(BattleRuleType ruleType, BattleResultType resultType) {
    if (isOnlineTest()) return false;
    OnFinishStage_Offline(ruleType, resultType);
    return true;
}

void SimulationFrame::AddTriggerMobUnit(const engine::Ref<QZActor>& actor) {
    // A mob that is reported twice is taken once, and a null one is ignored. The character is
    // noted right away, since the actor may be gone when the log is written.
    if (actor && triggerMobs.insert({actor->uniqueID(), actor}).second)
        m_mobLogs[actor->uniqueID()].charID = actor->charListTableID();
}

void SimulationFrame::OnLateFrame() {
    if (m_runState == RunState::Running && !m_rules) {
        // Stopped before Fail, or a waiting routine could still go on to start a stage after the
        // run has failed.
        StopAllRoutines();
        return Fail("The client has gone back to its title.");
    }
    // A dead mob's figures are taken while its actor can still be found. This repeats each frame
    // until the actor is gone, so the last reading stays.
    for (auto& [id, log] : m_mobLogs)
        if (const engine::Ref<QZActor> mob = QZActor::Search(id); mob && mob->IsDie()) log.SetActorInfo(id);
}

void SimulationFrame::OnFinishStage_Offline(BattleRuleType ruleType, BattleResultType resultType) {
    // The logs look up the deck's medals by ID, so they have to be written before the medals are
    // removed. There are no rewards offline.
    ExportBattleLog(ruleType, resultType);
    ExportStageLog(resultType, {});
    RemoveMedalsAndEquips();
    StartRoutine(StartNext(resultType == BattleResultType::Success));
}

void SimulationFrame::OnFinishStage_Online(const FinishStageResponse& response) {
    if (m_runState != RunState::Running || !isOnlineTest()) return;
    // Nothing is logged for a finish that the server turned down; the battle is played again
    // without being counted.
    if (!response.IsSuccess()) {
        StartRoutine(PlayAgain());
        return;
    }
    const auto resultType = static_cast<BattleResultType>(response.finishStage);
    ExportBattleLog(Holder<BattleRuleTF>().ruleType(), resultType);
    ExportStageLog(resultType, response.rewards);
    StartRoutine(StartNext(resultType == BattleResultType::Success));
}

/// The end of the battle's scene would take back what the next battle's start has set.
engine::Routine SimulationFrame::LeaveBattle() {
    constexpr const char* EmptyScene = "EmptyScene";
    UI::Manager::LoadSceneAsync(EmptyScene);
    // Waits for both the name and the end of loading, so that the next battle's settings aren't
    // made while the change of scene is still under way.
    while (UI::Manager::curSceneName() != EmptyScene || UI::Manager::doSceneLoading())
        co_await engine::NextFrame();
    // Emptied only after the scene has gone, so a mob made in its last frames can't get into the
    // next battle's log.
    triggerMobs.clear();
    m_mobLogs.clear();
}

engine::Routine SimulationFrame::PlayAgain() {
    co_await LeaveBattle();
    StartNextSimulation(CountUp::No);
}

engine::Routine SimulationFrame::StartNext(bool isClear) {
    co_await LeaveBattle();
    // With setRetryStage at 0 a defeat moves on just as a win does; any other value sends a defeat
    // to RetrySimulation. The current stage is still the one just played, as the progress moves
    // only in the calls below.
    if (isClear || curStageData->setRetryStage == 0)
        StartNextSimulation(CountUp::Yes);
    else
        RetrySimulation();
}

void SimulationFrame::StartNextSimulation(CountUp countUp) {
    Start(NextAfterBattle(countUp));
}

void SimulationFrame::RetrySimulation() {
    const std::optional<Next> next = NextAfterDefeat();
    if (!next)
        return Fail(
            engine::Format("The stage to go back to, {0}, isn't one of the test's.", curStageData->setRetryStage));
    Start(*next);
}

// Stage and Test start at the indices as they stand now, so the progress must have settled them
// before. Plan leaves the choice to BeginPlan, which may also end the run.
void SimulationFrame::Start(Next next) {
    switch (next) {
    case Next::Stage:
        return StartStage(curTestStageIndex);
    case Next::Test:
        return StartSimulationTest(curTestIndex);
    case Next::Plan:
        return StartSimulation();
    }
}

// Offline

void SimulationFrame::StartSimulation_Offline() {
    Holder<UserInfoTF>().SetUserCustomizeInfo(UserPartsData::CreateDummyData());
    StartSimulationTest(0);
}

void SimulationFrame::StartStage_Offline(const SimulationTest& testData) {
    CreateMedalAndSetDeck(testData);
    // What the server's reply to a start would have done.
    BattleRuleTF& rules = Holder<BattleRuleTF>();
    rules.stageListTableID = curStageID();
    rules.ResetGamePlayLog();
    LoadBattle();
}

void SimulationFrame::CreateMedalAndSetDeck(const SimulationTest& testData) {
    // Gives each battle its own block of IDs. With totalStagePlayCount at 3 the player's medals
    // start at 310 and the enemy's at 320, and the next count starts at 410. A deck may therefore
    // have ten slots at most. The count is widened first, so the product can't overflow 32 bits.
    const std::int64_t battleNumber = std::int64_t{totalStagePlayCount} * 100;
    Holder<BattleDeckTF>().userAITableID = testData.playerTeam.tagAI;
    Holder<DeckTF>().GetCurrentDeckHelper()->SetDeck(CreateMedals(testData.playerTeam, battleNumber + 10));
    if (!testData.enemyTeam) return;

    AsyncPvPTF& opponent = Holder<AsyncPvPTF>();
    opponent.userAITableID = testData.enemyTeam->tagAI;
    std::ranges::copy(CreateMedals(*testData.enemyTeam, battleNumber + 20), opponent.enemyDeck.begin());
}

std::vector<unique::id> SimulationFrame::CreateMedals(const SimulationTeam& team, std::int64_t firstNumber) const {
    // Slots without a character keep an empty ID, and numbers go by slot: from 310 on, units in
    // slots 0 and 2 get 310 and 312. The team must have an entry for each slot, or at() throws.
    std::vector<unique::id> deck(BattleDeckTF::deckCount);
    for (std::int32_t index = 0; index < std::ssize(deck); ++index) {
        const SimulationUnit& unit = team.units.at(index);
        if (unit.charID == 0) continue;
        if (const auto medal = CreateMedalAndEquip(unique::id::Create(firstNumber + index), unit))
            deck[index] = medal->uniqueID();
    }
    return deck;
}

engine::Ref<QZMedal> SimulationFrame::CreateMedalAndEquip(const unique::id& uniqueID,
                                                          const SimulationUnit& data) const {
    // The item shares its medal's number, which lets RemoveMedalsAndEquips find both by one ID. It
    // is made first because the medal is given that number only if there is an item, and 0
    // otherwise.
    const engine::Ref<QZItem> item = CreateEquipItem(uniqueID.osn, data);
    const auto skills = MASkillBase::GetSkillTableIDList(data.charID, data.atkLv, data.activeLv, data.tagLv);
    return QZMedal::Create(uniqueID.usn, uniqueID.osn, data.charID, data.charLevel, 0,
                           static_cast<std::int32_t>(data.GetRank(data.charLevel)),
                           skills.value_or(MASkillBase::Numbers()), 0, item ? uniqueID.osn : 0, 0, false, "", false);
}

engine::Ref<QZItem> SimulationFrame::CreateEquipItem(std::int64_t uniqueID, const SimulationUnit& data) const {
    const LogSimulator::UnitEquipSetting* setting = data.GetEquipSetting(data.charLevel);
    if (!setting || !setting->hasData()) return nullptr;
    // A medal looks for its item under its own owner, who may be another than this plan's.
    return QZItem::Create(unique::id::Create(uniqueID).usn, uniqueID, setting->equipItemID, true, setting->grade,
                          setting->optionData, false);
}

// Works from the IDs in the two decks, so it has to run before the next battle fills them anew.
// Empty slots and medals without an item go through the same two calls.
void SimulationFrame::RemoveMedalsAndEquips() {
    const auto remove = [](const unique::id& id) {
        QZMedal::Remove(id);
        QZItem::Remove(id);
    };
    std::ranges::for_each(Holder<DeckTF>().GetCurrentDeck(), remove);
    std::ranges::for_each(Holder<AsyncPvPTF>().enemyDeck, remove);
}

} // namespace game
