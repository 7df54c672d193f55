/*
 * Drives the battle rule directly, without loading a scene: Begin sets up a stage, a deck and a
 * rule, CompleteBattle ends the battle, and the test then plays the server by replying, refusing
 * or delivering. Triggers for either result and the callback from Answer write to the same notes,
 * so a text such as "Success no" gives both what was shown and what was answered, in their order.
 * Continues, waits for a revival and the counting of time are checked on the same rule.
 */
#include "battle/pvp/ReplayControlTF.h"
#include "records/stages/BattleResults.h"
#include "state/Holder.h"
#include "state/inventory/DeckTF.h"
#include "tests/battle/BattleFixture.h"
#include "tests/triggers/TriggerFixture.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {
namespace {

using enum BattleResultType;

class RuleTest : public BattleFixture, public TriggerScripts {
protected:
    RuleTest() {
        const auto onResult = [](BattleResultType result) {
            return Trigger(
                engine::Format("<Event Type='OnCompleteBattle' CompleteType='={0}'/><Action Type='Note' Text='={1}'/>",
                               static_cast<int>(result), engine::EnumText(result)));
        };
        Host(onResult(Success) + onResult(Fail));
    }

    /// Notes the answer, as "yes" or "no".
    static BattleRuleTF::ResultCallback Answer() {
        return [](bool succeeded) { Note(succeeded ? "yes" : "no"); };
    }
    /// On a new stage of that type, with three medals, two empty slots and one whose medal is gone.
    void Begin(BattleRuleType rule, TableEnum::StageType type = TableEnum::StageType{1}) {
        // Counting up gives each battle of a loop a stage row of its own.
        AddRows("StageList",
                engine::Format("{0},{1},0,0,0,0,1,0,,1,,,0,0,0,0,,0,0,,0,0,0,0", ++m_stageID, static_cast<int>(type)),
                "area");
        Holder<StageTF>().SetStageID(m_stageID);
        Holder<DeckTF>().SetDeckInfo(DeckTF::GetCurrentDeckType(),
                                     {{UserNo, 1}, {UserNo, 2}, {UserNo, 3}, {}, {UserNo, 99}, {}}, true);
        Rules().InitBattleRule(rule, 1);
    }

    std::int32_t m_stageID = 0;
};

TEST_F(RuleTest, AVictoryIsReportedOnceAndShowsTheMedalsAsTheyWere) {
    Begin(BattleRuleType::Normal);
    const Actor scratched = DeckUnit(0, DeckStatus::Active);
    // 99.5 percent is reported as 99, the benched unit as 100, and medal 3, for which no unit was
    // made, as 0.
    StatusOf(scratched).hp *= 0.995f;
    DeckUnit(1, DeckStatus::Bench);
    for (const int damage : {120, 95, 120})
        Rules().damages.Add(damage);
    Rules().killedOpponents.Add(Capling);
    Rules().tagSkillCount = 2;

    Rules().CompleteBattle(Success, 42, Answer());
    // The second end comes while the first report is still unanswered. It is turned down at once,
    // so its "no" stands first in the notes, and the time sent stays 42.
    Rules().CompleteBattle(Fail, 43, Answer());
    EXPECT_EQ(m_server.LastBody(),
              R"({"finished":0,"stageID":1010101,"clearTime":42,"gameKey":77,"kqz":"1005-1",)"
              R"("uqz":"1001-99,1002-100,1003-0,0-0,0-0,0-0","udm":"120-2,95-1","acsk":0,"tgsk":2,"qitem":""})");
    // Medal 9 isn't in the deck and drops out of the result; the others come back in deck order,
    // medal 1 first, although the reply has them the other way round.
    m_server.Reply(
        R"({"finishStage": 0, "sInfo": {"stageID": 1010101}, "rewards": [{"itemID": 1, "qty": 5, "itemType": 400}],
        "medals": [{"medalNo": 9, "fennikID": 1007, "rank": 1, "lv": 1}, {"medalNo": 2, "fennikID": 1002, "rank": 2, "lv": 2},
                   {"medalNo": 1, "fennikID": 1001, "rank": 2, "lv": 3}]})");
    EXPECT_EQ(Notes(), "no Success yes");
    const StageClearResultInfo& result = *Rules().resultInfo();
    ASSERT_EQ(result.medalList.size(), 2u);
    EXPECT_EQ(result.medalList[0]->lv, 3);
    EXPECT_EQ(result.dicPrevInfo.at(1).level, 1);
    EXPECT_EQ(std::tuple(result.clearTime, result.stageBaseExp, result.listRewardItem.size()), std::tuple(42, 20, 1u));
    EXPECT_EQ(Rules().damages.Count(), 0);
}

