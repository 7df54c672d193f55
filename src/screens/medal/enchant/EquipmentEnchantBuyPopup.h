/// Asks before an enchanting: the item, the price, and whether its next grade brings a new option.
#pragma once

#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

class EquipmentEnchantBuyPopup : public BuyPopup {
    ENGINE_CLASS(EquipmentEnchantBuyPopup, BuyPopup)

public:
    /// The caller starts the routine.
    static engine::Routine Create(std::shared_ptr<BuyPopupData> popupData, std::shared_ptr<MyItemData> itemData);

    void SetMine(std::shared_ptr<MyItemData> itemData);
    const std::shared_ptr<MyItemData>& itemData() const { return m_itemData; }

protected:
    void OnCreate() override;

private:
    engine::Ref<engine::GameObject> nextOptionView;

    engine::Ref<SetToAllMyItemComponents> m_setToAllMyItemComponents;
    std::shared_ptr<MyItemData> m_itemData;
};

} // namespace game
