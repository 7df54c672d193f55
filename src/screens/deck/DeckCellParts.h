/// What the cells of deck screens have beyond those of other lists.
#pragma once

#include "ui/components/lists/ListItemView.h"
#include "ui/framework/widgets/DragButton.h"
#include "ui/parts/Pieces.h"
#include "ui/parts/families/ItemFamilies.h"

namespace game {

/// On a cell of the player's or of friends' medals: lets the player carry the medal to a slot of the editor on the same
/// screen.
class DragMedalToDeck : public DragObject<ListItemView> {
    ENGINE_CLASS(DragMedalToDeck, DragObject<ListItemView>)

public:
    /// For the drag button's long press, after which the drag may begin.
    void OnHeld();
    /// For its long click: there was no drag.
    void OnLetGo() { SetShowMoving(false); }

protected:
    void OnParentChanged() override;
    void Tell(Moment moment) override;
};

/// A slot of a deck holds medals of both kinds, and each kind has marks of its own.
class ShowByMedalOwner : public SetByMedal {
    LEAF_PART(ShowByMedalOwner, SetByMedal)
    Parts::ObjectRef own;
    Parts::ObjectRef lent;
};

/// Ends the effect of a swap, so that the next swap plays it anew.
class DeckSwapEffect : public engine::Component {
    ENGINE_CLASS(DeckSwapEffect, engine::Component)

public:
    /// For the event at its clip's end.
    void OnPlayed() { Owner().SetActive(false); }
};

} // namespace game
