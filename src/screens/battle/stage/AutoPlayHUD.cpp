#include "screens/battle/stage/AutoPlayHUD.h"

#include "devtools/simulation/SimulationFrame.h"
#include "engine/canvas/widgets/Button.h"

namespace game {

CLASS_TABLE(AutoPlayHUD, NEEDED_FIELD(button))

void AutoPlayHUD::OnViewDidAppear(bool first) {
    BattleHideHUD::OnViewDidAppear(first);
    if (first && SimulationFrame::IsRunning()) button->Click();
}

} // namespace game
