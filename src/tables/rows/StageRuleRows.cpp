/*
 * Lists under CLASS_TABLE the columns of the rows that tune a stage's battle, its deck, its
 * yields, its repeats and the price of continuing. Ground effects are looked up by composed column
 * names, so a walk event needs walkEffect and walkSound spelled exactly so. Renaming such a member
 * breaks that lookup although the code still compiles.
 */
#include "tables/rows/StageRuleRows.h"

namespace game {

CLASS_TABLE(THStageBalance, FIELD(stageID), FIELD(charID), FIELD(triggerMobID), FIELD(type), FIELD(level),
            FIELD(hpBalance), FIELD(attackBalance), FIELD(defenseBalance), FIELD(cooltimeBalance),
            FIELD(questItemRatio), FIELD(stageUnitSize), FIELD(rankUp), FIELD(atkdownlimit), FIELD(defdownlimit),
            FIELD(revivable))

CLASS_TABLE(THStageAttributeEffect, FIELD(walkEffect), FIELD(walkSound), FIELD(runEffect), FIELD(runSound),
            FIELD(downEffect), FIELD(downSound), FIELD(standEffect), FIELD(standSound), FIELD(kickgroundEffect),
            FIELD(kickgroundSound))

CLASS_TABLE(THStageDeckSave, FIELD(stageType), FIELD(versusType), FIELD(deckType))

CLASS_TABLE(THStageObtain, FIELD(stageID), FIELD(itemType), FIELD(itemID))

CLASS_TABLE(THStageRepeat, FIELD(stageGroup), FIELD(step), FIELD(stageID), FIELD(name), FIELD(modBg), FIELD(modIcon))

CLASS_TABLE(THContinue, FIELD(stageType), FIELD(continueNum), FIELD(priceType), FIELD(priceValue), FIELD(priceQty))

} // namespace game
