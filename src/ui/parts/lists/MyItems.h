/// A grid that mixes medals and items, fed by a `MyItems::From` on its object or above it or by `SetItems`.
#pragma once

#include "ui/parts/lists/OwnedSources.h"

namespace game {

class MyItems : public OwnedList<BaseItemData> {
    ENGINE_CLASS(MyItems, OwnedList<BaseItemData>)

public:
    using From = MyMixedItemsFrom;
    using ItemTypes = std::vector<TableEnum::ItemType>;

    /// Shows all of the source, whatever the types.
    void SortAndSet() override;
    /// Shows those records of the last `SortAndSet` that have one of the types.
    void SetFilteredData();
    /// Empty for all.
    const ItemTypes& GetItemTypes() const { return itemTypes; }
    void SetItemTypes(ItemTypes types) { itemTypes = std::move(types); }

private:
    ItemTypes itemTypes;

    ItemList m_itemData;
};

using MyItemsHolder = OwnedListPrefabParts<MyItems, BaseItemData>;

class MyItemsPrefabParts : public MyItemsHolder {
    ENGINE_CLASS(MyItemsPrefabParts, MyItemsHolder)

public:
    void SetFilteredData();
    void SetItemTypes(MyItems::ItemTypes types);
};

} // namespace game
