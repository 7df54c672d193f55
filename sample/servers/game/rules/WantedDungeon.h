/// The wanted dungeon that a player has found, which the player and the player's friends can enter for a while.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// The last one.
struct WantedDungeon {
    ENGINE_RECORD(WantedDungeon)
    std::int32_t wantedID = 0; ///< 0 before the first
    std::int64_t until = 0;
    std::vector<UserNo> guests = {};
};

/// Whose dungeons are open to the caller now; the caller comes first.
std::vector<UserNo> FindersOfOpenDungeons(Call& call);

} // namespace standin
