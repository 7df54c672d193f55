/// The lobby's own screen.
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class LobbyUI : public ViewControllerInMain {
    ENGINE_CLASS(LobbyUI, ViewControllerInMain)

public:
    // TODO: the screen itself, which sets these.
    static inline bool LobbyEntered = false;     ///< The player has been there since the start.
    static inline bool DoingEntryAction = false; ///< What happens on the first visit is under way.
};

} // namespace game
