/*
 * Fills a record with an ability and its table row, both looked up by the same id. The base record
 * then gets the id that the ability itself reports.
 */
#include "records/items/PeriodSkillData.h"

#include "battle/abilities/QZAbility.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/SkillRows.h"

namespace game {

std::string_view PeriodSkillData::abilityDesc() const {
    return m_fixedTermAbilityData ? m_fixedTermAbilityData->abilityDesc : std::string_view();
}

bool PeriodSkillData::SetAbility(TableEnum::ItemType itemType, std::int32_t abilityID) {
    return Set(itemType, PeriodAccountEffectTF::GenerateAccountAbility(abilityID),
               GTableMng::Instance().Key2Item<THFixedTermAbility>(abilityID));
}

bool PeriodSkillData::Set(TableEnum::ItemType itemType, std::shared_ptr<QZAbility> ability,
                          const THFixedTermAbility* row) {
    // Only the ability is required. A null row is stored as it is, and `abilityDesc()` then
    // answers with an empty view.
    if (!ability) return Refuse();
    m_ability = std::move(ability);
    m_fixedTermAbilityData = row;
    Set(itemType, m_ability->skillAbilityID(), unique::id::zero);
    return true;
}

} // namespace game
