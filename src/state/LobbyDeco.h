/// How a lobby is decorated: the decoration on each place ("wall", "floor", "trophy1"), by the places' names in lower
/// case. Under "tier" stands its owner's tier among the players.
#pragma once

#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <string>

namespace game {

using LobbyDeco = engine::OrderedMap<std::string, std::int32_t>;

/// From the server's JSON object. What is no whole number is left out, and a "tier" of its own gives way.
LobbyDeco ReadLobbyDeco(std::int32_t tier, std::string_view lobbyData);

} // namespace game
