/*
 * Lists the fields of the rows behind medals, from their bodies to their growth. THCharList is the
 * centre: its actorTableID leads to a THActorTable, and the rows for avatars, rank-ups, fusion and
 * lent medals point back to it by id. Its statusID begins the THStatus key: status 12, rank 3,
 * rank-up 2 and level 15 give 120302015, so rank and rank-up must stay below 100 and level below
 * 1000 to keep keys apart.
 */
#include "tables/rows/CharacterRows.h"

namespace game {

// A struct member and its FIELD entry go together, so a rename must be made in both places.
CLASS_TABLE(THCharList, FIELD(name), FIELD(actorTableID), FIELD(charGroupID), FIELD(type), FIELD(rank), FIELD(tribe),
            FIELD(statusID), FIELD(hpFactor), FIELD(attackFactor), FIELD(defenseFactor), FIELD(moveSpeed),
            FIELD(critical), FIELD(cri_dam), FIELD(shieldFactor), FIELD(skillGroupID), FIELD(portraitName),
            FIELD(transActor1), FIELD(transActor2), FIELD(attributeType), FIELD(limitedType))

CLASS_TABLE(THActorTable, FIELD(prefabName), FIELD(actionName), FIELD(unitSize), FIELD(mass), FIELD(rotateSpeed),
            FIELD(height), FIELD(aiTriggerName), FIELD(aiTriggerNameGuard), FIELD(aiTriggerNameDefence),
            FIELD(aiTriggerNameInfiltration), FIELD(aiTriggerNameLobby), FIELD(rootMotionName), FIELD(shadowSize),
            FIELD(nameTagName), FIELD(zoomDialog), FIELD(yDialog))

CLASS_TABLE(THPlayerCharList, FIELD(charID), FIELD(gender))

CLASS_TABLE(THStatus, FIELD(statusID), FIELD(rank), FIELD(rankUp), FIELD(level), FIELD(exp), FIELD(statusSum))

CLASS_TABLE(THLevelUp, FIELD(rank), FIELD(rankUp), FIELD(level), FIELD(exp), FIELD(goldCount))

CLASS_TABLE(THRankUp, FIELD(charID), FIELD(rank), FIELD(materialRank), FIELD(materialQty), FIELD(price))

CLASS_TABLE(THCharFusion, FIELD(fusionCharID), FIELD(fusionType), FIELD(baseCharID), FIELD(materialType),
            FIELD(materialID), FIELD(materialValue))

CLASS_TABLE(THCharEquip, FIELD(upgradeType), FIELD(equipLevel), FIELD(prob), FIELD(upgradeGold), FIELD(addProb))

CLASS_TABLE(THRavokMedal, FIELD(systemFriend), FIELD(userLevelMin), FIELD(userLevelMax), FIELD(coolTime), FIELD(charID),
            FIELD(baseRank), FIELD(rankUp), FIELD(level), FIELD(itemID), FIELD(skillAbilityID), FIELD(useContentsType),
            FIELD(useContentsValue))

CLASS_TABLE(THSummonTable, FIELD(attackRatio), FIELD(vitalRatio), FIELD(defenceRatio), FIELD(criticalRatio),
            FIELD(criticalDamageRatio))

CLASS_TABLE(THUserAITable, FIELD(triggerName))

} // namespace game
