/// The seasons, which follow one another from the server's first start, and a player's way through them.
#pragma once

#include "records/server/SeasonPassRecords.h"
#include "sample/servers/game/Call.h"

namespace standin {

struct SeasonProgress {
    ENGINE_RECORD(SeasonProgress)

    std::int32_t seasonNo = 1;
    std::int32_t points = 0;
    std::int32_t exchangePoints = 0; ///< those beyond the last grade
    bool isPremium = false;
    std::vector<std::int32_t> rewarded = {}; ///< keys of THPassGrade, as the next
    std::vector<std::int32_t> premiumRewarded = {};
};

game::SeasonPassData CurrentSeason(Call& call);
/// The caller's. A new season starts from nothing.
SeasonProgress& ProgressInSeason(Call& call);
/// The same as replies tell it.
game::SeasonPassInfo SeasonInfoOf(Call& call);
void GrantSeasonPoints(Call& call, std::int32_t amount);

} // namespace standin
