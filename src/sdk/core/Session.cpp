/*
 * Passes the session's requests to one of two implementations of ISession, held by sessionKit:
 * SessionAndroid, which turns them into named native calls, or SessionPlatform, which keeps the
 * interface's empty answers. A request with a callback hands it to AddResultHandler and sends what
 * that returns along with the native call. When the reply comes, the ReplyKey entries pick the
 * callback's further arguments out of it, with the readers in SessionCallback building the
 * records. Getters take no callback and return the native answer directly. CreateSession has to
 * come first, because it gives the native side the receiver for the replies.
 */
#include "sdk/core/Session.h"

#include "engine/base/Log.h"
#include "sdk/core/Kit.h"
#include "sdk/game/Configuration.h"

namespace game::ZanthorS {

namespace {

// The defaults are the whole behaviour where there is no native side: callbacks are dropped
// without being run, getters return a default value, and CreateSession reports success. A new
// operation needs its default here and an override in SessionAndroid; without the override Android
// silently gets the default too.
struct ISession : KitImplementation {
    virtual bool CreateSession() { return true; }
    virtual void SetChannelSignIn(Session::ChannelSignInDelegate callback) {}
    virtual void SignIn(Session::SignInDelegate callback) {}
    virtual void ConnectToChannel(std::int32_t channelCode, Session::ConnectToChannelDelegate callback) {}
    virtual void SelectChannelConnectOption(const ChannelConnectOption& option,
                                            Session::SelectChannelConnectOptionDelegate callback) {}
    virtual void DisconnectFromChannel(std::int32_t channelCode, Session::DisconnectFromChannelDelegate callback) {}
    virtual void IssueOTP(Session::IssueOTPDelegate callback) {}
    virtual void RequestOTPInfo(const NativeText& otp, Session::RequestOTPInfoDelegate callback) {}
    virtual void CopyPlayerIdWithOTP(const NativeText& otp, Session::CopyPlayerIdWithOTPDelegate callback) {}
    virtual void ResetSession() {}
    virtual NativeText GetRegion() { return {}; }
    virtual NativeText GetPlayerId() { return {}; }
    virtual NativeText GetGameToken() { return {}; }
    virtual std::optional<Cipher> GetCipherData(CipherType cipherType) { return {}; }
    virtual NativeText GetChannelId(std::int32_t channelCode) { return {}; }
    virtual NativeText GetCountryCode() { return {}; }
    virtual NativeText GetJoinedCountryCode() { return {}; }
    virtual NativeText GetIPAddress() { return {}; }
    virtual void SetWorld(const NativeText& worldId) {}
    virtual NativeText GetWorld() { return {}; }
    virtual void RemoveWorld() {}
    virtual NativeText GetConnectedChannelsByAuthServer() { return {}; }
};

struct SessionPlatform final : ISession {};

/// The records in the session's replies.
namespace SessionCallback {

using DicExtension::GetInt;
using DicExtension::GetString;

// The values are matched by position, so their order has to stay that of ChannelConnectOption's
// own fields. The type arrives as a number and is cast as it is, so the native side and the enum
// must number the types alike.
ChannelConnectOption ReadOption(const engine::JsonValue& data) {
    return {static_cast<ChannelConnectOptionType>(GetInt(data, "type")), GetString(data, "playerId"),
            GetInt(data, "channelCode"), GetString(data, "channelId"), GetString(data, "region")};
}

// Serves both the reply of IssueOTP and the list inside an OTPInfo, so a changed key affects both.
// The date stays the text that the native side sent.
OTPAuthenticationHistory ReadHistory(const engine::JsonValue& data) {
    return {GetString(data, "gameCode"), GetString(data, "playerId"), GetString(data, "creationDate")};
}

// The history is a list nested in this record, so ReadHistory runs for its items while the outer
// record is being built.
OTPInfo ReadInfo(const engine::JsonValue& data) {
    return {GetString(data, "otp"), GetString(data, "playerId"), GetString(data, "region"),
            DicExtension::ReadEach(data.Find("otpAuthenticationHistoryList"), &ReadHistory)};
}

// Shared by RequestOTPInfo and CopyPlayerIdWithOTP, which both look for it under
// "restrictOTPInput". The time to retry is kept as text and isn't parsed here.
RestrictOTPInput ReadRestriction(const engine::JsonValue& data) {
    return {GetInt(data, "failCount"), GetString(data, "retryDateTime")};
}

} // namespace SessionCallback

struct SessionAndroid final : AndroidKit<ISession> {
    SessionAndroid() : AndroidKit("Session") {}

