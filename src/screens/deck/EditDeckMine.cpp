/*
 * Carries out the player's taps and drags on a deck by adding, removing or swapping medals in the
 * DeckHelper it was given. Each edit changes the deck, rebuilds the medal records, chooses an
 * empty slot anew, refreshes the views and raises a quest event. Adding and removing also tell the
 * listeners whether the medal is now in use. SetDeckHelper alone shows no medals: SetData or
 * RefreshAllViews has to follow. The holder at the end forwards calls to the editor and listens to
 * its events.
 */
#include "screens/deck/EditDeckMine.h"

#include "core/scene/SceneObjects.h"
#include "core/time/TimeManager.h"
#include "screens/deck/EditDeckItems.h"
#include "screens/deck/EditDeckSlots.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/inventory/DeckHelper.h"
#include "state/stages/StageTF.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "ui/framework/notices/MessageAlarmUI.h"
#include "ui/framework/widgets/Switches.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"
#include "ui/parts/lists/MyItemSimple.h"

namespace game {

using engine::Ref;

// clang-format off
CLASS_TABLE(EditDeckMine,
    FIELD(rootOfStageDeckSlots), FIELD(rootOfStageDeckItems),
    FIELD(frames), FIELD(normalFrameSprite), FIELD(transparentFrameSprite),
    FIELD(showDefenceObjects), FIELD(hideDefenceObjects), FIELD(showLobbyObjects), FIELD(hideLobbyObjects),
    FIELD(onClickEditDeck), FIELD(onSetUsed), FIELD(onClickEmpty),
    METHOD(SetEditable), METHOD(SetUsingStageType),
    METHOD(SetData), METHOD(RefreshAllViews), METHOD(RefreshViews), METHOD(RemoveAllViews),
    METHOD(OnSelectedDeckSlot), METHOD(OnSelectedDeckItem), METHOD(OnDragDeckItem), METHOD(OnEndDragDeckItem),
    METHOD(OnSelectedMedal), METHOD(OnDragMyMedalItem), METHOD(OnEndDragMyMedalItem),
    METHOD(OnClickEditDeck), METHOD(OnClickEmptySlot))
CLASS_TABLE(EditDeckMinePrefabParts,
    FIELD(usingStageType), FIELD(onSetUsed), FIELD(onClickEmpty),
    METHOD(SetData), METHOD(RefreshAllViews), METHOD(RemoveAllViews), METHOD(OnSelectedMedal))
// clang-format on

namespace {

constexpr const char* KeyUnitStays = "ALERT_FIXEDSLOT_KEYUNIT";

// A lent medal rests until its lender's `ntTime`: if that is 500, the medal is refused at 499 and
// free at 500. A medal without a lender does not rest.
bool IsStillResting(const unique::id& medal) {
    const std::shared_ptr<FriendInfo> lender = FriendWhoLends(medal);
    return lender && TimeManager::Instance()->now() < lender->ntTime;
}

} // namespace

// Searches by the usn in the medal's id. Callers treat null as a medal that is not lent, and it is
// also the answer while there is no friends' state.
std::shared_ptr<FriendInfo> FriendWhoLends(const unique::id& medal) {
    const Ref<FriendsInfoTF> friends = FindHolder<FriendsInfoTF>();
    return friends ? friends->SearchFriendInfoAll(medal.usn) : nullptr;
}

bool IsKeyUnitOf(const DeckHelper& deck, std::int32_t characterID) {
    // The rental deck has the number of its type of stages.
    return StageTF::isFixedSlotMedal(characterID, static_cast<TableEnum::StageType>(deck.deckType()));
}

// Showing the deck

void EditDeckMine::SetDeckHelper(std::shared_ptr<game::DeckHelper> deck) {
    // Null is allowed: both conditions are then false and the frames take the normal sprite. The
    // medal records still show the former deck until they are rebuilt.
    deckHelper = std::move(deck);
    const bool isLobby = deckHelper && deckHelper->isLobbyDeck();
    ShowEitherObjects(deckHelper && deckHelper->isDefenceDeck(), showDefenceObjects, hideDefenceObjects);
    ShowEitherObjects(isLobby, showLobbyObjects, hideLobbyObjects);
    for (const Ref<engine::Image>& frame : frames)
        Parts::SetSprite(frame, isLobby ? transparentFrameSprite : normalFrameSprite);
}

void EditDeckMine::SetUsingStageType(bool uses) {
    if (rootOfStageDeckItems) rootOfStageDeckItems->SetUsingStageType(uses);
}

void EditDeckMine::SetData() {
    rootOfStageDeckSlots->SetDataAndIndex();
    rootOfStageDeckItems->SetDataAndRefresh();
}

void EditDeckMine::RefreshAllViews() {
    rootOfStageDeckItems->SetData(); // a medal may have grown, or gone, since the deck was last seen
    // A slot that is still chosen stays chosen here, whereas an edit chooses anew through
    // ShowEdit.
    if (!rootOfStageDeckSlots->HasEmptyIndex()) rootOfStageDeckSlots->SetNewEmptyIndex();
    rootOfStageDeckSlots->RefreshAllViews();
    rootOfStageDeckItems->RefreshAllViews();
}

void EditDeckMine::RefreshViews() {
    rootOfStageDeckSlots->RefreshActiveViews();
    rootOfStageDeckItems->RefreshActiveViews();
}

void EditDeckMine::RemoveAllViews() {
    rootOfStageDeckSlots->RemoveAllViews();
    rootOfStageDeckItems->RemoveAllViews();
}

// Taps

bool EditDeckMine::RefusesKeyUnit(const MedalData& medal) const {
    // Judges by the character, while RefusesFixedSlot judges by the slot. True means that the
    // player has already been told, so the caller only has to stop.
    if (!deckHelper || !IsKeyUnitOf(*deckHelper, medal.CharacterID())) return false;
    MessageAlarmUI::Refuse(KeyUnitStays);
    return true;
}

void EditDeckMine::OnSelectedDeckSlot(int, std::shared_ptr<EditDeckSlotData> data) {
    if (data && isMedalEditable) rootOfStageDeckSlots->SetSelected(data->index);
}

void EditDeckMine::OnSelectedDeckItem(int index, std::shared_ptr<MedalData> data) {
    if (data && !RefusesKeyUnit(*data) && isMedalEditable) RemoveFromDeck(index, data->UniqueID());
}

void EditDeckMine::OnSelectedMedal(std::shared_ptr<MedalData> data) {
    if (!BaseItemData::Has(data) || !deckHelper) return;
    // Comes before the search in the deck, so a tap neither adds nor removes a resting medal.
    if (IsStillResting(data->UniqueID())) return MessageAlarmUI::Refuse("COMMU_FRND_MSG_MEDALCOOLTIME");
    // A tap works as a switch: a medal already in the deck leaves it, and another goes to the
    // selected slot.
    if (const std::optional<int> place = deckHelper->IndexOf(data->UniqueID())) {
        if (!RefusesKeyUnit(*data)) RemoveFromDeck(*place, data->UniqueID());
        return;
    }
    const int selected = rootOfStageDeckSlots->SelectedIndex();
    // A tap does not replace a medal. If no slot is chosen, or the chosen one is filled, nothing
    // happens.
    if (rootOfStageDeckSlots->HasEmptyIndex() && !deckHelper->HasAnyUniqueIDInDeck(selected)) AddToDeck(selected, data);
}

// Drags

void EditDeckMine::OnDragMyMedalItem(Ref<ListItemView> view) {
    rootOfStageDeckSlots->OnDragDeckItem(view->GetComponent<MyItemSimple>()->Root());
}

void EditDeckMine::OnEndDragMyMedalItem(Ref<ListItemView> view) {
    // Called before the checks, so the slots hear of the drag's end even if nothing is put down.
    // The result is -1 when no slot was hit.
    const int target = rootOfStageDeckSlots->OnEndDragDeckItem(view->GetComponent<MyItemSimple>()->Root());
    const std::shared_ptr<MedalData> medal = view->GetComponent<MedalBroadcaster>()->Data();
    if (target == -1 || !deckHelper || !BaseItemData::Has(medal)) return;
    // The medal leaves its old slot first, so it is not in the deck twice. Carried from slot 1 to
    // a filled slot 4, it causes a removal at 1, a removal at 4 and an addition at 4. Dropped on
    // its own slot, it is taken out and added again.
    if (const std::optional<int> place = deckHelper->IndexOf(medal->UniqueID()))
        RemoveFromDeck(*place, medal->UniqueID());
    if (deckHelper->HasAnyUniqueIDInDeck(target)) RemoveFromDeck(target, deckHelper->Item(target));
    AddToDeck(target, medal);
}

bool EditDeckMine::RefusesFixedSlot(int index) const {
    if (!deckHelper || !StageTF::isFixedSlot(index, deckHelper->deckType())) return false;
    MessageAlarmUI::Refuse(KeyUnitStays);
    return true;
}

void EditDeckMine::OnDragDeckItem(Ref<EditDeckItem> item) {
    if (!RefusesFixedSlot(item->slotIndex())) rootOfStageDeckSlots->OnDragDeckItem(item->Root());
}

void EditDeckMine::OnEndDragDeckItem(Ref<EditDeckItem> item) {
    const int from = item->slotIndex();
    // The slots are told of the end before either refusal can return. Both ends of the move are
    // checked, because a swap would also push the medal out of a fixed target.
    const int target = rootOfStageDeckSlots->OnEndDragDeckItem(item->Root());
    if (RefusesFixedSlot(from) || RefusesFixedSlot(target)) return;
    if (target != -1 && target != from) Swap(from, target);
    // Needed for a drop outside the slots or on the same slot, where no swap has refreshed the
    // views.
    RefreshViews();
}

// Edits

bool EditDeckMine::AddToDeck(int index, const std::shared_ptr<MedalData>& data) {
    // When the deck does not take the medal, no listener is told and no view changes.
    if (!deckHelper || !deckHelper->AddToDeck(index, data)) return false;
    onSetUsed.Call(data->UniqueID(), true);
    // The records must be rebuilt before ShowEdit, which only refreshes views and would show the
    // old medals.
    rootOfStageDeckItems->SetData();
    ShowEdit();
    // Raised last, so that a trigger finds the deck and the views already changed.
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnModifyAddMyDeck, {index});
    return true;
}

