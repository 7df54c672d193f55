/// Reads the window system's events. For the sources of this folder.
#pragma once

namespace engine::InputDevice {

void Start();
/// With `Ignored`, only focus and quitting get through: a script is playing.
enum class Hands { Free, Ignored };
void Read(Hands hands);

} // namespace engine::InputDevice
