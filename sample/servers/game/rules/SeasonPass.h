/// The seasons, which follow one another from the server's first start, and a player's way through them.
#pragma once

#include "records/server/SeasonPassRecords.h"
#include "sample/servers/game/Call.h"
#include "tables/rows/QuestRows.h"
#include "tables/rows/RewardRows.h"

namespace standin {

struct SeasonProgress {
    ENGINE_RECORD(SeasonProgress)

    std::int32_t seasonNo = 1;
    std::int32_t points = 0;
    std::int32_t exchangePoints = 0; ///< the points beyond the last grade
    bool isPremium = false;
    std::vector<std::int32_t> rewarded = {}; ///< keys of THPassGrade, as the next
    std::vector<std::int32_t> premiumRewarded = {};
};

/// Seasons that ended with rewards left, which went by mail, until the player has been told.
struct PastSeasons {
    ENGINE_RECORD(PastSeasons)
    std::vector<SeasonProgress> untold;
};

/// Numbered as they travel.
enum class Track { Normal = 1, Premium = 2 };

/// Numbers begin at 1.
game::SeasonPassData SeasonOfNumber(Call& call, std::int32_t number);
game::SeasonPassData CurrentSeason(Call& call);
/// The caller's progress. A new season starts from nothing.
SeasonProgress& ProgressInSeason(Call& call);
/// The caller's progress as replies tell it.
game::SeasonPassInfo SeasonInfoOf(Call& call);
game::SeasonPassInfo SeasonInfoOf(Call& call, const SeasonProgress& progress);
/// Null unless the player has earned one there, and not taken it.
const game::THRewardList* WaitingReward(const Call& call, const SeasonProgress& progress,
                                        const game::THPassGrade& grade, Track track);
void GrantSeasonPoints(Call& call, std::int32_t amount);

} // namespace standin
