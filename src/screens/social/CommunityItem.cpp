#include "screens/social/CommunityItem.h"

#include "core/time/TimeManager.h"
#include "net/chat/ChatTF.h"
#include "net/packets/FriendPackets.h"
#include "records/medals/MedalData.h"
#include "screens/social/FriendMarks.h"
#include "screens/social/FriendUserProfilePopup.h"
#include "screens/social/OtherPlayers.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/parts/common/PVPUserRankingInfo.h"
#include "ui/parts/common/SmallParts.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(CommunityItem, NEEDED_FIELD(userName), NEEDED_FIELD(userLv), NEEDED_FIELD(lastLoggedInText),
            NEEDED_FIELD(thumbnailPrefabParts), NEEDED_FIELD(medalPrefabParts), NEEDED_FIELD(newMarkPrefabParts),
            NEEDED_FIELD(rankingPrefabParts), NEEDED_FIELD(myFriendsUI), NEEDED_FIELD(myFriendsDeleteUI),
            NEEDED_FIELD(addFriendUI), NEEDED_FIELD(addFriendReceivesUI), NEEDED_FIELD(friendshipBtn),
            METHOD(OnClickShowFriendProfile), METHOD(OnClickSendFriendshipPoint), METHOD(OnClickRemoveFriend),
            METHOD(OnClickAddFriend), METHOD(OnClickAddFriendReceive), METHOD(RefreshOnlineState),
            PROTOCOL_METHOD("httpChatReqOnlineUser", Last), PROTOCOL_METHOD("ChatResNotifyOnOffline", Last))

namespace {

FriendType ListMarkedIn(CommunityUIType mode) {
    if (mode == CommunityUIType::AddFriendUI) return FriendType::Recommend;
    return mode == CommunityUIType::AddFriendReceivesUI ? FriendType::ReceiveCall : FriendType::MyFriend;
}

} // namespace

// Showing

bool CommunityItem::Set() {
    const std::shared_ptr<CommunityViewItem> row = Data();
    if (!row) return false;
    const FriendInfo& player = *row->friendInfo;
    ShowControls(*row);
    ShowIcons(row->friendInfo);

    newMarkPrefabParts->SetType(ListMarkedIn(row->uiType));
    newMarkPrefabParts->SetTargetUserNo(player.userNo);
    newMarkPrefabParts->Refresh();

    Parts::SetPlayersText(userName, player.nick.Get());
    userLv->Set(player.level);
    RefreshOnlineState();
    friendshipBtn->SetInteractable(player.ngTime < ServerNow());
    return true;
}

void CommunityItem::ShowControls(const CommunityViewItem& row) {
    using enum CommunityUIType;
    const bool isOther = row.friendInfo->userNo != UserInfoTF::usn;
    myFriendsUI->SetActive(isOther && row.uiType == MyFriendUI);
    myFriendsDeleteUI->SetActive(isOther && row.uiType == MyFriendDeleteUI);
    addFriendUI->SetActive(isOther && (row.uiType == AddFriendUI || row.uiType == AddFriendSearchUI));
    addFriendReceivesUI->SetActive(isOther && row.uiType == AddFriendReceivesUI);
}

void CommunityItem::ShowIcons(const std::shared_ptr<FriendInfo>& player) {
    const auto medal = std::make_shared<FriendMedalData>();
    const bool hasMedal = player->medal && medal->Set(std::make_shared<QZMedalData>(*player->medal));
    Parts::Show(medalPrefabParts, hasMedal);
    if (hasMedal) medalPrefabParts->Set(medal);

    if (const auto thumbnail = thumbnailPrefabParts->PartsComponent())
        thumbnail->Set(OtherPlayers::AvatarOf(player->avatarInfo), player->frameID, ThumbnailTF::Quality::Low);
    if (const auto standing = rankingPrefabParts->PartsComponent()) standing->Set(player->rankInfo);
}

void CommunityItem::RefreshOnlineState() {
    if (!Data()) return;
    const FriendInfo& player = *Data()->friendInfo;
    const auto chat = FindHolder<ChatTF>();
    if (chat && chat->IsOnlineState(player.userNo)) return lastLoggedInText->SetTextByTableID("R_PVP_CONNECTING");
    if (TimeManager::Instance()->IsToday(player.lastLoginTime))
        return lastLoggedInText->SetTextByTableID("COMMU_FRND_LOGIN_TODAY");
    const std::int64_t away = ServerNow() - std::clamp<std::int64_t>(player.lastLoginTime, 0, ServerNow());
    // Last night is less than a day ago, and yet not today.
    lastLoggedInText->SetTextByTableID("COMMU_FRND_LOGIN", {std::max<std::int64_t>(away / TimeManager::DaySecond, 1)});
}

// The buttons

void CommunityItem::OnClickShowFriendProfile() {
    if (Data()) StartRoutine(FriendUserProfilePopup::OpenMine(*Data()->friendInfo));
}

void CommunityItem::OnClickSendFriendshipPoint() {
    if (!Data()) return;
    if (friendshipBtn->interactable()) return Data()->root->RequestSendFriendshipPoint(Data()->friendInfo->userNo);
    MessageBox::Refuse("", StringMng::Get("COMMU_FRND_MSG_POINT_RESET"));
}

void CommunityItem::OnClickRemoveFriend() {
    if (!Data()) return;
    const FriendInfo& player = *Data()->friendInfo;
    const std::string question =
        StringMng::Instance().GetFormattedString("COMMU_FRND_MSG_DEL", OtherPlayers::NameInSentence(player.nick.Get()));
    // By the answer, this cell may show somebody else.
    const auto remove = [usn = player.userNo] { Holder<FriendsInfoTF>().RequestDeleteFriend(usn); };
    MessageBox::ShowSelection("", question, "", {Data()->root, remove});
}

void CommunityItem::OnClickAddFriend() {
    if (!Data()) return;
    const std::int64_t usn = Data()->friendInfo->userNo;
    if (Holder<FriendsInfoTF>().SearchFriendInfo(usn, FriendType::MyFriend))
        return MessageBox::ShowError(AddFriendRequest::NAME, 0, "W0060004");
    Data()->root->RequestAddFriend(usn);
}

void CommunityItem::OnClickAddFriendReceive(bool accept) {
    if (const auto row = Data()) row->root->RequestAddFriendReceive(row->friendInfo->userNo, accept);
}

} // namespace game
