// The logs of stages and of matches.
#include "battle/flow/BattleRuleTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "logs/GameLogs.h"
#include "logs/ZTLogManager.h"
#include "net/packets/PvpPackets.h"
#include "net/packets/RelayPackets.h"
#include "net/packets/StagePackets.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/stages/StageTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/SpecialModeRows.h"

namespace game {

/// What the kinds of battle have to tell of their start. Each leaves out what it hasn't got.
struct ZTLogManager::Start {
    // The handlers fill this struct with designated initializers, which must follow the order of
    // declaration. A field that a handler doesn't name keeps its default, 0 or null or an empty
    // list, and reaches GameStart that way.
    std::int32_t stageID = 0;
    std::int64_t gameKey = 0;
    std::int64_t ownerUserNo = 0;
    std::int64_t pvpUserNo = 0;
    std::int64_t friendUserNo = 0;
    std::shared_ptr<EnergyInfo> eInfo{};
    std::shared_ptr<BatteryInfo> pbInfo{};
    RecordList<ItemInfo> items{};
    std::int32_t isOverloadMode = 0;
};

/// What the kinds of battle have to tell of their end. Each leaves out what it hasn't got.
struct ZTLogManager::End {
    /// Takes what all replies of an end have.
    explicit End(const auto& reply)
        : eInfo(reply.eInfo),
          gold(reply.gold),
          cInfo(reply.cInfo),
          friendshipPoint(reply.fsPnt),
          pvpCoin(reply.pvpCoin),
          medals(reply.medals),
          items(reply.items) {}

    /// Takes what all replies have, and what only those of matches have.
    static End OfMatch(const auto& reply, std::int64_t opponent) {
        // The constructor takes the shared part, then the fields of matches are added. The reply
        // type must have finished, myAddPoint, lvInfo and pbInfo, or this template doesn't
        // compile. gameKey stays unset, so GameEnd falls back on the key of the battle's rules.
        End end(reply);
        end.battleResult = reply.finished;
        end.pvpUserNo = opponent;
        end.pvpDiffPoint = reply.myAddPoint;
        end.lvInfo = reply.lvInfo;
        end.pbInfo = reply.pbInfo;
        return end;
    }

    std::optional<std::int64_t> gameKey; ///< none for that of the battle's rules
    std::int32_t battleResult = 0;
    bool isFirstClear = false;
    std::int64_t ownerUserNo = 0;
    std::int64_t pvpUserNo = 0;
    std::int64_t friendUserNo = 0;
    std::int32_t pvpDiffPoint = 0;
    // Of the three kinds of end, only OnRecvFinishNonSyncPvP sets the rank and the play record.
    // For the others both stay null.
    std::shared_ptr<PVPUserRank> pvpUserRank;
    std::shared_ptr<PVPUserPlay> pvpUserPlay;
    std::shared_ptr<AccountLevelInfo> lvInfo;
    std::shared_ptr<EnergyInfo> eInfo;
    std::shared_ptr<BatteryInfo> pbInfo;
    // This and the other numbers without a default get their value from the constructor, so a new
    // constructor would have to set them too.
    std::int64_t gold;
    std::shared_ptr<CashInfo> cInfo;
    std::int64_t friendshipPoint;
    std::int64_t pvpCoin;
    // Both lists are references into the reply, not copies. An End must therefore not outlive the
    // reply it was made from, which holds here because each handler uses it up before returning.
    const RecordList<MedalInfo>& medals;
    const RecordList<ItemInfo>& items;
    std::int32_t isOverloadMode = 0;
    // This is a view as well, either of the reply's hpInfo or of a literal, and it depends on that
    // text staying alive.
    std::string_view myDeckHpInfo;
};

namespace {

// Answers 0 when there is no AsyncPvPTF or when it has no target detail yet, so a log can still be
// sent without a known opponent.
std::int64_t StoredOpponent() {
    const engine::Ref<AsyncPvPTF> match = FindHolder<AsyncPvPTF>();
    return match && match->targetDetail ? match->targetDetail->userNo : 0;
}

// Takes the other player of the relay room, or 0 without a relay or without another player. The
// Ref is held until the number has been read, since the pointer comes from the relay.
std::int64_t LiveOpponent() {
    const engine::Ref<RelayControlTF> relay = FindHolder<RelayControlTF>();
    const stRoomUserInfo* other = relay ? relay->GetOtherRoomUserInfo() : nullptr;
    return other ? other->userNo : 0;
}

} // namespace

// The start

void ZTLogManager::OnRecvStartStage(const StartStageResponse& reply) {
    if (reply.IsFail()) return;
    const StageTF& stages = Holder<StageTF>();
    // The owner and the friend aren't taken from the reply but from StageTF, which must still
    // describe the stage being started.
    GameStart({.stageID = reply.stageID,
               .gameKey = reply.gameKey,
               .ownerUserNo = stages.OwnerUserNo(),
               .friendUserNo = stages.FriendUsn(),
               .eInfo = reply.eInfo,
               .items = reply.items,
               .isOverloadMode = reply.isOverloadMode});
}

void ZTLogManager::OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& reply) {
    if (reply.IsFail()) return;
    // The reply is not asked for the opponent, who comes from the match held by AsyncPvPTF. Owner
    // and friend stay 0 and items stay empty.
    GameStart(
        {.stageID = reply.stageID, .gameKey = reply.gameKey, .pvpUserNo = StoredOpponent(), .pbInfo = reply.pbInfo});
}

