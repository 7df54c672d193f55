#include "screens/medal/enchant/EquipmentEnchantItemsSelect.h"

#include "screens/medal/enchant/EquipmentEnchantUI.h"
#include "ui/framework/views/ToggleView.h"
#include "ui/framework/widgets/DragButton.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/lists/MyQZItems.h"

namespace game {

CLASS_TABLE(EquipmentEnchantItemsSelect, NEEDED_FIELD(equipmentEnchantUI))
CLASS_TABLE(EquipmentEnchantItemFilter)

void EquipmentEnchantItemsSelect::OnCreate() {
    Base::OnCreate();
    m_list = Owner().GetComponentInChildren<MyQZItems>(engine::Search::WithInactive);
}

void EquipmentEnchantItemsSelect::OnClickView(int index, const Item& data) {
    if (equipmentEnchantUI->IsPossibleToSelectInEquipmentEnchantUI(data, true)) Base::OnClickView(index, data);
}

bool EquipmentEnchantItemsSelect::SetSelected(const Marker& marker, const Item&) {
    if (marker) marker->SetSelected(false);
    return static_cast<bool>(marker);
}

void EquipmentEnchantItemsSelect::OnSetView(const engine::Ref<ListItemView>& view, const Item& data) {
    Base::OnSetView(view, data);
    // A button that knows long presses takes the drags too, and passes them on to the list.
    if (const auto button = view->GetComponent<DragButton>(); button && m_list) button->SetScroll(m_list->scrollArea());

    const auto toggle = view->GetComponent<ToggleListItem_Legacy>();
    if (!toggle) return;

    const bool isMaterial = equipmentEnchantUI->IsExistInMaterialSlot(data);
    const bool isTarget = equipmentEnchantUI->IsExistsInMainSlot(data);
    Parts::Show(toggle->toggleOff, !isMaterial && !isTarget);
    Parts::Show(toggle->toggleOn, isMaterial || isTarget);
    if (!Parts::Show(toggle->toggleCheck, isMaterial || isTarget) || toggle->toggleCheck->ChildCount() < 2) return;
    toggle->toggleCheck->Child(0)->SetActive(isMaterial);
    toggle->toggleCheck->Child(1)->SetActive(isTarget);
}

} // namespace game
