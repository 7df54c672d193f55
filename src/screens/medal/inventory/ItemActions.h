/// What buttons do with items that work at once: batteries, and those that start an effect for some time.
#pragma once

#include "engine/objects/BoundEvent.h"
#include "net/http/ListeningComponent.h"
#include "records/items/ItemData.h"
#include "ui/framework/BindFiendsByViewTableEditor.h"

namespace game {

struct ChargeEnergyByItemResponse;

class ChargeBattery : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(ChargeBattery, BindFiendsByViewTableEditor)

public:
    using ItemRef = std::shared_ptr<MyItemData>;

    void Use(ItemRef item) { Use(std::move(item), 1); }
    void Use(ItemRef item, int count);
    /// Also sends an id that the inventory doesn't have.
    void Use(unique::id uniqueID, int count);
    void OnUse(bool result, const ChargeEnergyByItemResponse& response) const;

private:
    std::int32_t m_itemTableId = 0;
};

/// Tells a template that energy was charged, whoever asked for it.
class OnChargeBattery : public ListeningComponent {
    ENGINE_CLASS(OnChargeBattery, ListeningComponent)

private:
    void OnUse(const ChargeEnergyByItemResponse& response);

    engine::BoundEvent<> onChargeBattery;
};

class AbilityActivateByItem : public BindFiendsByViewTableEditor {
    ENGINE_CLASS(AbilityActivateByItem, BindFiendsByViewTableEditor)

public:
    /// A daily service that is running already is refused.
    void Use(std::shared_ptr<MyItemData> item);
    void OnUse(bool result) const;

private:
    std::int32_t m_itemTableId = 0;
};

} // namespace game
