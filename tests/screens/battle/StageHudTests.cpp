/*
 * Checks the parts of the battle's display that belong to the stage and not to one unit: the pause
 * menu, phases, clock, quests and the versus screen. Most tests open a view, change the rule, the
 * timer or a quest behind it, and let frames pass before they read what it shows. The pause tests
 * share one source of truth, the root time scale of the stage's timer, which the menu holds at 0
 * and gives back when it goes.
 */
#include "battle/flow/GameTimerTF.h"
#include "battle/pvp/AsyncPvPTF.h"
#include "engine/canvas/CanvasGroup.h"
#include "records/server/PvpRecords.h"
#include "screens/battle/cards/CardHUD.h"
#include "screens/battle/stage/BattleMenu.h"
#include "screens/battle/stage/PvPBattleIntroUI.h"
#include "screens/battle/stage/StageQuestHUD.h"
#include "screens/battle/stage/StageStatus.h"
#include "state/Holder.h"
#include "state/quests/QuestTF.h"
#include "tests/screens/battle/HudFixture.h"

namespace game {

namespace {

using engine::Ref;

class StageHudTest : public HudFixture {
protected:
    // 0 is a stage that stands still, 1 its usual speed.
    static float StageSpeed() { return Holder<GameTimerTF>().GetRootTimeScale(TimerType::Stage); }
};

TEST_F(StageHudTest, ThePauseStopsTheClockExceptInALiveMatch) {
    Open<BattleUI>();
    const Ref<BattleMenuHUD> button = Open<BattleMenuHUD>();
    // Half speed shows that Resume gives back the speed from before the pause and does not simply
    // set 1.
    Holder<GameTimerTF>().ChangeRootTimeScale(TimerType::Stage, 0.5f, 0.0f);
    Play("wait 0.5s\n touch Pause\n wait for BattlePauseUI");
    EXPECT_EQ(StageSpeed(), 0.0f);
    Play("touch Resume\n wait gone BattlePauseUI");
    EXPECT_EQ(StageSpeed(), 0.5f);
    EXPECT_FALSE(BattlePauseUI::enableBattlePause);

    // From here on the rule is a live match: the menu still opens, but the speed of 0.5 must stay
    // untouched.
    Rules().InitBattleRule(BattleRuleType::PvP, 1);
    Play("back\n wait for BattlePauseUI\n wait 0.5s");
    EXPECT_EQ(StageSpeed(), 0.5f);
    Play("back\n wait gone BattlePauseUI");

    button->Close(); // the battle is over
    // The closed button is still active while it fades, and Back must open no menu even then.
    EXPECT_TRUE(button->Owner().IsActive()) << "it fades";
    Play("back\n wait 0.5s\n expect no BattlePauseUI");
}

TEST_F(StageHudTest, APauseThatBeginsOrEndsBehindTheMenuHoldsOnceItIsClosed) {
    Open<BattleUI>();
    Open<BattleMenuHUD>();
    // With 1 the stage stands still before the menu opens and is set going behind it; with 0 it is
    // the other way round. The stage stays at 0 under the open menu, and Resume applies the value
    // set last.
    for (const float behind : {1.0f, 0.0f}) {
        Holder<GameTimerTF>().ChangeRootTimeScale(TimerType::Stage, 1.0f - behind, 0.0f);
        Play("wait 0.5s\n touch Pause\n wait for BattlePauseUI");
        Holder<GameTimerTF>().ChangeRootTimeScale(TimerType::Stage, behind, 0.0f);
        EXPECT_EQ(StageSpeed(), 0.0f);
        Play("touch Resume\n wait gone BattlePauseUI");
        EXPECT_EQ(StageSpeed(), behind);
    }
}

TEST_F(StageHudTest, APauseEndsWithItsMenuAlsoWhenThatIsDestroyed) {
    const Ref<BattlePauseUI> menu = Open<BattlePauseUI>();
    EXPECT_EQ(StageSpeed(), 0.0f);
    // The menu is destroyed here without Resume or Close, so the speed has to be given back by its
    // destruction.
    UI::Manager::modal()->ClearViewStack(); // as on the way to another scene
    Steps();
    EXPECT_FALSE(menu);
    EXPECT_EQ(StageSpeed(), 1.0f);
}

TEST_F(StageHudTest, PhaseAndTimeAreDrawnFromTheirSources) {
    Rules().InitBattleRule(BattleRuleType::Normal, 3);
    const Ref<StagePhaseHUD> counter = Open<StagePhaseHUD>();
    Steps();
    Rules().ChangeBattlePhase(2);
    const Ref<PhaseAlarmUI> banner = Open<PhaseAlarmUI>();
    Steps();
    // The counter was open before the phase changed and the banner was opened after it; both must
    // show phase 2.
    EXPECT_EQ(SpriteOf(*counter, "Current") + SpriteOf(*counter, "Last"), "Dealt2Dealt3");
    EXPECT_EQ(SpriteOf(*banner, "Current"), "Dealt2");
    Rules().InitBattleRule(BattleRuleType::Normal, 12); // more than there are sprites for
    Set(*banner, "phaseCount", 7);
    EXPECT_EQ(SpriteOf(*banner, "Current") + SpriteOf(*banner, "Last"), "Dealt1Dealt3");
    Steps(90);
    // The banner closes by itself within these 90 steps.
    EXPECT_FALSE(banner);

    const Ref<BattleTimeHUD> clock = Open<BattleTimeHUD>();
    // 125 seconds are 2 * 60 + 5.
    Set(*clock, "remainTime", 125);
    EXPECT_EQ(TextOf(*clock, "Time"), "2:05");
}

TEST_F(StageHudTest, AQuestThatIsDoneIsAnnouncedOnceTheListIsClosed) {
    // The row has to be in the table before the reply below names quest 1901.
    AddRows("QuestList", "1901,1,0,0,0,1,CHAR_LUMIPIP,1010101,0,1,1010101,0,1,20,1,,,,QUEST_1501_DESC,,,0,0,"
                         ",,,,0,,0,0,0,0,3,1010101,0,0,");
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 1901}]}})");
    const Ref<StageQuestHUD> hud = Open<StageQuestHUD>();
    const auto rows = Part(*hud, "List").GetComponentsInChildren<StageQuestHUDMainListItem>();
    ASSERT_EQ(rows.size(), 1U);
    // The banner is shown and hidden by its alpha, so this reads the alpha afresh at each call.
    const auto bannerAlpha = [&] { return Part(*hud, "Completed").GetComponent<engine::CanvasGroup>()->Alpha(); };

    Play("touch Toggle");
    // The progress is raised on the client alone; no reply of the server reports it.
    rows[0]->Quest()->currentInClient = rows[0]->Quest()->goalComplete();
    Steps(30);
    // The long text is cut with dots, but the count after it has to stay readable.
    EXPECT_TRUE(TextOf(*rows[0], "Text").ends_with("... (1/1)")) << TextOf(*rows[0], "Text");
    EXPECT_TRUE(Part(*rows[0], "Check").IsActive());
    EXPECT_EQ(bannerAlpha(), 0.0f);

    // Closing the list releases the banner that was held back while it was open.
    Play("touch Toggle\n wait 1s");
    EXPECT_EQ(bannerAlpha(), 1.0f);
    Steps(120);
    EXPECT_EQ(bannerAlpha(), 0.0f);
}

