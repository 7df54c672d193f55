/*
 * Lists the fields of the packets for fights against a recorded defence, for real-time fights and
 * for friendly matches. Each table pairs one struct of the header with the names of its members.
 * Both fight modes have commands to enter the lobby, set a deck, finish a fight and reset the
 * rewards. They differ in who states the outcome: NonSyncPVPFinishRequest carries finished,
 * clearTime and replayData, while SyncPVPFinishRequest has none of these and its reply brings
 * finished and clearTime. The friendly-match commands ask, accept, deny and cancel, and name the
 * other player by targetUserNo.
 */
#include "net/packets/PvpPackets.h"

namespace game {

// A new member needs its FIELD here even when the twin struct of the other mode has one, since
// neither derives from the other. The reward fields differ by one word, as in
// nextNonSyncPVPRewardTime and nextSyncPVPRewardTime, while nsOperate and nsMyRankInfo are in both
// lobby replies under the same name. ReplayDataInfo is nested in its reply, so it uses
// CLASS_TABLE_NAMED, which takes a dotted name as text beside the C++ name.
// ChangeSyncPVPDeckResponse and CancelFriendlyMatchResponse have tables without fields of their
// own.
CLASS_TABLE(NonSyncPVPEnterLobbyRequest)
CLASS_TABLE(NonSyncPVPEnterLobbyResponse, FIELD(nsOperate), FIELD(nsMyPVPInfo), FIELD(nsMyRankInfo), FIELD(nsMatchList),
            FIELD(nsNpcList), FIELD(userPeriodSkillList), FIELD(pbInfo), FIELD(events), FIELD(pvpWeeklyReward),
            FIELD(defenseHistoryNew), FIELD(nextNonSyncPVPRewardTime), FIELD(nonSyncPVPRewardCount),
            FIELD(nonSyncPVPRewardList))
CLASS_TABLE(NonSyncPVPRefreshMatchListRequest)
CLASS_TABLE(NonSyncPVPRefreshMatchListResponse, FIELD(nsMyPVPInfo), FIELD(nsMyRankInfo), FIELD(nsMatchList),
            FIELD(cInfo), FIELD(gold))
CLASS_TABLE(NonSyncPVPGetMatchUserDetailRequest, FIELD(targetUserNo))
CLASS_TABLE(NonSyncPVPChangeDefenceDeckRequest, FIELD(medalNo1), FIELD(medalNo2), FIELD(medalNo3), FIELD(medalNo4),
            FIELD(medalNo5), FIELD(medalNo6))
CLASS_TABLE(NonSyncPVPStartRequest, FIELD(targetUserNo), FIELD(medalNo1), FIELD(medalNo2), FIELD(medalNo3),
            FIELD(medalNo4), FIELD(medalNo5), FIELD(medalNo6))
CLASS_TABLE(NonSyncPVPStartResponse, FIELD(stageID), FIELD(gameKey), FIELD(pbInfo))
CLASS_TABLE(NonSyncPVPFinishRequest, FIELD(finished), FIELD(clearTime), FIELD(gameKey), FIELD(replayData), FIELD(kqz),
            FIELD(uqz), FIELD(udm), FIELD(acsk), FIELD(tgsk), FIELD(qitem))
CLASS_TABLE(NonSyncPVPFinishResponse, FIELD(finished), FIELD(myAddPoint), FIELD(targetAddPoint), FIELD(nsMyPVPInfo),
            FIELD(userPeriodSkillList), FIELD(nsMyRankInfo), FIELD(nsTargetRankInfo), FIELD(nsMyOldRankInfo),
            FIELD(medals), FIELD(items), FIELD(rewards), FIELD(gold), FIELD(fsPnt), FIELD(pvpCoin), FIELD(lvInfo),
            FIELD(cInfo), FIELD(eInfo), FIELD(pbInfo), FIELD(events), FIELD(nextNonSyncPVPRewardTime),
            FIELD(nonSyncPVPRewardCount), FIELD(spInfo))
CLASS_TABLE(NonSyncPVPRewardResetRequest)
CLASS_TABLE(NonSyncPVPRewardResetResponse, FIELD(nextNonSyncPVPRewardTime), FIELD(nonSyncPVPRewardCount), FIELD(cInfo))
CLASS_TABLE(NonSyncPVPGetHistoryListRequest)
CLASS_TABLE(NonSyncPVPGetHistoryListResponse, FIELD(nsHistory), FIELD(defenseHistoryNew))
CLASS_TABLE(NonSyncPVPGetTopRankListRequest, FIELD(tier))
CLASS_TABLE(NonSyncPVPGetTopRankListResponse, FIELD(nsTopRankList), FIELD(nsMyRankInfo), FIELD(nsFriendList))
CLASS_TABLE(NonSyncPVPGetReplayDataRequest, FIELD(replayID))
CLASS_TABLE_NAMED("NonSyncPVPGetReplayDataResponse.ReplayDataInfo", NonSyncPVPGetReplayDataResponse::ReplayDataInfo,
                  FIELD(attakUserDetail), FIELD(defenceUserDetail), FIELD(winUserNo), FIELD(attackUserAddPoint),
                  FIELD(defenceUserAddPoint), FIELD(stageID), FIELD(attackUserInfo), FIELD(defenceUserInfo),
                  FIELD(nsMyOldRankInfo), FIELD(replayData))
CLASS_TABLE(NonSyncPVPGetReplayDataResponse, FIELD(nsReplayData))
CLASS_TABLE(SyncPVPEnterLobbyRequest)
CLASS_TABLE(SyncPVPEnterLobbyResponse, FIELD(nsOperate), FIELD(nsMyRankInfo), FIELD(friends),
            FIELD(userPeriodSkillList), FIELD(pbInfo), FIELD(events), FIELD(syncPvpServer), FIELD(nextRewardTime),
            FIELD(nextSyncPVPRewardTime), FIELD(syncPVPRewardCount), FIELD(syncPVPRewardList))
CLASS_TABLE(ChangeSyncPVPDeckRequest, FIELD(medalNo1), FIELD(medalNo2), FIELD(medalNo3), FIELD(medalNo4),
            FIELD(medalNo5), FIELD(medalNo6))
CLASS_TABLE(ChangeSyncPVPDeckResponse)
CLASS_TABLE(SyncPVPFinishRequest, FIELD(gameKey), FIELD(kqz), FIELD(uqz), FIELD(udm), FIELD(acsk), FIELD(tgsk),
            FIELD(qitem))
CLASS_TABLE(SyncPVPFinishResponse, FIELD(finished), FIELD(myAddPoint), FIELD(targetAddPoint),
            FIELD(userPeriodSkillList), FIELD(clearTime), FIELD(targetUserInfo), FIELD(nextSyncPVPRewardTime),
            FIELD(syncPVPRewardCount), FIELD(medals), FIELD(items), FIELD(rewards), FIELD(gold), FIELD(fsPnt),
            FIELD(pvpCoin), FIELD(lvInfo), FIELD(cInfo), FIELD(eInfo), FIELD(pbInfo), FIELD(events))
CLASS_TABLE(SyncPVPRewardResetRequest)
CLASS_TABLE(SyncPVPRewardResetResponse, FIELD(nextSyncPVPRewardTime), FIELD(syncPVPRewardCount), FIELD(cInfo))
CLASS_TABLE(FriendlyMatchRequest, FIELD(targetUserNo), FIELD(host), FIELD(port), FIELD(nick), FIELD(avatarInfo),
            FIELD(frameID))
CLASS_TABLE(FriendlyMatchResponse, FIELD(targetUserNo))
CLASS_TABLE(AcceptFriendlyMatchRequest, FIELD(targetUserNo))
CLASS_TABLE(AcceptFriendlyMatchResponse, FIELD(targetUserNo))
CLASS_TABLE(DenyFriendlyMatchRequest, FIELD(targetUserNo), FIELD(reason))
CLASS_TABLE(DenyFriendlyMatchResponse, FIELD(targetUserNo))
CLASS_TABLE(CancelFriendlyMatchRequest, FIELD(targetUserNo))
CLASS_TABLE(CancelFriendlyMatchResponse)

} // namespace game
