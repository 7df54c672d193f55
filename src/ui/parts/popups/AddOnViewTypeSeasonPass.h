/// The buttons of a popup that shows something from the season pass: one takes it, one leads to where the pass is sold.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class InteractableOrNotButton;

struct AddOnViewTypeSeasonPass {
    ENGINE_RECORD(AddOnViewTypeSeasonPass)

    /// The actions alone decide on the buttons: without the first its button looks off, without the second it is gone.
    void SetActions(Action receivedCallback, Action shopCallback);
    /// Does nothing without an action.
    static void RunAndClose(Action action, ViewController& popup);

    engine::Ref<InteractableOrNotButton> receivedButton;
    engine::Ref<engine::GameObject> gotoShopButton;

    Action OnClickCallback;
    Action gotoShopCallback;
};

} // namespace game
