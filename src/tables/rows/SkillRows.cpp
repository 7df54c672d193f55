/*
 * Lists the columns of the tables for skills and their effects, in step with the header's structs.
 * A skill leads to THSkillAbility rows and perhaps to a THConditionSkill, which has ability ids of
 * its own; the abilityID of an ability then leads to its THAbilityList row.
 */
#include "tables/rows/SkillRows.h"

namespace game {

// AI triggers use these names, so the spellings coolTIme and skillDamge can't be changed in the
// code alone. THConditionSkill has columns spelled the same way.
CLASS_TABLE(THCharSkill, FIELD(skillGroupID), FIELD(charGroupID), FIELD(skillLevel), FIELD(skillType), FIELD(coolTIme),
            FIELD(skillDistance), FIELD(chaseDistance), FIELD(actionName), FIELD(skillDamge), FIELD(skillAbilityID1),
            FIELD(skillAbilityID2), FIELD(skillAbilityID3), FIELD(skillIcon), FIELD(conditionSkillId),
            FIELD(autoAbilityType), FIELD(autoAbilityRate), FIELD(skillTypeGroupID), FIELD(name), FIELD(desc),
            FIELD(descSkillLevel))

CLASS_TABLE(THConditionSkill, FIELD(applyCheckType), FIELD(checkRange), FIELD(checkSection), FIELD(conditionId1),
            FIELD(formula), FIELD(conditionId2), FIELD(subCondition), FIELD(rate), FIELD(coolTIme), FIELD(actorName),
            FIELD(skillDamge), FIELD(skillAbilityID1), FIELD(skillAbilityID2), FIELD(skillAbilityID3),
            FIELD(actionName), FIELD(applycount), FIELD(desc), FIELD(conditionSkillType))

CLASS_TABLE(THSkillAbility, FIELD(abilityID), FIELD(abilityGrade), FIELD(abilityTime), FIELD(abilitytick),
            FIELD(Param1), FIELD(Param2), FIELD(Param3), FIELD(AbilityType))

CLASS_TABLE(THAbilityList, FIELD(abilityGroupId), FIELD(iconName), FIELD(buffType), FIELD(mixedAction),
            FIELD(abnormalStackMax), FIELD(ParamValue), FIELD(ImmuneType))

CLASS_TABLE(THFixedTermAbility, FIELD(skillAbilityID), FIELD(fixedTerm), FIELD(validStageType), FIELD(abilityDesc),
            FIELD(deleteType), FIELD(groupID), FIELD(buffTitle))

} // namespace game
