#include "engine/canvas/widgets/TapRun.h"
#include "engine/objects/Engine.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

TEST(TapRunTest, WhatHasComeUpCountsOnceItHasBeenSeen) {
    const Engine engine;
    const Tap ground;
    const TapTarget button = {GameObject::Make("Popup")};
    const Tap popup = {.pressed = button, .around = {{button, {0.0f, 0.0f, 10.0f, 10.0f}}}};
    TapRun taps;

    taps.Add(ground);
    EXPECT_FALSE(taps.Counts(popup));
    taps.FramePassed(0.9f);
    EXPECT_TRUE(taps.Counts(ground));
    EXPECT_FALSE(taps.Counts(popup));
    taps.FramePassed(0.2f);
    EXPECT_TRUE(taps.Counts(popup));
    taps.Add(popup);
    EXPECT_FALSE(taps.Counts(ground)) << "now that has come up";
    taps.Add({.around = popup.around});
    EXPECT_TRUE(taps.Counts(ground) && taps.Counts(popup)) << "the popup was closed to touches";
}

} // namespace
} // namespace engine
