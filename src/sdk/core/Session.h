/// The player's session with the platform: the player id, its sign-in channels, and its move to another device.
#pragma once

#include "sdk/core/ChannelConnectOption.h"
#include "sdk/core/Cipher.h"
#include "sdk/core/OneTimeCode.h"
#include "sdk/core/Result.h"

#include <functional>

namespace game::ZanthorS {

/// Callbacks may be empty. They come a frame later or more, and never where there is no native side.
class Session {
public:
    using SignInDelegate = std::function<void(const Result&)>;
    using ChannelSignInDelegate = std::function<void(const Result&, std::int32_t channelCode)>;
    using ConnectToChannelDelegate =
        std::function<void(const Result&, const engine::NullableList<ChannelConnectOption>& channelConnectOptionList)>;
    using SelectChannelConnectOptionDelegate = std::function<void(const Result&)>;
    using DisconnectFromChannelDelegate = std::function<void(const Result&)>;
    using IssueOTPDelegate = std::function<void(const Result&, const engine::NullableText& otp,
                                                const engine::NullableList<OTPAuthenticationHistory>&)>;
    using RequestOTPInfoDelegate =
        std::function<void(const Result&, const std::optional<OTPInfo>&, const std::optional<RestrictOTPInput>&)>;
    using CopyPlayerIdWithOTPDelegate = std::function<void(const Result&, const std::optional<RestrictOTPInput>&)>;

    /// Tells the native side where the replies of all kits go. Once in a process, after the settings in
    /// Configuration.h; false when there is a session already.
    static bool CreateSession();
    /// Null before `CreateSession`.
    static Session* GetInstance() { return s_instance; }

    void SignIn(SignInDelegate callback);
    /// The callback runs whenever the native side reports a channel's sign-in.
    void SetChannelSignInDelegate(ChannelSignInDelegate callback);
    /// In a conflict with another account, the callback gets the options that the player chooses from.
    void ConnectToChannel(std::int32_t channelCode, ConnectToChannelDelegate callback);
    /// The player id may be another afterwards.
    void SelectChannelConnectOption(const ChannelConnectOption& option, SelectChannelConnectOptionDelegate callback);
    void DisconnectFromChannel(std::int32_t channelCode, DisconnectFromChannelDelegate callback);

    void IssueOTP(IssueOTPDelegate callback);
    void RequestOTPInfo(const engine::NullableText& otp, RequestOTPInfoDelegate callback);
    void CopyPlayerIDWithOTP(const engine::NullableText& otp, CopyPlayerIdWithOTPDelegate callback);

    /// Resets the native session alone; the player then signs in anew.
    void ResetSession();

    engine::NullableText GetRegion();
    engine::NullableText GetPlayerID();
    engine::NullableText GetGameToken();
    std::optional<Cipher> GetCipherData(CipherType cipherType);
    /// None or empty while the player isn't connected to the channel.
    engine::NullableText GetChannelID(std::int32_t channelCode);
    engine::NullableText GetCountryCode();
    engine::NullableText GetJoinedCountryCode();
    engine::NullableText GetIPAddress();
    void SetWorld(const engine::NullableText& worldId);
    engine::NullableText GetWorld();
    void RemoveWorld();
    engine::NullableText GetConnectedChannelsByAuthServer();

private:
    Session();

    static inline Session* s_instance = nullptr;
};

} // namespace game::ZanthorS
