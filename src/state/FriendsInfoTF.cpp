#include "state/FriendsInfoTF.h"

#include "battle/flow/BattleRuleTF.h"
#include "core/util/GameConfig.h"
#include "net/http/ForShow.h"
#include "net/http/SessionManager.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "records/RecordLists.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/QZItem.h"
#include "state/inventory/QZMedal.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/CharacterRows.h"
#include "tables/rows/StageRows.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

// clang-format off
ENUM_TABLE(FriendType, MEMBER(None), MEMBER(MyFriend), MEMBER(ReceiveCall), MEMBER(Recommend), MEMBER(Search),
           MEMBER(SystemFriend))
CLASS_TABLE(FriendsInfoTF,
    METHOD(OnRecvFriendList), PROTOCOL_METHOD("FriendList", First),
    METHOD(OnRecvAddFriendReceiveList), PROTOCOL_METHOD("FriendRequestList", First),
    METHOD(OnRecvRecommendFriendList), PROTOCOL_METHOD("RecommendFriendList", First),
    METHOD(OnRecvSearchUser), PROTOCOL_METHOD("SearchUser", First),
    METHOD(OnRecvAddFriend), PROTOCOL_METHOD("FriendRequest", First),
    METHOD(OnRecvAcceptFriend), PROTOCOL_METHOD("AcceptFriend", First),
    METHOD(OnRecvDeleteFriend), PROTOCOL_METHOD("DeleteFriend", First),
    METHOD(OnRecvFriendshipPoint), PROTOCOL_METHOD("SendFriendshipPoint", First),
    METHOD(OnRecvFriends), PROTOCOL_METHOD("PossibleStage", First),
    METHOD(OnRecvFriendsForNewMedal), PROTOCOL_METHOD("PossibleStageForNewMedal", First),
    METHOD(OnRecvStartStage), FOR_SHOW, PROTOCOL_METHOD("StartStage", First),
        PROTOCOL_METHOD("MurrowTrainStart", First),
    METHOD(OnRecvFinishStage), FOR_SHOW, PROTOCOL_METHOD("FinishStage", First),
        PROTOCOL_METHOD("MurrowTrainFinish", First),
    METHOD(OnRecvFinishStageForNewMedal), PROTOCOL_METHOD("FinishStageForNewMedal", First))
// clang-format on

namespace {

/// Null for a user who isn't in the list.
FriendsInfoTF::Friend FindFriend(const FriendsInfoTF::Friends& list, std::int64_t usn) {
    return FindRecord(list, usn, &FriendInfo::userNo);
}

} // namespace

void FriendsInfoTF::OnDestroy() {
    ClearAll();
    ListeningComponent::OnDestroy();
}

void FriendsInfoTF::ClearAll() {
    while (!m_friends.empty())
        RemoveFriendInfo(m_friends.back().first);
    m_coolTimeNewMarks.clear();
    m_friendMedals.clear();
    m_friendItems.clear();
    UpdateLastUpdatedTime();
}

// Looking up

std::int32_t FriendsInfoTF::MaxFriendsCount() {
    return SundriesFunc::GetGameConfigInt("COMMU_FRND_MAX");
}

FriendsInfoTF::Friends& FriendsInfoTF::GetTypedFriendsList(FriendType type) {
    return m_typedFriends[type];
}

std::vector<std::int64_t> FriendsInfoTF::GetAllFriendsUsn(FriendType friendType) {
    std::vector<std::int64_t> numbers;
    for (const Friend& entry : GetTypedFriendsList(friendType))
        numbers.push_back(entry->userNo);
    return numbers;
}

FriendsInfoTF::Friend FriendsInfoTF::SearchFriendInfo(std::int64_t usn, FriendType type) {
    if (type != FriendType::MyFriend) return FindFriend(GetTypedFriendsList(type), usn);
    const auto found = m_friends.find(usn);
    return found == m_friends.end() ? nullptr : found->second;
}

FriendsInfoTF::Friend FriendsInfoTF::SearchFriendInfoAll(std::int64_t usn) {
    const Friend known = SearchFriendInfo(usn, FriendType::MyFriend);
    return known ? known : SearchFriendInfo(usn, FriendType::SystemFriend);
}

