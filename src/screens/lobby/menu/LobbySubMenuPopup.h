/// The lobby's small menu.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class LobbySubMenuItem : public engine::Component {
    ENGINE_CLASS(LobbySubMenuItem, engine::Component)

public:
    engine::Ref<engine::GameObject> backgroundObject;
    engine::Ref<engine::GameObject> buttonObject;
};

class LobbySubMenuPopup : public ViewControllerInMain {
    ENGINE_CLASS(LobbySubMenuPopup, ViewControllerInMain)

public:
    static engine::Routine OpenView();

    void OnBackPressed(bool pressed) override { CloseIfPossible(Tween::No); }
    /// Opens the editor of the lobby's deck.
    void OnClickDeckPosition();
};

} // namespace game
