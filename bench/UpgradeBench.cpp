// The upgrade screen for a player with 2,000 medals and 2,000 items. Frames are laid out, but not drawn.

#include "bench/Bench.h"
#include "tests/screens/medal/UpgradeFixture.h"

namespace {

using namespace game;

// Gives the player of a test fixture a full inventory once, then times the panels and the touches
// on that same state.
class Hoarder : public UpgradeFixture {
public:
    void Measure() {
        for (std::int32_t number = 101; number <= 2100; ++number) {
            // Twelve kinds of medal are mixed with values from 1 to 10: medal 108 is of kind 1001
            // with 5, medal 110 of kind 1003 with 1.
            GiveMedal(number, 1001 + number * 7 % 12, 1 + number * 13 % 10);
            // Items have the serials 2101 to 4100, so none is shared with a medal, and come in
            // four kinds from 20011 to 20041.
            GiveItem(number + 2000, 20011 + number % 4 * 10, 1);
        }
        for (const auto& [type, name] : {std::pair{"0", "rank"}, {"1", "fusion"}, {"3", "level"}, {"4", "skill"}})
            MeasureOpening(type, name);

        const engine::Ref<UpgradeUI> screen = OpenScreen("3");
        // Lets the opened screen settle first, so that its own opening isn't counted in a touch.
        Steps(30);
        MeasureTouch("upgrade: the medal is chosen, and the list sorted for it", *screen, 108);
        // The measurement above leaves the medal unchosen, so it is chosen again before a material
        // can be added to it.
        screen->PreSelectMedal(Own(108));
        MeasureTouch("upgrade: a material is added", *screen, 110);
    }

private:
    void TestBody() override {}

    void MeasureOpening(const std::string& type, const std::string& name) {
        engine::Ref<UpgradeUI> screen;
        const auto open = [&] {
            screen = OpenScreen(type);
            Steps();
        };
        const auto close = [&] {
            screen->Close(Tween::No);
            Steps(2);
        };
        bench::Value("upgrade: the " + name + " panel opens, with its first frame", "ms",
                     bench::InUnit(bench::SecondsBetweenTidying(1, open, close), "ms"), {.atMost = 16});
    }

    /// The second touch takes it back.
    void MeasureTouch(const char* name, UpgradeUI& screen, std::int64_t serial) {
        const engine::Ref<UpgradeInfoPanel> panel = screen.GetCurrentOpenPanel();
        const auto touch = [&] {
            // A refused touch would return early and look fast, so the panel must have counted an
            // update for the time to be valid.
            const std::uint32_t changes = panel->updateCount();
            screen.PreSelectMedal(Own(serial));
            if (panel->updateCount() == changes) throw engine::Error("the medal was refused");
        };
        // The same touch is both the timed step and the tidying, so each timed one starts from the
        // state before the choice.
        bench::Value(name, "ms", bench::InUnit(bench::SecondsBetweenTidying(1, touch, touch), "ms"), {.atMost = 2});
    }
};

} // namespace

void MeasureUpgrade() {
    if (bench::IsWanted("upgrade")) Hoarder().Measure();
}
