/// Carries messages from any thread to the main one.
#pragma once

#include <functional>

namespace engine::MainThreadQueue {

using Message = std::function<void()>;

void Post(Message message);

/// Runs what has been posted up to now, first in first out; the loop calls it once a frame. What a message posts waits
/// for the next call. An error in one is logged and the next still runs.
void Drain();

/// Drops everything without running it, for the end of the program.
void Clear();

} // namespace engine::MainThreadQueue
