/*
 * Pins down the random numbers and the clock that battles run on. The generator has to turn the
 * same words into the same results on each peer, so the tests follow single words through it. The
 * timers combine ordered changes of the time scale with a root scale and tell listeners what is in
 * force. Time is passed in exact amounts, which makes both the end of a change and the time a
 * fading pause lets through predictable.
 */
#include "battle/flow/GameTimerTF.h"
#include "battle/flow/PseudoRandom.h"
#include "engine/objects/Clock.h"
#include "tests/core/ClientFixture.h"

namespace game {
namespace {

TEST(PseudoRandomTest, RangesTakeTheWordsThatPeersExpect) {
    // The words of this seed begin 3499211612, 581869302, 3890346734, 3586334585, 545404204, 4161255391, 3922919429.
    PseudoRandom random((std::int64_t{1} << 32) + 5489);
    // The seed is given back in all its 64 bits, though the words are those of its lower half:
    // plain 5489 below starts with the same one.
    EXPECT_EQ(random.seed(), (std::int64_t{1} << 32) + 5489);
    EXPECT_EQ(random.Range(3, 3), 3) << "draws nothing";
    EXPECT_EQ(random.rand(), 3499211612);
    // The bounds may come in either order. The second word ends in the bits 0110, so 6 is added to
    // the lower bound 2.
    EXPECT_EQ(random.Range(10, 2), 8);
    EXPECT_EQ(random.rand(8), 5) << "14, 9, 12 and 15 are within the mask, and are thrown away";

    // Starts the same words over. The first is 0.8147 of the full range, and 100 * (1 - 0.8147)
    // gives the 18.53.
    random.srand(5489);
    EXPECT_FLOAT_EQ(random.Range(0.0f, 100.0f), 18.52763f) << "a large word is near the first bound";
    // The widest span takes the whole second word as its offset, which must not overflow on the
    // way.
    EXPECT_EQ(random.Range(INT32_MIN, INT32_MAX), INT32_MIN + 581869302);
}

class GameTimerTest : public ClientFixture {
protected:
    engine::Ref<GameTimerTF> m_timers = engine::GameObject::Make("Timers")->AddComponent<GameTimerTF>();
};

TEST_F(GameTimerTest, TheHighestOrderWinsAndOfEqualOnesTheFirst) {
    std::vector<std::pair<int, float>> heard;
    m_timers->ChangeTimeScale(TimerType::Stage, 0.5f, 1.0f, 0,
                              [&](int order, float scale) { heard.push_back({order, scale}); });
    EXPECT_FLOAT_EQ(engine::Clock::FixedStep(), 0.01f);
    // Equal in order but later, so it never takes effect and the listener doesn't hear of it.
    m_timers->ChangeTimeScale(TimerType::Stage, 0.25f, 0.5f, 0);
    const int fast = m_timers->ChangeTimeScale(TimerType::Stage, 2.0f, 9.0f, 1);
    // The root scale works on top of the winning change: order 1 is reported with 0 and then again
    // with 2.
    m_timers->ChangeRootTimeScale(TimerType::Stage, 0.0f, 0.0f);
    m_timers->ChangeRootTimeScale(TimerType::Stage, 1.0f, 0.0f);
    m_timers->RestorTimeScale(TimerType::Stage, fast);
    Pass(0.875);
    EXPECT_EQ(engine::Clock::TimeScale(), 0.5f) << "a change lasts for real seconds";
    Pass(0.125);
    EXPECT_EQ(heard, (decltype(heard){{0, 0.5f}, {1, 2.0f}, {1, 0.0f}, {1, 2.0f}, {0, 0.5f}, {-1, 1.0f}}));
}

TEST_F(GameTimerTest, AListenerMayEndItsOwnChange) {
    // Ends the first change from within its own notification, which must not upset the timers that
    // are just going through their changes.
    m_timers->ChangeTimeScale(TimerType::Stage, 0.5f, 9.0f, 0, [&](int order, float) {
        if (order == 1) m_timers->RestorTimeScale(TimerType::Stage, 0);
    });
    m_timers->RestorTimeScale(TimerType::Stage, m_timers->ChangeTimeScale(TimerType::Stage, 2.0f, 9.0f, 1));
    EXPECT_EQ(engine::Clock::TimeScale(), 1.0f);
}

TEST_F(GameTimerTest, APauseFadesInAndStopsOnlyGameTime) {
    m_timers->ResetTimer(TimerType::Stage, GameTimerTF::Enable::Yes);
    m_timers->ResetTimer(TimerType::Stage_Realtime, GameTimerTF::Enable::Yes);
    m_timers->ChangeRootTimeScale(TimerType::Stage, 0.0f, 1.0f);
    Pass(0.5);
    EXPECT_EQ(engine::Clock::TimeScale(), 0.5f);
    EXPECT_EQ(m_timers->GetRootTimeScale(TimerType::Stage), 0.0f);
    Pass(0.5);
    m_timers->AddTimeRecord(TimerType::Stage, "paused");
    Pass(2.0);
    // The fade still lets time through: eight frames of 0.125 at scales of 1, 0.875 and so on down
    // to 0.125 add up to 0.5625. The two seconds after it add nothing.
    EXPECT_EQ(m_timers->GetTime(TimerType::Stage), 0.5625f);
    EXPECT_EQ(m_timers->GetTime(TimerType::Stage_Realtime), 3.0f);

    m_timers->Reset();
    EXPECT_EQ(engine::Clock::TimeScale(), 1.0f);
    // Reset() brings the scale back but keeps the records; ResetTimer() is what drops them.
    EXPECT_EQ(m_timers->GetTimeRecord(TimerType::Stage, "paused"), 0.5625f);
    m_timers->ResetTimer(TimerType::Stage, GameTimerTF::Enable::No);
    EXPECT_EQ(m_timers->GetTimeRecord(TimerType::Stage, "paused"), 0.0f);
}

} // namespace
} // namespace game
