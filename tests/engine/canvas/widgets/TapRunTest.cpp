#include "engine/canvas/widgets/TapRun.h"
#include "engine/objects/Engine.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(TapRunTest, WhatHasComeUpCountsOnceItHasBeenSeen) {
    const Engine engine;
    static TapTarget s_inSight;
    const TapTarget ground;
    const TapTarget popup = {GameObject::Make("Popup")};
    TapRun taps;
    const auto counts = [&taps](const TapTarget& pressed) {
        return taps.Counts(pressed, [](const Vector2&) { return s_inSight; });
    };

    taps.Add({.pressed = ground, .seen = ground});
    s_inSight = popup;
    EXPECT_FALSE(counts(popup));
    taps.FramePassed(0.9f);
    EXPECT_TRUE(counts(ground));
    EXPECT_FALSE(counts(popup));
    taps.FramePassed(0.2f);
    EXPECT_TRUE(counts(popup));
    taps.Add({.pressed = popup, .seen = popup});
    s_inSight = ground;
    EXPECT_FALSE(counts(ground)) << "now that has come up";
    taps.Add({.pressed = ground, .seen = popup});
    EXPECT_TRUE(counts(ground) && counts(popup)) << "the popup was closed to touches";
    s_inSight = {};
}

} // namespace
} // namespace engine
