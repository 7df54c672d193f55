// The inventory and the enchanting screen for a player who has 2,000 medals and 2,000 items. Frames are laid out, but
// not drawn.

#include "bench/Bench.h"

#include "tests/screens/medal/inventory/InventoryScreenFixture.h"

namespace {

class Hoard : public game::InventoryScreenFixture {
public:
    void Measure() {
        constexpr std::int32_t Count = 2000;
        for (std::int32_t number = 0; number < Count; ++number) {
            GiveMedal(100 + number, Embercub + number * 7 % 12, 6, 1 + number * 13 % 40);
            // Gives twelve kinds, at offsets 0 to 2, 10 to 12, 20 to 22 and 30 to 32 from Sword:
            // number 7 gives 31. The item numbers end at 11,999, so 20,000 and 20,001 below are
            // still free.
            GiveItem(10'000 + number, Sword + number % 4 * 10 + number % 3);
        }
        const auto target = GiveItem(20'000, Sword);
        const auto material = GiveItem(20'001, Sword);

        MeasureOpening("inventory: it opens, with its first frame", [this] { return OpenInventory(); });
        MeasureOpening("inventory: enchanting opens, with its first frame", [&] { return OpenEnchanting(target); });

        // MeasureOpening has closed every screen that it opened, so another is opened here for the
        // clicks.
        const engine::Ref<game::EquipmentEnchantUI> screen = OpenEnchanting(target);
        // The same item is clicked in each call, so adding and taking back alternate and the
        // figure averages them.
        bench::Figure("inventory: a material is added or taken back", "ms", [&] { screen->OnClickItem(material); },
                      {.atMost = 2});
    }

private:
    // `open` may return any kind of screen, as `Get()` is stored as the common ViewController. The
    // variable outside the lambdas lets `close` reach the screen once the time has been taken.
    void MeasureOpening(std::string_view name, const auto& open) {
        engine::Ref<game::ViewController> screen;
        const auto close = [&] {
            screen->Close(game::Tween::No);
            Steps();
        };
        const double seconds = bench::SecondsBetweenTidying(1, [&] { screen = open().Get(); }, close);
        bench::Value(name, "ms", bench::InUnit(seconds, "ms"), {.atMost = 16});
    }

    void TestBody() override {}
};

} // namespace

void MeasureInventory() {
    if (bench::IsWanted("inventory")) Hoard().Measure();
}
