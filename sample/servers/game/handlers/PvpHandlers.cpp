// The standing of players in PvP.

#include "net/packets/AccountPackets.h"
#include "net/packets/ResponseBundles.h"
#include "sample/servers/game/Handlers.h"

namespace standin {

using namespace game;

namespace {

/// Players with the same points share a place.
PVPUserRank RankOf(Call& call, UserNo user) {
    PVPUserRank rank;
    rank.userNo = user;
    rank.point = call.Of<Account>(user).pvpPoint;
    // TODO: weeks and tiers, once fights earn points.
    rank.seasonID = rank.tier = rank.rank = 1;
    for (const UserNo other : call.Users()) {
        ++rank.totalUser;
        if (call.Before<Account>(other).pvpPoint > rank.point) ++rank.rank;
    }
    return rank;
}

void TellRank(Call& call, const LoginRequest&, MyRankInfoResponse& reply) {
    reply.nsMyRankInfo = std::make_shared<PVPUserRank>(RankOf(call, call.userNo()));
}

} // namespace

void AddPvpHandlers(Handlers& handlers) {
    handlers.Add(TellRank);
}

} // namespace standin
