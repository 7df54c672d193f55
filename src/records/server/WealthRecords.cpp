/*
 * Names the fields of the reward and balance records, and picks and totals granted rewards. Both
 * totals filter first and then sum what is left, so a reward of another type never reaches the
 * sum. The filters build new lists and leave the caller's list as it was.
 */
#include "records/server/WealthRecords.h"

#include "core/config/Config.h"

namespace game {

CLASS_TABLE(RewardInfo, FIELD(mailSend), FIELD(isn), FIELD(itemID), FIELD(qty), FIELD(itemType), FIELD(newYN),
            FIELD(refNo))
CLASS_TABLE(PostReward, FIELD(aType), FIELD(aID), FIELD(aQty))
CLASS_TABLE(AccountLevelInfo, FIELD(level), FIELD(exp))
CLASS_TABLE(CashInfo, FIELD(cash), FIELD(cashPay))
CLASS_TABLE(EnergyInfo, FIELD(energy), FIELD(energyMaxCount), FIELD(energyChargeTime))
CLASS_TABLE(BatteryInfo, FIELD(pvpBattery), FIELD(pvpMaxBattery), FIELD(pvpBatteryChargeTime))

namespace {

// Sums in 64 bits and clamps at the end: two rewards of 2000000000 give 2147483647, where a 32-bit
// sum would overflow. An empty list gives 0.
std::int32_t TotalQuantity(const RecordList<RewardInfo>& rewards) {
    std::int64_t total = 0;
    for (const auto& reward : rewards)
        total += reward->qty;
    return static_cast<std::int32_t>(std::clamp<std::int64_t>(total, INT32_MIN, INT32_MAX));
}

} // namespace

bool RewardInfo::IsNew() const {
    return newYN == 1 || Config::Instance().uiTestMode();
}

RecordList<RewardInfo> RewardInfo::FilterRewardInfo(const RecordList<RewardInfo>& rewards,
                                                    const ItemTypes& filterParams) {
    if (!rewards.IsPresent()) return {};
    std::vector<std::shared_ptr<RewardInfo>> found;
    // A type that is named twice in the filter still yields the reward once. The result shares the
    // reward objects with the input.
    for (const auto& reward : rewards)
        if (std::ranges::find(filterParams, reward->itemType) != filterParams.end()) found.push_back(reward);
    return found;
}

engine::NullableList<std::int64_t> RewardInfo::FilterRewardInfoUniqueID(const RecordList<RewardInfo>& rewards,
                                                                        const ItemTypes& filterParams) {
    // Without this check the vector below would turn an absent list into a present, empty one.
    if (!rewards.IsPresent()) return {};
    std::vector<std::int64_t> numbers;
    for (const auto& reward : FilterRewardInfo(rewards, filterParams))
        numbers.push_back(reward->isn);
    return numbers;
}

std::int32_t RewardInfo::GetTotalQtyByItemType(const RecordList<RewardInfo>& rewards, const ItemTypes& filterParams) {
    return TotalQuantity(FilterRewardInfo(rewards, filterParams));
}

std::int32_t RewardInfo::GetTotalQtyByItemID(const RecordList<RewardInfo>& rewards, std::int32_t itemID) {
    // Ids can repeat between item types, so the type is narrowed first. Goods 5 with quantity 100
    // and a medal 5 with quantity 1 total 100.
    RecordList<RewardInfo> goods = FilterRewardInfo(rewards, {TableEnum::ItemType::Goods});
    std::erase_if(goods, [itemID](const auto& reward) { return reward->itemID != itemID; });
    return TotalQuantity(goods);
}

} // namespace game
