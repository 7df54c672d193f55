/// Shows the icon of an item.
#pragma once

#include "records/ItemData.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

// TODO: hand the record to the parts below it that show an item.
class SetByItem : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(SetByItem, BindFiendsByViewTableEditor)

public:
    void Set(std::shared_ptr<ItemData> itemData) { m_itemData = std::move(itemData); }

private:
    std::shared_ptr<ItemData> m_itemData;
};

} // namespace game
