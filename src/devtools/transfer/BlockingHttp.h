/// For tools that wait for a web request inside one frame.
#pragma once

#include "engine/platform/Http.h"

#include <chrono>

namespace game {

/// Moves all requests on until this one, which has been sent, has ended. False when the time ran out first: the request
/// is then given up.
bool BlockUntilDone(engine::HttpRequest& request, std::chrono::milliseconds limit = std::chrono::hours(1));

} // namespace game
