// Visits to other players' lobbies, and the likes that are left there.
#include "net/packets/AccountPackets.h"
#include "net/packets/FriendPackets.h"
#include "sample/servers/game/Calendar.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Arena.h"
#include "tables/rows/PartsAndConfigRows.h"

namespace standin {

using namespace game;

namespace {

// Holds both directions: `received` is raised by other players' requests and never reset here,
// while `day` and `given` belong to the player's own likes and start afresh each day.
struct LobbyLikes {
    ENGINE_RECORD(LobbyLikes)
    std::int64_t received = 0;
    std::int64_t day = 0; ///< The midnight until which `given` counts.
    std::vector<UserNo> given;
};
CLASS_TABLE(LobbyLikes, FIELD(received), FIELD(day), FIELD(given))

LobbyLikes& LikesOfToday(Call& call) {
    LobbyLikes& likes = call.Own<LobbyLikes>();
    const std::int64_t today = Calendar::At(call.now).midnight;
    // The exchange stores the new midnight and hands back the old one, so the list is emptied
    // once, at the first call of a day. Whoever reads `given` has to come through here, or
    // yesterday's likes would still count.
    if (std::exchange(likes.day, today) != today) likes.given.clear();
    return likes;
}

bool HasLiked(const LobbyLikes& likes, UserNo host) {
    return std::ranges::find(likes.given, host) != likes.given.end();
}

Account& Host(Call& call, UserNo user) {
    // Nobody visits or likes their own lobby. The user is looked up before the account is fetched.
    Require(user != call.userNo() && call.Users().contains(user));
    return call.Of<Account>(user);
}

void FriendLobby(Call& call, const FriendLobbyRequest& request, FriendLobbyResponse& reply) {
    const Account& host = Host(call, request.targetUserNo);
    FriendLobbyResponse::AccountInfo& owner =
        *(reply.accountInfo = std::make_shared<FriendLobbyResponse::AccountInfo>());
    owner.userNo = host.info.userNo;
    owner.nick = host.info.nick;
    owner.level = owner.userLevel = host.info.level;
    owner.introMessage = host.info.introMessage;
    owner.avatarInfo = host.info.avatarInfo;
    owner.frameID = host.info.frameID;
    owner.titleMedalNo = host.info.titleMedalNo;
    owner.lobbyData = host.info.lobbyData;

    // A copy, since the erasure below would otherwise take the other decks from the host's
    // account.
    std::vector<DeckInfo> decks = host.decks;
    std::erase_if(decks, [](const DeckInfo& deck) {
        return deck.deckID != static_cast<std::int32_t>(TableEnum::StageDeck::Lobby);
    });
    reply.userDeckInfo = Shared(decks);
    reply.medals = Shared(host.medals);
    reply.items = Shared(host.items);
    reply.point = host.pvpPoint;
    reply.tier = RankOf(call, request.targetUserNo).tier;

    // The caller's record: the count, the time and possibleLikeIt concern the caller's day. Only
    // fromLikeIt is read from the host's record.
    const LobbyLikes& likes = LikesOfToday(call);
    reply.likeItCount = static_cast<std::int32_t>(likes.given.size());
    reply.initLikeItTime = likes.day;
    reply.possibleLikeIt = !HasLiked(likes, request.targetUserNo);
    reply.fromLikeIt = call.Of<LobbyLikes>(request.targetUserNo).received;
}

void FriendLobbyLikeIt(Call& call, const FriendLobbyLikeItRequest& request, FriendLobbyLikeItResponse& reply) {
    // Called only for its checks; the account isn't needed here.
    Host(call, request.targetUserNo);
    LobbyLikes& likes = LikesOfToday(call);
    Require(!HasLiked(likes, request.targetUserNo), "W0060022");
    // With a limit of 5, the fifth like passes at a size of 4, and the sixth is refused until the
    // next midnight.
    Require(std::ssize(likes.given) < call.RowOf<THGameConfig>("LOBBY_LIKE_USER").valueInt, "W0060021");
    likes.given.push_back(request.targetUserNo);
    reply.targetUserNo = request.targetUserNo;
    reply.likeItCount = static_cast<std::int32_t>(likes.given.size());
    // Raised before it is told, so the host's total includes this like.
    reply.fromLikeItCount = ++call.Of<LobbyLikes>(request.targetUserNo).received;
}

void TellLikes(Call& call, const LoginRequest&, LoginResponse& reply) {
    // The total doesn't depend on the day, so there is no need for LikesOfToday.
    reply.userLikeItInfo = std::make_shared<UserLikeItInfo>(call.Own<LobbyLikes>().received);
}

} // namespace

void AddVisitHandlers(Handlers& handlers) {
    handlers.Add(TellLikes);
    handlers.Add(FriendLobby);
    handlers.Add(FriendLobbyLikeIt);
}

} // namespace standin
