/// Which kind of battle runs, in which phase, how it ended and what the server said to that; with its continues, its
/// play log and the times of its units. The stage's triggers decide about victory and defeat, not this holder.
///
/// `doUpdate` is on while a battle is in progress.
#pragma once

#include "battle/flow/BattlePlayLog.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/flow/ReviveWaits.h"
#include "records/UniqueId.h"
#include "tables/TableEnum.h"

namespace game {

class QZActor;
struct FinishStageForNewMedalResponse;
struct FinishStageResponse;
struct HttpResponsePacket;
struct MurrowTrainFinishResponse;
struct NonSyncPVPFinishResponse;
struct NonSyncPVPGetReplayDataResponse;
struct NonSyncPVPStartResponse;
struct PvPStageClearResultInfo;
struct ResStartGame;
struct ReviveStageResponse;
struct StageClearResultInfo;
struct StartStageForNewMedalResponse;
struct StartStageResponse;
struct SyncPVPFinishResponse;

class BattleRuleTF : public ListeningComponent, public ITFBase, public BattlePlayLog {
    ENGINE_CLASS(BattleRuleTF, ListeningComponent)

public:
    using ResultCallback = std::function<void(bool succeeded)>;

    /// The price of one continue.
    struct ContinueInfo {
        TableEnum::ItemType priceType{};
        std::int32_t priceValue = 0; ///< for Goods, a WealthType
        std::int32_t qty = 0;
    };

    // The rule and its phases, which count from 1.

    /// Forgets the last battle's phases, times, completion and result data. The play log is the start reply's to reset.
    void InitBattleRule(BattleRuleType ruleType, std::int32_t phaseCount);
    BattleRuleType ruleType() const { return m_ruleType; }
    std::int32_t currentPhase() const { return m_currentPhase; }
    std::int32_t maxPhase() const { return m_maxPhase; }
    void ChangeBattlePhase(std::int32_t phase);
    void RecordBattlePhaseTime(std::int32_t phase) { phaseStartTimes[phase] = battleTime; }
    /// 0 for a phase that was never entered.
    std::int32_t GetBattlePhaseTime(std::int32_t phase) const;

    // The end.

    /// Reports the result in the way that fits rule and stage, once for each InitBattleRule; later calls get false. The
    /// result data are in place when the callback runs. A real-time match whose relay is gone never answers.
    void CompleteBattle(BattleResultType resultType, std::int32_t clearTime, ResultCallback callback);
    /// The finish request has been answered, or has failed.
    bool completeBattle() const { return m_completeBattle; }
    std::int32_t requestClearTime() const { return m_requestClearTime; }
    /// How the last finished battle ended.
    BattleResultType resultType() const { return m_resultType; }
    // Null where there is nothing to show.
    const std::shared_ptr<StageClearResultInfo>& resultInfo() const { return m_resultInfo; }
    const std::shared_ptr<PvPStageClearResultInfo>& pvpResultInfo() const { return m_pvpResultInfo; }
    /// The server has refused the report of the last battle, and the player has been told why.
    bool isReportRefused() const { return m_isReportRefused; }

    // Continues.

    void RefreshConitnueInfo();
    std::int32_t GetRemainContinueCount() const { return static_cast<std::int32_t>(listContinueInfo.size()); }
    /// Offers the next continue for its price. True once the server has sold it.
    void ContinueBattle(ResultCallback callback);
    void RequestReviveStage(ResultCallback callback) const;
    /// The continues bought in this battle.
    std::int32_t reviveStageCount() const { return m_reviveStageCount; }

    // Deaths and revives.

    /// Gives the death's place in the order of deaths, from 1.
    std::int32_t AddDie() { return ++m_dieCount; }
    std::int32_t dieCount() const { return m_dieCount; }
    bool AddReviveWaitDic(const engine::Ref<QZActor>& caster, const engine::Ref<QZActor>& reviveActor,
                          std::int32_t applayCount) {
        return m_reviveWaits.Add(caster, reviveActor, applayCount);
    }

    // How long each unit was on the field, in seconds of `battleTime`.

