/// A timed effect on the account, shown as an item.
#pragma once

#include "records/items/ItemData.h"

namespace game {

class QZAbility;
struct THFixedTermAbility;

class PeriodSkillData : public BaseItemData {
public:
    std::string_view prefix() const override { return "PeriodSkillData"; }
    std::shared_ptr<BaseItemData> Clone() const override { return std::make_shared<PeriodSkillData>(*this); }
    bool HasItem() const override { return m_ability && BaseItemData::HasItem(); }

    const std::shared_ptr<QZAbility>& ability() const { return m_ability; }
    /// The id of a text; empty without a row.
    std::string_view abilityDesc() const;

    /// By the key of THFixedTermAbility.
    virtual bool SetAbility(TableEnum::ItemType itemType, std::int32_t abilityID);
    using BaseItemData::Set;
    virtual bool Set(TableEnum::ItemType itemType, std::shared_ptr<QZAbility> ability, const THFixedTermAbility* row);
    void Refresh() override { Set(ItemType(), m_ability, m_fixedTermAbilityData); }

    bool showDim = false;

private:
    std::shared_ptr<QZAbility> m_ability;
    const THFixedTermAbility* m_fixedTermAbilityData = nullptr;
};

} // namespace game
