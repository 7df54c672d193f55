/// Another player's profile, from which that player's lobby can be visited. Every list of players opens it:
///
///     StartRoutine(FriendUserProfilePopup::OpenMine(*friendInfo));
#pragma once

#include "records/UserPartsData.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class LocalizeText;
class PVPUserRankingInfo;
class UserAvatarModelPrefabParts;
class UserInfoData;
struct FriendInfo;
struct PVPUserInfo;
struct WantedStageInfo;

namespace Parts {
class Level;
}

class FriendUserProfilePopup : public ViewControllerInModal {
    ENGINE_CLASS(FriendUserProfilePopup, ViewControllerInModal)

public:
    // The caller starts these; they copy what they need of the record. For the player's own number there is only a line
    // of the guide's. `deepLinkFormat` is the way into the lobby from another scene, with {0} for the player's number;
    // an empty one leads to the friends.

    static engine::Routine OpenMine(const FriendInfo& info);
    /// Nothing opens for an opponent of the computer's.
    static engine::Routine OpenMine(const PVPUserInfo& info, std::string deepLinkFormat = {});
    static engine::Routine OpenMine(const UserInfoData& info);
    static engine::Routine OpenMine(const WantedStageInfo& info);
    static engine::Routine OpenMine(std::int64_t userNo, std::string nick, std::string introMessage, std::int32_t level,
                                    std::string userTag, std::int32_t tier, std::int32_t tierScore,
                                    UserPartsData partsData, std::int32_t thumbnailFrameID, std::string deepLinkFormat);

    /// The frame isn't shown.
    void SetData(std::int64_t userNo, const std::string& nick, const std::string& message, std::int32_t level,
                 const std::string& tag, std::int32_t tier, std::int32_t tierScore, const UserPartsData& partsData,
                 std::int32_t frameID, std::string deepLinkFormat);

    void OnClickVisitLobby();
    /// The visit from within the lobby, once the actor that is being made there is done.
    engine::Routine DoFriendLobby();

private:
    void RequestFriendLobby();

    engine::Ref<LocalizeText> nickName;
    engine::Ref<LocalizeText> introMessage;
    engine::Ref<LocalizeText> userTag;
    engine::Ref<Parts::Level> userLv;
    engine::Ref<PVPUserRankingInfo> rankingInfo;
    engine::Ref<UserAvatarModelPrefabParts> avatarPrefabParts;

    std::int64_t m_userUSN = 0;
    std::string m_deepLinkFormat;
};

} // namespace game
