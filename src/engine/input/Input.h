/// What the player does: touches, mouse, keys and typed text, as they stand in this frame.
#pragma once

#include "engine/input/Key.h"
#include "engine/math/Rect.h"

#include <span>
#include <string>
#include <string_view>

namespace engine {

class Engine;

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

/// A finger, or the mouse's left button as finger 0. It is there in every frame from Began to Ended or Cancelled, each
/// of which lasts one frame.
struct Touch {
    int fingerId = 0;
    Vector2 position;   ///< Pixels of the screen from the lower left.
    Vector2 delta = {}; ///< Since the last frame.
    TouchPhase phase = TouchPhase::Began;
};

/// What a text field needs, in the order in which it happened.
struct TextInputEvent {
    enum class Kind {
        Typed,       ///< `text` is to be inserted.
        Composition, ///< `text` is still being composed and replaces the composition before; empty ends it.
        Key,         ///< A key was pressed, or repeats while held: arrows, deletion, Return, shortcuts.
    };

    Kind kind = Kind::Typed;
    std::string text = {};
    engine::Key key = engine::Key::None;
    KeyModifiers modifiers = {};
};

namespace Input {

/// Reads the device at the beginning of each of the engine's frames. Without it, or without a display, only scripts and
/// what tests feed in are seen.
void Join(Engine& engine);

std::span<const Touch> Touches();
/// With `Off`, only the first finger counts.
enum class MultiTouch { Off, On };
void SetMultiTouch(MultiTouch multiTouch);

/// The mouse, or the first finger. Buttons: 0 left, 1 right, 2 middle.
Vector2 PointerPosition();
bool IsButtonHeld(int button);
bool WasButtonPressed(int button);
bool WasButtonReleased(int button);
/// Notches since the last frame, up and right positive.
Vector2 Wheel();
/// Real seconds since the last frame, as far as the player could see what came of a touch: a tenth at most.
float SeenSeconds();

/// Held is true from the frame of pressing to the one before releasing. Escape is the phone's back key; while text is
/// open it belongs to that alone.
bool IsHeld(Key key);
bool WasPressed(Key key);
bool WasReleased(Key key);

/// Shows the keyboard of a phone and lets the system compose text beside `field`, given in screen pixels.
void BeginText(const Rect& field);
void EndText();
bool IsTextOpen();
/// This frame's; empty while no text is open.
std::span<const TextInputEvent> TextEvents();

} // namespace Input

namespace Clipboard {

std::string Text();
void SetText(std::string_view text);

} // namespace Clipboard

} // namespace engine
