/// Puts equipment on a medal and takes it off. A unique item costs gold to take off, whichever medal wears it.
#pragma once

#include "core/util/Action.h"
#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "records/items/ItemData.h"
#include "records/medals/MedalData.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

struct EquipItemResponse;

class EquipOrUnequipMyItem : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(EquipOrUnequipMyItem, BindFiendsByViewTableEditor)

public:
    using MedalRef = std::shared_ptr<MyMedalData>;
    using ItemRef = std::shared_ptr<MyItemData>;

    enum class EquipType : std::int32_t { Equip = 0, Change = 1, Unequip = 2 };

    // Each asks first if there is a price, now or later.
    void Equip(MedalRef medal, ItemRef item) { EquipOrChange(medal, item, EquipType::Equip); }
    void Change(MedalRef medal, ItemRef item) { EquipOrChange(medal, item, EquipType::Change); }
    void Unequip(MedalRef medal, ItemRef item);
    static void EquipOrChange(const MedalRef& medal, const ItemRef& item, EquipType type);

    /// What the medal wears; an empty record for nothing.
    static ItemRef GetLastItemData(const MedalRef& medal);
    static std::int32_t GetUnequipPrice(std::initializer_list<ItemRef> items);

    static void ShowPriceAndDo(const ItemRef& item, std::int32_t price, EquipType type, Action action);
    static void ShowEquipAndDo(const ItemRef& item, Action action);
    static std::string_view GetMessageStringKeyInPricePopup(EquipType type);
    static std::string_view GetButtonStringKeyInPricePopup(EquipType type);

    /// Sends the request. False without a medal.
    static bool EquipOrUnequipItem(const MedalRef& medal, const ItemRef& item, bool equip);
    static std::function<void(bool)> GetOnEquipOrUnequipItem(const ItemRef& item, bool equip);
};

/// Tells a template of the server's answer, which the inventories have by then.
class OnEquipOrUnequipMyItem : public ListeningComponent {
    ENGINE_CLASS(OnEquipOrUnequipMyItem, ListeningComponent)

public:
    engine::BoundEvent<>& onEquipOrUnequipMyItem() { return m_OnEquipOrUnequipMyItem; }
    engine::BoundEvent<>& onFailedEquipOrUnequipMyItem() { return m_OnFailedEquipOrUnequipMyItem; }

private:
    void OnRecvEquipItem(const EquipItemResponse& response);

    engine::BoundEvent<> m_OnEquipOrUnequipMyItem;
    engine::BoundEvent<> m_OnFailedEquipOrUnequipMyItem;
};

} // namespace game
