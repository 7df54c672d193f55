/// A player with three medals and five items, on the sample's tables.
#pragma once

#include "state/UserInfoTF.h"
#include "state/inventory/DeckTF.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/InvenTF.h"
#include "tests/SampleTables.h"
#include "tests/core/ClientFixture.h"
#include "tests/net/CannedServer.h"

namespace game {

// Replies reach the holders through m_server, and tests read the results through the Refs below or
// by serial with Medal and Item.
class InventoryFixture : public ClientFixture {
protected:
    // Medal 4 and item 17 with their id 555, and item 16 with qty 0, are left out of the
    // inventories, and slot 3 of deck 1 names a medal 99 that doesn't exist. Tests count on these
    // gaps.
    static constexpr const char* Login = R"({
        "accountInfo": {"userNo": 7, "maxMedalCnt": 4, "maxInvenCnt": 4, "titleMedalNo": 1},
        "medals": [
            {"medalNo": 1, "fennikID": 1001, "rank": 2, "lv": 3, "exp": 5, "skills": "100101.100115.100123",
             "eSlot": 11, "sSlot": 12, "lockYN": 1, "fennikNick": "QXNo"},
            {"medalNo": 2, "fennikID": 1003, "rank": 1, "lv": 1, "skills": "100301.100311.0"},
            {"medalNo": 3, "fennikID": 1001, "rank": 2, "lv": 15},
            {"medalNo": 4, "fennikID": 555}],
        "items": [
            {"isn": 11, "itemID": 20013, "encLv": 2, "opt": "4011.4021", "equipYN": 1},
            {"isn": 12, "itemID": 10001, "qty": 5, "equipYN": 1},
            {"isn": 13, "itemID": 20021},
            {"isn": 14, "itemID": 30001, "qty": 6},
            {"isn": 15, "itemID": 71031, "qty": 1},
            {"isn": 16, "itemID": 30002, "qty": 0},
            {"isn": 17, "itemID": 555, "qty": 1}],
        "userDeckInfo": [{"deckID": 1, "slot_1_medal_no": 1, "slot_3_medal_no": 99}, {"deckID": 4, "slot_2_medal_no": 1}],
        "nsDefenceDeckInfo": {"deckID": -3, "slot_1_medal_no": 2},
        "pages": {"collMedals": [1001, 1002, 1003, 1005, 1006, 1007]}})";

    // The order counts: the tables come first, then the holders, and the login last, so that the
    // holders are there to take it in.
    InventoryFixture() {
        UseSampleTables(m_folder.Path() + "/tables");
        m_user = MakeHolder<UserInfoTF>();
        m_decks = MakeHolder<DeckTF>();
        MakeHolder<InvenTF>();
        m_book = MakeHolder<DictionaryTF>();
        m_medals = InvenTF::Medals();
        m_items = InvenTF::Items();
        // The same 7 is the login's userNo and the owner in Own; the three must agree, or look-ups
        // through Own would miss.
        UserInfoTF::usn = 7;
        m_server.Deliver("Login", Login);
    }

    static unique::id Own(std::int64_t serial) { return {7, serial}; }
    engine::Ref<QZMedal> Medal(std::int64_t serial) const { return m_medals->Search(Own(serial)); }
    engine::Ref<QZItem> Item(std::int64_t serial) const { return m_items->Search(Own(serial)); }

    using Serials = std::vector<std::int64_t>;
    // Keeps the list's order, so a comparison checks order as well as content.
    template <class List>
    static Serials SerialsOf(const List& list) {
        Serials serials;
        for (const auto& thing : list)
            serials.push_back(thing->uniqueID().osn);
        return serials;
    }

    // Declared before the Refs, so it is built first and destroyed after them.
    CannedServer m_server;
    engine::Ref<UserInfoTF> m_user;
    engine::Ref<DeckTF> m_decks;
    engine::Ref<DictionaryTF> m_book;
    engine::Ref<MedalInven> m_medals;
    engine::Ref<ItemInven> m_items;
};

} // namespace game
