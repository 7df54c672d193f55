/// Gestures on the 3D scene: taps, drags, pinches.
#pragma once

#include "engine/math/Vector2.h"
#include "engine/objects/BoundEvent.h"

namespace game {

class InputHandler {
public:
    // TODO: begin to read gestures.
    static void Enable() {}
    // TODO: stop reading gestures.
    static void Disable() {}

    /// Called with the place on the screen.
    static engine::BoundEvent<engine::Vector2>& ShortTap() {
        // TODO: call it for a tap.
        static engine::BoundEvent<engine::Vector2> shortTap;
        return shortTap;
    }
};

} // namespace game
