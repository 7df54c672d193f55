/// The sample's events. They are held anew each week, so that it has some whenever it is played.
#pragma once

#include "records/server/EventRecords.h"
#include "sample/servers/game/Spoken.h"
#include "tables/rows/StageRows.h"

namespace standin {

struct WeeklyEvent {
    game::EventInfo::Type type;
    std::int32_t value;
    std::vector<std::int32_t> stages;
    std::string extraValue;
    Wording titles;
};

/// Those of this week.
std::vector<const WeeklyEvent*> EventsNow(Call& call);
/// What the stage costs this week.
std::int32_t EntryCost(Call& call, const game::THStageList& stage);

} // namespace standin
