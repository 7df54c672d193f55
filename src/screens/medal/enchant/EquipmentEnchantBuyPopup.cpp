#include "screens/medal/enchant/EquipmentEnchantBuyPopup.h"

#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(EquipmentEnchantBuyPopup, NEEDED_FIELD(nextOptionView))

engine::Routine EquipmentEnchantBuyPopup::Create(std::shared_ptr<BuyPopupData> popupData,
                                                 std::shared_ptr<MyItemData> itemData) {
    const engine::Ref<EquipmentEnchantBuyPopup> popup =
        co_await CreateUIViewAsyncOperation<EquipmentEnchantBuyPopup>::Start();
    if (!popup) co_return;
    popup->SetMine(std::move(itemData));
    popup->Set(std::move(popupData));
    popup->Open();
}

void EquipmentEnchantBuyPopup::OnCreate() {
    Base::OnCreate();
    m_setToAllMyItemComponents = Owner().GetComponentInChildren<SetToAllMyItemComponents>(engine::Search::WithInactive);
}

void EquipmentEnchantBuyPopup::SetMine(std::shared_ptr<MyItemData> itemData) {
    m_itemData = std::move(itemData);
    // The use value of equipment names the item that it becomes.
    const std::int32_t nextID = m_itemData->HasItem() ? m_itemData->ItemListData()->useValue : 0;
    if (const THItemList* next = nextID > 0 ? Parts::RowOf<THItemList>(nextID) : nullptr)
        nextOptionView->SetActive(next->optionGroup1 > 0);
    if (m_setToAllMyItemComponents) m_setToAllMyItemComponents->Set(m_itemData);
}

} // namespace game
