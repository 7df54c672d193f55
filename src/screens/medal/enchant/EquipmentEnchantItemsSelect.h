/// The lists of the enchanting screen: what they show, and what a touch means. The screen's slots are the selection.
#pragma once

#include "ui/parts/lists/OwnedSelections.h"
#include "ui/parts/lists/OwnedSources.h"

namespace game {

class EquipmentEnchantUI;
class MyQZItems;

class EquipmentEnchantItemsSelect : public MyQZItemsSelect {
    ENGINE_CLASS(EquipmentEnchantItemsSelect, MyQZItemsSelect)

public:
    using OnSelectedEvent = SelectDataEvent;

    void OnClickView(int index, const Item& data) override;
    /// Marks the target and the materials with the cell's ToggleListItem_Legacy.
    void OnSetView(const engine::Ref<ListItemView>& view, const Item& data) override;
    bool SetSelected(const Marker& marker, const Item& data) override;

protected:
    void OnCreate() override;

private:
    engine::Ref<EquipmentEnchantUI> equipmentEnchantUI;

    engine::Ref<MyQZItems> m_list;
};

/// Lets only enhancement items pass.
class EquipmentEnchantItemFilter : public MyItemsFromFilter {
    ENGINE_CLASS(EquipmentEnchantItemFilter, MyItemsFromFilter)

public:
    bool CheckItemIsValid(const BaseItemData& item) override {
        return item.ItemType() == TableEnum::ItemType::Upgrade_Item;
    }
    bool IsModified() override { return true; }
};

} // namespace game
