/*
 * These tests check which stages a player may enter and what follows from that: new marks, wanted
 * dungeons, night worlds, start requests and events. Server replies are delivered under a command
 * name, and the holders for stages, quests, wanted dungeons and events each take their part of the
 * same reply. The holders depend on one another, since a dungeon opens a chapter, a quest opens
 * the night and an unlocked area lets an event offer its stages. Much of the state also changes
 * with the clock, which the tests move by hand, sometimes without a new reply.
 */
#include "core/scene/CurrentScene.h"
#include "records/server/StageRecords.h"
#include "tests/ExpectedErrors.h"
#include "tests/state/ProgressFixture.h"

namespace game {
namespace {

using StageTest = ProgressFixture;
using TableEnum::WorldMode;

// The defaults describe a dungeon with a known wantedID and five guests. Passing 99 makes one that
// has no table row.
std::string Dungeon(int owner, std::int64_t end, int wantedID = 1) {
    return engine::Format(R"({{"userNo": {0}, "TTL": {1}, "wantedID": {2}, "cur": 5}})", owner, end, wantedID);
}

// The members are pasted in as raw JSON after a comma, so they can't be empty. Event(1, 1,
// R"("eVal": 4)") ends in "eMin": 59, "eVal": 4}. Unless a start is given, the event has been
// running since second 1.
std::string Event(int number, int type, const std::string& members, std::int64_t start = 1) {
    return engine::Format(
        R"({{"eNo": {0}, "eType": {1}, "sTime": {2}, "eTime": 2000000, "eHour": 23, "eMin": 59, {3}}})", number, type,
        start, members);
}

TEST_F(StageTest, TheLoginOpensAreasAndQuestsOpenMore) {
    EXPECT_FALSE(m_stages->IsAreaUnlocked(10101));
    LogIn();
    // The IDs nest by two digits: stage 1010102 lies in area 10101, and that in chapter 101.
    EXPECT_EQ(m_stages->GetUnlockedStage(1010102)->parent().parent().chapterID(), 101);
    EXPECT_EQ(m_stages->worldID(), 1);
    EXPECT_FALSE(m_stages->IsAreaUnlocked(10102));
    EXPECT_FALSE(m_stages->IsChapterUnlocked(102)) << "its world has no row";

    // Neither entry names something that can be opened, so the unlocked set must not even become
    // dirty.
    m_server.Deliver("GetQuestReward",
                     R"({"openStages": [{"openType": 3, "openVal": 102}, {"openType": 2, "openVal": 5}]})");
    EXPECT_FALSE(m_stages->unlocked()->isDirty());
    m_server.Deliver("CompleteQuest",
                     R"({"openStages": [{"openType": 1, "openVal": 102}, {"openType": 2, "openVal": 10102}]})");
    // Opening a chapter or an area opens its first stage: chapter 102 gives 1020101, area 10102
    // gives 1010201.
    EXPECT_TRUE(m_stages->IsStageUnlocked(1020101) && m_stages->IsStageUnlocked(1010201));

    EXPECT_FALSE(StageTF::IsNewStage(1010101));
    EXPECT_TRUE(StageTF::IsNewStage(1010201));
    // Set by hand to show that the second login leaves the mark alone, whereas the first one
    // marked its stages as seen.
    StageTF::SetNewStateOfStage(1010101, NewState::New);
    LogIn();
    EXPECT_TRUE(StageTF::IsNewStage(1010101)) << "only the first login marks stages";
    // A login rebuilds the unlocked set from its own reply, so what the quest had opened is gone.
    EXPECT_FALSE(m_stages->IsChapterUnlocked(102));
}

TEST_F(StageTest, AReplyWithAnErrorChangesNothing) {
    LogIn(R"("quest": {"qInfo": [{"qID": 3501}]})");
    m_quests->CheckAndAddQuests_CountKill({}, 2);
    m_stages->SetFriendInfo(8, 2);
    // One body carries a change for every holder, and the loop sends it under each command that
    // could apply one. The values set just before must survive: the friend, which a successful
    // FinishStage clears, and the two kills counted on the client.
    const std::string all = R"({"err": 1, "desc": "E0000002", "quest": {"comIDs": [1501], "qInfo": []}, "qzps": [1],
        "openStages": [{"openType": 1, "openVal": 102}], "events": {"events": [{"eNo": 1}]}, "eventSt": [{"eNo": 1}],
        "openWantedStage": )" +
                            Dungeon(7, Noon + 9) + R"(, "wantedStageList": [)" + Dungeon(8, Noon + 9) + "]}";
    for (const char* command :
         {"Login", "GetQuestReward", "CompleteQuest", "FinishStage", "PossibleStage", "ListWantedStage", "BuyGoods"})
        m_server.Deliver(command, all);