void ZTLogManager::OnRecvStartGame(const ResStartGame& packet) {
    // Unlike the two handlers above, this one checks for no failure and logs each packet it is
    // given. Energy and battery stay null.
    GameStart({.stageID = packet.roomInfo.stageID, .gameKey = packet.gameKey, .pvpUserNo = LiveOpponent()});
}

// The three handlers above meet here, so each start has the same fields in the same order. What a
// kind of battle didn't set is passed on as 0, null or an empty list.
void ZTLogManager::GameStart(const Start& start) {
    Send(GameLogs::GameStart, [&](ZTLogBuilder& log) {
        log.AddCurrentDeckInfo().AddGameModeInfo(start.stageID).AddStageBuffList(start.stageID);
        log.AddPlayKey(start.gameKey).AddToMap("Stage", start.stageID);
        log.AddOwnerUser(start.ownerUserNo).AddPVPUser(start.pvpUserNo).AddBuddyInfo(start.friendUserNo);
        log.AddUseEnergy(start.eInfo).AddUsePVPEnergy(start.pbInfo).AddArrUseConsume(start.items);
        log.AddIsOverloadMode(start.isOverloadMode).AddMyDeckHpInfo();
    });
}

// The end

void ZTLogManager::OnRecvFinishStage(const FinishStageResponse& reply) {
    if (reply.IsSuccess()) GameEnd_Stage(reply, "");
}

void ZTLogManager::OnRecvMurrowTrainFinish(const MurrowTrainFinishResponse& reply) {
    // The reply is passed on as a FinishStageResponse, so both kinds of stage share one path. What
    // differs is the deck's HP text, which the ordinary stage gives as empty.
    if (reply.IsSuccess()) GameEnd_Stage(reply, reply.hpInfo);
}

void ZTLogManager::GameEnd_Stage(const FinishStageResponse& reply, std::string_view myDeckHpInfo) {
    StageTF& stages = Holder<StageTF>();
    // This changes StageTF and isn't just logging: the last cleared stage is remembered here.
    // sInfo is read without a check of its own, so IsFirstClear must answer true only when sInfo
    // is there.
    if (reply.IsFirstClear()) stages.SetLastClearStageID(reply.sInfo->stageID);
    End end(reply);
    // Stage replies carry their own key, so the one from the battle's rules isn't used for them.
    end.gameKey = reply.gameKey;
    end.battleResult = reply.finishStage;
    end.isFirstClear = reply.IsFirstClear();
    end.ownerUserNo = stages.OwnerUserNo();
    end.friendUserNo = stages.FriendUsn();
    end.isOverloadMode = reply.isOverloadMode;
    end.myDeckHpInfo = myDeckHpInfo;
    GameEnd(end);
    // These logs follow the GameEnd log as separate ones. The medals are compared with those still
    // in the inventory, so the reply must not have been applied there yet.
    StageMedalLevelUp(reply.medals);
    WantedOpen(reply.openWantedStage);
}

