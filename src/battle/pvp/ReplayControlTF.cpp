#include "battle/pvp/ReplayControlTF.h"

#include "state/TFMng.h"

namespace game {

CLASS_TABLE(ReplayControlTF)

bool ReplayControlTF::IsReplay() {
    const engine::Ref<ReplayControlTF> replay = TFMng::Instance().GetTF<ReplayControlTF>();
    return replay && replay->doUpdate;
}

} // namespace game
