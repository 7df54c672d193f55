#include "screens/lobby/menu/LobbySubMenuPopup.h"

#include "core/scene/SceneObjects.h"
#include "screens/deck/EditDeckUI.h"
#include "ui/framework/making/CreateUIView.h"

namespace game {

CLASS_TABLE(LobbySubMenuItem, FIELD(backgroundObject), FIELD(buttonObject))
CLASS_TABLE(LobbySubMenuPopup, METHOD(OnClickDeckPosition))

engine::Routine LobbySubMenuPopup::OpenView() {
    return CreateAndOpenView<LobbySubMenuPopup>();
}

void LobbySubMenuPopup::OnClickDeckPosition() {
    const auto holder = SundriesFunc::FindInParents<ViewController>(&Owner());
    if (holder && !holder->IsShown()) return;
    StartRoutine(EditDeckUI::OpenLobbyDeck());
}

} // namespace game
