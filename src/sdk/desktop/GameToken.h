/// The token by which the stand-in vouches for a player id, and which a game server can check. It is signed with a key
/// that both know; the platform's own servers would keep theirs off the device.
#pragma once

#include <string>
#include <string_view>

namespace game::Desktop {

/// A new token at each call.
std::string IssueGameToken(std::string_view playerId, std::string_view key);
bool IsGameTokenOf(std::string_view token, std::string_view playerId, std::string_view key);

} // namespace game::Desktop
