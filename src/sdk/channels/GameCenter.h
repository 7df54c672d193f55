/// The kit of a sign-in channel and game account that Android doesn't have: there every operation answers "not
/// supported", inside the call.
#pragma once

#include "engine/classes/NullableList.h"
#include "engine/objects/Ref.h"
#include "sdk/core/Result.h"

#include <functional>

namespace engine {
class Texture;
}

namespace game::ZanthorS {

enum class GameCenterAuthStatus : std::int32_t { Signed, Changed, Logout };

class GameCenterProfile {
public:
    GameCenterProfile(engine::NullableText playerId, engine::NullableText gameCenterId, engine::NullableText nickname)
        : m_playerId(std::move(playerId)), m_gameCenterId(std::move(gameCenterId)), m_nickname(std::move(nickname)) {}

    const engine::NullableText& PlayerID() const { return m_playerId; }
    const engine::NullableText& GameCenterID() const { return m_gameCenterId; }
    const engine::NullableText& Nickname() const { return m_nickname; }
    std::string ToString() const;

    /// The texture may be absent. Whoever gets one destroys it.
    using LoadProfileImageDelegate = std::function<void(const Result&, const engine::Ref<engine::Texture>&)>;
    using LoadProfileThumbnailImageDelegate = LoadProfileImageDelegate;
    void LoadProfileImage(LoadProfileImageDelegate callback) const;
    void LoadProfileThumbnailImage(LoadProfileThumbnailImageDelegate callback) const;

private:
    engine::NullableText m_playerId;
    engine::NullableText m_gameCenterId;
    engine::NullableText m_nickname;
};

/// Callbacks may be empty. They never come where there is no native side.
class GameCenter {
public:
    static constexpr std::int32_t CHANNEL_CODE = 6;
    static constexpr const char* VERSION = "1.1.0.4000";

    using RequestMyProfileDelegate = std::function<void(const Result&, const std::optional<GameCenterProfile>&)>;
    using RequestFriendsDelegate =
        std::function<void(const Result&, const engine::NullableList<GameCenterProfile>& appFriendProfileList,
                           const engine::NullableList<GameCenterProfile>& nonAppFriendProfileList)>;
    using AuthenticateDelegate = std::function<void(const Result&)>;
    using ObserveAuthStatusDelegate = std::function<void(GameCenterAuthStatus)>;

    static void RequestMyProfile(RequestMyProfileDelegate callback);
    static void RequestFriends(RequestFriendsDelegate callback);
    static void Authenticate(AuthenticateDelegate callback);
    static bool IsAuthenticated();
    static engine::NullableText PlayerID();
    static void OpenGameCenterApp();
    static void ObserveAuthStatus(ObserveAuthStatusDelegate callback);

    // The platform's own prompt to sign in.
    static void ShowAuthenticationTryAlertView();
    static void SetIntervalTryAlertView(float interval);
    static void SetEnableAuthenticationView(bool enable);
};

/// How replies are read on a platform that has the channel. Each gives the handler number; 0 without a callback.
class GameCenterCallback {
public:
    static std::int32_t SetRequestMyProfileCallback(GameCenter::RequestMyProfileDelegate callback);
    static std::int32_t SetRequestFriendsCallback(GameCenter::RequestFriendsDelegate callback);
    static std::int32_t SetAuthenticateCallback(GameCenter::AuthenticateDelegate callback);
    static std::int32_t SetObserveAuthStatusCallback(GameCenter::ObserveAuthStatusDelegate callback);
    static std::int32_t SetLoadProfileImageCallback(GameCenterProfile::LoadProfileImageDelegate callback);
    static std::int32_t
    SetLoadProfileThumbnailImageCallback(GameCenterProfile::LoadProfileThumbnailImageDelegate callback);
};

} // namespace game::ZanthorS
