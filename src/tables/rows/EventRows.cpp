/*
 * Lists the fields of the rows for events, bonuses, trophies and logs. THLoginBonus holds two
 * rewards of a kind, a value and an amount, the second in its bonus fields, and THTermService
 * holds one. THEventRewardList has no kind, only a value and a probability for its stage.
 */
#include "tables/rows/EventRows.h"

namespace game {

// startTime and endTime stay text in the row, not a time type.
CLASS_TABLE(THEventBanner, FIELD(step), FIELD(name), FIELD(desc), FIELD(bannerImg), FIELD(UILinkType), FIELD(directBtn),
            FIELD(startTime), FIELD(endTime), FIELD(questID))

CLASS_TABLE(THEventLog, FIELD(eventType), FIELD(goalValueType), FIELD(CompareType), FIELD(goalValue), FIELD(ItemQty),
            FIELD(repeat), FIELD(itemType))

CLASS_TABLE(THEventRewardList, FIELD(stageID), FIELD(itemValue), FIELD(prob))

CLASS_TABLE(THLoginBonus, FIELD(rewardID), FIELD(category), FIELD(day), FIELD(specialDay), FIELD(itemType),
            FIELD(itemValue), FIELD(itemQty), FIELD(mailMsg), FIELD(mailTitle), FIELD(bonusItemType),
            FIELD(bonusItemValue), FIELD(bonusItemQty))

CLASS_TABLE(THTermService, FIELD(fixedTermAbilityID), FIELD(step), FIELD(itemType), FIELD(itemValue), FIELD(itemQty),
            FIELD(name), FIELD(desc))

CLASS_TABLE(THTrophyTable, FIELD(prefabName), FIELD(questID), FIELD(unlockType), FIELD(unlockValue1),
            FIELD(unlockValue2))

CLASS_TABLE(THFunnelLog, FIELD(logID), FIELD(logDetailID), FIELD(logKey), FIELD(logValue))

} // namespace game
