/// What one player sees of another, and who is whose friend.
#pragma once

#include "sample/servers/game/Call.h"

namespace standin {

/// One player's side of the friendships.
struct Friendships {
    ENGINE_RECORD(Friendships)
    /// What the player has to wait for with one friend.
    struct Waits {
        ENGINE_RECORD(Waits)
        UserNo user = 0;
        std::int64_t nextPoints = 0;
        std::int64_t nextLoan = 0;
    };

    std::vector<UserNo> friends;
    std::vector<UserNo> askedBy;
    std::vector<Waits> waits; ///< They outlast the friendship, so that renewing it gains nothing.
    std::int64_t day = 0;     ///< The midnight until which `deletions` counts.
    std::int32_t deletions = 0;

    Waits& WaitsFor(UserNo user);
};

/// The caller's, as far as their accounts still exist.
std::vector<UserNo> FriendsOf(Call& call);
/// Made from a row of THPvpDummy. Nobody logs in as such a player: the server acts for it.
bool IsTablePlayer(Call& call, UserNo user);

game::UserProfile ProfileOf(Call& call, UserNo user);
/// With the medal that the player lends, and how long the caller must wait to borrow it or to send points.
game::FriendInfo DescribePlayer(Call& call, UserNo user);

} // namespace standin
