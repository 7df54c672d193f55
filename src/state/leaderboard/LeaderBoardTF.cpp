/*
 * Goes through the statistics of a reply by their position, keeps the last score for each, and
 * reports a score to the platform only when it differs from the kept one. The position picks the
 * board's row in the table, and that row gives the platform's id.
 */
#include "state/leaderboard/LeaderBoardTF.h"

#include "net/http/ForShow.h"
#include "net/packets/ResponseBundles.h"
#include "sdk/channels/PluginsGameCenter.h"
#include "sdk/game/Plugins.h"
#include "tables/GTableMng.h"
#include "tables/rows/PvpRows.h"

namespace game {

// clang-format off
CLASS_TABLE(LeaderBoardTF,
    METHOD(OnReceiveLeaderboard), FOR_SHOW,
        PROTOCOL_METHOD("FusionFennik", First), PROTOCOL_METHOD("CompleteQuest", First),
        PROTOCOL_METHOD("GetQuestReward", First), PROTOCOL_METHOD("CompleteLegendPage", First),
        PROTOCOL_METHOD("ExchangeWantedItem", First), PROTOCOL_METHOD("AcquireMailItem", First),
        PROTOCOL_METHOD("BuyGoods", First), PROTOCOL_METHOD("FinishStage", First),
        PROTOCOL_METHOD("NonSyncPVPFinish", First), PROTOCOL_METHOD("SyncPVPFinish", First),
        PROTOCOL_METHOD("FriendLobbyLikeIt", First), PROTOCOL_METHOD("UnlockUserCharParts", First),
        PROTOCOL_METHOD("GetSeasonPassReward", First), PROTOCOL_METHOD("MurrowTrainFinish", First))
// clang-format on

void LeaderBoardTF::OnReceiveLeaderboard(const LeaderBoardResponse& response) {
    if (response.IsFail()) return;
    // Grows but never shrinks, so a shorter reply leaves the later scores as they were. New places
    // start at 0, so a first score of 0 isn't reported.
    m_scores.resize(std::max(m_scores.size(), response.stats.size()));
    for (std::size_t index = 0; index < response.stats.size(); ++index) {
        const std::int32_t score = response.stats[index];
        if (std::exchange(m_scores[index], score) == score) continue;
        // Rows count from 1: index 0 is board 1. The score is stored even if no row is found.
        if (const auto* board = GTableMng::Instance().Key2Item<THLeaderboard>(static_cast<std::int32_t>(index + 1)))
            Plugins::gameCenter().ReportScore(board->boardID, score);
    }
}

} // namespace game
