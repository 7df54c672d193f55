#include "battle/pvp/RelayControlTF.h"

#include "battle/pvp/ReplayControlTF.h"
#include "net/http/SessionManager.h"
#include "net/packets/DeckSlotsOf.h"
#include "net/packets/PvpPackets.h"
#include "state/TFMng.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"

namespace game {

ENUM_TABLE(RelayControlTF::SessionState, MEMBER(None), MEMBER(Connecting), MEMBER(Login), MEMBER(PostLogin),
           MEMBER(WaitMatching), MEMBER(BeginMatching), MEMBER(WaitLoadingComplete), MEMBER(Doing), MEMBER(WaitFinish),
           MEMBER(Finish))
CLASS_TABLE(RelayControlTF)

bool RelayControlTF::CompleteLoadScene() {
    return ReplayControlTF::IsReplay() || currentSessionState == SessionState::Doing;
}

void RelayControlTF::RequestChangeSyncPVPDeck(std::function<void(bool succeeded)> callback) {
    ChangeSyncPVPDeckRequest request;
    request.userNo = UserInfoTF::usn;
    SetDeckSlots(request, DeckSlotsOf(TFMng::Instance().GetTF<DeckTF>()->GetSyncPVPDeckHelper()->tempDeck()));
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

} // namespace game
