// Whole runs are the journey "simulation".

#include "devtools/simulation/SimulationFrame.h"

#include "battle/flow/BattleFrame.h"
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "core/config/Config.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "tests/DevelopmentBuild.h"
#include "tests/client/PlayerFixture.h"
#include "triggers/ai/autoplay/QZUserAITriggerSystem.h"

namespace game::LogSimulator {
namespace {

using Ids = std::vector<std::int32_t>;
using enum TableEnum::RANK;

TEST(Simulation, ListsOfIdsHaveRangesAndNoDoubles) {
    const std::pair<const char*, std::optional<Ids>> cases[] = {
        {"5,1-3,2", Ids{5, 1, 2, 3}},   {"5-3", Ids{}},
        {"1-2-9", Ids{1, 2}},           {"", std::nullopt},
        {"1,,2", std::nullopt},         {"1-x", std::nullopt},
        {"1-2000000000", std::nullopt}, {"2147483647", Ids{2147483647}}};
    for (const auto& [text, ids] : cases)
        EXPECT_EQ(Simulation::ConvertToIntArr(text), ids) << text;
}

TEST(Simulation, LostBattlesLeadBackAndUseUpPasses) {
    using Next = SimulationProgress::Next;
    constexpr std::int32_t Meadow = 1, Boss = 2;
    const auto stage = [](std::int32_t id, std::int32_t retryStage) {
        THsimulationStageData row;
        row.stageId = id;
        row.setRetryStage = retryStage;
        return row;
    };
    SimulationTest test;
    test.stages = {stage(Meadow, 0), stage(Boss, Meadow)};
    test.repeatCount = 2;
    SimulationProgress progress;
    progress.simulationQueue.push_back({});
    progress.simulationQueue.back().testList = {test, test};
    progress.simulationQueue.back().testList.back().stages.back().setRetryStage = 3;

    ASSERT_TRUE(progress.BeginPlan());
    progress.BeginTest(0);
    progress.BeginStage(0);
    EXPECT_EQ(progress.NextAfterBattle(SimulationProgress::CountUp::No), Next::Stage);
    EXPECT_EQ(progress.curTestStageIndex, 0) << "the same again";
    EXPECT_EQ(progress.NextAfterBattle(SimulationProgress::CountUp::Yes), Next::Stage);
    progress.BeginStage(progress.curTestStageIndex);
    EXPECT_EQ(progress.curStageID(), Boss);
    EXPECT_EQ(progress.NextAfterDefeat(), Next::Stage);
    progress.BeginStage(progress.curTestStageIndex);
    EXPECT_EQ(progress.curStageID(), Meadow);
    progress.BeginStage(1);
    EXPECT_EQ(progress.NextAfterDefeat(), Next::Test) << "both passes are used up";

    progress.BeginTest(progress.curTestIndex);
    progress.BeginStage(1);
    EXPECT_EQ(progress.NextAfterDefeat(), std::nullopt) << "no such stage to go back to";
    EXPECT_EQ(progress.NextAfterBattle(SimulationProgress::CountUp::Yes), Next::Plan);
    EXPECT_EQ(std::pair(progress.totalStagePlayCount, progress.totalFailCount), std::pair(5, 3));
    EXPECT_FALSE(progress.BeginPlan());
}

class SimulationPlan : public PlayerFixture {
protected:
    static SimulationUnit EmbercubAt(std::int32_t level) {
        return {*Simulation::GetTHsimulationCharSet(1), {.unitLv = level}};
    }
};

TEST_F(SimulationPlan, IsRefusedWholeForOneBadRow) {
    const std::string file = m_folder.Path() + "/Content/Table/simulationTestGroup.csv";
    std::string table = *engine::Files::Read(file);
    table.erase(table.find("\n1,") + 1);
    for (const char* row : {"1,1,1-2,2-3,\"3,1\"", "2,2,1,0,1", "3,2,1,\"0,3\",1", // team 0 counts beside another
                            "4,3,0,0,1",                                           // nobody to play
                            "5,4,1,0,77"})                                         // nothing to play
        table += std::string(row) + ",1,1,1,1,1,1,1,1,1\n";
    ASSERT_TRUE(engine::Files::Write(file, table));
    engine::Resources::SetFolders({m_folder.Path() + "/Content"});
    ASSERT_TRUE(GTableMng::Instance().LoadAndAddTable({.path = "Table/simulationTestGroup",
                                                       .name = "simulationTestGroup",
                                                       .inverseSearchField = "",
                                                       .isBuiltIn = true}));

    const auto tests = Simulation::CreateTestList(1);
    ASSERT_TRUE(tests);
    std::vector<std::pair<std::int32_t, std::int32_t>> pairings;
    for (const SimulationTest& test : *tests)
        pairings.emplace_back(test.playerTeam.id, test.enemyTeam->id);
    EXPECT_EQ(pairings, (decltype(pairings){{1, 2}, {1, 3}, {2, 2}, {2, 3}}));
    EXPECT_EQ(tests->front().stages.at(0).stageId, 1020101);
    EXPECT_EQ(tests->front().stages.at(1).stageId, 1010101);
    for (const std::int32_t group : {2, 3, 4, 5})
        EXPECT_FALSE(Simulation::CreateTestList(group)) << group;
}

TEST_F(SimulationPlan, AUnitHasWhatItsLevelsBandSays) {
    EXPECT_EQ(EmbercubAt(19).curRank, D_Rank);
    EXPECT_EQ(EmbercubAt(20).curRank, C_Rank);
    EXPECT_EQ(EmbercubAt(9).curEquipDataID, 0);
    EXPECT_EQ(EmbercubAt(10).curEquipDataID, 20011);
    EXPECT_EQ(EmbercubAt(1).GetEquipSetting(20)->optionData, Ids{4011});
}

TEST_F(SimulationPlan, EquipsWhatThereIsAndReportsWhatIsMissing) {
    SimulationUnit cub = EmbercubAt(1);
    SimulationUnit other = cub;
    cub.equipSettings = {{1, 20011}};
    other.equipSettings = {{1, 20012}};
    InvenTF::Items()->Add(QZItem::Create(UserNo, 50, 20011, false, 1, {}, false));
    const auto targets = SimulationFrame::FindEquipTargets({{{UserNo, 2}, &other}, {{UserNo, 1}, &cub}});
    ASSERT_EQ(targets.size(), 2u);

    std::optional<bool> result;
    m_server.Posted().clear();
    engine::AsyncStepExecutor::Start(SimulationFrame::RequestEquipItem(targets, [&](bool isWell) { result = isWell; }));
    EXPECT_EQ(m_server.LastBody(), R"({"tMedalNo":1,"itemNo":50,"equipYn":1})");
    m_server.Reply();
    Steps(2);
    EXPECT_EQ(result, false);

    QZMedal::Search({UserNo, 1})->equipIsn = {UserNo, 50};
    EXPECT_TRUE(SimulationFrame::FindEquipTargets({{{UserNo, 1}, &cub}}).empty());
}

class SimulationRun : DevelopmentBuild, public PlayerFixture {};

TEST_F(SimulationRun, APlanThatIsMissingEndsTheRunBeforeItsFirstBattle) {
    const std::int32_t settingsBefore = static_cast<std::int32_t>(Config::Instance().setConfigurationsBy());
    const auto run = engine::GameObject::Make("Run")->AddComponent<SimulationFrame>();
    run->selectedTestDataIDList = {3, 77};
    Steps(2);
    EXPECT_EQ(run->runState(), SimulationFrame::RunState::Failed);
    EXPECT_EQ(static_cast<std::int32_t>(Config::Instance().setConfigurationsBy()), settingsBefore);
    EXPECT_FALSE(BattleFrame::Instance());
}

TEST_F(SimulationRun, BothTeamsArePlayed) {
    constexpr std::int32_t InTheArena = 3;
    const auto run = engine::GameObject::Make("Run")->AddComponent<SimulationFrame>();
    run->logFileDirectory = m_folder.Path();
    run->selectedTestDataIDList = {InTheArena};
    WaitUntil([] { return BattleFrame::Instance() && BattleFrame::Instance()->isGameStarted(); });
    EXPECT_TRUE(Holder<AsyncPvPTF>().aiTriggerSystem().isLoaded());
    WaitUntil([] { return Holder<BattleRuleTF>().tagSkillCount > 0; }); // the player's own
}

} // namespace
} // namespace game::LogSimulator
