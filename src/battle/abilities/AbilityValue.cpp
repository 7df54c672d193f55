/*
 * Keeps an absolute and a relative part for one stat, which abilities add to and take away from.
 * The unbounded sums are stored, while the limits act only when a value is read, so CalculateValue
 * and Clone work with bounded readings. An ability must be removed with the same modifier it was
 * added with, otherwise the sums drift from their starting parts.
 */
#include "battle/abilities/AbilityValue.h"

#include "battle/abilities/QZAbility.h"
#include "core/prefs/GameOption.h"
#include "core/util/MathEx.h"
#include "engine/math/Scalar.h"

namespace game {

void AbilityValue::LimitValue(std::int32_t maxAbs, float maxRatio, std::int32_t minAbs, float minRatio) {
    m_maxAbs = maxAbs;
    m_maxRatio = maxRatio;
    m_minAbs = minAbs;
    m_minRatio = minRatio;
}

void AbilityValue::SetLimitValue() {
    using enum AbilityValueType;
    const GameOption& option = GameOption::Instance();
    // clang-format off
    switch (m_type) {
    case Attack:                                    m_minRatio = option.STATE_ATK_MIN; break;
    case AttackSpeed: case MoveSpeed:               m_minRatio = option.STATE_SPD_MIN; break;
    case Critical:                                  m_maxRatio = option.STATE_CRI_MAX; break;
    case Defence:                                   m_minRatio = option.STATE_DEF_MIN; break;
    // A sum of -0.2 reads as 0 here, and adding 0.3 then gives 0.1, not 0.3.
    case DamageImmune: case Shield: case AllDamage: m_minRatio = 0.0f; break;
    default: break;
    }
    // clang-format on
}

void AbilityValue::Init() {
    m_abs = m_originalAbs;
    m_ratio = m_originalRatio;
}

bool AbilityValue::IsSetValue(std::int32_t abs, float ratio) {
    return abs != 0 || !engine::Approximately(ratio, 0.0f);
}

bool AbilityValue::Set(std::int32_t abs, float ratio) {
    if (!IsSetValue(abs, ratio)) return false;
    m_abs = abs;
    m_ratio = ratio;
    return true;
}

// The absolute sum wraps, so that Remove undoes any Add.

bool AbilityValue::Add(std::int32_t abs, float ratio) {
    if (!IsSetValue(abs, ratio)) return false;
    // The 64-bit step avoids signed overflow: 2147483647 plus 1 becomes -2147483648, and removing
    // 1 leads back to 2147483647.
    m_abs = static_cast<std::int32_t>(std::int64_t{m_abs} + abs);
    m_ratio += ratio;
    return true;
}

bool AbilityValue::Remove(std::int32_t abs, float ratio) {
    m_abs = static_cast<std::int32_t>(std::int64_t{m_abs} - abs);
    m_ratio -= ratio;
    return true;
}

bool AbilityValue::IsAddAblityValue(const QZAbility& abilityData) {
    if (!abilityData.IsAblityValueType(m_type)) return false;
    const auto [abs, ratio] = abilityData.ModifierOf(m_type);
    // Set refuses an ability whose two parts are both 0, so the earlier skill damage then stays.
    return m_type == AbilityValueType::SkillDamage ? Set(abs, ratio) : Add(abs, ratio);
}

bool AbilityValue::IsRemoveAblityValue(const QZAbility& abilityData) {
    if (!abilityData.IsAblityValueType(m_type)) return false;
    if (m_type == AbilityValueType::SkillDamage) {
        Init();
        return true;
    }
    const auto [abs, ratio] = abilityData.ModifierOf(m_type);
    return Remove(abs, ratio);
}

float AbilityValue::CalculateValue(float factor) const {
    // With a base of 100, an absolute part of 20 and a ratio of 1.5 this is 1.5 * 120 = 180.
    return MathEx::Round(ratio() * (static_cast<float>(abs()) + factor));
}

void AbilityValue::Clone(AbilityValue& target) const {
    target.Set(abs(), ratio());
    target.LimitValue(m_maxAbs, m_maxRatio, m_minAbs, m_minRatio);
}

} // namespace game
