#include "battle/abilities/AbilityData.h"

#include "core/text/StringExtension.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/Saturate.h"
#include "tables/rows/SkillRows.h"

namespace game {

namespace {

AbilityData::Keys KeysAboveZero(float first, float second) {
    AbilityData::Keys keys;
    for (const float parameter : {first, second})
        if (parameter > 0.0f) keys.push_back(static_cast<TableEnum::RemoveAbilityID>(engine::ToInt32(parameter)));
    return keys;
}

std::string DescribeValues(std::string_view pattern, const THSkillAbility& row) {
    if (pattern.find("Param") == std::string_view::npos) return {};
    std::string text(pattern);
    StringExtension::ReplaceAll(text, "{Param1}", engine::Format("{0}%", row.Param1 * 100.0f));
    StringExtension::ReplaceAll(text, "{Param2}", engine::Format("{0}%", row.Param2 * 100.0f));
    StringExtension::ReplaceAll(text, "{Param3}", engine::Format("{0}%", row.Param3 * 100.0f));
    return text;
}

} // namespace

AbilityData::AbilityData(const THSkillAbility& skillItem, const THAbilityList& abilityItem)
    : abilityID(skillItem.abilityID),
      groupID(abilityItem.abilityGroupId),
      tick(skillItem.abilitytick),
      grade(skillItem.abilityGrade),
      abnormalStackMax(abilityItem.abnormalStackMax),
      time(skillItem.abilityTime),
      abilityType(skillItem.AbilityType),
      buffType(abilityItem.buffType),
      immuneType(abilityItem.ImmuneType),
      skillID(skillItem.key),
      mixedActionName(abilityItem.mixedAction),
      iconName(abilityItem.iconName),
      abilityValueDesc(DescribeValues(abilityItem.ParamValue, skillItem)) {
    if (groupID == 1 || groupID == 2) useValueProb = Apply::Apply;
    if (abnormalStackMax > 1) stack = Apply::Apply;
    ReadParameters(skillItem.Param1, skillItem.Param2, skillItem.Param3);
    NoteValueTypes();
}

void AbilityData::BlockEverything() {
    attackPossibility = skillPossibility = moveable = Apply::Apply;
    targetReset = TableEnum::TargetReset::Distance_Reset;
}

void AbilityData::ReadParameters(float first, float second, float third) {
    using engine::ToInt32;
    using TableEnum::MotionCacel;
    using enum TableEnum::AbilityID;

    // clang-format off
    switch (abilityID) {
    case Attack_Up: case Boss_Attack_Up: case Aura_Attack_Up: case STAGE_BUFF_ATTACK_UP: attackRatio = first; break;
    case Armor_Up: case Boss_Armor_Up: case Aura_Armor_Up: case STAGE_BUFF_ARMOR_UP:     defenceRatio = first; break;
    case Critical_Up: case STAGE_BUFF_CRITICAL_UP: criticalRatio = first; break;
    case Atk_Down: case Aura_Atk_Down:             attackRatio = -first; break;
    case Armor_Down: case Aura_Armor_Down:         defenceRatio = -first; break;
    case HP_Absorb: case Vampire:                  absorbHPRatio = first; break;
    case Critical_Down:     criticalRatio = -first; break;
    case Critical_Dam_Up:   criticalDamageRatio = first; break;
    case Critical_Dam_Down: criticalDamageRatio = -first; break;
    case Damage_Immune:     damageImmuneRatio = first; break;
    case Shield:            shieldRatio = first; break;
    case Burn:              burnDamageRatio = first; break;
    case Extra_Damage:      extraDamageRatio = first; break;
    case PVP_AllDamage_UP:  allDamageRatio = first; break;
    case Target_Off:        targetOff = Apply::Apply; break;
    case Super_Armor:       hitMotionImmune = Apply::Apply; break;
    case Provoke:           targetReset = TableEnum::TargetReset::Look_Me; break;
    case Provoke_Target:    targetReset = TableEnum::TargetReset::Look_Target; break;
    case Steal_All:         stealAmount = static_cast<TableEnum::StealAmount>(ToInt32(first)); break;

    case Speed_Up: case Aura_Speed_Up:
        attackSpeedRatio = moveSpeedRatio = first;
        attackCoolTimeRatio = -first;
        break;
    case Slow: case Aura_Slow:
        attackSpeedRatio = moveSpeedRatio = -first;
        attackCoolTimeRatio = first;
        break;
    case Heal_TargetHP:
        hpRatio = first;
        formulaByHealing = FormulaByHealing::TargetHP;
        break;
    case Heal_CastATK: case Aura_Heal_CastATK:
        hpRatio = first;
        formulaByHealing = FormulaByHealing::CastATK;
        break;
    case MaxHP_Up:
        maxHpRatio = first;
        maxHpAbs = ToInt32(second);
        break;
    case CleanUp: case Buff_Remove:
        removeAmount = static_cast<TableEnum::RemoveAmount>(ToInt32(first));
        removeAbilityID = KeysAboveZero(second, third);
        abilityType = tick < 2 ? TableEnum::AbilityType::Once : TableEnum::AbilityType::Tick;
        break;
    case Debuff_Immune: case Buff_Immune:
        immuneRatio = first;
        immuneAbilityID = KeysAboveZero(second, third);
        break;
    case Revive: case Revive_2:
        isDieStateApply = revive = Apply::Apply;
        hpRatio = first;
        skillCoolTimeRatio = second;
        reviveApplyCount = ToInt32(third);
        break;
    case SkillGaugeUp: case CurrentSkillCool:
        skillCoolTimeRatio = first;
        skillCoolFixedTime = second;
        break;
    case SkillGaugeDown:
        skillCoolTimeRatio = -first;
        skillCoolFixedTime = -second;
        break;
    case Invincibility:
        hitMotionImmune = Apply::Apply;
        damageImmuneRatio = immuneRatio = 1.0f;
        immuneAbilityID = {TableEnum::RemoveAbilityID::DebuffAll};
        break;
    case Barrier:
        barrier = Apply::Apply;
        barrierCount = ToInt32(first);
        break;
    case Reflect_Damage:
        reflectDamageAbs = ToInt32(first);
        reflectDamageRatio = second;
        break;
    case Stun: case Freeze: case Boss_Stun:
        BlockEverything();
        motionCancel = MotionCacel::All_Cancel;
        returnStandAction = abilityID != Boss_Stun;
        break;
    case Silence:
        motionCancel = MotionCacel::Skill_Cancel;
        skillPossibility = Apply::Apply;
        break;
    case Shock:
        BlockEverything();
        motionCancel = MotionCacel::Skill_Cancel;
        attackSpeedRatio = moveSpeedRatio = -first;
        break;
    case Poison:
        poison = Apply::Apply;
        hpRatio = -first;
        hpAbs = ToInt32(-second);
        break;
    case Manaburn:
        skillCoolTimeRatio = -first;
        manaburnInsertValue = ToInt32(second);
        break;
    case Shock_Damage:
        shockDamageRatio = first;
        shockDamageAbs = ToInt32(second);
        break;
    case Summon:
        summonID = ToInt32(first);
        summonMaintainParentType = ToInt32(second);
        break;
    case TransActor1: case TransActor2:
        transActorPreserveActiveCooltime = ToInt32(first) > 0;
        transActorMaintainOrigStatus = ToInt32(second) > 0;
        if (abilityID == TransActor2) motionCancel = MotionCacel::Skill_Cancel;
        break;
    case BackAttack:
        extraDamageRatio = first;
        backAngle = second;
        break;
    case Skill_Damage_Up:
        isDieStateApply = Apply::Apply;
        skillAttackRatio = first;
        break;
    default: // those who use the others read their rows themselves
        break;
    }
    // clang-format on
}

void AbilityData::NoteValueTypes() {
    using enum AbilityValueType;
    // Parts that cancel each other leave their type out.
    const auto note = [this](AbilityValueType type, float ratio, std::int32_t abs = 0, float more = 0.0f) {
        if (ratio + static_cast<float>(abs) + more == 0.0f) return;
        abilityValue = AbilityValueType{static_cast<std::int32_t>(abilityValue) | static_cast<std::int32_t>(type)};
    };
    note(Attack, attackRatio, attackAbs);
    note(Hp, hpRatio, hpAbs);
    note(AttackSpeed, attackSpeedRatio);
    note(MoveSpeed, moveSpeedRatio);
    note(Critical, criticalRatio, criticalAbs);
    note(AttackCoolTime, attackCoolTimeRatio, attackCoolTimeAbs);
    note(MaxHp, maxHpRatio, maxHpAbs);
    note(Defence, defenceRatio, defenceAbs);
    note(SkillDamage, skillAttackRatio, skillAttackAbs);
    note(SkillCoolTime, skillCoolTimeRatio, skillCoolTimeAbs, skillCoolFixedTime);
    note(CriticalDamage, criticalDamageRatio, criticalDamage);
    note(Shield, shieldRatio);
    note(DamageImmune, damageImmuneRatio);
    note(AbsorbHP, absorbHPRatio);
    note(ReflectDamage, reflectDamageRatio, reflectDamageAbs);
    note(AllDamage, allDamageRatio);
}

} // namespace game
