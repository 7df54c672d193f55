/// The rules of a stage's battle.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// A stage's mob and how it differs from the character it is built from.
struct THStageBalance : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THStageBalance, TableHeaderInt)
    int32_t stageID = 0;      ///< THStageList
    int32_t charID = 0;       ///< THCharList
    int32_t triggerMobID = 0; ///< what the stage's triggers call it
    TableEnum::mobType type{};
    int32_t level = 0;
    int32_t hpBalance = 0;
    int32_t attackBalance = 0;
    int32_t defenseBalance = 0;
    int32_t cooltimeBalance = 0;
    int32_t questItemRatio = 0;
    float stageUnitSize = 0.0f; ///< a factor
    int32_t rankUp = 0;
    float atkdownlimit = 0.0f; ///< how far it can be lowered; 1 for no limit
    float defdownlimit = 0.0f;
    bool revivable = false;
};

/// What a unit's movement shows and plays on a kind of ground. The key is the ground's name, "_" and the name of a
/// TableEnum::UnitAttributeType. Columns are read by name: the event in lower case and "Effect" or "Sound".
struct THStageAttributeEffect : TableHeaderString {
    ENGINE_DERIVED_RECORD(THStageAttributeEffect, TableHeaderString)
    std::string_view walkEffect;
    std::string_view walkSound;
    std::string_view runEffect;
    std::string_view runSound;
    std::string_view downEffect;
    std::string_view downSound;
    std::string_view standEffect;
    std::string_view standSound;
    std::string_view kickgroundEffect;
    std::string_view kickgroundSound;
};

/// Which deck stages of a type use, and against whom.
struct THStageDeckSave : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THStageDeckSave, TableHeaderInt)
    TableEnum::StageType stageType{};
    TableEnum::StageVersus versusType{};
    TableEnum::StageDeck deckType{};
};

/// An item that a stage yields.
struct THStageObtain : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THStageObtain, TableHeaderInt)
    int32_t stageID = 0; ///< THStageList
    TableEnum::ItemType itemType{};
    int32_t itemID = 0;
};

/// A repeatable stage that quests point to.
struct THStageRepeat : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THStageRepeat, TableHeaderInt)
    int32_t stageGroup = 0; ///< THQuestList.stageGroup
    int32_t step = 0;
    int32_t stageID = 0; ///< THStageList
    std::string_view name;
    std::string_view modBg; ///< sprites of the stage's button
    std::string_view modIcon;
};

/// The price of going on after a lost battle.
struct THContinue : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THContinue, TableHeaderInt)
    TableEnum::StageType stageType{};
    int32_t continueNum = 0; ///< the how manieth time
    TableEnum::ItemType priceType{};
    int32_t priceValue = 0; ///< the item, within its kind
    int32_t priceQty = 0;
};

} // namespace game
