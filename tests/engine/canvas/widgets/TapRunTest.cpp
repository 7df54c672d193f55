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
    const auto pass = [&taps](float seconds) {
        taps.FramePassed(seconds, true, [](const Vector2&) { return std::optional(s_inSight); });
    };

    taps.Add({.pressed = ground, .seen = ground});
    s_inSight = popup;
    pass(0.1f);
    pass(1.0f);
    EXPECT_TRUE(taps.Counts(ground));
    EXPECT_FALSE(taps.Counts(popup));
    pass(0.3f);
    EXPECT_TRUE(taps.Counts(popup));
    EXPECT_FALSE(taps.Counts(ground)) << "what it hides isn't meant any more";
    taps.Add({.pressed = ground, .seen = ground});
    EXPECT_TRUE(taps.Counts(ground)) << "a new run of taps";
    s_inSight = {};
}

} // namespace
} // namespace engine
