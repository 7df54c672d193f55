// The deck editor for a player with 500 medals. Frames are laid out, but not drawn.

#include "bench/Bench.h"
#include "tests/screens/deck/DeckFixture.h"

namespace {

using namespace game;

class DeckBuilder : public DeckFixture {
public:
    void Measure() {
        // Adds 494 medals. The second argument runs through 1001 to 1012 and the third through 1
        // to 10: medal 101 gets 1012 and 4.
        for (std::int32_t number = 101; number <= 594; ++number)
            GiveMedal(number, 1001 + number * 7 % 12, 1 + number * 13 % 10);
        engine::Ref<EditDeckUI> screen;
        const auto open = [&] {
            screen = OpenEditor(DeckHelper::DefenceDeckType);
            Steps();
        };
        // Runs after the clock has been read. It closes the screen that the last `open` has
        // stored, so the two must alternate.
        const auto close = [&] {
            screen->Close(Tween::No);
            Steps(2);
        };
        bench::Value("deck: the editor opens, with its first frame", "ms",
                     bench::InUnit(bench::SecondsBetweenTidying(1, open, close), "ms"), {.atMost = 16});
    }

private:
    void TestBody() override {}
};

} // namespace

void MeasureDeck() {
    if (bench::IsWanted("deck")) DeckBuilder().Measure();
}
