/*
 * Registers, for the engine's tables, the enumerations and selector records that let a template
 * list objects per enum value. Each OBJECT_SELECTOR_TABLES line expands to two class tables: one
 * for the entry, with enumValue, mappedObjects and the extra FIELDs named here, and one for the
 * selector, with dataList alone. currentEnumValue is in neither, so it starts at the zero
 * enumerator until Set is called.
 */
#include "ui/components/misc/ObjectSelectors.h"

#include "tables/localize/LocalizeText.h"

namespace game {

// MedalDetailViewType and SellType are declared in this module's header, the others outside it. An
// enumerator added to one of them needs its MEMBER here as well to be in the table.
ENUM_TABLE(AttendanceRewardGrade, MEMBER(Normal), MEMBER(Special), MEMBER(SuperSpecial))
ENUM_TABLE(MedalDetailViewType, MEMBER(Mine), MEMBER(Opponent), MEMBER(Story), MEMBER(NotGet), MEMBER(Other),
           MEMBER(FriendInven), MEMBER(InGacha), MEMBER(SeasonPass))
ENUM_TABLE(ShopType, MEMBER(Lobby), MEMBER(PVP), MEMBER(Battle))
ENUM_TABLE(SellType, MEMBER(None), MEMBER(Sale), MEMBER(Best), MEMBER(New), MEMBER(Limited))
ENUM_TABLE(CollectionGroupRewardState, MEMBER(InProgress), MEMBER(Rewardable), MEMBER(Rewarded), MEMBER(NoReward))
ENUM_TABLE(CollectionState, MEMBER(None), MEMBER(NotGet), MEMBER(Get))
ENUM_TABLE(CollectionType, MEMBER(General), MEMBER(Legendary))

OBJECT_SELECTOR_TABLES(CollectionRewardStateObjSelector, CollectionRewardStateObjSelectorData)
OBJECT_SELECTOR_TABLES(CollectionStateObjSelector, CollectionStateObjSelectorData)
OBJECT_SELECTOR_TABLES(PageTypeSelectObject, PageTypeSelectObjectData)
OBJECT_SELECTOR_TABLES(GoodsCategorySelector, GoodsCategorySelectorData)
OBJECT_SELECTOR_TABLES(SellTypeSelector, SellTypeSelectorData)
OBJECT_SELECTOR_TABLES(AttendanceRewardGradeSelect, AttendanceRewardGradeSelectData, FIELD(text))
OBJECT_SELECTOR_TABLES(CollectionTypeObjSelector, CollectionTypeObjSelectorData, FIELD(titleBarType))
OBJECT_SELECTOR_TABLES(MedalDetailViewTypeObjSelector, MedalDetailViewTypeObjSelectorData, FIELD(modelColor),
                       FIELD(isUnknownMedal), FIELD(showLevelAndExp), FIELD(modelInteractable))
OBJECT_SELECTOR_TABLES(ShopTypeSelector, ShopTypeSelectorData, FIELD(title), FIELD(defaultCategory), FIELD(wealthList))

} // namespace game
