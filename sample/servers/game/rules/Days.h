/// What a new day and a new week mean for a player.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

struct Visits {
    ENGINE_RECORD(Visits)
    std::int64_t midnight = 0;     ///< at which the day of the last request ends
    std::int64_t weekEnd = 0;      ///< at which the week of the last request ends
    std::int32_t daysAway = 0;     ///< before that day
    std::int32_t missionsDone = 0; ///< in that week
};

/// Before each request. The first of a day brings that day's quests and counts as a visit; the first of a week also
/// mails the reward for the last week's missions.
void TurnDays(Call& call);

} // namespace standin
