// What the battle's rules make of the replies to a start and a finish.
#include "battle/flow/BattleRuleTF.h"

#include "battle/actors/QZActor.h"
#include "battle/flow/BattleDeckTF.h"
#include "battle/pvp/RelayControlTF.h"
#include "net/packets/PvpPackets.h"
#include "net/packets/RelayPackets.h"
#include "net/packets/StagePackets.h"
#include "net/tcp/NetworkUtility.h"
#include "records/server/ListForms.h"
#include "records/stages/BattleResults.h"
#include "screens/title/ServerErrors.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/InvenTF.h"
#include "state/pvp/PvPStageTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/StageRows.h"
#include "triggers/engine/stage/QZTriggerSystem.h"

namespace game {

namespace {

// Where the box that tells of a failed report leads away, the battle ends with that: nobody knows how it counts.

/// A refusal carries no result, and the 0 in its place would read as a victory.
BattleResultType ResultOf(const HttpResponsePacket& response, std::int32_t finished) {
    return response.IsSuccess() ? static_cast<BattleResultType>(finished) : BattleResultType::Fail;
}

engine::Ref<QZMedal> FindOwnMedal(std::int64_t medalNo) {
    return InvenTF::Medals()->Search(unique::id::Create(medalNo));
}

std::shared_ptr<MedalInfo> MedalInfoOf(const QZMedal& medal, std::int32_t exp) {
    auto info = std::make_shared<MedalInfo>();
    info->medalNo = medal.uniqueID().osn;
    info->fennikID = medal.charListTableID();
    info->bRank = medal.baseRank();
    info->rank = medal.curRank();
    info->lv = medal.level();
    info->exp = exp;
    return info;
}

StageClearResultInfo::Medals GetMedalByMedalNo(const RecordList<MedalInfo>& medals,
                                               std::span<const std::int64_t> medalNo) {
    StageClearResultInfo::Medals found;
    for (const std::int64_t number : medalNo) {
        const auto medal = std::ranges::find_if(medals, [=](const auto& one) { return one->medalNo == number; });
        if (medal != medals.end()) found.push_back(*medal);
    }
    return found;
}

/// Numbers are each player's own, so a lent medal may have that of another here. 0 for such a slot.
auto OwnMedalNoOfDeck() {
    BattleDeckTF& decks = Holder<BattleDeckTF>();
    auto medalNo = decks.GetMedalNo();
    for (std::int32_t index = 0; index < BattleDeckTF::deckCount; ++index)
        if (decks.GetDeck(index)->actorUniqueID.usn != UserInfoTF::usn) medalNo.at(static_cast<size_t>(index)) = 0;
    return medalNo;
}

StageClearResultInfo::Medals GetStandAloneMedal() {
    StageClearResultInfo::Medals medals;
    for (const unique::id& id : Holder<DeckTF>().GetCurrentDeck())
        if (const engine::Ref<QZMedal> medal = InvenTF::Medals()->Search(id); medal && id.usn == UserInfoTF::usn)
            medals.push_back(MedalInfoOf(*medal, medal->exp()));
    return medals;
}

std::shared_ptr<StageClearResultInfo> MakeVictory(const BattleRuleTF& rules, StageClearResultInfo::Medals medals,
                                                  const std::shared_ptr<AllSimpleEventInfo>& events) {
    auto result = std::make_shared<StageClearResultInfo>();
    result->resultType = StageClearResultInfo::ResultType::Success;
    result->clearTime = rules.requestClearTime();
    result->isFriendCallUp = rules.isFriendCallUp();
    result->SetFeverEvents(events);
    result->medalList = std::move(medals);
    for (const std::shared_ptr<MedalInfo>& info : result->medalList) {
        LastMedalInfo& before = result->dicPrevInfo[info->medalNo];
        if (const engine::Ref<QZMedal> medal = FindOwnMedal(info->medalNo))
            before = {.level = medal->level(), .exp = medal->exp()};
    }
    return result;
}

std::shared_ptr<StageClearResultInfo> MakeTrainFailure(std::string_view hpInfo) {
    auto result = std::make_shared<StageClearResultInfo>();
    result->resultType = StageClearResultInfo::ResultType::TrainFail;
    result->stageType = TableEnum::StageType::Train;
    for (const auto& [medalNo, percent] : ListForms::ReadPairList(hpInfo)) {
        const engine::Ref<QZMedal> medal = FindOwnMedal(medalNo);
        if (!medal) continue;
        result->medalList.push_back(MedalInfoOf(*medal, 0));
        result->dicPrevInfo[medalNo].oriRemainHp = medal->remainHpRatio;
    }
    return result;
}

template <class Response>
std::shared_ptr<PvPStageClearResultInfo> MakeMatchResult(const Response& response, std::int32_t clearTime) {
    auto result = std::make_shared<PvPStageClearResultInfo>();
    result->myModifyPoint = response.myAddPoint;
    result->enemyModifyPoint = response.targetAddPoint;
    result->clearTime = clearTime;
    result->SetRewardItems(response.rewards);
    result->SetFeverEvents(response.events);
    return result;
}

std::int32_t CurrentStreakBonusCount() {
    return Holder<PeriodAccountEffectTF>().GetCountByAsyncStreakBonus();
}

/// One of the two players of a replay.
struct ReplaySide {
    std::int64_t userNo = 0;
    std::shared_ptr<PVPUserInfo> userInfo;
    std::int32_t addPoint = 0;

