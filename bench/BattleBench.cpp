/*
 * Plays whole battles through the test fixture and prints how long their frames take and how many
 * draw calls they need. MeasureBattle hands three measurements to Measure, which runs each in a
 * forked child, waits for it and throws if it ended badly. Without drawing, the thread's own
 * working time is taken; with drawing, the time that passes. The two crowd measurements share one
 * scene, which GatherCrowd fills and CrowdFrame moves on.
 */
#include "bench/Bench.h"

#include "assets/loader/AssetLoads.h"
#include "engine/content/text/TextForm.h"
#include "engine/draw/device/Display.h"
#include "engine/particles/ParticleSystem.h"
#include "tests/battle/WholeBattleFixture.h"

#include <ctime>
#include <sys/wait.h>
#include <unistd.h>

namespace {

using namespace game;

// Time that passes, waiting included, so a drawn frame also counts what this thread spends
// waiting. The steady clock doesn't jump when the system's time is set.
double WallSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// The time that this thread has worked: what else the machine does meanwhile doesn't count.
double OwnSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

class Battle : public WholeBattleFixture {
public:
    explicit Battle(engine::Drawing drawing) : WholeBattleFixture(drawing) {}

    void MeasureBossStage() {
        RaiseMedalsTo(10);
        Begin(BossStage);
        double sum = 0.0;
        double longest = 0.0;
        int frames = 0;
        for (; !IsDecided(); ++frames) {
            // The switch comes before the clock is read, so its own cost isn't part of any frame.
            if (frames == 60) SwitchToAutoPlay();
            const double start = OwnSeconds();
            Steps();
            const double seconds = OwnSeconds() - start;
            sum += seconds;
            longest = std::max(longest, seconds);
        }
        // A lost battle has run another course, so its figures aren't printed.
        if (!IsWon()) throw engine::Error("the boss stage was lost");
        // The average frame, scaled to the 3,000 frames that make 100 s at 30 a second. A battle
        // of 900 frames that took 0.18 s of work gives 0.0002 * 3,000 = 0.6 s, so battles of
        // different lengths can be compared.
        bench::Value("battle: 100 s of the boss stage on auto-play, without drawing", "s", sum / frames * 30 * 100,
                     {.atMost = 1});
        bench::Value("battle: its longest frame after loading", "ms", longest * 1000, {.atMost = 16});
    }

    void MeasureCrowdWithoutDrawing() {
        GatherCrowd();
        const double start = OwnSeconds();
        for (int frame = 0; frame < Frames; ++frame)
            CrowdFrame();
        bench::Value("battle: a frame of 20 actors and 2,000 particles, without drawing", "ms",
                     (OwnSeconds() - start) / Frames * 1000, {.atMost = 1.5});
    }

    void MeasureCrowdDrawn() {
        GatherCrowd();
        // DrawCalls runs the 90 frames that are timed here, so one pass gives both figures. The
        // clock has to be read before it is called.
        const double start = WallSeconds();
        const double calls = DrawCalls();
        bench::Value("battle: that frame drawn at 720 x 1280", "ms", (WallSeconds() - start) / Frames * 1000,
                     {.atMost = 33.3});
        bench::Value("battle: its draw calls", "calls", calls, {.atMost = 150});

        // With their AI off the fighters start nothing new, and the 90 steps give strikes and
        // effects under way time to end. The second count has no limit; it is there to compare
        // with the first.
        for (const Actor& unit : Association<QZActor>::listObject)
            if (IsInPlay(unit)) unit->aiBase()->EnableAI(false);
        Steps(90);
        bench::Value("battle: its draw calls while nobody strikes", "calls", DrawCalls());
    }

private:
    static constexpr int Frames = 90;

    // The test framework declares this pure virtual. Battle is made directly and not run as a
    // test, so it stays empty.
    void TestBody() override {}

    /// The first wave and the party are filled up to ten a side. The hits' own effects come on top of the 2,000.
    void GatherCrowd() {
        Begin(FirstStage);
        Play("wait for DamageText");
        constexpr std::int32_t Line[] = {Embercub, Tideling, Mosshorn, Lumipip, Capling, Fernling, Lumipip};
        float x = -3.0f;
        // Adds seven a side, in pairs at x = -3 to 3 and 7 units apart. `x++` stands in the second
        // call, so both fighters of a pair get the same x.
        for (const std::int32_t character : Line) {
            Ally(character, {x, 0, -3}, Mind::On);
            Enemy(character, {x++, 0, 4}, Mind::On);
        }
        const auto fountain = engine::Instantiate(engine::TextForm::ReadTemplate({.path = "Fountain.prefab",
                                                                                  .bytes = R"(
            object Fountain { layer Effect, position (0, 3, 0), ParticleSystem {
                m_loop = true m_rate = 2100 m_maximum = 2000 m_shape = Sphere m_startSpeed = (2, 4) m_gravity = 3
                m_lifetime = (1, 1) m_size = (0.15, 0.25) } })",
                                                                                  .find = {},
                                                                                  .prepared = {}}));
        fountain->GetComponent<engine::ParticleSystem>()->SetSharedMaterial(
            SundriesFunc::LoadAsset<engine::Material>("Assets/Resources/Effect/Materials/Particle.mat"));
        // At 2,100 particles a second that live for 1 s each, the maximum of 2,000 is what limits
        // the fountain once it has filled up.
        for (int frame = 0; frame < 60; ++frame)
            CrowdFrame();
    }

    /// The draw calls of a frame, on average.
    double DrawCalls() {
        double calls = 0.0;
        for (int frame = 0; frame < Frames; ++frame) {
            CrowdFrame();
            calls += engine::LastDrawCounts().drawCalls;
        }
        return calls / Frames;
    }

    /// Nobody falls.
    void CrowdFrame() {
        // Health is filled up before the step, so damage doesn't add up over frames. Those who are
        // already dead are left as they are.
        for (const Actor& unit : Association<QZActor>::listObject)
            if (IsInPlay(unit) && !unit->IsDie()) StatusOf(unit).hp = StatusOf(unit).maxHp;
        Steps();
    }
};

/// In a process of its own, since a process holds one client in its life.
void Measure(void (Battle::*figures)(), engine::Drawing drawing) {
    // Text still in the buffer would be copied into the child by fork and printed twice.
    std::fflush(stdout);
    if (const pid_t process = fork()) {
        // Starts as a failure: if waitpid fails, as it does after a failed fork with no child to
        // wait for, the status stays 1 and the error is thrown.
        int status = 1;
        waitpid(process, &status, 0);
        if (status != 0) throw engine::Error("a battle has ended badly");
        return;
    }
    {
        Battle battle(drawing);
        (battle.*figures)();
    }
    // _exit neither runs destructors nor flushes stdout. So the battle is destroyed by the end of
    // its block, and the figures are flushed here. It also skips the exit handlers that the child
    // has inherited from its parent.
    std::fflush(stdout);
    _exit(0);
}

} // namespace

void MeasureBattle() {
    // Asked before anything is forked. Value asks again for the name of each figure.
    if (!bench::IsWanted("battle")) return;
    Measure(&Battle::MeasureBossStage, engine::Drawing::Nothing);
    Measure(&Battle::MeasureCrowdWithoutDrawing, engine::Drawing::Nothing);
    Measure(&Battle::MeasureCrowdDrawn, engine::Drawing::EveryFrame);
}
