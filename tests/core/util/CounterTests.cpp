#include "core/util/VarianceDeltaImp.h"

#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"

#include <gtest/gtest.h>

namespace game {
namespace {

class Counters : public testing::Test {
protected:
    void Frame(double seconds) { m_engine.RunFrame(seconds); }

private:
    engine::Engine m_engine;
};

TEST_F(Counters, EachTypeRunsItsWay) {
    struct Step {
        float value;
        bool result;
    };
    const struct {
        VariationType type;
        std::vector<Step> steps;
    } cases[] = {
        {VariationType::Increase, {{0.4f, true}, {0.8f, true}, {1, true}, {1, false}}},
        {VariationType::Decrease, {{0.6f, true}, {0.2f, true}, {0, true}, {0, false}}},
        {VariationType::Loop, {{0.6f, false}, {0.2f, false}, {1, true}, {0.6f, false}}},
        {VariationType::PingPong,
         {{0.6f, false}, {0.2f, false}, {0, true}, {0.4f, false}, {0.8f, false}, {1, true}, {0.6f, false}}},
    };
    Frame(0.4);
    for (const auto& [type, steps] : cases) {
        DeltaImp counter(1, type, true);
        for (const Step& step : steps) {
            EXPECT_EQ(counter.Update(1), step.result) << static_cast<int>(type);
            EXPECT_NEAR(counter.value(), step.value, 1e-6f) << static_cast<int>(type);
        }
    }
}

TEST_F(Counters, RunOnGameTimeOrRealTime) {
    engine::Clock::SetTimeScale(0.5f);
    Frame(0.2);
    DeltaImp game(1, VariationType::Increase, false);
    DeltaImp real(1, VariationType::Increase, true);
    game.Update(3);
    real.Update(3);
    EXPECT_FLOAT_EQ(game.value(), 0.3f);
    EXPECT_FLOAT_EQ(real.value(), 0.2f);
}

TEST_F(Counters, ResetsToStartEndAndBetween) {
    DeltaImp counter(4, VariationType::Decrease, true);
    counter.Reset(0.25f, true);
    EXPECT_EQ(counter.value(), 3);
    counter.Reset(true);
    EXPECT_FALSE(counter.isActive());
    counter.Reset(8, VariationType::Increase, true);
    counter.Reset(0.25f, true);
    EXPECT_EQ(counter.value(), 2);
    counter.Reset(true);
    EXPECT_EQ(counter.ratio(), 1);
    EXPECT_FALSE(counter.isActive());
    EXPECT_EQ(DeltaImp::zero().ratio(), 0);
}

TEST(CounterRatio, LooksAtOneEndOfTheRun) {
    const struct {
        VariationType type;
        CustomRatioDir dir;
        float early, middle, late; // with 0.5, 5 and 9.5 of 10 seconds gone
    } cases[] = {
        {VariationType::Increase, CustomRatioDir::Forward, 0.5f, 1, 1},
        {VariationType::Increase, CustomRatioDir::Backward, 0, 0, 0.5f},
        {VariationType::Decrease, CustomRatioDir::Forward, 0.5f, 0, 0},
        {VariationType::Decrease, CustomRatioDir::Backward, 1, 1, 0.5f},
    };
    for (const auto& [type, dir, early, middle, late] : cases) {
        DeltaImp counter(10, type, true);
        for (const auto& [progress, expected] : {std::pair{0.05f, early}, {0.5f, middle}, {0.95f, late}}) {
            counter.Reset(progress, true);
            EXPECT_NEAR(counter.CustomRatio(1, dir), expected, 1e-5f) << static_cast<int>(type) << " at " << progress;
        }
    }
}

TEST_F(Counters, CarryAValueToItsTarget) {
    Frame(0.25);
    VarianceDeltaImp value = VarianceDeltaImp::zero();
    value.Reset(10, 20, 0.5f, VariationType::Decrease, true);
    EXPECT_EQ(value.Update(), 15);
    EXPECT_EQ(value.Update(), 20);
    EXPECT_EQ(value.Update(), 20);
    value.Reset(5);
    EXPECT_EQ(value.Update(), 5);
}

TEST_F(Counters, FollowAnObservedValue) {
    Frame(0.5);
    VarianceDeltaImp gauge(10, 1, VariationType::Decrease, true);
    EXPECT_EQ(gauge.Update(8), 9);
    EXPECT_TRUE(gauge.isModify() && gauge.isDecrease() && !gauge.isIncrease());
    EXPECT_EQ(gauge.diffValue(), -2);

    // A change on the way slides from the value observed before, not from the one shown.
    EXPECT_EQ(gauge.Update(12), 10);
    EXPECT_TRUE(gauge.isIncrease());

    EXPECT_EQ(gauge.Update(12), 12);
    EXPECT_FALSE(gauge.isModify());
    EXPECT_EQ(gauge.diffValue(), 0);
    EXPECT_EQ(gauge.Update(12), 12);
}

} // namespace
} // namespace game