    void RecordActorEntryTime(const unique::id& id) { AddActorBattleTimeRecord("ENTRY." + id.ToString()); }
    void RecordActorRestTime(const unique::id& id) { AddActorBattleTimeRecord("REST." + id.ToString()); }
    void AddActorBattleTimeRecord(std::string recordName);
    void CalculateActorActiveTime(std::int32_t stageClearTime);
    /// By the text of a unit's id; filled at the completion.
    const engine::OrderedMap<std::string, std::int32_t>& actorActiveTimeDic() const { return m_actorActiveTimeDic; }
    std::int32_t GetActorActiveTime(const unique::id& id) const;
    std::int32_t GetDPS(const unique::id& id) const;

    // When a team last used a kind of skill, in real time since the start; 0 for never.

    void UpdateUseSkill(std::int32_t team, TableEnum::SkillType skillType);
    float GetLastUseSkillTime(std::int32_t team, TableEnum::SkillType skillType) const;

    // What the reply that started the battle said.

    std::int64_t gameKey = 0;
    std::int32_t stageListTableID = 0;
    std::int32_t isClearedStage = 0;
    bool isClearedStageAsBoolean() const { return isClearedStage == 1; }
    bool isFriendCallUp() const { return m_isFriendCallUp; }

    // Set by the stage's triggers.

    std::int32_t battleTime = 0; ///< in seconds
    bool battleEndInTrigger = false;

    /// The result stays, since scripts of the lobby ask for it.
    void OnBattleEnded() override;

private:
    void RequestFinishByStageType(BattleResultType battleResult, std::int32_t clearTime, ResultCallback callback);
    void RequestFinishStage(BattleResultType battleResult, std::int32_t clearTime, ResultCallback callback);
    void RequestFinishStandAloneStage(BattleResultType battleResult, std::int32_t clearTime, ResultCallback callback);
    void RequestMurrowTrainFinish(BattleResultType battleResult, std::int32_t clearTime, ResultCallback callback);
    void RequestFinishAsyncPvPStage(BattleResultType battleResult, std::int32_t clearTime, ResultCallback callback);
    void RequestFinishPvPStage(ResultCallback callback);
    void RequestGameOver(BattleResultType battleResult, ResultCallback callback);
    template <class Request>
    Request MakeRequestWithPlayLog() const;

    void OnRecvStartStage(const StartStageResponse& response);
    void OnRecvStartStageForNewMedal(const StartStageForNewMedalResponse& response);
    void OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& response);
    void OnRecvStartGame(const ResStartGame& message);
    void OnRecvFinishStage(const FinishStageResponse& response);
    void OnRecvFinishStageForNewMedal(const FinishStageForNewMedalResponse& response);
    void OnRecvMurrowTrainFinish(const MurrowTrainFinishResponse& response);
    void OnRecvReviveStage(const ReviveStageResponse& response);
    void OnRecvFinishAsyncPvP(const NonSyncPVPFinishResponse& response);
    void OnRecvAsyncPvPRelay(const NonSyncPVPGetReplayDataResponse& response);
    void OnRecvFinishPvP(const SyncPVPFinishResponse& response);
    void BeginPlay(std::int64_t key, std::int32_t stageID, std::int32_t cleared, bool friendCallUp);
    void EndPlay(const HttpResponsePacket& response);

    BattleRuleType m_ruleType = BattleRuleType::Normal;
    std::int32_t m_currentPhase = 1;
    std::int32_t m_maxPhase = 1;
    std::map<std::int32_t, std::int32_t> phaseStartTimes;

    BattleResultType m_resultType = BattleResultType::Success;
    std::shared_ptr<StageClearResultInfo> m_resultInfo;
    std::shared_ptr<PvPStageClearResultInfo> m_pvpResultInfo;
    BattleResultType m_requestResultType = BattleResultType::Fail; // as the stage's script has it
    std::int32_t m_requestClearTime = 0;
    bool m_isReportRefused = false;
    bool requestWaitCompleteBattle = false;
    bool m_completeBattle = false;
    bool m_isFriendCallUp = false;
    std::int32_t prevStreakBonusCount = 0;

    std::vector<ContinueInfo> listContinueInfo;
    std::int32_t m_reviveStageCount = 0;
    std::int32_t m_dieCount = 0;
    ReviveWaits m_reviveWaits{*this};

    std::vector<TimeRecordData> actorBattleTimeRecords;
    engine::OrderedMap<std::string, std::int32_t> m_actorActiveTimeDic;
    std::map<std::pair<std::int32_t, TableEnum::SkillType>, float> dicLastUseSkillTime;
};

} // namespace game
