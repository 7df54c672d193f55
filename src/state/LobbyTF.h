/// The stage of the player's own lobby, and the medals that walk in it. Their deck is one of DeckTF's.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "records/UniqueId.h"

#include <functional>

namespace game {

class DeckHelper;
class QZMedal;
struct DeckInfo;

/// Its `doUpdate` is set while there is a lobby scene.
class LobbyTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(LobbyTF, ListeningComponent)

public:
    static constexpr int deckCount = 6;
    static constexpr int maxLobbyUnitCount = 6;

    /// 0 before the login.
    std::int32_t stageTableID() const { return m_stageTableID; }
    std::shared_ptr<DeckHelper> deckHelper() const;

    // The deck as it is saved. A slot outside it is empty, and stays so.

    engine::Ref<QZMedal> GetDeckMedal(int slotIndex) const;
    void SetDeck(int slotIndex, const unique::id& uniqueID);
    void SetDeckInfo(const DeckInfo& deckInfo);
    /// In place of the server: fills it with some of the player's medals, by chance.
    void PseudoRecvLobbyInfo();

    /// Sends the edited copy of the deck. The caller applies it after a success.
    void RequestChangeLobbyDeck(std::function<void(bool succeeded)> callback);

private:
    void OnRecvLogin(const HttpResponsePacket& response);

    std::int32_t m_stageTableID = 0;
};

} // namespace game
