/// The columns of the table of items, on the object of each live medal and item.
#pragma once

#include "core/ComponentEx.h"
#include "tables/TableEnum.h"

namespace game {

struct THItemList;

class MIBase : public ComponentEx {
    ENGINE_CLASS(MIBase, ComponentEx)

public:
    void Initialize(const THItemList& row);

    /// 0 for none.
    std::int32_t skillAbilityID1() const { return skillAbilityIDs.empty() ? 0 : skillAbilityIDs.front(); }
    /// In the player's language.
    std::string nameLabel() const;

    TableEnum::ItemType itemType{};
    TableEnum::Inven inven{};
    std::int32_t itemID = 0;
    std::int32_t itemGroupID = 0;
    std::int32_t grade = 0;
    std::int32_t stackQty = 0;
    std::int32_t sellPrice = 0;
    std::string icon;
    std::string nameKey;
    std::string descKey;
    std::int32_t privateCharID = 0; ///< The character that alone may use it; 0 for any.
    std::int32_t upgradeType = 0;
    std::int32_t useValue = 0;
    std::vector<std::int32_t> skillAbilityIDs;
};

} // namespace game
