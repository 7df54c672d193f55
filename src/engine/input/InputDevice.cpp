#include "engine/input/InputDevice.h"
#include "engine/draw/device/Display.h"
#include "engine/input/InputState.h"
#include "engine/objects/Engine.h"
#include "engine/platform/LowMemory.h"

#include <SDL.h>

namespace engine {

namespace {

using Kind = InputEvent::Kind;

std::vector<SDL_FingerID> g_fingers; // by our own number; 0 stands for a free one
constexpr SDL_FingerID Nobody = 0;
constexpr SDL_FingerID MouseFinger = -1;

Key KeyOf(SDL_Keycode code) {
    if (code >= SDLK_a && code <= SDLK_z) return static_cast<Key>(static_cast<int>(Key::A) + code - SDLK_a);
    if (code >= SDLK_0 && code <= SDLK_9) return static_cast<Key>(static_cast<int>(Key::Digit0) + code - SDLK_0);
    if (code == SDLK_PAUSE) return Key::Pause;
    if (code >= SDLK_F1 && code <= SDLK_F12) return static_cast<Key>(static_cast<int>(Key::F1) + code - SDLK_F1);
    switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return Key::Return;
    case SDLK_SPACE:
        return Key::Space;
    case SDLK_TAB:
        return Key::Tab;
    case SDLK_BACKSPACE:
        return Key::Backspace;
    case SDLK_DELETE:
        return Key::Delete;
    case SDLK_INSERT:
        return Key::Insert;
    case SDLK_HOME:
        return Key::Home;
    case SDLK_END:
        return Key::End;
    case SDLK_PAGEUP:
        return Key::PageUp;
    case SDLK_PAGEDOWN:
        return Key::PageDown;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_UP:
        return Key::Up;
    case SDLK_DOWN:
        return Key::Down;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
        return Key::Shift;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
        return Key::Control;
    case SDLK_LALT:
    case SDLK_RALT:
        return Key::Alt;
    default:
        return Key::None;
    }
}

/// Whether the key writes, deletes or moves the caret.
bool IsForText(SDL_Keycode code) {
    if ((code & SDLK_SCANCODE_MASK) == 0) return code != SDLK_UNKNOWN;
    const int place = code & ~SDLK_SCANCODE_MASK;
    return place >= SDL_SCANCODE_HOME && place <= SDL_SCANCODE_KP_PERIOD && code != SDLK_NUMLOCKCLEAR;
}

KeyModifiers ModifiersOf(Uint16 state) {
    return {(state & KMOD_SHIFT) != 0, (state & KMOD_CTRL) != 0, (state & KMOD_ALT) != 0};
}

/// The system's numbers of fingers are any; ours are the lowest free ones.
int FingerNumber(SDL_FingerID finger, bool isNew) {
    auto found = std::ranges::find(g_fingers, finger);
    if (found == g_fingers.end() && isNew) {
        found = std::ranges::find(g_fingers, Nobody);
        if (found == g_fingers.end()) found = g_fingers.insert(found, Nobody);
        *found = finger;
    }
    return found == g_fingers.end() ? -1 : static_cast<int>(found - g_fingers.begin());
}

void PushFinger(Kind kind, SDL_FingerID finger, const Vector2& position) {
    const int number = FingerNumber(finger, kind == Kind::FingerDown);
    if (number < 0) return;
    InputState::Get().Push({.kind = kind, .number = number, .position = position});
    if (kind == Kind::FingerUp) g_fingers[static_cast<size_t>(number)] = Nobody;
}

Vector2 ScreenPoint(int x, int y) {
    return Display::WindowToScreen({static_cast<float>(x), static_cast<float>(y)});
}

void HandleMouseButton(const SDL_MouseButtonEvent& event) {
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    const Vector2 position = ScreenPoint(event.x, event.y);
    if (event.button == SDL_BUTTON_LEFT) {
        PushFinger(isDown ? Kind::FingerDown : Kind::FingerUp, MouseFinger, position);
        return;
    }
    const int number = event.button == SDL_BUTTON_RIGHT ? 1 : event.button == SDL_BUTTON_MIDDLE ? 2 : -1;
    if (number > 0)
        InputState::Get().Push(
            {.kind = isDown ? Kind::ButtonDown : Kind::ButtonUp, .number = number, .position = position});
}

void HandleFinger(const SDL_TouchFingerEvent& event) {
    const Vector2 position = Display::WindowToScreen(Scale({event.x, event.y}, Display::WindowSize()));
    const Kind kind = event.type == SDL_FINGERDOWN ? Kind::FingerDown
                      : event.type == SDL_FINGERUP ? Kind::FingerUp
                                                   : Kind::FingerMove;
    PushFinger(kind, event.fingerId + 1, position); // 0 is taken for nobody
}

void HandleKey(const SDL_KeyboardEvent& event) {
    const bool isDown = event.type == SDL_KEYDOWN;
    // A key that an input method leaves to us ends what it composes, but the method gives its text behind that key.
    if (isDown && IsForText(event.keysym.sym)) InputState::Get().TypeComposition();
    const Key key = KeyOf(event.keysym.sym);
    if (key == Key::None) return;
    if (!event.repeat) InputState::Get().Push({.kind = isDown ? Kind::Key : Kind::KeyUp, .key = key});
    if (isDown)
        InputState::Get().PushText(
            {.kind = TextInputEvent::Kind::Key, .key = key, .modifiers = ModifiersOf(event.keysym.mod)});
}

void HandleHands(const SDL_Event& event) {
    InputState& state = InputState::Get();
    switch (event.type) {
    case SDL_MOUSEMOTION: {
        const Vector2 position = ScreenPoint(event.motion.x, event.motion.y);
        state.Push({.kind = Kind::Pointer, .position = position});
        PushFinger(Kind::FingerMove, MouseFinger, position);
        break;
    }
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        HandleMouseButton(event.button);
        break;
    case SDL_MOUSEWHEEL:
        state.Push({.kind = Kind::Wheel, .position = {event.wheel.preciseX, event.wheel.preciseY}});
        break;
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION:
        HandleFinger(event.tfinger);
        break;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        HandleKey(event.key);
        break;
    case SDL_TEXTINPUT:
        state.PushText({.kind = TextInputEvent::Kind::Typed, .text = event.text.text});
        break;
    case SDL_TEXTEDITING:
        state.PushText({.kind = TextInputEvent::Kind::Composition, .text = event.edit.text});
        break;
    case SDL_TEXTEDITING_EXT: // a long one
        state.PushText({.kind = TextInputEvent::Kind::Composition, .text = event.editExt.text});
        SDL_free(event.editExt.text);
        break;
    default:
        break;
    }
}

void SetFocus(bool hasFocus) {
    if (Engine::HasFocus() == hasFocus) return;
    if (!hasFocus) InputState::Get().LetGo();
    Engine::SetFocus(hasFocus);
}

} // namespace

