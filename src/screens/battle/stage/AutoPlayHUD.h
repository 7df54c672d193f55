/// The switch for a battle that plays itself. The stage's triggers listen to its button.
#pragma once

#include "screens/battle/stage/BattleMenu.h"

namespace engine {
class Button;
}

namespace game {

/// Triggers find an open view by its exact class, so the switch has one of its own.
class AutoPlayHUD : public BattleHideHUD {
    ENGINE_CLASS(AutoPlayHUD, BattleHideHUD)

protected:
    /// In a simulation it switches itself on.
    void OnViewDidAppear(bool first) override;

private:
    engine::Ref<engine::Button> button;
};

} // namespace game
