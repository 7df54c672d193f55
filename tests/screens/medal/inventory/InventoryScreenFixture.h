/// The inventory's screens on the sample's content, for a player with the medals 1 to 6 and what a test gives.
#pragma once

#include "screens/medal/enchant/EquipmentEnchantUI.h"
#include "screens/medal/inventory/InventoryUI.h"
#include "state/inventory/InvenTF.h"
#include "tests/client/PlayerFixture.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

// What a test gives goes straight into InvenTF, which the screens read, without a request to the
// server. Lists that are checked right after opening need it given first.
class InventoryScreenFixture : public PlayerFixture {
protected:
    enum ItemID : std::int32_t {
        Sword = 20011,
        FinestSword = 20015,
        Berry = 30001,
        Whetstone = 30801,
        SurpriseBox = 51001
    };

    static void GiveMedal(std::int64_t serial, std::int32_t character, std::int32_t rank = 1, std::int32_t level = 1) {
        MedalInfo info;
        info.medalNo = serial;
        info.fennikID = character;
        // Both ranks get the same value, so a given medal has no difference between them.
        info.rank = info.bRank = rank;
        info.lv = level;
        InvenTF::Medals()->Add(QZMedal::Create(UserNo, info, false));
    }
    static std::shared_ptr<MyItemData> GiveItem(std::int64_t serial, std::int32_t itemID, std::int32_t quantity = 1) {
        const ItemInfo info{.isn = serial, .itemID = itemID, .qty = quantity, .opt = {}};
        const auto record = std::make_shared<MyItemData>();
        // The record wraps the item that InvenTF holds, so it can be handed on as a target or a
        // material.
        record->Set(InvenTF::Items()->AddOrUpdateItem(std::make_shared<ItemInfo>(info), false));
        return record;
    }

    /// Opens the inventory and runs until its first frame.
    engine::Ref<InventoryUI> OpenInventory() {
        const engine::Ref<InventoryUI> screen = CreateUIView<InventoryUI>();
        screen->Open(Tween::No);
        Steps();
        return screen;
    }
    engine::Ref<EquipmentEnchantUI> OpenEnchanting(const std::shared_ptr<MyItemData>& target) {
        const engine::Ref<EquipmentEnchantUI> screen = CreateUIView<EquipmentEnchantUI>();
        // The target has to be set before Open. It may be null, which opens the screen without
        // one. A target that can't be enchanted is dropped without a message.
        screen->SetData(std::make_shared<EquipmentEnchantUIViewData>(target));
        screen->Open(Tween::No);
        Steps();
        return screen;
    }
};

} // namespace game