void InputDevice::Start() {
    g_fingers.clear();
    // Touches and the mouse are told apart here, not by the system.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that brings the window to the front is a touch too
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // else a long composition comes in pieces
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput(); // a desktop starts with it on
}

void InputDevice::Read(Hands hands) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_QUIT:
            Engine::Quit();
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            Engine::SetPaused(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            Engine::SetPaused(false);
            break;
        case SDL_APP_LOWMEMORY:
            LowMemory::Report();
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) SetFocus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) SetFocus(false);
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) Engine::SetPaused(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) Engine::SetPaused(false);
            break;
        default:
            if (hands == Hands::Free) HandleHands(event);
        }
    }
}

// What Input.h asks of the system

void Input::BeginText(const Rect& field) {
    InputState::Get().isTextOpen = true;
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    const Vector2 upperLeft = Display::ScreenToWindow({field.Left(), field.Top()});
    const Vector2 lowerRight = Display::ScreenToWindow({field.Right(), field.Bottom()});
    const SDL_Rect place{static_cast<int>(upperLeft.x), static_cast<int>(upperLeft.y),
                         static_cast<int>(lowerRight.x - upperLeft.x), static_cast<int>(lowerRight.y - upperLeft.y)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

void Input::EndText() {
    InputState::Get().CloseText();
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
}

namespace {

std::string g_ownClipboard; // without a display the client still copies and pastes within itself

} // namespace

std::string Clipboard::Text() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return g_ownClipboard;
    char* const text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

void Clipboard::SetText(std::string_view text) {
    g_ownClipboard = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(g_ownClipboard.c_str());
}

} // namespace engine
