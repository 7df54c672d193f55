/// The native side of the game service: the device's own achievements and best scores, each shown as a Sheet.
#pragma once

#include "engine/classes/ClassTable.h"

#include <vector>

namespace game::Desktop {

struct BestScore {
    ENGINE_RECORD(BestScore)
    std::string leaderboard;
    std::int64_t score = 0;
};

struct GameServiceState {
    ENGINE_RECORD(GameServiceState)
    static constexpr const char* Section = "gameService";
    std::vector<std::string> achievements;
    std::vector<BestScore> scores;
};

} // namespace game::Desktop
