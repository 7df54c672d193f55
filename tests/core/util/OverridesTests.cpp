#include "core/util/Overrides.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(OverridesTest, TheLatestChangeHoldsWhicheverEndsFirst) {
    const int first = 0, second = 0;
    for (const bool firstEndsFirst : {true, false}) {
        Overrides<int> setting(1);
        setting.Change(&first, 2);
        setting.Change(&second, 3);
        setting.Change(&first, 4);
        EXPECT_EQ(setting.value(), 3) << "a new value doesn't make a change the latest";
        setting.End(firstEndsFirst ? &first : &second);
        EXPECT_EQ(setting.value(), firstEndsFirst ? 3 : 4);
        setting.SetOwn(5);
        setting.End(firstEndsFirst ? &second : &first);
        EXPECT_EQ(setting.value(), 5);
    }
}

} // namespace
} // namespace game
