/// One battle at a time. Whoever begins one does it here: a live match that hasn't begun is given up for it, and none
/// is sought or joined until it is over.
///
///     BattleStart::Request(StartStageRequest(), [](bool succeeded) { ... });
#pragma once

#include <functional>

namespace game {

struct HttpRequestPacket;

namespace BattleStart {

/// Asks the server for a battle.
void Request(const HttpRequestPacket& request, std::function<void(bool succeeded)> callback = nullptr);
/// For a battle that no server is asked for, and for a script that leads to another scene.
void GiveUpLiveMatch();
/// Until the battle's scene is there. The server can't take back what it has been asked for.
bool IsUnderWay();

} // namespace BattleStart
} // namespace game
