/// The definition of an ability: what its two table rows come to. Never changed once it is built.
#pragma once

#include "records/medals/MBStateBase.h"
#include "tables/TableEnum.h"

#include <string>
#include <vector>

namespace game {

struct THAbilityList;
struct THSkillAbility;

/// What a heal's ratio is taken of.
enum class FormulaByHealing : std::int32_t { None = 0, TargetHP = 1, CastATK = 2 };

struct AbilityData {
    using Apply = TableEnum::Apply;
    /// Each is BuffAll, DebuffAll or the number of an AbilityID.
    using Keys = std::vector<TableEnum::RemoveAbilityID>;

    AbilityData(const THSkillAbility& skillItem, const THAbilityList& abilityItem);

    TableEnum::AbilityID abilityID{};
    std::int32_t groupID = 0;
    std::int32_t tick = 0;
    std::int32_t grade = 0;            ///< A removal or an immunity of a lower grade doesn't reach it.
    std::int32_t abnormalStackMax = 0; ///< How many of this identifier an actor holds at once.
    float time = 0.0f;                 ///< Seconds; of one tick for an ability that ticks.
    TableEnum::AbilityType abilityType{};
    TableEnum::MotionCacel motionCancel{};
    Apply hitMotionImmune{};
    Apply skillPossibility{}; ///< Apply means that it is blocked, as for the next two.
    Apply attackPossibility{};
    Apply moveable{};
    Apply targetOff{};
    Apply revive{};
    Apply stack{};
    Apply barrier{};
    Apply useValueProb{};    ///< The hit's value ratio scales the modifiers.
    Apply isDieStateApply{}; ///< A dead actor may get it.
    Apply poison{};
    TableEnum::RemoveAmount removeAmount{};
    TableEnum::StealAmount stealAmount{};
    TableEnum::TargetReset targetReset{};
    TableEnum::BuffType buffType{};
    AbilityValueType abilityValue{}; ///< The set of sums that it feeds.
    TableEnum::ImmuneType immuneType{};
    FormulaByHealing formulaByHealing{};

    std::int32_t attackAbs = 0;
    std::int32_t skillAttackAbs = 0;
    std::int32_t defenceAbs = 0;
    std::int32_t hpAbs = 0;
    std::int32_t criticalAbs = 0;
    std::int32_t maxHpAbs = 0;
    std::int32_t attackCoolTimeAbs = 0;
    std::int32_t criticalDamage = 0;
    std::int32_t skillCoolTimeAbs = 0;
    std::int32_t reflectDamageAbs = 0;
    std::int32_t shockDamageAbs = 0;

    float attackRatio = 0.0f;
    float skillAttackRatio = 0.0f;
    float defenceRatio = 0.0f;
    float hpRatio = 0.0f;
    float attackSpeedRatio = 0.0f;
    float moveSpeedRatio = 0.0f;
    float criticalRatio = 0.0f;
    float maxHpRatio = 0.0f;
    float attackCoolTimeRatio = 0.0f;
    float criticalDamageRatio = 0.0f;
    float shieldRatio = 0.0f;
    float damageImmuneRatio = 0.0f;
    float skillCoolFixedTime = 0.0f;
    float absorbHPRatio = 0.0f;
    float immuneRatio = 0.0f;
    float reflectDamageRatio = 0.0f;
    float shockDamageRatio = 0.0f;
    float burnDamageRatio = 0.0f;
    float skillCoolTimeRatio = 0.0f;
    float allDamageRatio = 0.0f;
    float extraDamageRatio = 0.0f;
    float backAngle = 0.0f;

    std::int32_t barrierCount = 0;
    std::int32_t summonID = 0;                 ///< THCharList
    std::int32_t summonMaintainParentType = 0; ///< A summon stays with its caster for 1, with the holder for 2.
    std::int32_t reviveApplyCount = 0;
    std::int32_t manaburnInsertValue = 0;

    std::int32_t skillID = 0; ///< THSkillAbility
    Keys removeAbilityID;
    std::string mixedActionName; ///< Plays over the holder's action while the ability lasts.
    std::string iconName;
    Keys immuneAbilityID;
    std::string abilityValueDesc; ///< "15%", for the text of a skill.
    bool transActorPreserveActiveCooltime = false;
    bool transActorMaintainOrigStatus = false;
    bool returnStandAction = false;

private:
    void ReadParameters(float first, float second, float third);
    void BlockEverything();
    void NoteValueTypes();
};

} // namespace game
