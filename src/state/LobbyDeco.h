/// How a lobby is decorated: the decoration on each place ("wall", "floor", "trophy1"), by the places' names in lower
/// case.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>

namespace game {

using LobbyDeco = engine::OrderedMap<std::string, std::int32_t>;

} // namespace game
