/// Holds the player's two inventories, and knows whether a reward has room in them.
#pragma once

#include "state/inventory/ItemInven.h"
#include "state/inventory/MedalInven.h"

namespace game {

class InvenTF : public ComponentEx, public ITFBase {
    ENGINE_CLASS(InvenTF, ComponentEx)

public:
    const engine::Ref<MedalInven>& medalInven() const { return m_medalInven; }
    const engine::Ref<ItemInven>& itemInven() const { return m_itemInven; }
    // The inventories of the registered holder; absent without one.
    static engine::Ref<MedalInven> Medals();
    static engine::Ref<ItemInven> Items();

    static bool CheckInventoryToGetItem(TableEnum::ItemType itemType, std::int32_t itemID, std::int32_t quantity,
                                        bool showPopup);
    /// Whether one more of anything has room. One popup at most is shown.
    static bool CheckAllInventoryToGetItem(bool showPopup);

protected:
    void OnCreate() override;

private:
    engine::Ref<MedalInven> m_medalInven;
    engine::Ref<ItemInven> m_itemInven;
};

/// Holds nothing: souls are in the item inventory.
class SoulInvenTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(SoulInvenTF, ListeningComponent)
};

} // namespace game
