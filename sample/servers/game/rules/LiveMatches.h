/// What the relay asks of the game server about a live match, and what it tells it.
#pragma once

#include "net/packets/RelayPackets.h"
#include "sample/servers/game/Call.h"

namespace standin {

/// One player's side of the last live match.
struct LiveMatch {
    ENGINE_RECORD(LiveMatch)
    static constexpr std::int32_t Open = -1;

    std::int64_t gameKey = 0;
    std::int32_t stageID = 0;
    UserNo opponent = 0;
    bool isFriendly = false; ///< It earns nothing, but counts for quests.
    std::int64_t startTime = 0;
    std::int32_t seconds = 0;
    std::int32_t result = Open; ///< One of PVPUserInfo's RESULT_ values, as the relay has settled it.
    bool isCollected = false;

    // As this player's client has seen it.

    std::int32_t claimed = Open;
    std::vector<std::int32_t> standing = {}; ///< Characters of its own deck.
    std::vector<std::int32_t> drained = {};  ///< Those of the deck with less than 1 % of their health: nearly all fell.
    std::vector<std::int32_t> felled = {};   ///< The opponent's, also what was summoned.
};

/// The player with the deck for live matches, and what its medals wear.
game::stRoomUserInfo DescribeRoomUser(Call& call, UserNo user, std::int32_t team);

enum class LiveMatchKind { Quick, Friendly };
/// Gives the stage, and the key that the finish must name.
game::ResStartGame BeginLiveMatch(Call& call, UserNo first, UserNo second, LiveMatchKind kind);
/// Notes what a player says the result is. The first to say anything decides for both. Gives the winner, or
/// `Everybody` after a draw.
UserNo SettleLiveMatch(Call& call, UserNo user, std::int64_t gameKey, std::int32_t claimed);

/// In what the two clients of that player's last match differ; empty if both have finished it and agree.
std::string FindDisagreement(Call& call, UserNo user);

} // namespace standin