FriendsInfoTF::Friends FriendsInfoTF::GetRentalMedals() {
    const THStageList* stage = StageTF::CurrentStage();
    if (!stage) return {};
    const THRavokMedal* rental = GTableMng::Instance().FindItem<THRavokMedal>(
        [stage](const THRavokMedal& row) { return row.useContentsValue == stage->key; });
    if (!rental && !StageTF::IsStandAlone(stage->stageType)) return {};
    // Without a row the lender has the number of the stage's deck.
    const std::int64_t number = rental ? rental->systemFriend : DeckTF::GetCurrentDeckType();
    const Friend lender = SearchFriendInfo(number, FriendType::SystemFriend);
    return lender ? Friends{lender} : Friends();
}

engine::Ref<QZMedal> FriendsInfoTF::SearchMedal(const unique::id& uniqueID) const {
    for (const engine::Ref<QZMedal>& medal : m_friendMedals)
        if (medal && medal->uniqueID() == uniqueID) return medal;
    return nullptr;
}

engine::Ref<QZMedal> FriendsInfoTF::SearchMedalByUsn(std::int64_t usn) const {
    for (const engine::Ref<QZMedal>& medal : m_friendMedals)
        if (medal && medal->uniqueID().usn == usn) return medal;
    return nullptr;
}

// The call-up marks

NewState FriendsInfoTF::GetDisplayCoolTimeNewMark(std::int64_t usn) const {
    const auto found = m_coolTimeNewMarks.find(usn);
    return found == m_coolTimeNewMarks.end() ? NewState::Old : found->second;
}

void FriendsInfoTF::SetDisplayCoolTimeNewMark(FriendInfo& friendInfo, NewState state) {
    if (state != NewState::New && friendInfo.ntTime > ServerNow()) return;
    const auto known = m_coolTimeNewMarks.find(friendInfo.userNo);
    if (state == NewState::OldButShowNew && known != m_coolTimeNewMarks.end() && known->second != NewState::New)
        state = NewState::Old;
    m_coolTimeNewMarks[friendInfo.userNo] = friendInfo.isCoolTimeNewMark = state;
    UpdateLastUpdatedTime();
}

void FriendsInfoTF::SetOldIfOldButShowNew(FriendInfo& friendInfo) {
    if (GetDisplayCoolTimeNewMark(friendInfo.userNo) != NewState::OldButShowNew) return;
    SetDisplayCoolTimeNewMark(friendInfo, NewState::Old);
    UpdateLastUpdatedTime();
}

void FriendsInfoTF::SetAllFriendCoolTimeNewMark(NewState state) {
    for (const FriendType type : {FriendType::MyFriend, FriendType::SystemFriend})
        for (const Friend& entry : GetTypedFriendsList(type))
            SetDisplayCoolTimeNewMark(*entry, state);
    UpdateLastUpdatedTime();
}

void FriendsInfoTF::ClearAllFriendNewMark() {
    for (const FriendType type : {FriendType::MyFriend, FriendType::SystemFriend})
        for (const Friend& entry : GetTypedFriendsList(type))
            SetOldIfOldButShowNew(*entry);
    UpdateLastUpdatedTime();
}

// Keeping the lists

void FriendsInfoTF::SetFriendInfo(const Friend& data, FriendType type) {
    if (type == FriendType::MyFriend) RemoveFromList(FriendType::ReceiveCall, data->userNo);
    if (type == FriendType::MyFriend || type == FriendType::SystemFriend) {
        if (const Friend before = SearchFriendInfo(data->userNo, type)) DropWhatIsNoLongerLent(*before, *data);
        if (m_friends.contains(data->userNo))
            data->isCoolTimeNewMark = GetDisplayCoolTimeNewMark(data->userNo);
        else
            SetDisplayCoolTimeNewMark(*data, NewState::New);
        m_friends[data->userNo] = data;
        MakeOrUpdateObjects(*data, type);
    }
    Friends& list = GetTypedFriendsList(type);
    const auto place = std::ranges::find(list, data->userNo, &FriendInfo::userNo);
    if (place == list.end())
        list.push_back(data);
    else
        *place = data;
}

void FriendsInfoTF::AddorUpdateFriendsInfo(const RecordList<FriendInfo>& friendInfos, FriendType type) {
    for (const std::int64_t usn : GetAllFriendsUsn(type))
        if (!FindFriend(friendInfos, usn) &&
            (type != FriendType::SystemFriend || !FindFriend(m_savedRentalMedals, usn)))
            RemoveFriendInfo(usn);
    for (const Friend& entry : friendInfos)
        SetFriendInfo(entry, type);
    UpdateLastUpdatedTime();
}

