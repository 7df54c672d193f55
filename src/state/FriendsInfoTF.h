/// The player's friends.
#pragma once

#include "core/ComponentEx.h"
#include "core/ITFBase.h"
#include "records/server/UserRecords.h"

#include <unordered_map>

namespace game {

enum class FriendType : std::int32_t {
    None = 0,
    MyFriend = 1,
    ReceiveCall = 2,
    Recommend = 3,
    Search = 4,
    SystemFriend = 5
};

// TODO: the holder itself; nothing fills these lists yet.
class FriendsInfoTF : public ComponentEx, public ITFBase {
    ENGINE_CLASS(FriendsInfoTF, ComponentEx)

public:
    std::vector<std::shared_ptr<FriendInfo>>& GetTypedFriendsList(FriendType type) { return m_lists[type]; }
    /// Among friends and system friends; null for anyone else.
    std::shared_ptr<FriendInfo> SearchFriendInfoAll(std::int64_t usn);
    std::int64_t lastUpdatedTime() const { return m_lastUpdatedTime; }
    void UpdateLastUpdatedTime() { m_lastUpdatedTime = ServerNow(); }

private:
    std::unordered_map<FriendType, std::vector<std::shared_ptr<FriendInfo>>> m_lists;
    std::int64_t m_lastUpdatedTime = 0;
};

} // namespace game
