/// Medals, items, decks and the collection book, as the server tells of them.
#pragma once

#include "records/server/ServerRecord.h"
#include "tables/TableEnum.h"

namespace game {

struct MedalInfo {
    ENGINE_RECORD(MedalInfo)
    std::int64_t medalNo = 0;
    std::int32_t fennikID = 0; ///< In THCharList.
    std::int32_t rank = 0;     ///< 1 (E) to 6 (S).
    std::int32_t bRank = 0;
    std::int32_t lv = 0;
    std::int32_t exp = 0; ///< Within the level.
    std::int32_t costumeID = 0;
    std::int32_t lockYN = 0;
    std::int64_t eSlot = 0; ///< The number of its equipment, 0 for none.
    std::int64_t sSlot = 0; ///< The number of its soul, 0 for none.
    std::string skills;     ///< Keys of THCharSkill in the order of the slots, joined by ".".
    std::int32_t skillp = 0;
    Base64String fennikNick; ///< The player's own name for it.

    bool locked() const { return lockYN != 0; }
};

struct ItemInfo {
    ENGINE_RECORD(ItemInfo)
    std::int64_t isn = 0;
    std::int32_t itemID = 0; ///< In THItemList.
    std::int32_t qty = 0;
    std::int32_t grade = 0;
    std::int32_t encLv = 0; ///< How far it is enchanted: the grade of equipment.
    std::string opt;        ///< The options of equipment, joined by ".".
    std::int32_t equipYN = 0;
    std::int32_t lockYN = 0;

    bool Locked() const { return lockYN != 0; }
    bool Equiped() const { return equipYN != 0; }
    /// None for an item that the table doesn't have.
    TableEnum::ItemType itemType() const;
    /// Whether the table keeps it among the equipment or the souls.
    bool IsWearable() const;
};

struct SellItemInfo {
    ENGINE_RECORD(SellItemInfo)
    std::int64_t isn = 0;
    std::int32_t qty = 0; ///< What is left of the stack.
};

struct DeckInfo {
    ENGINE_RECORD(DeckInfo)
    static constexpr int Count = 6;

    std::int32_t deckID = 0;
    std::string deckName;
    std::array<std::int64_t, Count> medals{}; ///< 0 for an empty slot.

    /// -1 outside the deck.
    std::int64_t Item(int index) const {
        return index >= 0 && index < Count ? medals[static_cast<std::size_t>(index)] : -1;
    }
};

/// The deck that cleared a ranked stage, with its medals and their equipment.
struct ClearDeck {
    ENGINE_RECORD(ClearDeck)
    std::shared_ptr<DeckInfo> deck;
    RecordList<MedalInfo> medals;
    RecordList<ItemInfo> items;
};

/// The collection book: the pages whose reward is taken, and the characters in it.
struct DictionaryInfo {
    ENGINE_RECORD(DictionaryInfo)
    engine::NullableList<std::int32_t> rewardedGeneralPages;
    engine::NullableList<std::int32_t> rewardedLegendPages;
    engine::NullableList<std::int32_t> collectedMedals;
};

} // namespace game
