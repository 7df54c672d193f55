/*
 * Provides the GameCenter facade and the readers for its replies. Facade and profile methods go
 * through one kit, whose Android implementation refuses each request on the spot, while
 * GameCenterPlatform ignores it. The setters of GameCenterCallback at the end do the opposite half
 * of the work: each registers a callback with the reader that fits its reply and returns the
 * handler's number. Pictures arrive as the name of a file in the temporary cache, which is read
 * and decoded when the reply is handled.
 */
#include "sdk/channels/GameCenter.h"

#include "engine/base/Files.h"
#include "engine/base/SafePath.h"
#include "engine/draw/assets/Texture.h"
#include "engine/platform/Folders.h"
#include "sdk/channels/ChannelKit.h"

namespace game::ZanthorS {

namespace {

using GameCenterImageDelegate = GameCenterProfile::LoadProfileImageDelegate;

// The defaults drop the callback and give the answers of a player who isn't signed in: false and
// no player id. GameCenterPlatform uses them unchanged.
struct IGameCenter : KitImplementation {
    virtual void RequestMyProfile(GameCenter::RequestMyProfileDelegate callback) {}
    virtual void RequestFriends(GameCenter::RequestFriendsDelegate callback) {}
    virtual void Authenticate(GameCenter::AuthenticateDelegate callback) {}
    virtual bool IsAuthenticated() { return false; }
    virtual NativeText PlayerId() { return {}; }
    virtual void OpenGameCenterApp() {}
    virtual void ObserveAuthStatus(GameCenter::ObserveAuthStatusDelegate callback) {}
    virtual void ShowAuthenticationTryAlertView() {}
    virtual void SetIntervalTryAlertView(float interval) {}
    virtual void SetEnableAuthenticationView(bool enable) {}
    virtual void LoadProfileImage(const NativeText& gameCenterId, GameCenterImageDelegate callback) {}
    virtual void LoadProfileThumbnailImage(const NativeText& gameCenterId, GameCenterImageDelegate callback) {}
};

struct GameCenterPlatform final : IGameCenter {};

// A callback runs before the facade method returns, so whatever it uses must be set up before the
// call.
struct GameCenterAndroid final : ChannelKit::Unsupported<IGameCenter> {
    GameCenterAndroid() : Unsupported("GameCenterAndroid") {}

