#include "screens/medal/inventory/InventorySpace.h"

#include "core/util/Action.h"
#include "state/inventory/InvenTF.h"
#include "state/shop/ShopTF.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;

CLASS_TABLE(InventorySpace, FIELD(m_ItemCountText), OVERLOAD(Set, void))
CLASS_TABLE(InventoryMyItemSpace)
CLASS_TABLE(InventoryMyMedalSpace)
CLASS_TABLE(ExtendInventory, FIELD(invenType), FIELD(onInventoryExtended), METHOD(AskExtendInventory))

void InventorySpace::Set() {
    if (const std::optional<Count> count = GetCount()) Set(count->itemCount, count->maxItemCount);
}

void InventorySpace::Set(std::int32_t itemCount, std::int32_t maxItemCount) {
    const char* format = itemCount < maxItemCount ? "{0}/{1}" : "<color=#ff0000>{0}</color>/{1}";
    Parts::SetText(Parts::Own(this, m_ItemCountText), engine::Format(format, itemCount, maxItemCount));
}

std::optional<InventorySpace::Count> InventoryMyItemSpace::GetCount() const {
    const Ref<ItemInven> inventory = InvenTF::Items();
    if (!inventory) return std::nullopt;
    return Count{inventory->itemCount(), inventory->maxItemCount()};
}

std::optional<InventorySpace::Count> InventoryMyMedalSpace::GetCount() const {
    const Ref<MedalInven> inventory = InvenTF::Medals();
    if (!inventory) return std::nullopt;
    return Count{inventory->medalCount(), inventory->maxMedalCount()};
}

void ExtendInventory::AskExtendInventory() {
    const THInvenExtend* step = ShopTF::GetExtendTableItem(invenType);
    if (!step) return ShopTF::ShowExtendInventoryDisablePopup();
    ShopTF::ShowExtendInventoryPopup(step, Action(this, [this] { OnInventoryExtended(); }));
}

} // namespace game
