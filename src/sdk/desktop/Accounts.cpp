/*
 * Decides who plays and which player each channel account belongs to, with everything kept in the
 * one AccountsState section of the device's state. Connect either binds the device's account or
 * returns a conflict with its options, and Select works the conflict out anew before it carries an
 * option out, so nothing is remembered between the two. PlayerId() may store a new guest, so even
 * a lookup can write the state.
 */
#include "sdk/desktop/Accounts.h"

#include "sdk/channels/Facebook.h"
#include "sdk/channels/Google.h"
#include "sdk/channels/Twitter.h"
#include "sdk/desktop/Desktop.h"
#include "sdk/desktop/DeviceState.h"

namespace game::Desktop {

CLASS_TABLE_NAMED("Desktop.ChannelAccount", ChannelAccount, FIELD(channelCode), FIELD(channelId), FIELD(playerId))
CLASS_TABLE_NAMED("Desktop.AccountsState", AccountsState, FIELD(playerId), FIELD(country), FIELD(channels))

namespace Accounts {

using ZanthorS::ChannelConnectOption;
using ZanthorS::Result;
using OptionType = ZanthorS::ChannelConnectOptionType;

namespace {

/// The channels that an Android phone can sign in to.
constexpr std::int32_t SupportedChannels[] = {ZanthorS::Facebook::CHANNEL_CODE, ZanthorS::Google::CHANNEL_CODE,
                                              ZanthorS::Twitter::CHANNEL_CODE};

/// A player has at most one account of a channel. An empty `channelId` leaves them none.
void Bind(std::int32_t channelCode, const std::string& channelId) {
    // Asked before the change starts: PlayerId() may store a new guest, and the record that Change
    // had already read would then be written over it.
    const std::string player = PlayerId();
    DeviceState::Change<AccountsState>([&](AccountsState& state) {
        for (ChannelAccount& account : state.channels) {
            if (account.channelCode != channelCode) continue;
            // Freeing comes before binding, so an account that is already the player's is cleared
            // and set again; the other order would leave it free. If P holds 111 and binds 222,
            // 111 becomes free and 222 goes to P, even if Q had it.
            if (account.playerId == player) account.playerId.clear();
            if (account.channelId == channelId) account.playerId = player;
        }
    });
}

/// Names a channel that the player holds: the game warns one who has none that their accounts may be lost.
ChannelConnectOption OptionToStay() {
    const std::vector<std::int32_t> held = ConnectedChannels();
    const std::int32_t channelCode = held.empty() ? 0 : held.front();
    return {OptionType::Cancel, PlayerId(), channelCode, ConnectedChannelId(channelCode), Region};
}

/// None where the account can be bound to the player without a loss.
std::optional<Connection> ConflictOf(const ChannelAccount& account) {
    const std::string player = PlayerId();
    if (account.playerId == player) return std::nullopt;
    const auto option = [&](OptionType type, engine::NullableText playerId) {
        return ChannelConnectOption(type, std::move(playerId), account.channelCode, account.channelId, Region);
    };
    // Tested before the player's own accounts, so if 222 belongs to Q while P holds 111, P is told
    // of the used id. Loading goes on as Q; updating takes 222 from Q.
    if (!account.playerId.empty())
        return Connection{Failure(Result::CONNECT_CHANNEL_OPTION_USED_CHANNELID, "The channel id is in use",
                                  Result::DETAIL_USED_CHANNELID),
                          {option(OptionType::LoadChannelConnection, account.playerId),
                           option(OptionType::UpdateChannelConnection, player), OptionToStay()}};
    // The account is free, but the player has another one: creating gives it to a new guest,
    // updating swaps the player's for it.
    if (ConnectedChannelId(account.channelCode))
        return Connection{Failure(Result::CONNECT_CHANNEL_OPTION_NEW_CHANNELID, "The player has another channel id",
                                  Result::DETAIL_NEW_CHANNELID),
                          {option(OptionType::CreateChannelConnection, std::nullopt),
                           option(OptionType::UpdateChannelConnection, player), OptionToStay()}};
    return std::nullopt;
}

bool IsOffered(const ChannelConnectOption& option) {
    // Comes first because DeviceAccount would store an account for an unknown channel too.
    if (!std::ranges::count(SupportedChannels, option.ChannelCode())) return false;
    const std::optional<Connection> conflict = ConflictOf(DeviceAccount(option.ChannelCode()));
    // An option from an earlier conflict is refused once its type or ids no longer match the
    // present one.
    return conflict && std::ranges::any_of(conflict->options, [&](const ChannelConnectOption& offered) {
               return offered.Type() == option.Type() && offered.PlayerID() == option.PlayerID() &&
                      offered.ChannelID() == option.ChannelID();
           });
}

} // namespace

std::string PlayerId() {
    if (std::string player = DeviceState::Read<AccountsState>().playerId; !player.empty()) return player;
    StartAsGuest();
    return DeviceState::Read<AccountsState>().playerId;
}

void SwitchTo(std::string playerId) {
    DeviceState::Change<AccountsState>([&](AccountsState& state) { state.playerId = std::move(playerId); });
}

void StartAsGuest() {
    SwitchTo(RandomText(32));
}

engine::NullableText ConnectedChannelId(std::int32_t channelCode) {
    const std::string player = PlayerId();
    for (const ChannelAccount& account : DeviceState::Read<AccountsState>().channels)
        if (account.channelCode == channelCode && account.playerId == player) return account.channelId;
    return std::nullopt;
}

std::vector<std::int32_t> ConnectedChannels() {
    std::vector<std::int32_t> codes;
    for (const std::int32_t code : SupportedChannels)
        if (ConnectedChannelId(code)) codes.push_back(code);
    return codes;
}

ChannelAccount DeviceAccount(std::int32_t channelCode) {
    return DeviceState::Change<AccountsState>([&](AccountsState& state) {
        const auto found = std::ranges::find(state.channels, channelCode, &ChannelAccount::channelCode);
        if (found != state.channels.end()) return *found;
        // Stored as free, so binding it is a separate step, and later calls find the same id.
        return state.channels.emplace_back(ChannelAccount{channelCode, RandomText(18, "123456789"), ""});
    });
}

Connection Connect(std::int32_t channelCode) {
    if (!std::ranges::count(SupportedChannels, channelCode))
        return {Failure(Result::NOT_SUPPORTED, "Not supported channel"), {}};
    const ChannelAccount account = DeviceAccount(channelCode);
    if (std::optional<Connection> conflict = ConflictOf(account)) return std::move(*conflict);
    Bind(channelCode, account.channelId);
    return {Success(), {}};
}

Result Select(const ChannelConnectOption& option) {
    if (option.Type() == OptionType::Cancel) return Success();
    if (!IsOffered(option)) return Failure(Result::INVALID_PARAM, "The option isn't on offer");
    // The player changes before Bind, which binds to whoever is current. IsOffered has matched the
    // ids with those of a real option, so the ones read here hold a value.
    if (option.Type() == OptionType::LoadChannelConnection) SwitchTo(*option.PlayerID());
    if (option.Type() == OptionType::CreateChannelConnection) StartAsGuest();
    Bind(option.ChannelCode(), *option.ChannelID());
    return Success();
}

Result Disconnect(std::int32_t channelCode) {
    if (!ConnectedChannelId(channelCode)) return Failure(Result::NOT_AUTHENTICATED, "The channel isn't connected");
    // Only the binding goes; the account stays in the list, where DeviceAccount can find it again.
    Bind(channelCode, "");
    return Success();
}

} // namespace Accounts

} // namespace game::Desktop
