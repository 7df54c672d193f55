/// The selectors of the screens: which decorations belong to which state.
#pragma once

#include "engine/math/Color.h"
#include "records/items/AttendanceRewardViewData.h"
#include "records/items/ShopType.h"
#include "records/items/WealthType.h"
#include "records/medals/Collection.h"
#include "ui/components/misc/SelectObjectByEnumValue.h"
#include "ui/framework/widgets/TopTitle.h"

namespace game {

class LocalizeText;

/// Whose medal the detail popup shows, or from where it was opened.
enum class MedalDetailViewType : std::int32_t {
    Mine,
    Opponent,
    Story,
    NotGet,
    Other,
    FriendInven,
    InGacha,
    SeasonPass
};
/// The badge of goods.
enum class SellType : std::int32_t { None, Sale, Best, New, Limited };

ENGINE_ENUM(AttendanceRewardGrade)
ENGINE_ENUM(MedalDetailViewType)
ENGINE_ENUM(ShopType)
ENGINE_ENUM(SellType)
ENGINE_ENUM(CollectionGroupRewardState)
ENGINE_ENUM(CollectionState)
ENGINE_ENUM(CollectionType)

// clang-format off
OBJECT_SELECTOR(CollectionRewardStateObjSelector, CollectionRewardStateObjSelectorData, CollectionGroupRewardState)
OBJECT_SELECTOR(CollectionStateObjSelector, CollectionStateObjSelectorData, CollectionState)
OBJECT_SELECTOR(PageTypeSelectObject, PageTypeSelectObjectData, TableEnum::pageType)
OBJECT_SELECTOR(GoodsCategorySelector, GoodsCategorySelectorData, TableEnum::GoodsCategory)
OBJECT_SELECTOR(SellTypeSelector, SellTypeSelectorData, SellType)

OBJECT_SELECTOR(AttendanceRewardGradeSelect, AttendanceRewardGradeSelectData, AttendanceRewardGrade,
    engine::Ref<LocalizeText> text; /* for the days that are left */)

OBJECT_SELECTOR(CollectionTypeObjSelector, CollectionTypeObjSelectorData, CollectionType,
    TopTitleBar::BarType titleBarType{};)

OBJECT_SELECTOR(MedalDetailViewTypeObjSelector, MedalDetailViewTypeObjSelectorData, MedalDetailViewType,
    engine::Color modelColor = engine::Color::White();
    bool isUnknownMedal = false;
    bool showLevelAndExp = true;
    bool modelInteractable = true;)

OBJECT_SELECTOR(ShopTypeSelector, ShopTypeSelectorData, ShopType,
    std::string title; /* a text's key */
    TableEnum::GoodsCategory defaultCategory{};
    std::vector<WealthType> wealthList; /* for the top bar */)
// clang-format on

} // namespace game
