/// The signed-in player's own account: who it is, its level, its avatar and its lobby.
#pragma once

#include "core/ITFBase.h"
#include "core/scene/CurrentScene.h"
#include "net/http/ListeningComponent.h"
#include "records/UserPartsData.h"
#include "records/server/UserRecords.h"
#include "state/LobbyDeco.h"

#include <cstdint>
#include <functional>
#include <set>
#include <string>

namespace game {

class QZActor;
class View;
struct ActorOptions;
struct ChangeUserCharacterResponse;
struct ChangeUserFrameResponse;
struct ChangeUserIntroMessageResponse;
struct ChangeUserNickResponse;
struct CreateUserCharacterResponse;
struct CustomUserLobbyResponse;
struct FriendLobbyLikeItResponse;
struct FriendLobbyResponse;
struct GetAttendanceInfoResponse;
struct LoginResponse;
struct MyRankInfoResponse;
struct PVPTargetUserDetail;
struct PVPUserInfo;
struct PreLoginResponse;
struct UnlockUserCharPartsResponse;
struct UnlockUserFramePartsResponse;
struct UnlockUserLobbyPartResponse;
struct UserLevelResponseBundle;

class UserInfoTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(UserInfoTF, ListeningComponent)

public:
    using Callback = std::function<void()>;
    enum class UserType : std::int32_t { Default = 0, New = 1, Return = 2 };

    // Who is signed in

    static inline std::int64_t usn = 0;  ///< the player's number; 0 for nobody
    static inline bool preLogin = false; ///< there is a session
    static inline bool login = false;    ///< the login is complete

    /// Others find the player by it, and the player's stored settings are kept under it.
    const std::string& userTag() const { return m_userTag; }
    UserType userType() const { return m_userType; }
    /// The time of the login before this one.
    std::int64_t lastLoginTime() const { return m_lastLoginTime; }
    /// For the game logs.
    std::int32_t fq() const { return m_fq; }
    bool IsAccountCreated() const { return !m_userPartsData.IsEmpty(); }
    /// Forgets who was signed in.
    void ResetAccount();

    // The accounts of the player id, and the key that deletes one. The key is never logged.

    const RecordList<UserSlot>& userSlots() const { return m_userSlots; }
    int userSlotCount() const { return static_cast<int>(m_userSlots.size()); }
    /// Null for an empty slot.
    std::shared_ptr<UserSlot> GetUserSlot(int slot) const;
    void SetUserSlots(RecordList<UserSlot> userSlots) { m_userSlots = std::move(userSlots); }
    void RemoveUserSlot(int slot);
    const std::string& dk4a() const { return m_dk4a; }
    void SetDeleteKey(std::string key) { m_dk4a = std::move(key); }

    // The profile

    static std::int32_t NickNameLengthMin();
    static std::int32_t NickNameLengthMax();
    const std::string& userName() const { return m_userName; }
    void SetUserNickName(std::string name) { m_userName = std::move(name); }
    /// The id of the text that says why the player can't take that name; none if it is free to take.
    std::optional<std::string> CheckNickNameIsAvailable(std::string_view name) const;
    const std::string& introMessage() const { return m_introMessage; }
    void SetUserIntroMessage(std::string message) { m_introMessage = std::move(message); }
    std::int32_t userThumbnailFrameID() const { return m_userThumbnailFrameID; }
    void SetUserThumbnailFrameInfo(std::int32_t frameID) { m_userThumbnailFrameID = frameID; }

    // The level. All experience counts from the account's beginning.

    /// 0 until it is known.
    std::int32_t level() const { return m_level; }
    /// The level before the last reply that told of it; -1 until it is known. A rise that was to be shown in a scene
    /// that is over counts until it is shown.
    std::int32_t prevLevel() const { return m_prevLevel; }
    std::int64_t experience() const { return m_experience; }
    /// Where the present level begins, and where the next one does.
    std::int64_t prevExperience() const { return m_prevExperience; }
    std::int64_t nextExperience() const { return m_nextExperience; }
    void SetUserLevel(std::int32_t level, std::int64_t exp);
    void RefreshExperience();
    /// True if there is a new level to show. The action runs when that has closed, or else at once.
    bool CheckLevelUpAndShowUI(Callback onClose = nullptr);
    /// True once the last check is over and what it had to show has appeared. A tutorial waits for this.
    bool CheckLevelUpPopup() const { return m_checkLevelUpPopup; }

    // The avatar

