/*
 * Lists the fields of the rows for items and inventory room; a THItemList leads on to THCharEquip
 * through upgradeType and to THRandomOption through its three option groups.
 */
#include "tables/rows/ItemRows.h"

namespace game {

// Numbers default to 0, which has a meaning in stackQty and sellPrice: no such kind, and not for
// sale.
CLASS_TABLE(THItemList, FIELD(itemType), FIELD(grade), FIELD(stackQty), FIELD(sellPrice), FIELD(inven), FIELD(icon),
            FIELD(name), FIELD(desc), FIELD(useValue), FIELD(upgradeType), FIELD(optionGroup1), FIELD(optionGroup2),
            FIELD(optionGroup3), FIELD(skillAbilityID1), FIELD(itemGroup), FIELD(conditionSkillId),
            FIELD(privateCharID), FIELD(equipGradeGroup))

CLASS_TABLE(THInvenExtend, FIELD(invenType), FIELD(invenSlot), FIELD(plusSlot), FIELD(itemType), FIELD(itemValue),
            FIELD(itemQty))

CLASS_TABLE(THNoticeCoinList, FIELD(idx), FIELD(name), FIELD(icon), FIELD(pickID))

CLASS_TABLE(THLockStateRuleTest, FIELD(lockState), FIELD(title), FIELD(bulletSpriteAtlasName), FIELD(bulletSpriteName))

} // namespace game
