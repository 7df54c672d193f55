/// The popup in which the player refills energy.
#pragma once

namespace game {

class BatteryPopup {
public:
    // TODO: open the popup.
    static void OpenMine() {}
};

} // namespace game
