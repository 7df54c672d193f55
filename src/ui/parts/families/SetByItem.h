/// Shows the icon of an item.
#pragma once

#include "ui/framework/BindFiendsByViewTableEditor.h"
#include "ui/parts/records/ItemData.h"

namespace game {

class SetByItem : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(SetByItem, BindFiendsByViewTableEditor)

public:
    void Set(std::shared_ptr<ItemData> itemData) { m_itemData = std::move(itemData); }

private:
    std::shared_ptr<ItemData> m_itemData;
};

} // namespace game
