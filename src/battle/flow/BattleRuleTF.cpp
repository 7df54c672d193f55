#include "battle/flow/BattleRuleTF.h"

#include "battle/flow/BattleDeckTF.h"
#include "battle/flow/BattleObserver.h"
#include "battle/pvp/RelayControlTF.h"
#include "battle/pvp/ReplayControlTF.h"
#include "core/text/StringExtension.h"
#include "net/http/SessionManager.h"
#include "net/packets/PvpPackets.h"
#include "net/packets/RelayPackets.h"
#include "net/packets/StagePackets.h"
#include "records/stages/BattleResults.h"
#include "state/Holder.h"
#include "state/stages/StageTF.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"

namespace game {

// The finish is read first, while the inventory still has the medals as they were.
// clang-format off
CLASS_TABLE(BattleRuleTF,
            METHOD(OnRecvStartStage), PROTOCOL_METHOD("StartStage", First), PROTOCOL_METHOD("MurrowTrainStart", First),
            METHOD(OnRecvStartStageForNewMedal), PROTOCOL_METHOD("StartStageForNewMedal", First),
            METHOD(OnRecvStartAsyncPvP), PROTOCOL_METHOD("NonSyncPVPStart", First),
            METHOD(OnRecvStartGame), PROTOCOL_METHOD("ResStartGame", First),
            METHOD(OnRecvFinishStageForNewMedal), PROTOCOL_METHOD("FinishStageForNewMedal", First),
            METHOD(OnRecvFinishStage), PROTOCOL_METHOD("FinishStage", First),
            METHOD(OnRecvMurrowTrainFinish), PROTOCOL_METHOD("MurrowTrainFinish", First),
            METHOD(OnRecvReviveStage), PROTOCOL_METHOD("ReviveStage", First),
            METHOD(OnRecvFinishAsyncPvP), PROTOCOL_METHOD("NonSyncPVPFinish", Second),
            METHOD(OnRecvAsyncPvPRelay), PROTOCOL_METHOD("NonSyncPVPGetReplayData", Last),
            METHOD(OnRecvFinishPvP), PROTOCOL_METHOD("SyncPVPFinish", First))
// clang-format on

void BattleRuleTF::OnBattleEnded() {
    doUpdate = false;
    m_reviveWaits.Clear();
    ResetGamePlayLog(); // what was counted since the next start is this battle's too
}

// The rule and its phases

void BattleRuleTF::InitBattleRule(BattleRuleType ruleType, std::int32_t phaseCount) {
    m_resultInfo = nullptr;
    // A replay's result came with its record, before the battle.
    if (!ReplayControlTF::IsReplay()) m_pvpResultInfo = nullptr;
    m_ruleType = ruleType;
    m_currentPhase = 1;
    m_maxPhase = phaseCount;
    m_dieCount = 0;
    m_reviveStageCount = 0;
    dicLastUseSkillTime.clear();
    battleTime = 0;
    actorBattleTimeRecords.clear();
    phaseStartTimes.clear();
    requestWaitCompleteBattle = false;
    battleEndInTrigger = false;
    m_completeBattle = false;
    m_isReportRefused = false;
    RefreshConitnueInfo();
}

void BattleRuleTF::ChangeBattlePhase(std::int32_t phase) {
    m_currentPhase = phase;
    TellStageAndQuests(TriggerEvent::EventType::OnChangeBattlePhase);
    RecordBattlePhaseTime(phase);
}

std::int32_t BattleRuleTF::GetBattlePhaseTime(std::int32_t phase) const {
    return phaseStartTimes.contains(phase) ? phaseStartTimes.at(phase) : 0;
}

// The end

void BattleRuleTF::CompleteBattle(BattleResultType resultType, std::int32_t clearTime, ResultCallback callback) {
    if (!callback) callback = [](bool) {};
    if (m_completeBattle || requestWaitCompleteBattle) return callback(false);

    Holder<BattleDeckTF>().FinishStage();
    m_requestResultType = resultType;
    m_requestClearTime = clearTime;
    if (ReplayControlTF::IsReplay()) {
        Holder<ReplayControlTF>().play = false; // one that is given up would go on behind its result
        if (m_pvpResultInfo) m_pvpResultInfo->clearTime = clearTime;
        if (m_resultInfo) m_resultInfo->clearTime = clearTime;
        return callback(true);
    }

    CalculateActorActiveTime(battleTime);
    requestWaitCompleteBattle = true;
    const ResultCallback answer = [self = engine::Ref(this), callback](bool succeeded) {
        if (!self) return;
        self->requestWaitCompleteBattle = false;
        self->m_completeBattle = true;
        callback(succeeded);
    };
    // The stage's script needs no answer then: the observer leaves the scene.
    if (BattleObserver::Current().OnBattleCompleted(m_ruleType, resultType)) return;
    switch (m_ruleType) {
    case BattleRuleType::Normal:
    case BattleRuleType::Defence:
    case BattleRuleType::Escort:
    case BattleRuleType::Infiltration:
        return RequestFinishByStageType(resultType, clearTime, answer);
    case BattleRuleType::PvP:
        return RequestGameOver(resultType, answer);
    case BattleRuleType::PvPAsync:
        return RequestFinishAsyncPvPStage(resultType, clearTime, answer);
    case BattleRuleType::Cutscene:
        answer(true);
        return TellStageAndQuests(TriggerEvent::EventType::OnCompleteBattle, {resultType});
    case BattleRuleType::Lobby:
    case BattleRuleType::Coop:
        break;
    }
    callback(false);
}

void BattleRuleTF::RequestFinishByStageType(BattleResultType battleResult, std::int32_t clearTime,
                                            ResultCallback callback) {
    switch (StageTF::CurrentStageType()) {
    case TableEnum::StageType::Train:
        return RequestMurrowTrainFinish(battleResult, clearTime, std::move(callback));
    case TableEnum::StageType::EventRental:
        return RequestFinishStandAloneStage(battleResult, clearTime, std::move(callback));
    default:
        return RequestFinishStage(battleResult, clearTime, std::move(callback));
    }
}

void BattleRuleTF::RequestGameOver(BattleResultType battleResult, ResultCallback callback) {
    using enum RelayControlTF::SessionState;
    RelayControlTF& relay = Holder<RelayControlTF>();
    if (const auto state = relay.sessionState(); state == None || state == WaitFinish || state == Finish) {
        requestWaitCompleteBattle = false;
        return;
    }
    relay.RequestGameOver(battleResult, [self = engine::Ref(this), callback] {
        if (self) self->RequestFinishPvPStage(callback);
    });
}

template <class Request>
Request BattleRuleTF::MakeRequestWithPlayLog() const {
    Request request;
    request.gameKey = gameKey;
    request.kqz = killedOpponents.GetKeyAndCountArrayString();
    request.uqz = StringExtension::ToStringWithToken(CalculateGamePlayLog().survives, ",");
    request.udm = damages.GetKeyAndCountArrayString();
    request.acsk = activeSkillCount;
    request.tgsk = tagSkillCount;
    request.qitem = questItems.GetKeyAndCountArrayString();
    return request;
}

void BattleRuleTF::RequestFinishStage(BattleResultType battleResult, std::int32_t clearTime, ResultCallback callback) {
    auto request = MakeRequestWithPlayLog<FinishStageRequest>();
    request.finished = static_cast<std::int32_t>(battleResult);
    request.stageID = stageListTableID;
    request.clearTime = clearTime;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void BattleRuleTF::RequestFinishStandAloneStage(BattleResultType battleResult, std::int32_t clearTime,
                                                ResultCallback callback) {
    FinishStageForNewMedalRequest request;
    request.finished = static_cast<std::int32_t>(battleResult);
    request.stageID = stageListTableID;
    request.gameKey = gameKey;
    request.clearTime = clearTime;
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void BattleRuleTF::RequestMurrowTrainFinish(BattleResultType battleResult, std::int32_t clearTime,
                                            ResultCallback callback) {
    auto request = MakeRequestWithPlayLog<MurrowTrainFinishRequest>();
    request.finished = static_cast<std::int32_t>(battleResult);
    request.stageID = stageListTableID;
    request.clearTime = clearTime;
    request.hpInfo = StringExtension::ToStringWithToken(CalculateRemainHp(), ",");
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void BattleRuleTF::RequestFinishAsyncPvPStage(BattleResultType battleResult, std::int32_t clearTime,
                                              ResultCallback callback) {
    auto request = MakeRequestWithPlayLog<NonSyncPVPFinishRequest>();
    request.finished = static_cast<std::int32_t>(battleResult);
    request.clearTime = clearTime;
    request.replayData = CalculateReplayData();
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

void BattleRuleTF::RequestFinishPvPStage(ResultCallback callback) {
    SessionManager::Instance().RequestHttpPost(MakeRequestWithPlayLog<SyncPVPFinishRequest>(), std::move(callback));
}

} // namespace game
