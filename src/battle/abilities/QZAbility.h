/// One running ability: a buff, a debuff, or an effect on the account.
#pragma once

#include "tables/GTableMng.h"
#include "tables/rows/SkillRows.h"

#include <memory>

namespace game {

// TODO: its definition from AbilityTable, its time, and all that it does in battle.
class QZAbility {
public:
    /// By the key of THSkillAbility; null without the rows.
    static std::shared_ptr<QZAbility> CreateAbilityOutGame(std::int32_t skillAbilityID, float lifeTime) {
        const GTableMng& tables = GTableMng::Instance();
        const auto* skill = tables.Key2Item<THSkillAbility>(skillAbilityID);
        const auto* kind =
            skill ? tables.Key2Item<THAbilityList>(static_cast<std::int32_t>(skill->abilityID)) : nullptr;
        if (!kind) return nullptr;
        const auto ability = std::make_shared<QZAbility>();
        ability->m_skillAbilityID = skillAbilityID;
        ability->m_iconName = kind->iconName;
        return ability;
    }

    std::int32_t skillAbilityID() const { return m_skillAbilityID; }
    const std::string& iconName() const { return m_iconName; }

private:
    std::int32_t m_skillAbilityID = 0;
    std::string m_iconName;
};

} // namespace game
