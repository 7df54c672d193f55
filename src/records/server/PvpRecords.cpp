/*
 * Describes the PvP records to the engine, so that they can be filled from replies by key. A key
 * is the member's name letter for letter, as in rewardEndime, so renaming a member changes what is
 * read. Records built on PVPUserInfo list just what they add, which leaves PVPMatchingFriendInfo
 * with an empty table.
 */
#include "records/server/PvpRecords.h"

namespace game {

// Only slot is listed, because the other fields belong to the table of MedalInfo.
CLASS_TABLE_NAMED("PVPTargetUserDetail.Medal", PVPTargetUserDetail::Medal, FIELD(slot))
CLASS_TABLE(PVPTargetUserDetail, FIELD(userNo), FIELD(medals), FIELD(items))
CLASS_TABLE(PVPUserInfo, FIELD(userNo), FIELD(nick), FIELD(level), FIELD(rankInfo), FIELD(avatarInfo), FIELD(frameID),
            FIELD(introMessage), FIELD(userTag), FIELD(isMine), FIELD(isRefresh))
CLASS_TABLE(PVPHistoryInfo, FIELD(historyID), FIELD(replyID), FIELD(targetUserNo), FIELD(pvpResult), FIELD(addValue),
            FIELD(time), FIELD(attackType), FIELD(defenseNew))
CLASS_TABLE(PVPMatchingUserInfo, FIELD(rewards), FIELD(nsTargetDetail), FIELD(stageID), FIELD(userAI))
CLASS_TABLE(PVPMatchingNpcInfo, FIELD(nextBattleTime), FIELD(rewards))
CLASS_TABLE(PVPMatchingFriendInfo)
CLASS_TABLE(PVPOperation, FIELD(rankSeasonID), FIELD(rankStartTime), FIELD(rankEndTime), FIELD(rewardStartTime),
            FIELD(rewardEndime))
CLASS_TABLE(PVPUserPlay, FIELD(curWinCnt), FIELD(curLoseCnt), FIELD(curDrawCnt), FIELD(totalWinCnt),
            FIELD(totalLoseCnt), FIELD(totalDrawCnt), FIELD(winStreakCnt))
CLASS_TABLE(PVPWeeklyReward, FIELD(rankInfo), FIELD(rewards))
CLASS_TABLE(PVPWinReward, FIELD(itemID), FIELD(itemType), FIELD(qty), FIELD(rewardCount))

} // namespace game
