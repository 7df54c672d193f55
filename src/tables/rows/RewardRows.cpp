/*
 * Lists the columns of the tables for rewards and for the ways to get items, in step with the
 * header's structs.
 */
#include "tables/rows/RewardRows.h"

namespace game {

// rewardListID leads to a column of THRewardList, not to its key, so several rows can make up one
// list.
CLASS_TABLE(THRewardGroup, FIELD(rewardType), FIELD(contentsID), FIELD(rewardListID), FIELD(prob))

CLASS_TABLE(THRewardList, FIELD(rewardListID), FIELD(itemType), FIELD(itemValue), FIELD(itemQtyMin), FIELD(itemQtyMax),
            FIELD(prob), FIELD(icon))

CLASS_TABLE(THObtain, FIELD(obtainValue), FIELD(itemType), FIELD(itemID), FIELD(obtainType), FIELD(obtainString),
            FIELD(itemGroup))

CLASS_TABLE(THObtainTypeRuleTest, FIELD(obtainType), FIELD(showGoButton), FIELD(backgroundSpriteAtlasName),
            FIELD(backgroundSpriteName), FIELD(scene), FIELD(ui), FIELD(deepLink))

} // namespace game
