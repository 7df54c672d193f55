/// A place of the enchanting screen, and what the item in it counts for.
#pragma once

#include "ui/parts/families/ItemFamilies.h"

namespace game {

struct THCharEquip;

struct EquipmentEnchantItem {
    /// None for equipment that the table of enchanting doesn't know.
    static std::optional<EquipmentEnchantItem> Create(const std::shared_ptr<MyItemData>& itemData, bool isMaterial);
    /// For the item's kind, as far as it is enchanted; null without the row.
    static const THCharEquip* GetCharEquipData(const MyItemData& itemData);

    std::shared_ptr<MyItemData> itemData;
    std::int32_t prob = 0;        ///< Points of success. A target without any can't be enchanted further.
    std::int32_t upgradeGold = 0; ///< 0 for materials.
};

class EnchantMaterialSlot : public engine::Component {
    ENGINE_CLASS(EnchantMaterialSlot, engine::Component)

public:
    const std::optional<EquipmentEnchantItem>& data() const { return m_data; }
    bool isEmpty() const { return !m_data; }
    bool IsSame(const std::shared_ptr<MyItemData>& item) const;

    void Set(EquipmentEnchantItem enchantItem);
    /// Shows its item again.
    void Set();
    void Clear();
    void ShowEffect(bool active);

    const engine::Ref<SetToAllMyItemComponents>& MyItemEquip();

protected:
    void OnCreate() override;

private:
    engine::Ref<engine::GameObject> root; // shown while it holds an item; its first child unless set
    std::vector<engine::Ref<engine::GameObject>> effects;
    std::vector<engine::Ref<SetByMyItem>> setByMyItemEquip;

    engine::Ref<SetToAllMyItemComponents> m_myItemEquip;
    std::optional<EquipmentEnchantItem> m_data;
};

} // namespace game
