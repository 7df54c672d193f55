#include "battle/pvp/RelayControlTF.h"

#include "battle/pvp/ReplayControlTF.h"

namespace game {

ENUM_TABLE(RelayControlTF::SessionState, MEMBER(None), MEMBER(Connecting), MEMBER(Login), MEMBER(PostLogin),
           MEMBER(WaitMatching), MEMBER(BeginMatching), MEMBER(WaitLoadingComplete), MEMBER(Doing), MEMBER(WaitFinish),
           MEMBER(Finish))
CLASS_TABLE(RelayControlTF)

bool RelayControlTF::CompleteLoadScene() {
    return ReplayControlTF::IsReplay() || currentSessionState == SessionState::Doing;
}

} // namespace game