void ZTLogManager::OnRecvFinishNonSyncPvP(const NonSyncPVPFinishResponse& reply) {
    if (reply.IsFail()) return;
    End end = End::OfMatch(reply, StoredOpponent());
    end.pvpUserRank = reply.nsMyRankInfo;
    end.pvpUserPlay = reply.nsMyPVPInfo;
    GameEnd(end);
}

void ZTLogManager::OnRecvFinishPvP(const SyncPVPFinishResponse& reply) {
    if (reply.IsSuccess()) GameEnd(End::OfMatch(reply, LiveOpponent()));
}

void ZTLogManager::GameEnd(const End& end) {
    Send(GameLogs::GameEnd, [&](ZTLogBuilder& log) {
        // The stage comes from the battle's rules, for matches as well as stages, so BattleRuleTF
        // must still hold the battle that has just ended.
        const std::int32_t stageID = Holder<BattleRuleTF>().stageListTableID;
        log.AddTopClear(end.isFirstClear, stageID).AddMyDeckInfo(end.medals).AddMyDeckGetExp(end.medals);
        // value_or falls back only when no key was set, so a key of 0 that was set is kept. Its
        // argument is worked out in either case, which means BattleRuleTF is read even for stages.
        log.AddGameModeInfo(stageID)
            .AddPlayKey(end.gameKey.value_or(Holder<BattleRuleTF>().gameKey))
            .AddToMap("Stage", stageID);
        log.AddBattleInfo().AddBattleResult(end.battleResult).AddToMap("FirstClearYN", end.isFirstClear);
        log.AddOwnerUser(end.ownerUserNo).AddBuddyInfo(end.friendUserNo).AddPVPUser(end.pvpUserNo);
        log.AddToMap("PvpDiffPoint", end.pvpDiffPoint).AddPVPInfo(end.pvpUserRank).AddPVPUserPlay(end.pvpUserPlay);
        log.AddAccountLevelInfo(end.lvInfo);
        // One energy record serves both the used and the gained field, and the battery record does
        // the same for PVP energy.
        log.AddUseEnergy(end.eInfo).AddGetEnergy(end.eInfo).AddUsePVPEnergy(end.pbInfo).AddGetPVPEnergy(end.pbInfo);
        log.AddGetGold(end.gold).AddGetCash(end.cInfo).AddGetCashPay(end.cInfo);
        log.AddGetFriendshipPoint(end.friendshipPoint).AddGetPVPCoin(end.pvpCoin);
        log.AddArrGetMedal(end.medals).AddArrGetEquip(end.items).AddArrGetConsume(end.items);
        log.AddIsOverloadMode(end.isOverloadMode).AddMyDeckHpInfo(end.myDeckHpInfo);
    });
}

void ZTLogManager::StageMedalLevelUp(const RecordList<MedalInfo>& medals) {
    for (const auto& after : medals) {
        // The inventory gives the medal as it was before the battle. A medal that isn't held yet
        // has no earlier level, so it gets no log.
        const engine::Ref<QZMedal> before = QZMedal::Search(unique::id::Create(after->medalNo));
        // Each medal that rose gets one log, however many levels it gained. Held at 4 and now at 6
        // sends one log; held at 6 and still at 6 sends none.
        if (before && before->level() < after->lv)
            Send(GameLogs::StageMedalLevelUp, [&](ZTLogBuilder& log) { log.AddBeforeAfterMedal(after); });
    }
}

