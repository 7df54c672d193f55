// The caller's scores on the leaderboards of the phone's game service, after each deed that may have raised one.

#include "net/packets/PvpPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/ShopPackets.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Stages.h"

namespace standin {

using namespace game;

namespace {

/// In the order of the table of leaderboards. The command's own handler has run before.
template <class Request>
void TellScores(Call& call, const Request&, LeaderBoardResponse& reply) {
    const Account& account = call.account();
    reply.stats = {static_cast<std::int32_t>(account.collectedMedals.size()), CountClearedStages(call),
                   account.pvpPoint};
}

} // namespace

void AddStatisticsHandlers(Handlers& handlers) {
    handlers.Add(TellScores<FinishStageRequest>);
    handlers.Add(TellScores<BuyGoodsRequest>);
    handlers.Add(TellScores<NonSyncPVPFinishRequest>);
    handlers.Add(TellScores<SyncPVPFinishRequest>);
}

} // namespace standin
