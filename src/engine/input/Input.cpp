#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputScript.h"
#include "engine/input/InputState.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Engine.h"

namespace engine {

ENUM_TABLE(Key, MEMBER(None), MEMBER(Escape), MEMBER(Return), MEMBER(Space), MEMBER(Tab), MEMBER(Backspace),
           MEMBER(Delete), MEMBER(Insert), MEMBER(Home), MEMBER(End), MEMBER(PageUp), MEMBER(PageDown), MEMBER(Left),
           MEMBER(Right), MEMBER(Up), MEMBER(Down), MEMBER(Shift), MEMBER(Control), MEMBER(Alt), MEMBER(A), MEMBER(B),
           MEMBER(C), MEMBER(D), MEMBER(E), MEMBER(F), MEMBER(G), MEMBER(H), MEMBER(I), MEMBER(J), MEMBER(K), MEMBER(L),
           MEMBER(M), MEMBER(N), MEMBER(O), MEMBER(P), MEMBER(Q), MEMBER(R), MEMBER(S), MEMBER(T), MEMBER(U), MEMBER(V),
           MEMBER(W), MEMBER(X), MEMBER(Y), MEMBER(Z), MEMBER(Digit0), MEMBER(Digit1), MEMBER(Digit2), MEMBER(Digit3),
           MEMBER(Digit4), MEMBER(Digit5), MEMBER(Digit6), MEMBER(Digit7), MEMBER(Digit8), MEMBER(Digit9), MEMBER(F1),
           MEMBER(F2), MEMBER(F3), MEMBER(F4), MEMBER(F5), MEMBER(F6), MEMBER(F7), MEMBER(F8), MEMBER(F9), MEMBER(F10),
           MEMBER(F11), MEMBER(F12), MEMBER(Pause))

namespace {

const Touch* FirstFinger() {
    const std::vector<Touch>& touches = InputState::Get().touches;
    const auto found = std::ranges::find(touches, 0, &Touch::fingerId);
    return found == touches.end() ? nullptr : &*found;
}

bool IsOneOf(TouchPhase phase, TouchPhase first, TouchPhase second) {
    return phase == first || phase == second;
}

bool Reads(const std::bitset<static_cast<size_t>(Key::Count)>& switches, int place) {
    return place >= 0 && place < static_cast<int>(Key::Count) && switches[static_cast<size_t>(place)];
}

} // namespace

void Input::Join(Engine& engine) {
    InputState::Get() = {};
    InputDevice::Start();
    engine.Join(FramePoint::Input, [] {
        const bool isPlaying = InputScript::StepPlaying();
        InputDevice::Read(isPlaying ? InputDevice::Hands::Ignored : InputDevice::Hands::Free);
        InputState::Get().BeginFrame();
    });
}

std::span<const Touch> Input::Touches() {
    return InputState::Get().touches;
}

void Input::SetMultiTouch(MultiTouch multiTouch) {
    InputState::Get().multiTouch = multiTouch;
    InputState::Get().ApplyMultiTouch();
}

Vector2 Input::PointerPosition() {
    return InputState::Get().pointer;
}

bool Input::IsButtonHeld(int button) {
    if (button != 0) return Reads(InputState::Get().buttons.held, button);
    const Touch* touch = FirstFinger();
    return touch && !IsOneOf(touch->phase, TouchPhase::Ended, TouchPhase::Cancelled);
}

bool Input::WasButtonPressed(int button) {
    if (button != 0) return Reads(InputState::Get().buttons.pressed, button);
    const Touch* touch = FirstFinger();
    return touch && touch->phase == TouchPhase::Began;
}

bool Input::WasButtonReleased(int button) {
    if (button != 0) return Reads(InputState::Get().buttons.released, button);
    const Touch* touch = FirstFinger();
    return touch && IsOneOf(touch->phase, TouchPhase::Ended, TouchPhase::Cancelled);
}

Vector2 Input::Wheel() {
    return InputState::Get().wheel;
}

float Input::SeenSeconds() {
    constexpr float LongestFrame = 0.1f;
    return std::min(Clock::UnscaledDelta(), LongestFrame);
}

bool Input::IsHeld(Key key) {
    return Reads(InputState::Get().keys.held, static_cast<int>(key));
}

bool Input::WasPressed(Key key) {
    return Reads(InputState::Get().keys.pressed, static_cast<int>(key));
}

bool Input::WasReleased(Key key) {
    return Reads(InputState::Get().keys.released, static_cast<int>(key));
}

bool Input::IsTextOpen() {
    return InputState::Get().isTextOpen;
}

std::span<const TextInputEvent> Input::TextEvents() {
    return InputState::Get().text;
}

} // namespace engine