    std::shared_ptr<PVPUserInfo> ShownUserInfo() const {
        PvPStageTF::LocalizeNpcNick(userInfo);
        return userInfo;
    }
};

} // namespace

// The start

void BattleRuleTF::BeginPlay(std::int64_t key, std::int32_t stageID, std::int32_t cleared, bool friendCallUp) {
    doUpdate = true;
    gameKey = key;
    stageListTableID = stageID;
    isClearedStage = cleared;
    m_isFriendCallUp = friendCallUp;
    ResetGamePlayLog();
}

void BattleRuleTF::OnRecvStartStage(const StartStageResponse& response) {
    if (response.IsSuccess())
        BeginPlay(response.gameKey, response.stageID, response.cleared, response.isFriendCallUp != 0);
}

void BattleRuleTF::OnRecvStartStageForNewMedal(const StartStageForNewMedalResponse& response) {
    if (response.IsSuccess()) BeginPlay(response.gameKey, response.stageID, response.cleared, false);
}

void BattleRuleTF::OnRecvStartAsyncPvP(const NonSyncPVPStartResponse& response) {
    gameKey = response.gameKey;
    stageListTableID = response.stageID;
    prevStreakBonusCount = CurrentStreakBonusCount();
    ResetGamePlayLog();
}

void BattleRuleTF::OnRecvStartGame(const ResStartGame& message) {
    gameKey = message.gameKey;
    stageListTableID = message.roomInfo.stageID;
    ResetGamePlayLog(); // nothing resets it at the end of a live match
}

// The finish of a stage

/// A victory that the server hasn't counted is no defeat to the stage's script. The screen of victories, which it
/// opens, leads back.
void BattleRuleTF::EndPlay(const HttpResponsePacket& response) {
    m_isReportRefused = response.IsFail();
    m_isFriendCallUp = false;
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnCompleteBattle,
                             {response.IsSuccess() ? m_resultType : m_requestResultType});
    ResetGamePlayLog();
}

void BattleRuleTF::OnRecvFinishStage(const FinishStageResponse& response) {
    m_resultType = ResultOf(response, response.finishStage);
    if (ServerErrors::LeadsAway(response)) return;
    if (m_resultType == BattleResultType::Success) {
        m_resultInfo = MakeVictory(*this, GetMedalByMedalNo(response.medals, OwnMedalNoOfDeck()), response.events);
        m_resultInfo->useOverload = response.isOverloadMode != 0;
        m_resultInfo->SetRewardItems(response.rewards);
        if (const auto* stage =
                response.sInfo ? GTableMng::Instance().Key2Item<THStageList>(response.sInfo->stageID) : nullptr) {
            m_resultInfo->stageBaseExp = stage->charExp;
            m_resultInfo->stageType = stage->stageType;
        }
    }
    EndPlay(response);
}

void BattleRuleTF::OnRecvFinishStageForNewMedal(const FinishStageForNewMedalResponse& response) {
    m_resultType = ResultOf(response, response.finishStage);
    if (ServerErrors::LeadsAway(response)) return;
    if (m_resultType == BattleResultType::Success) {
        m_resultInfo = MakeVictory(*this, GetStandAloneMedal(), response.events);
        m_resultInfo->isStandAlone = true;
    }
    EndPlay(response);
}

