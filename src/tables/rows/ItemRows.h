/// Items and the room for them.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// An item.
struct THItemList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THItemList, TableHeaderInt)
    TableEnum::ItemType itemType{};
    int32_t grade = 0;
    int32_t stackQty = 0;  ///< 1: every piece stands alone; 0: no such kind
    int32_t sellPrice = 0; ///< 0: can't be sold
    TableEnum::Inven inven{};
    std::string_view icon;
    std::string_view name;
    std::string_view desc;
    int32_t useValue = 0;     ///< what it gives, as the kind of item says
    int32_t upgradeType = 0;  ///< THCharEquip.upgradeType; above 0 it can be enchanted
    int32_t optionGroup1 = 0; ///< THRandomOption.optionGroup, as the next two
    int32_t optionGroup2 = 0;
    int32_t optionGroup3 = 0;
    int32_t skillAbilityID1 = 0;  ///< THSkillAbility
    int32_t itemGroup = 0;        ///< equipment that a recipe or route takes as the same
    int32_t conditionSkillId = 0; ///< THConditionSkill; 0 or less for none
    int32_t privateCharID = 0;    ///< THCharList that alone may use it
    int32_t equipGradeGroup = 0;
};

/// A step by which an inventory grows.
struct THInvenExtend : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THInvenExtend, TableHeaderInt)
    TableEnum::InvenType invenType{};
    int32_t invenSlot = 0; ///< slots at which this step is offered
    int32_t plusSlot = 0;
    TableEnum::ItemType itemType{};
    int32_t itemValue = 0; ///< kind of wealth; 0 if it can't grow further
    int32_t itemQty = 0;   ///< the price
};

/// A notice on a coin of the random picks.
struct THNoticeCoinList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THNoticeCoinList, TableHeaderInt)
    int32_t idx = 0;
    std::string_view name;
    std::string_view icon;
    int32_t pickID = 0;
};

/// How the screen that leads to unlocking a medal shows one reason.
struct THLockStateRuleTest : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THLockStateRuleTest, TableHeaderInt)
    TableEnum::LockState_Test lockState{}; ///< a single bit
    std::string_view title;
    std::string_view bulletSpriteAtlasName; ///< "bulletPath" in files
    std::string_view bulletSpriteName;      ///< "bulletFileName" in files
};

} // namespace game
