// Who is whose friend.
#include "net/packets/FriendPackets.h"
#include "net/packets/StagePackets.h"
#include "sample/servers/game/Handlers.h"

namespace standin {

using namespace game;

namespace {

struct Friendships {
    ENGINE_RECORD(Friendships)
    std::vector<UserNo> friends;
};
CLASS_TABLE(Friendships, FIELD(friends))

constexpr std::int32_t DeletionsEachDay = 5;

FriendInfo DescribeFriend(Account& account) {
    FriendInfo info;
    info.userNo = account.info.userNo;
    info.nick = account.info.nick;
    info.level = account.info.level;
    info.lastLoginTime = account.info.lastLoginTime;
    info.avatarInfo = account.info.avatarInfo;
    info.frameID = account.info.frameID;
    info.introMessage = account.info.introMessage;
    info.userTag = account.userTag;
    const MedalInfo* lent = account.FindMedal(account.info.titleMedalNo);
    if (lent) info.medal = std::make_shared<MedalInfo>(*lent);
    if (const ItemInfo* worn = lent ? account.FindItem(lent->eSlot) : nullptr) info.items = Shared(std::vector{*worn});
    return info;
}

RecordList<FriendInfo> DescribeFriends(Call& call) {
    const std::set<UserNo> users = call.Users();
    std::vector<FriendInfo> friends;
    for (const UserNo user : call.Own<Friendships>().friends)
        if (users.contains(user)) friends.push_back(DescribeFriend(call.Of<Account>(user)));
    return Shared(friends);
}

void FriendList(Call& call, const FriendListRequest&, FriendListResponse& reply) {
    reply.friends = DescribeFriends(call);
    reply.remainDeleteCount = DeletionsEachDay;
}

void TellLentMedals(Call& call, const PossibleStageRequest&, PossibleStageResponse& reply) {
    reply.friends = DescribeFriends(call);
}

} // namespace

void AddFriendHandlers(Handlers& handlers) {
    handlers.Add(FriendList);
    handlers.Add(TellLentMedals);
}

} // namespace standin
