/// The sum of what all abilities on an actor do to one of its stats.
#pragma once

#include "records/medals/MBStateBase.h"

#include <algorithm>
#include <limits>

namespace game {

class QZAbility;

class AbilityValue {
public:
    using AbilityValueType = game::AbilityValueType;
    /// The bit of the last AbilityValueType.
    static constexpr int LAST_INDEX = 15;

    AbilityValue(std::int32_t abs, float ratio, AbilityValueType type)
        : m_abs(abs), m_originalAbs(abs), m_type(type), m_ratio(ratio), m_originalRatio(ratio) {}

    // Only the readings are held within the limits, so that taking a modifier away restores what was there.

    std::int32_t abs() const { return m_abs > m_maxAbs ? m_maxAbs : std::max(m_abs, m_minAbs); }
    float ratio() const { return m_ratio > m_maxRatio ? m_maxRatio : std::max(m_ratio, m_minRatio); }

    std::int32_t maxAbs() const { return m_maxAbs; }
    std::int32_t minAbs() const { return m_minAbs; }
    std::int32_t originalAbs() const { return m_originalAbs; }
    float maxRatio() const { return m_maxRatio; }
    float minRatio() const { return m_minRatio; }
    float originalRatio() const { return m_originalRatio; }
    AbilityValueType type() const { return m_type; }

    void LimitValue(std::int32_t maxAbs, float maxRatio, std::int32_t minAbs, float minRatio);
    /// Sets those limits that the game's options have for this type.
    void SetLimitValue();

    /// Back to the starting parts; the limits stay.
    void Init();
    bool IsInitValue() const { return m_abs == m_originalAbs && m_ratio == m_originalRatio; }

    /// Set and Add refuse two parts that are both 0.
    bool Set(std::int32_t abs, float ratio);
    bool Add(std::int32_t abs, float ratio);
    bool Remove(std::int32_t abs, float ratio);
    /// False for an ability that doesn't feed this type. Skill damage doesn't stack: the latest ability replaces the
    /// sum, and the end of any resets it.
    bool IsAddAblityValue(const QZAbility& abilityData);
    bool IsRemoveAblityValue(const QZAbility& abilityData);

    /// The final value of a stat whose base is `factor`.
    float CalculateValue(float factor) const;
    float CalculateValue(std::int32_t factor) const { return CalculateValue(static_cast<float>(factor)); }

    /// Gives the target these readings and limits.
    void Clone(AbilityValue& target) const;

private:
    static bool IsSetValue(std::int32_t abs, float ratio);

    std::int32_t m_abs;
    std::int32_t m_originalAbs;
    std::int32_t m_maxAbs = std::numeric_limits<std::int32_t>::max();
    std::int32_t m_minAbs = std::numeric_limits<std::int32_t>::min();
    AbilityValueType m_type;
    float m_ratio;
    float m_originalRatio;
    float m_maxRatio = std::numeric_limits<float>::max();
    float m_minRatio = std::numeric_limits<float>::lowest();
};

} // namespace game
