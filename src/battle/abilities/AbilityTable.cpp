#include "battle/abilities/AbilityTable.h"

#include "tables/GTableMng.h"
#include "tables/rows/SkillRows.h"

namespace game {

// TODO: the rules of all other abilities, their rows of THAbilityList, and the cache.
std::shared_ptr<const AbilityData> AbilityTable::GetData(std::int32_t skillID) const {
    struct Rule {
        TableEnum::AbilityID abilityID;
        AbilityValueType type;
        float AbilityData::* ratio;
    };
    using enum TableEnum::AbilityID;
    static constexpr Rule Rules[] = {
        {Attack_Up, AbilityValueType::Attack, &AbilityData::attackRatio},
        {Armor_Up, AbilityValueType::Defence, &AbilityData::defenceRatio},
        {Critical_Up, AbilityValueType::Critical, &AbilityData::criticalRatio},
        {MaxHP_Up, AbilityValueType::MaxHp, &AbilityData::maxHpRatio},
        {Critical_Dam_Up, AbilityValueType::CriticalDamage, &AbilityData::criticalDamageRatio},
    };

    const THSkillAbility* row = skillID == 0 ? nullptr : GTableMng::Instance().Key2Item<THSkillAbility>(skillID);
    if (!row) return nullptr;
    AbilityData data{.abilityID = row->abilityID};
    const Rule* rule = std::ranges::find(Rules, row->abilityID, &Rule::abilityID);
    if (rule != std::end(Rules) && row->Param1 != 0.0f) {
        data.abilityValue = rule->type;
        data.*rule->ratio = row->Param1;
    }
    return std::make_shared<AbilityData>(data);
}

} // namespace game