    const UserPartsData& userPartsData() const { return m_userPartsData; }
    void SetUserCustomizeInfo(const UserPartsData& parts) { m_userPartsData = parts; }
    /// The avatar while it is being dressed.
    const UserPartsData& tempUserPartsData() const { return m_tempUserPartsData; }
    void SetTempUserCustomizeInfo(const UserPartsData& parts) { m_tempUserPartsData = parts; }
    /// What it isn't to wear for now, in a cutscene for instance.
    const std::set<TableEnum::Parts>& blockPartsData() const { return m_blockPartsData; }
    void SetBlockUserParts(TableEnum::Parts parts, bool block);
    /// Makes the avatar's actor; absent when that can't be made.
    engine::Ref<QZActor> CreateUserCharacter(const ActorOptions& options) const;
    /// `onComplete` is called only with an actor.
    engine::Routine CreateUserCharacterAsync(const ActorOptions& options,
                                             std::function<void(const engine::Ref<QZActor>&)> onComplete) const;

    // The lobby

    /// Empty until it is known.
    const LobbyDeco& lobbyDeco() const { return m_lobbyDeco; }
    /// 0 for a place without a decoration.
    std::int32_t GetLobbyDecoId(std::string_view place) const;
    void SetLobbyCustomize(std::int32_t tier, std::string_view lobbyData) {
        m_lobbyDeco = ReadLobbyDeco(tier, lobbyData);
    }
    void ChangeLobbyTierData(std::int32_t tier) { m_lobbyDeco["tier"] = tier; }
    /// The likes that the player has given today, and those that the player's lobby has had.
    std::int32_t likeItCount() const { return m_likeItCount; }
    std::int64_t fromLikeIt() const { return m_fromLikeIt; }
    void SetLikeItInfo(const UserLikeItInfo& info) { m_fromLikeIt = info.fromLikeIt; }

    // The player as an opponent

    std::shared_ptr<PVPUserInfo> CreateLocalUserCurrentPvPInfo() const;
    /// With the current deck. A medal or its equipment that isn't there leaves a null in its place.
    std::shared_ptr<PVPTargetUserDetail> CreateLocalUserCurrentUserDetailInfo() const;

    // Requests

    /// Tells the server once a day that the player is there. The callback runs in any case.
    void RequestIamAlive(Callback callback = nullptr);
    /// The callback runs in any case.
    void RequestAccessReward(bool forcibly, Callback callback = nullptr);
    /// The callback runs only after a success.
    void RequestLogout(Callback callback = nullptr);

protected:
    void OnCreate() override;

private:
    engine::Routine OpenWatchLevelupUI(Callback closeViewCallback);
    engine::Routine WaitLevelupUIAnim(engine::Ref<View> uiView);
    void FinishLevelUpCheck();
    void SetOwnLobby(std::string_view lobbyData);

    void OnRecvPreLogin(const PreLoginResponse& response);
    void OnRecvLogin(const LoginResponse& response);
    void OnRecvAttendanceInfo(const GetAttendanceInfoResponse& response);
    void OnRecvQuestReward(const UserLevelResponseBundle& response);
    void OnRecvCompleteQuest(const UserLevelResponseBundle& response);
    void OnRecvCreateUserCharacter(const CreateUserCharacterResponse& response);
    void OnRecvChangeUserCharacter(const ChangeUserCharacterResponse& response);
    void OnRecvUnlockUserCharPart(const UnlockUserCharPartsResponse& response);
    void OnRecvChangeUserIntroMessage(const ChangeUserIntroMessageResponse& response);
    void OnRecvChangeNickName(const ChangeUserNickResponse& response);
    void OnRecvCustomUserLobby(const CustomUserLobbyResponse& response);
    void OnRecvUnlockUserLobbyPart(const UnlockUserLobbyPartResponse& response);
    void OnRecvFriendLobby(const FriendLobbyResponse& response);
    void OnRecvFriendLobbyLikeIt(const FriendLobbyLikeItResponse& response);
    void OnRecvFinishAsyncPvP(const MyRankInfoResponse& response);
    void onRecvChangeUserThumbnailFrame(const ChangeUserFrameResponse& response);
    void OnRecvUnlockUserFrameParts(const UnlockUserFramePartsResponse& response);

    RecordList<UserSlot> m_userSlots;
    std::string m_dk4a;
    std::string m_userTag;
    UserType m_userType = UserType::Default;
    std::int64_t m_lastLoginTime = 0;
    std::int32_t m_fq = 0;

    std::string m_userName;
    std::string m_introMessage;
    std::int32_t m_userThumbnailFrameID = 0;

    std::int32_t m_prevLevel = -1;
    std::int32_t m_level = 0;
    CurrentScene m_levelScene; // which was to show that level
    std::int64_t m_experience = 0;
    std::int64_t m_prevExperience = 0;
    std::int64_t m_nextExperience = 0;
    bool m_checkLevelUpPopup = false;

    UserPartsData m_userPartsData;
    UserPartsData m_tempUserPartsData;
    std::set<TableEnum::Parts> m_blockPartsData;

    LobbyDeco m_lobbyDeco;
    std::int32_t m_likeItCount = 0;
    std::int64_t m_fromLikeIt = 0;

    std::int64_t m_lastSendAlivePacketTime = 0;
    bool m_sendAlivePacket = false; // one is under way, or has failed
};

} // namespace game
