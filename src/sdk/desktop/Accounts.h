/// The stand-in's players and their sign-in channels, all local to the device.
#pragma once

#include "engine/classes/ClassTable.h"
#include "sdk/core/ChannelConnectOption.h"
#include "sdk/core/Result.h"

#include <vector>

namespace game::Desktop {

/// An account with a channel, such as the phone's owner has.
struct ChannelAccount {
    ENGINE_RECORD(ChannelAccount)
    std::int32_t channelCode = 0;
    std::string channelId;
    std::string playerId; ///< whom it is bound to; empty while it is free
};

struct AccountsState {
    ENGINE_RECORD(AccountsState)
    static constexpr const char* Section = "accounts";
    std::string playerId;
    std::string country = "KR";
    /// The device uses the first one of each channel.
    std::vector<ChannelAccount> channels;
};

namespace Accounts {

inline constexpr const char* Region = "local";

/// The session's player. A device that has none gets a guest.
std::string PlayerId();
void SwitchTo(std::string playerId);
/// Leaves the player, and goes on as a new guest.
void StartAsGuest();

/// The player's id with the channel; none while they aren't connected.
engine::NullableText ConnectedChannelId(std::int32_t channelCode);
std::vector<std::int32_t> ConnectedChannels();
/// The account that the device uses with the channel, whoever it is bound to. A device that has none gets one.
ChannelAccount DeviceAccount(std::int32_t channelCode);

struct Connection {
    ZanthorS::Result result;
    std::vector<ZanthorS::ChannelConnectOption> options; ///< the ways out of a conflict
};
/// Binds the device's account to the player, unless one of the two is bound otherwise.
Connection Connect(std::int32_t channelCode);
/// Takes one of the options that `Connect` offers now; any other is refused.
ZanthorS::Result Select(const ZanthorS::ChannelConnectOption& option);
ZanthorS::Result Disconnect(std::int32_t channelCode);

} // namespace Accounts

} // namespace game::Desktop
