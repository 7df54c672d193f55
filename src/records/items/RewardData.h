/// What the tables promise as rewards. `BaseItemData::GetRewardData` turns rewards into records for cells.
#pragma once

#include "tables/rows/RewardRows.h"

#include <vector>

namespace game {

/// The first row of each reward list of a quest, stage or page, in the table's order; null for a list without rows.
std::vector<const THRewardList*> RewardRowsOf(TableEnum::rewardType rewardType, std::int32_t contentsID);

} // namespace game
