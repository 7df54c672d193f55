/*
 * Checks how quests are compared, sorted into lists, counted and rewarded. Apart from the goal
 * comparison, the tests log in through ProgressFixture with a chosen set of quests, then deliver
 * further replies or call QuestTF and read its lists back as IDs. In the entries, qst 1 makes a
 * quest cleared, with its reward waiting, and qst 2 makes it rewarded. The current stage in
 * StageTF takes part in counting, so tests set it before they count.
 */
#include "battle/pvp/ReplayControlTF.h"
#include "records/server/StageRecords.h"
#include "tests/state/ProgressFixture.h"

namespace game {
namespace {

using QuestTest = ProgressFixture;

// The goal's values are 1 and 2 throughout. And wants exactly these, in whatever order and with
// repeats allowed. Or is content with one of them, and Not wants neither. Nor isn't the opposite
// of Or: it accepts {1}, but neither {1, 2} nor an empty list. A null list and an empty one differ
// too, since And passes the first and fails the second.
TEST(QuestGoal, ComparesListsOfValues) {
    using enum QuestData::CompareCondition;
    using Values = engine::NullableList<std::int32_t>;
    const struct {
        QuestData::CompareCondition link;
        Values values;
        bool passes;
    } cases[] = {
        {And, {1, 2}, true},
        {And, {2, 1, 1}, true},
        {And, {1}, false},
        {And, {1, 2, 3}, false},
        {And, Values(), true},
        {And, Values::Empty(), false},
        {Or, {3, 2}, true},
        {Or, {3}, false},
        {Not, {3}, true},
        {Not, {3, 1}, false},
        {Not, Values::Empty(), true},
        {Nor, {1}, true},
        {Nor, {1, 2}, false},
        {Nor, Values::Empty(), false},
    };
    for (const auto& each : cases) {
        const QuestData::GoalValue goal{.goalValues = {1, 2}, .compareCondition = each.link};
        // The loop variable refers into the array, so the difference of addresses is the index of
        // the failing case.
        EXPECT_EQ(goal.Compare(each.values), each.passes) << "case " << &each - cases;
    }
}

TEST_F(QuestTest, EachKindOfDeedAnswersItsOwnConditions) {
    using enum TableEnum::goalValueType;
    using Counters = QuestCounters;
    LogIn();
    // The deeds carry no place of their own. Chapter 101, area 10101 and the stage itself are
    // taken from this current stage.
    m_stages->SetStageID(1010102);
    const std::pair Chapter(ChapterID, 101), Area(AreaID, 10101), Stage(StageID, 1010102);
    // The answers list the conditions a check looks at, with the value that fulfils them. A kill,
    // for example, answers to area and stage but not to chapter.
    const struct {
        decltype(&Counters::VerifyQuest_CountKill) check;
        Counters::ExtraParameters deed;
        std::map<TableEnum::goalValueType, std::int32_t> answers;
    } cases[] = {
        {Counters::VerifyQuest_CountClear,
         Counters::CountClearParameters{{1}, {2}, 3},
         {Chapter, Area, Stage, {CharacterID, 1}, {Tribe, 2}, {Survive, 3}}},
        {Counters::VerifyQuest_CountKill,
         Counters::CountKillParameters{{1}, {2}, {3}},
         {Area, Stage, {CharacterID, 1}, {equipCharGroup, 2}, {Tribe, 3}}},
        {Counters::VerifyQuest_CountComplete, Counters::CountCompleteParameters{1, 2}, {{QuestType, 1}, {QuestID, 2}}},
        {Counters::VerifyQuest_CountQzGrowth,
         Counters::CountQzGrowthParameters{{1}, 2},
         {{CharacterID, 1}, {Level, 2}}},
        {Counters::VerifyQuest_CountUse, Counters::CountUseParameters{1}, {{ItemID, 1}}},
        {Counters::VerifyQuest_CountUserLevel, Counters::CountUserLevelParameters{1}, {{UserLevel, 1}}},
        {Counters::VerifyQuest_CountDamage, Counters::CountDamageParameters{1}, {{Damage, 1}}},
        {Counters::VerifyQuest_CountClearTime, Counters::CountClearTimeParameters{1}, {Stage, {Seconds, 1}}},
        {Counters::VerifyQuest_CountQuestItem,
         Counters::CountQuestItemParameters{{1}},
         {Chapter, Stage, {CharacterID, 1}}},
        {Counters::VerifyQuest_CountFrnd, Counters::CountFrndParameters{1}, {{CurrentFriends, 1}}},
        {Counters::VerifyQuest_CountCodexa,
         Counters::CountCodexaParameters{{1}, {2}, 3},
         {{CharacterID, 1}, {Tribe, 2}, {CharType, 3}}},
        {Counters::VerifyQuest_CountHave, Counters::CountHaveParameters{{1}, 2}, {{CharacterID, 1}, {ItemID, 2}}},
        {Counters::VerifyQuest_CountPvpTier, Counters::CountPvpTierParameters{1}, {{PVPTier, 1}}},
        {Counters::VerifyQuest_CountGrade, Counters::CountGradeParameters{1, 2}, {{ItemGroupID, 1}, {ItemGrade, 2}}},
        {Counters::VerifyQuest_CountRankUp, Counters::CountRankUpParameters{{1}}, {{CharacterID, 1}}},
        {Counters::VerifyQuest_CountSkillLv,
         Counters::CountSkillLvParameters{{1}, 2},
         {{CharacterID, 1}, {SkillLevel, 2}}},
    };
    for (const auto& [check, deed, answers] : cases) {
        // Runs through the whole enum, so a condition that a check newly looks at fails here until
        // it is added to the answers.
        for (const engine::EnumMember& member : EnumTableOf(NONE).members) {
            const auto condition = static_cast<TableEnum::goalValueType>(member.value);
            const auto answer = answers.find(condition);
            const QuestData::GoalValue other{.condition = condition, .goalValues = {99}};
            // 99 isn't among the answers above. A condition the check looks at must fail on it,
            // and one it doesn't look at must pass whatever its value.
            EXPECT_EQ(check(other, deed), answer == answers.end()) << deed.index() << member.name;
            if (answer == answers.end()) continue;
            const QuestData::GoalValue own{.condition = condition, .goalValues = {answer->second}};
            EXPECT_TRUE(check(own, deed)) << deed.index() << member.name;
        }
    }
}

TEST_F(QuestTest, ARecordJoinsItsRowsWithTheServersEntry) {
    LogIn();
    QuestData quest;
    ASSERT_TRUE(quest.Set(std::make_shared<QuestInfo>(QuestInfo{.qID = 2501, .qcnt = 2, .endTime = 50}), false));
    // The includes algorithm needs both ranges sorted, so this also relies on stageIDs being in
    // ascending order.
    EXPECT_TRUE(std::ranges::includes(quest.stageIDs, Ids{1010101, 1010102}));
    EXPECT_TRUE(quest.HasArea(10101) && quest.HasChapter(101) && quest.HasWorld(1) && quest.moveDirect->IsUnlocked());
    EXPECT_FALSE(quest.HasStage(0));
    EXPECT_EQ(quest.moveDirect->GetAreaID(), 0);

    // Set doesn't touch the client's own count. Refresh takes over the server's qcnt of 2.
    EXPECT_EQ(quest.currentInClient, 0);
    quest.Refresh();
    EXPECT_EQ(quest.currentInClient, 2);
    EXPECT_TRUE(quest.ResetQuest());
    EXPECT_EQ(quest.current(), 0);
    EXPECT_FALSE(QuestData().ResetQuest()) << "without the server's entry";
    quest.SetNextTime(60);
    // The new time is written into the server's entry, over its former 50.
    EXPECT_EQ(quest.optionalQuestInfo->endTime, 60);

    // An unknown ID is refused but not without trace: the ID falls back to 0, while the title of
    // the former quest remains.
    EXPECT_FALSE(quest.SetQuestID(99, true));
    EXPECT_EQ(quest.GetStringID(), "Quest:0");
    EXPECT_EQ(quest.title(), "QUEST_2501");
}

TEST_F(QuestTest, TheLoginSortsQuestsIntoTheirLists) {
    // The table holds further achievements, which would make the lists depend on the sample's
    // other rows. Only the three used here are kept, in their sorted order.
    const auto achievementsOfThisTest = [this] {
        Ids ids = IdsOf(m_quests->playingOrWaitingAchievements.sorted());
        std::erase_if(ids, [](std::int32_t id) { return id != 5501 && id != 5502 && id != 8501; });
        return ids;
    };
    LogIn(R"("quest": {"comIDs": [1501, 5501], "weekcc": [{"id": 3, "cc": 4}], "weekResetTime": 77, "qInfo": [
        {"qID": 6501}, {"qID": 2501, "qst": 1}, {"qID": 1502}, {"qID": 1501, "qst": 2}, {"qID": 3501, "qst": 2},
        {"qID": 4501}, {"qID": 8501}, {"qID": 99}]})");
    // 1501 is rewarded and drops out, but the rewarded mission 3501 stays. 8501 is an achievement
    // and has its own list, and 99 is dropped.
    EXPECT_EQ(IdsOf(m_quests->playingOrWaitingQuests.sorted()), (Ids{1502, 2501, 3501, 4501, 6501}));
    // The cleared 2501 comes before 1502, although its ID is higher.
    EXPECT_EQ(IdsOf(m_quests->playingStoryQuests.sorted()), (Ids{2501, 1502}));
    EXPECT_EQ(IdsOf(m_quests->playingOrWaitingMissionQuests.list()), Ids{3501});
    EXPECT_EQ(IdsOf(m_quests->playingOrWaitingEventQuests.list()), Ids{4501});
    // Both come from the table, the rewarded one last. The hidden one stays hidden.
    EXPECT_EQ(achievementsOfThisTest(), (Ids{5502, 5501}));
    EXPECT_EQ(m_quests->rewardedQuestsOrAchievements(), (Ids{5501, 1501, 3501}));
    // The count comes from weekcc, not from the entries in qInfo.
    EXPECT_EQ(m_quests->GetClearedCountByType(TableEnum::QuestType::Repeat_Quest), 4);
    EXPECT_EQ(m_quests->ResetTime(), 77);

