/// The last battles against stored decks that a player has been part of, and their replays.
#pragma once

#include "net/packets/PvpPackets.h"
#include "sample/servers/game/Call.h"

namespace standin {

using Replay = game::NonSyncPVPGetReplayDataResponse::ReplayDataInfo;

/// Tells both sides of a battle, which is news to the defender. One without `replayData` can't be watched.
void RememberBattle(Call& call, const Replay& battle);

/// The caller's. From then on none of them is news.
std::vector<game::PVPHistoryInfo> ReadHistory(Call& call);
bool HasUnseenDefence(Call& call);
/// Refuses a battle that isn't in the caller's history.
Replay ReplayOf(Call& call, std::int64_t replayID);

} // namespace standin
