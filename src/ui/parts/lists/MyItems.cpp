#include "ui/parts/lists/MyItems.h"

#include "core/scene/SceneObjects.h"

namespace game {

using engine::Ref;

CLASS_TABLE(MyItems, OWNED_LIST_MEMBERS, FIELD(itemTypes), METHOD(Sort), METHOD(SetFilteredData))
CLASS_TABLE(MyItemsPrefabParts, OWNED_LIST_PARTS_MEMBERS, METHOD(SetFilteredData))

void MyItems::SortAndSet() {
    const Ref<From> source = SundriesFunc::FindInParents<From>(&Owner());
    if (!source) return;
    m_itemData = source->GetItems();
    onAskSortList.Call(m_itemData);
    Show(m_itemData);
}

void MyItems::SetFilteredData() {
    ItemList filteredItemData = m_itemData;
    std::erase_if(filteredItemData,
                  [this](const Item& item) { return !IsAmongItemTypes(itemTypes, item->ItemType()); });
    SortAndShow(std::move(filteredItemData));
}

void MyItemsPrefabParts::SetFilteredData() {
    if (const Ref<MyItems> list = PartsComponent()) list->SetFilteredData();
}

void MyItemsPrefabParts::SetItemTypes(MyItems::ItemTypes types) {
    if (const Ref<MyItems> list = PartsComponent()) list->SetItemTypes(std::move(types));
}

} // namespace game
