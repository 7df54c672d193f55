/// What Screen.h answers from, and what stands behind it. For the sources of this folder.
#pragma once

#include "engine/draw/assets/Texture.h"
#include "engine/draw/device/Screen.h"

#include <array>

namespace engine {

struct ScreenState {
    int width = 720;
    int height = 1280;
    int nativeWidth = 720; // as held upright at the start
    int nativeHeight = 1280;
    float density = 96.0f;
    int refreshRate = 60;
    int samples = 1; // the display's own
    int wishedSamples = 1;
    ScreenMode mode = ScreenMode::Window;
    ScreenSleep sleep = ScreenSleep::AfterAWhile;
    ScreenOrientation orientation = ScreenOrientation::Portrait;
    std::array<bool, 4> mayTurnTo{true, true, true, true};

    AssetRef<RenderTexture> texture; // what the frames are drawn into
    std::function<void()> onChange;  // the window follows size, mode and sleep
    std::function<void()> drawNow;   // draws for a picture a frame that isn't drawn otherwise

    static ScreenState& Get();

    /// A texture of the screen's size; null without a graphics device.
    RenderTexture* Texture();
};

} // namespace engine
