/// An empty screen that is kept for a further way of enhancing. Nothing opens it.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class Enhance : public ViewControllerInMain {
    ENGINE_CLASS(Enhance, ViewControllerInMain)

public:
    static engine::Routine CreateAndOpenAsync();

    void OnClickPop() { Close(); }
    void OnClickPushLobby() {}
    void OnClickPushShop() {}
    void OnClickPushEnhance() {}
};

} // namespace game
