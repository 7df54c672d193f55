/*
 * Connects the medal cells of a deck screen's lists to its deck editor. Drag events climb from the
 * cell to the enclosing screen and go down to the editor found there, which works out the slot. A
 * separate part switches a cell's marks by the kind of medal.
 */
#include "screens/deck/DeckCellParts.h"

#include "core/scene/SceneObjects.h"
#include "engine/canvas/widgets/ScrollView.h"
#include "screens/deck/EditDeckMine.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/views/ViewController.h"

namespace game {

using engine::Ref;

CLASS_TABLE(DragMedalToDeck, FIELD(onDrag), FIELD(onEndDrag), FIELD(onLongPress), METHOD(OnHeld), METHOD(OnLetGo))
CLASS_TABLE(DeckSwapEffect, METHOD(OnPlayed))
CLASS_TABLE(ShowByMedalOwner, FIELD(own), FIELD(lent))

void DragMedalToDeck::OnParentChanged() {
    DragButton()->SetScroll(SundriesFunc::FindInParents<engine::ScrollView>(&Owner()));
    SetShowMoving(false);
}

void DragMedalToDeck::OnHeld() {
    DragButton()->SetDragTransform(UI::Manager::drag());
    SetShowMoving(true);
}

void DragMedalToDeck::Tell(Moment moment) {
    Base::Tell(moment);
    // Looked up anew at each moment; on a screen without an editor only the base class hears of
    // the drag.
    const Ref<ViewController> screen = SundriesFunc::FindInParents<ViewController>(&Owner());
    const Ref<EditDeckMine> editor = screen ? screen->Owner().GetComponentInChildren<EditDeckMine>() : nullptr;
    if (!editor) return;
    if (moment == Moment::Drag) editor->OnDragMyMedalItem(GetComponent<ListItemView>());
    if (moment == Moment::EndDrag) editor->OnEndDragMyMedalItem(GetComponent<ListItemView>());
}

void ShowByMedalOwner::Set(RecordRef data) {
    // Goes by the record's type, so null counts as the player's own.
    const bool isLent = std::dynamic_pointer_cast<FriendMedalData>(data) != nullptr;
    Parts::Show(own, !isLent);
    Parts::Show(lent, isLent);
}

} // namespace game
