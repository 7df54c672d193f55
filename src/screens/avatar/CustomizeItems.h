/// The list of the parts of one kind that fit the avatar that is being dressed, and its selection.
#pragma once

#include "net/http/MessageListener.h"
#include "ui/components/lists/GridList.h"
#include "ui/parts/lists/OwnedSelections.h"

namespace game {

struct UnlockUserCharPartsResponse;

/// The record of a part that the player doesn't own has its id and its row, but no item.
class CustomizeItems : public GridList<MyItemData>, public IMessageListener {
    ENGINE_CLASS(CustomizeItems, GridList<MyItemData>)

public:
    MessageListener* Listener() override { return m_listener.get(); }

    void SetItemType(TableEnum::ItemType type) { itemType = type; }
    void SetItemTypeAndData(TableEnum::ItemType type);
    /// Fills the list anew, and clicks the part that the avatar wears.
    void SetData();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnRecvUnlockUserCharParts(const UnlockUserCharPartsResponse& response);
    void OnRecvChangeUserCharParts(const HttpResponsePacket& response);

    bool showLockedItem = false;
    TableEnum::ItemType itemType = TableEnum::ItemType::None;

    std::unique_ptr<MessageListener> m_listener; // while it is switched on
};

class CustomizeItemsSelect : public MyItemsSelectWithUnlockable {
    ENGINE_CLASS(CustomizeItemsSelect, MyItemsSelectWithUnlockable)

public:
    void OnClickUndressWithSelectedItem();

    SelectDataEvent OnClickUndressItem;
};

} // namespace game