TEST_F(RuleTest, ABattleWhoseReportFailsIsNotWonButAVictoryIsNotShownAsADefeat) {
    using TableEnum::StageType;
    // One reply is an error, the other claims success but has a text for "now". Both count as a
    // failed report, so the callback gets "no" and the result turns to Fail, while the trigger
    // still runs for the result that was played.
    for (const StageType type : {StageType{1}, StageType::Train, StageType::EventRental})
        for (const char* reply : {R"({"err": 1, "desc": "E0000002"})", R"({"finishStage": 0, "now": "soon"})"})
            for (const BattleResultType result : {Success, Fail}) {
                Begin(BattleRuleType::Normal, type);
                Rules().CompleteBattle(result, 42, Answer());
                m_server.Reply(reply);
                EXPECT_EQ(Notes(), result == Success ? "Success no" : "Fail no") << reply;
                EXPECT_EQ(Rules().resultType(), Fail);
                EXPECT_FALSE(Rules().resultInfo());
            }
}

TEST_F(RuleTest, AReportThatLeadsAwayIsNoVictoryAndShowsNothing) {
    using TableEnum::StageType;
    constexpr const char* LostSession = "E0050000";
    // These refusals take the player out of the battle, so no trigger runs and just the callback
    // hears of it.
    for (const auto& [type, error] : {std::pair(StageType{1}, ClientError::GivenUp),
                                      {StageType{1}, LostSession},
                                      {StageType::Train, "E0320000"},
                                      {StageType::EventRental, LostSession}}) {
        Begin(BattleRuleType::Normal, type);
        Rules().CompleteBattle(Success, 42, Answer());
        m_server.Refuse(error);
        EXPECT_EQ(Notes(), "no");
        EXPECT_EQ(Rules().resultType(), Fail);
    }
    m_server.Deliver("SyncPVPFinish", R"({"err": -1, "desc": "E9999999"})");
    EXPECT_EQ(Notes(), "");
    // Of the two late messages just the one without a failure sets off a trigger. No answer is
    // noted, since the callbacks above have already been used.
    m_server.Deliver("FinishStage", R"({"desc": "E0000000", "finishStage": 1})");
    EXPECT_EQ(Notes(), "Fail") << "only a failure leads away";
}

TEST_F(RuleTest, RuleAndStageChooseTheRequest) {
    using enum BattleRuleType;
    using TableEnum::StageType;
    // An empty command means that nothing is sent, and empty notes that the callback is still
    // waiting. A cutscene needs no report: its callback comes at once, and before the trigger,
    // unlike in a reported battle.
    const std::tuple<BattleRuleType, StageType, std::string, std::string> cases[] = {
        {Escort, StageType{1}, "FinishStage", ""},
        {Normal, StageType::Train, "MurrowTrainFinish", ""},
        {Defence, StageType::EventRental, "FinishStageForNewMedal", ""},
        {PvPAsync, StageType{1}, "NonSyncPVPFinish", ""},
        {PvP, StageType{1}, "", ""},
        {Coop, StageType{1}, "", "no"},
        {Cutscene, StageType{1}, "", "yes Fail"}};
    for (const auto& [rule, type, command, notes] : cases) {
        Begin(rule, type);
        Rules().CompleteBattle(Fail, 5, Answer());
        EXPECT_EQ(m_server.Posted().empty() ? "" : m_server.Commands().front(), command);
        EXPECT_EQ(Notes(), notes) << command;
        // The reports stay unanswered, so they must go before the next case looks at the first
        // one.
        m_server.Posted().clear();
    }
}

TEST_F(RuleTest, ALostTrainRunKeepsEvenAScratchOfLife) {
    Begin(BattleRuleType::Normal, TableEnum::StageType::Train);
    // 0.4 percent is raised to 1, so that a living unit isn't taken for a dead one, which is sent
    // as 0. Medal 3 without a unit gives "0-0", and empty slots or a lost medal give "-1-0".
    StatusOf(DeckUnit(0, DeckStatus::Active)).hp *= 0.004f;
    StatusOf(DeckUnit(1, DeckStatus::Active)).hp = 0;
    QZMedal::Search({UserNo, 1})->remainHpRatio = 60;
    Rules().CompleteBattle(Fail, 5, Answer());
    EXPECT_PRED_FORMAT2(testing::IsSubstring, R"("hpInfo":"1-1,2-0,0-0,-1-0,-1-0,-1-0")", m_server.LastBody());
    EXPECT_EQ(Rules().CalculateGamePlayLog().survive, 0);

    // Of the three entries only medal 1 can be found, hence one medal in the result. Its earlier
    // 60 percent is still on record next to the new value of 1.
    m_server.Reply(R"({"finishStage": 1, "hpInfo": "1-1,-1-0,99-5"})");
    EXPECT_EQ(Notes(), "Fail yes");
    EXPECT_EQ(Rules().resultInfo()->resultType, StageClearResultInfo::ResultType::TrainFail);
    EXPECT_EQ(Rules().resultInfo()->medalList.size(), 1u);
    EXPECT_EQ(Rules().resultInfo()->dicPrevInfo.at(1).oriRemainHp, 60);
}

TEST_F(RuleTest, AMedalWithoutAScratchKeepsItsHealthFromTrainToTrain) {
    Begin(BattleRuleType::Normal, TableEnum::StageType::Train);
    MBStateBase& status = StatusOf(DeckUnit(0, DeckStatus::Active));
    for (int percent = 1; percent <= 100; ++percent) {
        // 0.01f is not exactly a hundredth, so the product may fall just short of a whole percent;
        // cutting it off would cost the medal a point with each run.
        status.hp = status.maxHp * static_cast<float>(percent) * 0.01f; // as at the battle's beginning
        EXPECT_EQ(Rules().CalculateRemainHp().front(), engine::Format("1-{0}", percent));
    }
}

