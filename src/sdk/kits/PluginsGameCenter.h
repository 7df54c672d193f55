/// The achievements and leader boards of the phone's platform.
#pragma once

#include <cstdint>
#include <string_view>

namespace game {

class PluginsGameCenter {
public:
    // TODO: tell the platform.
    void ReportAchievement(std::string_view achievementID, std::int32_t percent) {}
    // TODO: tell the platform.
    void ReportScore(std::string_view leaderboardID, std::int64_t score) {}
};

} // namespace game
