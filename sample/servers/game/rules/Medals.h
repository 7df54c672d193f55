/// What several features do to the caller's medals and stacks.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// Takes the medal out of the account and its decks, with all that it wears, and gives what it was. Refuses one that is
/// locked, represents the player, or is in the lobby's or the defending deck. References to medals and items don't
/// outlive it.
game::MedalInfo SpendMedal(Call& call, std::int64_t medalNo);

/// Takes that many from the very stack; it goes with its last piece. Refuses what is worn or locked. Gives what is
/// left.
std::int32_t SpendItem(Call& call, std::int64_t isn, std::int64_t quantity);

/// With the levels that it brings. What goes beyond the maximum level is lost.
void GrantMedalExperience(Call& call, game::MedalInfo& medal, std::int64_t amount);

/// What it takes to pass the medal's present level.
std::int64_t ExperienceOfLevel(const Call& call, const game::MedalInfo& medal);

std::int32_t MaxLevelOf(const Call& call, const game::MedalInfo& medal);

} // namespace standin
