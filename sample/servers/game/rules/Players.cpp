#include "sample/servers/game/rules/Players.h"

#include "core/time/DateTime.h"
#include "sample/servers/game/rules/Arena.h"
#include "tables/rows/PvpRows.h"

namespace standin {

using namespace game;

CLASS_TABLE(Friendships, FIELD(friends), FIELD(askedBy), FIELD(waits), FIELD(day), FIELD(deletions))
CLASS_TABLE_NAMED("Friendships.Waits", Friendships::Waits, FIELD(user), FIELD(nextPoints), FIELD(nextLoan))

Friendships::Waits& Friendships::WaitsFor(UserNo user) {
    const auto found = std::ranges::find(waits, user, &Waits::user);
    return found == waits.end() ? waits.emplace_back(Waits{.user = user}) : *found;
}

std::vector<UserNo> FriendsOf(Call& call) {
    std::vector<UserNo>& friends = call.Own<Friendships>().friends;
    std::erase_if(friends, [users = call.Users()](UserNo user) { return !users.contains(user); });
    return friends;
}

bool IsTablePlayer(Call& call, UserNo user) {
    return call.Of<Account>(user).playerID.empty();
}

UserProfile ProfileOf(Call& call, UserNo user) {
    const Account& account = call.Of<Account>(user);
    return {.userNo = user,
            .nick = account.info.nick,
            .avatarInfo = account.info.avatarInfo,
            .frameID = account.info.frameID,
            .level = account.info.level,
            .userTag = account.userTag,
            .introMessage = account.info.introMessage,
            .tier = RankOf(call, user).tier,
            .point = account.pvpPoint};
}

FriendInfo DescribePlayer(Call& call, UserNo user) {
    const UserProfile profile = ProfileOf(call, user);
    FriendInfo info;
    info.userNo = user;
    info.nick = profile.nick;
    info.level = profile.level;
    info.avatarInfo = profile.avatarInfo;
    info.frameID = profile.frameID;
    info.introMessage = profile.introMessage;
    info.userTag = profile.userTag;
    info.rankInfo = std::make_shared<PVPUserRank>();
    info.rankInfo->userNo = user;
    info.rankInfo->tier = profile.tier;
    info.rankInfo->point = profile.point;

    Account& account = call.Of<Account>(user);
    // Some of the table's players look in more often than others.
    info.lastLoginTime =
        IsTablePlayer(call, user) ? call.now - (user + 3) % 4 * DaySeconds : account.info.lastLoginTime;
    const MedalInfo* lent = account.FindMedal(account.info.titleMedalNo);
    if (lent) info.medal = std::make_shared<MedalInfo>(*lent);
    if (const ItemInfo* worn = lent ? account.FindItem(lent->eSlot) : nullptr) info.items = Shared(std::vector{*worn});

    const std::vector<Friendships::Waits>& waits = call.Own<Friendships>().waits;
    if (const auto wait = std::ranges::find(waits, user, &Friendships::Waits::user); wait != waits.end()) {
        info.ngTime = wait->nextPoints;
        info.ntTime = wait->nextLoan;
    }
    return info;
}

} // namespace standin
