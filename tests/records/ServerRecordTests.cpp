/*
 * Checks how requests are written as JSON and how the server's replies are read into records. Two
 * helpers carry most of the tests: one reads a text and demands that no problem was reported, the
 * other writes a record back and leaves absent ones out. Between them the tests fix the key names,
 * the order of fields, and the difference between a missing, a null and an empty value. The later
 * tests set the shared server clock and ask records that depend on the time.
 */
#include "core/time/TimeManager.h"
#include "engine/content/json/RecordJson.h"
#include "net/http/HttpReply.h"
#include "net/packets/AccountPackets.h"
#include "net/packets/EventPackets.h"
#include "net/packets/FriendPackets.h"
#include "net/packets/ProfilePackets.h"
#include "net/packets/QuestPackets.h"
#include "net/packets/ResponseBundles.h"
#include "net/packets/StagePackets.h"
#include "records/server/PacketUtility.h"
#include "tests/core/ClientFixture.h"

#include <set>

namespace game {
namespace {

// A problem fails the test but the record is returned all the same, so the checks that follow
// still run on what was read.
template <class T>
T Read(std::string_view json) {
    T record;
    const engine::JsonReading reading = engine::FromJsonText(json, record);
    EXPECT_EQ(reading.problem, "");
    return record;
}

template <class T>
std::string Written(const T& record) {
    return engine::ToJsonText(record, {.absentRecord = engine::JsonAbsentRecord::LeftOut});
}

TEST(Packets, ARequestIsItsBasesFieldsThenItsOwn) {
    constexpr std::string_view Common = R"("sessID":"","userNo":0,"cKey":"",)";
    // Cuts the fields that requests have in common out of the text, so the expectations show the
    // command and the request's own fields. If the common part were missing or in another order,
    // erase would throw.
    const auto body = [&](const HttpRequestPacket& request) {
        std::string text = engine::ToJson(request.PacketClass(), &request).ToText();
        return text.erase(text.find(Common), Common.size());
    };
    MurrowTrainFinishRequest finish;
    // 2 to the power of 53, plus 1: the first whole number that a double cannot hold. On a way
    // through double it would end in 2.
    finish.gameKey = 9007199254740993;
    // The minus sign and the token between the numbers are the same character, so the pair of -1
    // and 0 is written as -1-0.
    finish.hpInfo = PacketUtility::PairsToStringWithToken(',', '-', {{12, 40}, {-1, 0}});
    EXPECT_EQ(body(finish), R"({"command":"MurrowTrainFinish","finished":0,"stageID":0,"clearTime":0,)"
                            R"("gameKey":9007199254740993,"kqz":"","uqz":"","udm":"","acsk":0,"tgsk":0,"qitem":"",)"
                            R"("hpInfo":"12-40,-1-0"})");
    // The nick is passed as plain text and leaves in Base64.
    EXPECT_EQ(body(ChangeUserNickRequest("불씨")), R"({"command":"ChangeUserNick","nick":"67aI7JSo"})");
    EXPECT_EQ(body(GetQuestRewardRequest({4, 5})), R"({"command":"GetQuestReward","qID":"4,5"})");
    EXPECT_EQ(body(StageRankingViewRequest(StageRankingTab::Friends, 8)),
              R"({"command":"StageRankingView","rankTy":3,"rankVal":8})");
}

// A member that its table forgets, or a subclass that is written by its base's table, would be lost without a sign.
TEST(Packets, EachRequestHasItsOwnCommandAndTable) {
    engine::Classes::RegisterListed();
    std::set<std::string> commands;
    for (const engine::ClassTable* table : engine::Classes::DerivedFrom(HttpRequestPacket::Class())) {
        // Passes over the base itself and classes that cannot be made, as these have no request to
        // look at.
        if (table == &HttpRequestPacket::Class() || !table->make) continue;
        // make hands over a new object as an untyped pointer, and the unique_ptr takes ownership
        // of it.
        const std::unique_ptr<HttpRequestPacket> request(static_cast<HttpRequestPacket*>(table->make()));
        // A subclass without a table of its own would report its base's here.
        EXPECT_EQ(&request->PacketClass(), table) << table->name;
        // insert reports false for a command that is already in the set, which catches two
        // requests with the same one.
        EXPECT_TRUE(commands.insert(request->command).second) << table->name;
    }
    // Shows that the loop did meet real requests and did not pass on an empty list.
    EXPECT_TRUE(commands.contains("FennikLevelup"));
}

TEST(Packets, AbsentIsNotEmpty) {
    // A missing key and null both mean absent, while an empty list is present. Writing the record
    // back must keep that difference.
    for (const auto& [json, isPresent] :
         {std::pair("{}", false), {R"({"friends":null})", false}, {R"({"friends":[]})", true}}) {
        const auto reply = Read<FriendsResponseBundle>(json);
        EXPECT_EQ(reply.friends.IsPresent(), isPresent) << json;
        EXPECT_EQ(Written(reply).find("friends") != std::string::npos, isPresent) << json;
    }
    const auto wealth = Read<WealthResponseBundle>(R"({"gold":0})");
    EXPECT_EQ(wealth.gold, 0);
    // A number that the reply leaves out reads as Unchanged, so it cannot be taken for a balance
    // of 0 like the gold above.
    EXPECT_EQ(wealth.fsPnt, Unchanged);
    EXPECT_FALSE(wealth.cInfo);
}

TEST(Packets, ListsHoldNoNull) {
    // The null is dropped, which leaves no slot, and an account without slots is new.
    EXPECT_TRUE(Read<GetAccountInfoResponse>(R"({"userSlots":[null]})").isNew());
    const auto account = Read<GetAccountInfoResponse>(R"({"userSlots":[null,{"slot":2,"userNo":7},null]})");
    EXPECT_EQ(account.userSlots.size(), 1u);
    EXPECT_EQ(account.GetUserNo(2), 7);
    // A slot that is not in the list gives 0.
    EXPECT_EQ(account.GetUserNo(1), 0);

    // The reported place counts the null as well: the faulty record is [1] in the text, though it
    // would be the first one kept.
    GetAccountInfoResponse broken;
    EXPECT_EQ(engine::FromJsonText(R"({"userSlots":[null,{"nick":5}]})", broken).problem,
              "userSlots[1].nick: 5 is no text");
}

TEST(Packets, AFloodOfEmptyRecordsIsUnreadable) {
    // Builds a list of exactly count records, the first of which is already in the opening text.
    // 200,000 of them need only some 600,000 characters, yet each becomes a full record in memory.
    const auto replyOf = [](int count) {
        std::string text = R"({"medals":[{})";
        while (--count > 0)
            text += ",{}";
        return HttpReply::Parse(text + "]}");
    };
    EXPECT_FALSE(replyOf(5'000).empty());
    EXPECT_TRUE(replyOf(200'000).empty());
}

TEST(Packets, KeysThatAreNoPlainMembers) {
    // The price shown comes from pSale and not from price. The key in the text is not taken over,
    // so the string id still ends in 0.
    const auto goods = Read<ShopGoodsInfo>(R"({"gID":4,"pSale":1200,"price":9,"key":77})");
    EXPECT_EQ(goods.goodsId, 4);
    EXPECT_EQ(goods.GetPriceString(), "1,200");
    EXPECT_EQ(goods.GetStringID(), "ShopItem:0");
    EXPECT_EQ(Read<AddFriendRequestResponse>(R"({"friend":12})").friendNo, 12);
    EXPECT_EQ(Read<PVPHistoryInfo>(R"({"userNo":3,"defenseNew":2})").userNo, 3);

    constexpr std::string_view Deck =
        R"({"deckID":1,"deckName":"","slot_1_medal_no":11,"slot_2_medal_no":0,)"
        R"("slot_3_medal_no":0,"slot_4_medal_no":0,"slot_5_medal_no":0,"slot_6_medal_no":16})";
    const auto deck = Read<DeckInfo>(Deck);
    // The keys count from 1 and Item counts from 0, so Item(5) is slot_6. A place outside the six
    // gives -1, which differs from the 0 of an empty slot.
    EXPECT_EQ(std::tuple(deck.Item(0), deck.Item(5), deck.Item(6), deck.Item(-1)), std::tuple(11, 16, -1, -1));
    EXPECT_EQ(Written(deck), Deck);
}

TEST(Packets, TextsTravelInBase64) {
    // Text that does not decode to something readable stays as it came. Line breaks are skipped,
    // and a blank stands for a plus sign that was lost on the way. \"/w==\" and \"Wren\" decode to
    // bytes that are no UTF-8; \"Mike\" and \"Big Nick\" would give control characters; \"Ann\"
    // and \"Player7\" have no length that is a multiple of four.
    const std::pair<const char*, const char*> cases[] = {{R"("67aI7JSo")", "불씨"},
                                                         {R"("no base64!")", "no base64!"},
                                                         {R"("67aI\r\n7JSo")", "불씨"},
                                                         {R"("6r A67KM")", "꿀벌"},
                                                         {R"("/w==")", "/w=="},
                                                         {R"("Ann")", "Ann"},
                                                         {R"("Player7")", "Player7"},
                                                         {R"("Big Nick")", "Big Nick"},
                                                         {R"("Wren")", "Wren"},
                                                         {R"("Mike")", "Mike"},
                                                         {R"("")", ""},
                                                         {"null", ""}};
    for (const auto& [json, text] : cases)
        EXPECT_EQ(Read<Base64String>(json).Get(), text) << json;
    EXPECT_EQ(Written(Base64String::FromText("Test")), R"("VGVzdA==")");
}

TEST(Packets, TheSessionsKeyIsTheEndOfBothIds) {
    // The last eight characters of each id make up the key, the session's first, which gives 16.
    // What stands before them is the real id.
    const auto whole = Read<PreLoginResponse>(R"({"sessID":"session12345678","clientID":"cABCDEFGH"})");
    EXPECT_EQ(std::tuple(whole.realSessionID(), whole.realClientID(), whole.aesKey()),
              std::tuple("session", "c", "12345678ABCDEFGH"));
    // An id of exactly eight characters leaves an empty real id, and a shorter one goes into the
    // key whole, so this key has 11 characters.
    const auto cut = Read<PreLoginResponse>(R"({"sessID":"12345678","clientID":"abc"})");
    EXPECT_EQ(std::tuple(cut.realSessionID(), cut.aesKey()), std::tuple("", "12345678abc"));
}

TEST(ServerRecords, RewardsAreCountedByTypeAndKind) {
    using enum TableEnum::ItemType;
    const auto rewards = Read<RecordList<RewardInfo>>(
        R"([{"itemType":400,"itemID":1,"qty":50},{"itemType":600,"itemID":1,"qty":1,"isn":9},{"itemType":400,"itemID":3,"qty":5}])");
    // The second reward has itemID 1 too, but its quantity is not added: ids repeat between types,
    // and the result is 50 and not 51.
    EXPECT_EQ(RewardInfo::GetTotalQtyByItemID(rewards, 1), 50);
    // Adds up the two entries of type 400: 50 + 5.
    EXPECT_EQ(RewardInfo::GetTotalQtyByItemType(rewards, {Goods, Soul}), 55);
    EXPECT_EQ(RewardInfo::FilterRewardInfoUniqueID(rewards, {Char}), std::vector<std::int64_t>{9});
    // Filtering a list that is present gives one that is present, while an absent list stays
    // absent.
    EXPECT_TRUE(RewardInfo::FilterRewardInfo(rewards, {Soul}).IsPresent());
    EXPECT_FALSE(RewardInfo::FilterRewardInfo({}, {Goods}).IsPresent());
}

class TimedRecords : public ClientFixture {
protected:
    // A whole multiple of 86400 seconds, so it is a midnight in UTC.
    static constexpr std::int64_t Midnight = 1700006400;
    static constexpr std::int64_t Hour = TimeManager::HourSecond;

    // Moves the current time alone: the next midnight and the day of the week, 3, stay the same
    // for each value. With 24 hours the clock stands exactly on that next midnight.
    void SetClock(std::int64_t sinceMidnight) {
        TimeManager::Instance()->SetLastServerNow(Midnight + sinceMidnight);
        TimeManager::Instance()->SetNextMidnight(Midnight + TimeManager::DaySecond);
        TimeManager::Instance()->SetDayOfWeek(3);
    }
};

TEST_F(TimedRecords, AnEventRunsOnItsDaysWithinItsHours) {
    // Hours from 22 to 2 are open at 23 but not at 1 in the morning. The closing minute still
    // counts: an end at 23:59 holds until 24:00, while 61 seconds past an end at 0:00 is too late.
    // Day 3 must be in the list, though a 0 there lets the event run as well.
    const std::tuple<const char*, std::int64_t, bool> cases[] = {
        {R"("sHour":22,"eHour":2)", 23 * Hour, true}, {R"("sHour":22,"eHour":2)", 1 * Hour, false},
        {R"("eHour":23,"eMin":59)", 24 * Hour, true}, {R"("eHour":0)", 61, false},
        {R"("eHour":23,"days":[2,4])", Hour, false},  {R"("eHour":23,"days":[2,3])", Hour, true},
        {R"("eHour":23,"days":[0])", Hour, true},     {R"("eHour":23,"sTime":1700099999)", Hour, false},
    };
    for (const auto& [members, time, isDoing] : cases) {
        SetClock(time);
        // The end in 2027 is added to each case, so the false ones are due to their own members.
        EXPECT_EQ(Read<EventInfo>(std::string(R"({"eTime":1800000000,)") + members + "}").IsDoingEvent(), isDoing)
            << members;
    }
    // exVal is JSON inside a JSON text. When the inner text breaks off, the event is still read
    // and merely has no goods.
    EXPECT_TRUE(Read<EventInfo>(R"({"eType":6,"exVal":"[{\"goodsID\":5}]"})").HasGoods(5));
    EXPECT_FALSE(Read<EventInfo>(R"({"eType":6,"exVal":"[{\"goodsID\":5"})").HasGoods(5));
}

TEST_F(TimedRecords, GoodsCountDownToTheirStartThenToTheirEnd) {
    const auto goods = Read<ShopGoodsInfo>(R"({"sTime":1700006500,"eTime":1700006900})");
    // The sale runs from 100 to 500 seconds past midnight. Before it the time to the start counts,
    // 100 at 0; from the start on the time to the end, 400 at 100; after it, 0.
    for (const auto& [time, remaining] : {std::pair(0, 100), {100, 400}, {600, 0}}) {
        SetClock(time);
        EXPECT_EQ(goods.remainingTime(), remaining) << time;
    }
    // The clock is within this span and its end is decades away, yet nothing is counted down:
    // these two times mark goods without a limit.
    EXPECT_EQ(Read<ShopGoodsInfo>(R"({"sTime":978274800,"eTime":4102412400})").remainingTime(), 0);
}

TEST_F(TimedRecords, TodaysAttendanceNeedsABoard) {
    SetClock(Hour);
    EXPECT_FALSE(GetAttendanceInfoResponse().GetTodayAttendanceState());
    // The clock stands at 1700010000. Board 1 was last rewarded long before, and board 3 was
    // rewarded today but is not displayed, so board 2 remains with its count of 4.
    const auto reply = Read<GetAttendanceInfoResponse>(R"({"displayAttendList":[{"attendanceId":1},{"attendanceId":2}],
        "userAttendanceList":[{"attendanceId":1,"attendCount":9,"rewardDate":1600000000},
                              {"attendanceId":2,"attendCount":4,"rewardDate":1700010000},
                              {"attendanceId":3,"attendCount":1,"rewardDate":1700010000}]})");
    const auto today = reply.GetTodayAttendanceState();
    ASSERT_TRUE(today && today->size() == 1);
    EXPECT_EQ(today->at(reply.displayAttendList[1]), 4);
}

TEST(PacketUtilityTest, ReadsNamesAndValuesThatTakeTurns) {
    // An unknown name is passed over together with its value, and the name at the end that has no
    // value leaves rank at 0. A value that does not fit its member throws instead.
    const auto medal = PacketUtility::SplitTokenStringToPacket<MedalInfo>("lv:3:colour:red:skills:1.2:rank", ':');
    EXPECT_EQ(medal.lv, 3);
    EXPECT_EQ(medal.skills, "1.2");
    EXPECT_EQ(medal.rank, 0);
    EXPECT_THROW(PacketUtility::SplitTokenStringToPacket<MedalInfo>("lv:high", ':'), engine::Error);
}

} // namespace
} // namespace game
