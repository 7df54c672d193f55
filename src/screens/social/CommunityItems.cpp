#include "screens/social/CommunityItems.h"

#include "core/config/Config.h"
#include "engine/base/StableSort.h"
#include "engine/canvas/widgets/InputField.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "logs/MarketingLogManager.h"
#include "logs/ZTLogManager.h"
#include "net/http/SessionManager.h"
#include "net/packets/FriendPackets.h"
#include "screens/social/OtherPlayers.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "state/Holder.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/widgets/SortManager.h"
#include "ui/parts/Pieces.h"

namespace game {

// clang-format off
ENUM_TABLE(CommunityUIType, MEMBER(MyFriendUI), MEMBER(MyFriendDeleteUI), MEMBER(AddFriendUI),
           MEMBER(AddFriendSearchUI), MEMBER(AddFriendReceivesUI))
CLASS_TABLE(CommunityItems,
    FIELD(OnReceivePacket), FIELD(uiType), NEEDED_FIELD(inputField), NEEDED_FIELD(friendsCountText),
    NEEDED_FIELD(addFriendsSearchText), NEEDED_FIELD(addFriendsReceivesText), NEEDED_FIELD(sendFriendshipAllBtn),
    NEEDED_FIELD(scrollRectMyFriends), NEEDED_FIELD(scrollRectAddFriend), NEEDED_FIELD(scrollRectAddFriendReceive),
    FIELD(myFriendsUI), FIELD(myFriendsDeleteUI), FIELD(addFriendUI), FIELD(addFriendReceivesUI),
    METHOD(RequestFriendList), METHOD(SetUIWithType), METHOD(SetUIType), METHOD(RefreshFriendList),
    METHOD(RefreshScrollRect), METHOD(RefreshFriendCountsText), METHOD(OnClickToggleDeleteFriendUI),
    METHOD(OnClickSearchFriend), METHOD(OnClickInviteToLine), METHOD(RequestSendFriendshipPointAll),
    METHOD(RequestRecommendFriendList),
    METHOD(OnRecvSearchFriend), PROTOCOL_METHOD("SearchUser", Last),
    METHOD(OnRecvSendFriendshipPoint), PROTOCOL_METHOD("SendFriendshipPoint", First),
    METHOD(OnRecvDeleteFriend), PROTOCOL_METHOD("DeleteFriend", Last),
    METHOD(OnRecvAddFriend), PROTOCOL_METHOD("FriendRequest", Last),
    METHOD(OnRecvAddFriendReceive), PROTOCOL_METHOD("AcceptFriend", Last))
// clang-format on

namespace {

/// Empty before the holders are made.
const FriendsInfoTF::Friends& ListedFriends(FriendType type) {
    static const FriendsInfoTF::Friends none;
    const auto holder = FindHolder<FriendsInfoTF>();
    return holder ? holder->GetTypedFriendsList(type) : none;
}

FriendType ListShownIn(CommunityUIType mode) {
    using enum CommunityUIType;
    if (mode == AddFriendUI) return FriendType::Recommend;
    if (mode == AddFriendSearchUI) return FriendType::Search;
    return mode == AddFriendReceivesUI ? FriendType::ReceiveCall : FriendType::MyFriend;
}

std::string PointsSentMessage(const SendFriendShipPointResponse& response) {
    const StringMng& texts = StringMng::Instance();
    FriendsInfoTF& holder = Holder<FriendsInfoTF>();
    const auto only = response.sendList.size() == 1
                          ? holder.SearchFriendInfo(response.sendList.front()->userNo, FriendType::MyFriend)
                          : nullptr;
    if (only)
        return texts.GetFormattedString("COMMU_FRND_MSG_POINT_SEND", OtherPlayers::NameInSentence(only->nick.Get()));
    return texts.GetFormattedString("COMMU_FRND_MSG_POINT_SENDALL", std::ssize(response.sendList));
}

} // namespace

// Fetching

void CommunityItems::RequestFriendList() {
    engine::AsyncStepExecutor::Start(RequestPacket(this));
}

engine::Routine CommunityItems::RequestPacket(engine::Ref<CommunityItems> self) {
    {
        LoadingIndicatorHold indicator("CommunityItems");
        indicator.Begin();
        SessionManager& session = SessionManager::Instance();
        const std::array requests{session.RequestHttpPostAsync(FriendListRequest()),
                                  session.RequestHttpPostAsync(RecommendFriendListRequest()),
                                  session.RequestHttpPostAsync(AddFriendReceiveListRequest())};
        for (const auto& request : requests)
            co_await request;
    }
    if (self) self->OnReceivePacket.Call();
}

void CommunityItems::RequestRecommendFriendList() {
    SessionManager::Instance().RequestHttpPost(RecommendFriendListRequest(),
                                               [self = engine::Ref<CommunityItems>(this)](bool succeeded) {
                                                   if (self && succeeded) self->RefreshFriendList(false);
                                               });
}

// Showing

void CommunityItems::SetUIWithType(UIType type) {
    SetUIType(type);
    RefreshFriendList(true);
}

void CommunityItems::SetUIType(UIType type) {
    using enum CommunityUIType;
    uiType = type;
    const auto show = [](const Objects& objects, bool isShown) {
        for (const engine::Ref<engine::GameObject>& object : objects)
            Parts::Show(object, isShown);
    };
    show(myFriendsUI, type == MyFriendUI);
    show(myFriendsDeleteUI, type == MyFriendDeleteUI);
    show(addFriendReceivesUI, type == AddFriendReceivesUI);
    show(addFriendUI, type == AddFriendUI || type == AddFriendSearchUI);
}

void CommunityItems::RefreshFriendList(bool sendPacketIfNeed) {
    const FriendsInfoTF::Friends& friends = ListedFriends(ListShownIn(uiType));
    if (uiType == UIType::AddFriendUI && friends.empty() && sendPacketIfNeed) RequestRecommendFriendList();
    ItemList rows;
    for (const FriendsInfoTF::Friend& entry : friends) {
        ViewItem& row = *rows.emplace_back(std::make_shared<ViewItem>());
        row.root = this;
        row.friendInfo = entry;
        row.uiType = uiType;
    }
    RefreshScrollRect();
    SetItems(std::move(rows), ShowItems::Now, Tween::Yes);
    RefreshFriendCountsText();
}

void CommunityItems::SetItems(SharedItemList rows, ShowItems show, Tween tween) {
    if (rows)
        engine::StableSort(*rows, [](const Item& first, const Item& second) {
            return SortManager::GetSortDelegateByFriendInfo(*first->friendInfo, *second->friendInfo) < 0;
        });
    Base::SetItems(std::move(rows), show, tween);
}

void CommunityItems::RefreshScrollRect() {
    using enum CommunityUIType;
    if (uiType == MyFriendUI || uiType == MyFriendDeleteUI) SetScrollArea(scrollRectMyFriends);
    if (uiType == AddFriendUI || uiType == AddFriendSearchUI) SetScrollArea(scrollRectAddFriend);
    if (uiType == AddFriendReceivesUI) SetScrollArea(scrollRectAddFriendReceive);
    const engine::Ref<engine::ScrollView> area = scrollArea();
    parent = area->Content();
    scrollRectMyFriends->Viewport().Owner().SetActive(area == scrollRectMyFriends);
    Parts::Show(scrollRectAddFriend, area == scrollRectAddFriend);
    Parts::Show(scrollRectAddFriendReceive, area == scrollRectAddFriendReceive);
    area->Scrolled().RemoveAll();
    area->Scrolled().Add<&CommunityItems::OnScroll>(this);
}

void CommunityItems::RefreshFriendCountsText() {
    friendsCountText->SetText(
        engine::Format("{0} / {1}", std::ssize(ListedFriends(FriendType::MyFriend)), FriendsInfoTF::MaxFriendsCount()));
    sendFriendshipAllBtn->SetInteractable(
        std::ranges::any_of(Items(), [now = ServerNow()](const Item& row) { return row->friendInfo->ngTime < now; }));
    m_nextSendTime = std::numeric_limits<std::int64_t>::max();
    for (const Item& row : Items())
        if (row->friendInfo->ngTime >= ServerNow()) m_nextSendTime = std::min(m_nextSendTime, row->friendInfo->ngTime);
    if (uiType == UIType::AddFriendReceivesUI)
        addFriendsReceivesText->SetTextByTableID("COMMU_FRND_LIST_RECEIVE", {ItemCount()});
    if (uiType == UIType::AddFriendSearchUI) addFriendsSearchText->SetTextByTableID("COMMU_FRND_LIST_SEARCH");
    if (uiType == UIType::AddFriendUI) addFriendsSearchText->SetTextByTableID("COMMU_FRND_LIST_RECOMMEND");
}

// Deleting and searching

void CommunityItems::OnClickToggleDeleteFriendUI(bool setDelete) {
    SetUIType(setDelete ? UIType::MyFriendDeleteUI : UIType::MyFriendUI);
    for (const Item& row : Items())
        row->uiType = uiType;
    RefreshActiveViews();
}

void CommunityItems::OnRecvDeleteFriend(const HttpResponsePacket& response) {
    if (response.IsSuccess()) RefreshFriendList(true);
}

void CommunityItems::OnClickSearchFriend() {
    if (inputField->Text().empty()) return SetUIWithType(UIType::AddFriendUI);
    SearchUserRequest request;
    request.searchWord = inputField->Text();
    SessionManager::Instance().RequestHttpPost(request);
}

void CommunityItems::OnRecvSearchFriend(const HttpResponsePacket& response) {
    if (response.IsSuccess()) SetUIWithType(UIType::AddFriendSearchUI);
}

// Friendship points

void CommunityItems::RequestSendFriendshipPointAll() {
    if (ListedFriends(FriendType::MyFriend).empty())
        MessageBox::Refuse("", StringMng::Get("COMMU_FRND_MSG_NULLFRND"));
    else if (sendFriendshipAllBtn->interactable())
        RequestSendFriendshipPoint(0);
    else
        MessageBox::Refuse("", StringMng::Get("COMMU_FRND_MSG_ALL_POINT_RESET"));
}

void CommunityItems::RequestSendFriendshipPoint(std::int64_t usn) {
    if (Items().empty()) return;
    SendFriendshipPointRequest request;
    request.targetUserNo = usn;
    SessionManager::Instance().RequestHttpPost(request);
}

void CommunityItems::OnRecvSendFriendshipPoint(const SendFriendShipPointResponse& response) {
    if (response.IsFail() || response.sendList.empty()) return;
    for (const auto& sent : response.sendList)
        for (const Item& row : Items())
            if (row->friendInfo->userNo == sent->userNo) row->friendInfo->ngTime = sent->ngTime;
    if (Owner().IsActive()) // or the player reads it again for each list that lies behind this one
        MessageBox::Show("", PointsSentMessage(response), StringMng::Get("LOGIN_BTN_CLOSE"));
    RefreshActiveViews();
    RefreshFriendCountsText();
}

/// The day may turn while the list shows.
void CommunityItems::OnFrame() {
    Base::OnFrame();
    if (ServerNow() <= m_nextSendTime) return;
    RefreshActiveViews();
    RefreshFriendCountsText();
}

// Requests for friendship

void CommunityItems::RequestAddFriend(std::int64_t usn) {
    AddFriendRequest request;
    request.targetUserNo = usn;
    SessionManager::Instance().RequestHttpPost(request);
}

void CommunityItems::OnRecvAddFriend(const HttpResponsePacket& response) {
    if (response.IsFail()) return;
    if (uiType == UIType::AddFriendUI && ListedFriends(FriendType::Recommend).empty())
        return RequestRecommendFriendList();
    if (uiType == UIType::AddFriendSearchUI && ListedFriends(FriendType::Search).empty())
        SetUIType(UIType::AddFriendUI);
    RefreshFriendList(true);
}

void CommunityItems::RequestAddFriendReceive(std::int64_t usn, bool accept) {
    ItemList others = Items();
    std::erase_if(others, [usn](const Item& row) { return row->friendInfo->userNo == usn; });
    SetItems(std::move(others));

    AcceptFriendRequest request;
    request.targetUserNo = usn;
    request.deny = accept ? 0 : 1;
    SessionManager::Instance().RequestHttpPost(request);
}

void CommunityItems::OnClickInviteToLine() {
    if (!Plugins::utility().IsAppInstalled(AppType::Line)) {
        MessageBox::Refuse(StringMng::Get("COMMU_FRND_POP_LINE_TITLE"), StringMng::Get("COMMU_FRND_POP_LINE_MSG"));
        return;
    }
    Plugins::utility().OpenLineToInvite(
        StringMng::Instance().GetFormattedString("COMMU_FRND_LINE_MSG", Config::Instance().inviteURL()));
    ZTLogManager::Instance().SendInvitation();
    MarketingLogManager::Instance().CallEvent(TableEnum::eventLog::invite);
}

} // namespace game
