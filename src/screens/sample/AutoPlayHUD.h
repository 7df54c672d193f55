/// The sample's switch for a battle that plays itself. The stage's triggers listen to its button.
#pragma once

#include "screens/battle/stage/BattleMenu.h"

namespace game {

/// Triggers find an open view by its exact class, so the switch has one of its own.
class AutoPlayHUD : public BattleHideHUD {
    ENGINE_CLASS(AutoPlayHUD, BattleHideHUD)
};

} // namespace game
