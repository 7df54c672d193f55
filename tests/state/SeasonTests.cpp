/*
 * Checks the season pass and the attendance boards against canned replies. Season information
 * comes inside the replies to quite different commands, so the tests deliver it with purchases,
 * mails, quests and the pass's own lobby, then compare grade states, gauge and popups. Popups
 * belong to the scene in which a request was made. Several tests therefore end the scene between
 * request and reply and expect silence.
 */
#include "core/prefs/UserPlayerPrefs.h"
#include "core/scene/CurrentScene.h"
#include "net/packets/MailPackets.h"
#include "records/items/ItemData.h"
#include "state/Holder.h"
#include "state/season/AttendanceTF.h"
#include "state/season/SeasonPassTF.h"
#include "state/wealth/WealthTF.h"
#include "tests/state/HoldersFixture.h"

namespace game {
namespace {

/// The sample's first grades are complete at 100, 250, 450, 700 and 1,000 points, and its tenth and last at 4,000.
class SeasonPass : public HoldersFixture {
protected:
    SeasonPass()
        : HoldersFixture("RewardPopup", R"(
        CanvasRect {}
        RewardPopup { m_Items = @Items, m_title = @Text, m_message = @Text, positiveButton = @Text, positiveButtonText = @Text }
        object Text { Label {} LocalizeMeshText {} }
        copy "UI/Parts/GridView" Items { MyItems {} })") {}

    // The text is placed after a comma, so it must hold at least one JSON member and no outer
    // braces. The season stays number 1.
    void Tell(const std::string& members) {
        m_server.Deliver("BuyGoods", R"({"spInfo": {"nowSpNo": 1, "spNo": 1, )" + members + "}}");
    }
    /// A letter for each of the first five grades of the normal track, then of the premium one: Lock, Playing, Cleared,
    /// Rewarded.
    std::string States() const {
        std::string tracks[2];
        // The states start at -1 for Lock, hence the + 1 to index the letters: 0 gives P, 1 gives
        // C and 2 gives R.
        for (const auto& [number, grade] : m_pass->seasonGradeItemDic())
            for (const std::size_t track : {0u, 1u})
                tracks[track] += "LPCR"[static_cast<int>(grade->state[track]) + 1];
        return tracks[0].substr(0, 5) + " " + tracks[1].substr(0, 5);
    }
    // The shown grade, the points gathered since the last complete grade, and the points between
    // that grade and the next. At 300 points this is 300 - 250 = 50 of 450 - 250 = 200.
    auto Gauge() const {
        return std::tuple(m_pass->userSeasonGradeView(), m_pass->currentPoint(), m_pass->nextPoint());
    }

    const engine::Ref<SeasonPassTF> m_pass = FindHolder<SeasonPassTF>();
};

TEST_F(SeasonPass, GradesRiseAndNeverFall) {
    // Each step keeps what the earlier ones left. The shown grade is one below lastGrd but at
    // least 1, so 102 still shows 1. In the fourth step the lower lastGrd doesn't take grades
    // back, while the missing buyYN locks the premium track again, except for the reward already
    // claimed. At the end there is no next grade and the gauge reads 1 of 1.
    const struct {
        const char *info, *states;
        std::tuple<int, int, int> gauge;
        bool isUpgradeDue;
    } steps[] = {
        {R"("spPnt": 40, "lastGrd": 101)", "PLLLL LLLLL", {1, 40, 100}, false},
        {R"("spPnt": 120, "lastGrd": 102, "rw": [101])", "RPLLL LLLLL", {1, 20, 150}, false},
        {R"("spPnt": 300, "lastGrd": 103, "buyYN": 1)", "RCPLL CCPLL", {2, 50, 200}, true},
        {R"("spPnt": 300, "lastGrd": 101, "prw": [102])", "RCPLL LRLLL", {2, 50, 200}, false},
        {R"("spPnt": 4000, "comYN": 1)", "RCCCC LRLLL", {10, 1, 1}, true},
    };
    for (const auto& step : steps) {
        Tell(step.info);
        EXPECT_EQ(std::tuple(States(), Gauge(), m_pass->isShowUpgrade()),
                  std::tuple(step.states, step.gauge, step.isUpgradeDue));
    }
}

class GradeUp : public HoldersFixture {
protected:
    GradeUp() : HoldersFixture("SeasonUpgradeUI") {}

