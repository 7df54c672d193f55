/// The event whose stages are on the map for three weeks out of four, counted from a player's first week.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

bool FestivalRuns(Call& call);

} // namespace standin
