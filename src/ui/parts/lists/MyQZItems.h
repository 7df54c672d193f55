/// The grid of the player's items of one kind, fed by a `MyQZItems::From` on its object or above it.
#pragma once

#include "ui/components/newmark/NewMark.h"
#include "ui/parts/lists/OwnedSources.h"

namespace game {

class MyQZItems : public OwnedList<MyItemData> {
    ENGINE_CLASS(MyQZItems, OwnedList<MyItemData>)

public:
    using From = MyQZItemsFrom;

    /// None is every kind, or every type. It shows when the source next builds.
    void SetItemCategory(TableEnum::Inven kind, TableEnum::ItemType itemType);
    /// Nothing happens while the source has nothing new.
    void SortAndSet() override;
    /// Also ends the new mark of every item of the source, whatever its kind.
    void SortAndSetClearNew();

    void OnUpdateMyItems() { onUpdateMyItems.Call(); }

    engine::BoundEvent<> onUpdateMyItems;

private:
    /// Absent when there is none, or it has nothing new.
    engine::Ref<From> RefreshSource();
    void ShowCategory(ItemList items);

    TableEnum::Inven inven = TableEnum::Inven::None;
    TableEnum::ItemType type = TableEnum::ItemType::None;
};

using MyQZItemsHolder = OwnedListPrefabParts<MyQZItems, MyItemData>;

class MyQZItemsPrefabParts : public MyQZItemsHolder {
    ENGINE_CLASS(MyQZItemsPrefabParts, MyQZItemsHolder)

public:
    void SetItemCategory(TableEnum::Inven inven, TableEnum::ItemType type);
    void SortAndSetEquip() { SortAndSetCategory(TableEnum::Inven::Equip); }
    void SortAndSetSoul() { SortAndSetCategory(TableEnum::Inven::Soul); }
    void SortAndSetConsumable() { SortAndSetCategory(TableEnum::Inven::Etc); }
    void SortAndSetExpConsumable() { SortAndSetCategory(TableEnum::Inven::Etc, TableEnum::ItemType::Char_Exp); }
    /// Equipment, and no item is new any more.
    void SrotAndSetEnchantEquip();

    bool blockInvokeOnUpdateMyMedals() { return IsUpdateBlocked(PartsComponent()); }
    void SetBlockInvokeOnUpdateMyMedals(bool blocks) { BlockUpdate(PartsComponent(), blocks); }

    engine::BoundEvent<> onUpdateMyItems;

protected:
    bool OnCreateParts() override;

private:
    void SortAndSetCategory(TableEnum::Inven inven, TableEnum::ItemType type = TableEnum::ItemType::None);
};

/// Counts the new items of one kind.
class MyItemsNewMarkPrefabParts : public AbstractNewMarkAndCountPrefabPartsWithType<engine::Ref<QZItem>> {
    ENGINE_CLASS(MyItemsNewMarkPrefabParts, AbstractNewMarkAndCountPrefabPartsWithType<engine::Ref<QZItem>>)

public:
    bool SetActive(std::int32_t newCount) override;

protected:
    std::vector<engine::Ref<QZItem>> items() override;
    bool GetOrSet(const engine::Ref<QZItem>& item) override;
    void SetUpdated() override;

private:
    bool hideWhenFull = false;
    TableEnum::Inven inven = TableEnum::Inven::None;
};

class MyItemsWithItemTypeNewMarkPrefabParts : public MyItemsNewMarkPrefabParts {
    ENGINE_CLASS(MyItemsWithItemTypeNewMarkPrefabParts, MyItemsNewMarkPrefabParts)

protected:
    bool GetOrSet(const engine::Ref<QZItem>& item) override;

private:
    std::vector<TableEnum::ItemType> specificItemTypes; // empty for all
};

} // namespace game
