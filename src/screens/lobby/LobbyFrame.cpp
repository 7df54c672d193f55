#include "screens/lobby/LobbyFrame.h"

#include "battle/actions/ActionCoreMng.h"
#include "battle/actions/motion/RootMotionMng.h"
#include "effects/objects/EffectLifetimes.h"

namespace game {

CLASS_TABLE(LobbyFrame)

void LobbyFrame::OnDestroy() {
    ComponentEx::OnDestroy();
    ActionCoreMng::Instance().Flush();
    RootMotionMng::Instance().Flush();
    AutoDestroyObject::ClearCache();
}

} // namespace game
