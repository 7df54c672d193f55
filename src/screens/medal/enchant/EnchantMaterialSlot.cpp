#include "screens/medal/enchant/EnchantMaterialSlot.h"

#include "state/inventory/QZItem.h"
#include "tables/rows/CharacterRows.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;

CLASS_TABLE(EnchantMaterialSlot, FIELD(root), FIELD(effects), FIELD(setByMyItemEquip))

const THCharEquip* EquipmentEnchantItem::GetCharEquipData(const MyItemData& itemData) {
    if (!itemData.HasItem()) return nullptr;
    const auto steps =
        GTableMng::Instance().Value2Items<THCharEquip>("upgradeType", itemData.ItemListData()->upgradeType);
    const auto step = std::ranges::find(steps, itemData.Reward()->grade, &THCharEquip::equipLevel);
    return step == steps.end() ? nullptr : *step;
}

std::optional<EquipmentEnchantItem> EquipmentEnchantItem::Create(const std::shared_ptr<MyItemData>& itemData,
                                                                 bool isMaterial) {
    if (QZItem::IsEquipUpgradeItemType(itemData->ItemType()))
        return EquipmentEnchantItem{itemData, itemData->ItemListData()->useValue};
    if (!QZItem::IsEquipItemType(itemData->ItemType())) return EquipmentEnchantItem{itemData};

    const THCharEquip* step = GetCharEquipData(*itemData);
    if (!step) return std::nullopt;
    if (isMaterial) return EquipmentEnchantItem{itemData, step->addProb};
    return EquipmentEnchantItem{itemData, step->prob, step->upgradeGold};
}

void EnchantMaterialSlot::OnCreate() {
    if (!root && Owner().ChildCount() > 0) root = Owner().Child(0);
    if (const auto parts = Owner().GetComponentInChildren<MyItemSimplePrefabParts>(engine::Search::WithInactive))
        parts->GenerateParts();
}

const Ref<SetToAllMyItemComponents>& EnchantMaterialSlot::MyItemEquip() {
    if (!m_myItemEquip)
        m_myItemEquip = Owner().GetComponentInChildren<SetToAllMyItemComponents>(engine::Search::WithInactive);
    return m_myItemEquip;
}

bool EnchantMaterialSlot::IsSame(const std::shared_ptr<MyItemData>& item) const {
    return item && m_data && m_data->itemData->UniqueID() == item->UniqueID();
}

void EnchantMaterialSlot::Set(EquipmentEnchantItem enchantItem) {
    m_data = std::move(enchantItem);
    Set();
}

void EnchantMaterialSlot::Set() {
    if (!m_data) return;
    if (const std::shared_ptr<MyItemData> item = m_data->itemData; QZItem::IsQZItemType(item->ItemType())) {
        if (MyItemEquip()) MyItemEquip()->Set(item);
        for (const Ref<SetByMyItem>& part : setByMyItemEquip)
            if (Parts::Show(part, true)) part->Set(item);
    }
    Parts::Show(root, true);
}

void EnchantMaterialSlot::Clear() {
    m_data.reset();
    Parts::Show(root, false);
    for (const Ref<SetByMyItem>& part : setByMyItemEquip)
        if (Parts::Show(part, false)) part->Set(std::make_shared<MyItemData>());
}

void EnchantMaterialSlot::ShowEffect(bool active) {
    for (const Ref<engine::GameObject>& effect : effects)
        Parts::Show(effect, active);
}

} // namespace game
