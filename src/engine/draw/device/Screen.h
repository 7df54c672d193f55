/// The device's screen: how large, how dense, which way up.
#pragma once

#include "engine/draw/assets/Picture.h"
#include "engine/math/Rect.h"

namespace engine {

enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight, Automatic };
enum class ScreenMode { Window, FullScreen };
enum class ScreenSleep { AfterAWhile, Never };

/// Answers without a display too.
namespace Screen {

/// Pixels that the game draws, whatever the window makes of them.
int Width();
int Height();
inline Vector2 Size() {
    return {static_cast<float>(Width()), static_cast<float>(Height())};
}
/// Holds at once. Sizes below 1 count as 1.
void SetSize(int width, int height, ScreenMode mode);
void SetSize(int width, int height);
ScreenMode Mode();

/// The size at the start, the right way round for the present orientation. Where a player resizes the window, one side
/// grows, so that the screen has the window's shape.
int NativeWidth();
int NativeHeight();

/// Samples of each pixel, for smooth edges: never fewer than the display was made with, nor more than the device has.
int Samples();
void SetSamples(int samples);

/// Pixels per inch; 96 when the device doesn't say.
float Density();
/// The part that no notch or rounded corner covers, in pixels from the lower left.
Rect SafeArea();

/// Turns width and height when the screen isn't that way up yet. `Automatic` leaves it as it is.
ScreenOrientation Orientation();
void SetOrientation(ScreenOrientation orientation);
/// The orientations that `Automatic` may turn to.
bool MayTurnTo(ScreenOrientation orientation);
void SetMayTurnTo(ScreenOrientation orientation, bool allowed);

ScreenSleep Sleep();
void SetSleep(ScreenSleep sleep);

/// Pictures a second that the screen can show.
int RefreshRate();

/// The last frame as it was drawn; with a scale, drawn anew that many times as large. Empty without a display.
Picture TakePicture(int scale = 1);

} // namespace Screen

} // namespace engine
