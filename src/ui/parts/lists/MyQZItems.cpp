#include "ui/parts/lists/MyQZItems.h"

#include "core/scene/SceneObjects.h"
#include "state/inventory/InvenTF.h"
#include "tables/GTableMng.h"

namespace game {

using engine::Ref;

CLASS_TABLE(MyQZItems, OWNED_LIST_MEMBERS, FIELD(onUpdateMyItems), FIELD(inven), FIELD(type), METHOD(Sort),
            METHOD(SortAndSetClearNew), METHOD(OnUpdateMyItems))
CLASS_TABLE(MyQZItemsPrefabParts, OWNED_LIST_PARTS_MEMBERS, FIELD(onUpdateMyItems), METHOD(SortAndSetEquip),
            METHOD(SetBlockInvokeOnUpdateMyMedals), METHOD(SrotAndSetEnchantEquip), METHOD(SortAndSetSoul),
            METHOD(SortAndSetConsumable), METHOD(SortAndSetExpConsumable))
CLASS_TABLE(MyItemsNewMarkPrefabParts, FIELD(hideWhenFull), FIELD(inven))
CLASS_TABLE(MyItemsWithItemTypeNewMarkPrefabParts, FIELD(specificItemTypes))

// The list

void MyQZItems::SetItemCategory(TableEnum::Inven kind, TableEnum::ItemType itemType) {
    inven = kind;
    type = itemType;
}

Ref<MyQZItems::From> MyQZItems::RefreshSource() {
    const Ref<From> source = SundriesFunc::FindInParents<From>(&Owner());
    return source && source->RefreshItems() ? source : nullptr;
}

void MyQZItems::SortAndSet() {
    if (const Ref<From> source = RefreshSource()) ShowCategory(source->items);
}

void MyQZItems::SortAndSetClearNew() {
    const Ref<From> source = RefreshSource();
    if (!source) return;
    for (const Item& item : source->items)
        item->SetNewState(NewState::Old);
    ShowCategory(source->items);
}

void MyQZItems::ShowCategory(ItemList items) {
    std::erase_if(items, [this](const Item& item) {
        if (type == TableEnum::ItemType::None) return inven != TableEnum::Inven::None && inven != item->inven();
        return inven != item->inven() || type != item->ItemType();
    });
    SortAndShow(std::move(items));
}

// The list's holder

bool MyQZItemsPrefabParts::OnCreateParts() {
    Relay(PartsComponent()->onUpdateMyItems, onUpdateMyItems);
    return Base::OnCreateParts();
}

void MyQZItemsPrefabParts::SetItemCategory(TableEnum::Inven inven, TableEnum::ItemType type) {
    if (const Ref<MyQZItems> list = PartsComponent()) list->SetItemCategory(inven, type);
}

void MyQZItemsPrefabParts::SortAndSetCategory(TableEnum::Inven inven, TableEnum::ItemType type) {
    SetItemCategory(inven, type);
    SortAndSet();
}

void MyQZItemsPrefabParts::SrotAndSetEnchantEquip() {
    SetItemCategory(TableEnum::Inven::Equip, TableEnum::ItemType::None);
    if (const Ref<MyQZItems> list = PartsComponent()) list->SortAndSetClearNew();
}

// The badges

std::vector<Ref<QZItem>> MyItemsNewMarkPrefabParts::items() {
    const Ref<ItemInven> inventory = InvenTF::Items();
    return inventory ? inventory->listItems() : ItemInven::Items();
}

bool MyItemsNewMarkPrefabParts::GetOrSet(const Ref<QZItem>& item) {
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(item->itemID());
    return row && row->inven == inven;
}

bool MyItemsNewMarkPrefabParts::SetActive(std::int32_t newCount) {
    const Ref<ItemInven> inventory = InvenTF::Items();
    return Base::SetActive(hideWhenFull && inventory && !inventory->HasEmptySpace() ? 0 : newCount);
}

void MyItemsNewMarkPrefabParts::SetUpdated() {
    if (const Ref<ItemInven> inventory = InvenTF::Items()) inventory->UpdateLastUpdatedTime();
}

bool MyItemsWithItemTypeNewMarkPrefabParts::GetOrSet(const Ref<QZItem>& item) {
    return Base::GetOrSet(item) && IsAmongItemTypes(specificItemTypes, item->itemBase()->itemType);
}

} // namespace game
