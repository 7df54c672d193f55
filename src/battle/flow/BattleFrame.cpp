#include "battle/flow/BattleFrame.h"

namespace game {

CLASS_TABLE(BattleFrame)

void BattleFrame::OnCreate() {
    ComponentEx::OnCreate();
    s_instance = this;
}

} // namespace game
