#include "screens/medal/inventory/BatteryPopup.h"

#include "engine/base/StableSort.h"
#include "state/inventory/InvenTF.h"
#include "state/wealth/WealthTF.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;

CLASS_TABLE(BatteryItem, NEEDED_FIELD(itemParts), NEEDED_FIELD(button), NEEDED_FIELD(buttonText))
CLASS_TABLE(BatteryItemList, FIELD(onClickView), METHOD(Set))
CLASS_TABLE(BatteryPopup, FIELD(onClickCallback), METHOD(OnClickItem), METHOD(OnClickShop))

// A row

std::int32_t BatteryItem::ViewData::chargeAmount() const {
    return batteryItem && batteryItem->ItemListData() ? batteryItem->ItemListData()->useValue : 0;
}

unique::id BatteryItem::ViewData::uniqueID() const {
    return qzItem ? qzItem->uniqueID() : unique::id::zero;
}

bool BatteryItem::Set() {
    const auto row = std::dynamic_pointer_cast<ViewData>(Data());
    if (!row) return false;
    SetItem(row->batteryItem);
    SetButton(row->itemCount);
    SetButtonText(row->chargeAmount());
    return true;
}

void BatteryItem::SetItem(const std::shared_ptr<RewardItemData>& item) {
    itemParts->Set(item);
}

void BatteryItem::SetButton(std::int32_t qty) {
    button->SetInteractable(qty > 0);
}

void BatteryItem::SetButtonText(std::int32_t chargeAmount) {
    Parts::SetTextKey(buttonText, "BATTERY_BTN_USE", {chargeAmount});
}

// The list

void BatteryItemList::Set() {
    auto kinds = GTableMng::Instance().Value2Items<THItemList>("itemType", TableEnum::ItemType::Battery_Item);
    engine::StableSort(kinds, [](const auto* one, const auto* other) { return one->useValue < other->useValue; });

    const Ref<ItemInven> inventory = InvenTF::Items();
    ItemList rows;
    for (const THItemList* kind : kinds) {
        const Item& row = rows.emplace_back(std::make_shared<BatteryItem::ViewData>());
        row->key = kind->key;
        row->qzItem = inventory ? inventory->SearchByItemID(kind->key) : nullptr;
        row->itemCount = row->qzItem ? row->qzItem->qty() : 0;
        row->batteryItem = std::make_shared<RewardItemData>();
        row->batteryItem->Set(kind->key, 0, row->itemCount);
    }
    SetItems(std::move(rows), ShowItems::Now, Tween::Yes);
}

// The popup

void BatteryPopup::OpenMine() {
    engine::AsyncStepExecutor::Start(CreateAndOpenView<BatteryPopup>());
}

void BatteryPopup::OnClickItem(int, std::shared_ptr<BatteryItem::ViewData> data) {
    if (data) onClickCallback.Call(data->uniqueID(), 1);
}

void BatteryPopup::OnClickShop() {
    WealthTF::MoveToChargeShop();
}

} // namespace game
