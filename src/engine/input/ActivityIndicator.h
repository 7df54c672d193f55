/// The system's own sign that the client is busy. On a desktop that is the mouse's waiting pointer.
#pragma once

namespace engine::ActivityIndicator {

void Start();
void Stop();

} // namespace engine::ActivityIndicator
