/// The achievements and leader boards of the phone's game service. Nothing comes back from it, not even an error.
#pragma once

#include "sdk/native/Native.h"

namespace game {

/// Does nothing.
class PluginsGameCenter {
public:
    virtual ~PluginsGameCenter() = default;

    virtual void ShowAchievements() {}
    virtual void ShowLeaderboards() {}
    virtual void ReportAchievement(std::string_view achievementID, std::int32_t percent) {}
    virtual void ReportAchievements(std::span<const std::string> achievementIDs,
                                    std::span<const std::int32_t> percents) {}
    virtual void ReportScore(std::string_view leaderBoardID, std::int64_t score) {}
    /// Lets the service place its popups over the game.
    virtual void SetViewForPopups() {}
};

class PluginsGameCenterForAndroid final : public PluginsGameCenter {
public:
    PluginsGameCenterForAndroid();

    void ShowAchievements() override;
    void ShowLeaderboards() override;
    /// Only a complete achievement is reported.
    void ReportAchievement(std::string_view achievementID, std::int32_t percent) override;
    /// Ids beyond the last percent are left out.
    void ReportAchievements(std::span<const std::string> achievementIDs,
                            std::span<const std::int32_t> percents) override;
    /// Only a score above 0 is reported.
    void ReportScore(std::string_view leaderBoardID, std::int64_t score) override;
    void SetViewForPopups() override;

private:
    void Call(std::string_view method, const auto&... arguments) const;

    std::optional<NativeClass> android_jo; // none on a device without the plug-in
};

} // namespace game
