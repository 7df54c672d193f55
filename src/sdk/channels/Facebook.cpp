/*
 * Passes the calls of the Facebook facade to a native library on Android and turns its replies
 * into typed callbacks. Each static method logs itself and goes through the kit to an IFacebook,
 * which is either FacebookAndroid or the idle FacebookPlatform. Where a reply is expected,
 * FacebookAndroid registers the callback with AddResultHandler and sends the value this returns as
 * the last argument of the native call. A reader registered along with the callback names the
 * member of the reply that holds the data and converts it.
 */
#include "sdk/channels/Facebook.h"

#include "engine/base/Files.h"
#include "engine/draw/assets/Texture.h"
#include "engine/platform/Folders.h"
#include "sdk/channels/ChannelKit.h"
#include "sdk/channels/ChannelKitSettings.h"

namespace game::ZanthorS {

namespace {

// The defaults do nothing, and a callback given to them is dropped without being called.
// FacebookPlatform relies on that. A method added here has no effect on Android until
// FacebookAndroid overrides it.
struct IFacebook : KitImplementation {
    using Text = Facebook::Text;
    using Texts = Facebook::Texts;
    using Extras = std::optional<Facebook::TextMap>;

    virtual void RequestMyProfile(Facebook::RequestMyProfileDelegate callback) {}
    virtual void RequestFriends(Facebook::RequestFriendsDelegate callback) {}
    virtual void InviteFriends(const Text& message, const Text& title, Facebook::InviteFriendsDelegate callback) {}
    virtual void RequestInviters(Facebook::RequestInvitersDelegate callback) {}
    virtual void DeleteInviters(const Texts& facebookIdList, Facebook::DeleteInvitersDelegate callback) {}
    virtual void PostPhoto(const Text& message, const engine::Texture& texture, Facebook::PostPhotoDelegate callback) {}
    virtual void PostStatusUpdate(const Text& message, const Text& name, const Text& picture, const Text& link,
                                  const Text& caption, const Text& description,
                                  Facebook::PostStatusUpdateDelegate callback) {}
    // Both overloads take seven arguments, and the type of the sixth, a text or a map, tells them
    // apart. A bare std::nullopt in that place would be ambiguous, so a caller has to pass a typed
    // value.
    virtual void PostStatusUpdate(const Text& name, const Text& picture, const Text& link, const Text& caption,
                                  const Text& description, const Extras& extras,
                                  Facebook::PostStatusUpdateDelegate callback) {}
    virtual void AddPermissions(const Texts& permissions) {}
    virtual void RequestProfiles(const Texts& profiles, Facebook::RequestProfilesDelegate callback) {}
    virtual void SetAutoLogAppEventsEnabled(bool enabled) {}
    virtual void Initialize() {}
    virtual void SetAdvertiserIDCollectionEnabled(bool enabled) {}
};

struct FacebookPlatform final : IFacebook {};

// ProfileOf passes the texts on by position, so the keys must stand in the order of the
// constructor's parameters. Swapping two of them would still compile, but fill the wrong members.
auto FacebookProfileReader() {
    return ChannelKit::ProfileOf<FacebookProfile>("playerId", "facebookId", "name");
}

// Reads an object whose keys aren't known beforehand. A value without a text form keeps its key
// and gets an empty text, so the callback still sees that the entry was there.
Facebook::TextMap ReadFacebookTextMap(const engine::JsonValue& object) {
    Facebook::TextMap texts;
    for (const auto& [key, value] : object.GetMembers())
        texts[key] = DicExtension::TextForm(value).value_or("");
    return texts;
}

// Keeps two cases apart for the native side: absent extras become a null text, while an empty map
// becomes the text of an empty object, because the value starts as Object() before the loop adds
// members.
NativeText ExtrasAsJson(const IFacebook::Extras& extras) {
    if (!extras) return std::nullopt;
    engine::JsonValue object = engine::JsonValue::Object();
    for (const auto& [key, value] : *extras)
        object[key] = value;
    return object.ToText();
}

struct FacebookAndroid final : AndroidKit<IFacebook> {
    // Both PostStatusUpdate overloads register their callback under this one name, although they
    // call different native functions.
    static constexpr const char* StatusUpdateReply = "[FacebookCallback] PostStatusUpdateCallback";

