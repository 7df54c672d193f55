/// One player in the list of the friends' screen, with the buttons of the list's mode.
#pragma once

#include "net/http/Listening.h"
#include "screens/social/CommunityItems.h"

namespace game {

class CommunityNewMarkPrefabParts;
class MyItemSimplePrefabParts;
class PVPUserRankingInfoPrefabParts;
class UserAvatarThumbnailPrefabParts;

namespace Parts {
class Level;
}

class CommunityItem : public Listening<SetToAllComponentItemDataComponentsWithType<CommunityViewItem>> {
    ENGINE_CLASS(CommunityItem, Listening<SetToAllComponentItemDataComponentsWithType<CommunityViewItem>>)

public:
    void OnClickShowFriendProfile();
    void OnClickSendFriendshipPoint();
    void OnClickRemoveFriend();
    void OnClickAddFriend();
    void OnClickAddFriendReceive(bool accept);
    /// Also called whenever the chat tells who is online.
    void RefreshOnlineState();

protected:
    bool Set() override;

private:
    void ShowControls(const CommunityViewItem& row);
    void ShowIcons(const std::shared_ptr<FriendInfo>& player);

    engine::Ref<LocalizeText> userName;
    engine::Ref<Parts::Level> userLv;
    engine::Ref<LocalizeText> lastLoggedInText;
    engine::Ref<UserAvatarThumbnailPrefabParts> thumbnailPrefabParts;
    engine::Ref<MyItemSimplePrefabParts> medalPrefabParts;
    engine::Ref<CommunityNewMarkPrefabParts> newMarkPrefabParts;
    engine::Ref<PVPUserRankingInfoPrefabParts> rankingPrefabParts;
    engine::Ref<engine::GameObject> myFriendsUI;
    engine::Ref<engine::GameObject> myFriendsDeleteUI;
    engine::Ref<engine::GameObject> addFriendUI;
    engine::Ref<engine::GameObject> addFriendReceivesUI;
    engine::Ref<InteractableOrNotButton> friendshipBtn;
};

} // namespace game
