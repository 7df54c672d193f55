/*
 * Decides which records of the medal and item lists can be picked, and keeps the cells and the
 * records in step with the picks. The checks of a derived class build on those of its base; the
 * sale lists add the room left in the sale and whether the record can be sold. The number picked
 * from a stack is written into the shared item record itself, so the ways of deselecting in the
 * item sale put it back to 0. In the deck lists the edited deck takes the place of a selection.
 */
#include "ui/parts/lists/OwnedSelections.h"

#include "core/scene/SceneObjects.h"
#include "screens/deck/EditDeckMine.h"
#include "screens/medal/inventory/SellMyBaseItems.h"
#include "state/inventory/DeckHelper.h"
#include "state/inventory/InvenTF.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/parts/lists/MyItems.h"
#include "ui/parts/lists/MyQZItems.h"
#include "ui/parts/lists/SelectSellCountPopup.h"

namespace game {

using engine::Ref;

CLASS_TABLE(OwnedItemToggle, FIELD(toggleOff), FIELD(toggleOn), FIELD(used))
CLASS_TABLE(MedalSelect)
CLASS_TABLE(MyItemSelect)
CLASS_TABLE(MyQZItemSelect)
CLASS_TABLE(MedalListSelect, LIST_TOGGLE_MEMBERS, FIELD(unselectableWithLockedMedal), FIELD(onSelectIfEmpty),
            SELECTS_FROM(MyMedalData), SELECTS_FROM(FriendMedalData), SELECTS_FROM(FriendInvenMedalData),
            METHOD(SelectIfEmpty), METHOD(SelectIfEmptyWithDefaultIndex), METHOD(SetDefaultIndex),
            METHOD(SetUnSelectableWithLockedMedal))
CLASS_TABLE(MedalListSelect_Sell, NEEDED_FIELD(sellMyMedals), METHOD(DeselectUnsellable))
CLASS_TABLE(MedalListSelect_Using, FIELD(stageMyDeckPrefabParts))
CLASS_TABLE(MedalListSelect_UsingStage, METHOD(SetClickLock))
CLASS_TABLE(MyFriendMedalItemsSelect_Using)
CLASS_TABLE(MyQZItemsSelect, LIST_TOGGLE_MEMBERS, FIELD(selectFirst), FIELD(parts), FIELD(inven),
            METHOD(SetItemCategory), METHOD(OnRefreshInstantiateViews), METHOD(SelectIfEmpty))
CLASS_TABLE(MyQZItemsSelect_Sell, NEEDED_FIELD(sellMyItems), FIELD(onSelectedDetailData), METHOD(OnSelectedDetailData),
            METHOD(DeselectUnsellable))
CLASS_TABLE(MyItemsSelect, LIST_TOGGLE_MEMBERS, FIELD(selectFirst), FIELD(unselectableWithLockedMedal), FIELD(parts),
            FIELD(onSelectIfEmpty), FIELD(itemTypes), METHOD(OnRefreshInstantiateViews), METHOD(SelectIfEmpty),
            METHOD(SetUnSelectableWithLockedMedal))
CLASS_TABLE(MyItemsSelectWithUnlockable, LIST_SELECT_MEMBERS, FIELD(OnSelectUnlocked), FIELD(OnSelectLocked),
            FIELD(OnClickUnlockItem), FIELD(OnChangeItem), SELECTS_FROM(MyItemData),
            METHOD(OnClickUnlockWithSelectedItem), METHOD(OnClickChangeWithSelecteItem))

namespace {

// Returns false in every case, so that a check can show its message and refuse in one expression.
bool RefuseWithAlarm(std::string_view textID) {
    MessageAlarmUI::Refuse(textID);
    return false;
}

// Drops go through the selection's own DeselectMultiData, so the override of the item sale also
// resets its counts. One alarm covers them all: of 5 picks 2 fail, 3 < 5 shows it; if none fails,
// nothing is shown.
template <class Selection, class Test>
void DropPicks(Selection& selection, Test isUnsellable) {
    const auto picks = selection.selectedMultiData(); // a copy, since each drop changes them
    for (const auto& pick : picks)
        if (isUnsellable(pick)) selection.DeselectMultiData(pick);
    if (selection.selectedMultiData().size() < picks.size()) MessageAlarmUI::ShowAlarm("INVEN_MSG_CHAR_EXCEPT");
}

void SetSellCount(const std::shared_ptr<MyItemData>& data, std::int32_t count) {
    if (data && data->Reward()) data->Reward()->selectCount = count;
}

} // namespace

// The marks on the cells

void OwnedItemToggle::ShowToggle(bool isOn) {
    SundriesFunc::SetActive(toggleOn, isOn);
    SundriesFunc::SetActive(toggleOff, !isOn);
}

// In single selection the cell keeps its toggleOff look even while it is selected; toggleOn stands
// for multi selection, picked or not.
void OwnedItemToggle::SetSelected(bool isSelected) {
    ShowToggle(false);
    ListItemToggle::SetSelected(isSelected);
}

void OwnedItemToggle::SetMultiSelected(bool isSelected) {
    ShowToggle(true);
    ListItemToggle::SetMultiSelected(isSelected);
}

// The base class has no access to the `used` mark, so it is cleared here. On a MedalSelect the
// virtual call also returns the cell to the toggleOff look.
void OwnedItemToggle::ResetAll() {
    SetUsed(false);
    ListItemToggle::ResetAll();
}

void OwnedItemToggle::SetUsed(bool isUsed) {
    SundriesFunc::SetActive(used, isUsed);
}

void MedalSelect::SetUsed(bool isUsed) {
    ShowToggle(false);
    OwnedItemToggle::SetUsed(isUsed);
}

// Medals

void MedalListSelect::SelectIfEmpty(int index) {
    if (!toggleMode() && !BaseItemData::Has(lastSelectedData())) onSelectIfEmpty.Call(index);
}

bool MedalListSelect::IsPossibleToSelectInMedalListSelect(const Item& data, bool showAlertWhenLocked) const {
    // The lock is looked up only while the flag is set, so without it no alert can come from here.
    return BaseItemData::Has(data) && !(unselectableWithLockedMedal && IsMedalLocked(data, showAlertWhenLocked));
}

// A record that is no MyMedalData casts to null and counts as unlocked, as does any medal while
// there is no inventory.
bool MedalListSelect::IsMedalLocked(const std::shared_ptr<BaseItemData>& data, bool showAlertWhenLocked) {
    const auto medal = std::dynamic_pointer_cast<MyMedalData>(data);
    const Ref<MedalInven> inventory = InvenTF::Medals();
    return BaseItemData::Has(medal) && inventory &&
           inventory->CheckMedalIsLocked(medal->MyMedal(), showAlertWhenLocked);
}

bool MedalListSelect_Sell::IsPossibleToSelectMulti(const Item& data) {
    if (!BaseItemData::Has(data) || IsMedalLocked(data, true)) return false;
    // A refusal by the base class and a full sale end in the same message; an empty record was
    // turned away above without one.
    if (Base::IsPossibleToSelectMulti(data) && sellMyMedals->GetRemainingSellCount() > 0) return true;
    return RefuseWithAlarm("SELL_MAX_MSG");
}

void MedalListSelect_Sell::DeselectUnsellable() {
    // Asks without the lock alert, so that several locked picks lead only to the one alarm of
    // DropPicks.
    DropPicks(*this, [](const Item& medal) { return !BaseItemData::Has(medal) || IsMedalLocked(medal, false); });
}

void MedalListSelect_Using::OnCreate() {
    Base::OnCreate();
    if (!stageMyDeckPrefabParts) stageMyDeckPrefabParts = GetComponent<EditDeckMinePrefabParts>();
}

// Compares by unique ID, so a different record of the same medal also counts as selected. Without
// a deck nothing is.
bool MedalListSelect_Using::IsSelected(const Item& data) {
    const auto deck = stageMyDeckPrefabParts ? stageMyDeckPrefabParts->DeckHelper() : nullptr;
    return deck && data && deck->HasUniqueID(data->UniqueID());
}

bool MedalListSelect_Using::SetSelected(const Marker& marker, const Item& data) {
    if (!marker) return false;
    marker->SetUsed(IsSelected(data));
    return true;
}

// The click lock is tested first, so a locked list stays silent instead of showing the HP alarm.
void MedalListSelect_UsingStage::OnClickView(int index, const Item& data) {
    if (!m_isClickLock && IsPossibleClick(data)) Base::OnClickView(index, data);
}

bool MedalListSelect_UsingStage::IsPossibleClick(const Item& data) {
    const auto medal = std::dynamic_pointer_cast<MyMedalData>(data);
    // On a Train stage a ratio of 0.4 goes on to the refusal below and 1 passes; on other stage
    // types the ratio plays no part.
    if (!medal || medal->UsingStageType != TableEnum::StageType::Train || medal->remainHpRatio >= 1) return true;
    // An empty cell is refused without the alarm, since HasItem ends the expression first.
    return medal->HasItem() && RefuseWithAlarm("MURROW_MEDAL_NO_HP_MSG");
}

// Items

void MyQZItemsSelect::SelectIfEmpty(int defaultIndex) {
    if (!toggleMode() && !BaseItemData::Has(lastSelectedData()) && parts) parts->Click(defaultIndex);
}

bool MyQZItemsSelect::IsPossibleToSelectInMyQZItemsSelect(const Item& data) {
    return BaseItemData::Has(data) && (inven == TableEnum::Inven::None || inven == data->inven());
}

bool MyQZItemsSelect::IsPossibleToSelectMulti(const Item& data) {
    return IsPossibleToSelectInMyQZItemsSelect(data) && Base::IsPossibleToSelectMulti(data);
}

bool MyQZItemsSelect_Sell::IsPossibleToSelectMulti(const Item& data) {
    // This comes first because it also rules out empty records, which the price lookup below
    // relies on.
    if (!Base::IsPossibleToSelectMulti(data)) return false;
    if (sellMyItems->GetRemainingSellCount() < 1) return RefuseWithAlarm("SELL_MAX_MSG");
    return data->ItemListData()->sellPrice != 0 || RefuseWithAlarm("INVEN_SELL_ITEM_UNABLE_MSG");
}

void MyQZItemsSelect_Sell::SelectMultiData(const Item& data) {
    if (!BaseItemData::Has(data)) return;
    // A single unit is picked at once. Any other quantity starts a routine, so the item may still
    // be unselected when this method returns.
    if (data->Reward()->quantity == 1)
        SelectUnits(data, 1);
    else
        StartRoutine(SelectSellCount(data));
}

// Takes the record by value: the routine outlives the call that started it, and a reference could
// dangle while it waits.
engine::Routine MyQZItemsSelect_Sell::SelectSellCount(Item data) {
    const auto asking =
        SelectSellCountPopup::OpenAndWaitAsyncOperation::Start(nullptr, data, sellMyItems->GetRemainingSellCount());
    co_await asking;
    const std::int32_t count = asking->view() ? asking->view()->sellCount : 0;
    // The record is checked again because it may have been emptied while the popup was open.
    if (count != 0 && data->HasItem()) SelectUnits(data, count);
}

void MyQZItemsSelect_Sell::SelectUnits(const Item& data, std::int32_t count) {
    // The count is written first, so that whatever the base class calls during the selection
    // already reads it. If the item does not end up selected, the count is taken back.
    SetSellCount(data, count);
    Base::SelectMultiData(data);
    if (!IsSelectedMulti(data)) SetSellCount(data, 0);
}

void MyQZItemsSelect_Sell::DeselectMultiData(const Item& data) {
    SetSellCount(data, 0);
    Base::DeselectMultiData(data);
}

// The counts are reset before the base class runs, while the picks can still be listed.
void MyQZItemsSelect_Sell::DeselectAll() {
    if (toggleMode())
        for (const Item& data : selectedMultiData())
            SetSellCount(data, 0);
    Base::DeselectAll();
}

void MyQZItemsSelect_Sell::DeselectUnsellable() {
    DropPicks(*this, [](const Item& item) {
        // Drops a pick once the inventory holds fewer than were picked: with 5 picked, a quantity
        // of 3 fails and 5 stays.
        return !BaseItemData::Has(item) || item->QZItem()->qty() < item->Reward()->selectCount;
    });
}

void MyQZItemsSelect_Sell::OnSelectedDetailData(int, Item data) {
    if (toggleMode()) onSelectedDetailData.Call(data);
}

// The records are shared and can outlive this list, so no count may stay behind in them.
void MyQZItemsSelect_Sell::OnDestroy() {
    for (const Item& data : selectedMultiData())
        SetSellCount(data, 0);
}

// Medals and items in one list

void MyItemsSelect::SelectIfEmpty(int defaultIndex) {
    if (toggleMode() || BaseItemData::Has(lastSelectedData())) return;
    if (parts)
        parts->Click(defaultIndex);
    else
        onSelectIfEmpty.Call(defaultIndex);
}

bool MyItemsSelect::IsPossibleToSeiectInMyItemsSelect(const Item& data, bool showAlertWhenLocked) const {
    // An empty record or an unlisted type is refused silently; only the lock check below can raise
    // an alert.
    if (!BaseItemData::Has(data) || !IsAmongItemTypes(itemTypes, data->ItemType())) return false;
    return !(unselectableWithLockedMedal && isMedalLocked(data, showAlertWhenLocked));
}

void MyItemsSelect::OnClickView(int index, const Item& data) {
    // The click asks with the alert, IsPossibleToSelect without it, so the player hears of a lock
    // only on touching the cell.
    if (!unselectableWithLockedMedal || IsPossibleToSeiectInMyItemsSelect(data, true)) Base::OnClickView(index, data);
}

bool MyItemsSelect::IsPossibleToSelect(const Item& data) {
    return !unselectableWithLockedMedal || IsPossibleToSeiectInMyItemsSelect(data, false);
}

bool MyItemsSelect::IsPossibleToSelectMulti(const Item& data) {
    return IsPossibleToSelect(data) && Base::IsPossibleToSelectMulti(data);
}

// The events go out before the base class takes the record, so listeners should use the record
// they are given. Null and empty records both count as locked.
void MyItemsSelectWithUnlockable::SelectData(const Item& data) {
    (BaseItemData::Has(data) ? OnSelectUnlocked : OnSelectLocked).Call(data);
    Base::SelectData(data);
}

// Tests for null only, so an empty record, which counts as locked, is still passed on.
void MyItemsSelectWithUnlockable::OnClickUnlockWithSelectedItem() {
    if (lastSelectedData()) OnClickUnlockItem.Call(lastSelectedData());
}

void MyItemsSelectWithUnlockable::OnClickChangeWithSelecteItem() {
    if (lastSelectedData()) OnChangeItem.Call(lastSelectedData());
}

} // namespace game
