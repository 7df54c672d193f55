/*
 * Lets a followed link or a reward be staged, and passes it to the handler that the game
 * registered last.
 */
#include "sdk/desktop/plugins/AppEventsStandIn.h"

#include "sdk/desktop/StandIns.h"

namespace game::Desktop {

namespace {

// Both numbers stay zero until the game sets its delegates.
std::int32_t g_deepLinkHandler = 0;
std::int32_t g_rewardHandler = 0;

} // namespace

void OpenWithLink(const std::string& uri) {
    // Saved before the reply, so that whoever asks for the link on hearing of it finds the new
    // one.
    SavedLink() = uri;
    Reply(g_deepLinkHandler, Success(), Keys({{"uri", uri}}));
}

std::string& SavedLink() {
    static std::string link;
    return link;
}

void AnnounceReward() {
    Reply(g_rewardHandler);
}

void AddAppEvents(NativeRegistry& natives) {
    natives.Class(NativeNames::Kit("AppEvents"))
        .Static("ztg_appEvents_setDeepLinkDelegate", [](std::int32_t handlerNum) { g_deepLinkHandler = handlerNum; })
        .Static("ztg_appEvents_setRewardDelegate", [](std::int32_t handlerNum) { g_rewardHandler = handlerNum; });
}

} // namespace game::Desktop
