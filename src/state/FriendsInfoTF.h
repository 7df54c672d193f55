/// The player's friends, requests and searches as the server last told of them, and the medals that friends lend.
///
/// A friend's call-up mark is the one that tells the player that the friend can be called into a stage again.
#pragma once

#include "core/ITFBase.h"
#include "engine/base/OrderedMap.h"
#include "net/http/ListeningComponent.h"
#include "records/UniqueId.h"
#include "records/server/UserRecords.h"

#include <functional>

namespace game {

class QZItem;
class QZMedal;
struct AcceptFriendResponse;
struct AddFriendReceiveListResponse;
struct AddFriendRequestResponse;
struct DeleteFriendResponse;
struct FinishStageForNewMedalResponse;
struct FriendCallUpInfoResponseBundle;
struct FriendListResponse;
struct FriendsResponseBundle;
struct PossibleStageForNewMedalResponse;
struct RecommendFriendListResponse;
struct SearchUserResponse;
struct SendFriendShipPointResponse;
struct SystemFriendUpdateResponseBundle;

enum class FriendType : std::int32_t {
    None = 0,
    MyFriend = 1,
    ReceiveCall = 2, ///< has asked to be a friend
    Recommend = 3,
    Search = 4,
    SystemFriend = 5, ///< the server's own, who lends a medal to everybody
};
ENGINE_ENUM(FriendType)

class FriendsInfoTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(FriendsInfoTF, ListeningComponent)

public:
    using Friend = std::shared_ptr<FriendInfo>;
    using Friends = std::vector<Friend>;

    static std::int32_t MaxFriendsCount();

    /// One entry for each user. It stays where it is for as long as the holder does.
    Friends& GetTypedFriendsList(FriendType type);
    std::vector<std::int64_t> GetAllFriendsUsn(FriendType friendType);
    /// Friends and system friends.
    const engine::OrderedMap<std::int64_t, Friend>& dicFriends() const { return m_friends; }
    /// Null for a user who isn't there. MyFriend finds system friends too.
    Friend SearchFriendInfo(std::int64_t usn, FriendType type);
    Friend SearchFriendInfoAll(std::int64_t usn);
    /// The system friend who lends the chosen stage's medal; mostly none.
    Friends GetRentalMedals();

    // What friends lend, as live objects. Those of system friends live too, but aren't listed.

    const std::vector<engine::Ref<QZMedal>>& listFriendMedal() const { return m_friendMedals; }
    const std::vector<engine::Ref<QZItem>>& listFriendItem() const { return m_friendItems; }
    engine::Ref<QZMedal> SearchMedal(const unique::id& uniqueID) const;
    engine::Ref<QZMedal> SearchMedalByUsn(std::int64_t usn) const;

    // The call-up marks

    NewState GetDisplayCoolTimeNewMark(std::int64_t usn) const;
    /// While the friend can't be called, only New is taken. OldButShowNew follows New, and is Old after anything else.
    void SetDisplayCoolTimeNewMark(FriendInfo& friendInfo, NewState state);
    void SetOldIfOldButShowNew(FriendInfo& friendInfo);
    void SetAllFriendCoolTimeNewMark(NewState state);
    void ClearAllFriendNewMark();

    /// The server's time of the last change.
    std::int64_t lastUpdatedTime() const { return m_lastUpdatedTime; }
    /// Counts the changes, also those within one tick of that clock.
    std::uint32_t changeCount() const { return m_changeCount; }
    void UpdateLastUpdatedTime() {
        m_lastUpdatedTime = ServerNow();
        ++m_changeCount;
    }
    std::int32_t remainDeleteFriendCount() const { return m_remainDeleteFriendCount; }

    void ReqeustFriendList(std::function<void(bool succeeded)> callback = nullptr, bool hideIndicator = false);
    /// Tells the player instead when no more friends may be deleted.
    void RequestDeleteFriend(std::int64_t usn);
    void ClearAll();

protected:
    void OnDestroy() override;

private:
    void SetFriendInfo(const Friend& data, FriendType type);
    void AddorUpdateFriendsInfo(const RecordList<FriendInfo>& friendInfos, FriendType type);
    void SetRentalMedalInfo(const RecordList<FriendInfo>& friendInfos, FriendType type, const Friend& rentalInfo);
    void RemoveFriendInfo(std::int64_t usn);
    void RemoveFromList(FriendType type, std::int64_t usn);

    void DropWhatIsNoLongerLent(const FriendInfo& before, const FriendInfo& now);
    void RemoveMedal(const FriendInfo& lender);
    void MakeOrUpdateObjects(const FriendInfo& lender, FriendType type);

    void OnRecvFriendList(const FriendListResponse& response);
    void OnRecvAddFriendReceiveList(const AddFriendReceiveListResponse& response);
    void OnRecvRecommendFriendList(const RecommendFriendListResponse& response);
    void OnRecvSearchUser(const SearchUserResponse& response);
    void OnRecvAddFriend(const AddFriendRequestResponse& response);
    void OnRecvAcceptFriend(const AcceptFriendResponse& response);
    void OnRecvDeleteFriend(const DeleteFriendResponse& response);
    void OnRecvFriendshipPoint(const SendFriendShipPointResponse& response);
    void OnRecvFriends(const FriendsResponseBundle& response);
    void OnRecvFriendsForNewMedal(const PossibleStageForNewMedalResponse& response);
    void OnRecvStartStage(const FriendCallUpInfoResponseBundle& response);
    void OnRecvFinishStage(const SystemFriendUpdateResponseBundle& response);
    void OnRecvFinishStageForNewMedal(const FinishStageForNewMedalResponse& response);

    engine::OrderedMap<std::int64_t, Friend> m_friends;
    std::map<FriendType, Friends> m_typedFriends;
    std::unordered_map<std::int64_t, NewState> m_coolTimeNewMarks;
    std::vector<engine::Ref<QZMedal>> m_friendMedals;
    std::vector<engine::Ref<QZItem>> m_friendItems;
    Friends m_savedRentalMedals; // stay while a list of friends is taken over, though it may not name them
    std::int32_t m_remainDeleteFriendCount = 0;
    std::int64_t m_lastUpdatedTime = 0;
    std::uint32_t m_changeCount = 0;
};

} // namespace game
