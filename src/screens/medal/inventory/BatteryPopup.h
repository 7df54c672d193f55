/// The popup in which the player refills energy. It lists every kind of battery, also those that the player lacks.
#pragma once

#include "records/items/ItemData.h"
#include "ui/components/lists/GridList.h"
#include "ui/components/lists/SetToAllComponentItemDataComponents.h"
#include "ui/framework/views/ViewController.h"

namespace game {

class InteractableOrNotButton;
class LocalizeText;
class MyItemSimplePrefabParts;

class BatteryItem : public SetToAllComponentItemDataComponents {
    ENGINE_CLASS(BatteryItem, SetToAllComponentItemDataComponents)

public:
    struct ViewData : ComponentItemData {
        std::string_view prefix() const override { return "BatteryItem"; }

        /// The energy that one gives.
        std::int32_t chargeAmount() const;
        /// Zero when the player has none.
        unique::id uniqueID() const;

        std::shared_ptr<RewardItemData> batteryItem;
        engine::Ref<QZItem> qzItem;
        std::int32_t itemCount = 0;
    };

    using Base::Set;
    bool Set() override;
    void SetItem(const std::shared_ptr<RewardItemData>& item);
    void SetButton(std::int32_t qty);
    void SetButtonText(std::int32_t chargeAmount);

private:
    engine::Ref<MyItemSimplePrefabParts> itemParts;
    engine::Ref<InteractableOrNotButton> button;
    engine::Ref<LocalizeText> buttonText;
};

class BatteryItemList : public GridList<BatteryItem::ViewData> {
    ENGINE_CLASS(BatteryItemList, GridList<BatteryItem::ViewData>)

public:
    /// The weakest first.
    void Set();
};

class BatteryPopup : public ViewControllerInModal {
    ENGINE_CLASS(BatteryPopup, ViewControllerInModal)

public:
    static void OpenMine();

    void OnClickItem(int index, std::shared_ptr<BatteryItem::ViewData> data);
    void OnClickShop();

private:
    engine::BoundEvent<unique::id, int> onClickCallback; // the battery, and how many
};

} // namespace game
