#include "ui/parts/popups/AddOnViewTypeSeasonPass.h"

#include "ui/components/buttons/InteractableOrNotButton.h"
#include "ui/parts/Pieces.h"

namespace game {

CLASS_TABLE(AddOnViewTypeSeasonPass, FIELD(receivedButton), FIELD(gotoShopButton))

void AddOnViewTypeSeasonPass::SetActions(Action receivedCallback, Action shopCallback) {
    if (Parts::Show(receivedButton, true)) receivedButton->SetInteractable(static_cast<bool>(receivedCallback));
    Parts::Show(gotoShopButton, static_cast<bool>(shopCallback));
    OnClickCallback = std::move(receivedCallback);
    gotoShopCallback = std::move(shopCallback);
}

void AddOnViewTypeSeasonPass::RunAndClose(Action action, ViewController& popup) {
    if (!action) return;
    const engine::Ref<ViewController> shown(&popup); // the action may leave the screen
    action();
    if (shown) shown->Close(Tween::Yes);
}

} // namespace game