    /// Closes the view of a risen grade. False if none has come up.
    bool CloseView() {
        // The view needs time to come up before it can be found, and time to go after it is
        // closed, or the next call would meet it again.
        Pass(1.0);
        const auto view = UI::Manager::GetPlaying<ViewControllerInModal>();
        if (!view) return false;
        view->Close();
        Pass(1.0);
        return true;
    }
};

TEST_F(GradeUp, ShowsAtOnceAfterAMailAndOnRequestAfterAPurchase) {
    m_server.Deliver("AcquireMailItem", R"({"spInfo": {"nowSpNo": 1, "spNo": 1, "lastGrd": 102}})");
    EXPECT_FALSE(CloseView()) << "the shown grade is still 1";
    m_server.Deliver("AcquireMailItem", R"({"spInfo": {"nowSpNo": 1, "spNo": 1, "lastGrd": 103}})");
    EXPECT_TRUE(CloseView());

    // After a purchase the rise is only remembered. OpenUpgradeUI brings it up, and that uses it
    // up.
    m_server.Deliver("BuyGoods", R"({"spInfo": {"nowSpNo": 1, "spNo": 1, "lastGrd": 104}})");
    EXPECT_FALSE(CloseView());
    Holder<SeasonPassTF>().OpenUpgradeUI();
    EXPECT_TRUE(CloseView());
    Holder<SeasonPassTF>().OpenUpgradeUI();
    EXPECT_FALSE(CloseView()) << "once for each rise";

    m_server.Deliver("BuyGoods", R"({"spInfo": {"nowSpNo": 2, "spNo": 2, "lastGrd": 103}})");
    Holder<SeasonPassTF>().OpenUpgradeUI();
    EXPECT_TRUE(CloseView()) << "also for the first points of a new season";

    // Sent as a real request, so that it belongs to the scene that ends before the reply.
    SessionManager::Instance().RequestHttpPost(AcquireMailItemRequest());
    CurrentScene::End();
    m_server.Reply(R"({"spInfo": {"nowSpNo": 2, "spNo": 2, "lastGrd": 104}})");
    EXPECT_FALSE(CloseView()) << "not in another scene";
}

TEST_F(SeasonPass, PointsMayReachTheEndButNotPassIt) {
    Tell(R"("spPnt": 3990, "lastGrd": 110)");
    // 3990 + 10 is exactly the 4,000 of the last grade and is allowed, 4001 is not.
    // CheckRewardAllNeedPoint says false to the same 10, so the two checks can't stand in for each
    // other.
    EXPECT_TRUE(m_pass->CheckNeedPoint(10, true));
    EXPECT_FALSE(m_pass->CheckNeedPoint(11, true));
    EXPECT_FALSE(m_pass->CheckRewardAllNeedPoint(10));
}

TEST_F(SeasonPass, ANewSeasonStartsFromItsFirstGradeAndShowsWhatWasLeft) {
    Tell(R"("spPnt": 4000, "comYN": 1, "rw": [101])");
    int animations = 0;
    const SeasonPassTF::Hook animate([&] { ++animations; });
    m_pass->AddRefreshCallback({}, animate);
    // The same hook twice: it must run once, as the count below shows.
    m_pass->AddRefreshCallback({}, animate);
    m_server.Deliver("SeasonPassLobby", R"({"sp": {"spNo": 2, "spGrp": 1},
        "spInfo": {"nowSpNo": 2, "spNo": 2, "spPnt": 10, "lastGrd": 101},
        "lastSp": {"spNo": 1, "spGrp": 1}, "lastSpInfo": {"lastGrd": 104, "rw": [101]}})");
    EXPECT_EQ(std::tuple(States(), Gauge()), std::tuple("PLLLL LLLLL", std::tuple(1, 10, 100)));
    // Grades 1 to 3 of the old season were complete and the first was claimed, which leaves the
    // rewards of two grades. The premium track wasn't bought and adds nothing.
    EXPECT_EQ(Each(m_pass->prevRewards(), &BaseItemData::ItemID), (Numbers{30001, 2}));
    EXPECT_TRUE(m_pass->CheckLobbyNewMark());
    // The pass asks twice.
    m_server.Deliver("SeasonPassLobby", R"({"spInfo": {"nowSpNo": 2, "spNo": 2, "spPnt": 10, "lastGrd": 101}})");
    // Closes the popup of what was left. The second reply brought no further one, so the last call
    // finds none.
    Answer();
    EXPECT_EQ(std::tuple(animations, m_pass->CheckLobbyNewMark()), std::tuple(1, false));
    EXPECT_EQ(Answer(), "-");
}

TEST_F(SeasonPass, WhatWasLeftIsShownInThePassAndNotInAnotherScene) {
    const char* const lobby = R"({"spInfo": {"nowSpNo": 2, "spNo": 2}, "lastSp": {"spNo": 1, "spGrp": 1},
        "lastSpInfo": {"lastGrd": 104}})";
    // The request must go out before the scene ends. The same reply delivered in the current scene
    // does bring the popup.
    m_pass->RequestSeasonPassLobby();
    CurrentScene::End();
    m_server.Reply(lobby);
    EXPECT_EQ(Answer(), "-");
    m_server.Deliver("SeasonPassLobby", lobby);
    EXPECT_EQ(Answer(), "POPUP_TITLE_REWARD/");
}

