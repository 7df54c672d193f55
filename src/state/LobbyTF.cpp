#include "state/LobbyTF.h"

#include "core/util/NetworkStatics.h"
#include "net/http/SessionManager.h"
#include "net/packets/DeckSlotsOf.h"
#include "net/packets/MedalPackets.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/InvenTF.h"

namespace game {

CLASS_TABLE(LobbyTF, METHOD(OnRecvLogin), PROTOCOL_METHOD("Login", Tenth))

void LobbyTF::OnRecvLogin(const HttpResponsePacket& response) {
    constexpr std::int32_t LobbyStage = 201;
    if (response.IsSuccess()) m_stageTableID = LobbyStage;
}

std::shared_ptr<DeckHelper> LobbyTF::deckHelper() const {
    return Holder<DeckTF>().GetLobbyDeckHelper();
}

engine::Ref<QZMedal> LobbyTF::GetDeckMedal(int slotIndex) const {
    const DeckHelper::Deck& deck = deckHelper()->deck();
    if (slotIndex < 0 || slotIndex >= std::ssize(deck)) return nullptr;
    return QZMedal::Search(deck[static_cast<size_t>(slotIndex)]);
}

void LobbyTF::SetDeck(int slotIndex, const unique::id& uniqueID) {
    deckHelper()->SetSavedSlot(slotIndex, uniqueID);
}

void LobbyTF::SetDeckInfo(const DeckInfo& deckInfo) {
    for (int slot = 0; slot < deckCount; ++slot)
        SetDeck(slot, unique::id::Create(deckInfo.Item(slot)));
}

void LobbyTF::PseudoRecvLobbyInfo() {
    const MedalInven::Medals medals = NetworkCommon::Statics::Shuffle(InvenTF::Medals()->listMedal());
    const auto count = std::min<std::ptrdiff_t>(maxLobbyUnitCount, std::ssize(medals));
    for (int slot = 0; slot < deckCount; ++slot)
        SetDeck(slot, slot < count ? medals[static_cast<size_t>(slot)]->uniqueID() : unique::id::zero);
}

void LobbyTF::RequestChangeLobbyDeck(std::function<void(bool succeeded)> callback) {
    ChangeLobbyDeckRequest request;
    SetDeckSlots(request, DeckSlotsOf(deckHelper()->tempDeck()));
    SessionManager::Instance().RequestHttpPost(request, std::move(callback));
}

} // namespace game
