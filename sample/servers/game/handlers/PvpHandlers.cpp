// Battles against stored decks, and the seasons that they are ranked in. The server believes the attacker's result.

#include "engine/base/StableSort.h"
#include "net/packets/AccountPackets.h"
#include "sample/servers/game/Handlers.h"
#include "sample/servers/game/rules/Arena.h"
#include "sample/servers/game/rules/ArenaHistory.h"
#include "sample/servers/game/rules/Mail.h"
#include "sample/servers/game/rules/Players.h"
#include "sample/servers/game/rules/RunningEffects.h"
#include "sample/servers/game/rules/Stages.h"
#include "tables/rows/PvpRows.h"
#include "tables/rows/RewardRows.h"
#include "tables/rows/SkillRows.h"

namespace standin {

using namespace game;

namespace {

constexpr const char* OpponentGone = "W0160003";
constexpr std::int32_t StoredMatchRewards = 0; // THPvpReward's pvpType
constexpr std::size_t NearestOpponents = 3;    // among whom one is drawn
constexpr std::size_t RankingLength = 50;
constexpr std::int32_t GivenUp = 4; // as a result

struct Fighter {
    ENGINE_RECORD(Fighter)
    UserNo opponent = 0;
    std::int64_t gameKey = 0;                               ///< 0 outside a battle
    std::int32_t seasonID = 0;                              ///< of the last battle, until that season is settled
    std::shared_ptr<PVPWeeklyReward> untoldSettlement = {}; ///< until the arena's lobby shows it
    PVPUserPlay play;
    std::int32_t rewardedWins = 0;
    std::int64_t nextRewardTime = 1; ///< never 0, which a reply would leave out
};
CLASS_TABLE(Fighter, FIELD(opponent), FIELD(gameKey), FIELD(seasonID), FIELD(untoldSettlement), FIELD(play),
            FIELD(rewardedWins), FIELD(nextRewardTime))

const THTier& TierOf(Call& call, UserNo user) {
    return call.RowOf<THTier>(RankOf(call, user).tier);
}

void TellStanding(Call& call, auto& reply) {
    reply.nsMyPVPInfo = std::make_shared<PVPUserPlay>(call.Own<Fighter>().play);
    reply.nsMyRankInfo = std::make_shared<PVPUserRank>(RankOf(call, call.userNo()));
}

// The abilities of tiers and streaks

std::vector<std::int32_t> AbilitiesOf(const THTier& tier) {
    return {tier.fixedTermAbilityID1, tier.fixedTermAbilityID2, tier.fixedTermAbilityID3, tier.fixedTermAbilityID4,
            tier.fixedTermAbilityID5};
}

/// A tier gives its effects for as long as it is held, so each login renews them too. Gives all effects that the caller
/// has then.
RecordList<PeriodSkillInfo> RenewArenaEffects(Call& call) {
    const auto end = [&](std::int32_t id) {
        std::erase_if(EffectsRunningNow(call), [=](const PeriodSkillInfo& effect) { return effect.id == id; });
    };
    const auto start = [&](std::int32_t id) {
        if (const auto* term = call.tables.Find<THFixedTermAbility>(id)) StartEffect(call, *term);
    };
    for (const THTier* tier : call.tables.All<THTier>())
        std::ranges::for_each(AbilitiesOf(*tier), end);
    std::ranges::for_each(AbilitiesOf(TierOf(call, call.userNo())), start);

    for (std::int32_t wins = 1; wins <= call.tables.Setting("PVP_WIN_MAX"); ++wins) {
        const std::int32_t id = call.tables.Setting("PVP_WIN_FIXEDTERM_ABILITY_ID_" + std::to_string(wins));
        end(id);
        if (wins <= call.Own<Fighter>().play.winStreakCnt) start(id);
    }
    return Shared(EffectsRunningNow(call));
}

// The rewards for wins

std::vector<PVPWinReward> WinSteps(const Call& call) {
    std::vector<PVPWinReward> steps;
    for (const THPvpReward* row : call.tables.All<THPvpReward>())
        if (row->pvpType == StoredMatchRewards)
            steps.push_back({row->itemValue, static_cast<std::int32_t>(row->itemType), row->itemQty, row->rewardCount});
    return steps;
}

void TellWinSteps(Call& call, auto& reply) {
    reply.nonSyncPVPRewardCount = call.Own<Fighter>().rewardedWins;
    reply.nextNonSyncPVPRewardTime = call.Own<Fighter>().nextRewardTime;
}

/// After the last step, wins earn none for a while.
void TakeWinStep(Call& call) {
    Fighter& fighter = call.Own<Fighter>();
    if (fighter.nextRewardTime >= call.now) return;
    const std::int32_t wins = ++fighter.rewardedWins;
    const std::vector<PVPWinReward> steps = WinSteps(call);
    for (const PVPWinReward& step : steps)
        if (step.Step() == wins) call.Grant(step.Type(), step.itemID, step.qty);
    if (std::ranges::any_of(steps, [=](const PVPWinReward& step) { return step.Step() > wins; })) return;
    fighter.rewardedWins = 0;
    fighter.nextRewardTime = call.now + call.tables.Setting("PVP_REWARD_COOLTIME");
}

void ResetWinSteps(Call& call, const NonSyncPVPRewardResetRequest&, NonSyncPVPRewardResetResponse& reply) {
    Fighter& fighter = call.Own<Fighter>();
    Require(fighter.nextRewardTime >= call.now);
    const std::int64_t interval = std::max(call.tables.Setting("PVP_REWARD_RESET_TIME"), 1);
    const std::int64_t begun = std::max<std::int64_t>((fighter.nextRewardTime - call.now + interval - 1) / interval, 1);
    call.Pay(static_cast<WealthType>(call.tables.Setting("PVP_REWARD_RESET_ID")),
             begun * call.tables.Setting("PVP_REWARD_RESET_QTY"));
    fighter.nextRewardTime = Fighter().nextRewardTime;
    TellWinSteps(call, reply);
}

// Matching

/// Draws one of those who are nearest in points, and another than the last.
void DrawOpponent(Call& call) {
    UserNo& opponent = call.Own<Fighter>().opponent;
    std::vector<UserNo> others;
    std::ranges::copy_if(call.Users(), std::back_inserter(others),
                         [&](UserNo user) { return user != call.userNo() && user != opponent; });
    Require(!others.empty());
    const auto gapTo = [&](UserNo user) { return std::abs(call.Of<Account>(user).pvpPoint - call.account().pvpPoint); };
    engine::StableSort(others, [&](UserNo one, UserNo other) { return gapTo(one) < gapTo(other); });
    opponent = others[call.world.random.Range(0, static_cast<int>(std::min(others.size(), NearestOpponents)))];
}

/// In arena coins.
std::int32_t BountyOn(Call& call, UserNo opponent) {
    return call.tables.Setting("PVP_WIN_COINS") + call.Of<Account>(opponent).info.level;
}

std::shared_ptr<PVPMatchingUserInfo> DescribeOpponent(Call& call) {
    const UserNo user = call.Own<Fighter>().opponent;
    const auto opponent = std::make_shared<PVPMatchingUserInfo>();
    static_cast<PVPUserInfo&>(*opponent) = DescribeFighter(call, user);
    opponent->rewards = Shared(std::vector<RewardInfo>{{.itemID = static_cast<std::int32_t>(WealthType::PvPCoin),
                                                        .qty = BountyOn(call, user),
                                                        .itemType = Call::ItemType::Goods}});
    opponent->nsTargetDetail =
        std::make_shared<PVPTargetUserDetail>(DetailOf(call, user, TableEnum::StageDeck::DefensePVP));
    opponent->stageID = TierOf(call, call.userNo()).stageID;
    const auto rows = call.tables.Where<THPvpDummy>([=](const THPvpDummy& row) { return row.uID == user; });
    opponent->userAI = rows.empty() ? call.tables.Setting("PVP_DEFENCE_AI") : rows.front()->userAI;
    return opponent;
}

// Seasons

/// Mails the rewards if the caller has fought in a season that is over.
void SettleSeason(Call& call) {
    Fighter& fighter = call.Own<Fighter>();
    if (fighter.seasonID == 0 || fighter.seasonID == Season(call).rankSeasonID) return;
    const auto settlement = std::make_shared<PVPWeeklyReward>();
    settlement->rankInfo = std::make_shared<PVPUserRank>(RankOf(call, call.userNo()));
    settlement->rankInfo->seasonID = std::exchange(fighter.seasonID, 0);

    const THTier& tier = TierOf(call, call.userNo());
    for (const THRewardGroup* group : call.tables.All<THRewardGroup>()) {
        if (group->rewardType != TableEnum::rewardType::REWARD_PVPRANKING || group->contentsID != tier.key) continue;
        const auto& reward = call.RowOf<THRewardList>(group->rewardListID);
        SendMail(call, call.userNo(),
                 {.type = TableEnum::PostType::RewardWeeklyPvp,
                  .message = "MAIL_PVP_SEASON." + std::to_string(settlement->rankInfo->rank),
                  .itemType = reward.itemType,
                  .itemID = reward.itemValue,
                  .quantity = reward.itemQtyMin});
        settlement->rewards.push_back(std::make_shared<RewardInfo>(RewardInfo{
            .mailSend = true, .itemID = reward.itemValue, .qty = reward.itemQtyMin, .itemType = reward.itemType}));
    }
    call.account().pvpPoint = std::min(call.account().pvpPoint, tier.resetPoint);
    fighter.play.curWinCnt = fighter.play.curLoseCnt = fighter.play.curDrawCnt = fighter.play.winStreakCnt = 0;
    fighter.untoldSettlement = settlement;
}

// The lobby

void TellArenaAtLogin(Call& call, const LoginRequest&, LoginResponse& reply) {
    SettleSeason(call);
    reply.userPeriodSkillList = RenewArenaEffects(call);
    reply.nsMyRankInfo = std::make_shared<PVPUserRank>(RankOf(call, call.userNo()));
    reply.defenseHistoryNew = HasUnseenDefence(call);
    TellWinSteps(call, reply);
}

void EnterStoredLobby(Call& call, const NonSyncPVPEnterLobbyRequest&, NonSyncPVPEnterLobbyResponse& reply) {
    SettleSeason(call);
    reply.pvpWeeklyReward = std::exchange(call.Own<Fighter>().untoldSettlement, nullptr);
    if (!call.Users().contains(call.Own<Fighter>().opponent)) DrawOpponent(call);
    reply.nsOperate = std::make_shared<PVPOperation>(Season(call));
    reply.nsMatchList = DescribeOpponent(call);
    reply.userPeriodSkillList = RenewArenaEffects(call);
    reply.defenseHistoryNew = HasUnseenDefence(call);
    reply.nonSyncPVPRewardList = Shared(WinSteps(call));
    TellStanding(call, reply);
    TellWinSteps(call, reply);
}

void BuyAnotherOpponent(Call& call, const NonSyncPVPRefreshMatchListRequest&,
                        NonSyncPVPRefreshMatchListResponse& reply) {
    call.Pay(WealthType::Gold, call.tables.Setting("PVP_LIST_REFRESH_PRICE"));
    DrawOpponent(call);
    reply.nsMatchList = DescribeOpponent(call);
    TellStanding(call, reply);
}

RecordList<PVPUserInfo> RankingAmong(Call& call, const auto& users) {
    std::vector<PVPUserInfo> fighters;
    for (const UserNo user : users)
        fighters.push_back(DescribeFighter(call, user));
    engine::StableSort(fighters, [](const auto& a, const auto& b) { return a.rankInfo->rank < b.rankInfo->rank; });
    return Shared(fighters);
}

void TellRankings(Call& call, const NonSyncPVPGetTopRankListRequest& request, NonSyncPVPGetTopRankListResponse& reply) {
    reply.nsTopRankList = RecordList<PVPUserInfo>::Empty();
    for (const auto& fighter : RankingAmong(call, call.Users()))
        if (fighter->rankInfo->tier == request.tier && reply.nsTopRankList.size() < RankingLength)
            reply.nsTopRankList.push_back(fighter);
    std::vector<UserNo> friends = FriendsOf(call);
    friends.push_back(call.userNo());
    reply.nsFriendList = RankingAmong(call, friends);
    reply.nsMyRankInfo = std::make_shared<PVPUserRank>(RankOf(call, call.userNo()));
}

void TellHistory(Call& call, const NonSyncPVPGetHistoryListRequest&, NonSyncPVPGetHistoryListResponse& reply) {
    reply.nsHistory = Shared(ReadHistory(call));
}

void TellReplay(Call& call, const NonSyncPVPGetReplayDataRequest& request, NonSyncPVPGetReplayDataResponse& reply) {
    reply.nsReplayData = std::make_shared<Replay>(ReplayOf(call, request.replayID));
}

// A battle

void StartStoredMatch(Call& call, const NonSyncPVPStartRequest& request, NonSyncPVPStartResponse& reply) {
    Fighter& fighter = call.Own<Fighter>();
    Require(request.targetUserNo == fighter.opponent && call.Users().contains(fighter.opponent), OpponentGone);
    const DeckSlots slots = GetDeckSlots(request);
    for (const std::int64_t medalNo : slots)
        Require(std::ranges::count(slots, call.Medal(medalNo).medalNo) == 1);
    DeckOf(call, TableEnum::StageDeck::AsyncPVP).medals = slots;

    const auto& stage = call.RowOf<THStageList>(TierOf(call, call.userNo()).stageID);
    call.Pay(static_cast<WealthType>(stage.requireTicketType), stage.requireTicketCount);
    call.Count(Call::Goal::COUNT_ENTRANCE, 1,
               {{TableEnum::goalValueType::StageType, static_cast<std::int32_t>(stage.stageType)}});
    reply.stageID = stage.key;
    reply.gameKey = fighter.gameKey = call.now * Certain + call.world.random.Range(1, Certain);
}

/// Moves the player's points by what THTierPoint gives for the gap to the other, and tells by how much.
std::int32_t Score(Call& call, UserNo user, std::int32_t otherPoints, UserNo winner) {
    if (winner == Everybody) return 0;
    std::int32_t& points = call.Of<Account>(user).pvpPoint;
    const auto rows = call.tables.Where<THTierPoint>(
        [gap = otherPoints - points](const THTierPoint& row) { return gap >= row.gapMin && gap <= row.gapMax; });
    Require(!rows.empty());
    const std::int32_t change = winner == user ? rows.front()->winPoint : -std::min(points, rows.front()->losePoint);
    points += change;
    return change;
}

/// Moves the points of both sides.
Replay SettleBattle(Call& call, UserNo defender, std::int32_t result) {
    const UserNo attacker = call.userNo();
    Replay battle;
    battle.attakUserDetail =
        std::make_shared<PVPTargetUserDetail>(DetailOf(call, attacker, TableEnum::StageDeck::AsyncPVP));
    battle.defenceUserDetail =
        std::make_shared<PVPTargetUserDetail>(DetailOf(call, defender, TableEnum::StageDeck::DefensePVP));
    battle.stageID = TierOf(call, attacker).stageID;
    battle.nsMyOldRankInfo = std::make_shared<PVPUserRank>(RankOf(call, attacker));
    battle.winUserNo = result == PVPUserInfo::RESULT_WIN    ? attacker
                       : result == PVPUserInfo::RESULT_LOSE ? defender
                                                            : Everybody;
    battle.attackUserAddPoint = Score(call, attacker, call.Of<Account>(defender).pvpPoint, battle.winUserNo);
    battle.defenceUserAddPoint = Score(call, defender, battle.nsMyOldRankInfo->point, battle.winUserNo);
    battle.attackUserInfo = std::make_shared<PVPUserInfo>(DescribeFighter(call, attacker));
    battle.defenceUserInfo = std::make_shared<PVPUserInfo>(DescribeFighter(call, defender));
    return battle;
}

void CountResult(PVPUserPlay& play, std::int32_t result) {
    if (result == PVPUserInfo::RESULT_WIN) {
        ++play.curWinCnt;
        ++play.totalWinCnt;
        ++play.winStreakCnt;
    } else if (result == PVPUserInfo::RESULT_LOSE) {
        ++play.curLoseCnt;
        ++play.totalLoseCnt;
        play.winStreakCnt = 0;
    } else {
        ++play.curDrawCnt;
        ++play.totalDrawCnt;
    }
}

void RewardWin(Call& call, const Replay& battle) {
    call.Grant(Call::ItemType::Goods, static_cast<std::int32_t>(WealthType::PvPCoin),
               BountyOn(call, battle.defenceUserInfo->userNo));
    TakeWinStep(call);
    call.Count(Call::Goal::COUNT_PVP_TIER, 1,
               {{TableEnum::goalValueType::PVPTier, battle.attackUserInfo->rankInfo->tier}});
}

void FinishStoredMatch(Call& call, const NonSyncPVPFinishRequest& request, NonSyncPVPFinishResponse& reply) {
    Fighter& fighter = call.Own<Fighter>();
    Require(request.gameKey != 0 && request.gameKey == std::exchange(fighter.gameKey, 0));
    Require(call.Users().contains(fighter.opponent), OpponentGone);
    SettleSeason(call); // the battle counts for the season in which it ends
    const std::int32_t result = request.finished == GivenUp
                                    ? PVPUserInfo::RESULT_LOSE
                                    : std::clamp(request.finished, PVPUserInfo::RESULT_WIN, PVPUserInfo::RESULT_DRAW);
    Replay battle = SettleBattle(call, fighter.opponent, result);
    // The record of a battle that was given up has no end.
    if (request.finished != GivenUp && request.replayData != "empty") battle.replayData = request.replayData;
    RememberBattle(call, battle);
    CountResult(fighter.play, result);
    fighter.seasonID = Season(call).rankSeasonID;
    const auto& stage = call.RowOf<THStageList>(battle.stageID);
    CountFighting(call, stage, {request.acsk, request.tgsk, request.kqz});
    if (result == PVPUserInfo::RESULT_WIN) {
        CountVictory(call, stage, request.clearTime);
        RewardWin(call, battle);
    }
    DrawOpponent(call);

    reply.finished = result;
    reply.myAddPoint = battle.attackUserAddPoint;
    reply.targetAddPoint = battle.defenceUserAddPoint;
    reply.nsMyOldRankInfo = battle.nsMyOldRankInfo;
    reply.nsTargetRankInfo = battle.defenceUserInfo->rankInfo;
    reply.userPeriodSkillList = RenewArenaEffects(call);
    TellStanding(call, reply);
    TellWinSteps(call, reply);
}

} // namespace

void AddPvpHandlers(Handlers& handlers) {
    handlers.Add(TellArenaAtLogin);
    handlers.Add(EnterStoredLobby);
    handlers.Add(BuyAnotherOpponent);
    handlers.Add(ResetWinSteps);
    handlers.Add(TellRankings);
    handlers.Add(TellHistory);
    handlers.Add(TellReplay);
    handlers.Add(StartStoredMatch);
    handlers.Add(FinishStoredMatch);
}

} // namespace standin
