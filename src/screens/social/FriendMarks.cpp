#include "screens/social/FriendMarks.h"

#include "core/time/TimeUtility.h"
#include "net/http/SessionManager.h"
#include "net/packets/FriendPackets.h"
#include "state/Holder.h"
#include "ui/components/newmark/NewMarkEventManager.h"

namespace game {

CLASS_TABLE(CommunityNewMarkPrefabParts, FIELD(type), FIELD(specificUserNo))
CLASS_TABLE(FriendMedalsNewMarkPrefabParts, FIELD(m_ShowNewStates))
CLASS_TABLE(CheckFriendRequestReceive, FIELD(refreshCycle), METHOD(SendPacket), METHOD(OnRecvPacket),
            PROTOCOL_METHOD("FriendRequestList", Last))

// New players

FriendsInfoTF::Friends CommunityNewMarkPrefabParts::items() const {
    FriendsInfoTF::Friends players;
    if (const auto holder = FindHolder<FriendsInfoTF>())
        std::ranges::copy_if(
            holder->GetTypedFriendsList(type), std::back_inserter(players),
            [this](const auto& player) { return specificUserNo < 1 || player->userNo == specificUserNo; });
    return players;
}

std::int32_t CommunityNewMarkPrefabParts::GetNewCount() {
    const auto isNew = [this](const auto& player) { return std::ranges::count(newStates(), player->newState) > 0; };
    return static_cast<std::int32_t>(std::ranges::count_if(items(), isNew));
}

void CommunityNewMarkPrefabParts::AgeItems(Ageing ageing) {
    for (const FriendsInfoTF::Friend& player : items())
        player->newState = ageing(player->newState);
}

// Medals to borrow

std::int32_t FriendMedalsNewMarkPrefabParts::GetNewCount() {
    const auto holder = FindHolder<FriendsInfoTF>();
    if (!holder) return 0;
    const auto counts = [this, now = ServerNow()](const FriendsInfoTF::Friend& lender) {
        return lender->ntTime <= now && IsNew(lender->isCoolTimeNewMark);
    };
    for (const FriendType type : {FriendType::SystemFriend, FriendType::MyFriend})
        if (std::ranges::any_of(holder->GetTypedFriendsList(type), counts)) return 1;
    return 0;
}

void FriendMedalsNewMarkPrefabParts::SetAll(NewState state) {
    if (const auto holder = FindHolder<FriendsInfoTF>()) holder->SetAllFriendCoolTimeNewMark(state);
    Refresh();
    NewMarkEventManager::Dispatch();
}

void FriendMedalsNewMarkPrefabParts::SetOldIfOldButShowNew() {
    if (const auto holder = FindHolder<FriendsInfoTF>()) holder->ClearAllFriendNewMark();
}

void FriendMedalsNewMarkPrefabParts::OnDestroy() {
    SetOldIfOldButShowNew();
    Base::OnDestroy();
}

// Asking for requests

void CheckFriendRequestReceive::SendPacket() {
    const float now = TimeUtility::GetEngineTime();
    const auto holder = FindHolder<FriendsInfoTF>();
    if (now <= m_nextRefreshTime || !holder || !holder->GetTypedFriendsList(FriendType::ReceiveCall).empty()) return;
    AddFriendReceiveListRequest request;
    request.hideIndicator = request.doNotRetry = true;
    SessionManager::Instance().RequestHttpPost(request);
    m_nextRefreshTime = now + refreshCycle;
}

void CheckFriendRequestReceive::OnRecvPacket() {
    NewMarkEventManager::Dispatch();
}

} // namespace game
