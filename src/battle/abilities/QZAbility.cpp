/*
 * Carries an ability instance through its life: filled from its table definition, given its hit,
 * counted down and handed back to the pool. CalculateHitAbility must run before
 * AdjustAllTypeValue, since it may overwrite the adjust value. Update moves holdingTime and
 * timeTick and leaves the outcome in isRemove and isTickApply, as it returns true on every path.
 * The modifiers are read from the shared definition and scaled on each call, so they need an
 * initialised instance.
 */
#include "battle/abilities/QZAbility.h"

#include "battle/abilities/AbilityTable.h"
#include "battle/actors/QZActor.h"
#include "core/ClassPool.h"
#include "core/CommonConst.h"
#include "engine/base/Saturate.h"
#include "engine/math/Scalar.h"

namespace game {

AbilityPtr QZAbility::Create() {
    AbilityPtr ability = ClassPoolGenerator<QZAbility>::Get();
    // Each pass drops only this reference. Reusing a held instance would let Initialize wipe it
    // under its holder.
    while (ability.use_count() > 1) // whoever still points to it keeps it as it was
        ability = ClassPoolGenerator<QZAbility>::Get();
    return ability;
}

AbilityPtr QZAbility::CreateAbility(std::int32_t skillAbilityID, float lifeTime, TableEnum::SkillType skillType) {
    auto data = AbilityTable::Instance().GetData(skillAbilityID);
    if (!data) return nullptr;
    AbilityPtr ability = Create();
    ability->Initialize(std::move(data), false);
    if (lifeTime != CommonConst::ABILITY_DEFAULT_TIME) ability->holdingTime.SetValue(lifeTime);
    ability->skillType = skillType;
    return ability;
}

AbilityPtr QZAbility::CreateAbility(const std::string& actionName, std::int32_t skillAbilityID, float lifeTime) {
    AbilityPtr ability = CreateAbility(skillAbilityID, CommonConst::ABILITY_DEFAULT_TIME, TableEnum::SkillType::Normal);
    if (!ability) return nullptr;
    // Only `time` changes: holdingTime keeps the definition's length until TimeReset. Without an
    // aura, a lifeTime of ABILITY_MAX_TIME or more stops the countdown in Update for the type
    // Update.
    if (lifeTime != CommonConst::ABILITY_DEFAULT_TIME) ability->time = lifeTime;
    ability->actionName = actionName;
    return ability;
}

AbilityPtr QZAbility::CreateAbilityOutGame(std::int32_t skillAbilityID, float lifeTime) {
    auto data = AbilityTable::Instance().GetData(skillAbilityID);
    if (!data) return nullptr;
    auto ability = std::make_shared<QZAbility>();
    ability->Initialize(std::move(data), false);
    if (lifeTime != CommonConst::ABILITY_DEFAULT_TIME) ability->holdingTime.SetValue(lifeTime);
    return ability;
}

void QZAbility::Initialize(std::shared_ptr<const AbilityData> data, bool triggerApply) {
    // A pooled instance may still hold its last use. `time` must then be set before TimeReset,
    // which copies it; `data` must not be null.
    Clear();
    m_data = std::move(data);
    time = m_data->time;
    timeTick = m_data->tick;
    TimeReset();
    m_skillAbilityID = m_data->skillID;
    summonID = m_data->summonID;
    mixedActionName = m_data->mixedActionName;
    reserveRemoveMixedActionName = mixedActionName;
    returnStandAction = m_data->returnStandAction;
    isTriggerApply = triggerApply;
    m_isInUse = true;
}

void QZAbility::Initialize(std::shared_ptr<const AbilityData> data, float lifeTime, std::int32_t tickCount,
                           const std::string& mixedActionToStop, bool triggerApply) {
    // Must come first, as it sets the definition's time and ticks. With a definition time of 5,
    // lifeTime 2 and tickCount 3, the periods last 2, 5 and 5.
    Initialize(std::move(data), triggerApply);
    reserveRemoveMixedActionName = mixedActionToStop;
    holdingTime.SetValue(lifeTime);
    timeTick = tickCount;
}

void QZAbility::Clear() {
    m_data = nullptr;
    m_adjustValue = 1.0f;
    m_skillAbilityID = 0;
    summonID = 0;
    time = 0.0f;
    timeTick = 1;
    holdingTime.Reset();
    hitData = {};
    actionName.clear();
    mixedActionName.clear();
    reserveRemoveMixedActionName.clear();
    isNew = true;
    isRemove = isTriggerApply = returnStandAction = isTickApply = false;
}

AbilityPtr QZAbility::Clone() const {
    AbilityPtr clone = Create();
    clone->Initialize(m_data, holdingTime.value(), timeTick, reserveRemoveMixedActionName, isTriggerApply);
    // Takes the strength from the hit alone, so a Param weakening is lost, while a Time weakening
    // stays in the remaining time copied above.
    clone->CalculateHitAbility(hitData.attacker, hitData.valueRatio, &hitData.stateValue,
                               isAura() ? std::optional(hitData.auraData->Clone()) : std::nullopt);
    clone->mixedActionName = mixedActionName;
    clone->skillType = skillType;
    return clone;
}

void QZAbility::CalculateHitAbility(engine::Ref<QZActor> attacker, float valueProb, const MBStateBase* attackerState,
                                    std::optional<AuraData> auraData) {
    hitData.attacker = attacker;
    hitData.auraData = std::move(auraData);
    if (attackerState) hitData.stateValue = *attackerState;
    hitData.valueRatio = valueProb;
    if (useValueProb() == TableEnum::Apply::Apply) m_adjustValue = valueProb;
}

void QZAbility::AdjustAllTypeValue(float value) {
    if (immuneType() == TableEnum::ImmuneType::Time) holdingTime.SetValue(holdingTime.value() * value);
    // Starts from the clamped value: 1.5 weakened by 0.5 gives 0.5, not 0.75. A second call
    // weakens further, to 0.25.
    if (immuneType() == TableEnum::ImmuneType::Param) m_adjustValue = adjustValue() * value;
}

bool QZAbility::Update() {
    if (!isAura()) {
        if (time >= CommonConst::ABILITY_MAX_TIME && abilityType() == TableEnum::AbilityType::Update) return true;
    } else if (!hitData.CheckAura()) {
        timeTick = 0;
        isRemove = true;
        return true;
    }

    if (holdingTime.Update(1.0f)) return true;
    // From timeTick 3, the first two periods leave 2 and 1 and are ticks; the third leaves 0 and
    // ends the ability.
    if (--timeTick > 0) {
        isTickApply = true;
        holdingTime.Reset();
    } else {
        isRemove = true;
    }
    return true;
}

void QZAbility::Remove() {
    // A second release could put one instance into the pool twice and give it to two holders.
    if (m_isInUse) OnRemovePool();
}

void QZAbility::OnRemovePool() {
    m_isInUse = false;
    hitData.RemoveAbilitySignal();
    ClassPoolGenerator<QZAbility>::Release(shared_from_this());
}

bool QZAbility::IsAblityValueType(AbilityValueType type) const {
    // Types are bits, so a set matches when one of its types is present.
    return (static_cast<std::int32_t>(type) & static_cast<std::int32_t>(abilityValue())) != 0;
}

float QZAbility::IsEquipAbilityRatioValue(AbilityValueType type) const {
    return IsAblityValueType(type) ? ModifierOf(type).ratio : 0.0f;
}

// Doesn't check that the ability declares the type; IsAblityValueType does. A set of several types
// matches no case and gives zeros.
QZAbility::Modifier QZAbility::ModifierOf(AbilityValueType type) const {
    using enum AbilityValueType;
    // clang-format off
    switch (type) {
    case Attack:         return {attackAbs(), attackRatio()};
    case AttackSpeed:    return {0, attackSpeedRatio()};
    case Critical:       return {criticalAbs(), criticalRatio()};
    case MoveSpeed:      return {0, moveSpeedRatio()};
    case AttackCoolTime: return {attackCoolTimeAbs(), attackCoolTimeRatio()};
    case Hp:             return {hpAbs(), hpRatio()};
    case MaxHp:          return {maxHpAbs(), maxHpRatio()};
    case Defence:        return {defenceAbs(), defenceRatio()};
    case SkillDamage:    return {skillAttackAbs(), skillAttackRatio()};
    case SkillCoolTime:  return {skillCoolTimeAbs(), skillCoolTimeRatio()};
    case CriticalDamage: return {criticalDamage(), criticalDamageRatio()};
    case DamageImmune:   return {0, damageImmuneRatio()};
    case AbsorbHP:       return {0, absorbHPRatio()};
    case ReflectDamage:  return {reflectDamageAbs(), reflectDamageRatio()};
    case Shield:         return {0, shieldRatio()};
    case AllDamage:      return {0, allDamageRatio()};
    default:             return {};
    }
    // clang-format on
}

float QZAbility::adjustValue() const {
    // The hit may set more than 1; clamping on read keeps a modifier within its definition.
    return engine::Clamp01(m_adjustValue);
}

std::int32_t QZAbility::Scaled(std::int32_t value) const {
    // The cast picks the float overload; without it this would call itself without end. Above
    // 16777216 a float skips whole numbers, so 16777217 becomes 16777216 even unweakened.
    return engine::ToInt32(Scaled(static_cast<float>(value)));
}

} // namespace game
