#include "engine/canvas/widgets/TapRun.h"
#include "engine/objects/Engine.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(TapRunTest, WhatHasComeUpCountsOnceItHasBeenSeen) {
    const Engine engine;
    const TapTarget button = {GameObject::Make("Popup")};
    const std::vector<Tap::Sight> popup = {{button, {0.0f, 0.0f, 10.0f, 10.0f}}};
    TapRun taps;
    const auto counts = [&](double time, const TapTarget& pressed, const std::vector<Tap::Sight>& around) {
        const Tap tap = {.time = time, .pressed = pressed, .isOnButton = pressed == button, .around = around};
        const bool isCounted = taps.Counts(tap);
        taps.Add(tap, time, {}, !isCounted);
        return isCounted;
    };

    EXPECT_TRUE(counts(0.0, {}, {}));
    EXPECT_FALSE(counts(0.3, button, popup));
    EXPECT_FALSE(counts(1.2, button, popup));
    EXPECT_TRUE(counts(1.4, button, popup));
    EXPECT_FALSE(counts(1.6, {}, {})) << "now that has come up";
}

} // namespace
} // namespace engine
