/// The player's decks, one for each type. Those who own a deck's flow send its request; the replies come here.
#pragma once

#include "core/ITFBase.h"
#include "net/http/ListeningComponent.h"
#include "state/inventory/DeckHelper.h"

namespace game {

struct DeckInfo;
struct DeckResponse;
struct PossibleStageForNewMedalResponse;

class DeckTF : public ListeningComponent, public ITFBase {
    ENGINE_CLASS(DeckTF, ListeningComponent)

public:
    using Deck = DeckHelper::Deck;
    using HelperRef = std::shared_ptr<DeckHelper>;

    /// 0 for a type of stages that has no deck.
    static std::int32_t GetDeckType(TableEnum::StageType stageType);
    static std::int32_t GetSyncPVPDeckType() { return GetDeckType(TableEnum::StageType::Pvp); }
    /// The deck's type for the chosen stage; without one, for ordinary stages.
    static std::int32_t GetCurrentDeckType();

    /// Never null: an unknown deck is made, empty. A type keeps its helper, whatever the server sends.
    HelperRef GetDeckHelper(std::int32_t id);
    HelperRef GetDefenceDeckHelper() { return GetDeckHelper(DeckHelper::DefenceDeckType); }
    HelperRef GetLobbyDeckHelper() { return GetDeckHelper(DeckHelper::LobbyDeckType); }
    HelperRef GetSyncPVPDeckHelper() { return GetDeckHelper(GetSyncPVPDeckType()); }
    HelperRef GetCurrentDeckHelper() { return GetDeckHelper(GetCurrentDeckType()); }

    // The decks as they are saved.

    const Deck& GetDeck(std::int32_t id) { return GetDeckHelper(id)->deck(); }
    const Deck& GetDefenceDeck() { return GetDefenceDeckHelper()->deck(); }
    const Deck& GetLobbyDeck() { return GetLobbyDeckHelper()->deck(); }
    const Deck& GetSyncPVPDeck() { return GetSyncPVPDeckHelper()->deck(); }
    const Deck& GetCurrentDeck() { return GetCurrentDeckHelper()->deck(); }

    /// Takes the record's medals for the player's own; empty slots for null.
    static Deck GetDeckArray(const std::shared_ptr<DeckInfo>& deckInfo);
    /// Empties the deck.
    void SetDeckInfo(std::int32_t deckID) { SetDeckInfo(deckID, GetDeckArray(nullptr), false); }
    /// False for null.
    bool SetDeckInfo(const std::shared_ptr<DeckInfo>& deckInfo);
    void SetDeckInfo(std::int32_t deckType, Deck deck, bool forceModify);
    /// Drops the edits that were never saved, of all decks.
    void RevertAll();

private:
    void OnReceiveDecks(const DeckResponse& response);
    /// A stage for a new medal starts with an empty deck, but for the medal that it lends.
    void OnReceiveKeyUnitDeck(const PossibleStageForNewMedalResponse& response);

    std::unordered_map<std::int32_t, HelperRef> m_deckHelpers;
};

} // namespace game