void ZTLogManager::WantedOpen(Record<WantedStageInfo> wantedStageInfo) {
    if (!wantedStageInfo) return;
    // The record only has the ID, while character and grade come from the table. Without a row for
    // that ID no log is sent. Grade is filled from the row's mode.
    const THWantedGroup* wanted = GTableMng::Instance().Key2Item<THWantedGroup>(wantedStageInfo->wantedID);
    if (!wanted) return;
    Send(GameLogs::WantedOpen,
         [&](ZTLogBuilder& log) { log.AddToMap("CharId", wanted->charID).AddToMap("Grade", wanted->mode); });
}

// The stage that is played with a lent medal

void ZTLogManager::OnRecvStartStageForNewMedal(const StartStageForNewMedalResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::EventRentalStageStart, [&](ZTLogBuilder& log) {
        // The level is worked out from the stage that StageTF holds at this moment, so that must
        // be set before the reply gets here.
        const std::int32_t level = StageTF::GetRevisedLevel(Holder<StageTF>().StageID());
        log.AddToMap("Stage", reply.stageID)
            .AddPlayKey(reply.gameKey)
            .AddToMap("RevisedLevel", level)
            .AddMyDeckInfoSimple();
    });
}

void ZTLogManager::OnRecvFinishStageForNewMedal(const FinishStageForNewMedalResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::EventRentalStageEnd, [&](ZTLogBuilder& log) {
        // As in GameEnd, the stage is that of the battle's rules, while the key comes from the
        // reply.
        log.AddToMap("Stage", Holder<BattleRuleTF>().stageListTableID).AddPlayKey(reply.gameKey);
        log.AddMyDeckInfoSimple().AddBattleResult(reply.finishStage);
    });
}

// Around battles

void ZTLogManager::OnRecvAsyncPvPRelay(const NonSyncPVPGetReplayDataResponse& reply) {
    const auto& replay = reply.nsReplayData;
    // The checks run from left to right, so the two user details are looked at only once the
    // replay is known to exist. If either side is missing, the whole log is dropped.
    if (reply.IsFail() || !replay || !replay->attakUserDetail || !replay->defenceUserDetail) return;
    // ReplayType is 2 when AsyncPvPTF is in AR mode and 1 otherwise. The mode is read from the
    // held state, not from the replay.
    Send(GameLogs::ReplayGame, [&](ZTLogBuilder& log) {
        log.AddToMap("Attacker", replay->attakUserDetail->userNo)
            .AddToMap("Defender", replay->defenceUserDetail->userNo)
            .AddToMap("Winner", replay->winUserNo)
            .AddToMap("ReplayType", Holder<AsyncPvPTF>().isARMode ? 2 : 1);
    });
}

void ZTLogManager::OnRecvNonSyncPVPRefreshMatchList(const NonSyncPVPRefreshMatchListResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::RefreshPVPMatchList,
         [&](ZTLogBuilder& log) { log.AddUseGold(reply.gold).AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo); });
}

void ZTLogManager::OnRecvReviveStage(const ReviveStageResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::GameContinue,
         [&](ZTLogBuilder& log) { log.AddUseGold(reply.gold).AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo); });
}

void ZTLogManager::OnRecvSyncPVPRewardReset(const SyncPVPRewardResetResponse& reply) {
    if (reply.IsFail()) return;
    // Resetting rewards logs cash but no gold, here and in the next method, whereas refreshing the
    // match list and reviving log both.
    Send(GameLogs::RefreshPVPReward,
         [&](ZTLogBuilder& log) { log.AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo); });
}

void ZTLogManager::OnRecvNonSyncPVPRewardReset(const NonSyncPVPRewardResetResponse& reply) {
    if (reply.IsFail()) return;
    Send(GameLogs::RefreshAsyncPVPReward,
         [&](ZTLogBuilder& log) { log.AddUseCash(reply.cInfo).AddUseCashPay(reply.cInfo); });
}

} // namespace game