    DeliverQuests(R"({"qID": 8501, "qcnt": 1, "qst": 1}, {"qID": 5502, "qcnt": 9})");
    // With qst 1 the hidden achievement appears, ahead of the one in progress and the rewarded
    // one.
    EXPECT_EQ(achievementsOfThisTest(), (Ids{8501, 5502, 5501}));
    EXPECT_EQ(m_quests->GetQuestDataList({5502})[0]->current(), 9);

    QuestList& events = m_quests->playingOrWaitingEventQuests;
    // The same key is used before and after Clear, so a result found earlier must not be given out
    // once the list is empty.
    const auto findAny = [&] { return events.Find("any", [](const QuestData&) { return true; }); };
    EXPECT_TRUE(findAny());
    events.Clear();
    EXPECT_FALSE(findAny() || events.ContainsQuestID(4501));
}

TEST_F(QuestTest, RepliesMoveQuestsOn) {
    LogIn(R"("quest": {"qInfo": [{"qID": 1501}, {"qID": 2501}, {"qID": 3501, "questRepeat": 1, "qst": 2}]})");
    // Kept to compare identity later: a reply that repeats a quest unchanged must leave the same
    // object in the list.
    const QuestRef unchanged = m_quests->playingStoryQuests.TryGetByQuestID(2501);
    EXPECT_EQ(m_quests->GetPlayingMainQuest()->questID, 1501);
    int refreshes = 0;
    const engine::Callback<> count([&] { ++refreshes; });
    m_quests->AddRefreshCallback(count);
    // Adding the same callback twice must not make it run twice for one reply.
    m_quests->AddRefreshCallback(count);

    DeliverQuests(R"({"qID": 1501, "qcnt": 1, "qst": 1}, {"qID": 2501}, {"qID": 3502, "questRepeat": 1})",
                  "FinishStage");
    EXPECT_EQ(refreshes, 1);
    EXPECT_TRUE(m_quests->IsCleared(1501));
    EXPECT_FALSE(m_quests->GetPlayingMainQuest());
    EXPECT_EQ(m_quests->playingStoryQuests.TryGetByQuestID(2501), unchanged);
    // Mission 3502 takes the place of 3501. The old mission's rewarded state goes with it, as the
    // check below shows.
    EXPECT_EQ(IdsOf(m_quests->playingOrWaitingMissionQuests.list()), Ids{3502});
    EXPECT_FALSE(m_quests->IsRewarded(3501));

    // Neither an empty qInfo nor a reply without one causes a refresh. Without qInfo the comIDs
    // aren't applied either, so 1501 stays unrewarded.
    DeliverQuests("");
    m_server.Deliver("GetQuestList", R"({"quest": {"comIDs": [1501]}})");
    EXPECT_EQ(refreshes, 1);
    EXPECT_FALSE(m_quests->IsRewarded(1501));

    DeliverQuests(R"({"qID": 1501, "qcnt": 1, "qst": 2}, {"qID": 1502})", "GetQuestReward");
    EXPECT_TRUE(m_quests->IsRewarded(1501));
    // Neither quest is cleared here, so the main quest 1502 comes before the sub quest 2501. In
    // the login test above 2501 was cleared and led.
    EXPECT_EQ(IdsOf(m_quests->playingStoryQuests.sorted()), (Ids{1502, 2501}));
}

