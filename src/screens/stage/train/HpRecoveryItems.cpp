#include "screens/stage/train/HpRecoveryItems.h"

#include "engine/base/StableSort.h"
#include "state/inventory/InvenTF.h"
#include "tables/GTableMng.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

CLASS_TABLE(HpRecoveryItemsSelect, LIST_SELECT_MEMBERS, SELECTS_FROM(MyItemData))
CLASS_TABLE(HpRecoveryItems, LIST_EVENTS, NEEDED_FIELD(itemsSelect), FIELD(targetTypes))
CLASS_TABLE(HpRecoveryItemsByStage, LIST_EVENTS, FIELD(targetTypes), FIELD(positions), METHOD(SetData))

namespace {

/// Unlike other records of the player's items, it also shows one that isn't owned.
struct RecoveryItemData : MyItemData {
    bool HasItem() const override { return RewardItemData::HasItem(); }
};

TableEnum::ItemType RemedyFor(std::int32_t hp) {
    return hp == 0 ? TableEnum::ItemType::Train_Revive : TableEnum::ItemType::Train_Heal;
}

void FillFromInventory(MyItemData& record, std::int32_t itemID) {
    if (const engine::Ref<QZItem> owned = InvenTF::Items()->SearchByItemID(itemID))
        record.Set(owned);
    else
        record.Set(itemID, 0, 0);
}

/// Type by type, each in the table's order.
ItemListOf<MyItemData> RecoveryItemsOf(const std::vector<TableEnum::ItemType>& types) {
    ItemListOf<MyItemData> items;
    for (const TableEnum::ItemType type : types) {
        const auto isOfType = [type](const THItemList& row) { return row.itemType == type; };
        for (const THItemList* row : GTableMng::Instance().FindItems<THItemList>(isOfType))
            FillFromInventory(*items.emplace_back(std::make_shared<RecoveryItemData>()), row->key);
    }
    return items;
}

void SortByItemID(ItemListOf<MyItemData>& items) {
    engine::StableSort(items, [](const auto& one, const auto& other) { return one->ItemID() < other->ItemID(); });
}

void DimUnlessUsable(const ItemListOf<MyItemData>& items, std::int32_t hp) {
    for (const auto& item : items)
        item->showDim = !InvenTF::Items()->ContainsByItemID(item->ItemID()) || item->ItemType() != RemedyFor(hp);
}

} // namespace

void HpRecoveryItemsSelect::OnClickView(int index, const Item& data) {
    using enum TableEnum::ItemType;
    const auto item = std::dynamic_pointer_cast<MyItemData>(data);
    const bool isRemedy = item && (item->ItemType() == Train_Heal || item->ItemType() == Train_Revive);
    if (!isRemedy || !item->showDim || !targetMedal) return Base::OnClickView(index, data);
    const bool lacks = item->ItemType() == RemedyFor(targetMedal->remainHpRatio) && item->Quantity() == 0;
    MessageAlarmUI::Refuse(lacks ? "MURROW_HEAL_NOITEM_MSG" : "MURROW_HEAL_NOUSE_MSG");
}

// The popup's list

void HpRecoveryItems::SetDataAndSelect(const std::shared_ptr<MyMedalData>& medal) {
    if (!InvenTF::Items()) return;
    itemsSelect->SetTargetMedal(medal);
    ItemList itemList = RecoveryItemsOf(targetTypes);
    for (const Item& item : itemList)
        item->SetNewState(NewState::Old);
    DimUnlessUsable(itemList, medal->remainHpRatio);
    SortByItemID(itemList);
    SetItems(std::move(itemList), ShowItems::Now, Tween::Yes);
    SelectFirstOwned(RemedyFor(medal->remainHpRatio));
}

bool HpRecoveryItems::SelectFirstOwned(TableEnum::ItemType type) {
    const int index =
        FindRecordIndex(Items(), [type](const Item& item) { return item->ItemType() == type && item->Quantity() > 0; });
    if (index >= 0) Click(index);
    return index >= 0;
}

void HpRecoveryItems::RefreshItemsQty() {
    for (const Item& item : Items())
        FillFromInventory(*item, item->ItemID());
    RefreshActiveViews();
}

void HpRecoveryItems::RefreshItemsDim(std::int32_t hp) {
    DimUnlessUsable(Items(), hp);
}

void HpRecoveryItems::DisableAllItems() {
    for (const Item& item : Items())
        item->showDim = true;
}

// The stage screen's row

void HpRecoveryItemsByStage::SetData() {
    if (!InvenTF::Items()) return;
    ItemList itemList = RecoveryItemsOf(targetTypes);
    itemList.resize(std::min(itemList.size(), positions ? positions->ChildCount() : 0));
    for (std::size_t index = 0; index < itemList.size(); ++index) {
        const engine::Vector3 place = positions->Child(index)->LocalPosition();
        itemList[index]->localPosition = {place.x, place.y};
    }
    SortByItemID(itemList);
    SetItems(std::move(itemList), ShowItems::Now, Tween::Yes);
}

} // namespace game
