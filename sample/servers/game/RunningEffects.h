/// The abilities that a player has for some time: from items, from a tier, from wins in a row.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// The caller's, without those that have ended.
std::vector<game::PeriodSkillInfo>& EffectsRunningNow(Call& call);

} // namespace standin