TEST_F(RuleTest, AReplayIsSeenFromTheViewersSideAndSendsNothing) {
    // The viewer is the defender here: the attacker won, so the Success handed to the rule turns
    // into Fail, and the points are the defender's -8.
    m_server.Deliver("NonSyncPVPGetReplayData", R"({"nsReplayData": {"winUserNo": 900000, "attackUserAddPoint": 12,
        "defenceUserAddPoint": -8, "attakUserDetail": {"userNo": 900000}, "attackUserInfo": {"userNo": 900000},
        "defenceUserInfo": {"userNo": 7}}})");
    Holder<ReplayControlTF>().doUpdate = true;
    Begin(BattleRuleType::PvPAsync);
    Rules().CompleteBattle(Success, 31, Answer());
    EXPECT_EQ(Notes(), "yes");
    EXPECT_TRUE(m_server.Posted().empty() && !Rules().completeBattle());
    EXPECT_EQ(Rules().resultType(), Fail);
    EXPECT_EQ(std::pair(Rules().pvpResultInfo()->myModifyPoint, Rules().pvpResultInfo()->clearTime), std::pair(-8, 31));
}

TEST_F(RuleTest, ContinuesAreSoldInTheirOrderUntilNoneIsLeft) {
    // The third column gives the order of the offers, which differs from that of the rows. The one
    // that comes last has a price of another kind and can't be bought.
    AddRows("Continue", "903,9,3,300,30001,1\n901,9,1,400,1,10\n902,9,2,400,1,20");
    Begin(BattleRuleType::Normal, TableEnum::StageType{9});
    const auto offer = [&](bool (MessageBox::*button)()) {
        Rules().ContinueBattle(Answer());
        WaitUntil([] { return static_cast<bool>(UI::Manager::GetPlaying<BuyPopup>()); });
        Pass(1.0);
        EXPECT_TRUE((UI::Manager::GetPlaying<BuyPopup>().Get()->*button)());
        Pass(1.0);
    };
    offer(&MessageBox::CloseByNegativeButton);
    EXPECT_EQ(Notes(), "no");
    // Three offers are left at first, as declining uses none up. Each purchase takes one away,
    // down to the last, which is answered "no" without a popup.
    for (const int left : {2, 1}) {
        offer(&MessageBox::CloseByPositiveButton);
        EXPECT_EQ(m_server.LastBody(), R"({"stageID":1010101,"gameKey":77})");
        m_server.Reply();
        EXPECT_EQ(Rules().GetRemainContinueCount(), left);
    }
    Rules().ContinueBattle(Answer());
    EXPECT_EQ(Notes(), "yes yes no") << "a price that is no wealth isn't offered";
    EXPECT_EQ(Rules().reviveStageCount(), 2);
}

TEST_F(RuleTest, ACasterWaitsForThoseThatDiedLast) {
    const Actor caster = Ally();
    const auto waits = [&](int deathOrder) {
        const Actor dead = Ally();
        dead->dieSort = deathOrder;
        const bool isTaken = Rules().AddReviveWaitDic(caster, dead, 2);
        // The same pair isn't taken a second time.
        EXPECT_FALSE(Rules().AddReviveWaitDic(caster, dead, 2));
        return isTaken;
    };
    // With the limit of 2 a dead unit is taken while fewer than two of those taken died as late or
    // later. So 4 gets in after 5 and 3, but 2 doesn't, nor does a second 4, which has 5 and the
    // first 4 against it.
    EXPECT_TRUE(waits(5) && waits(3) && waits(4));
    EXPECT_FALSE(waits(2) || waits(4));
    Steps();
    EXPECT_TRUE(waits(1)) << "the waits end with their frame";
}

TEST_F(RuleTest, TimeOnTheFieldAddsUpAndASecondRestCountsNothing) {
    const unique::id unit{UserNo, 1};
    const unique::id unseen{UserNo, 2};
    const auto at = [](int second) -> BattleRuleTF& { return Rules().battleTime = second, Rules(); };
    at(10).RecordActorEntryTime(unit);
    at(25).RecordActorRestTime(unit);
    at(30).RecordActorRestTime(unit);
    at(30).RecordActorRestTime(unseen);
    at(40).RecordActorEntryTime(unit);
    at(45).ChangeBattlePhase(2);
    at(60).CompleteBattle(Success, 1, Answer());
    // From 10 to 25 makes 15 and from 40 to the end at 60 makes 20, together 35; the second rest
    // at 30 adds nothing. The unit without a recorded entry counts from the battle's beginning.
    EXPECT_EQ(Rules().GetActorActiveTime(unit), 35);
    EXPECT_EQ(Rules().GetActorActiveTime(unseen), 30);
    EXPECT_EQ(std::pair(Rules().GetBattlePhaseTime(2), Rules().GetBattlePhaseTime(3)), std::pair(45, 0));
}

} // namespace
} // namespace game
