/*
 * Joins a THSkillAbility row with the THAbilityList row it names and keeps the shared result by
 * skill ID. Loading asks GetData for the key of each row and so fills the map; later calls answer
 * from it.
 */
#include "battle/abilities/AbilityTable.h"

#include "tables/GTableMng.h"
#include "tables/rows/SkillRows.h"

namespace game {

void AbilityTable::Initialization() {
    Singleton::Initialization();
    SetData();
}

void AbilityTable::Finalization() {
    m_dic.clear();
    Singleton::Finalization();
}

void AbilityTable::SetData() {
    m_dic.clear();
    const auto all = [](const THSkillAbility&) { return true; };
    for (const THSkillAbility* row : GTableMng::Instance().FindItems<THSkillAbility>(all))
        GetData(row->key);
}

std::shared_ptr<const AbilityData> AbilityTable::GetData(std::int32_t skillID) {
    if (skillID == 0) return nullptr;
    if (const auto found = m_dic.find(skillID); found != m_dic.end()) return found->second;

    const GTableMng& tables = GTableMng::Instance();
    const auto* skillItem = tables.Key2Item<THSkillAbility>(skillID);
    // A failed lookup isn't stored, so the next call for that ID searches the tables again.
    if (!skillItem) return nullptr;
    const auto* abilityItem = tables.Key2Item<THAbilityList>(static_cast<std::int32_t>(skillItem->abilityID));
    if (!abilityItem) return nullptr;
    return m_dic[skillID] = std::make_shared<const AbilityData>(*skillItem, *abilityItem);
}

} // namespace game