// The id is passed by value, so it still names the medal for the listeners after RemoveDeck has
// changed the deck.
bool EditDeckMine::RemoveFromDeck(int index, unique::id uniqueID) {
    if (!deckHelper) return false;
    deckHelper->RemoveDeck(index);
    onSetUsed.Call(uniqueID, false);
    rootOfStageDeckItems->SetData();
    ShowEdit();
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnModifyRemoveMyDeck, {index});
    return true;
}

bool EditDeckMine::Swap(int from, int to) {
    if (!deckHelper) return false;
    deckHelper->Swap(from, to);
    rootOfStageDeckItems->SetData();
    // Called for the swap effect, which starts in both cells. The medals are hidden only for the
    // moment: when a cell is given its record again, EditDeckItem::SetData shows the item if there
    // is a medal. No medal enters or leaves the deck, so `onSetUsed` is not called.
    rootOfStageDeckItems->SetActiveItem(from, false);
    rootOfStageDeckItems->SetActiveItem(to, false);
    ShowEdit();
    QZQuestTriggerManager::OnEvent(TriggerEvent::EventType::QuestOnModifySwapMyDeck, {from, to});
    return true;
}

void EditDeckMine::ShowEdit() {
    // Chosen before the refresh, so that the slots are drawn with the new choice.
    rootOfStageDeckSlots->SetNewEmptyIndex();
    RefreshViews();
}

