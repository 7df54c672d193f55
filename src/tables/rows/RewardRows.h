/// What is given, and where things are got.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A reward list that some content gives.
struct THRewardGroup : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THRewardGroup, TableHeaderInt)
    TableEnum::rewardType rewardType{};
    int32_t contentsID = 0;   ///< a quest, stage, page or count, as rewardType says
    int32_t rewardListID = 0; ///< THRewardList.rewardListID
    int32_t prob = 0;
};

/// An item of a reward list.
struct THRewardList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THRewardList, TableHeaderInt)
    int32_t rewardListID = 0;
    TableEnum::ItemType itemType{};
    int32_t itemValue = 0; ///< THCharList for a medal, else THItemList
    int32_t itemQtyMin = 0;
    int32_t itemQtyMax = 0;
    int32_t prob = 0;
    std::string_view icon;
};

/// A way to get an item or medal.
struct THObtain : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THObtain, TableHeaderInt)
    int32_t obtainValue = 0; ///< where, as obtainType says; a THStageList for stages
    TableEnum::ItemType itemType{};
    int32_t itemID = 0; ///< THCharList for a medal, else THItemList
    TableEnum::ObtainType obtainType{};
    std::string_view obtainString; ///< text id of its button
    int32_t itemGroup = 0;         ///< equipment of the group matches too
};

/// How a kind of way is shown and followed.
struct THObtainTypeRuleTest : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THObtainTypeRuleTest, TableHeaderInt)
    TableEnum::ObtainType obtainType{};
    int32_t showGoButton = 0; ///< not 0: there is a button that leads there
    std::string_view backgroundSpriteAtlasName;
    std::string_view backgroundSpriteName;
    std::string_view scene;
    std::string_view ui;       ///< class of a view; while it is open, the button is hidden
    std::string_view deepLink; ///< with {obtainType}, {itemType}, {obtainValue} and {itemID} to be filled
};

} // namespace game
