/// Turns what arrives, from the device or a script, into the input of each frame. For the sources of this folder.
#pragma once

#include "engine/input/Input.h"
#include "engine/objects/Ref.h"

#include <array>
#include <bitset>
#include <optional>
#include <vector>

namespace engine {

struct InputEvent {
    enum class Kind {
        FingerDown,
        FingerMove,
        FingerUp,
        FingerCancel,
        ButtonDown,
        ButtonUp,
        Key,
        KeyUp,
        Pointer,
        Wheel
    };

    Kind kind = Kind::Pointer;
    int number = 0;        ///< Which finger or mouse button it is.
    Vector2 position = {}; ///< Of a finger or the pointer; notches of the wheel.
    engine::Key key = engine::Key::None;
};

class InputState {
public:
    static InputState& Get();

    void Push(const InputEvent& event) { m_waiting.push_back(event); }
    void PushText(TextInputEvent event);
    /// What an input method is still composing counts as typed, before whatever comes next.
    void TypeComposition();
    /// Who had the text open has taken what was still being composed.
    void CloseText();
    /// Makes what has arrived this frame's input. Something that went down and up between two frames is down for one.
    void BeginFrame();
    /// The player looks elsewhere: nothing is held any longer.
    void LetGo();
    void ApplyMultiTouch();

    std::vector<Touch> touches;
    Vector2 pointer;
    Vector2 wheel;
    struct Switches {
        std::bitset<static_cast<size_t>(Key::Count)> held, pressed, released;
    };
    Switches keys;
    Switches buttons; // of the mouse; the left one is finger 0
    std::vector<TextInputEvent> text;
    bool isTextOpen = false;
    std::vector<AnyRef> backKeyClaims;
    AnyRef backKeyReceiver; // the claimant that got the key in this frame
    Input::MultiTouch multiTouch = Input::MultiTouch::On;

private:
    /// Text that counts as typed before the input method gave it. It is still going to, some frames later.
    struct Ahead {
        std::string text;
        double age = 0.0; ///< Seconds in which text was open.
    };

    void AgeTouches();
    /// False when it has to wait for the next frame.
    bool Apply(const InputEvent& event);
    bool ApplyToFinger(const InputEvent& event);
    static bool Switch(Switches& switches, size_t place, bool on);
    void BeginTouch(const InputEvent& event);

    std::vector<InputEvent> m_waiting;
    std::vector<TextInputEvent> m_waitingText;
    std::string m_composition;
    Ahead m_ahead;
};

} // namespace engine
