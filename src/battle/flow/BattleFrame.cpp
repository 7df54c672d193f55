#include "battle/flow/BattleFrame.h"

#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/motion/RootMotionMng.h"
#include "effects/objects/EffectLifetimes.h"

namespace game {

CLASS_TABLE(BattleFrame)

void BattleFrame::OnCreate() {
    ComponentEx::OnCreate();
    s_instance = this;
}

void BattleFrame::OnDestroy() {
    ComponentEx::OnDestroy();
    ActionCoreMng::Instance().Flush();
    RootMotionMng::Instance().Flush();
    AutoDestroyObject::ClearCache();
}

} // namespace game
