/// The six frames of a deck editor: they show the selected slot, and the one that a dragged medal would land on.
#pragma once

#include "ui/components/lists/FreeList.h"

namespace game {

class EditDeckMine;

struct EditDeckSlotData : ComponentItemData {
    std::string_view prefix() const override { return "EditDeckSlotData"; }

    int index = 0;
    bool hasItem = false;
    bool selected = false;
    bool activeDraggedSlot = false; ///< The drag would end here.
    bool disableSlot = false;       ///< No drag ends here.
};

class EditDeckSlot : public SetToAllComponentItemDataComponentsWithType<EditDeckSlotData> {
    ENGINE_CLASS(EditDeckSlot, SetToAllComponentItemDataComponentsWithType<EditDeckSlotData>)

public:
    using Base::Set;
    bool Set() override;

    // False without the object that shows it.

    bool SetSelected(bool isSelected);
    bool SetActiveDraggedSlot(bool isTarget);

    void SetLocalPosition(float x, float y);
    void OnClickEmptySlot();

private:
    engine::Ref<engine::GameObject> selected;
    engine::Ref<engine::GameObject> draggedSlot;
    bool showAndHideSelected = false; // without it the selection is never shown
};

class EditDeckSlots : public FreeListWithType<EditDeckSlotData> {
    ENGINE_CLASS(EditDeckSlots, FreeListWithType<EditDeckSlotData>)

public:
    using ObjectRef = engine::Ref<engine::GameObject>;

    /// The editor around the list, unless the template names one.
    const engine::Ref<EditDeckMine>& stageMyDeck();
    /// Null outside the deck.
    Item Record(int index) const { return SundriesFunc::SafeGet(*items, index); }

    /// Fills the records from the deck.
    void SetData();
    /// Also selects the first empty slot, and shows the records.
    void SetDataAndIndex();

    /// -1 for none.
    int SelectedIndex() const { return selectedIndex; }
    bool HasEmptyIndex() const { return selectedIndex != -1; }
    void SetSelected(int index);
    void SetDeselected() { SetSelected(-1); }
    /// Selects the first empty slot, or none.
    void SetNewEmptyIndex();

    // Each gives the enabled slot within reach that is nearest to the dragged object, or -1.

    int GetClosestIndex(const ObjectRef& root) const;
    /// Highlights it.
    int OnDragDeckItem(const ObjectRef& root);
    /// Ends the highlight.
    int OnEndDragDeckItem(const ObjectRef& root);

    engine::BoundEvent<> onClickEmpty;

protected:
    void OnCreate() override;

private:
    static SharedItemList MakeRecords();
    bool HasMedalIn(int index);

    ObjectRef positions; // its children stand where the cells are to
    SharedItemList items = MakeRecords();
    engine::Ref<EditDeckMine> _stageMyDeck;
    float targetDistance = 0.0f; // the reach of a drop, in the world
    int selectedIndex = -1;
};

/// Where the cell of a slot stands: at that child of the layout object.
engine::Vector2 DeckSlotPosition(const engine::GameObject& positions, int index);

} // namespace game
