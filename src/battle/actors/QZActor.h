/// One who takes part in a battle, or stands in the lobby.
#pragma once

#include <cstdint>

namespace game {

// TODO: the actor itself.
class QZActor {
public:
    static inline std::int32_t localPlayerTeam = 1;
};

} // namespace game
