/*
 * Turns table rows, server rewards and pairs of type and code into the records that cells show.
 * Rows and server rewards share one template, which chooses between a medal and a general item.
 * The overload for a type and a code has its own switch, where None gives a blank record and not a
 * medal. The overload for a quest or stage gathers rows through `RewardRowsOf` and converts them
 * one by one.
 */
#include "records/items/RewardData.h"

#include "records/items/PeriodSkillData.h"
#include "records/medals/MedalData.h"
#include "records/server/WealthRecords.h"
#include "state/Holder.h"
#include "state/shop/ShopTF.h"
#include "tables/GTableMng.h"

namespace game {

namespace {

// Drops the answer of `Set`, so a source that it refuses still yields a record and not null.
template <class Record, class... Source>
std::shared_ptr<BaseItemData> RecordSetFrom(const Source&... source) {
    const auto record = std::make_shared<Record>();
    record->Set(source...);
    return record;
}

/// A row or a server's reward that names no type is a medal.
template <class Source>
std::shared_ptr<BaseItemData> RecordOfReward(const Source* source) {
    if (!source) return std::make_shared<RewardItemData>();
    const bool isMedal = source->itemType == TableEnum::ItemType::Char || source->itemType == TableEnum::ItemType::None;
    return isMedal ? RecordSetFrom<MedalData>(*source) : RecordSetFrom<RewardItemData>(*source);
}

} // namespace

std::vector<const THRewardList*> RewardRowsOf(TableEnum::rewardType rewardType, std::int32_t contentsID) {
    const GTableMng& tables = GTableMng::Instance();
    std::vector<const THRewardList*> rows;
    // The id alone doesn't settle the type of content, so the groups found by it are filtered by
    // type.
    for (const THRewardGroup* group : tables.Value2Items<THRewardGroup>("contentsID", contentsID))
        if (group->rewardType == rewardType)
            rows.push_back(tables.Value2Item<THRewardList>("rewardListID", group->rewardListID));
    return rows;
}

std::vector<std::shared_ptr<BaseItemData>> BaseItemData::GetRewardData(TableEnum::rewardType rewardType,
                                                                       std::int32_t contentsID, std::int32_t exp) {
    std::vector<std::shared_ptr<BaseItemData>> records;
    // Experience comes first in the list, and 0 adds no entry.
    if (exp != 0) {
        const auto experience = std::make_shared<RewardItemData>();
        experience->SetExp(exp);
        records.push_back(experience);
    }
    // A null row must be skipped here, because converting it would add an empty record to the
    // list.
    for (const THRewardList* row : RewardRowsOf(rewardType, contentsID))
        if (row) records.push_back(GetRewardData(row));
    return records;
}

std::shared_ptr<BaseItemData> BaseItemData::GetRewardData(const THRewardList* row) {
    return RecordOfReward(row);
}

std::shared_ptr<BaseItemData> BaseItemData::GetRewardData(const std::shared_ptr<RewardInfo>& reward) {
    return RecordOfReward(reward.get());
}

std::shared_ptr<BaseItemData> BaseItemData::GetRewardData(TableEnum::ItemType itemType, std::int32_t itemCode,
                                                          std::int32_t quantity) {
    switch (itemType) {
    case TableEnum::ItemType::None:
        return std::make_shared<BaseItemData>();
    case TableEnum::ItemType::Shop_Bonus: {
        const engine::Ref<ShopTF> shop = FindHolder<ShopTF>();
        const std::shared_ptr<ShopBonusInfo> bonus = shop ? shop->GetBonusItem(itemCode) : nullptr;
        // The code names a bonus, not an item: the record takes the bonus's own item and total
        // quantity. Without the shop or the bonus it stays empty.
        return bonus ? RecordSetFrom<RewardItemData>(bonus->itemValue, 0, bonus->totalQty())
                     : std::make_shared<RewardItemData>();
    }
    case TableEnum::ItemType::Char:
        return RecordSetFrom<CharacterData>(GTableMng::Instance().Key2Item<THCharList>(itemCode), unique::id::zero,
                                            quantity);
    case TableEnum::ItemType::Shop_Ability: {
        const auto effect = std::make_shared<PeriodSkillData>();
        // The quantity isn't used for an ability.
        effect->SetAbility(itemType, itemCode);
        return effect;
    }
    default:
        return RecordSetFrom<RewardItemData>(itemCode, 0, quantity);
    }
}

} // namespace game
