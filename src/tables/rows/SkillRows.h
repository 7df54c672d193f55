/// What medals can do in battle.
#pragma once

#include "tables/TableEnum.h"
#include "tables/TableRow.h"

namespace game {

/// One level of a skill. AI triggers read its columns by name.
struct THCharSkill : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THCharSkill, TableHeaderInt)
    int32_t skillGroupID = 0; ///< THCharList.skillGroupID
    int32_t charGroupID = 0;
    int32_t skillLevel = 0;
    TableEnum::SkillType skillType{};
    float coolTIme = 0.0f;
    float skillDistance = 0.0f; ///< before the actor's scale, as the next
    float chaseDistance = 0.0f;
    std::string_view actionName;
    int32_t skillDamge = 0;      ///< damage id
    int32_t skillAbilityID1 = 0; ///< THSkillAbility, as the next two
    int32_t skillAbilityID2 = 0;
    int32_t skillAbilityID3 = 0;
    std::string_view skillIcon;
    int32_t conditionSkillId = 0; ///< THConditionSkill
    int32_t autoAbilityType = 0;
    int32_t autoAbilityRate = 0;
    int32_t skillTypeGroupID = 0;
    std::string_view name;
    std::string_view desc;
    std::string_view descSkillLevel; ///< text id of what the next level brings
};

/// A skill that an event of the battle sets off.
struct THConditionSkill : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THConditionSkill, TableHeaderInt)
    TableEnum::applyCheckType applyCheckType{}; ///< whose events count
    TableEnum::checkRange checkRange{};
    TableEnum::checkSection checkSection{};
    TableEnum::ActionCondition conditionId1{};
    TableEnum::Formula formula{};
    TableEnum::ActionCondition conditionId2{};
    TableEnum::subCondition subCondition{};
    int32_t rate = 0;
    float coolTIme = 0.0f;
    std::string_view actorName;  ///< path of the action file
    int32_t skillDamge = 0;      ///< damage id
    int32_t skillAbilityID1 = 0; ///< THSkillAbility, as the next two; 0 or less for none
    int32_t skillAbilityID2 = 0;
    int32_t skillAbilityID3 = 0;
    std::string_view actionName; ///< in that file
    int32_t applycount = 0;
    std::string_view desc;
    TableEnum::conditionSkillType conditionSkillType{};
};

/// One effect that skills, items and account abilities give.
struct THSkillAbility : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THSkillAbility, TableHeaderInt)
    TableEnum::AbilityID abilityID{}; ///< also the key of its THAbilityList
    int32_t abilityGrade = 0;
    float abilityTime = 0.0f;
    int32_t abilitytick = 0;
    float Param1 = 0.0f; ///< what the parameters mean depends on the ability
    float Param2 = 0.0f;
    float Param3 = 0.0f;
    TableEnum::AbilityType AbilityType{};
};

/// A kind of effect; its key is a TableEnum::AbilityID.
struct THAbilityList : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THAbilityList, TableHeaderInt)
    int32_t abilityGroupId = 0; ///< in groups 1 and 2 the value is a chance
    std::string_view iconName;
    TableEnum::BuffType buffType{};
    std::string_view mixedAction; ///< action that is played with it
    int32_t abnormalStackMax = 0;
    std::string_view ParamValue;
    TableEnum::ImmuneType ImmuneType{};
};

/// An effect that an account has for some time.
struct THFixedTermAbility : TableHeaderInt {
    ENGINE_DERIVED_RECORD(THFixedTermAbility, TableHeaderInt)
    int32_t skillAbilityID = 0; ///< THSkillAbility
    int32_t fixedTerm = 0;
    TableEnum::StageType validStageType{};
    std::string_view abilityDesc;
    int32_t deleteType = 0;
    int32_t groupID = 0;
    TableEnum::BuffTitle buffTitle{};
};

} // namespace game
