/// The avatar's clothes, the options of equipment, and the numbers that tune the game.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// Something the avatar can wear; its key is its item id.
struct THPartsTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPartsTable, TableHeaderInt)
    int32_t playerCharID = 0; ///< THPlayerCharList that it fits
    TableEnum::Parts parts{};
    std::string_view PrefabName;
    TableEnum::unlockType unlockType{};
    int32_t unlockValue1 = 0; ///< a quest id, or the kind of wealth paid
    int32_t unlockValue2 = 0; ///< the amount paid
    int32_t priceType = 0;    ///< kind of wealth for wearing it; 0 if free
    int32_t priceValue = 0;
    std::string_view textureName; ///< a face's texture
    TableEnum::PartsVariable variableType{};
};

/// Hair that fits below a cap.
struct THPartsVariableTable : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THPartsVariableTable, TableHeaderInt)
    int32_t refPartsID = 0; ///< THPartsTable that it stands in for
    std::string_view PrefabName;
    TableEnum::PartsVariable variableType{}; ///< the cap's
};

/// An option that equipment may carry.
struct THRandomOption : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THRandomOption, TableHeaderInt)
    int32_t optionGroup = 0;    ///< THItemList's option groups
    int32_t prob = 0;           ///< within the group
    int32_t skillAbilityID = 0; ///< THSkillAbility
};

/// A number or text that tunes the game, under a text key. Most readers go through SundriesFunc::GetGameConfigInt and
/// its like (core/util/GameConfig.h).
struct THGameConfig : TableHeaderString {
    ENGINE_DERIVED_RECORD(THGameConfig, TableHeaderString)
    int32_t valueInt = 0;
    float valueFloat = 0.0f;
    std::string_view valueString; ///< 64-bit numbers stand here too
};

} // namespace game
