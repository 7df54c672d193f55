/*
 * Turns the deck's working copy into one record for each slot and shows the records in cells that
 * can be tapped, held and dragged. SetData only rebuilds the records, so the list must be shown or
 * refreshed afterwards for the cells to follow. A cell sends its drag events to the list, which
 * passes them on through events of its own. Locks are kept by slot in the list and copied to the
 * cells, because a pooled cell may serve another slot later.
 */
#include "screens/deck/EditDeckItems.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/widgets/Button.h"
#include "screens/deck/EditDeckMine.h"
#include "screens/deck/EditDeckSlots.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckHelper.h"
#include "state/inventory/QZMedal.h"
#include "state/stages/StageTF.h"
#include "triggers/engine/TriggerAccess.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/widgets/DragButton.h"
#include "ui/parts/popups/MedalDetailPopup.h"

namespace game {

using engine::Ref;

CLASS_TABLE(EditDeckItem, NEEDED_FIELD(root), NEEDED_FIELD(dragButton), NEEDED_FIELD(item), NEEDED_FIELD(move),
            NEEDED_FIELD(swapEffect), FIELD(onDrag), FIELD(onEndDrag), READ_ONLY_PROPERTY(slotIndex), TRIGGER_ACCESS,
            METHOD(OnBeginDrag), METHOD(OnDrag), METHOD(OnEndDrag))
CLASS_TABLE(EditDeckItems, FIELD(onClickView), FIELD(onSetView), NEEDED_FIELD(positions), FIELD(onDrag),
            FIELD(onEndDrag), FIELD(_stageMyDeck), METHOD(SetData), METHOD(SetDataAndRefresh), METHOD(SetViewBase),
            METHOD(SetUsingStageType))

namespace {

bool SwitchIfDifferent(engine::GameObject& object, bool active) {
    if (object.IsActiveSelf() == active) return false;
    object.SetActive(active);
    return true;
}

} // namespace

// One medal

void EditDeckItem::OnViewCreate() {
    Base::OnViewCreate();
    SetActiveSwapEffect(false);
}

/// The next editor that takes the cell from the pool must not find this one's locks and listeners on it.
void EditDeckItem::DestroyManually() {
    possibleClick = possibleLongPress = true;
    onDrag.RemoveAll();
    onEndDrag.RemoveAll();
    SetActiveSwapEffect(false);
    Base::DestroyManually();
}

void EditDeckItem::SetData(const ComponentItemDataRef& data) {
    const auto medal = std::dynamic_pointer_cast<MedalData>(data);
    Base::SetData(data);
    // Set for every record, null included, so that a reused cell loses the lock of the medal it
    // showed before.
    dragButton->SetLockMoveWhenDrag(medal && medal->IsFixedSlotMedal);
    SetActiveItem(BaseItemData::Has(medal));
}

void EditDeckItem::SetPosition(float x, float y) {
    Owner().SetLocalPosition({x, y, 0.0f});
    item->SetLocalPosition({});
}

bool EditDeckItem::SetActiveItem(bool active) {
    return SwitchIfDifferent(*item, active);
}

bool EditDeckItem::SetShowMoving(bool moving) {
    return SwitchIfDifferent(*move, moving);
}

bool EditDeckItem::SetActiveSwapEffect(bool active) {
    swapEffect->SetActive(active);
    return true;
}

void EditDeckItem::SetOnDrag(const DragEvent::Listener& listener) {
    // Removing first keeps the listener single when SetViewBase runs again for the same cell.
    onDrag.Remove(listener);
    onDrag.Add(listener);
}

void EditDeckItem::SetOnEndDrag(const DragEvent::Listener& listener) {
    onEndDrag.Remove(listener);
    onEndDrag.Add(listener);
}

void EditDeckItem::OnBeginDrag() {
    // With a press time the moving mark appears as the drag begins. Without one it waits for the
    // first OnDrag, after the listeners have been called.
    if (dragButton->waitPressTime() > 0.0f) SetShowMoving(true);
}

void EditDeckItem::OnDrag() {
    onDrag.Call(this);
    if (dragButton->waitPressTime() <= 0.0f) SetShowMoving(true);
}

void EditDeckItem::OnEndDrag() {
    onEndDrag.Call(this);
    SetShowMoving(false);
}

void EditDeckItem::OnClick() {
    if (!possibleClick) return;
    // The root's own button hears the tap before the list does. A locked slot stops both.
    if (const Ref<engine::Button> button = root->GetComponent<engine::Button>()) button->Clicked().Call();
    Base::OnClick();
}

void EditDeckItem::OnLongPress() {
    if (!possibleLongPress) return;
    StartRoutine(OpenView());
    // Ends the carrying by hand: the listeners get their end of the drag and the moving mark goes,
    // while the details open in the routine.
    OnEndDrag();
}

engine::Routine EditDeckItem::OpenView() {
    const auto medal = std::dynamic_pointer_cast<MedalData>(Data());
    if (!medal) co_return;
    // The usn in a medal's id is its owner's, so a friend's medal opens in the other view.
    const bool isMine = medal->UniqueID().usn == UserInfoTF::usn;
    co_await MedalDetailPopup::Open(&Owner(), medal, isMine ? MedalDetailViewType::Mine : MedalDetailViewType::Other);
}

// The list

EditDeckItems::SharedItemList EditDeckItems::MakeRecords() {
    auto records = std::make_shared<ItemList>(DeckHelper::SlotCount);
    // Each slot needs an object of its own. With one shared record, clearing an empty slot would
    // clear all the others too.
    std::ranges::generate(*records, [] { return std::make_shared<MedalData>(); });
    return records;
}

const Ref<EditDeckMine>& EditDeckItems::stageMyDeck() {
    if (!_stageMyDeck) _stageMyDeck = SundriesFunc::FindInParents<EditDeckMine>(&Owner());
    return _stageMyDeck;
}

void EditDeckItems::SetData() {
    const std::shared_ptr<DeckHelper> deck = stageMyDeck()->DeckHelper();
    const Ref<StageTF> stages = FindHolder<StageTF>();
    // Must be set before the loop, since MakeRecord copies it into each record.
    revisedLevel = deck && stages ? StageTF::GetRevisedLevel(stages->StageID(), deck->deckType()) : 0;
    for (int index = 0; Item & record : *items) {
        // A slot with a medal gets a new record, while an empty one keeps its object and is only
        // cleared. Both then get the position of the same index, which moves on only in the last
        // line of the loop.
        if (Item filled = deck ? MakeRecord(*deck, index) : nullptr)
            record = std::move(filled);
        else
            record->Clear();
        record->localPosition = DeckSlotPosition(*positions, index++);
    }
}

EditDeckItems::Item EditDeckItems::MakeRecord(const DeckHelper& deck, int index) const {
    const Ref<QZMedal> medal = QZMedal::Search(deck.Item(index));
    if (!medal) return nullptr;
    Item record;
    // The lender decides the record's type, and other code tells lent medals from own ones by that
    // type.
    if (const auto lender = FriendWhoLends(deck.Item(index))) {
        const auto lent = std::make_shared<FriendMedalData>();
        lent->Set(lender, lender->isSystemFriend());
        lent->UsingStageType = StageTF::CurrentStageType();
        record = lent;
    } else {
        const auto own = std::make_shared<MyMedalData>();
        own->Set(medal);
        // Without the switch the record gets the enum's zero value in place of the current stage
        // type.
        own->UsingStageType = isSetUsingStageType ? StageTF::CurrentStageType() : TableEnum::StageType{};
        own->remainHpRatio = medal->remainHpRatio;
        record = own;
    }
    record->RevisedLevel = revisedLevel;
    record->IsFixedSlotMedal = IsKeyUnitOf(deck, medal->charListTableID());
    return record;
}

void EditDeckItems::SetDataAndRefresh() {
    SetData();
    SetItems(items, ShowItems::Now, Tween::Yes);
}

void EditDeckItems::SetViewBase(Cell view, Item) {
    const Ref<EditDeckItem> cell = view->GetComponent<EditDeckItem>();
    // Read from the list's locks and not from the cell, which may have come from the pool with
    // both flags on.
    cell->possibleClick = cell->possibleLongPress = !m_lockedSlots.contains(cell->slotIndex());
    cell->DragButton()->SetDragTransform(UI::Manager::drag());
    cell->SetOnDrag(DragEvent::Listener::To<&EditDeckItems::OnDrag>(this));
    cell->SetOnEndDrag(DragEvent::Listener::To<&EditDeckItems::OnEndDrag>(this));
}

void EditDeckItems::EnableTouch(int index, bool enable) {
    if (enable)
        m_lockedSlots.erase(index);
    else
        m_lockedSlots.insert(index);
    // The set serves cells made later; a cell already on the screen has to be told now.
    if (const Ref<EditDeckItem> cell = CellOf(index)) cell->possibleClick = cell->possibleLongPress = enable;
}

Ref<EditDeckItem> EditDeckItems::CellOf(int index) const {
    const Item record = SundriesFunc::SafeGet(*items, index);
    const Cell view = record ? GetView(record->viewType, index) : nullptr;
    return view ? view->GetComponent<EditDeckItem>() : nullptr;
}

bool EditDeckItems::SetActiveItem(int index, bool active) {
    const Ref<EditDeckItem> cell = CellOf(index);
    if (!cell) return false;
    cell->SetActiveItem(active);
    // The effect plays even when the medal is being hidden. The result is true once the cell is
    // found, whether or not the medal's visibility changed.
    return cell->SetActiveSwapEffect(true);
}

} // namespace game
