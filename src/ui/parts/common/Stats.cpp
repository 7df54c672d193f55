/*
 * Writes battle stats, their bonuses and the option lines of items as text. A value given to Stats
 * goes through SetValue or SetCriticalValue, which apply printSum and pass the same bonus to an
 * ExtraArrow. The arrow shows the sign, so its text has none.
 */
#include "ui/parts/common/Stats.h"

#include "engine/base/Saturate.h"
#include "tables/localize/StringMng.h"

namespace game::Parts {

CLASS_TABLE(ExtraArrow, FIELD(up), FIELD(down), FIELD(valueText))
CLASS_TABLE(Stats, FIELD(hpValue), FIELD(attackValue), FIELD(defenseValue), FIELD(criticalValue), FIELD(extraHp),
            FIELD(extraAttack), FIELD(extraDefense), FIELD(extraCritical), FIELD(printSum))
CLASS_TABLE(StatsPrefabParts, FIELD(printSum))
CLASS_TABLE(EquipValue, FIELD(root), FIELD(nameText), FIELD(text))
CLASS_TABLE(EquipValueWithStatDiff, FIELD(icon), FIELD(afterValueText))

void ExtraArrow::SetUpAndDown(std::int32_t value) {
    Show(up, value > 0);
    Show(down, value < 0);
}

void ExtraArrow::Set(std::int32_t value) {
    SetUpAndDown(value);
    // Widened to 64 bits because the lowest 32-bit number has no positive counterpart. -25 gives
    // the down arrow and "25".
    SetText(valueText, value == 0 ? "" : engine::Format("{0:N0}", std::abs(std::int64_t{value})));
}

void ExtraArrow::Set(std::int32_t value, float percent) {
    SetUpAndDown(value);
    // Only value decides on the arrow and the blank text: 30 with 0.25 reads "30 (25%)".
    SetText(valueText,
            value == 0 ? ""
                       : engine::Format("{0:N0} ({1:0}%)", std::abs(std::int64_t{value}), std::abs(percent * 100.0f)));
}

void ExtraArrow::SetPercent(float percent) {
    SetUpAndDown(engine::ToInt32(percent * 100.0f));
    SetText(valueText, percent == 0.0f ? "" : engine::Format("{0:N0}%", std::abs(percent * 100.0f)));
}

void Stats::OnCreate() {
    // Values set before creation must not be overwritten with zeros.
    if (m_isSet) return;
    SetHPValue(0, 0);
    SetAttackValue(0, 0);
    SetDefenseValue(0, 0);
    SetCriticalValue(0.0f, 0.0f);
}

void Stats::SetValue(const TextRef& text, const Ref<ExtraArrow>& arrow, std::int32_t value, std::int32_t extraValue) {
    m_isSet = true;
    // For 100 and 20 the text is "120" with an arrow of 20, or "100" with a blank arrow when
    // printSum is off.
    const std::int32_t extra = printSum ? extraValue : 0;
    SetText(text, engine::Format("{0:N0}", std::int64_t{value} + extra));
    if (arrow) arrow->Set(extra);
}

void Stats::SetCriticalValue(float percent, float extraPercent) {
    m_isSet = true;
    const float extra = printSum ? extraPercent : 0.0f;
    SetText(criticalValue, engine::Format("{0:N0}%", (percent + extra) * 100.0f));
    if (extraCritical) extraCritical->SetPercent(extra);
}

bool StatsPrefabParts::OnCreateParts() {
    PartsComponent()->SetPrintSum(printSum);
    return true;
}

void EquipValue::Set(float value, std::string_view key, bool hide) {
    constexpr float Nothing = 0.000001f;
    // A tolerance instead of a test for 0, so rounding remains do not show as "0%" lines.
    const bool isShown = !hide && std::abs(value) >= Nothing;
    Show(isShown);
    if (!isShown) return;
    SetName(StringMng::Get(key));
    SetValue(engine::Format("{0:0}%", value * 100.0f));
}

void EquipValue::ShowAndSet(std::string name, std::string value) {
    Show(true);
    SetName(std::move(name));
    SetValue(std::move(value));
}

void EquipValueWithStatDiff::ShowAndSet(std::string name, std::string value) {
    ShowAndSetWithStatDiff(std::move(name), std::move(value), {});
}

void EquipValueWithStatDiff::ShowAndSetWithStatDiff(std::string name, std::string beforeValue, std::string afterValue) {
    // The qualified name avoids the virtual call, which would come back here through the override
    // without end.
    EquipValue::ShowAndSet(std::move(name), std::move(beforeValue));
    Parts::Show(icon, !afterValue.empty());
    Parts::Show(afterValueText, !afterValue.empty());
    // Moved from last, since both lines above still test whether it is empty.
    SetText(afterValueText, std::move(afterValue));
}

} // namespace game::Parts
