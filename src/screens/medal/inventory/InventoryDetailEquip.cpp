#include "screens/medal/inventory/InventoryDetailEquip.h"

#include "state/inventory/InvenTF.h"
#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(InventoryDetailEquip, NEEDED_FIELD(before), NEEDED_FIELD(after), NEEDED_FIELD(selectButtons),
            NEEDED_FIELD(selectButton), NEEDED_FIELD(deselectButton), NEEDED_FIELD(selectInteractableOrNotButton),
            NEEDED_FIELD(otherButtons), FIELD(upgradeButton), NEEDED_FIELD(equipButton), NEEDED_FIELD(changeButton),
            NEEDED_FIELD(unequipButton), FIELD(onAskUpgrade), FIELD(onAskEquip), FIELD(onAskChange),
            FIELD(onAskUnequip), METHOD(OnClickSelect), METHOD(OnClickDeselect), METHOD(OnClickImpossibleToSelect),
            METHOD(OnClickUpgrade), METHOD(OnClickEquip), METHOD(OnClickChange), METHOD(OnClickUnequip))

void InventoryDetailEquip::OnViewWillAppear(bool first) {
    Base::OnViewWillAppear(first);
    const InventoryDetailEquipData data = GetDefinedData();
    m_medal = data.medal;

    const bool same = data.before->UniqueID() == data.after->UniqueID();
    const unique::id medalID = m_medal->HasItem() ? m_medal->UniqueID() : unique::id::zero;
    if (data.popupMode == PopupMode::Act && data.before->HasItem() && !same) {
        data.before->characterUniqueID = medalID;
        before->Set(data.before);
    } else {
        data.after->characterUniqueID = medalID;
    }
    after->Set(data.after);

    otherButtons->SetActive(data.popupMode == PopupMode::Act);
    selectButtons->SetActive(data.popupMode == PopupMode::Select);
    if (data.popupMode == PopupMode::Act) ShowActButtons(data, same);
    if (data.popupMode != PopupMode::Select) return;

    const bool possible = m_possibleToSelect && m_possibleToSelect(data.after, false);
    ShowSelectButtons(possible && selected);
    selectInteractableOrNotButton->SetInteractable(possible);
}

void InventoryDetailEquip::ShowActButtons(const InventoryDetailEquipData& data, bool same) {
    const auto isWorn = [](const ItemRef& item) { return item->HasItem() && item->QZItem()->isEquipped; };
    const bool equipped = isWorn(data.before) || isWorn(data.after);
    equipButton->SetActive(!same && !equipped);
    changeButton->SetActive(!same && equipped);
    unequipButton->SetActive(same);
}

void InventoryDetailEquip::ShowSelectButtons(bool isPicked) {
    selectButton->SetActive(!isPicked);
    deselectButton->SetActive(isPicked);
}

void InventoryDetailEquip::Pick(ButtonAction action) {
    if (m_selectCallback) m_selectCallback(action, after->Data());
    if (m_isExistData && m_popupMode == PopupMode::Select) ShowSelectButtons(m_isExistData(after->Data()));
}

void InventoryDetailEquip::OnClickImpossibleToSelect() {
    if (m_possibleToSelect) m_possibleToSelect(after->Data(), true);
}

// Opening it for a medal

std::shared_ptr<InventoryDetailEquip::OpenAndWaitAsyncOperation>
InventoryDetailEquip::OpenAndWaitAsyncOperation::Start(MedalRef myMedalData, ItemRef myItemData,
                                                       bool showClosePopupOnly) {
    auto operation = std::make_shared<OpenAndWaitAsyncOperation>();
    InventoryDetailEquipData& data = operation->m_data;
    if (myMedalData) data.medal = std::move(myMedalData);
    if (const engine::Ref<QZMedal> medal = InvenTF::Medals()->Search(data.medal->UniqueID()))
        data.before->SetUniqueID(medal->equipIsn);
    data.after = std::move(myItemData);
    data.popupMode = showClosePopupOnly ? PopupMode::Info : PopupMode::Act;
    data.isFilled = true;
    operation->Execute();
    return operation;
}

void InventoryDetailEquip::OpenAndWaitAsyncOperation::SetBeforeOpen(InventoryDetailEquip& popup) {
    popup.SetPopupMode(m_data.popupMode);
    popup.SetData(std::make_shared<InventoryDetailEquipData>(m_data));
}

// Opening it to pick a material

std::shared_ptr<InventoryDetailEquip::OpenToSelectAsyncOperation>
InventoryDetailEquip::OpenToSelectAsyncOperation::Start(ItemRef data, SelectCallback callback,
                                                        PossibleToSelect possibleToSelect, bool selected,
                                                        IsExistData isExistData) {
    auto operation = std::make_shared<OpenToSelectAsyncOperation>();
    operation->m_data.after = std::move(data);
    operation->m_data.popupMode = PopupMode::Select;
    operation->m_data.isFilled = true;
    operation->m_callback = std::move(callback);
    operation->m_possibleToSelect = std::move(possibleToSelect);
    operation->m_selected = selected;
    operation->m_isExistData = std::move(isExistData);
    operation->Execute();
    return operation;
}

void InventoryDetailEquip::OpenToSelectAsyncOperation::SetBeforeOpen(InventoryDetailEquip& popup) {
    popup.SetCallback(m_callback);
    popup.SetPossibleToSelect(m_possibleToSelect);
    popup.SetIsExistData(m_isExistData);
    popup.selected = m_selected;
    popup.SetPopupMode(PopupMode::Select);
    popup.SetData(std::make_shared<InventoryDetailEquipData>(m_data));
}

} // namespace game
