#include "battle/pvp/AsyncPvPTF.h"

#include "net/http/SessionManager.h"
#include "net/packets/DeckSlotsOf.h"
#include "net/packets/PvpPackets.h"
#include "state/TFMng.h"
#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"

namespace game {

CLASS_TABLE(AsyncPvPTF)

void AsyncPvPTF::RequestNonSyncPVPChangeDefenceDeck(std::function<void(bool succeeded)> callback) {
    NonSyncPVPChangeDefenceDeckRequest request;
    request.userNo = UserInfoTF::usn;
    SetDeckSlots(request, DeckSlotsOf(TFMng::Instance().GetTF<DeckTF>()->GetDefenceDeckHelper()->tempDeck()));
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

} // namespace game
