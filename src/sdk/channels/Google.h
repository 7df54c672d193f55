/// The kit of the sign-in channel that is also the player's game account on Android.
#pragma once

#include "engine/classes/NullableList.h"
#include "sdk/core/Result.h"

#include <functional>

namespace game::ZanthorS {

class GoogleProfile {
public:
    GoogleProfile(engine::NullableText playerId, engine::NullableText googleId, engine::NullableText nickname,
                  engine::NullableText profileImageUrl)
        : m_playerId(std::move(playerId)),
          m_googleId(std::move(googleId)),
          m_nickname(std::move(nickname)),
          m_profileImageUrl(std::move(profileImageUrl)) {}

    const engine::NullableText& PlayerID() const { return m_playerId; }
    const engine::NullableText& GoogleID() const { return m_googleId; }
    const engine::NullableText& Nickname() const { return m_nickname; }
    const engine::NullableText& ProfileImageUrl() const { return m_profileImageUrl; }
    std::string ToString() const;

private:
    engine::NullableText m_playerId;
    engine::NullableText m_googleId;
    engine::NullableText m_nickname;
    engine::NullableText m_profileImageUrl;
};

/// Callbacks may be empty. They come a frame later or more, and never where there is no native side.
class Google {
public:
    static constexpr std::int32_t CHANNEL_CODE = 5;
    static constexpr const char* VERSION = "1.2.0.4000";

    using AuthenticateDelegate = std::function<void(const Result&)>;
    using RequestMyProfileDelegate = std::function<void(const Result&, const std::optional<GoogleProfile>&)>;
    using RequestFriendsDelegate =
        std::function<void(const Result&, const engine::NullableList<GoogleProfile>& appFriendProfileList,
                           const engine::NullableList<GoogleProfile>& nonAppFriendProfileList)>;

    /// Whether signing in asks for a further scope.
    static void SetAddPlusScope(bool add);
    static bool GetAddPlusScope();
    static void Authenticate(AuthenticateDelegate callback);
    static void RequestMyProfile(RequestMyProfileDelegate callback);
    static void RequestFriends(RequestFriendsDelegate callback);
};

} // namespace game::ZanthorS
