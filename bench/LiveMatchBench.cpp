// Two clients in two processes fight over a relay on loopback, frame by frame and at the pace of a window.

#include "bench/Bench.h"

#include "battle/flow/GameTimerTF.h"
#include "tests/battle/pvp/LiveMatchFixture.h"

#include <ctime>
#include <sched.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

using namespace game;

constexpr int Frames = 20 * 30;
constexpr int FramesBetweenProbes = 15;
constexpr std::int32_t AutoPlayOn = 910; // an event of the minds in Trigger/AI

double OwnSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

/// Gives the other process a value, and waits for that one's.
double Exchange(int line, double value = 0.0) {
    if (write(line, &value, sizeof value) != sizeof value || read(line, &value, sizeof value) != sizeof value)
        throw engine::Error("the other client has ended");
    return value;
}

class Match : public LiveMatchFixture {
public:
    /// Its battle runs on that core, and begins with the same dice each time.
    explicit Match(int core) : m_core(core) {
        PseudoRandom::seedSource = [seeds = engine::Random(1)]() mutable { return seeds.Range(0, 1'000'000); };
    }

    /// The same decks on the same field, with both sides' minds in this client. Gives the seconds of a frame.
    double FightAlone() {
        const PlainRelay relay;
        LoadMatch(relay.Port(), 0);
        Hear(ResAllLoadingComplete());
        Steps(2);
        Rules().InitBattleRule(BattleRuleType::Normal, 1);
        Control().Disconnect();
        // A skill slows no live match, and both sides use theirs in one.
        Holder<GameTimerTF>().ChangeTimeScale(TimerType::Stage, 1.0f, std::numeric_limits<float>::max(), 1);
        return Fight([](int frame) {
            if (frame % 30 != 0) return;
            for (const Actor& unit : QZActor::Actors(Association<QZActor>::listObject))
                if (IsInPlay(unit) && !unit->IsLocalActor())
                    unit->OnAIEvent(TriggerEventType::OnRecvEvent, {AutoPlayOn});
        });
    }

    void Host(int line, int lineToAlone) {
        PlainRelay relay;
        Exchange(line, relay.Port());
        Meet(line, relay.Port(), 0);
        int longestLag = 0;
        const double seconds = Fight([&](int frame) {
            if (frame == 0) relay.bytesHeard = 0;
            Exchange(line);
            if (frame > 0 && UnitOf(1, 0)->isGhostMode() != IsProbeOn(frame - 1))
                longestLag = std::max(longestLag, (frame - 1) % FramesBetweenProbes + 1);
        });
        bench::Value("live match: until a command takes effect on the peer", "frames", longestLag + 1, {.atMost = 2});
        bench::Value("live match: own time of a frame", "ms", seconds * 1000);
        bench::Value("live match: beyond the same battle alone", "%", (seconds / Exchange(lineToAlone) - 1) * 100,
                     {.atMost = 10});
        bench::Value("live match: what both players send in a second", "bytes", relay.bytesHeard * 30.0 / Frames);
        Exchange(line);
    }

    void Visit(int line) {
        Meet(line, static_cast<int>(Exchange(line)), 1);
        Fight([&](int frame) {
            Exchange(line);
            UnitOf(1, 0)->CmdGhostMode(IsProbeOn(frame));
        });
        Exchange(line);
    }

private:
    void TestBody() override {}

    static bool IsProbeOn(int frame) { return frame / FramesBetweenProbes % 2 == 1; }

    void Meet(int line, int port, std::int32_t team) {
        LoadMatch(port, team);
        Exchange(line);
        Hear(ResAllLoadingComplete());
    }

    /// Nobody falls. Gives the seconds of a frame.
    double Fight(const std::function<void(int frame)>& beforeFrame) {
        Play("wait for AutoPlayHUD");
        SwitchToAutoPlay();
        bench::StayOn(m_core);
        engine::Random::Shared().Seed(1); // however many frames the loading took
        double seconds = 0.0;
        for (int frame = 0; frame < Frames; ++frame) {
            std::this_thread::sleep_for(std::chrono::milliseconds(33));
            for (const Actor& unit : Association<QZActor>::listObject)
                StatusOf(unit).hp = StatusOf(unit).maxHp;
            beforeFrame(frame);
            const double start = OwnSeconds();
            Steps();
            seconds += OwnSeconds() - start;
        }
        return seconds / Frames;
    }

    const int m_core;
};

std::array<int, 2> MakeLine() {
    std::array<int, 2> ends{};
    if (socketpair(AF_UNIX, SOCK_STREAM, 0, ends.data()) != 0) throw engine::Error("no pair of sockets can be made");
    const timeval patience{.tv_sec = 120, .tv_usec = 0};
    for (const int end : ends)
        setsockopt(end, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    return ends;
}

/// A process holds one client in its life.
pid_t InProcess(int core, const std::function<void(Match&)>& work) {
    std::fflush(stdout);
    if (const pid_t process = fork()) return process;
    {
        Match match(core);
        work(match);
    }
    std::fflush(stdout);
    _exit(0);
}

void Await(pid_t process) {
    int status = 1;
    waitpid(process, &status, 0);
    if (status != 0) throw engine::Error("a match has ended badly");
}

} // namespace

void MeasureLiveMatch() {
    if (!bench::IsWanted("live match")) return;
    const std::array<int, 2> line = MakeLine();
    const std::array<int, 2> lineToAlone = MakeLine();
    // All at the same time and on the same core, so that whatever else the machine does slows them alike.
    const int core = sched_getcpu();
    const pid_t processes[] = {
        InProcess(core, [&](Match& match) { match.Host(line[0], lineToAlone[0]); }),
        InProcess(core, [&](Match& match) { match.Visit(line[1]); }),
        InProcess(core, [&](Match& match) { Exchange(lineToAlone[1], match.FightAlone()); }),
    };
    for (const pid_t process : processes)
        Await(process);
}
