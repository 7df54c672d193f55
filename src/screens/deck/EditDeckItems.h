/// The medals in a deck editor's six slots, which the player taps, holds and drags.
#pragma once

#include "records/medals/MedalData.h"
#include "ui/components/lists/FreeList.h"

#include <set>

namespace game {

class DeckHelper;
class DragButton;
class EditDeckMine;

class EditDeckItem : public ListItemView {
    ENGINE_CLASS(EditDeckItem, ListItemView)

public:
    using DragEvent = engine::BoundEvent<engine::Ref<EditDeckItem>>;

    std::int32_t slotIndex() const { return Index(); }
    const engine::Ref<game::DragButton>& DragButton() const { return dragButton; }
    /// What moves with the finger.
    const engine::Ref<engine::GameObject>& Root() const { return root; }

    void SetData(const ComponentItemDataRef& data) override;
    /// Also puts the medal back into the cell's middle.
    void SetPosition(float x, float y);

    // The first two tell whether something has changed.

    bool SetActiveItem(bool active);
    bool SetShowMoving(bool moving);
    bool SetActiveSwapEffect(bool active);

    // A listener is there once, however often it is set.

    void SetOnDrag(const DragEvent::Listener& listener);
    void SetOnEndDrag(const DragEvent::Listener& listener);

    // For the events of the drag button.

    void OnBeginDrag();
    void OnDrag();
    void OnEndDrag();
    void OnClick() override;
    void OnLongPress() override;

    /// Opens the medal's details.
    engine::Routine OpenView();
    void DestroyManually() override;

    bool possibleClick = true;
    bool possibleLongPress = true;

protected:
    void OnViewCreate() override;

private:
    engine::Ref<engine::GameObject> root;
    engine::Ref<game::DragButton> dragButton;
    engine::Ref<engine::GameObject> item; // hidden in an empty slot
    engine::Ref<engine::GameObject> move; // shown while it is carried
    engine::Ref<engine::GameObject> swapEffect;
    DragEvent onDrag;
    DragEvent onEndDrag;
};

class EditDeckItems : public FreeListWithType<MedalData> {
    ENGINE_CLASS(EditDeckItems, FreeListWithType<MedalData>)

public:
    using DragEvent = EditDeckItem::DragEvent;

    /// The editor around the list, unless the template names one.
    const engine::Ref<EditDeckMine>& stageMyDeck();

    /// Makes the records anew from the deck.
    void SetData();
    /// Makes the records anew and shows them.
    void SetDataAndRefresh();
    /// Whether the player's own medals are shown as for the chosen stage; a friend's always is.
    void SetUsingStageType(bool uses) { isSetUsingStageType = uses; }

    /// For the list's `onSetView`.
    void SetViewBase(Cell view, Item data);
    void OnDrag(engine::Ref<EditDeckItem> item) { onDrag.Call(item); }
    void OnEndDrag(engine::Ref<EditDeckItem> item) { onEndDrag.Call(item); }

    /// Whether the slot's medal takes taps and long presses, whichever cell shows it.
    void EnableTouch(int index, bool enable);

    /// Absent while the slot has no cell.
    engine::Ref<EditDeckItem> CellOf(int index) const;
    /// Shows or hides a slot's medal, and plays the effect of a swap. False without its cell.
    bool SetActiveItem(int index, bool active);

private:
    static SharedItemList MakeRecords();
    /// Null for a slot without a medal.
    Item MakeRecord(const DeckHelper& deck, int index) const;

    engine::Ref<engine::GameObject> positions; // its children stand where the cells are to
    DragEvent onDrag;
    DragEvent onEndDrag;
    SharedItemList items = MakeRecords();
    std::set<int> m_lockedSlots;
    engine::Ref<EditDeckMine> _stageMyDeck;
    bool isSetUsingStageType = false;
    std::int32_t revisedLevel = 0; // that of all medals in a rental stage, else 0
};

} // namespace game
