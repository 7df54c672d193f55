#include "state/FriendsInfoTF.h"

namespace game {

CLASS_TABLE(FriendsInfoTF)

std::shared_ptr<FriendInfo> FriendsInfoTF::SearchFriendInfoAll(std::int64_t usn) {
    for (const FriendType type : {FriendType::MyFriend, FriendType::SystemFriend})
        for (const auto& info : m_lists[type])
            if (info->userNo == usn) return info;
    return nullptr;
}

} // namespace game
