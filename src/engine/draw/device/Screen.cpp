/*
 * Answers from one shared ScreenState and writes changes into it. SetSize and SetSleep tell the
 * window through onChange, and only when a value really differs; a turn of the screen reaches it
 * by way of SetSize. The setters leave the texture that frames are drawn into alone:
 * ScreenState::Texture compares it with the present size and samples when it is next asked for,
 * and replaces it then.
 */
#include "engine/draw/device/Screen.h"
#include "engine/base/Error.h"
#include "engine/draw/device/GraphicsDevice.h"
#include "engine/draw/device/ScreenState.h"
#include "engine/draw/scene/DrawList.h"

namespace engine {

namespace {

bool IsLandscape(ScreenOrientation orientation) {
    return orientation == ScreenOrientation::LandscapeLeft || orientation == ScreenOrientation::LandscapeRight;
}

bool IsWide(int width, int height) {
    return width > height;
}

void TellWindow() {
    if (ScreenState::Get().onChange) ScreenState::Get().onChange();
}

} // namespace

ScreenState& ScreenState::Get() {
    static ScreenState state;
    return state;
}

RenderTexture* ScreenState::Texture() {
    if (!GraphicsDevice::Exists()) return nullptr;
    if (!texture || texture->Width() != width || texture->Height() != height ||
        texture->Options().samples != Screen::Samples()) {
        // The old texture goes at once, so a pointer from an earlier call must not be kept across
        // a change of size or samples.
        DestroyNow(texture);
        texture = RenderTexture::Make(width, height, {.samples = Screen::Samples()});
        texture->SetName("Screen");
    }
    return texture.Get();
}

int Screen::Width() {
    return ScreenState::Get().width;
}

int Screen::Height() {
    return ScreenState::Get().height;
}

void Screen::SetSize(int width, int height, ScreenMode mode) {
    ScreenState& state = ScreenState::Get();
    const int limit = Texture::SizeLimit();
    // Limited before the comparison, so asking again for a size that is too large counts as no
    // change and doesn't tell the window.
    width = Clamp(width, 1, limit);
    height = Clamp(height, 1, limit);
    if (state.width == width && state.height == height && state.mode == mode) return;
    state.width = width;
    state.height = height;
    state.mode = mode;
    TellWindow();
}

void Screen::SetSize(int width, int height) {
    SetSize(width, height, Mode());
}

ScreenMode Screen::Mode() {
    return ScreenState::Get().mode;
}

int Screen::NativeWidth() {
    const ScreenState& state = ScreenState::Get();
    // With a native 720 by 1280 and a screen of 1280 by 720, only one of the two is wide, so the
    // sides swap: the width is 1280 and NativeHeight gets 720 + 1280 - 1280 = 720. A square counts
    // as not wide.
    const bool isTurned = IsWide(state.width, state.height) != IsWide(state.nativeWidth, state.nativeHeight);
    return isTurned ? state.nativeHeight : state.nativeWidth;
}

int Screen::NativeHeight() {
    const ScreenState& state = ScreenState::Get();
    return state.nativeWidth + state.nativeHeight - NativeWidth();
}

int Screen::Samples() {
    const ScreenState& state = ScreenState::Get();
    // The device's limit comes last and wins: of 1 own sample, 8 wished and 4 possible, 4 remain.
    return std::min(std::max(state.samples, state.wishedSamples), GraphicsDevice::GetLimits().samples);
}

void Screen::SetSamples(int samples) {
    ScreenState::Get().wishedSamples = samples;
}

float Screen::Density() {
    return ScreenState::Get().density;
}

Rect Screen::SafeArea() {
    const Vector2 size = Size();
    return {0.0f, 0.0f, size.x, size.y};
}

ScreenOrientation Screen::Orientation() {
    return ScreenState::Get().orientation;
}

void Screen::SetOrientation(ScreenOrientation orientation) {
    ScreenState& state = ScreenState::Get();
    state.orientation = orientation;
    if (orientation == ScreenOrientation::Automatic) return;
    // On a square screen asked to be landscape this swaps equal sides, which SetSize takes as no
    // change.
    if (IsLandscape(orientation) != IsWide(state.width, state.height)) SetSize(state.height, state.width);
}

bool Screen::MayTurnTo(ScreenOrientation orientation) {
    // Automatic comes after the four real orientations and has no place in the array.
    if (orientation == ScreenOrientation::Automatic) return true;
    return ScreenState::Get().mayTurnTo[static_cast<size_t>(orientation)];
}

void Screen::SetMayTurnTo(ScreenOrientation orientation, bool allowed) {
    if (orientation == ScreenOrientation::Automatic) return;
    ScreenState::Get().mayTurnTo[static_cast<size_t>(orientation)] = allowed;
}

ScreenSleep Screen::Sleep() {
    return ScreenState::Get().sleep;
}

void Screen::SetSleep(ScreenSleep sleep) {
    if (std::exchange(ScreenState::Get().sleep, sleep) != sleep) TellWindow();
}

int Screen::RefreshRate() {
    return ScreenState::Get().refreshRate;
}

Picture Screen::TakePicture(int scale) {
    ScreenState& state = ScreenState::Get();
    if (scale < 1) throw Error("a picture of the screen can't be made smaller than the screen");
    if (state.drawNow) state.drawNow();
    RenderTexture* const screen = state.Texture();
    if (!screen) return {};
    if (scale == 1) return screen->ReadPixels();

    const Ref<RenderTexture> larger =
        RenderTexture::Make(state.width * scale, state.height * scale, {.samples = Samples()});
    // Draws the scene again at the larger size instead of stretching pixels; the screen's own
    // texture stays as it was.
    DrawList::DrawFrame(*larger);
    Picture picture = larger->ReadPixels();
    DestroyNow(larger);
    return picture;
}

} // namespace engine