    // Refuse passes its own Result first and then the further arguments, which must match the rest
    // of the delegate's parameters; here that is an absent profile.
    void RequestMyProfile(GameCenter::RequestMyProfileDelegate callback) override { Refuse(callback, std::nullopt); }
    void RequestFriends(GameCenter::RequestFriendsDelegate callback) override {
        // The delegate takes two friend lists after the Result, and this one default-made list
        // serves for both.
        const engine::NullableList<GameCenterProfile> none;
        Refuse(callback, none, none);
    }
    void Authenticate(GameCenter::AuthenticateDelegate callback) override { Refuse(callback); }
    bool IsAuthenticated() override {
        Refuse();
        return false;
    }
    NativeText PlayerId() override {
        Refuse();
        return {};
    }
    void OpenGameCenterApp() override { Refuse(); }
    void ObserveAuthStatus(GameCenter::ObserveAuthStatusDelegate callback) override {
        Refuse();
        // This delegate has a status and no Result, so the refusal is expressed as Logout. It is
        // told once, since the callback isn't kept for later changes.
        if (callback) callback(GameCenterAuthStatus::Logout);
    }
    void ShowAuthenticationTryAlertView() override { Refuse(); }
    void SetIntervalTryAlertView(float) override { Refuse(); }
    void SetEnableAuthenticationView(bool) override { Refuse(); }
    void LoadProfileImage(const NativeText&, GameCenterImageDelegate callback) override { Refuse(callback, nullptr); }
    void LoadProfileThumbnailImage(const NativeText&, GameCenterImageDelegate callback) override {
        Refuse(callback, nullptr);
    }
};

constinit Kit<IGameCenter, GameCenterAndroid, GameCenterPlatform> gameCenterKit("GameCenter", GameCenter::VERSION);

// The texts fill the profile by position, so the keys must keep the order of its constructor's
// parameters.
auto GameCenterProfileReader() {
    return ChannelKit::ProfileOf<GameCenterProfile>("playerId", "gameCenterId", "nickname");
}

/// None unless the name is that of a file in the temporary cache itself.
std::optional<std::string> ReadCachedFile(const NativeText& name) {
    // The slash test keeps subfolders out: "a.png" goes on to JoinBelow, while "sub/a.png" ends
    // here.
    if (!name || name->find('/') != std::string::npos) return std::nullopt;
    const std::optional<std::string> path = engine::JoinBelow(engine::Folders::TemporaryCache(), *name);
    if (!path) return std::nullopt;
    engine::FileResult<std::string> bytes = engine::Files::Read(*path);
    // A file that can't be read gives none as well, so the caller can't tell it from a missing or
    // refused name.
    return bytes ? std::optional(std::move(*bytes)) : std::nullopt;
}

/// A file that can't be decoded gives a blank texture.
engine::Ref<engine::Texture> ReadProfileImage(const CallbackMessage& reply) {
    // Bounds both the size stated in the reply and the size that the decoder is given as its
    // limit.
    constexpr int LargestSide = 2048;
    const NativeText fileName = reply.GetString("imageFileName");
    // The stated size matters just for the blank texture, as a decoded picture brings its own. The
    // clamp turns 0 or a negative number into 1 and 5000 into 2048.
    const int width = std::clamp(reply.GetInt("imageWidth"), 1, LargestSide);
    const int height = std::clamp(reply.GetInt("imageHeight"), 1, LargestSide);
    const std::optional<std::string> bytes = ReadCachedFile(fileName);
    // Null tells the callback that no file could be read, as distinct from the blank texture for a
    // file with unusable content.
    if (!bytes) return nullptr;
    const std::optional<engine::Picture> picture = engine::Picture::FromBytes(*bytes, LargestSide);
    if (!picture) return engine::Texture::Make(width, height);
    Log::Debug("Texture load success!");
    return engine::Texture::Make(*picture);
}

} // namespace

// A profile

std::string GameCenterProfile::ToString() const {
    return engine::Format("[GameCenterProfile] PlayerId({0}), GameCenterId({1}), nickname({2})", m_playerId,
                          m_gameCenterId, m_nickname);
}

// Uses the same kit as the facade, but logs under the profile's own tag. The id that is passed may
// be null, since the profile takes it from a reply as it comes.
void GameCenterProfile::LoadProfileImage(LoadProfileImageDelegate callback) const {
    Log::Debug("[GameCenterProfile] LoadProfileImage");
    gameCenterKit->LoadProfileImage(m_gameCenterId, std::move(callback));
}

void GameCenterProfile::LoadProfileThumbnailImage(LoadProfileThumbnailImageDelegate callback) const {
    Log::Debug("[GameCenterProfile] LoadProfileThumbnailImage");
    gameCenterKit->LoadProfileThumbnailImage(m_gameCenterId, std::move(callback));
}

// The facade

void GameCenter::RequestMyProfile(RequestMyProfileDelegate callback) {
    gameCenterKit.Logged("RequestMyProfile").RequestMyProfile(std::move(callback));
}

void GameCenter::RequestFriends(RequestFriendsDelegate callback) {
    gameCenterKit.Logged("RequestFriends").RequestFriends(std::move(callback));
}

void GameCenter::Authenticate(AuthenticateDelegate callback) {
    gameCenterKit.Logged("Authenticate").Authenticate(std::move(callback));
}

// Answers directly instead of through a callback. Both implementations above return false, the
// Android one after logging its refusal.
bool GameCenter::IsAuthenticated() {
    return gameCenterKit.Logged("IsAuthenticated").IsAuthenticated();
}

// Both implementations above give an empty NativeText, so a caller has to handle a missing id.
NativeText GameCenter::PlayerID() {
    return gameCenterKit.Logged("PlayerID").PlayerId();
}

void GameCenter::OpenGameCenterApp() {
    gameCenterKit.Logged("OpenGameCenterApp").OpenGameCenterApp();
}

void GameCenter::ObserveAuthStatus(ObserveAuthStatusDelegate callback) {
    gameCenterKit.Logged("ObserveAuthStatus").ObserveAuthStatus(std::move(callback));
}

void GameCenter::ShowAuthenticationTryAlertView() {
    gameCenterKit.Logged("ShowAuthenticationTryAlertView").ShowAuthenticationTryAlertView();
}

void GameCenter::SetIntervalTryAlertView(float interval) {
    gameCenterKit.Logged("SetIntervalTryAlertView{0}", interval).SetIntervalTryAlertView(interval);
}

void GameCenter::SetEnableAuthenticationView(bool enable) {
    gameCenterKit.Logged("SetEnableAuthenticationView").SetEnableAuthenticationView(enable);
}

// Replies

std::int32_t GameCenterCallback::SetRequestMyProfileCallback(GameCenter::RequestMyProfileDelegate callback) {
    // The key has to equal the member's name in the reply letter for letter, so its spelling can't
    // be changed on this side alone.
    return AddResultHandler("[GameCenterCallback] RequestMyProfileCallback", callback,
                            ReplyKey::Record("gameCeterProfile", GameCenterProfileReader()));
}

std::int32_t GameCenterCallback::SetRequestFriendsCallback(GameCenter::RequestFriendsDelegate callback) {
    // The readers' order is the order of the callback's arguments: first the list under
    // "appFriendProfileList", then the one under "nonAppFriendProfileList". Both have the same
    // type, so the compiler wouldn't notice a swap.
    return AddResultHandler("[GameCenterCallback] RequestFriendsCallback", callback,
                            ReplyKey::List("appFriendProfileList", GameCenterProfileReader()),
                            ReplyKey::List("nonAppFriendProfileList", GameCenterProfileReader()));
}

std::int32_t GameCenterCallback::SetAuthenticateCallback(GameCenter::AuthenticateDelegate callback) {
    return AddResultHandler("[GameCenterCallback] AuthenticateCallback", callback);
}

std::int32_t GameCenterCallback::SetObserveAuthStatusCallback(GameCenter::ObserveAuthStatusDelegate callback) {
    // An event handler fits here because the delegate takes no Result. The number is cast as it
    // comes, so the enum's values must agree with those that the reply uses.
    return AddEventHandler(
        "[GameCenterCallback] ObserveAuthStatusCallback", callback,
        [](const CallbackMessage& reply) { return static_cast<GameCenterAuthStatus>(reply.GetInt("authStatus")); });
}

std::int32_t GameCenterCallback::SetLoadProfileImageCallback(GameCenterImageDelegate callback) {
    // The reader gets the whole reply rather than one member through a ReplyKey, because a picture
    // needs the file name, the width and the height together.
    return AddResultHandler("[GameCenterCallback] LoadProfileImageCallback", callback, &ReadProfileImage);
}

std::int32_t GameCenterCallback::SetLoadProfileThumbnailImageCallback(GameCenterImageDelegate callback) {
    // Thumbnails go through the same reader as full pictures, so the same size limit and the same
    // null and blank results apply.
    return AddResultHandler("[GameCenterCallback] LoadProfileThumbnailImageCallback", callback, &ReadProfileImage);
}

} // namespace game::ZanthorS
