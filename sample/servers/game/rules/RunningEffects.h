/// The abilities that a player has for some time: from items, from a tier, from wins in a row.
#pragma once

#include "sample/servers/game/Call.h"
#include "tables/rows/SkillRows.h"

namespace standin {

/// The caller's, without those that have ended.
std::vector<game::PeriodSkillInfo>& EffectsRunningNow(Call& call);
/// One that is running already lasts longer.
void StartEffect(Call& call, const game::THFixedTermAbility& term);
/// Starts the effect that has this ability. Refuses an ability without one.
void StartEffect(Call& call, std::int32_t skillAbilityID);

} // namespace standin
