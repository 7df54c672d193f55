// The native side of the Session kit, over the device's local accounts.

#include "core/config/Config.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/desktop/GameToken.h"
#include "sdk/desktop/StandIns.h"

namespace game::Desktop {

namespace {

/// What lasts no longer than the process.
struct LiveSession {
    // Set by a successful sign-in and dropped by resetSession; a failed sign-in leaves the former
    // token in place.
    NativeText gameToken;
    // Moves only through setWorld, removeWorld and resetSession; signing in doesn't touch it.
    NativeText world;
    // The handler number that setChannelSignIn hands over. There is one for all channels, and a
    // later call replaces it.
    std::int32_t channelSignInListener = 0;
    bool isSignInFailing = false;
} g_session;

// The channel code in the reply tells the one listener which channel has signed in.
void ReportChannelSignIn(std::int32_t channelCode) {
    Reply(g_session.channelSignInListener, Success(), Keys({{"channelCode", channelCode}}));
}

void SignInSession(std::int32_t handlerNum) {
    // This comes before anything is changed, so a failing sign-in issues no token and reports no
    // channel.
    if (g_session.isSignInFailing)
        return Reply(handlerNum, Failure(ZanthorS::Result::NETWORK_UNAVAILABLE, "The network is unavailable"));
    g_session.gameToken = IssueGameToken(Accounts::PlayerId(), Config::Instance().promisedKey());
    // The caller is answered first, then the listener hears of each connected channel. With two
    // channels connected that makes three replies: one to handlerNum and two to the listener.
    Reply(handlerNum);
    for (const std::int32_t channelCode : Accounts::ConnectedChannels())
        ReportChannelSignIn(channelCode);
}

void ConnectSessionToChannel(std::int32_t channelCode, std::int32_t handlerNum) {
    // The attempt is made before the reply is built. Its result goes to the caller whether it
    // succeeded or not, along with whatever options it offers.
    const Accounts::Connection connection = Accounts::Connect(channelCode);
    engine::JsonValue options = engine::JsonValue::List();
    for (const ZanthorS::ChannelConnectOption& option : connection.options)
        options.Add(Keys({{"type", static_cast<std::int32_t>(option.Type())},
                          {"playerId", option.PlayerID()},
                          {"channelCode", option.ChannelCode()},
                          {"channelId", option.ChannelID()},
                          {"region", option.Region()}}));
    Reply(handlerNum, connection.result, Keys({{"channelConnectOptionList", options}}));
    // Only a connection that succeeded counts as a channel sign-in, and the listener hears of it
    // after the caller has its answer.
    if (connection.result.IsSuccess()) ReportChannelSignIn(channelCode);
}

std::string SessionCountry() {
    return DeviceState::Read<AccountsState>().country;
}

// JSON keys are texts, so each channel code is written out: code 3 with the id "abc" becomes
// {"3":"abc"}. With no channel connected the object stays empty.
std::string ConnectedChannelsAsJson() {
    engine::JsonValue channels = engine::JsonValue::Object();
    for (const std::int32_t channelCode : Accounts::ConnectedChannels())
        channels[std::to_string(channelCode)] = Accounts::ConnectedChannelId(channelCode);
    return channels.ToText();
}

} // namespace

void SetSignInFailing(bool isFailing) {
    g_session.isSignInFailing = isFailing;
}

void AddSession(NativeRegistry& natives) {
    natives.Class(NativeNames::Kit("Session"))
        .Static("ztg_session_createSession",
                [](const std::string& receiver) {
                    SetReplyReceiver(receiver);
                    return true;
                })
        .Static("ztg_session_setChannelSignIn",
                [](std::int32_t handlerNum) { g_session.channelSignInListener = handlerNum; })
        .Static("ztg_session_signIn", &SignInSession)
        .Static("ztg_session_connectToChannel", &ConnectSessionToChannel)
        .Static("ztg_session_selectChannelConnectOption",
                [](ZanthorS::ChannelConnectOptionType type, std::int32_t channelCode, const NativeText& playerId,
                   const NativeText& channelId, const NativeText& region, std::int32_t handlerNum) {
                    // The braces follow the field order of the option, where the player's id comes
                    // before the channel code. The native call has these two the other way round,
                    // so don't copy its order.
                    Reply(handlerNum, Accounts::Select({type, playerId, channelCode, channelId, region}));
                })
        .Static("ztg_session_disconnectFromChannel",
                [](std::int32_t channelCode, std::int32_t handlerNum) {
                    Reply(handlerNum, Accounts::Disconnect(channelCode));
                })
        .Static("ztg_session_resetSession",
                [] {
                    // The token and the world belong to the former player, so both go before the
                    // guest starts. The listener and the failing switch stay as they were.
                    g_session.gameToken.reset();
                    g_session.world.reset();
                    Accounts::StartAsGuest();
                })
        .Static("ztg_session_getRegion", [] { return Accounts::Region; })
        .Static("ztg_session_getPlayerId", &Accounts::PlayerId)
        .Static("ztg_session_getGameToken", [] { return g_session.gameToken; })
        .Static("ztg_session_getChannelId", &Accounts::ConnectedChannelId)
        .Static("ztg_session_getCountryCode", &SessionCountry)
        .Static("ztg_session_getJoinedCountryCode", &SessionCountry)
        .Static("ztg_session_getIPAddress", &engine::LocalNetworkAddress)
        .Static("ztg_session_setWorld", [](const NativeText& worldId) { g_session.world = worldId; })
        .Static("ztg_session_getWorld", [] { return g_session.world; })
        .Static("ztg_session_removeWorld", [] { g_session.world.reset(); })
        .Static("ztg_session_getConnectedChannelsByAuthServer", &ConnectedChannelsAsJson);
}

} // namespace game::Desktop
