/// What the server behind a TCP connection may say. Anybody on the way can write to one, and the relay passes on what
/// a peer sends, so another command is nobody's word. Above all, the game server's replies come by HTTP alone.
#pragma once

#include <string_view>

namespace game {

bool IsSaidByChat(std::string_view command);
/// The relay's own messages, and what it carries between the peers of a battle.
bool IsSaidByRelay(std::string_view command);

} // namespace game
