#include "engine/input/InputState.h"

namespace engine {

namespace {

/// An input method that hasn't given its text by then has dropped it.
constexpr double LongestForText = 0.5; // seconds

bool IsOver(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

/// Whether two events are about the same finger, button or key, and so must keep their order.
bool IsSameThing(const InputEvent& left, const InputEvent& right) {
    using Kind = InputEvent::Kind;
    const auto group = [](Kind kind) {
        if (kind <= Kind::FingerCancel) return 0;
        if (kind <= Kind::ButtonUp) return 1;
        return kind <= Kind::KeyUp ? 2 : 3;
    };
    return group(left.kind) == group(right.kind) && left.number == right.number && left.key == right.key;
}

} // namespace

InputState& InputState::Get() {
    static InputState state;
    return state;
}

void InputState::PushText(TextInputEvent event) {
    using enum TextInputEvent::Kind;
    if (event.kind == Typed && !m_ahead.text.empty() && event.text == m_ahead.text) {
        m_ahead = {};
        return;
    }
    if (event.kind == Typed) m_composition.clear();
    if (event.kind == Composition) {
        m_composition = event.text;
        if (!event.text.empty()) m_ahead = {}; // it has begun anew
    }
    m_waitingText.push_back(std::move(event));
}

void InputState::TypeComposition() {
    if (m_composition.empty()) return;
    m_ahead = {m_composition};
    m_waitingText.push_back({.kind = TextInputEvent::Kind::Typed, .text = std::exchange(m_composition, {})});
}

void InputState::CloseText() {
    isTextOpen = false;
    if (!m_composition.empty()) m_ahead = {std::exchange(m_composition, {})};
}

void InputState::BeginFrame() {
    AgeTouches();
    wheel = {};
    std::erase(backKeyClaims, nullptr);
    backKeyReceiver = {};
    for (Switches* switches : {&keys, &buttons}) {
        switches->pressed.reset();
        switches->released.reset();
    }

    std::vector<InputEvent> later;
    for (const InputEvent& event : std::exchange(m_waiting, {})) {
        const bool mustWait =
            std::ranges::any_of(later, [&](const InputEvent& earlier) { return IsSameThing(earlier, event); });
        if (mustWait || !Apply(event)) later.push_back(event);
    }
    m_waiting = std::move(later);

    text.clear();
    if (isTextOpen) {
        text.swap(m_waitingText);
        m_ahead.age += Input::SeenSeconds();
        if (m_ahead.age > LongestForText) m_ahead = {};
    }
    m_waitingText.clear();
}

void InputState::AgeTouches() {
    std::erase_if(touches, &IsOver);
    for (Touch& touch : touches) {
        touch.phase = TouchPhase::Stationary;
        touch.delta = {};
    }
}

bool InputState::Apply(const InputEvent& event) {
    switch (event.kind) {
    case InputEvent::Kind::ButtonDown:
        return Switch(buttons, static_cast<size_t>(event.number), true);
    case InputEvent::Kind::ButtonUp:
        return Switch(buttons, static_cast<size_t>(event.number), false);
    case InputEvent::Kind::Key:
        // With the keyboard open, the back key closes that and nothing else.
        if (isTextOpen && event.key == Key::Escape) return true;
        if (!backKeyClaims.empty() && event.key == Key::Escape) {
            backKeyReceiver = backKeyClaims.back();
            return true;
        }
        return Switch(keys, static_cast<size_t>(event.key), true);
    case InputEvent::Kind::KeyUp:
        return Switch(keys, static_cast<size_t>(event.key), false);
    case InputEvent::Kind::Pointer:
        pointer = event.position;
        return true;
    case InputEvent::Kind::Wheel:
        wheel += event.position;
        return true;
    default:
        return ApplyToFinger(event);
    }
}

bool InputState::Switch(Switches& switches, size_t place, bool on) {
    if (switches.pressed[place] || switches.released[place]) return switches.held[place] == on;
    if (switches.held[place] == on) return true; // repeated, or pressed before anyone looked
    switches.held[place] = on;
    (on ? switches.pressed : switches.released)[place] = true;
    return true;
}

bool InputState::ApplyToFinger(const InputEvent& event) {
    const auto touch = std::ranges::find(touches, event.number, &Touch::fingerId);
    if (touch == touches.end()) {
        if (event.kind == InputEvent::Kind::FingerDown) BeginTouch(event);
        return true;
    }
    // Began and the end last one frame each, and Began stays where the finger went down.
    if (touch->phase == TouchPhase::Began || IsOver(*touch)) return false;

    touch->delta += event.position - touch->position;
    touch->position = event.position;
    if (event.number == 0) pointer = event.position;
    switch (event.kind) {
    case InputEvent::Kind::FingerUp:
        touch->phase = TouchPhase::Ended;
        break;
    case InputEvent::Kind::FingerCancel:
        touch->phase = TouchPhase::Cancelled;
        break;
    default:
        if (touch->delta != Vector2()) touch->phase = TouchPhase::Moved;
    }
    return true;
}

void InputState::BeginTouch(const InputEvent& event) {
    if (multiTouch == Input::MultiTouch::Off && !touches.empty()) return;
    if (event.number == 0) pointer = event.position;
    touches.push_back({.fingerId = event.number, .position = event.position, .phase = TouchPhase::Began});
}

void InputState::LetGo() {
    for (const Touch& touch : touches)
        Push({.kind = InputEvent::Kind::FingerCancel, .number = touch.fingerId, .position = touch.position});
    for (size_t key = 0; key < keys.held.size(); ++key)
        if (keys.held[key]) Push({.kind = InputEvent::Kind::KeyUp, .key = static_cast<Key>(key)});
    for (int button = 0; button < 3; ++button)
        if (buttons.held[static_cast<size_t>(button)]) Push({.kind = InputEvent::Kind::ButtonUp, .number = button});
}

void InputState::ApplyMultiTouch() {
    if (multiTouch == Input::MultiTouch::On) return;
    for (size_t index = 1; index < touches.size(); ++index)
        Push({.kind = InputEvent::Kind::FingerCancel,
              .number = touches[index].fingerId,
              .position = touches[index].position});
}

} // namespace engine
