/*
 * Routes the static sign-in calls through a logged kit to an implementation. The Android one
 * refuses each operation, and the platform one inherits bodies that do nothing. The
 * SignInWithAppleCallback functions stand apart from the kit: they only register a handler for a
 * later reply and hand its number back, and start no request themselves.
 */
#include "sdk/channels/SignInWithApple.h"

#include "sdk/channels/ChannelKit.h"

namespace game::ZanthorS {

namespace {

struct ISignInWithApple : KitImplementation {
    using StateDelegate = SignInWithApple::CredentialStateForUserIDDelegate;

    virtual void Authenticate(SignInWithApple::AuthenticateDelegate callback) {}
    virtual void GetCredentialStateForUserID(const NativeText& userID, StateDelegate callback) {}
    virtual void SetRequestedScopes(const engine::NullableList<std::string>& requestedScopes) {}
    virtual engine::NullableList<std::string> RequestedScopes() { return {}; }
    virtual NativeText UserID() { return {}; }
};

struct SignInWithApplePlatform final : ISignInWithApple {};

struct SignInWithAppleAndroid final : ChannelKit::Unsupported<ISignInWithApple> {
    SignInWithAppleAndroid() : Unsupported("SignInWithAppleAndroid") {}

    void Authenticate(SignInWithApple::AuthenticateDelegate callback) override { Refuse(callback); }
    // The callback takes a state besides the result, so a refusal must supply one too; -1 marks
    // that no state was obtained.
    void GetCredentialStateForUserID(const NativeText&, StateDelegate callback) override { Refuse(callback, -1); }
    void SetRequestedScopes(const engine::NullableList<std::string>&) override { Refuse(); }
    engine::NullableList<std::string> RequestedScopes() override {
        Refuse();
        // This gives an absent list, which differs from a present list without entries. Callers
        // have to check for presence before they read it as "no scopes".
        return {};
    }
    NativeText UserID() override {
        Refuse();
        return {};
    }
};

constinit Kit<ISignInWithApple, SignInWithAppleAndroid, SignInWithApplePlatform>
    signInWithAppleKit("SignInWithApple", SignInWithApple::VERSION);

} // namespace

void SignInWithApple::Authenticate(AuthenticateDelegate callback) {
    signInWithAppleKit.Logged("Authenticate").Authenticate(std::move(callback));
}

// NativeText has to remain the same type as the engine::NullableText of the header's declaration,
// or this definition would no longer match it.
void SignInWithApple::GetCredentialStateForUserID(const NativeText& userID, CredentialStateForUserIDDelegate callback) {
    signInWithAppleKit.Logged("GetCredentialStateForUserID").GetCredentialStateForUserID(userID, std::move(callback));
}

void SignInWithApple::SetRequestedScopes(const engine::NullableList<std::string>& requestedScopes) {
    signInWithAppleKit.Logged("SetRequestedScopes").SetRequestedScopes(requestedScopes);
}

engine::NullableList<std::string> SignInWithApple::RequestedScopes() {
    return signInWithAppleKit.Logged("RequestedScopes").RequestedScopes();
}

NativeText SignInWithApple::UserID() {
    return signInWithAppleKit.Logged("UserID").UserID();
}

std::int32_t SignInWithAppleCallback::SetAuthenticateCallback(SignInWithApple::AuthenticateDelegate callback) {
    return AddResultHandler("[SignInWithAppleCallback] AuthenticateCallback", callback);
}

std::int32_t SignInWithAppleCallback::SetCredentialStateForUserIDCallback(
    SignInWithApple::CredentialStateForUserIDDelegate callback) {
    // The reply's "credentialState" becomes the callback's second argument, after the result that
    // is read from every such reply. Passing the number on to the native side is left to the
    // caller.
    return AddResultHandler("[SignInWithAppleCallback] CredentialStateForUserIDCallback", callback,
                            ReplyKey::Int("credentialState"));
}

} // namespace game::ZanthorS
