/// A component that handles the servers' messages from its creation step to its destruction step.
#pragma once

#include "core/ComponentEx.h"
#include "net/http/Listening.h"

namespace game {

using ListeningComponent = Listening<ComponentEx>;

} // namespace game
