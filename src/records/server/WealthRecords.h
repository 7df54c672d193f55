/// What a command has granted, and the balances after it.
#pragma once

#include "records/server/ServerRecord.h"
#include "tables/TableEnum.h"

namespace game {

/// One thing that a command has granted.
struct RewardInfo {
    ENGINE_RECORD(RewardInfo)
    bool mailSend = false;   ///< It went to the mailbox, so the reply has no medal or item for it.
    std::int64_t isn = 0;    ///< The number of the medal or item in the same reply.
    std::int32_t itemID = 0; ///< In its table. For goods, the kind of wealth.
    std::int32_t qty = 0;
    TableEnum::ItemType itemType{};
    std::int32_t newYN = 0;
    std::int64_t refNo = 0; ///< Shared by what came out of one package, box, mail or quest.

    /// Everything is new in the interface's test mode.
    bool IsNew() const;
    bool IsNewMedal() const { return IsNew() && itemType == TableEnum::ItemType::Char; }

    // These look only at rewards of the given types, in their order. Absent rewards give an absent list.

    using ItemTypes = std::vector<TableEnum::ItemType>;
    static RecordList<RewardInfo> FilterRewardInfo(const RecordList<RewardInfo>& rewards,
                                                   const ItemTypes& filterParams);
    static engine::NullableList<std::int64_t> FilterRewardInfoUniqueID(const RecordList<RewardInfo>& rewards,
                                                                       const ItemTypes& filterParams);
    static std::int32_t GetTotalQtyByItemType(const RecordList<RewardInfo>& rewards, const ItemTypes& filterParams);
    /// The amount of one kind of wealth. A medal or item that has the same id doesn't count.
    static std::int32_t GetTotalQtyByItemID(const RecordList<RewardInfo>& rewards, std::int32_t itemID);
};

/// What a mail, a notice or a season offers.
struct PostReward {
    ENGINE_RECORD(PostReward)
    std::int32_t aType = 0; ///< An item type.
    std::int64_t aID = 0;
    std::int32_t aQty = 0;
};

struct AccountLevelInfo {
    ENGINE_RECORD(AccountLevelInfo)
    std::int32_t level = 0;
    std::int64_t exp = 0;
};

struct CashInfo {
    ENGINE_RECORD(CashInfo)
    std::int64_t cash = 0;
    std::int64_t cashPay = 0; ///< The paid share, which is kept apart.
};

struct EnergyInfo {
    ENGINE_RECORD(EnergyInfo)
    std::int32_t energy = 0;
    std::int32_t energyMaxCount = 0;   ///< Where recharging stops.
    std::int64_t energyChargeTime = 0; ///< The time of the next step.
};

struct BatteryInfo {
    ENGINE_RECORD(BatteryInfo)
    std::int32_t pvpBattery = 0;
    std::int32_t pvpMaxBattery = 0;
    std::int64_t pvpBatteryChargeTime = 0;
};

} // namespace game
