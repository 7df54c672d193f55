/// The one list of the friends' screen: friends, recommendations, what a search found, or requests, by its mode. It
/// sends the requests, and builds its rows anew from the holder once that has taken the reply.
#pragma once

#include "net/http/Listening.h"
#include "state/FriendsInfoTF.h"
#include "ui/components/lists/GridList.h"

namespace engine {
class InputField;
}

namespace game {

class CommunityItems;
class InteractableOrNotButton;
class LocalizeText;

enum class CommunityUIType : std::int32_t {
    MyFriendUI = 1,
    MyFriendDeleteUI = 2,
    AddFriendUI = 3, ///< recommendations
    AddFriendSearchUI = 4,
    AddFriendReceivesUI = 5,
};
ENGINE_ENUM(CommunityUIType)

struct CommunityViewItem : ComponentItemData {
    std::string_view prefix() const override { return "CommunityViewItem"; }

    CommunityUIType uiType = CommunityUIType::MyFriendUI;
    std::shared_ptr<FriendInfo> friendInfo;
    engine::Ref<CommunityItems> root;
};

class CommunityItems : public Listening<GridList<CommunityViewItem>> {
    ENGINE_CLASS(CommunityItems, Listening<GridList<CommunityViewItem>>)

public:
    using UIType = CommunityUIType;
    using ViewItem = CommunityViewItem;

    /// Fetches friends, recommendations and requests at once, then raises `OnReceivePacket`.
    void RequestFriendList();

    void SetUIWithType(UIType type);
    /// Switches the controls, but fills no list.
    void SetUIType(UIType type);
    /// With `sendPacketIfNeed`, recommendations are asked for when there are none.
    void RefreshFriendList(bool sendPacketIfNeed);
    void RefreshScrollRect();
    void RefreshFriendCountsText();
    using Base::SetItems;
    /// Sorts them first: who is online, then who was there last.
    void SetItems(SharedItemList rows, ShowItems show, Tween tween) override;

    void OnClickToggleDeleteFriendUI(bool setDelete);
    void OnClickSearchFriend();
    void OnClickInviteToLine();
    void RequestSendFriendshipPointAll();

    // For the rows

    /// 0 is every friend.
    void RequestSendFriendshipPoint(std::int64_t usn);
    void RequestAddFriend(std::int64_t usn);
    void RequestAddFriendReceive(std::int64_t usn, bool accept);
    void RequestRecommendFriendList();

protected:
    void OnFrame() override;

private:
    using Objects = std::vector<engine::Ref<engine::GameObject>>;

    static engine::Routine RequestPacket(engine::Ref<CommunityItems> self);

    void OnRecvSearchFriend(const HttpResponsePacket& response);
    void OnRecvSendFriendshipPoint(const SendFriendShipPointResponse& response);
    void OnRecvDeleteFriend(const HttpResponsePacket& response);
    void OnRecvAddFriend(const HttpResponsePacket& response);
    void OnRecvAddFriendReceive() { RefreshFriendList(true); }

    engine::BoundEvent<> OnReceivePacket;
    UIType uiType = UIType::MyFriendUI;
    engine::Ref<engine::InputField> inputField;
    engine::Ref<LocalizeText> friendsCountText;
    engine::Ref<LocalizeText> addFriendsSearchText;
    engine::Ref<LocalizeText> addFriendsReceivesText;
    engine::Ref<InteractableOrNotButton> sendFriendshipAllBtn;
    engine::Ref<engine::ScrollView> scrollRectMyFriends; // on the list's own object
    engine::Ref<engine::ScrollView> scrollRectAddFriend;
    engine::Ref<engine::ScrollView> scrollRectAddFriendReceive;
    // The controls of each mode.
    Objects myFriendsUI;
    Objects myFriendsDeleteUI;
    Objects addFriendUI;
    Objects addFriendReceivesUI;

    std::int64_t m_nextSendTime = std::numeric_limits<std::int64_t>::max(); // of a friendship point
};

} // namespace game