void FriendsInfoTF::SetRentalMedalInfo(const RecordList<FriendInfo>& friendInfos, FriendType type,
                                       const Friend& rentalInfo) {
    if (!rentalInfo) return AddorUpdateFriendsInfo(friendInfos, type);
    const Friend before = SearchFriendInfo(rentalInfo->userNo, FriendType::SystemFriend);
    const bool lendsTheSame =
        before && before->medal && rentalInfo->medal && before->medal->fennikID == rentalInfo->medal->fennikID;
    const NewState mark = lendsTheSame ? before->isCoolTimeNewMark : NewState::New;
    if (before) RemoveFriendInfo(before->userNo);
    AddorUpdateFriendsInfo(friendInfos, type);
    SetFriendInfo(rentalInfo, FriendType::SystemFriend);
    SetDisplayCoolTimeNewMark(*rentalInfo, mark);
}

void FriendsInfoTF::RemoveFriendInfo(std::int64_t usn) {
    if (const Friend known = SearchFriendInfo(usn, FriendType::MyFriend)) {
        RemoveMedal(*known);
        m_friends.erase(usn);
        ++m_changeCount; // lists of lent medals must let go of the friend's
    }
    m_coolTimeNewMarks.erase(usn);
    // From every list: a friend who was also found by a search must not stay a friend.
    for (const auto& [type, list] : m_typedFriends)
        RemoveFromList(type, usn);
}

void FriendsInfoTF::RemoveFromList(FriendType type, std::int64_t usn) {
    std::erase_if(GetTypedFriendsList(type), [usn](const Friend& entry) { return entry->userNo == usn; });
}

// What friends lend

void FriendsInfoTF::DropWhatIsNoLongerLent(const FriendInfo& before, const FriendInfo& now) {
    if (before.medal && (!now.medal || now.medal->medalNo != before.medal->medalNo)) RemoveMedal(before);
    for (const std::shared_ptr<ItemInfo>& info : before.items) {
        if (std::ranges::find(now.items, info->isn, &ItemInfo::isn) != now.items.end()) continue;
        const engine::Ref<QZItem> item = QZItem::Search({before.userNo, info->isn});
        std::erase(m_friendItems, item);
        QZItem::Remove(item);
    }
}

void FriendsInfoTF::RemoveMedal(const FriendInfo& lender) {
    if (!lender.medal) return;
    const engine::Ref<QZMedal> medal = QZMedal::Search({lender.userNo, lender.medal->medalNo});
    std::erase(m_friendMedals, medal);
    QZMedal::Remove(medal);
}

void FriendsInfoTF::MakeOrUpdateObjects(const FriendInfo& lender, FriendType type) {
    // A visit to the friend's lobby may have made the object before the list did.
    const auto keep = [&]<class T>(const engine::Ref<T>& object, std::vector<engine::Ref<T>>& list) {
        if (!object) return;
        object->Owner().SetParent(&Owner());
        if (type == FriendType::MyFriend && std::ranges::find(list, object) == list.end()) list.push_back(object);
    };
    if (const auto& info = lender.medal) {
        const engine::Ref<QZMedal> known = QZMedal::Search({lender.userNo, info->medalNo});
        if (known) known->Initialize(lender.userNo, *info, false, QZMedal::RemainHp::Full);
        keep(known ? known : QZMedal::Create(lender.userNo, *info, false), m_friendMedals);
    }
    for (const std::shared_ptr<ItemInfo>& info : lender.items) {
        if (!info->IsWearable()) continue;
        const engine::Ref<QZItem> known = QZItem::Search({lender.userNo, info->isn});
        if (known) known->Initialize(lender.userNo, *info, false);
        keep(known ? known : QZItem::Create(lender.userNo, *info, false), m_friendItems);
    }
}

// Requests