    bool CreateSession() override {
        // The receiver's name is the address for replies. The calls below send only their own
        // handler, never this name, so they depend on this call having been made.
        return Call<bool>("ztg_session_createSession", CallbackManager::ZanthorCallbackReceiver()->Name());
    }
    void SetChannelSignIn(Session::ChannelSignInDelegate callback) override {
        // The keys after the callback fill its parameters after the Result, in the same order and
        // with matching types: a reply with "channelCode" 3 runs callback(result, 3). The handler
        // is an argument of the native call, so it is made before the native side can answer.
        Call("ztg_session_setChannelSignIn",
             AddResultHandler("[SessionCallback] ChannelSignInCallback", callback, ReplyKey::Int("channelCode")));
    }
    void SignIn(Session::SignInDelegate callback) override {
        Call("ztg_session_signIn", AddResultHandler("[SessionCallback] SignInCallback", callback));
    }
    void ConnectToChannel(std::int32_t channelCode, Session::ConnectToChannelDelegate callback) override {
        // The list reaches the callback as a NullableList, so the callback has to allow for a
        // reply that has none.
        Call("ztg_session_connectToChannel", channelCode,
             AddResultHandler("[SessionCallback] ConnectToChannelCallback", callback,
                              ReplyKey::List("channelConnectOptionList", &SessionCallback::ReadOption)));
    }
    void SelectChannelConnectOption(const ChannelConnectOption& option,
                                    Session::SelectChannelConnectOptionDelegate callback) override {
        // The option goes over as five single values, in an order that differs from the one in
        // ReadOption: here the channel code stands before the player id. The native method takes
        // them by position, so neither order can be copied to the other place.
        Call("ztg_session_selectChannelConnectOption", option.Type(), option.ChannelCode(), option.PlayerID(),
             option.ChannelID(), option.Region(),
             AddResultHandler("[SessionCallback] SelectChannelConnectOptionCallback", callback));
    }
    void DisconnectFromChannel(std::int32_t channelCode, Session::DisconnectFromChannelDelegate callback) override {
        Call("ztg_session_disconnectFromChannel", channelCode,
             AddResultHandler("[SessionCallback] DisconnectFromChannelCallback", callback));
    }
    void IssueOTP(Session::IssueOTPDelegate callback) override {
        // "otp" comes before the history because IssueOTPDelegate takes them in that order.
        Call("ztg_session_issueOTP",
             AddResultHandler("[SessionCallback] IssueOTPCallback", callback, ReplyKey::String("otp"),
                              ReplyKey::List("otpAuthenticationHistoryList", &SessionCallback::ReadHistory)));
    }
    void RequestOTPInfo(const NativeText& otp, Session::RequestOTPInfoDelegate callback) override {
        // Both records are optional in the delegate, so the callback must check each one before
        // reading it.
        Call("ztg_session_requestOTPInfo", otp,
             AddResultHandler("[SessionCallback] RequestOTPInfoCallback", callback,
                              ReplyKey::Record("otpInfo", &SessionCallback::ReadInfo),
                              ReplyKey::Record("restrictOTPInput", &SessionCallback::ReadRestriction)));
    }
    void CopyPlayerIdWithOTP(const NativeText& otp, Session::CopyPlayerIdWithOTPDelegate callback) override {
        Call("ztg_session_copyPlayerIdWithOTP", otp,
             AddResultHandler("[SessionCallback] CopyPlayerIdWithOTPCallback", callback,
                              ReplyKey::Record("restrictOTPInput", &SessionCallback::ReadRestriction)));
    }
    void ResetSession() override { Call("ztg_session_resetSession"); }
    NativeText GetRegion() override { return Call<NativeText>("ztg_session_getRegion"); }
    NativeText GetPlayerId() override { return Call<NativeText>("ztg_session_getPlayerId"); }
    NativeText GetGameToken() override { return Call<NativeText>("ztg_session_getGameToken"); }
    // Unlike the other getters, this one gets several values at once, as a single text that
    // CallbackMessage takes apart by key. The type in the result is the one the reply names, not
    // the argument. The optional is filled whenever this returns; an empty one comes only from
    // ISession's default.
    std::optional<Cipher> GetCipherData(CipherType cipherType) override {
        const CallbackMessage data(Call<std::string>("ztg_session_getCipherData", cipherType));
        return Cipher{static_cast<CipherType>(data.GetInt("cipherTypeNum")), data.GetString("secretKey"),
                      data.GetString("aesInitialVector")};
    }
    NativeText GetChannelId(std::int32_t channelCode) override {
        return Call<NativeText>("ztg_session_getChannelId", channelCode);
    }
    NativeText GetCountryCode() override { return Call<NativeText>("ztg_session_getCountryCode"); }
    NativeText GetJoinedCountryCode() override { return Call<NativeText>("ztg_session_getJoinedCountryCode"); }
    NativeText GetIPAddress() override { return Call<NativeText>("ztg_session_getIPAddress"); }
    void SetWorld(const NativeText& worldId) override { Call("ztg_session_setWorld", worldId); }
    NativeText GetWorld() override { return Call<NativeText>("ztg_session_getWorld"); }
    void RemoveWorld() override { Call("ztg_session_removeWorld"); }
    NativeText GetConnectedChannelsByAuthServer() override {
        return Call<NativeText>("ztg_session_getConnectedChannelsByAuthServer");
    }
};

// With constinit this is set up before any dynamic initialiser runs, so code that runs early in
// another file can't meet it half made.
constinit Kit<ISession, SessionAndroid, SessionPlatform> sessionKit("Session");

} // namespace

// The first call builds the one Session as a local static, which lasts until the program ends, so
// the pointer from GetInstance needs no owner. The pointer is set only after the constructor is
// done: should that throw, it stays null and the next call tries again. Later calls return false
// and leave the session as it is.
bool Session::CreateSession() {
    engine::Log::Info("[Session] CreateSession");
    if (s_instance) return false;
    static Session session;
    s_instance = &session;
    return true;
}

// Reached only through CreateSession, so the versions are logged and the native session is made
// once in a process.
Session::Session() {
    ISession& session = sessionKit.Get();
    engine::Log::Info(
        VersionLine("Core", Configuration::GetBridgePluginVersion(), Configuration::GetNativePluginVersion()));
    session.CreateSession(); // a failure shows in the results of later operations
}

void Session::SetChannelSignInDelegate(ChannelSignInDelegate callback) {
    sessionKit.Logged("SetChannelSignIn").SetChannelSignIn(std::move(callback));
}

void Session::SignIn(SignInDelegate callback) {
    sessionKit.Logged("SignIn").SignIn(std::move(callback));
}

void Session::ConnectToChannel(std::int32_t channelCode, ConnectToChannelDelegate callback) {
    sessionKit.Logged("ConnectToChannel").ConnectToChannel(channelCode, std::move(callback));
}

// The option is only read during the call on this side, so the caller needn't keep it until the
// callback runs.
void Session::SelectChannelConnectOption(const ChannelConnectOption& option,
                                         SelectChannelConnectOptionDelegate callback) {
    sessionKit.Logged("SelectChannelConnectOption").SelectChannelConnectOption(option, std::move(callback));
}

void Session::DisconnectFromChannel(std::int32_t channelCode, DisconnectFromChannelDelegate callback) {
    sessionKit.Logged("DisconnectFromChannel").DisconnectFromChannel(channelCode, std::move(callback));
}

void Session::IssueOTP(IssueOTPDelegate callback) {
    sessionKit.Logged("IssueOTP").IssueOTP(std::move(callback));
}

// The log line names the operation alone. The otp is left out on purpose of the text given to
// Logged, and a new operation that takes a code should do likewise.
void Session::RequestOTPInfo(const NativeText& otp, RequestOTPInfoDelegate callback) {
    sessionKit.Logged("RequestOTPInfo").RequestOTPInfo(otp, std::move(callback));
}

void Session::CopyPlayerIDWithOTP(const NativeText& otp, CopyPlayerIdWithOTPDelegate callback) {
    sessionKit.Logged("CopyPlayerIdWithOTP").CopyPlayerIdWithOTP(otp, std::move(callback));
}

// s_instance stays set, so GetInstance keeps working and CreateSession still returns false
// afterwards.
void Session::ResetSession() {
    sessionKit.Logged("ResetSession").ResetSession();
}

NativeText Session::GetRegion() {
    return sessionKit.Logged("GetRegion").GetRegion();
}

// Nothing is cached here. After SelectChannelConnectOption the id may have changed, so ask again
// instead of keeping an old answer.
NativeText Session::GetPlayerID() {
    return sessionKit.Logged("GetPlayerID").GetPlayerId();
}

NativeText Session::GetGameToken() {
    return sessionKit.Logged("GetGameToken").GetGameToken();
}

// Only the kind of cipher is logged, never the key or the vector that comes back.
std::optional<Cipher> Session::GetCipherData(CipherType cipherType) {
    return sessionKit.Logged("GetCipherData cipherType:{0}", engine::EnumText(cipherType)).GetCipherData(cipherType);
}

NativeText Session::GetChannelID(std::int32_t channelCode) {
    return sessionKit.Logged("GetChannelID. channel:{0}", channelCode).GetChannelId(channelCode);
}

NativeText Session::GetCountryCode() {
    return sessionKit.Logged("GetCountryCode").GetCountryCode();
}

NativeText Session::GetJoinedCountryCode() {
    return sessionKit.Logged("GetJoinedCountryCode").GetJoinedCountryCode();
}

NativeText Session::GetIPAddress() {
    return sessionKit.Logged("GetIPAddress").GetIPAddress();
}

// The world id does go into the log, unlike the codes above.
void Session::SetWorld(const NativeText& worldId) {
    sessionKit.Logged("SetWorld worldId:{0}", worldId).SetWorld(worldId);
}

NativeText Session::GetWorld() {
    return sessionKit.Logged("GetWorld").GetWorld();
}

void Session::RemoveWorld() {
    sessionKit.Logged("RemoveWorld").RemoveWorld();
}

NativeText Session::GetConnectedChannelsByAuthServer() {
    return sessionKit.Logged("GetConnectedChannelsByAuthServer").GetConnectedChannelsByAuthServer();
}

} // namespace game::ZanthorS
