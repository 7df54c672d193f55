#include "bench/Bench.h"

#include "tests/screens/lobby/LobbyFixture.h"

#include <ctime>

namespace {

class Homecoming : public game::LobbyFixture {
public:
    void Measure() {
        // The loading screen's motion takes frames, but no time here: only the work is counted.
        const std::clock_t start = std::clock();
        Enter();
        const double seconds = static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
        bench::Value("lobby: processor time from the login to its first frame", "s", seconds, {.atMost = 0.5});

        WaitForResidents(game::LobbyTF::deckCount);
        bench::Figure("lobby: a frame with eight units, without drawing", "ms", [this] { Steps(); }, {.atMost = 0.3});
    }

private:
    void TestBody() override {}
};

} // namespace

void MeasureLobby() {
    if (bench::IsWanted("lobby")) Homecoming().Measure();
}
