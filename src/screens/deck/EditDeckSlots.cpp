#include "screens/deck/EditDeckSlots.h"

#include "core/scene/SceneObjects.h"
#include "screens/deck/EditDeckMine.h"
#include "state/inventory/DeckHelper.h"
#include "ui/framework/manager/Manager.h"
#include "ui/parts/Pieces.h"

namespace game {

using engine::Ref;

CLASS_TABLE(EditDeckSlot, FIELD(selected), FIELD(draggedSlot), FIELD(showAndHideSelected), METHOD(OnClickEmptySlot))
CLASS_TABLE(EditDeckSlots, FIELD(onClickView), FIELD(onSetView), FIELD(onClickEmpty), NEEDED_FIELD(positions),
            FIELD(_stageMyDeck))

engine::Vector2 DeckSlotPosition(const engine::GameObject& positions, int index) {
    const engine::Vector3 place = positions.Child(static_cast<std::size_t>(index))->LocalPosition();
    return {place.x, place.y};
}

// One frame

bool EditDeckSlot::Set() {
    const std::shared_ptr<EditDeckSlotData> slot = Data();
    if (!slot) return false;
    SetSelected(slot->selected);
    SetLocalPosition(slot->localPosition.x, slot->localPosition.y);
    SetActiveDraggedSlot(slot->activeDraggedSlot);
    return true;
}

bool EditDeckSlot::SetSelected(bool isSelected) {
    return Parts::Show(selected, isSelected && showAndHideSelected);
}

bool EditDeckSlot::SetActiveDraggedSlot(bool isTarget) {
    return Parts::Show(draggedSlot, isTarget);
}

void EditDeckSlot::SetLocalPosition(float x, float y) {
    Owner().SetLocalPosition({x, y, 0.0f});
}

void EditDeckSlot::OnClickEmptySlot() {
    if (const Ref<EditDeckSlots> list = SundriesFunc::FindInParents<EditDeckSlots>(&Owner())) list->onClickEmpty.Call();
}

// The list

EditDeckSlots::SharedItemList EditDeckSlots::MakeRecords() {
    auto records = std::make_shared<ItemList>();
    for (int index = 0; index < DeckHelper::SlotCount; ++index)
        records->emplace_back(std::make_shared<EditDeckSlotData>())->index = index;
    return records;
}

void EditDeckSlots::OnCreate() {
    constexpr float ReachOnCanvas = 100.0f;
    Base::OnCreate();
    const ObjectRef canvas = UI::Manager::transformOfCanvas();
    targetDistance = (canvas ? canvas->LocalScale().x : 1.0f) * ReachOnCanvas;
}

const Ref<EditDeckMine>& EditDeckSlots::stageMyDeck() {
    if (!_stageMyDeck) _stageMyDeck = SundriesFunc::FindInParents<EditDeckMine>(&Owner());
    return _stageMyDeck;
}

bool EditDeckSlots::HasMedalIn(int index) {
    const auto& deck = stageMyDeck()->DeckHelper();
    return deck && deck->HasAnyUniqueIDInDeck(index);
}

void EditDeckSlots::SetData() {
    for (const Item& slot : *items) {
        slot->selected = slot->index == selectedIndex;
        slot->localPosition = DeckSlotPosition(*positions, slot->index);
        slot->hasItem = HasMedalIn(slot->index);
    }
}

void EditDeckSlots::SetDataAndIndex() {
    SetData();
    SetDeselected();
    SetNewEmptyIndex();
    SetItems(items, ShowItems::Now, Tween::Yes);
}

void EditDeckSlots::SetSelected(int index) {
    selectedIndex = index;
    SetData();
    RefreshActiveViews();
}

void EditDeckSlots::SetNewEmptyIndex() {
    SetSelected(FindRecordIndex(*items, [this](const Item& slot) { return !HasMedalIn(slot->index); }));
}

int EditDeckSlots::GetClosestIndex(const ObjectRef& root) const {
    int best = -1;
    float bestDistance = targetDistance;
    for (const Item& slot : *items) {
        const Cell cell = GetView(0, slot->index);
        if (!cell || slot->disableSlot) continue;
        const float distance = engine::Distance(root->Position(), cell->Owner().Position());
        if (!(distance < bestDistance)) continue;
        best = slot->index;
        bestDistance = distance;
    }
    return best;
}

int EditDeckSlots::OnDragDeckItem(const ObjectRef& root) {
    const int target = GetClosestIndex(root);
    for (const Item& slot : *items)
        if (!slot->disableSlot) slot->activeDraggedSlot = slot->index == target;
    RefreshActiveViews();
    return target;
}

int EditDeckSlots::OnEndDragDeckItem(const ObjectRef& root) {
    const int target = GetClosestIndex(root);
    for (const Item& slot : *items)
        slot->activeDraggedSlot = false;
    RefreshActiveViews();
    return target;
}

} // namespace game