void BattleRuleTF::OnRecvMurrowTrainFinish(const MurrowTrainFinishResponse& response) {
    m_resultType = ResultOf(response, response.finishStage);
    if (ServerErrors::LeadsAway(response)) return;
    if (m_resultType != BattleResultType::Success) {
        if (response.IsSuccess()) m_resultInfo = MakeTrainFailure(response.hpInfo);
        return EndPlay(response);
    }

    OnRecvFinishStage(response);
    if (!m_resultInfo) return;
    for (const std::shared_ptr<MedalInfo>& info : m_resultInfo->medalList)
        if (const engine::Ref<QZMedal> medal = FindOwnMedal(info->medalNo))
            m_resultInfo->dicPrevInfo[info->medalNo].oriRemainHp = medal->remainHpRatio;
}

// The finish of a match

void BattleRuleTF::OnRecvFinishAsyncPvP(const NonSyncPVPFinishResponse& response) {
    m_isReportRefused = response.IsFail();
    if (m_isReportRefused) return;
    m_resultType = static_cast<BattleResultType>(response.finished);
    m_pvpResultInfo = MakeMatchResult(response, m_requestClearTime);
    PvPStageClearResultInfo& result = *m_pvpResultInfo;
    result.myUserInfo = Holder<UserInfoTF>().CreateLocalUserCurrentPvPInfo();
    result.myUserInfo->rankInfo = response.nsMyRankInfo;
    result.enemyUserInfo = Holder<PvPStageTF>().asyncMatchList();
    if (result.enemyUserInfo) result.enemyUserInfo->rankInfo = response.nsTargetRankInfo;
    result.myOldRankInfo = response.nsMyOldRankInfo;
    const std::int32_t streakBonusCount = CurrentStreakBonusCount();
    result.conditionStreakBonusCnt = streakBonusCount - std::exchange(prevStreakBonusCount, streakBonusCount);
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnCompleteBattle, {m_resultType});
}

void BattleRuleTF::OnRecvFinishPvP(const SyncPVPFinishResponse& response) {
    m_resultType = ResultOf(response, response.finished);
    if (ServerErrors::LeadsAway(response)) return;
    m_isReportRefused = response.IsFail();
    m_pvpResultInfo = MakeMatchResult(response, response.clearTime);
    if (const auto* me = Holder<RelayControlTF>().GetRoomUserInfoByTeam(QZActor::localPlayerTeam))
        m_pvpResultInfo->myUserInfo =
            std::make_shared<PVPUserInfo>(NetworkUtility::ReplaceProtoBufPacketToClass<PVPUserInfo>(*me));
    m_pvpResultInfo->enemyUserInfo = response.targetUserInfo;
    QZTriggerSystem::OnEvent(TriggerEvent::EventType::OnCompleteBattle, {m_resultType});
}

void BattleRuleTF::OnRecvAsyncPvPRelay(const NonSyncPVPGetReplayDataResponse& response) {
    if (!response.IsSuccess() || !response.nsReplayData) return;
    const NonSyncPVPGetReplayDataResponse::ReplayDataInfo& replay = *response.nsReplayData;
    ReplaySide mine{replay.attakUserDetail ? replay.attakUserDetail->userNo : 0, replay.attackUserInfo,
                    replay.attackUserAddPoint};
    ReplaySide other{replay.defenceUserInfo ? replay.defenceUserInfo->userNo : 0, replay.defenceUserInfo,
                     replay.defenceUserAddPoint};
    // The replay of two strangers is seen from the attacker's side.
    if (mine.userNo != UserInfoTF::usn && other.userNo == UserInfoTF::usn) std::swap(mine, other);

    m_pvpResultInfo = std::make_shared<PvPStageClearResultInfo>();
    m_pvpResultInfo->myUserInfo = mine.ShownUserInfo();
    m_pvpResultInfo->enemyUserInfo = other.ShownUserInfo();
    m_pvpResultInfo->myModifyPoint = mine.addPoint;
    m_pvpResultInfo->enemyModifyPoint = other.addPoint;
    m_pvpResultInfo->clearTime = m_requestClearTime;
    m_pvpResultInfo->myOldRankInfo = replay.nsMyOldRankInfo;
    m_resultType = replay.winUserNo == mine.userNo    ? BattleResultType::Success
                   : replay.winUserNo == other.userNo ? BattleResultType::Fail
                                                      : BattleResultType::Draw;
}

} // namespace game
