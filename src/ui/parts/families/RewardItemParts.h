/// The parts that show an item with an amount.
#pragma once

#include "ui/parts/families/CharacterParts.h"

namespace game::Parts::RewardItems {

// Each of the three fills the piece of that kind on its own object.

/// Hidden without a NewMarkPrefabParts.
class IsNewRewardItem : public SetByRewardItem {
    LEAF_PART(IsNewRewardItem, SetByRewardItem)
};

class RewardItemGrade : public SetByRewardItem {
    LEAF_PART(RewardItemGrade, SetByRewardItem)
};

/// A number, a range, or how many of a stack are chosen; empty for a single piece of what doesn't stack.
class RewardItemQuantity : public SetByRewardItem {
    LEAF_PART(RewardItemQuantity, SetByRewardItem)
};

NAMED_CLASS(RewardItemPrivateUse, Characters::PrivateUseBy<SetByRewardItem>)

/// An icon and an amount within another cell: a price. Its holder passes on only its first record.
NAMED_CLASS(GoodsQuantity, SetToAllRewardItemComponentsWithType<RewardItemData>)
NAMED_CLASS(GoodsQuantityPrefabParts, PrefabPartsWithSetToAllComponents<GoodsQuantity>)

} // namespace game::Parts::RewardItems
