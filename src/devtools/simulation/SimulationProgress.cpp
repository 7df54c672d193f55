/*
 * Walks through a queue of plans, each with a list of tests, whose stages are passed through
 * several times. BeginPlan, BeginTest and BeginStage depend on that order, since each takes its
 * data from what the one before has selected. After a battle, one of the two Next methods moves
 * the indexes and returns which part has to begin.
 */
#include "devtools/simulation/SimulationProgress.h"

#include <algorithm>

namespace game {

void SimulationProgress::Reset() {
    curStageRepeatCount = 0;
    curTestIndex = 0;
    curTestStageIndex = 0;
    totalStagePlayCount = 0;
    totalFailCount = 0;
}

bool SimulationProgress::BeginPlan() {
    if (simulationQueue.empty()) return false;
    // Both point into the old plan, which is replaced below.
    curTestData = nullptr;
    curStageData = nullptr;
    simulation = std::move(simulationQueue.front());
    simulationQueue.pop_front();
    selectedTestDataID = simulation->dataKey;
    Reset();
    return true;
}

void SimulationProgress::BeginTest(std::int32_t testIndex) {
    curTestIndex = testIndex;
    curTestData = &simulation->testList.at(testIndex);
    curStageRepeatCount = 0;
    stageRepeatMaxCount = curTestData->repeatCount;
}

void SimulationProgress::BeginStage(std::int32_t stageIndex) {
    curTestStageIndex = stageIndex;
    curStageData = &curTestData->stages.at(stageIndex);
    ++totalStagePlayCount;
}

// With 2 stages and 2 passes, counted battles lead to stage 1, stage 0, stage 1 and then the next
// test or plan. An uncounted battle moves nothing, so the same stage comes again.
SimulationProgress::Next SimulationProgress::NextAfterBattle(CountUp countUp) {
    const std::int32_t step = countUp == CountUp::Yes ? 1 : 0;
    curTestStageIndex += step;
    if (curTestStageIndex < std::ssize(curTestData->stages)) return Next::Stage;
    curStageRepeatCount += step;
    if (curStageRepeatCount < stageRepeatMaxCount) {
        curTestStageIndex = 0;
        return Next::Stage;
    }
    curTestIndex += step;
    return TestOrPlan();
}

std::optional<SimulationProgress::Next> SimulationProgress::NextAfterDefeat() {
    ++totalFailCount;
    // A defeat uses up a pass, even though the test may resume in the middle of its stages.
    if (++curStageRepeatCount >= stageRepeatMaxCount) {
        ++curTestIndex;
        return TestOrPlan();
    }
    const auto found =
        std::ranges::find(curTestData->stages, curStageData->setRetryStage, &THsimulationStageData::stageId);
    if (found == curTestData->stages.end()) return std::nullopt;
    curTestStageIndex = static_cast<std::int32_t>(found - curTestData->stages.begin());
    return Next::Stage;
}

SimulationProgress::Next SimulationProgress::TestOrPlan() const {
    return curTestIndex < std::ssize(simulation->testList) ? Next::Test : Next::Plan;
}

} // namespace game
