/// One deck of medals: as it is saved, and the copy that screens edit. Questions are about the copy unless they say
/// otherwise.
#pragma once

#include "records/UniqueId.h"
#include "tables/TableEnum.h"

#include <memory>

namespace game {

class MedalData;

class DeckHelper {
public:
    /// An empty slot has the zero id.
    using Deck = std::vector<unique::id>;
    static constexpr int SlotCount = 6;
    static constexpr auto LobbyDeckType = static_cast<std::int32_t>(TableEnum::StageDeck::Lobby);
    static constexpr auto DefenceDeckType = static_cast<std::int32_t>(TableEnum::StageDeck::DefensePVP);

    DeckHelper(Deck deck, std::int32_t deckType);

    /// Copies the slots that both decks have. Tells whether one has changed.
    static bool CopyDeck(const Deck& from, Deck& to);

    std::int32_t deckType() const { return m_deckType; }
    bool isLobbyDeck() const { return m_deckType == LobbyDeckType; }
    bool isDefenceDeck() const { return m_deckType == DefenceDeckType; }
    const Deck& deck() const { return m_deck; }
    const Deck& tempDeck() const { return m_tempDeck; }
    /// The zero id outside the deck.
    unique::id Item(int index) const {
        return HasSlot(index) ? m_tempDeck[static_cast<std::size_t>(index)] : unique::id::zero;
    }
    /// The server's time of the last change. Screens rebuild when it differs from the one they saw.
    std::int64_t lastUpdatedTime() const { return m_lastUpdatedTime; }
    /// Tells whether the time has changed.
    bool SetLastUpdatedTime();

    /// Replaces both.
    void SetDeck(Deck deck);
    /// Changes the saved deck alone; nothing outside it.
    void SetSavedSlot(int index, const unique::id& value) {
        if (index >= 0 && index < std::ssize(m_deck)) m_deck[static_cast<std::size_t>(index)] = value;
    }
    bool IsModify() const;
    void Revert();
    /// Makes the edited copy the saved deck, once the server has accepted it.
    void Apply();

    // False outside the deck.

    bool Set(int index, const unique::id& value);
    bool RemoveDeck(int index) { return Set(index, unique::id::zero); }
    /// Also false, with a word to the player, where a rule forbids it: a deck has one medal of a character, one of a
    /// theme, and one of a friend. The medal that would be replaced counts too.
    bool AddToDeck(int index, const std::shared_ptr<MedalData>& data);
    /// Gives `from` if that is empty now because `to` was.
    std::optional<int> Swap(int from, int to);

    /// The zero id finds the first empty slot.
    std::optional<int> IndexOf(const unique::id& medal) const;
    bool HasUniqueID(const unique::id& medal) const { return medal != unique::id::zero && IndexOf(medal); }
    /// Whether the saved deck has it, however the copy is being edited.
    bool HasSaved(const unique::id& medal) const {
        return medal != unique::id::zero && std::ranges::find(m_deck, medal) != m_deck.end();
    }

    // A slot is filled only while its medal lives.

    bool HasAnyUniqueIDInDeck(int index) const;
    std::optional<int> GetEmptySlot() const;
    int GetUsedSlotCount() const;
    bool IsFulfilled() const { return GetUsedSlotCount() == SlotCount; }
    /// Also true for an id below 1, which stands for "no character needed".
    bool HasCharacter(std::int32_t characterID) const;
    /// Whether the deck has that character or one of that theme; `sameCharacter` tells which came first.
    bool HasCharacter(std::int32_t charID, std::int32_t charGroupID, bool& sameCharacter) const;
    std::optional<int> GetFriendDeckIndex() const;
    /// Whether that medal would be a friend's second.
    bool HasFriendDeck(const unique::id& medal) const;

    bool isForceModify = false; ///< It counts as edited, even if nothing differs.

private:
    bool HasSlot(int index) const { return index >= 0 && index < std::ssize(m_tempDeck); }

    Deck m_tempDeck;
    Deck m_deck;
    std::int32_t m_deckType;
    std::int64_t m_lastUpdatedTime = 0;
};

} // namespace game
