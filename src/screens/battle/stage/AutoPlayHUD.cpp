#include "screens/battle/stage/AutoPlayHUD.h"

#include "battle/flow/BattleObserver.h"
#include "engine/canvas/widgets/Button.h"

namespace game {

CLASS_TABLE(AutoPlayHUD, NEEDED_FIELD(button))

void AutoPlayHUD::OnViewDidAppear(bool first) {
    BattleHideHUD::OnViewDidAppear(first);
    if (first && !BattleObserver::Current().HasPlayer()) button->Click();
}

} // namespace game
