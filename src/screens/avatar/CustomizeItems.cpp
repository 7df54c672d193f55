#include "screens/avatar/CustomizeItems.h"

#include "net/packets/ProfilePackets.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/InvenTF.h"
#include "state/inventory/ItemInven.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/PartsAndConfigRows.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(CustomizeItems, LIST_EVENTS, FIELD(showLockedItem), FIELD(itemType), METHOD(SetItemType),
            METHOD(SetItemTypeAndData), METHOD(SetData), METHOD(OnRecvUnlockUserCharParts),
            PROTOCOL_METHOD("UnlockUserCharParts", Last), METHOD(OnRecvChangeUserCharParts),
            PROTOCOL_METHOD("ChangeUserCharacter", Last))
CLASS_TABLE(CustomizeItemsSelect, FIELD(OnClickUndressItem), METHOD(OnClickUndressWithSelectedItem))

void CustomizeItems::OnEnable() {
    Base::OnEnable();
    m_listener = std::make_unique<MessageListener>(*this);
}

void CustomizeItems::OnDisable() {
    m_listener.reset();
    Base::OnDisable();
}

void CustomizeItems::SetItemTypeAndData(TableEnum::ItemType type) {
    SetItemType(type);
    SetData();
}

void CustomizeItems::SetData() {
    const UserPartsData& avatar = Holder<UserInfoTF>().tempUserPartsData();
    const auto isOfType = [this](const THItemList& row) { return row.itemType == itemType; };
    ItemList cells;
    int wornIndex = -1;
    for (const THItemList* row : GTableMng::Instance().FindItems<THItemList>(isOfType)) {
        const auto* part = Parts::RowOf<THPartsTable>(row->key);
        if (!part || part->playerCharID != avatar.charID) continue;
        const engine::Ref<QZItem> owned = InvenTF::Items()->SearchByItemID(row->key);
        if (!owned && !showLockedItem) continue;
        if (avatar.GetPartsID(part->parts) == row->key) wornIndex = static_cast<int>(cells.size());
        const Item& cell = cells.emplace_back(std::make_shared<MyItemData>());
        owned ? cell->Set(owned) : cell->SetItemID(row->key);
    }
    SetItemsAndMoveToFirstPosition(std::move(cells));
    if (wornIndex >= 0) Click(wornIndex);
}

void CustomizeItems::OnRecvUnlockUserCharParts(const UnlockUserCharPartsResponse& response) {
    if (response.IsFail()) return;
    if (const auto item = response.item ? InvenTF::Items()->SearchByItemID(response.item->itemID) : nullptr)
        item->SetNewState(NewState::OldButShowNew);
    SetData();
}

void CustomizeItems::OnRecvChangeUserCharParts(const HttpResponsePacket& response) {
    if (response.IsSuccess()) SetData();
}

void CustomizeItemsSelect::OnClickUndressWithSelectedItem() {
    if (lastSelectedData()) OnClickUndressItem.Call(lastSelectedData());
}

} // namespace game
