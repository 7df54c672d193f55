/*
 * Checks that a selector switches on the objects listed for the chosen values and switches off the
 * others, with one badge shared by two entries and an empty reference among the objects.
 */
#include "tests/core/ClientFixture.h"
#include "ui/components/misc/ObjectSelectors.h"

namespace game {

using ObjectSelectorTest = ClientFixture;

TEST_F(ObjectSelectorTest, AnObjectOfSeveralValuesStaysOnForEachOfThem) {
    const auto sale = engine::GameObject::Make("Sale");
    const auto badge = engine::GameObject::Make("Badge");
    const auto best = engine::GameObject::Make("Best");
    SellTypeSelector selector;
    selector.dataList = {{{SellType::Sale, {sale, nullptr, badge}}}, {{SellType::Best, {badge, best}}}};
    const auto shown = [&] { return std::array{sale->IsActiveSelf(), badge->IsActiveSelf(), best->IsActiveSelf()}; };

    selector.Set(SellType::Sale);
    EXPECT_EQ(shown(), (std::array{true, true, false}));
    // No entry stands for New, so it adds nothing. Best keeps the shared badge on, although the
    // entry of Sale, which holds it too, goes off.
    selector.SetMultiple(std::array{SellType::New, SellType::Best});
    EXPECT_EQ(shown(), (std::array{false, true, true}));
    EXPECT_EQ(selector.GetCurrentData(), &selector.dataList[0]) << "only Set chooses the current entry";
    selector.Set(SellType::Limited);
    EXPECT_EQ(shown(), (std::array{false, false, false}));
    EXPECT_FALSE(selector.GetCurrentData());
}

} // namespace game