TEST_F(QuestTest, AMissionOutlastsItsTimeAndAnEventQuestDoesNot) {
    LogIn(R"("quest": {"qInfo": [{"qID": 3501, "nextTime": 1000100}, {"qID": 4501, "endTime": 1000100}]})");
    // The clock now equals both times exactly, which is enough for the event quest to end.
    SetClock(Noon + 100);
    // An empty reply is sufficient to have the lists sorted out again.
    DeliverQuests("");
    EXPECT_EQ(IdsOf(m_quests->playingOrWaitingQuests.list()), Ids{3501});
    EXPECT_EQ(m_quests->playingOrWaitingMissionQuests.Item(0)->remainingTime(), 8);
    EXPECT_FALSE(m_quests->AddNextTimeInMissionQuests());
}

TEST_F(QuestTest, ASeasonsQuestsHaveListsOfTheirOwnAndOutlastTheirTime) {
    // The season's lists need a grade table. One row for season group 1 is written to the test's
    // folder and loaded before the login that sorts the quests.
    ASSERT_TRUE(engine::Files::Write(m_folder.Path() + "/tables/Table/PassGrade.csv",
                                     "Key,grade,needPoint,seasonGroup,nRewardGroup,pRewardGroup\n"
                                     "int,int,int,int,int,int\n1,1,0,1,0,0\n"));
    engine::Resources::SetFolders({m_folder.Path() + "/tables"});
    ASSERT_TRUE(GTableMng::Instance().LoadAndAddTable({"Table/PassGrade", "PassGrade", "seasonGroup", {}, true}));
    LogIn(R"("quest": {"qInfo": [{"qID": 4502, "endTime": 5}, {"qID": 10501}, {"qID": 11501}]})");
    // Its endTime of 5 lies far before the clock at 1,000,000, yet the quest stays, and outside
    // the event list.
    EXPECT_EQ(IdsOf(m_quests->seasonLimitedQuests.list()), Ids{4502});
    EXPECT_EQ(IdsOf(m_quests->seasonWeeklyQuests.list()), Ids{10501});
    EXPECT_EQ(IdsOf(m_quests->seasonDailyQuests.list()), Ids{11501});
    EXPECT_EQ(m_quests->playingOrWaitingEventQuests.Count(), 0);

    // Here the empty qInfo is present, so the comIDs apply. The daily quest is marked as rewarded
    // but keeps its place in the list.
    m_server.Deliver("GetQuestReward", R"({"quest": {"comIDs": [11501], "qInfo": []}})");
    EXPECT_EQ(m_quests->seasonDailyQuests.Item(0)->clearState(), QuestClearState::Rewarded);
    // A fresh entry without qst overrides the earlier reward, so a daily quest can be played
    // again.
    DeliverQuests(R"({"qID": 11501})");
    EXPECT_TRUE(m_quests->IsPlayingOrWaiting(11501) && !m_quests->IsRewarded(11501)) << "the next day";
}

