/// How full an inventory is, and the button that buys more room.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "tables/TableEnum.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

class LocalizeText;

class InventorySpace : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(InventorySpace, BindFiendsByViewTableEditor)

public:
    /// Without the inventory the label stays as it is.
    void Set();
    void Set(std::int32_t itemCount, std::int32_t maxItemCount);

protected:
    struct Count {
        std::int32_t itemCount = 0;
        std::int32_t maxItemCount = 0;
    };

    virtual std::optional<Count> GetCount() const = 0;

    void OnFirstFrame() override { Set(); }

private:
    engine::Ref<LocalizeText> m_ItemCountText; // that of its object unless set
};

class InventoryMyItemSpace : public InventorySpace {
    ENGINE_CLASS(InventoryMyItemSpace, InventorySpace)

protected:
    std::optional<Count> GetCount() const override;
};

class InventoryMyMedalSpace : public InventorySpace {
    ENGINE_CLASS(InventoryMyMedalSpace, InventorySpace)

protected:
    std::optional<Count> GetCount() const override;
};

class ExtendInventory : public engine::Component {
    ENGINE_CLASS(ExtendInventory, engine::Component)

public:
    /// Asks for the price of the next step, or says that there is none.
    void AskExtendInventory();
    void OnInventoryExtended() { onInventoryExtended.Call(invenType); }

private:
    TableEnum::InvenType invenType = TableEnum::InvenType::MEDAL;
    engine::BoundEvent<TableEnum::InvenType> onInventoryExtended;
};

} // namespace game
