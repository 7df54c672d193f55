/// Lends a desktop a phone's senses, so that what needs them can be played: a camera that sees a plain room, a
/// gyroscope that follows the mouse's drags, an accelerometer that the space bar shakes, and world tracking that finds
/// one table and that the tab key interrupts.
#pragma once

namespace engine {

class Engine;

namespace PretendDevice {

enum class Mode {
    Off,
    On,
    Refusing, ///< It has all of them, but its owner grants no permission.
};

/// It is off at first. Join `Input` before.
void Join(Engine& engine);
void SetMode(Mode mode);
Mode GetMode();

} // namespace PretendDevice

} // namespace engine
