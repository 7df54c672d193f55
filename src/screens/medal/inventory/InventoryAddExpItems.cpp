#include "screens/medal/inventory/InventoryAddExpItems.h"

#include "engine/base/StableSort.h"
#include "screens/medal/inventory/InventoryAddExpPopup.h"
#include "state/inventory/InvenTF.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;

CLASS_TABLE(InventoryAddExpItem, NEEDED_FIELD(itemParts), NEEDED_FIELD(detailitemName), NEEDED_FIELD(curUseAmountText),
            NEEDED_FIELD(expText), METHOD(OnClickMinus), METHOD(OnClickAdd), METHOD(OnClickMaximum))
CLASS_TABLE(InventoryAddExpItems, FIELD(onClickView), FIELD(onSetView))

void InventoryAddExpItem::Set(const ComponentItemDataRef& data) {
    SetToAllComponentItemDataComponents::Set(data);
    const std::shared_ptr<ViewData> stack = Data();
    if (!BaseItemData::Has(stack)) return;
    m_root = stack->root;
    stack->expPerEach = stack->ItemListData()->useValue;
    SetItemName(stack);
    SetItemslot(stack);
    UpdateAmount();
}

void InventoryAddExpItem::SetItemslot(const std::shared_ptr<ViewData>& data) {
    itemParts->Set(data);
}

void InventoryAddExpItem::UpdateAmount() {
    Parts::SetText(curUseAmountText, std::to_string(Data()->useQuantity));
    SetExp(Data()->expPerEach);
}

void InventoryAddExpItem::SetExp(std::int32_t exp) {
    Parts::SetText(expText, engine::Format("{0:#,0}", exp));
}

bool InventoryAddExpItem::IsPossibleAdd() const {
    return m_root && BaseItemData::Has(Data()) && m_root->IsPossibleAdd(Data()->ItemListData()->privateCharID);
}

void InventoryAddExpItem::Choose(std::int64_t quantity) {
    Data()->useQuantity = static_cast<std::int32_t>(std::clamp<std::int64_t>(quantity, 0, Data()->Quantity()));
    UpdateAmount();
    m_root->UpdateCurrentInfo();
}

void InventoryAddExpItem::OnClickMinus() {
    if (m_root) Choose(Data()->useQuantity - 1);
}

void InventoryAddExpItem::OnClickAdd() {
    if (IsPossibleAdd()) Choose(Data()->useQuantity + 1);
}

void InventoryAddExpItem::OnClickMaximum() {
    if (!IsPossibleAdd()) return;
    Data()->SetEmpty();
    Choose(InventoryAddExpPopup::CountToFill(m_root->GetAvailableExp(), Data()->expPerEach));
}

void InventoryAddExpItems::SetItems(InventoryAddExpPopup& popup, const unique::id& item, std::int32_t count) {
    ItemInven::Items stacks = InvenTF::Items()->GetItemsByType(TableEnum::ItemType::Char_Exp);
    engine::StableSort(stacks, [](const auto& one, const auto& other) { return one->itemID() < other->itemID(); });

    ItemList rows;
    for (const Ref<QZItem>& stack : stacks) {
        const std::int32_t reservedFor = stack->itemBase()->privateCharID;
        if (reservedFor != 0 && reservedFor != popup.medalID()) continue;
        const Item& row = rows.emplace_back(std::make_shared<InventoryAddExpItem::ViewData>());
        row->Set(stack);
        row->root = &popup;
        row->useQuantity = stack->uniqueID() == item ? std::min(std::max(count, 0), stack->qty()) : 0;
        row->expPerEach = stack->itemBase()->useValue; // a row that is out of sight counts too
    }
    SetItems(std::move(rows), ShowItems::Now, Tween::Yes);
}

} // namespace game
