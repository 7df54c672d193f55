#include "state/inventory/DeckHelper.h"

#include "core/time/TimeManager.h"
#include "records/medals/MedalData.h"
#include "state/FriendsInfoTF.h"
#include "state/Holder.h"
#include "state/UserInfoTF.h"
#include "state/inventory/QZMedal.h"
#include "tables/GTableMng.h"
#include "ui/framework/notices/MessageAlarmUI.h"

namespace game {

DeckHelper::DeckHelper(Deck deck, std::int32_t deckType) : m_tempDeck(deck.size()), m_deckType(deckType) {
    SetDeck(std::move(deck));
}

bool DeckHelper::CopyDeck(const Deck& from, Deck& to) {
    bool hasChanged = false;
    for (std::size_t index = 0; index < std::min(from.size(), to.size()); ++index)
        hasChanged |= std::exchange(to[index], from[index]) != from[index];
    return hasChanged;
}

bool DeckHelper::SetLastUpdatedTime() {
    const engine::Ref<TimeManager> clock = TimeManager::Instance();
    if (!clock || clock->now() == m_lastUpdatedTime) return false;
    m_lastUpdatedTime = clock->now();
    return true;
}

void DeckHelper::SetDeck(Deck deck) {
    m_deck = std::move(deck);
    Revert();
}

bool DeckHelper::IsModify() const {
    return isForceModify || m_tempDeck != m_deck;
}

void DeckHelper::Revert() {
    if (CopyDeck(m_deck, m_tempDeck)) SetLastUpdatedTime();
}

void DeckHelper::Apply() {
    if (CopyDeck(m_tempDeck, m_deck)) SetLastUpdatedTime();
    isForceModify = false;
}

bool DeckHelper::Set(int index, const unique::id& value) {
    if (!HasSlot(index)) return false;
    if (std::exchange(m_tempDeck[static_cast<std::size_t>(index)], value) != value) SetLastUpdatedTime();
    return true;
}

bool DeckHelper::AddToDeck(int index, const std::shared_ptr<MedalData>& data) {
    if (!data || !data->CharListItem()) return false;
    if (bool sameCharacter = false;
        HasCharacter(data->CharacterID(), data->CharListItem()->charGroupID, sameCharacter)) {
        MessageAlarmUI::Refuse(sameCharacter ? "ALERT_SAME_CHARACTER_IN_DECK" : "ALERT_SAME_THEME_IN_DECK");
        return false;
    }
    if (HasFriendDeck(data->UniqueID())) {
        MessageAlarmUI::Refuse("COMMU_FRND_MSG_MEDALLIMIT");
        return false;
    }
    return Set(index, data->UniqueID());
}

std::optional<int> DeckHelper::Swap(int from, int to) {
    if (!HasSlot(from) || !HasSlot(to)) return std::nullopt;
    const unique::id displaced = Item(to);
    Set(to, Item(from));
    Set(from, displaced);
    return displaced == unique::id::zero ? std::optional(from) : std::nullopt;
}

std::optional<int> DeckHelper::IndexOf(const unique::id& medal) const {
    const auto found = std::ranges::find(m_tempDeck, medal);
    if (found == m_tempDeck.end()) return std::nullopt;
    return static_cast<int>(found - m_tempDeck.begin());
}

bool DeckHelper::HasAnyUniqueIDInDeck(int index) const {
    return static_cast<bool>(QZMedal::Search(Item(index)));
}

std::optional<int> DeckHelper::GetEmptySlot() const {
    for (int index = 0; HasSlot(index); ++index)
        if (!HasAnyUniqueIDInDeck(index)) return index;
    return std::nullopt;
}

int DeckHelper::GetUsedSlotCount() const {
    return static_cast<int>(
        std::ranges::count_if(m_tempDeck, [](const unique::id& slot) { return QZMedal::Search(slot) != nullptr; }));
}

bool DeckHelper::HasCharacter(std::int32_t characterID) const {
    return characterID < 1 || std::ranges::any_of(
                                  m_tempDeck,
                                  [characterID](const unique::id& slot) {
                                      const engine::Ref<QZMedal> medal = QZMedal::Search(slot);
                                      return medal && medal->charListTableID() == characterID;
                                  });
}

bool DeckHelper::HasCharacter(std::int32_t charID, std::int32_t charGroupID, bool& sameCharacter) const {
    sameCharacter = false;
    for (const unique::id& slot : m_tempDeck) {
        const engine::Ref<QZMedal> medal = QZMedal::Search(slot);
        if (!medal) continue;
        sameCharacter = medal->charListTableID() == charID;
        const THCharList* row = GTableMng::Instance().Key2Item<THCharList>(medal->charListTableID());
        if (sameCharacter || (row && row->charGroupID == charGroupID)) return true;
    }
    return false;
}

std::optional<int> DeckHelper::GetFriendDeckIndex() const {
    const engine::Ref<FriendsInfoTF> friends = FindHolder<FriendsInfoTF>();
    for (int index = 0; friends && HasSlot(index); ++index)
        if (HasAnyUniqueIDInDeck(index) && friends->SearchFriendInfoAll(Item(index).usn)) return index;
    return std::nullopt;
}

bool DeckHelper::HasFriendDeck(const unique::id& medal) const {
    const bool isPlayers = medal != unique::id::zero && medal.usn == UserInfoTF::usn;
    return !isPlayers && GetFriendDeckIndex();
}

} // namespace game
