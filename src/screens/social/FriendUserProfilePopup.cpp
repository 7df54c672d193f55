#include "screens/social/FriendUserProfilePopup.h"

#include "battle/actions/signals/SignalEnums.h"
#include "net/http/SessionManager.h"
#include "net/packets/FriendPackets.h"
#include "records/UserInfoData.h"
#include "records/server/PvpRecords.h"
#include "screens/lobby/LobbyFrame.h"
#include "screens/social/OtherPlayers.h"
#include "state/UserInfoTF.h"
#include "state/pvp/PvPStageTF.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/common/PVPUserRankingInfo.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/common/UserAvatarModel.h"

namespace game {

CLASS_TABLE(FriendUserProfilePopup, NEEDED_FIELD(nickName), NEEDED_FIELD(introMessage), NEEDED_FIELD(userTag),
            NEEDED_FIELD(userLv), NEEDED_FIELD(rankingInfo), NEEDED_FIELD(avatarPrefabParts), METHOD(OnClickVisitLobby))

namespace {

/// For the records that carry their standing in `rankInfo`.
engine::Routine OpenProfileOf(const auto& info, std::string deepLinkFormat) {
    const PVPUserRank rank = info.rankInfo ? *info.rankInfo : PVPUserRank();
    return FriendUserProfilePopup::OpenMine(
        info.userNo, info.nick.Get(), info.introMessage.Get(), info.level, info.userTag, rank.tier, rank.point,
        OtherPlayers::AvatarOf(info.avatarInfo), info.frameID, std::move(deepLinkFormat));
}

engine::Routine OpenNoProfile() {
    co_return;
}

} // namespace

engine::Routine FriendUserProfilePopup::OpenMine(const FriendInfo& info) {
    return OpenProfileOf(info, {});
}

engine::Routine FriendUserProfilePopup::OpenMine(const PVPUserInfo& info, std::string deepLinkFormat) {
    return PvPStageTF::CheckIsNPCUser(info.userNo) ? OpenNoProfile() : OpenProfileOf(info, std::move(deepLinkFormat));
}

engine::Routine FriendUserProfilePopup::OpenMine(const UserInfoData& info) {
    return OpenMine(info.userNo, info.nickName, info.introMessage, info.level, info.userTag, info.tier, info.tierScore,
                    info.partsData, info.frameID, {});
}

engine::Routine FriendUserProfilePopup::OpenMine(const WantedStageInfo& info) {
    return OpenMine(info.userNo, info.nick.Get(), info.introMessage.Get(), info.ownerLevel, info.userTag, 0, 0,
                    OtherPlayers::AvatarOf(info.avatarInfo), info.frameID, {});
}

engine::Routine FriendUserProfilePopup::OpenMine(std::int64_t userNo, std::string nick, std::string introMessage,
                                                 std::int32_t level, std::string userTag, std::int32_t tier,
                                                 std::int32_t tierScore, UserPartsData partsData,
                                                 std::int32_t thumbnailFrameID, std::string deepLinkFormat) {
    if (userNo == UserInfoTF::usn) {
        MessageAlarmUI::Refuse("CUMMU_FRND_MYSELF");
        co_return;
    }
    const engine::Ref<FriendUserProfilePopup> popup =
        co_await CreateUIViewAsyncOperation<FriendUserProfilePopup>::Start();
    if (!popup) co_return;
    popup->SetData(userNo, nick, introMessage, level, userTag, tier, tierScore, partsData, thumbnailFrameID,
                   std::move(deepLinkFormat));
    popup->Open();
}

void FriendUserProfilePopup::SetData(std::int64_t userNo, const std::string& nick, const std::string& message,
                                     std::int32_t level, const std::string& tag, std::int32_t tier,
                                     std::int32_t tierScore, const UserPartsData& partsData, std::int32_t,
                                     std::string deepLinkFormat) {
    m_userUSN = userNo;
    m_deepLinkFormat = std::move(deepLinkFormat);
    Parts::SetPlayersText(nickName, nick);
    if (message.empty())
        introMessage->SetTextByTableID("USERMESSAGE_DEFAULT");
    else
        Parts::SetPlayersText(introMessage, message);
    userLv->Set(level);
    Parts::SetPlayersText(userTag, tag);
    rankingInfo->Set(tier, tierScore);
    if (const engine::Ref<UserAvatarModel> model = avatarPrefabParts->PartsComponent())
        engine::AsyncStepExecutor::Start(model->SetAsync(partsData, UsingType::UI));
}

void FriendUserProfilePopup::OnClickVisitLobby() {
    if (LobbyFrame::Instance()) return RequestFriendLobby();
    if (m_deepLinkFormat.empty()) m_deepLinkFormat = "/LobbyUI/CommunityUI?tabIndex=1&visitFriendUSN={0}";
    UI::Manager::LoadSceneAsync("LobbyScene", {.deepLink = engine::Format(m_deepLinkFormat, m_userUSN)});
}

engine::Routine FriendUserProfilePopup::DoFriendLobby() {
    const engine::Ref<FriendUserProfilePopup> self = this;
    if (const engine::Ref<LobbyFrame> lobby = LobbyFrame::Instance()) co_await lobby->WaitCreateQueueAndCleanup();
    if (self) RequestFriendLobby();
}

void FriendUserProfilePopup::RequestFriendLobby() {
    FriendLobbyRequest request;
    request.targetUserNo = m_userUSN;
    SessionManager::Instance().RequestHttpPost(request, [self = engine::Ref<FriendUserProfilePopup>(this)](bool) {
        if (self) self->OnBackPressed(true);
    });
}

} // namespace game
