#include "sdk/kits/Profile.h"

#include "sdk/core/Kit.h"

namespace game::ZanthorS {

namespace {

struct IProfile : KitImplementation {
    virtual void SetCharacterID(const NativeText& characterID) {}
    virtual void SetTag(const NativeText& tag, Profile::SetTagDelegate callback) {}
    virtual void SetTag(const NativeText& tag, const NativeText& characterID, Profile::SetTagDelegate callback) {}
    virtual void RequestMyTag(Profile::RequestMyTagDelegate callback) {}
    virtual void RequestMyTag(const NativeText& characterID, Profile::RequestMyTagDelegate callback) {}
};

struct ProfilePlatform final : IProfile {};

namespace ProfileCallback {

std::int32_t SetTagCalblack(const Profile::SetTagDelegate& callback) {
    return AddResultHandler("[ProfileCallback] SetTagCalblack", callback);
}

std::int32_t SetRequestMyTagCallback(const Profile::RequestMyTagDelegate& callback) {
    return AddResultHandler("[ProfileCallback] RequestMyTagCallback", callback, ReplyKey::Texts("tagList"));
}

} // namespace ProfileCallback

struct ProfileAndroid final : AndroidKit<IProfile> {
    ProfileAndroid() : AndroidKit("Profile", NativeVersion::Read) {}

    void SetCharacterID(const NativeText& characterID) override { Call("ztg_profile_setCharacterID", characterID); }
    void SetTag(const NativeText& tag, Profile::SetTagDelegate callback) override {
        Call("ztg_profile_setPlayerIDTag", tag, ProfileCallback::SetTagCalblack(callback));
    }
    void SetTag(const NativeText& tag, const NativeText& characterID, Profile::SetTagDelegate callback) override {
        Call("ztg_profile_setCharacterIDTag", tag, characterID, ProfileCallback::SetTagCalblack(callback));
    }
    void RequestMyTag(Profile::RequestMyTagDelegate callback) override {
        Call("ztg_profile_requestMyPlayerIDTag", ProfileCallback::SetRequestMyTagCallback(callback));
    }
    void RequestMyTag(const NativeText& characterID, Profile::RequestMyTagDelegate callback) override {
        Call("ztg_profile_requestMyCharacterIDTag", characterID, ProfileCallback::SetRequestMyTagCallback(callback));
    }
};

constinit Kit<IProfile, ProfileAndroid, ProfilePlatform> profileKit("Profile", Profile::VERSION);

} // namespace

void Profile::SetCharacterID(const NativeText& characterID) {
    profileKit.Logged("SetCharacterID").SetCharacterID(characterID);
}

void Profile::SetTag(const NativeText& tag, SetTagDelegate callback) {
    profileKit.Logged("SetTag").SetTag(tag, std::move(callback));
}

void Profile::SetTag(const NativeText& tag, const NativeText& characterID, SetTagDelegate callback) {
    profileKit.Logged("SetTag").SetTag(tag, characterID, std::move(callback));
}

void Profile::RequestMyTag(RequestMyTagDelegate callback) {
    profileKit.Logged("RequestMyTag").RequestMyTag(std::move(callback));
}

void Profile::RequestMyTag(const NativeText& characterID, RequestMyTagDelegate callback) {
    profileKit.Logged("RequestMyTag").RequestMyTag(characterID, std::move(callback));
}

} // namespace game::ZanthorS
