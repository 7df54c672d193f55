/// The abilities that a player has for some time: from items, from a tier, from wins in a row.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// The caller's, without those that have ended.
std::vector<game::PeriodSkillInfo>& EffectsRunningNow(Call& call);
/// Starts the effect that has this ability; one that is running already lasts longer. Refuses an ability without one.
void StartEffect(Call& call, std::int32_t skillAbilityID);

} // namespace standin
