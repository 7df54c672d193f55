/// Which abilities are warded off, up to which grade and how much of them. A key is BuffAll, DebuffAll or the number
/// of an AbilityID.
#pragma once

#include "tables/TableEnum.h"

#include <map>

namespace game {

class ImmunityTable {
public:
    void AddImmuneAbility(TableEnum::RemoveAbilityID key, float ratio, std::int32_t grade);
    void RemoveImmuneAbility(TableEnum::RemoveAbilityID key, float ratio, std::int32_t grade);
    /// The immunity of the key's highest grade, if that reaches `grade`.
    float GetImmuneRatio(TableEnum::RemoveAbilityID key, std::int32_t grade) const;

protected:
    /// Whether the key was ever added, also when nothing of it is left.
    bool HasImmuneKey(TableEnum::RemoveAbilityID key) const { return m_immuneAbilityIDListGrade.contains(key); }
    void ClearImmunities() { m_immuneAbilityIDListGrade.clear(); }

private:
    /// What several abilities of one grade ward off together.
    struct Immunity {
        float ratio = 0.0f;
        int grants = 0;
    };

    std::map<TableEnum::RemoveAbilityID, std::map<std::int32_t, Immunity>> m_immuneAbilityIDListGrade;
};

} // namespace game
