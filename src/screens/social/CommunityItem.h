/// One player in the list of the friends' screen, with the buttons of the list's mode.
#pragma once

#include "screens/social/CommunityItems.h"

namespace game {

class CommunityNewMarkPrefabParts;
class MyItemSimplePrefabParts;
class PVPUserRankingInfoPrefabParts;
class UserAvatarThumbnailPrefabParts;

namespace Parts {
class Level;
}

class CommunityItem : public SetToAllComponentItemDataComponentsWithType<CommunityViewItem>, public IMessageListener {
    ENGINE_CLASS(CommunityItem, SetToAllComponentItemDataComponentsWithType<CommunityViewItem>)

public:
    void OnClickShowFriendProfile();
    void OnClickSendFriendshipPoint();
    void OnClickRemoveFriend();
    void OnClickAddFriend();
    void OnClickAddFriendReceive(bool accept);
    /// Also called whenever the chat tells who is online.
    void RefreshOnlineState();

    MessageListener* Listener() override { return m_listener.get(); }

protected:
    bool Set() override;

    void OnCreate() override;
    void OnDestroy() override;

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

    std::unique_ptr<MessageListener> m_listener;
};

} // namespace game
