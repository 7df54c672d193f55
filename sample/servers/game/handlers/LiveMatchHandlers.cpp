// The lobby of live matches, and what wins in them earn. The matches themselves run on the relay.

#include "net/packets/PvpPackets.h"
#include "records/server/ListForms.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Arena.h"
#include "sample/servers/game/rules/LiveMatches.h"
#include "sample/servers/game/rules/Players.h"
#include "sample/servers/game/rules/Stages.h"
#include "tables/rows/PvpRows.h"

namespace standin {

using namespace game;

namespace {

constexpr std::int32_t LiveRewards = 1; // THPvpReward's pvpType

/// After the last step, wins earn nothing for a while.
struct LiveWins {
    ENGINE_RECORD(LiveWins)
    std::int32_t count = 0;
    std::int64_t nextRewardTime = 0;
};
CLASS_TABLE(LiveWins, FIELD(count), FIELD(nextRewardTime))

std::vector<PVPWinReward> Steps(const Call& call) {
    std::vector<PVPWinReward> steps;
    for (const THPvpReward* row : call.tables.All<THPvpReward>())
        if (row->pvpType == LiveRewards)
            steps.push_back({row->itemValue, static_cast<std::int32_t>(row->itemType), row->itemQty, row->rewardCount});
    return steps;
}

void TellWins(Call& call, auto& reply) {
    reply.syncPVPRewardCount = call.Own<LiveWins>().count;
    reply.nextSyncPVPRewardTime = call.Own<LiveWins>().nextRewardTime;
}

void CountWin(Call& call) {
    LiveWins& wins = call.Own<LiveWins>();
    if (wins.nextRewardTime >= call.now) return;
    ++wins.count;
    const std::vector<PVPWinReward> steps = Steps(call);
    for (const PVPWinReward& step : steps)
        if (step.Step() == wins.count) call.Grant(step.Type(), step.itemID, step.qty);
    if (std::ranges::none_of(steps, [&](const PVPWinReward& step) { return step.Step() > wins.count; }))
        wins = {.nextRewardTime = call.now + call.tables.Setting("R_PVP_REWARD_COOLTIME")};
}

void EnterLobby(Call& call, const SyncPVPEnterLobbyRequest&, SyncPVPEnterLobbyResponse& reply) {
    reply.nsOperate = std::make_shared<PVPOperation>(Season(call));
    reply.nsMyRankInfo = std::make_shared<PVPUserRank>(RankOf(call, call.userNo()));
    reply.friends = RecordList<PVPMatchingFriendInfo>::Empty();
    for (const UserNo user : FriendsOf(call)) {
        const auto& described = reply.friends.emplace_back(std::make_shared<PVPMatchingFriendInfo>());
        static_cast<PVPUserInfo&>(*described) = DescribeFighter(call, user);
    }
    reply.syncPvpServer = std::make_shared<ConnectInfo>(call.world.relayServer);
    reply.syncPVPRewardList = Shared(Steps(call));
    TellWins(call, reply);
}

void ResetRewards(Call& call, const SyncPVPRewardResetRequest&, SyncPVPRewardResetResponse& reply) {
    LiveWins& wins = call.Own<LiveWins>();
    Require(wins.nextRewardTime >= call.now);
    const std::int64_t interval = std::max(call.tables.Setting("R_PVP_REWARD_RESET_TIME"), 1);
    const std::int64_t intervals =
        std::max<std::int64_t>((wins.nextRewardTime - call.now + interval - 1) / interval, 1);
    call.Pay(static_cast<WealthType>(call.tables.Setting("R_PVP_REWARD_RESET_ID")),
             intervals * call.tables.Setting("R_PVP_REWARD_RESET_QTY"));
    // A time that has passed, since a reply leaves out a member that is 0.
    wins = {.nextRewardTime = call.now - 1};
    TellWins(call, reply);
}

void Finish(Call& call, const SyncPVPFinishRequest& request, SyncPVPFinishResponse& reply) {
    LiveMatch& match = call.Own<LiveMatch>();
    Require(match.gameKey == request.gameKey && match.result != LiveMatch::Open && !match.isCollected);
    match.isCollected = true;
    for (const auto& [character, percent] : ListForms::ReadPairList(request.uqz))
        if (character != 0)
            (percent == 0 ? match.drained : match.standing).push_back(static_cast<std::int32_t>(character));
    for (const auto& [character, count] : ListForms::ReadPairList(request.kqz))
        match.felled.push_back(static_cast<std::int32_t>(character));

    const auto& stage = call.RowOf<THStageList>(match.stageID);
    CountFighting(call, stage, {request.acsk, request.tgsk, request.kqz});
    if (match.result == PVPUserInfo::RESULT_WIN) {
        CountVictory(call, stage, match.seconds);
        if (!match.isFriendly) CountWin(call);
    }
    reply.finished = match.result;
    reply.clearTime = match.seconds;
    if (call.Users().contains(match.opponent))
        reply.targetUserInfo = std::make_shared<PVPUserInfo>(DescribeFighter(call, match.opponent));
    TellWins(call, reply);
}

} // namespace

void AddLiveMatchHandlers(Handlers& handlers) {
    handlers.Add(EnterLobby);
    handlers.Add(ResetRewards);
    handlers.Add(Finish);
}

} // namespace standin
