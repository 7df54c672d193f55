#include "screens/pvp/live/SyncPVPMatchingUser.h"

#include "battle/pvp/RelayControlTF.h"
#include "engine/base/StableSort.h"
#include "engine/base/TextCase.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "net/chat/ChatTF.h"
#include "screens/pvp/live/FriendshipPopups.h"
#include "screens/pvp/live/SyncPVPMatchingUI.h"
#include "screens/social/FriendUserProfilePopup.h"
#include "state/Holder.h"
#include "state/pvp/PvPStageTF.h"
#include "tables/localize/LocalizeText.h"
#include "tables/localize/StringMng.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/parts/families/UserInfoParts.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

CLASS_TABLE(SyncPVPMatchingUserItem)
// clang-format off
CLASS_TABLE(SyncPVPMatchingUserItems, LIST_EVENTS, OVERLOAD(SetItems, void, bool),
    METHOD(OnRecvOnlineUser), PROTOCOL_METHOD("httpChatReqOnlineUser", Last),
        PROTOCOL_METHOD("ChatResNotifyOnOffline", Last),
    METHOD(OnRecvFriendlyMatchPacket), PROTOCOL_METHOD("ChatResNotifyFriendlyMatch", Last),
        PROTOCOL_METHOD("ChatResCancelFriendlyMatch", Last),
        PROTOCOL_METHOD("httpChatReqDenyFriendlyMatch", Last),
        PROTOCOL_METHOD("httpChatReqAcceptFriendlyMatch", Last),
        CUSTOM_EVENT(RefreshFriendMatchInfo, First))
// clang-format on
CLASS_TABLE(SyncPVPMatchingUser, NEEDED_FIELD(items), FIELD(emptyNotifyMessage), METHOD(SetItems))

namespace {

bool IsOnline(const PVPUserInfo& user) {
    const engine::Ref<ChatTF> chat = FindHolder<ChatTF>();
    return chat && chat->IsOnlineState(user.userNo);
}

} // namespace

// A friend

bool SyncPVPMatchingUserItem::Set() {
    if (!Base::Set()) return false;
    requestWait = false;
    ShowUser(*Data());
    Parts::Show(remainBattleTimeObject, false);
    Parts::Show(rewardItem, false);
    RefreshOnlineState();
    return true;
}

void SyncPVPMatchingUserItem::RefreshOnlineState() {
    const engine::Ref<RelayControlTF> relay = FindHolder<RelayControlTF>();
    const bool hasInvited = relay && relay->HasFriendlyConnectInfo(Data()->userNo);
    const bool isThere = hasInvited || IsOnline(*Data());
    Parts::Show(stateDescObject, !isThere);
    if (!battleButton) return;
    battleButton->SetInteractable(isThere && !hasInvited);
    Parts::Show(battleButton->Owner().GetComponentInChildren<LocalizeText>(engine::Search::WithInactive), isThere);
}

void SyncPVPMatchingUserItem::OnClickBattle() {
    using enum RelayControlTF::SessionState;
    using MatchType = RelayControlTF::MatchType;
    const std::shared_ptr<PVPMatchingFriendInfo> user = Data();
    ChatTF& chat = Holder<ChatTF>();
    const engine::Ref<RelayControlTF> relay = FindHolder<RelayControlTF>();
    if (!user || !HasRoomForMatchRewards() || chat.sessionState() != ChatTF::SessionState::Doing || requestWait) return;
    if (relay->sessionState() == WaitMatching && relay->matchType != MatchType::FriendlyMatch)
        relay->DisconnectIfNotNone();
    else if (relay->sessionState() != None)
        return;

    Holder<PvPStageTF>().matchWaitTarget = user;
    requestWait = true;
    chat.RequestOnlineState(user->userNo, [self = engine::Ref(this), user, relay](bool) {
        if (self) self->requestWait = false;
        if (!UI::Manager::GetPlaying<SyncPVPMatchingUI>()) return; // the player has gone elsewhere
        if (IsOnline(*user)) return relay->Connect(MatchType::FriendlyMatch);
        MessageBox::Refuse(StringMng::Get("PVP_FB_REQUEST_POPUP_TITLE"), StringMng::Get("PVP_FB_MSG_OFFLINEUSER"));
    });
}

void SyncPVPMatchingUserItem::OnClickFriendProfile() {
    if (Data()) engine::AsyncStepExecutor::Start(FriendUserProfilePopup::OpenMine(*Data()));
}

void SyncPVPMatchingUserItem::OnDestroy() {
    ActivateBattleButton(true);
    if (battleButton) battleButton->SetInteractable(false);
    Base::OnDestroy();
}

// The list

void SyncPVPMatchingUserItems::OnCreate() {
    Base::OnCreate();
    if (const auto events = CustomEventManager::Instance()) events->AddListener(*this);
}

void SyncPVPMatchingUserItems::OnDestroy() {
    if (CustomEventManager::IsCreated()) CustomEventManager::Instance()->RemoveListener(*this);
    Base::OnDestroy();
}

bool SyncPVPMatchingUserItems::SortCompare(const Item& left, const Item& right) {
    const auto keyOf = [](const PVPUserInfo& user) {
        return std::tuple(!IsOnline(user), engine::ToLower(user.nick.Get()), user.nick.Get());
    };
    return keyOf(*left) < keyOf(*right);
}

void SyncPVPMatchingUserItems::SetItems(bool withTween) {
    const auto& friends = Holder<PvPStageTF>().syncMatchList();
    ItemList sorted(friends.begin(), friends.end());
    engine::StableSort(sorted, SortCompare);
    SetItems(std::move(sorted), ShowItems::Now, withTween ? Tween::Yes : Tween::No);
    UpdateLastOnlineState();
}

void SyncPVPMatchingUserItems::UpdateLastOnlineState() {
    dicLastOnlineState.clear();
    for (const Item& user : Items())
        dicLastOnlineState[user->userNo] = IsOnline(*user);
}

void SyncPVPMatchingUserItems::OnRecvOnlineUser() {
    // The chat calls no cell back after a refusal, nor one whose question a later one has overtaken.
    for (const auto& cell : Owner().GetComponentsInChildren<SyncPVPMatchingUserItem>(engine::Search::WithInactive))
        cell->requestWait = false;
    if (!HasItems()) return;

    const ItemList before = Items();
    engine::StableSort(*SharedItems(), SortCompare);
    const auto hasChanged = [this](const Item& user) { return dicLastOnlineState[user->userNo] != IsOnline(*user); };
    if (Items() != before || std::ranges::any_of(Items(), hasChanged)) {
        SetPositionDirty();
        RefreshAllViews();
    }
    UpdateLastOnlineState();
}

// The tab

void SyncPVPMatchingUser::SetItems() {
    items->SetItems(SyncPVPMatchingUserItems::ItemList());
}

void SyncPVPMatchingUser::OnViewDidAppear(bool first) {
    Base::OnViewDidAppear(first);
    if (items->scrollArea()) Parts::Show(emptyNotifyMessage, items->ItemCount() == 0);
}

} // namespace game
