/*
 * Sums immunity per key and grade, and counts the grants so that a grade vanishes with its last
 * one. A query looks at the highest grade alone; lower grades add nothing to it.
 */
#include "battle/abilities/ImmunityTable.h"

namespace game {

void ImmunityTable::AddImmuneAbility(TableEnum::RemoveAbilityID key, float ratio, std::int32_t grade) {
    Immunity& immunity = m_immuneAbilityIDListGrade[key][grade];
    immunity.ratio += ratio;
    ++immunity.grants;
}

void ImmunityTable::RemoveImmuneAbility(TableEnum::RemoveAbilityID key, float ratio, std::int32_t grade) {
    const auto grades = m_immuneAbilityIDListGrade.find(key);
    if (grades == m_immuneAbilityIDListGrade.end()) return;
    const auto immunity = grades->second.find(grade);
    if (immunity == grades->second.end()) return;
    immunity->second.ratio -= ratio;
    // What is left of a grade would hide the lower ones.
    if (--immunity->second.grants == 0) grades->second.erase(immunity);
}

float ImmunityTable::GetImmuneRatio(TableEnum::RemoveAbilityID key, std::int32_t grade) const {
    const auto grades = m_immuneAbilityIDListGrade.find(key);
    if (grades == m_immuneAbilityIDListGrade.end() || grades->second.empty()) return 0.0f;
    // The map is sorted by grade. With 0.2 at grade 1 and 0.5 at grade 3, asking for grade 2 gives
    // 0.5 and for grade 4 gives 0.
    const auto& [highest, immunity] = *grades->second.rbegin();
    return highest >= grade ? immunity.ratio : 0.0f;
}

} // namespace game