TEST_F(QuestTest, ACompletionWithoutEntriesRewardsItsQuest) {
    LogIn(R"("quest": {"qInfo": [{"qID": 6501}]})");
    m_quests->CompleteQuest(6501, true);
    EXPECT_EQ(m_server.LastBody(), R"({"qID":6501})");
    EXPECT_TRUE(m_quests->IsSkipQuests({1, 6501}));

    m_server.Deliver("CompleteQuest", R"({"quest": {}})");
    // A reply that names no quest must not mark ID 0 as rewarded, because 0 is what an unset ID
    // looks like.
    EXPECT_FALSE(m_quests->IsRewarded(0)) << "it would open all that a missing setting guards";
    // The reply's qID is a list, whereas the request sent a single number.
    m_server.Deliver("CompleteQuest", R"({"quest": {}, "qID": [6501]})");
    EXPECT_TRUE(m_quests->IsRewarded(6501));
    EXPECT_EQ(m_quests->playingOrWaitingQuests.Count(), 0);
}

TEST_F(QuestTest, TheClientCountsAheadOfTheServer) {
    LogIn(R"("quest": {"qInfo": [{"qID": 1501}, {"qID": 1502}, {"qID": 2501, "qcnt": 1}, {"qID": 11501}]})");
    // No qcnt was sent for this quest, so the 1 is the client's own count after the login.
    EXPECT_EQ(m_quests->GetQuestDataList({11501})[0]->currentInClient, 1);
    const QuestRef quest = m_quests->GetQuestDataList({2501})[0];

    m_stages->SetStageID(1010101);
    // 2501 starts at the server's 1. Adding 5 stops at 3 instead of reaching 6. 1502 isn't
    // affected by this stage.
    EXPECT_EQ(IdsOf(m_quests->CheckAndAddQuests_CountClear({}, 5)), (Ids{1501, 2501}));
    EXPECT_EQ(quest->currentInClient, 3);
    m_stages->SetStageID(1010102);
    // 2501 covers both stages and 1501 doesn't cover this one. Taking 9 from 3 stops at 0.
    EXPECT_EQ(IdsOf(m_quests->CheckAndSubtractQuests_CountClear({}, 9)), Ids{2501});
    EXPECT_EQ(quest->currentInClient, 0);
    EXPECT_EQ(IdsOf(m_quests->CheckAndAddQuests_CountKill({.characterID = {1001}}, 1)), Ids());

    // While this holder exists, cleared stages aren't counted, so a replay doesn't move quests on.
    MakeHolder<ReplayControlTF>();
    EXPECT_EQ(IdsOf(m_quests->CheckAndAddQuests_CountClear({}, 2)), Ids());
    EXPECT_EQ(quest->currentInClient, 0);

    // Starting a stage drops what the client counted by itself and returns to the server's 1.
    m_server.Deliver("StartStage");
    EXPECT_EQ(quest->currentInClient, 1);
}

