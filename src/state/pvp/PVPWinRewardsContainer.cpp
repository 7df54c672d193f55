/*
 * Keeps the rewards sorted by the wins they take and measures the wait against the server's time.
 * Set does the sorting, and the search in CurrentStep relies on it.
 */
#include "state/pvp/PVPWinRewardsContainer.h"

#include "core/time/TimeUtility.h"
#include "core/util/SafeGet.h"
#include "records/RecordLists.h"

#include <algorithm>

namespace game {

void PVPWinRewardsContainer::Set(std::int64_t count, std::int64_t nextTime, std::vector<RewardRef> rewards) {
    m_rewardCount = count;
    m_nextRewardTime = nextTime;
    m_rewards = std::move(rewards);
    SortRecords(m_rewards, &PVPWinReward::Step);
}

// With steps at 1, 3 and 5 wins, 3 wins give index 2: a step whose wins are just met counts as
// reached.
std::int32_t PVPWinRewardsContainer::CurrentStep() const {
    return static_cast<std::int32_t>(std::ranges::upper_bound(m_rewards, WinCount(), {}, &PVPWinReward::Step) -
                                     m_rewards.begin());
}

std::int32_t PVPWinRewardsContainer::GetWinStepByIndex(std::int32_t index) const {
    const RewardRef reward = Item(index);
    return reward ? reward->Step() : -1;
}

auto PVPWinRewardsContainer::Item(std::int32_t index) const -> RewardRef {
    return SundriesFunc::SafeGet(m_rewards, index);
}

auto PVPWinRewardsContainer::GetWinReward(std::int32_t winCount) const -> RewardRef {
    return FindRecord(m_rewards, winCount, &PVPWinReward::Step);
}

std::int64_t PVPWinRewardsContainer::RemainTime() const {
    const std::int64_t now = std::max<std::int64_t>(ServerNow(), 0);
    return m_nextRewardTime > now ? m_nextRewardTime - now : 0;
}

std::string PVPWinRewardsContainer::RemainTimeText() const {
    return TimeUtility::GetShortTimeString(RemainTime(), TimeUtility::Digits::Two);
}

// A wait of 1500 with an interval of 600 costs three times the price, one of 1200 twice: taking 1
// off first keeps an exact multiple from counting one more. A wait within one interval, even one
// that is over, costs the price once. The unsigned product wraps where a signed one would be
// undefined.
std::int32_t PVPWinRewardsContainer::Price(std::int32_t price, std::int32_t interval) const {
    const std::int64_t remaining = RemainTime();
    if (interval <= 0 || remaining <= interval) return price;
    const std::int64_t intervals = (remaining - 1) / interval + 1;
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(price) * static_cast<std::uint32_t>(intervals));
}

} // namespace game
