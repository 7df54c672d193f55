/*
 * Serves the Twitter kit in two ways. The profile request registers its callback and gets its
 * reply later, while GetValues crosses to the native side and returns the parsed answer within the
 * same call. Where the platform implementation is used, the callback is dropped and the values are
 * null.
 */
#include "sdk/channels/Twitter.h"

#include "sdk/channels/ChannelKit.h"

namespace game::ZanthorS {

namespace {

struct ITwitter : KitImplementation {
    virtual void RequestMyProfile(Twitter::RequestMyProfileDelegate callback) {}
    virtual engine::JsonValue GetValues(const std::set<std::string>& keys) { return {}; }
};

struct TwitterPlatform final : ITwitter {};

struct TwitterAndroid final : AndroidKit<ITwitter> {
    TwitterAndroid() : AndroidKit("Twitter", NativeVersion::Read) {}

    void RequestMyProfile(Twitter::RequestMyProfileDelegate callback) override {
        // The keys follow the constructor's five parameters, which share one type: a wrong order
        // would compile and mix up the fields.
        const auto reader = ChannelKit::ProfileOf<TwitterProfile>("playerId", "twitterId", "nickname",
                                                                  "profileImageURL", "formattedScreenName");
        Call("ztg_twitter_requestMyProfile", AddResultHandler("[TwitterCallback] RequestMyProfileCallback", callback,
                                                              ReplyKey::Record("twitterProfile", reader)));
    }
    engine::JsonValue GetValues(const std::set<std::string>& keys) override {
        // The parentheses matter: braces would make a vector of two iterators instead of the
        // texts. The set makes the list sorted and free of duplicates, so "b", "a" is sent as "a",
        // "b".
        const NativeText list = Utils::ToJson(std::vector(keys.begin(), keys.end()));
        // The message is a temporary, so its object must be returned by value; a reference would
        // dangle.
        return CallbackMessage(Call<std::string>("ztg_twitter_getValues", list)).messageDic();
    }
};

constinit Kit<ITwitter, TwitterAndroid, TwitterPlatform> twitterKit("Twitter", Twitter::VERSION);

} // namespace

std::string TwitterProfile::ToString() const {
    return engine::Format(
        "[TwitterProfile] PlayerID({0}), TwitterID({1}), Nickname({2}), ProfileImageURL({3}), formattedScreenName({4})",
        m_playerId, m_twitterId, m_nickname, m_profileImageURL, m_formattedScreenName);
}

void Twitter::RequestMyProfile(RequestMyProfileDelegate callback) {
    twitterKit.Logged("RequestMyProfile").RequestMyProfile(std::move(callback));
}

engine::JsonValue Twitter::GetValues(const std::set<std::string>& keys) {
    return twitterKit.Logged("GetValues").GetValues(keys);
}

} // namespace game::ZanthorS