    EXPECT_TRUE(m_stages->IsChapterUnlocked(101));
    EXPECT_FALSE(m_stages->IsChapterUnlocked(102));
    EXPECT_EQ(m_stages->FriendUsn(), 8);
    EXPECT_EQ(m_stages->expectanceRewardMedalCharTableID(), Ids());
    EXPECT_FALSE(m_quests->IsRewarded(1501));
    EXPECT_EQ(m_quests->GetQuestDataList({3501})[0]->currentInClient, 2);
    EXPECT_EQ(m_wanted->wantedDungeonCount(), 0);
    EXPECT_FALSE(m_events->GetEventInfo(1) || m_events->GetUserEventState(1));
}

TEST_F(StageTest, AWantedChapterIsOpenWhileItHasADungeon) {
    LogIn();
    const auto list = [&](const std::string& dungeons) {
        m_server.Deliver("ListWantedStage", R"({"wantedStageList": [)" + dungeons + "]}");
    };
    EXPECT_FALSE(m_stages->IsWorldUnlocked(2));
    // The user's own dungeon comes with a victory and opens chapter 301 at once.
    m_server.Deliver("FinishStage", R"({"openWantedStage": )" + Dungeon(7, Noon + 10) + "}");
    EXPECT_TRUE(m_stages->IsChapterUnlocked(301) && m_wanted->HasMineNew());

    list(Dungeon(8, Noon + 20) + "," + Dungeon(9, Noon + 20, 99));
    // The list names 8 and 99 but not 7. The user's own dungeon stays, and 99 is dropped for want
    // of a row, so two remain.
    EXPECT_EQ(m_wanted->GetWantedChapter(301).size(), 2u);
    // Five guests fill a dungeon for others, but its owner may still enter.
    EXPECT_TRUE(m_wanted->Get(7)->CheckGuestCount(false));
    EXPECT_FALSE(m_wanted->Get(8)->CheckGuestCount(false));

    // This is the very second of dungeon 7's TTL, so the end is exclusive. The dungeon can't be
    // entered any more but remains in the holder until the refresh removes it.
    SetClock(Noon + 10);
    EXPECT_FALSE(m_wanted->Get(7)->CheckOpenTime(false));
    m_wanted->RefreshStageIfWantedExpired();
    EXPECT_FALSE(m_wanted->Get(7));
    // Dungeon 8 lasts until Noon + 20 and keeps the chapter open by itself.
    EXPECT_TRUE(m_stages->IsChapterUnlocked(301));

    list(Dungeon(8, Noon + 20, 99));
    EXPECT_EQ(m_wanted->wantedDungeonCount(), 0) << "a dungeon that has lost its rows";
    EXPECT_FALSE(m_stages->IsChapterUnlocked(301));

    list(Dungeon(8, Noon + 20));
    EXPECT_TRUE(m_stages->IsChapterUnlocked(301) && m_wanted->Get(8)->isNew());
    m_wanted->SaveCurrentWantedDungeonList();
    list("");
    EXPECT_FALSE(m_stages->IsChapterUnlocked(301));

    // A new holder stands for a restart of the game. What it knows about seen dungeons can come
    // only from the list saved above, and m_wanted must be set again because the old holder is
    // gone.
    TFMng::Instance().RemoveTF<WantedDungeonTF>();
    m_wanted = MakeHolder<WantedDungeonTF>();
    LogIn();
    list(Dungeon(8, Noon + 20));
    EXPECT_FALSE(m_wanted->Get(8)->isNew());
    // The change is made on a copy, so the held dungeon stays as it is. The same owner with a
    // later TTL counts as another dungeon, and therefore as new.
    WantedStageInfo reopened = *m_wanted->Get(8)->wantedStageInfo;
    reopened.TTL += 60;
    EXPECT_TRUE(m_wanted->IsNewWantedDungeon(std::make_shared<WantedStageInfo>(reopened)));
}

TEST_F(StageTest, AVictoryOpensTheStageOfTheCreatureThatItFound) {
    m_server.Deliver("Login", Login); // which opens nothing
    m_server.Deliver("FinishStage", R"({"openWantedStage": )" + Dungeon(7, Noon + 10) + "}");
    // The dungeon must be able to open its stage even when the login has left nothing unlocked.
    EXPECT_TRUE(m_stages->IsStageUnlocked(3010101));
}

TEST_F(StageTest, AQuestOpensTheNight) {
    LogIn();
    m_server.Deliver("FinishStage", R"({"openWantedStage": )" + Dungeon(7, Noon + 10) + "}");
    int moves = 0;
    m_stages->onMoveToChapterMap.Add(engine::Callback<>([&] { ++moves; }));
    // Chapter 301 is already open here, but its world belongs to the night, which waits for quest
    // 1503.
    EXPECT_FALSE(StageTF::SetWorldType(WorldMode::Night));
    {
        const ExpectedErrors alarm("MessageAlarmUI"); // which this fixture can't show
        EXPECT_FALSE(m_stages->ToggleAndMoveToChapterMap(301, true));
    }
    EXPECT_EQ(m_stages->ChapterID(), 101);

    DeliverQuests(R"({"qID": 1503, "qst": 2})");
    m_stages->MoveTo(TableEnum::directType::Stage, 3010101, 0);
    EXPECT_TRUE(StageTF::IsWorldNight() && StageTF::HasWorldType(WorldMode::DayOrNight));
    EXPECT_TRUE(StageTF::IsNightStage(3010101) && !StageTF::IsNightStage(1010101));
    EXPECT_EQ(m_stages->ChapterID(), 301);
    EXPECT_EQ(m_stages->worldID(), 2);
    // The night being open doesn't help a chapter that is itself locked, and the refused move
    // changes neither chapter nor world.
    EXPECT_FALSE(m_stages->ToggleAndMoveToChapterMap(102, true));
    EXPECT_TRUE(m_stages->ToggleAndMoveToChapterMap(101, false));
    EXPECT_EQ(m_stages->worldID(), 1);
    // Refused moves tell the listeners nothing.
    EXPECT_EQ(moves, 1);
}

TEST_F(StageTest, AStartNamesTheDeckTheFriendAndTheOwner) {
    LogIn();
    m_server.Deliver("BuyGoods", R"({"items": [{"isn": 30, "itemID": 30901, "qty": 1}]})");
    // Empty places are sent as 0. Of the two borrowed medals, the request names the first as the
    // friend's: user 8 in slot 3.
    m_decks->SetDeckInfo(1, {Own(1), {}, {8, 40}, {9, 41}, Own(2), {}}, false);
    const std::string deck = R"("medalNo1":1,"medalNo2":0,"medalNo3":40,"medalNo4":41,"medalNo5":2,"medalNo6":0,)"
                             R"("friendUserNo":8,"friendSlotNo":3,)";
    m_stages->SetStageIDWithOwnerUserNo(1010102, 55);
    m_stages->RequestStartStage(true);
    // An ordinary stage sends the overload item and withholds the owner, although 55 was set. The
    // wanted stage below does the reverse: it sends the remembered 55 and no item.
    EXPECT_EQ(m_server.LastBody(), R"({"stageID":1010102,)" + deck + R"("ownerUserNo":0,"overloadItemISN":30})");
    m_stages->SetStageID(3010101);
    m_stages->RequestStartStage(true);
    EXPECT_EQ(m_server.LastBody(), R"({"stageID":3010101,)" + deck + R"("ownerUserNo":55,"overloadItemISN":0})");
    m_server.Deliver("FinishStage");
    EXPECT_EQ(m_stages->FriendDeckIndex(), 0);

    m_stages->SetStageID(1010302);
    StageTF::RequestPossibleStage(1010302);
    EXPECT_EQ(m_server.Commands().back(), "PossibleStageForNewMedal");
    // Stage 1010302 prescribes medal 91 for slot 0 at level 20. Both the slot and the medal have
    // to match, and a medal it doesn't prescribe has a revised level of 0.
    EXPECT_TRUE(StageTF::isFixedSlot(0, 91));
    EXPECT_FALSE(StageTF::isFixedSlot(1, 91) || StageTF::isFixedSlot(0, 1));
    EXPECT_EQ(StageTF::GetRevisedLevel(1010302, 91), 20);
    EXPECT_EQ(StageTF::GetRevisedLevel(1010302, 1), 0);
}

TEST_F(StageTest, EventsLowerCostsAndOfferStages) {
    LogIn(R"("events": {"events": [)" + Event(1, 1, R"("eVal": 4)") + "," +
          Event(2, 1, R"("eVal": 2, "stages": [1010102])") + "," + Event(3, 4, R"("stages": [1020101])", Noon + 5) +
          "," + Event(4, 9, R"("stages": [1010301, 1010201])") + "]}");
    // Event 1 names no stage and brings the cost to 4; event 2 names 1010102 and brings it to 2
    // there. Without events that stage costs 5, as the end of this test shows.
    EXPECT_EQ(StageTF::GetTicketCount(1010101, false), 4);
    EXPECT_EQ(StageTF::GetTicketCount(1010102, false), 2);
    EXPECT_EQ(StageTF::GetTicketCount(1010102, true), 6);
    // The same reply may tell later which day it is.
    TimeManager::Instance()->SetNextMidnight(0);
    // Sets the events again while the next midnight is unknown. The setter gets a copy, so it
    // doesn't replace the list it is reading from.
    m_events->SetEventList(EventTF::Events(m_events->eventList()));
    TimeManager::Instance()->SetNextMidnight(Noon + TimeManager::DaySecond / 2);
    EXPECT_TRUE(m_events->HasEventsByChapter(101) && m_events->HasEventsByArea(10101));
    EXPECT_FALSE(m_events->HasEventsByArea(10301));
    // Event 4 names two stages, but 1010201 lies in area 10102, which is still locked.
    ASSERT_EQ(m_events->GetEventStages().size(), 1u);
    EXPECT_EQ(m_events->GetEventStages()[0]->endTime, 2000000);

    SetClock(Noon + 5);
    // Event 3 has just begun. This lookup asks the clock, while the one by chapter keeps what it
    // found when the list was set.
    EXPECT_EQ(m_events->GetDoingStageEventList(1020101).size(), 1u);
    EXPECT_FALSE(m_events->HasEventsByChapter(102)) << "until the next list";
    EXPECT_EQ(m_events->GetEventStages().size(), 1u);
    m_server.Deliver("GetQuestReward", R"({"openStages": [{"openType": 2, "openVal": 10102}]})");
    m_server.Deliver("FinishStage");
    // The clock hasn't moved since the last look, so the unlocking itself has to renew the offered
    // stages.
    EXPECT_EQ(m_events->GetEventStages().size(), 2u) << "the second area has opened in the second of the last change";
    m_stages->SetWorldGroup(2);
    EXPECT_FALSE(m_events->HasEventStages()) << "these worlds have none";
    m_stages->SetWorldGroup(1);

    // An empty events object removes the events, whereas the earlier reply without that member
    // left them in place.
    m_server.Deliver("FinishStage", R"({"events": {}})");
    EXPECT_FALSE(m_events->HasEventStages());
    EXPECT_EQ(StageTF::GetTicketCount(1010102, false), 5);

    m_server.Deliver("FinishStage",
                     R"({"events": {"events": [)" + Event(4, 9, R"("stages": [1010301, 1010201])") + "]}}");
    EXPECT_TRUE(m_events->HasEventStages());
    SetClock(2000001);
    EXPECT_FALSE(m_events->HasEventStages()) << "their event has ended";
}

TEST_F(StageTest, TheFirstPurchaseEndsItsShopEvent) {
    // The exVal members are strings that contain JSON themselves, hence the escaped quotes.
    LogIn(R"("eventSt": [{"eNo": 1, "exVal": "[]"}], "events": {"events": [)" +
          Event(1, 6, R"("exVal": "[{\"goodsID\": 5}, {\"goodsID\": 6}]")") + "]}");
    EXPECT_TRUE(m_events->HasDoingShopEvent(EventInfo::Type::ShopFirstRewardX2, 6));
    EXPECT_FALSE(m_events->HasDoingOrComingShopEvent(7));
    m_server.Deliver("BuyGoods", R"({"eventSt": [{"eNo": 1, "exVal": "[{\"gID\": 5, \"bCnt\": 1}]"}]})");
    // Goods 5 were bought, yet the event is over for 6 as well: one purchase uses it up for all
    // its goods.
    EXPECT_TRUE(m_events->GetDoingShopEventList(6).empty());
}

TEST_F(StageTest, BannersKeepTheirTurnUntilTheyAreShown) {
    const ExpectedErrors opening("EventBannerPopup"); // its template is downloaded, so the popup ends at once
    LogIn();
    // Drops whatever the login left waiting, so that the banner request is the one to be answered.
    m_server.Posted().clear();
    int ends = 0;
    const auto run = [&] {
        m_events->StartRoutine(m_events->RequestEventBannerAndShowPopup(true, [&](bool) { ++ends; }));
    };
    run();
    // The scene ends before the reply arrives. The banners must still be stored, but the day's
    // turn must not be used up, so lastEventBannerTime stays 0.
    CurrentScene::End();
    m_server.Reply(
        R"({"now": 1000000, "eventBannerVersion": "a", "bannerList": [{"startTime": 1, "endTime": 2000000}, {}]})");
    RunFrame();
    // The empty second entry is kept in the list but isn't counted as a promotion.
    EXPECT_EQ(m_events->GetEventBannerPromotionCount(), 1);
    EXPECT_EQ(UserPlayerPrefs::GetLong("lastEventBannerTime"), 0);

    run();
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(UserPlayerPrefs::GetLong("lastEventBannerTime"), 0) << "a popup that can't open takes no day's turn";

    m_events->RequestEventBanner(false);
    EXPECT_EQ(m_server.LastBody(), R"({"eventBannerVersion":"a"})");
    // The same version without a list means that nothing has changed, so both banners stay.
    m_server.Reply(R"({"eventBannerVersion": "a"})");
    EXPECT_EQ(m_events->bannerList().size(), 2u);
}

} // namespace
} // namespace game
