#include "screens/medal/inventory/ItemActions.h"

#include "net/packets/ItemPackets.h"
#include "state/Holder.h"
#include "state/inventory/InvenTF.h"
#include "state/wealth/PeriodAccountEffectTF.h"
#include "tables/localize/StringMng.h"
#include "tables/rows/SkillRows.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/InventoryDetailConsumable.h"

namespace game {

using engine::Ref;

CLASS_TABLE(ChargeBattery, OVERLOAD(Use, void, ItemRef), OVERLOAD(Use, void, ItemRef, int),
            OVERLOAD(Use, void, unique::id, int))
CLASS_TABLE(OnChargeBattery, FIELD(onChargeBattery), METHOD(OnUse), PROTOCOL_METHOD("ChargeEnergyByItem", Last))
CLASS_TABLE(AbilityActivateByItem, METHOD(Use))

void ChargeBattery::Use(ItemRef item, int count) {
    m_itemTableId = item->ItemID();
    Use(item->UniqueID(), count);
}

void ChargeBattery::Use(unique::id uniqueID, int count) {
    const Ref<ItemInven> inventory = InvenTF::Items();
    if (const Ref<QZItem> battery = inventory->Search(uniqueID)) m_itemTableId = battery->itemID();
    inventory->RequestChargeEnergy(uniqueID, count,
                                   [self = Ref(this)](bool result, const ChargeEnergyByItemResponse& response) {
                                       if (self) self->OnUse(result, response);
                                   });
}

void ChargeBattery::OnUse(bool result, const ChargeEnergyByItemResponse& response) const {
    if (result && response.IsSuccess() && response.eInfo) InventoryDetailConsumableResult::OpenAndClose(m_itemTableId);
}

void OnChargeBattery::OnUse(const ChargeEnergyByItemResponse& response) {
    if (response.IsSuccess()) onChargeBattery.Call();
}

void AbilityActivateByItem::Use(std::shared_ptr<MyItemData> item) {
    if (!BaseItemData::Has(item)) return;
    const THSkillAbility* ability = Parts::RowOf<THSkillAbility>(item->ItemListData()->skillAbilityID1);
    const Ref<PeriodAccountEffectTF> effects = FindHolder<PeriodAccountEffectTF>();
    if (ability && effects && effects->IsNotDuplicateTermService(ability->abilityID)) {
        MessageBox::Refuse("", StringMng::Get("ABILITY_ITEM_FAIL_MSG"));
        return;
    }
    m_itemTableId = item->ItemID();
    InvenTF::Items()->RequestAbilityActivateByItem(item->UniqueID(), [self = Ref(this)](bool result) {
        if (self) self->OnUse(result);
    });
}

void AbilityActivateByItem::OnUse(bool result) const {
    if (result) InventoryDetailConsumableResult::OpenAndClose(m_itemTableId);
}

} // namespace game