TEST_F(SeasonPass, AMissionThatIsClaimedAfterTheSeasonsEndCountsForTheNewOne) {
    Tell(R"("spPnt": 4000, "comYN": 1)");
    // A static flag that outlives the pass's own data, so the new season's information has to
    // reset it.
    WealthTF::changeFullRankPointIcon = true; // as at each login in a complete season
    m_server.Deliver("GetQuestReward", R"({"spInfo": {"nowSpNo": 2, "spNo": 2, "spPnt": 50, "lastGrd": 101}})");
    EXPECT_EQ(std::tuple(States(), Gauge()), std::tuple("PLLLL LLLLL", std::tuple(1, 50, 100)));
    EXPECT_FALSE(WealthTF::changeFullRankPointIcon) << "the points are of the season, not for the exchange";
}

TEST_F(SeasonPass, TakingAllSkipsWhatHasNoRoomAndShowsOnePopup) {
    // Unclaimed are 104 and 105 on the normal track and 101 and 105 on the premium one. The
    // requests go by grade, not by track: first 101 with ty 2 for premium, then 104 with ty 1 for
    // normal.
    Tell(R"("comYN": 1, "buyYN": 1, "rw": [101, 102, 103, 106, 107, 108, 109, 110],
            "prw": [102, 103, 104, 106, 107, 108, 109, 110])");
    m_pass->GetSeasonPassRewardAll();
    for (const char* body : {R"({"seasonNo":1,"grdKey":101,"ty":2})", R"({"seasonNo":1,"grdKey":104,"ty":1})"}) {
        EXPECT_EQ(m_server.LastBody(), body);
        m_server.Reply(R"({"rewards": [{"itemType": 400, "itemID": 3, "qty": 30}]})");
        // The next request is sent some frames after the reply, so without this the following body
        // would still be the old one.
        m_engine.RunFrames(2);
    }
    EXPECT_EQ(m_server.Commands(), Commands{}) << "the fifth grade's rewards are medals";
    EXPECT_EQ(Answer(), "POPUP_TITLE_REWARD/");
    EXPECT_EQ(Answer(), "-");

    // Now 105 is the only reward left to take. With nothing else to ask for, the lack of room is
    // reported instead of skipped.
    Tell(R"("comYN": 1, "rw": [101, 102, 103, 104, 106, 107, 108, 109, 110])");
    m_pass->GetSeasonPassRewardAll();
    EXPECT_EQ(Decline(), "BUY_POP_TITLE/INVEN_FULL_MSG_QZ");

    Tell(R"("comYN": 1, "rw": [101, 102, 103, 106, 107, 108, 109, 110])");
    m_pass->GetSeasonPassRewardAll();
    CurrentScene::End();
    m_server.Reply(R"({"rewards": [{"itemType": 400, "itemID": 3, "qty": 30}]})");
    m_engine.RunFrames(2);
    EXPECT_EQ(Answer(), "-") << "they aren't shown in the next scene";

    // The dictionary is keyed by the grade's number, 4, and not by the key 104 that the server
    // uses.
    m_pass->GetSeasonPassReward(*m_pass->seasonGradeItemDic().at(4), SeasonPassTF::Track::Normal);
    CurrentScene::End();
    m_server.Reply(R"({"rewards": [{"itemType": 400, "itemID": 3, "qty": 30}]})");
    EXPECT_EQ(Answer(), "-") << "nor is a single one";
}

TEST_F(SeasonPass, TakingAllEndsAtARefusal) {
    Tell(R"("comYN": 1)");
    m_pass->GetSeasonPassRewardAll();
    // Further grades could be claimed, but a refusal must end the series rather than move on to
    // the next one.
    m_server.Refuse("E0000002");
    m_engine.RunFrames(2);
    EXPECT_EQ(std::tuple(m_server.Commands(), m_pass->isReceived()), std::tuple(Commands{}, false));
}

