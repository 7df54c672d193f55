/*
 * Lists the fields of the medal, item, deck and collection records, and looks up an item's kind by
 * its ID in the item table. A deck needs a helper of its own, because its six slots have separate
 * keys but share one array.
 */
#include "records/server/InventoryRecords.h"

#include "tables/GTableMng.h"
#include "tables/rows/ItemRows.h"

namespace game {

namespace {

// Describes one array element as if it were a member. Keys count from 1 and indexes from 0:
// "slot_3_medal_no" has index 2 and lies 16 bytes into medals. The index must stay below
// DeckInfo::Count, as it isn't checked here.
constexpr engine::Member DeckSlotField(std::size_t index, const char* key) {
    const std::size_t offset = offsetof(DeckInfo, medals) + index * sizeof(std::int64_t);
    return engine::detail::DescribeField(key, offset, engine::TypeOf<std::int64_t>());
}

} // namespace

CLASS_TABLE(MedalInfo, FIELD(medalNo), FIELD(fennikID), FIELD(rank), FIELD(bRank), FIELD(lv), FIELD(exp),
            FIELD(costumeID), FIELD(lockYN), FIELD(eSlot), FIELD(sSlot), FIELD(skills), FIELD(skillp),
            FIELD(fennikNick))
CLASS_TABLE(ItemInfo, FIELD(isn), FIELD(itemID), FIELD(qty), FIELD(grade), FIELD(encLv), FIELD(opt), FIELD(equipYN),
            FIELD(lockYN))
CLASS_TABLE(SellItemInfo, FIELD(isn), FIELD(qty))
CLASS_TABLE(DeckInfo, FIELD(deckID), FIELD(deckName), DeckSlotField(0, "slot_1_medal_no"),
            DeckSlotField(1, "slot_2_medal_no"), DeckSlotField(2, "slot_3_medal_no"),
            DeckSlotField(3, "slot_4_medal_no"), DeckSlotField(4, "slot_5_medal_no"),
            DeckSlotField(5, "slot_6_medal_no"))
CLASS_TABLE(ClearDeck, FIELD(deck), FIELD(medals), FIELD(items))
CLASS_TABLE(DictionaryInfo, FIELD(rewardedGeneralPages), ALIAS("comGen"), FIELD(rewardedLegendPages), ALIAS("comLeg"),
            FIELD(collectedMedals), ALIAS("collMedals"))

bool ItemInfo::IsWearable() const {
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(itemID);
    // An item that the table doesn't have is not wearable.
    return row && (row->inven == TableEnum::Inven::Soul || row->inven == TableEnum::Inven::Equip);
}

TableEnum::ItemType ItemInfo::itemType() const {
    const THItemList* row = GTableMng::Instance().Key2Item<THItemList>(itemID);
    return row ? row->itemType : TableEnum::ItemType::None;
}

} // namespace game