TEST_F(QuestTest, MapsSeeThePlayingQuestsOfOpenAreas) {
    LogIn(R"("quest": {"qInfo": [{"qID": 2501}, {"qID": 1501}, {"qID": 1502}, {"qID": 4501}, {"qID": 3501}]})");
    // Dereferences the row without a check, so it may be given only stage keys that the sample's
    // table has.
    const auto stage = [](std::int32_t id) { return *GTableMng::Instance().Key2Item<THStageList>(id); };
    using enum TableEnum::QuestType;
    // The event quest and the mission are playing too, but add no types to the chapter.
    EXPECT_EQ(m_quests->GetQuestsTypesByChapterID(101), (std::vector{Main_Quest, Sub_Quest}));
    EXPECT_EQ(m_quests->GetQuestByAreaIDFromMoveDirect(10101)->questID, 1501);
    // Area 10102 isn't among those LogIn opens, while 10103 below is and yields its stage.
    EXPECT_FALSE(m_quests->GetQuestByAreaIDFromMoveDirect(10102));
    EXPECT_FALSE(m_quests->GetQuestFromStageIDs(1010301, false));
    EXPECT_TRUE(m_quests->GetQuestFromStageIDs(1010301, true));
    EXPECT_FALSE(m_quests->GetStagesByQuestOrDefault(10102, true));
    EXPECT_EQ(m_quests->GetStagesByQuestOrDefault(10103, true)->stageListItem->key, 1010301);
    EXPECT_FALSE(m_quests->IsRetryStage(stage(1010102)));
    m_stages->SetStageID(1010102);
    EXPECT_EQ(IdsOf(m_quests->GetInGameQuests()), (Ids{2501, 3501}));

    // Clearing 1501 is what turns 1010102 into a retry stage. It wasn't one while that quest was
    // still being played.
    DeliverQuests(R"({"qID": 1501, "qst": 1})");
    EXPECT_GE(m_quests->GetStagesWithQuestByAreaID(10101)->stageRepeatItems.size(), 2u);
    EXPECT_TRUE(m_quests->IsRetryStage(stage(1010102)));
}

