/// Where a run of simulated plans stands, and what comes next. It knows nothing of how a battle is played.
#pragma once

#include "devtools/simulation/Simulation.h"

#include <deque>

namespace game {

class SimulationProgress {
public:
    /// What has to begin: a stage of the test, a test of the plan, or a plan.
    enum class Next { Stage, Test, Plan };
    /// Whether the battle that has ended counts, or is fought again.
    enum class CountUp { No, Yes };

    bool isOnlineTest() const { return simulation && simulation->useServer; }
    std::int32_t curStageID() const { return curStageData ? curStageData->stageId : 0; }
    /// Sets the counters of the plan back to 0.
    void Reset();

    // Each makes its part the present one.

    /// False when no plan is left.
    bool BeginPlan();
    void BeginTest(std::int32_t testIndex);
    void BeginStage(std::int32_t stageIndex);

    // At the end of a battle. Each leaves the indexes at what comes next.

    Next NextAfterBattle(CountUp countUp);
    /// For a lost battle on a stage that names another to go back to; none if that isn't one of the test's.
    std::optional<Next> NextAfterDefeat();

    std::deque<LogSimulator::Simulation> simulationQueue;
    std::optional<LogSimulator::Simulation> simulation;
    std::int32_t selectedTestDataID = 0;
    LogSimulator::SimulationTest* curTestData = nullptr; ///< of `simulation`
    std::int32_t curTestIndex = 0;
    const THsimulationStageData* curStageData = nullptr; ///< of `curTestData`
    std::int32_t curTestStageIndex = 0;
    std::int32_t curStageRepeatCount = 0; ///< passes through the test's stages, retries included
    std::int32_t stageRepeatMaxCount = 0;
    std::int32_t totalStagePlayCount = 0;
    std::int32_t totalFailCount = 0;

private:
    Next TestOrPlan() const;
};

} // namespace game
