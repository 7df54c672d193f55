#include "bench/Bench.h"

#include "tests/battle/pvp/StoredMatchFixture.h"

#include <sys/wait.h>
#include <unistd.h>

namespace {

using namespace game;

class LongMatch : public StoredMatchFixture {
public:
    /// Nobody falls, so the battle takes all its time.
    void MeasureRecord() {
        Attack(DeckJson(Stranger, 6));
        SwitchToAutoPlay();
        const std::string record = FightAndRecord([] {
            for (const Actor& unit : Association<QZActor>::listObject)
                StatusOf(unit).hp = StatusOf(unit).maxHp;
        });
        if (Rules().requestClearTime() < 180) throw engine::Error("the battle has ended early");
        bench::Value("replay: the record of three minutes, as it is sent", "kB",
                     static_cast<double>(record.size()) / 1000, {});
    }

private:
    void TestBody() override {}
};

} // namespace

void MeasureReplay() {
    if (!bench::IsWanted("replay")) return;
    // In a process of its own, since a process holds one client in its life.
    std::fflush(stdout);
    if (const pid_t process = fork()) {
        int status = 1;
        waitpid(process, &status, 0);
        if (status != 0) throw engine::Error("the match has ended badly");
        return;
    }
    LongMatch().MeasureRecord();
    std::fflush(stdout);
    _exit(0);
}
