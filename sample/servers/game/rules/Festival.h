/// The event whose stages are on the map for three weeks out of four, counted from a player's first week.
#pragma once

#include "sample/servers/game/Call.h"
#include "tables/rows/StageRows.h"

namespace standin {

bool FestivalRuns(Call& call);
/// When the festival that runs or was the last one ends.
std::int64_t FestivalEnd(Call& call);
bool IsOfFestival(const game::THStageList& stage);

} // namespace standin
