#include "state/inventory/InvenTF.h"

#include "state/Holder.h"
#include "state/wealth/WealthTF.h"
#include "tables/GTableMng.h"
#include "tables/rows/ItemRows.h"

namespace game {

CLASS_TABLE(InvenTF)
CLASS_TABLE(SoulInvenTF)

void InvenTF::OnCreate() {
    ComponentEx::OnCreate();
    m_medalInven = Owner().AddComponent<MedalInven>();
    m_itemInven = Owner().AddComponent<ItemInven>();
}

engine::Ref<MedalInven> InvenTF::Medals() {
    const engine::Ref<InvenTF> holder = FindHolder<InvenTF>();
    return holder ? holder->m_medalInven : nullptr;
}

engine::Ref<ItemInven> InvenTF::Items() {
    const engine::Ref<InvenTF> holder = FindHolder<InvenTF>();
    return holder ? holder->m_itemInven : nullptr;
}

bool InvenTF::CheckInventoryToGetItem(TableEnum::ItemType itemType, std::int32_t itemID, std::int32_t quantity,
                                      bool showPopup) {
    if (QZMedal::IsQZMedalType(itemType)) return MedalInven::CheckInvenToGet(showPopup, 1);
    if (QZItem::IsWealthItemType(itemType))
        return WealthTF::CheckWealthToGet(WealthTF::GetWealthType(itemID), quantity, showPopup);

    using enum TableEnum::Inven;
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(itemID);
    const bool needsNoSlot =
        row && (row->inven == None || row->inven == Parts || row->inven == LobbyDeco || row->inven == Trophy);
    return needsNoSlot || ItemInven::CheckInvenToGet(showPopup, 1);
}

bool InvenTF::CheckAllInventoryToGetItem(bool showPopup) {
    return MedalInven::CheckInvenToGet(showPopup, 1) && ItemInven::CheckInvenToGet(showPopup, 1) &&
           WealthTF::CheckWealthToGet(showPopup);
}

} // namespace game