// Locks for tutorials

void EditDeckMine::EnableDeckSlot(int slotIndex, bool enable) {
    // This lock lies in the slot's record and concerns the slot itself. Taps and long presses on
    // the medal in it are locked separately, by EnableDeckSlotClickEvent.
    if (const auto slot = rootOfStageDeckSlots ? rootOfStageDeckSlots->Record(slotIndex) : nullptr)
        slot->disableSlot = !enable;
}

void EditDeckMine::EnableDeckSlotClickEvent(int slotIndex, bool enable) {
    if (rootOfStageDeckItems) rootOfStageDeckItems->EnableTouch(slotIndex, enable);
}

// Its holder

bool EditDeckMinePrefabParts::OnCreateParts() {
    Listen(true);
    PartsComponent()->SetUsingStageType(usingStageType);
    return true;
}

bool EditDeckMinePrefabParts::OnDestroyParts() {
    Listen(false);
    return true;
}

void EditDeckMinePrefabParts::Listen(bool listens) {
    EditDeckMine& editor = *PartsComponent();
    const auto usedListener = EditDeckMine::SetUsedEvent::Listener::To<&EditDeckMinePrefabParts::OnSetUsed>(this);
    const auto emptyListener = engine::Callback<>::To<&EditDeckMinePrefabParts::OnClickEmpty>(this);
    // Taken off in both cases, so that listening twice does not make an event arrive twice. The
    // listeners are built anew on each call, and Remove finds the earlier ones by their equal
    // target and method.
    editor.onSetUsed.Remove(usedListener);
    editor.onClickEmpty.Remove(emptyListener);
    if (!listens) return;
    editor.onSetUsed.Add(usedListener);
    editor.onClickEmpty.Add(emptyListener);
}

std::shared_ptr<DeckHelper> EditDeckMinePrefabParts::DeckHelper() {
    // Null stands both for a missing editor and for an editor without a deck.
    const Ref<EditDeckMine> editor = PartsComponent();
    return editor ? editor->DeckHelper() : nullptr;
}

void EditDeckMinePrefabParts::SetDeckHelper(std::shared_ptr<game::DeckHelper> deck) {
    if (const Ref<EditDeckMine> editor = PartsComponent()) editor->SetDeckHelper(std::move(deck));
}

void EditDeckMinePrefabParts::SetData() {
    if (const Ref<EditDeckMine> editor = PartsComponent()) editor->SetData();
}

void EditDeckMinePrefabParts::RefreshAllViews() {
    if (const Ref<EditDeckMine> editor = PartsComponent()) editor->RefreshAllViews();
}

void EditDeckMinePrefabParts::RemoveAllViews() {
    if (const Ref<EditDeckMine> editor = PartsComponent()) editor->RemoveAllViews();
}

void EditDeckMinePrefabParts::OnSelectedMedal(std::shared_ptr<MedalData> data) {
    if (const Ref<EditDeckMine> editor = PartsComponent()) editor->OnSelectedMedal(std::move(data));
}

} // namespace game
