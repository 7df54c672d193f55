/*
 * Sends achievement, leader board and popup requests to a plug-in class that the device may lack.
 * Every request goes through Call, which does nothing without the class and swallows engine
 * errors, so callers can't tell whether one arrived.
 */
#include "sdk/channels/PluginsGameCenter.h"

#include "sdk/native/NativeNames.h"
#include "sdk/plugins/PluginsCallback.h"

namespace game {

void PluginsGameCenterForAndroid::Call(std::string_view method, const auto&... arguments) const {
    try {
        if (android_jo) android_jo->Call(method, arguments...);
    } catch (const engine::Error&) {
        // The game goes on the same with or without its service.
    }
}

PluginsGameCenterForAndroid::PluginsGameCenterForAndroid() {
    const std::string className = NativeNames::Plugin("PluginGooglePlus");
    // Without the class android_jo stays empty, which turns the next line and later requests into
    // no-ops.
    if (NativeRuntime::Current().HasClass(className)) android_jo.emplace(className);
    Call("SetCallbackObject", PluginsCallback::HostName());
}

void PluginsGameCenterForAndroid::ShowAchievements() {
    Call("showAchievements");
}

void PluginsGameCenterForAndroid::ShowLeaderboards() {
    Call("showLeaderboards");
}

void PluginsGameCenterForAndroid::ReportAchievement(std::string_view achievementID, std::int32_t percent) {
    // 99 sends nothing; 100 and 120 both send just the id.
    if (percent >= 100) Call("reportAchivement", achievementID);
}

void PluginsGameCenterForAndroid::ReportAchievements(std::span<const std::string> achievementIDs,
                                                     std::span<const std::int32_t> percents) {
    // Three ids with the percents 100 and 50 report only the first: the second is incomplete, the
    // third has no percent.
    for (size_t index = 0; index < std::min(achievementIDs.size(), percents.size()); ++index)
        ReportAchievement(achievementIDs[index], percents[index]);
}

void PluginsGameCenterForAndroid::ReportScore(std::string_view leaderBoardID, std::int64_t score) {
    if (score >= 1) Call("reportScore", leaderBoardID, score);
}

void PluginsGameCenterForAndroid::SetViewForPopups() {
    Call("setViewForPopups");
}

} // namespace game
