/*
 * Forwards the static Google calls through one shared kit to an implementation: the Android one
 * calls native functions by name, while the platform one inherits empty bodies that drop the
 * callback and answer false. Each public call goes through Logged with its own name and then to
 * the virtual of the same name. Replies travel separately: the callback is registered first, and
 * the native call carries the resulting handler along.
 */
#include "sdk/channels/Google.h"

#include "sdk/channels/ChannelKit.h"

namespace game::ZanthorS {

namespace {

struct IGoogle : KitImplementation {
    virtual void SetAddPlusScope(bool add) {}
    virtual bool GetAddPlusScope() { return false; }
    virtual void Authenticate(Google::AuthenticateDelegate callback) {}
    virtual void RequestMyProfile(Google::RequestMyProfileDelegate callback) {}
    virtual void RequestFriends(Google::RequestFriendsDelegate callback) {}
};

struct GooglePlatform final : IGoogle {};

auto GoogleProfileReader() {
    // The keys follow the parameter order of GoogleProfile's constructor. All four parameters have
    // the same type, so a swapped pair would still compile and put, say, the nickname where an id
    // belongs.
    return ChannelKit::ProfileOf<GoogleProfile>("playerId", "googleId", "nickname", "profileImageUrl");
}

struct GoogleAndroid final : AndroidKit<IGoogle> {
    GoogleAndroid() : AndroidKit("Google", NativeVersion::Read) {}

    void SetAddPlusScope(bool add) override { Call("ztg_google_setAddPlusScope", add); }
    bool GetAddPlusScope() override { return Call<bool>("ztg_google_getAddPlusScope"); }
    void Authenticate(Google::AuthenticateDelegate callback) override {
        Call("ztg_google_authenticate", AddResultHandler("[GoogleCallback] AuthenticateCalblack", callback));
    }
    void RequestMyProfile(Google::RequestMyProfileDelegate callback) override {
        Call("ztg_google_requestMyProfile", AddResultHandler("[GoogleCallback] RequestMyProfileCalblack", callback,
                                                             ReplyKey::Record("googleProfile", GoogleProfileReader())));
    }
    void RequestFriends(Google::RequestFriendsDelegate callback) override {
        // The keys stand in the order of the callback's second and third arguments. Both lists
        // have the same type, so swapping them would compile and trade the friends who have the
        // app for those who don't.
        Call("ztg_google_requestFriends",
             AddResultHandler("[GoogleCallback] RequestFriendsCallback", callback,
                              ReplyKey::List("appFriendProfileList", GoogleProfileReader()),
                              ReplyKey::List("nonAppFriendProfileList", GoogleProfileReader())));
    }
};

constinit Kit<IGoogle, GoogleAndroid, GooglePlatform> googleKit("Google", Google::VERSION);

} // namespace

std::string GoogleProfile::ToString() const {
    return engine::Format("[GoogleProfile] PlayerId({0}), GoogleId({1}), Nickname({2}), ProfileImageUrl({3})",
                          m_playerId, m_googleId, m_nickname, m_profileImageUrl);
}

void Google::SetAddPlusScope(bool add) {
    googleKit.Logged("SetAddPlusScope").SetAddPlusScope(add);
}

bool Google::GetAddPlusScope() {
    return googleKit.Logged("GetAddPlusScope").GetAddPlusScope();
}

void Google::Authenticate(AuthenticateDelegate callback) {
    googleKit.Logged("Authenticate").Authenticate(std::move(callback));
}

void Google::RequestMyProfile(RequestMyProfileDelegate callback) {
    googleKit.Logged("RequestMyProfile").RequestMyProfile(std::move(callback));
}

void Google::RequestFriends(RequestFriendsDelegate callback) {
    googleKit.Logged("RequestFriends").RequestFriends(std::move(callback));
}

} // namespace game::ZanthorS
