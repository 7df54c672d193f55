#include "screens/medal/inventory/OpenInventoryDetail.h"

#include "screens/medal/inventory/InventoryDetailEquip.h"
#include "screens/stage/wanted/WantedMarkExchangePopup.h"
#include "ui/parts/lists/InventoryDetailConsumable.h"

namespace game {

CLASS_TABLE(OpenInventoryDetail, PROPERTY(showCloseButtonOnlyInPopup, SetShowCloseButtonOnlyInPopup),
            METHOD(SetShowCloseButtonOnlyInPopup), OVERLOAD(Open, void, ItemRef), OVERLOAD(Open, void, int, ItemRef),
            OVERLOAD(Open, void, ItemRef, bool), METHOD(OpenOnlyInfo))

void OpenInventoryDetail::OnCreate() {
    m_showCloseButtonOnlyInPopup = false;
    m_detailRoutine = {};
}

void OpenInventoryDetail::Open(ItemRef item, bool showsCloseButtonOnly) {
    if (m_detailRoutine.IsRunning() || !item) return;
    const auto broadcaster = GetComponent<SetToAllMyMedalComponents>();
    MedalRef medal = broadcaster ? broadcaster->Data() : nullptr;
    if (!medal) medal = std::make_shared<MyMedalData>();

    if (item->inven() == TableEnum::Inven::Etc)
        m_detailRoutine = engine::AsyncStepExecutor::Start(OpenConsumable(medal, item, showsCloseButtonOnly));
    else if (item->inven() == TableEnum::Inven::Equip)
        m_detailRoutine = engine::AsyncStepExecutor::Start(OpenEquipment(medal, item, showsCloseButtonOnly));
}

engine::Routine OpenInventoryDetail::OpenConsumable(MedalRef medal, ItemRef item, bool showsCloseButtonOnly) {
    if (item->ItemType() == TableEnum::ItemType::Wanted_Item)
        co_await WantedMarkExchangePopup::Open(item, 1, nullptr);
    else
        co_await InventoryDetailConsumable::OpenAndWaitAsyncOperation::Start(medal, item, showsCloseButtonOnly);
}

engine::Routine OpenInventoryDetail::OpenEquipment(MedalRef medal, ItemRef item, bool showsCloseButtonOnly) {
    co_await InventoryDetailEquip::OpenAndWaitAsyncOperation::Start(medal, item, showsCloseButtonOnly);
}

} // namespace game
