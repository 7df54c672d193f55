/// The kit of a sign-in channel that Android doesn't have: there every operation answers "not supported", inside the
/// call.
#pragma once

#include "engine/classes/NullableList.h"
#include "sdk/core/Result.h"

#include <functional>

namespace game::ZanthorS {

/// Callbacks may be empty. They never come where there is no native side.
class SignInWithApple {
public:
    static constexpr std::int32_t CHANNEL_CODE = 26;
    static constexpr const char* VERSION = "0.1.0.4401.1";

    using AuthenticateDelegate = std::function<void(const Result&)>;
    /// The state is -1 where the channel isn't supported.
    using CredentialStateForUserIDDelegate = std::function<void(const Result&, std::int32_t credentialState)>;

    static void Authenticate(AuthenticateDelegate callback);
    static void GetCredentialStateForUserID(const engine::NullableText& userID,
                                            CredentialStateForUserIDDelegate callback);
    static void SetRequestedScopes(const engine::NullableList<std::string>& requestedScopes);
    static engine::NullableList<std::string> RequestedScopes();
    static engine::NullableText UserID();
};

/// How replies are read on a platform that has the channel. Each gives the handler number; 0 without a callback.
class SignInWithAppleCallback {
public:
    static std::int32_t SetAuthenticateCallback(SignInWithApple::AuthenticateDelegate callback);
    static std::int32_t SetCredentialStateForUserIDCallback(SignInWithApple::CredentialStateForUserIDDelegate callback);
};

} // namespace game::ZanthorS