TEST_F(QuestTest, RewardsAreAskedForOnlyWhenTheyHaveRoom) {
    LogIn(R"("quest": {"qInfo": [{"qID": 1503, "qst": 1}, {"qID": 5501, "qst": 1}, {"qID": 8501, "qst": 1}]})");
    Quests cleared;
    // There is no cleared achievement of this category, so the call reports false. The next one
    // finds 5501 and sends it.
    EXPECT_FALSE(m_quests->GetAchievementRewards(TableEnum::AchvCategory::PVP, cleared));
    EXPECT_TRUE(m_quests->GetAchievementRewards(TableEnum::AchvCategory::Stage, cleared));
    EXPECT_EQ(m_server.LastBody(), R"({"qID":"5501"})");
    const Quests both = m_quests->GetQuestDataList({1503, 5501});
    EXPECT_TRUE(QuestTF::GetRewards(both));
    // Several IDs travel as one string joined by commas, and a single ID is sent as a string as
    // well.
    EXPECT_EQ(m_server.LastBody(), R"({"qID":"1503,5501"})");

    // This medal uses up the remaining room. From here on rewards are refused on the client and
    // nothing is posted.
    m_server.Deliver("BuyGoods", R"({"medals": [{"medalNo": 9, "fennikID": 1002, "rank": 2, "lv": 1}]})");
    m_server.Posted().clear();
    EXPECT_FALSE(QuestTF::GetReward(*both[0]));
    EXPECT_FALSE(QuestTF::GetRewards(cleared));
    EXPECT_TRUE(m_server.Posted().empty());
    // With the last argument true, the same quests are requested in spite of the missing room.
    EXPECT_TRUE(QuestTF::GetRewards(cleared, nullptr, true));
}

TEST_F(QuestTest, AStoryIsReplayedOnADummy) {
    LogIn(R"("quest": {"comIDs": [1501], "qInfo": []})");
    ASSERT_TRUE(m_quests->AddQuestForDialog(GTableMng::Instance().Key2Item<THQuestList>(1501)));
    // The dummy must survive a reply that doesn't mention it, since the server knows 1501 as
    // rewarded.
    DeliverQuests("");
    EXPECT_TRUE(m_quests->IsPlayingOrWaiting(1501));
    // The dummy counts as playing but stays out of the story list.
    EXPECT_EQ(m_quests->playingStoryQuests.Count(), 0);
    m_quests->RemoveQuestForDialog(1501);
    EXPECT_FALSE(m_quests->IsPlayingOrWaiting(1501));
    EXPECT_TRUE(m_quests->IsRewarded(1501));
}

TEST_F(QuestTest, AQuestWhoseRewardWaitsOutlastsItsReplay) {
    LogIn(R"("quest": {"qInfo": [{"qID": 2501, "qst": 1}]})");
    ASSERT_TRUE(m_quests->AddQuestForDialog(GTableMng::Instance().Key2Item<THQuestList>(2501)));
    // Ending the replay must remove just the dummy. The real quest is still cleared and its reward
    // can still be claimed.
    m_quests->RemoveQuestForDialog(2501);
    EXPECT_TRUE(m_quests->IsCleared(2501));
    m_server.Deliver("GetQuestReward", R"({"quest": {"comIDs": [2501], "qInfo": []}})");
    // No copy from the replay may be left behind once the reward has been taken.
    EXPECT_EQ(m_quests->playingStoryQuests.Count(), 0);
}

} // namespace
} // namespace game
