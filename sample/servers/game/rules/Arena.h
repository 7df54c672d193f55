/// Players as the arena sees them, for both kinds of match. A season is a week.
#pragma once

#include "records/server/PvpRecords.h"
#include "sample/servers/game/Call.h"

namespace standin {

game::PVPOperation Season(const Call& call);

/// Players with the same points share a place. The tier is the first of THTier whose conditions the player meets.
game::PVPUserRank RankOf(Call& call, UserNo user);
game::PVPUserInfo DescribeFighter(Call& call, UserNo user);
/// The medals of one of the player's decks, with what they wear.
game::PVPTargetUserDetail DetailOf(Call& call, UserNo user, game::TableEnum::StageDeck deck);

} // namespace standin
