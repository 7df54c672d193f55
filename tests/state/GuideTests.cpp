/*
 * Checks which hints the guide can give in a given state. A reply or a change of the clock alters
 * the state, then AllItMaySay gathers the possible hints and the test compares the whole set, so
 * an extra hint fails as surely as a missing one. State builds up within a test, so the order of
 * steps matters.
 */
#include "state/Holder.h"
#include "state/guide/HushelGuideTF.h"
#include "tests/state/HoldersFixture.h"

#include <set>

namespace game {
namespace {

class Guide : public HoldersFixture {
protected:
    using Hints = std::set<std::string>;
    // GetItem gives one hint and repeated calls may differ, so 300 calls are gathered in a set,
    // where repeats and order vanish.
    static Hints AllItMaySay() {
        Hints hints;
        for (int time = 0; time < 300; ++time)
            hints.insert(Holder<HushelGuideTF>().GetItem()->GetDesc());
        return hints;
    }
    const Hints m_smallTalk{"HINT_TALK_1", "HINT_TALK_2", "HINT_DAY_3"};
};

TEST_F(Guide, SaysOnlyTheMostUrgentOfWhatApplies) {
    EXPECT_EQ(AllItMaySay(), m_smallTalk) << "the tickets are full, but that is for players of level 5";
    // The replies add up, and a more urgent hint silences the earlier ones: mail hides new
    // equipment, and a lastGrd of 102 after the login's 101 hides mail and first quest. Hints of
    // equal urgency appear together.
    const std::tuple<const char*, const char*, Hints> steps[] = {
        {"BuyGoods", R"({"items": [{"isn": 1, "itemID": 20011, "qty": 1}]})", {"HINT_NEW_EQUIPMENT"}},
        {"AccessReward", R"({"unreadNoticeCnt": 1})", {"HINT_NEW_MAIL"}},
        {"GetQuestList", R"({"quest": {"qInfo": [{"qID": 1501}]}})", {"HINT_NEW_MAIL", "HINT_FIRST_QUEST"}},
        {"BuyGoods", R"({"spInfo": {"lastGrd": 102}})", {"HINT_SEASON_REWARD"}},
        {"GetQuestList",
         R"({"quest": {"qInfo": [{"qID": 1501, "qst": 1}]}})",
         {"HINT_SEASON_REWARD", "HINT_QUEST_REWARD"}},
    };
    for (const auto& [command, reply, hints] : steps) {
        m_server.Deliver(command, reply);
        EXPECT_EQ(AllItMaySay(), hints) << reply;
    }
}

TEST_F(Guide, WhatTheServerToldHoldsUntilItIsDealtWith) {
    // The entry with value 9 ends at 1700006400, the very time of the fixture's clock, so it is
    // over at once and taking mail 8 is enough to end HINT_PVP_REWARD.
    m_server.Deliver("GetHushelMessage", R"({"hushel": [{"type": 3, "value": 8, "endTime": 1700009000},
        {"type": 3, "value": 9, "endTime": 1700006400}, {"type": 13, "value": 1}, {"type": 14}, {"type": 99}]})");
    EXPECT_EQ(AllItMaySay(), Hints{"HINT_PVP_REWARD"});
    m_server.Deliver("AcquireMailItem", R"({"mailNos": [8]})");
    EXPECT_EQ(AllItMaySay(), Hints{"HINT_NEW_FRIEND"});
    m_server.Deliver("AcceptFriend");
    EXPECT_EQ(AllItMaySay(), m_smallTalk);

    m_server.Deliver("GetHushelMessage", R"({"hushel": [{"type": 4, "value": 102, "endTime": 1700006500},
        {"type": 4, "value": 555, "endTime": 1700006400}]})");
    Hints hintsAndOffer = m_smallTalk;
    hintsAndOffer.insert("HINT_DOUBLE_CRYSTALS");
    EXPECT_EQ(AllItMaySay(), hintsAndOffer);
    // The end time itself already lies outside the offer.
    SetClock(1700006500);
    EXPECT_EQ(AllItMaySay(), m_smallTalk) << "the offer has ended";
    m_server.Deliver("GetHushelMessage", R"({"hushel": [{"type": 4, "value": 102, "endTime": 1700009000}]})");
    EXPECT_EQ(AllItMaySay(), hintsAndOffer);
    // exVal is a string with JSON of its own, hence the escaped quotes. Buying 103 uses up event 1
    // for 102 as well, but event 2 still offers 102.
    m_server.Deliver("BuyGoods", R"({"eventSt": [{"eNo": 1, "exVal": "[{\"gID\": 103, \"bCnt\": 1}]"}],
        "events": {"events": [{"eNo": 1, "eType": 6, "sTime": 1, "eTime": 1700009000, "eHour": 23, "eMin": 59,
                               "exVal": "[{\"goodsID\": 102}, {\"goodsID\": 103}]"},
                              {"eNo": 2, "eType": 6, "sTime": 1, "eTime": 1700009000, "eHour": 23, "eMin": 59,
                               "exVal": "[{\"goodsID\": 102}]"}]}})");
    EXPECT_EQ(AllItMaySay(), hintsAndOffer) << "another event still offers it";
    m_server.Deliver("BuyGoods", R"({"eventSt": [{"eNo": 2, "exVal": "[{\"gID\": 102, \"bCnt\": 1}]"}]})");
    EXPECT_EQ(AllItMaySay(), m_smallTalk) << "each offer was for one of its goods";

    m_server.Deliver("GetHushelMessage", R"({"hushel": [{"type": 8, "endTime": 1700009000}]})");
    EXPECT_EQ(AllItMaySay(), m_smallTalk) << "the night isn't open yet";
    // No new message comes here: the one of type 8 was kept, and speaks once quest 1503 arrives
    // with qst 2.
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 1503, "qst": 2}]}})");
    EXPECT_EQ(AllItMaySay(), Hints{"HINT_WANTED"});
}

} // namespace
} // namespace game
