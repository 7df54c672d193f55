/*
 * Copies rewards and bonus events into a battle's result, and compares the player's PvP tier
 * before and after it.
 */
#include "records/stages/BattleResults.h"

#include "core/config/Config.h"

namespace game {

void StageClearBaseResultInfo::SetRewardItems(const RecordList<RewardInfo>& rewards) {
    listRewardItem.assign(rewards.begin(), rewards.end());
}

void StageClearBaseResultInfo::SetFeverEvents(const std::shared_ptr<AllSimpleEventInfo>& info) {
    // Cleared first, so that null info doesn't leave the events of an earlier call.
    feverEvents.clear();
    if (info) feverEvents.assign(info->apEvents.begin(), info->apEvents.end());
}

bool PvPStageClearResultInfo::IsTierUp() const {
    if (Config::Instance().uiTestMode()) return true;
    // Going from tier 3 to tier 2 is a rise. If either rank is missing, the answer is false.
    return myOldRankInfo && myUserInfo && myUserInfo->rankInfo && myUserInfo->rankInfo->tier < myOldRankInfo->tier;
}

std::int32_t PvPStageClearResultInfo::GetBeforeTier() const {
    return !Config::Instance().uiTestMode() && myOldRankInfo ? myOldRankInfo->tier : 0;
}

} // namespace game
