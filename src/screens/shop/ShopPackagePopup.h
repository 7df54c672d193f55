/// Asks before the player pays for a package, and lists what it holds.
#pragma once

#include "ui/parts/popups/BuyPopup.h"

namespace game {

// TODO: the list.
class ShopPackagePopup : public BuyPopup {};

} // namespace game
