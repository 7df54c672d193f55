/*
 * Lists the fields of the rows for avatar parts, equipment options and game settings; THGameConfig
 * alone is keyed by text, the others by number.
 */
#include "tables/rows/PartsAndConfigRows.h"

namespace game {

CLASS_TABLE(THPartsTable, FIELD(playerCharID), FIELD(parts), FIELD(PrefabName), FIELD(unlockType), FIELD(unlockValue1),
            FIELD(unlockValue2), FIELD(priceType), FIELD(priceValue), FIELD(textureName), FIELD(variableType))

CLASS_TABLE(THPartsVariableTable, FIELD(refPartsID), FIELD(PrefabName), FIELD(variableType))

CLASS_TABLE(THRandomOption, FIELD(optionGroup), FIELD(prob), FIELD(skillAbilityID))

CLASS_TABLE(THGameConfig, FIELD(valueInt), FIELD(valueFloat), FIELD(valueString))

} // namespace game