class Attendance : public HoldersFixture {
protected:
    // The orders are mixed on purpose for the checks: the boards aren't listed by category, and
    // day 3 stands before day 2. Boards 1 and 5 were rewarded today, board 6 earlier.
    static constexpr const char* Boards = R"({"attendanceVersion": 4,
        "displayAttendList": [{"attendanceId": 5, "category": 2, "sort": 1, "endDate": 1800000000},
            {"attendanceId": 6, "category": 2, "sort": 2, "endDate": 1800000000},
            {"attendanceId": 1, "category": 1, "sort": 3, "rewardId": 10, "endDate": 1800000000}],
        "rewardAttendList": [{"rewardId": 10, "day": 3, "itemType": 400, "itemValue": 3, "itemQty": 30},
            {"rewardId": 10, "day": 2, "itemType": 400, "itemValue": 1, "itemQty": 20}],
        "userAttendanceList": [{"attendanceId": 1, "attendCount": 2, "rewardDate": 1700006000},
            {"attendanceId": 5, "attendCount": 1, "rewardDate": 1700006000},
            {"attendanceId": 6, "attendCount": 1, "rewardDate": 1699920000}]})";

    const engine::Ref<AttendanceTF> m_boards = FindHolder<AttendanceTF>();
};

TEST_F(Attendance, TodaysRewardsAreShownOnce) {
    m_boards->RequestGetAttendanceInfo();
    m_server.Reply(Boards);
    // For display, category comes before sort, so board 1 leads despite its sort of 3. Today's
    // list below keeps the order of the reply.
    EXPECT_EQ(Each(m_boards->GetAttendanceListForDisplay(), &AttendanceInfo::attendanceId), (Numbers{1, 5, 6}));
    EXPECT_EQ(Each(m_boards->GetTodayRewardedAttendanceList(), &AttendanceInfo::attendanceId), (Numbers{5, 1}));
    // Board 1 has an attendCount of 2, so day 2 with 20 pieces is today's. The last reward is that
    // of the highest day, 3, and is looked up by rewardId 10 instead of the board's ID.
    EXPECT_EQ(m_boards->CreateTodayRewardData(1)->Quantity(), 20);
    EXPECT_EQ(m_boards->CreateLastDailyRewardData(10)->Quantity(), 30);
    // Board 5 has no rewardId, so there is nothing to create.
    EXPECT_FALSE(m_boards->CreateTodayRewardData(5));
    EXPECT_EQ(m_boards->GetCurrentMonthlyAttendanceInfo()->attendanceId, 1);
    AttendanceInfo forNewPlayers;
    EXPECT_TRUE(forNewPlayers.CheckUserType());
    forNewPlayers.userType = 1;
    EXPECT_FALSE(forNewPlayers.CheckUserType());

    EXPECT_TRUE(m_boards->NeedTodayAttendanceAlarm());
    AttendanceTF::SaveAlarmTime();
    m_server.Deliver("AttendanceInfo", R"({"userAttendanceList": [], "displayAttendList": []})");
    EXPECT_FALSE(m_boards->NeedTodayAttendanceAlarm());
    // A reward with a new date raises the alarm again, even though one was saved before. A day
    // later that date is no longer today's.
    m_server.Deliver("AttendanceInfo", R"({"userAttendanceList": [{"attendanceId": 6, "rewardDate": 1700006400}]})");
    EXPECT_TRUE(m_boards->NeedTodayAttendanceAlarm());
    SetClock(Now + Day);
    EXPECT_FALSE(m_boards->NeedTodayAttendanceAlarm());
}

TEST_F(Attendance, SeenEventsAreRememberedWhileTheyLast) {
    // 5 is among the boards of the reply and 9 is not. That leaves 6 as the new event, since board
    // 1 is of another category and isn't counted.
    UserPlayerPrefs::SetString("SeenAttendanceEvent", "[5,9]");
    m_server.Deliver("AttendanceInfo", Boards);
    EXPECT_EQ(std::tuple(m_boards->GetNewAttendanceEventCount(), m_boards->IsNewAttendanceEvent(6)),
              std::tuple(1, true));
    m_boards->SetSeenEvent(*m_boards->GetAttendanceInfo(6));
    EXPECT_EQ(m_boards->GetNewAttendanceEventCount(), 0);
    // Saving adds 6 and drops 9, whose board is gone, so the stored list doesn't grow with past
    // events.
    EXPECT_EQ(UserPlayerPrefs::GetString("SeenAttendanceEvent"), "[5,6]");
}

} // namespace
} // namespace game
