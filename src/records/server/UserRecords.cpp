/*
 * Describes accounts, friends and profiles to the engine, so that they can be filled by key.
 * Answers such as IsNew() and isSystemFriend() are worked out from listed fields and have no entry
 * of their own. The same facts can sit at different depths: UserProfile holds tier and point
 * directly, while FriendInfo has them inside rankInfo, which may be null.
 */
#include "records/server/UserRecords.h"

namespace game {

// isNew is listed as the number that travels, and IsNew() takes anything but 0 as true.
CLASS_TABLE(LoginAccountInfo, FIELD(lastLoginTime), FIELD(userNo), FIELD(isNew), FIELD(nick), FIELD(gold), FIELD(cash),
            FIELD(cashPay), FIELD(exp), FIELD(level), FIELD(energy), FIELD(energyMaxCount), FIELD(energyChargeTime),
            FIELD(pvpBattery), FIELD(pvpMaxBattery), FIELD(pvpBatteryChargeTime), FIELD(fsPnt), FIELD(pvpCoin),
            FIELD(maxMedalCnt), FIELD(maxInvenCnt), FIELD(lastStageID), FIELD(lastMainQuestID), FIELD(avatarInfo),
            FIELD(frameID), FIELD(introMessage), FIELD(titleMedalNo), FIELD(lobbyData), FIELD(userType))
CLASS_TABLE(UserSlot, FIELD(slot), FIELD(userNo), FIELD(nick), FIELD(avatarInfo), FIELD(frameID), FIELD(lastLoginTime),
            FIELD(level), FIELD(userTag), FIELD(blockMessageNo), FIELD(blockExpiringDate))
CLASS_TABLE(PeriodSkillInfo, FIELD(id), FIELD(stageType), FIELD(expireTime), FIELD(rewardCount))
CLASS_TABLE(PVPUserRank, FIELD(userNo), FIELD(seasonID), FIELD(tier), FIELD(rank), FIELD(point), FIELD(totalUser))
CLASS_TABLE(FriendInfo, FIELD(userNo), FIELD(nick), FIELD(level), FIELD(lastLoginTime), FIELD(ngTime), FIELD(ntTime),
            FIELD(receivedTime), FIELD(rankInfo), FIELD(avatarInfo), FIELD(frameID), FIELD(introMessage),
            FIELD(userTag), FIELD(medal), FIELD(items), FIELD(newState), FIELD(isCoolTimeNewMark))
CLASS_TABLE(UserProfile, FIELD(userNo), FIELD(nick), FIELD(avatarInfo), FIELD(frameID), FIELD(level), FIELD(userTag),
            FIELD(introMessage), FIELD(tier), FIELD(point))
CLASS_TABLE(UserLikeItInfo, FIELD(fromLikeIt))
CLASS_TABLE(FriendshipPointInfo, FIELD(userNo), FIELD(mailGiftExpireTime), FIELD(mailTakenExpireTime))

} // namespace game