TEST_F(StageHudTest, WithoutQuestsThereIsNoButtonToThem) {
    const Ref<StageQuestHUD> hud = Open<StageQuestHUD>();
    EXPECT_FALSE(Part(*hud, "Toggle").IsActive());
}

TEST_F(StageHudTest, TheVersusScreenShowsTheMedalsThatTheClientKnows) {
    Rules().InitBattleRule(BattleRuleType::PvPAsync, 1);
    AsyncPvPTF& match = Holder<AsyncPvPTF>();
    match.localUserInfo = std::make_shared<PVPUserInfo>();
    match.localUserInfo->userNo = UserNo;
    match.localUserInfo->nick = Base64String::FromText("Robin");
    match.localDetail = std::make_shared<PVPTargetUserDetail>();
    // The client has no medal 99. Its place M1 stays without a creature, and medal 2 keeps M2
    // instead of moving up.
    for (const std::int64_t medalNo : {99, 2, 1, 1, 1, 1, 1}) {
        match.localDetail->medals.push_back(std::make_shared<PVPTargetUserDetail::Medal>());
        match.localDetail->medals.back()->medalNo = medalNo;
    }
    const Ref<PvPBattleIntroUI> intro = Open<PvPBattleIntroUI>();
    Steps(30);
    EXPECT_EQ(TextOf(*intro, "Own/Name"), "Robin");
    EXPECT_FALSE(Part(*intro, "Own/Deck/M1").FindByName("Creature")->IsActive());
    EXPECT_EQ(Part(*intro, "Own/Deck/M2").FindByName("Creature")->GetComponent<engine::Image>()->GetSprite()->Name(),
              "Tideling");
    Steps(150);
    // The screen closes by itself, without any input.
    EXPECT_FALSE(intro);
}

} // namespace

} // namespace game
