/// Friends as the server tells of them.
#pragma once

#include <cstdint>

namespace game {

struct FriendInfo {
    std::int64_t userNo = 0;
    std::int64_t lastLoginTime = 0; ///< In seconds of the server's clock.
};

} // namespace game
