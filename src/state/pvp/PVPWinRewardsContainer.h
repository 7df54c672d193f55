/// The rewards that wins in one kind of PvP earn step by step, and the wait until they can be earned again.
#pragma once

#include "records/server/PvpRecords.h"

namespace game {

class PVPWinRewardsContainer {
public:
    using RewardRef = std::shared_ptr<PVPWinReward>;

    void Set(std::int64_t count, std::int64_t nextTime, std::vector<RewardRef> rewards);
    void Reset() { *this = {}; }
    void SetRewardCount(std::int64_t count) { m_rewardCount = count; }
    void SetNextRewardTime(std::int64_t time) { m_nextRewardTime = time; }

    /// By the wins that they take.
    const std::vector<RewardRef>& listRewardGroup() const { return m_rewards; }
    std::int32_t Count() const { return static_cast<std::int32_t>(m_rewards.size()); }
    std::int32_t WinCount() const { return static_cast<std::int32_t>(m_rewardCount); }
    /// The index of the first step that isn't reached; `Count` when all are.
    std::int32_t CurrentStep() const;
    /// The wins that a step takes; -1 where there is none.
    std::int32_t GetWinStepByIndex(std::int32_t index) const;
    // Null where there is none.
    RewardRef Item(std::int32_t index) const;
    RewardRef GetWinReward(std::int32_t winCount) const;

    std::int64_t NextRewardTime() const { return m_nextRewardTime; }
    /// Whether the wait is over.
    bool CooltimeCheck() const { return m_nextRewardTime < ServerNow(); }
    std::int64_t RemainTime() const;
    std::string RemainTimeText() const;
    /// What it costs to end the wait: the price for each interval of it that has begun.
    std::int32_t Price(std::int32_t price, std::int32_t interval) const;

private:
    std::vector<RewardRef> m_rewards;
    std::int64_t m_nextRewardTime = 0;
    std::int64_t m_rewardCount = 0;
};

} // namespace game