void FriendsInfoTF::ReqeustFriendList(std::function<void(bool succeeded)> callback, bool hideIndicator) {
    FriendListRequest request;
    request.hideIndicator = hideIndicator;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void FriendsInfoTF::RequestDeleteFriend(std::int64_t usn) {
    if (m_remainDeleteFriendCount < 1) return MessageBox::ShowError(DeleteFriendRequest::NAME, "", "E0060013");
    DeleteFriendRequest request;
    request.targetUserNo = usn;
    SessionManager::Instance().RequestHttpPost(request);
}

// Replies

void FriendsInfoTF::OnRecvFriendList(const FriendListResponse& response) {
    // A friend's medal may be fighting.
    const engine::Ref<BattleRuleTF> battle = FindHolder<BattleRuleTF>();
    if (response.IsFail() || (battle && battle->doUpdate)) return;
    m_savedRentalMedals = GetRentalMedals();
    AddorUpdateFriendsInfo(response.friends, FriendType::MyFriend);
    AddorUpdateFriendsInfo(response.systemFriends, FriendType::SystemFriend);
    m_remainDeleteFriendCount = response.remainDeleteCount;
    m_savedRentalMedals.clear();
}

void FriendsInfoTF::OnRecvAddFriendReceiveList(const AddFriendReceiveListResponse& response) {
    if (response.IsFail()) return;
    GetTypedFriendsList(FriendType::ReceiveCall).clear();
    for (const Friend& entry : response.reqFriendList) {
        entry->newState = NewState::New;
        SetFriendInfo(entry, FriendType::ReceiveCall);
    }
}

void FriendsInfoTF::OnRecvRecommendFriendList(const RecommendFriendListResponse& response) {
    if (response.IsFail()) return;
    for (const Friend& entry : response.recommendUserList)
        SetFriendInfo(entry, FriendType::Recommend);
}

void FriendsInfoTF::OnRecvSearchUser(const SearchUserResponse& response) {
    if (response.IsFail()) return;
    GetTypedFriendsList(FriendType::Search).clear();
    for (const Friend& entry : response.searchUserInfo)
        SetFriendInfo(entry, FriendType::Search);
}

void FriendsInfoTF::OnRecvAddFriend(const AddFriendRequestResponse& response) {
    if (response.IsFail()) return;
    RemoveFromList(FriendType::Recommend, response.friendNo);
    RemoveFromList(FriendType::Search, response.friendNo);
}

void FriendsInfoTF::OnRecvAcceptFriend(const AcceptFriendResponse& response) {
    if (response.IsFail()) return;
    if (const Friend& added = response.addFriend) {
        added->newState = NewState::New;
        SetFriendInfo(added, FriendType::MyFriend);
    } else if (SearchFriendInfo(response.deny, FriendType::MyFriend)) {
        RemoveFromList(FriendType::ReceiveCall, response.deny); // both had asked, and the other one has accepted
    } else if (response.deny > 0) {
        RemoveFriendInfo(response.deny);
    }
}

void FriendsInfoTF::OnRecvDeleteFriend(const DeleteFriendResponse& response) {
    if (response.IsFail()) return;
    m_remainDeleteFriendCount = response.remainDeleteCount;
    RemoveFriendInfo(response.deleteFriendNo);
}

void FriendsInfoTF::OnRecvFriendshipPoint(const SendFriendShipPointResponse& response) {
    if (response.IsFail()) return;
    for (const auto& sent : response.sendList)
        if (const Friend known = SearchFriendInfo(sent->userNo, FriendType::MyFriend)) known->ngTime = sent->ngTime;
}

void FriendsInfoTF::OnRecvFriends(const FriendsResponseBundle& response) {
    if (response.IsFail()) return;
    AddorUpdateFriendsInfo(response.friends, FriendType::MyFriend);
    AddorUpdateFriendsInfo(response.systemFriends, FriendType::SystemFriend);
}

void FriendsInfoTF::OnRecvFriendsForNewMedal(const PossibleStageForNewMedalResponse& response) {
    if (response.IsFail()) return;
    AddorUpdateFriendsInfo(response.friends, FriendType::MyFriend);
    SetRentalMedalInfo(response.systemFriends, FriendType::SystemFriend, response.sampleSystemFriend);
}

void FriendsInfoTF::OnRecvStartStage(const FriendCallUpInfoResponseBundle& response) {
    const Friend called = response.friendCallUp ? SearchFriendInfoAll(response.friendCallUp->userNo) : nullptr;
    if (!called) return;
    called->ntTime = response.friendCallUp->ntTime;
    SetDisplayCoolTimeNewMark(*called, NewState::New);
}

void FriendsInfoTF::OnRecvFinishStage(const SystemFriendUpdateResponseBundle& response) {
    if (response.IsSuccess() && response.systemFriend) SetFriendInfo(response.systemFriend, FriendType::SystemFriend);
}

void FriendsInfoTF::OnRecvFinishStageForNewMedal(const FinishStageForNewMedalResponse& response) {
    if (response.IsSuccess() && response.systemFriends.IsPresent())
        AddorUpdateFriendsInfo(response.systemFriends, FriendType::SystemFriend);
}

} // namespace game
