// The shop, the gacha and the collection, with 500 goods in each of the first two. Frames are laid out, but not drawn.

#include "bench/Bench.h"
#include "tests/screens/shop/ShopFixture.h"

namespace {

using namespace game;

class Shopper : public ShopFixture {
public:
    // The goods are offered and the gacha's stage is made before the first screen opens, so none
    // of that is timed.
    void Measure() {
        std::vector<std::string> goods;
        for (std::int32_t number = 1; number <= 500; ++number) {
            // 7 and 500 share no factor, so each value from 0 to 499 comes up once, out of order:
            // 1 gives 7, and 72 gives 4.
            const std::string sort = R"("sort": )" + std::to_string(number * 7 % 500);
            goods.push_back(
                Goods(number, TableEnum::GoodsCategory::Package, sort + R"(, "buyCount": 3, "resetType": 1)"));
            // Numbers 501 to 1000, clear of the packages' 1 to 500.
            goods.push_back(Goods(number + 500, TableEnum::GoodsCategory::RandomPick,
                                  sort + R"(, "goodsType": 501, "actorID": 8001)"));
        }
        Offer(goods);
        MakeGachaStage();
        for (const char* name : {"ShopUI", "GachaUI", "DictionaryUI"})
            MeasureOpening(name);
    }

private:
    void TestBody() override {}

    void MeasureOpening(const std::string& name) {
        // Shared by the two lambdas: `open` stores the screen that the next `close` takes down.
        engine::Ref<ViewController> screen;
        const auto open = [&] {
            screen = OpenScreen(name);
            Steps();
        };
        const auto close = [&] {
            screen->Close(Tween::No);
            Steps(2);
        };
        bench::Value("shop: " + name + " opens, with its first frame", "ms",
                     bench::InUnit(bench::SecondsBetweenTidying(1, open, close), "ms"), {.atMost = 16});
    }
};

} // namespace

void MeasureShop() {
    if (bench::IsWanted("shop")) Shopper().Measure();
}
