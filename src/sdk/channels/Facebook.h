/// The kit of a social network's sign-in channel: the player's profile there, friends, invitations and posts.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/classes/NullableList.h"
#include "sdk/core/Result.h"

#include <functional>

namespace engine {
class Texture;
}

namespace game::ZanthorS {

class FacebookProfile {
public:
    FacebookProfile(engine::NullableText playerId, engine::NullableText facebookId, engine::NullableText name)
        : m_playerId(std::move(playerId)), m_facebookId(std::move(facebookId)), m_name(std::move(name)) {}

    const engine::NullableText& PlayerID() const { return m_playerId; }
    const engine::NullableText& FacebookID() const { return m_facebookId; }
    const engine::NullableText& Name() const { return m_name; }
    std::string ToString() const;

    /// None without an id.
    engine::NullableText GetProfileImageURL(bool isThumbnail) const;
    engine::NullableText ProfileImageURL() const { return GetProfileImageURL(false); }
    engine::NullableText ProfileThumbnailImageURL() const { return GetProfileImageURL(true); }

private:
    engine::NullableText m_playerId;
    engine::NullableText m_facebookId;
    engine::NullableText m_name;
};

/// Callbacks may be empty. They come a frame later or more, and never where there is no native side.
class Facebook {
public:
    static constexpr std::int32_t CHANNEL_CODE = 1;
    static constexpr const char* VERSION = "1.3.0.4000.2";

    using Text = engine::NullableText;
    using Texts = engine::NullableList<std::string>;
    using TextMap = engine::OrderedMap<std::string, std::string>;

    using RequestMyProfileDelegate = std::function<void(const Result&, const std::optional<FacebookProfile>&)>;
    using RequestFriendsDelegate = std::function<void(const Result&, const engine::NullableList<FacebookProfile>&)>;
    using InviteFriendsDelegate = std::function<void(const Result&, const Texts& facebookIdList)>;
    using RequestInvitersDelegate = RequestFriendsDelegate;
    using DeleteInvitersDelegate = std::function<void(const Result&)>;
    using PostPhotoDelegate = std::function<void(const Result&)>;
    using PostStatusUpdateDelegate = std::function<void(const Result&)>;
    using RequestProfilesDelegate = std::function<void(const Result&, const std::optional<TextMap>& profiles)>;

    static void RequestMyProfile(RequestMyProfileDelegate callback);
    static void RequestFriends(RequestFriendsDelegate callback);
    static void InviteFriends(const Text& message, const Text& title, InviteFriendsDelegate callback);
    /// Asks who has invited the player.
    static void RequestInviters(RequestInvitersDelegate callback);
    static void DeleteInviters(const Texts& facebookIdList, DeleteInvitersDelegate callback);
    /// Leaves the picture as "PostPhoto.png" in the persistent-data folder. Raises an Error if that can't be written.
    static void PostPhoto(const Text& message, const engine::Texture& texture, PostPhotoDelegate callback);
    static void PostStatusUpdate(const Text& message, const Text& name, const Text& picture, const Text& link,
                                 const Text& caption, const Text& description, PostStatusUpdateDelegate callback);
    static void PostStatusUpdate(const Text& name, const Text& picture, const Text& link, const Text& caption,
                                 const Text& description, const std::optional<TextMap>& extras,
                                 PostStatusUpdateDelegate callback);
    static void AddPermissions(const Texts& permissions);
    /// The entries of the player's profile that have these names.
    static void RequestProfiles(const Texts& profiles, RequestProfilesDelegate callback);

    // The network's own library.
    static void SetAutoLogAppEventsEnabled(bool enabled);
    static void Initialize();
    static void SetAdvertiserIDCollectionEnabled(bool enabled);
};

} // namespace game::ZanthorS