    FacebookAndroid() : AndroidKit("Facebook", NativeVersion::Read) {}

    void RequestMyProfile(Facebook::RequestMyProfileDelegate callback) override {
        // The handler is an argument of Call, so it is registered before the native function
        // starts and an answer can't come too early for it.
        Call("ztg_facebook_requestMyProfile",
             AddResultHandler("[FacebookCallback] RequestMyProfileCallback", callback,
                              ReplyKey::Record("facebookProfile", FacebookProfileReader())));
    }
    void RequestFriends(Facebook::RequestFriendsDelegate callback) override {
        // The reply holds a list here, whose elements are read in the same way as the single
        // profile above.
        Call("ztg_facebook_requestFriends",
             AddResultHandler("[FacebookCallback] RequestFriendsCallback", callback,
                              ReplyKey::List("facebookProfileList", FacebookProfileReader())));
    }
    void InviteFriends(const Text& message, const Text& title, Facebook::InviteFriendsDelegate callback) override {
        // The reply lists plain ids rather than profiles, so no profile reader is needed.
        Call("ztg_facebook_inviteFriends", message, title,
             AddResultHandler("[FacebookCallback] InviteFriendsCallback", callback, ReplyKey::Texts("facebookIdList")));
    }
    void RequestInviters(Facebook::RequestInvitersDelegate callback) override {
        Call("ztg_facebook_requestInviters",
             AddResultHandler("[FacebookCallback] RequestInvitersCallback", callback,
                              ReplyKey::List("facebookProfileList", FacebookProfileReader())));
    }
    void DeleteInviters(const Texts& facebookIdList, Facebook::DeleteInvitersDelegate callback) override {
        // The ids travel as one JSON text. The reply is read for its result alone, hence no reader
        // after the callback.
        Call("ztg_facebook_deleteInviters", Utils::ToJson(facebookIdList),
             AddResultHandler("[FacebookCallback] DeleteInvitersCallback", callback));
    }
    void PostPhoto(const Text& message, const engine::Texture& texture, Facebook::PostPhotoDelegate callback) override {
        // The native function takes a path instead of pixels, so the file has to be written before
        // the call. The name is fixed: a second post writes to the same file that the first one
        // handed over.
        const std::string path = engine::Folders::PersistentData() + "/PostPhoto.png";
        // A failed write throws before the handler is registered and before the native call, so
        // the callback never comes and the Error is the caller's only notice.
        if (const auto written = engine::Files::Write(path, texture.ReadPixels().ToPng()); !written)
            throw engine::Error(written.error().message);
        Call("ztg_facebook_postPhoto", message, path,
             AddResultHandler("[FacebookCallback] PostPhotoCallback", callback));
    }
    void PostStatusUpdate(const Text& message, const Text& name, const Text& picture, const Text& link,
                          const Text& caption, const Text& description,
                          Facebook::PostStatusUpdateDelegate callback) override {
        Call("ztg_facebook_postStatusUpdateWithMessage", message, name, picture, link, caption, description,
             AddResultHandler(StatusUpdateReply, callback));
    }
    void PostStatusUpdate(const Text& name, const Text& picture, const Text& link, const Text& caption,
                          const Text& description, const Extras& extras,
                          Facebook::PostStatusUpdateDelegate callback) override {
        Call("ztg_facebook_postStatusUpdate", name, picture, link, caption, description, ExtrasAsJson(extras),
             AddResultHandler(StatusUpdateReply, callback));
    }
    void AddPermissions(const Texts& permissions) override {
        Call("ztg_facebook_addPermissions", Utils::ToJson(permissions));
    }
    void RequestProfiles(const Texts& profiles, Facebook::RequestProfilesDelegate callback) override {
        // The names go out as a JSON list, but the answer is one object with a member for each
        // entry, which is why it is read as a record into a map.
        Call("ztg_facebook_requestProfiles", Utils::ToJson(profiles),
             AddResultHandler("[FacebookCallback] RequestProfilesCallback", callback,
                              ReplyKey::Record("profiles", &ReadFacebookTextMap)));
    }
    void SetAutoLogAppEventsEnabled(bool enabled) override { Call("ztg_facebook_setAutoLogAppEventsEnabled", enabled); }
    void Initialize() override { Call("ztg_facebook_initialize"); }
    void SetAdvertiserIDCollectionEnabled(bool enabled) override {
        Call("ztg_facebook_setAdvertiserIDCollectionEnabled", enabled);
    }
};

// With constinit the kit must be initialised at compile time, so a call made while other globals
// are still being constructed finds it ready.
constinit Kit<IFacebook, FacebookAndroid, FacebookPlatform> facebookKit("Facebook", Facebook::VERSION);

} // namespace

std::string FacebookProfile::ToString() const {
    return engine::Format("[FacebookProfile] PlayerId({0}), FacebookId({1}), Name({2})", m_playerId, m_facebookId,
                          m_name);
}

// Reads the host from the settings at each call. For the id 42 the URL ends in
// "42/picture?type=small" as a thumbnail and in "42/picture?type=large" otherwise.
NativeText FacebookProfile::GetProfileImageURL(bool isThumbnail) const {
    if (!m_facebookId) return std::nullopt;
    return engine::Format("http://{0}/{1}/picture?type={2}", FacebookKitSetting::getInstance()->graphHost, m_facebookId,
                          isThumbnail ? "small" : "large");
}

void Facebook::RequestMyProfile(RequestMyProfileDelegate callback) {
    // Logged writes the line and gives back the implementation in use, on which the method of the
    // same name is then called. The other facade methods follow this pattern, and those with a
    // callback move it along.
    facebookKit.Logged("RequestMyProfile").RequestMyProfile(std::move(callback));
}

void Facebook::RequestFriends(RequestFriendsDelegate callback) {
    facebookKit.Logged("RequestFriends").RequestFriends(std::move(callback));
}

void Facebook::InviteFriends(const Text& message, const Text& title, InviteFriendsDelegate callback) {
    facebookKit.Logged("InviteFriends message:{0}, title:{1}", message, title)
        .InviteFriends(message, title, std::move(callback));
}

void Facebook::RequestInviters(RequestInvitersDelegate callback) {
    facebookKit.Logged("RequestInviters").RequestInviters(std::move(callback));
}

void Facebook::DeleteInviters(const Texts& facebookIdList, DeleteInvitersDelegate callback) {
    facebookKit.Logged("DeleteInviters").DeleteInviters(facebookIdList, std::move(callback));
}

// The texture is needed just for the length of this call: the Android side encodes it to a file at
// once and keeps no reference to it.
void Facebook::PostPhoto(const Text& message, const engine::Texture& texture, PostPhotoDelegate callback) {
    facebookKit.Logged("PostPhoto [message:{0}]", message).PostPhoto(message, texture, std::move(callback));
}

void Facebook::PostStatusUpdate(const Text& message, const Text& name, const Text& picture, const Text& link,
                                const Text& caption, const Text& description, PostStatusUpdateDelegate callback) {
    // The other overload logs the same words, so the log doesn't show which of the two was called.
    facebookKit.Logged("PostStatusUpdate")
        .PostStatusUpdate(message, name, picture, link, caption, description, std::move(callback));
}

void Facebook::PostStatusUpdate(const Text& name, const Text& picture, const Text& link, const Text& caption,
                                const Text& description, const std::optional<TextMap>& extras,
                                PostStatusUpdateDelegate callback) {
    facebookKit.Logged("PostStatusUpdate")
        .PostStatusUpdate(name, picture, link, caption, description, extras, std::move(callback));
}

// There is no callback, so a caller isn't told here whether the permissions were granted.
void Facebook::AddPermissions(const Texts& permissions) {
    facebookKit.Logged("AddPermissions").AddPermissions(permissions);
}

void Facebook::RequestProfiles(const Texts& profiles, RequestProfilesDelegate callback) {
    facebookKit.Logged("RequestProfiles").RequestProfiles(profiles, std::move(callback));
}

void Facebook::SetAutoLogAppEventsEnabled(bool enabled) {
    facebookKit.Logged("SetAutoLogAppEventsEnabled").SetAutoLogAppEventsEnabled(enabled);
}

void Facebook::Initialize() {
    facebookKit.Logged("Initialize").Initialize();
}

void Facebook::SetAdvertiserIDCollectionEnabled(bool enabled) {
    facebookKit.Logged("setAdvertiserIDCollectionEnabled").SetAdvertiserIDCollectionEnabled(enabled);
}

} // namespace game::ZanthorS
