// The components that conduct a battle, and those that deal with the player's progress, the server and the platform.
#include "battle/pvp/AsyncPvPTF.h"
#include "core/CustomEventManager.h"
#include "core/config/Config.h"
#include "core/config/MainFrameSettings.h"
#include "core/prefs/UserPlayerPrefs.h"
#include "engine/objects/Clock.h"
#include "screens/battle/stage/BattleMenu.h"
#include "screens/title/PatchInWebToonUI.h"
#include "sdk/core/Session.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/quests/QuestTF.h"
#include "tests/battle/BattleFixture.h"
#include "tests/triggers/components/ComponentCases.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/tutorial/TutorialManager.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/parts/popups/BuyPopup.h"

namespace game {

namespace {

// Each Start, Do or Expect case loads a new stage script in place of the last one, while the
// battle, the deck and the holders keep their state. A bare Send(1) therefore runs the most
// recently started actions again.
class GameComponents : public BattleFixture, public ComponentCases {
protected:
    using Commands = std::vector<std::string>;

    // A popup can be playing before it is shown, so both are awaited before a test presses its
    // buttons. The first half of the condition also guards the second against a missing popup.
    BuyPopup& Offer() {
        WaitUntil([] { return UI::Manager::GetPlaying<BuyPopup>() && UI::Manager::GetPlaying<BuyPopup>()->IsShown(); });
        return *UI::Manager::GetPlaying<BuyPopup>();
    }
};

TEST_F(GameComponents, AScriptConductsItsBattle) {
    // The actions run in the order written, so the copy into "phase" comes after the phase was set
    // to 2. The "$phase=0" form gives the variable its starting value, which makes the copied 2
    // visible.
    Start({"InitBattleRule RuleType='=2' Value='#3'", "ModifyBattlePhase Value='#2'", "SetBattleTime Time='#95'",
           "CopyCurrentBattlePhaseToCustomValueInteger CustomValue='$phase=0'", "SetBattleEnd isComplete='=True'",
           "SetActorLimitVelocity Velocity='=50.0' Resistance='=50.0'", "PauseGame Pause='=True'"},
          Noting("OnChangeBattlePhase", "phase"));
    EXPECT_EQ(Notes(), "phase");
    EXPECT_EQ(Variable("phase").Int(), 2);
    EXPECT_EQ(std::tuple(Rules().ruleType(), Rules().maxPhase(), Rules().battleTime, Rules().battleEndInTrigger),
              std::tuple(BattleRuleType::Defence, 3, 95, true));
    EXPECT_EQ(Holder<GameTimerTF>().GetRootTimeScale(TimerType::Stage), 1.0f) << "there is no battle scene to pause";

    Do("ModifyGameSpeed Speed='#0.25' Time='#1.0'");
    Steps(2);
    EXPECT_EQ(engine::Clock::TimeScale(), 0.25f);
    // With the two frames above this makes 37, about 1.2 seconds at 30 a second. Counted in slowed
    // time that would be just 0.3 seconds, so the Time of 1.0 must run in unslowed time.
    Steps(35);
    EXPECT_EQ(engine::Clock::TimeScale(), 1.0f);

    // The phase is still 2 although each case loads another script, because it is kept by the
    // battle rules.
    Expect({
        {"CheckBattlePhase Phase='#2' Operator='?Equal'", true},
        {"CheckBattlePause Doing='=True'", false},
        {"CheckReplay RightReplay='=False'", true},
        {"CheckLocalPlayerTeam Team='#0' Operator='?GreatThan'", true},
        {"CheckContinueCount Count='=2' Operator='?Equal'", true},
    });
    // The question whether the battle is paused is answered by the presence of this view.
    CreateUIView<BattlePauseUI>();
    Expect({{"CheckBattlePause Doing='=True'", true}});
}

TEST_F(GameComponents, TheDecksGaugesAreSet) {
    const Actor benched = DeckUnit(0, DeckStatus::Bench);
    Do("RefreshHpByBenchDeck Hp='=30' SkillCoolTime='=100'");
    EXPECT_NEAR(StatusOf(benched).hp / StatusOf(benched).maxHp, 0.3f, 0.01f);
    Do("OnOffTag OnOff='=False'");
    EXPECT_FALSE(Deck().enableTag);

    // An amount above 100 fills the gauge and no more, and a full gauge counts as 3.
    Do("RefreshTagCooltime Team='=0' Value='#150'");
    EXPECT_EQ(Deck().GetTagGaugeValue(), 3);
    Do("RefreshTagCooltime Team='=0' Value='#40'");
    Do("ModifyTagCooltimeSpeed Team='=0' Value='#50'");
    // A negative speed must leave the earlier 50 in force.
    Do("ModifyTagCooltimeSpeed Team='=0' Value='#-1'");
    EXPECT_NEAR(Deck().tagCooltime().ratio(), 0.4f, 0.001f);
    // At half speed the gauge takes twice as long to fill, and the ratio is kept. So 0.4 of a
    // doubled length is 0.8 of the normal one. Had -1 restored the normal speed, this would be
    // 0.4.
    EXPECT_NEAR(Deck().tagCooltime().value(), 0.8f * Deck().maxTagCooltime(), 0.01f);

    const BattleDeckTF& opponent = Holder<AsyncPvPTF>();
    Do("RefreshTagCooltime Team='=1' Value='#70'");
    // Team 1 has a gauge to set only in an asynchronous match, so under the present rule the
    // action passes without effect.
    EXPECT_NE(opponent.GetTagGaugeValue(), 2);
    Rules().InitBattleRule(BattleRuleType::PvPAsync, 1);
    // Runs the same action again under the new rule. Now 70 of 100 counts as 2, since 0.7 of 3 is
    // 2.1.
    Send(1);
    EXPECT_EQ(opponent.GetTagGaugeValue(), 2);
}

TEST_F(GameComponents, TheEndOfABattleWaitsForTheServer) {
    EXPECT_FALSE(Start({"CompleteBattle CompleteType='=1' ClearTime='#95'"}));
    // Frames alone must not finish the action. It holds until the server has replied.
    Steps(3);
    EXPECT_FALSE(IsDone());
    EXPECT_EQ(m_server.Commands(), Commands{"FinishStage"});
    EXPECT_EQ(Rules().requestClearTime(), 95);
    m_server.Reply();
    Steps();
    EXPECT_TRUE(IsDone());

    // The battle is already reported, so a second run ends at once and sends no further request.
    // Commands() hands over what was sent since the last reading, which is why the list is empty.
    Send(1);
    EXPECT_TRUE(IsDone());
    EXPECT_EQ(m_server.Commands(), Commands{});
    Do("OpenAndWaitNewMedalAlarm");
}

TEST_F(GameComponents, AContinueBranchesOnThePlayersAnswer) {
    // The action switches off this view's pausing on loss of focus while the offer is open, so the
    // view has to exist first.
    const engine::Ref<BattleMenuHUD> menu = CreateUIView<BattleMenuHUD>();
    menu->Open(Tween::No);
    Start({"ContinueBattle EventID1='#11' EventID2='#12'"},
          Noting("OnRecvEvent EventID='#11'", "on") + Noting("OnRecvEvent EventID='#12'", "over"));
    EXPECT_TRUE(menu->disablePauseUIWhenApplicationFocus);
    Offer().CloseByPositiveButton();
    // Accepting the offer first sends a request. The event for going on comes after the reply, not
    // with the press of the button.
    WaitUntil([&] { return !m_server.Posted().empty(); });
    m_server.Reply();
    Steps();
    EXPECT_EQ(Notes(), "on");
    EXPECT_FALSE(menu->disablePauseUIWhenApplicationFocus);

    Pass(1.0);
    Send(1);
    // A refusal needs no server: the popup closes and event 12 is sent.
    Offer().CloseByNegativeButton();
    WaitUntil(IsDone);
    EXPECT_EQ(Notes(), "over");

    Pass(1.0);
    Send(1);
    // A popup that vanishes without an answer counts as a refusal, so the script ends instead of
    // waiting forever.
    engine::DestroyNow(&Offer().Owner()); // as by a change of scene: nobody answers any more
    WaitUntil(IsDone);
    EXPECT_EQ(Notes(), "over");
}

TEST_F(GameComponents, ConditionsAskHowFarThePlayerIs) {
    // Quest 1502 is listed as completed, so it counts as cleared. Quest 1501 comes without "qst"
    // and is found in state 0.
    m_server.Deliver("GetQuestList",
                     R"({"quest": {"comIDs": [1502], "qInfo": [{"qID": 1501}, {"qID": 2501, "qst": 2}]}})");
    UserPlayerPrefs::SetList(TutorialManager::SEEN_TUTORIAL_PREFS_KEY, std::vector<std::int32_t>{99, 1601});
    Expect({
        {"CheckCurrentStageID StageID='#1010101' Operator='?Equal'", true},
        {"CheckCurrentStageType StageType='=1' Value='=True'", true},
        {"CheckCurrentStageType StageType='=4' Value='=True'", false},
        {"CheckWorldType WorldType='=1' Value='=True'", true},
        {"CheckWorldType WorldType='=3' Value='=True'", false},
        {"CheckWantedDungeon Value='#0' Operator='?Equal'", true},
        {"CheckExistQuestDialog When='=1'", true},
        {"CheckExistQuestDialog When='=8'", false},
        {"CheckEnterFriendLobby", false},
        {"QuestExistLobbyUnit Exist='=True'", false},
        {"CheckClearQuestID QuestID='#1502' Cleared='=True'", true},
        {"CheckClearQuestID QuestID='#1501' Cleared='=True'", false},
        {"CheckQuestState QuestID='#1501' QuestState='=0' Value='=True'", true},
        {"CheckQuestState QuestID='#1501' QuestState='=2' Value='=True'", false},
        {"QuestCheckMainQuestState IsPlaying='=True'", true},
        {"QuestCheckQuestState QuestType='=1' IsPlaying='=True' isExist='=True'", true},
        {"QuestCheckQuestState QuestType='=1' IsPlaying='=False' isExist='=True'", false},
        {"CheckPopupTutorial TutorialScene='=16' Value='=True'", true},
        {"CheckPopupTutorial TutorialScene='=1' Value='=True'", false},
    });
    // Puts a unit into the deck, which turns the answer about the lobby unit from the earlier no
    // to yes.
    Holder<LobbyTF>().SetDeck(4, {UserNo, 1});
    Expect({{"QuestExistLobbyUnit Exist='=True'", true}});

    // With CompleteType 4 the collected items are thrown away and the main quest gains nothing.
    // The list is thus empty when CompleteType 0 follows, and the 1 that quest 1501 gains does not
    // come from this item.
    Rules().questItems.Add(Capling);
    Do("CheckClearStageQuests CompleteType='=4'");
    EXPECT_EQ(Rules().questItems.Count(), 0);
    EXPECT_EQ(Holder<QuestTF>().GetPlayingMainQuest()->currentInClient, 0);
    Do("CheckClearStageQuests CompleteType='=0'");
    EXPECT_EQ(Holder<QuestTF>().GetQuestDataList({1501}).at(0)->currentInClient, 1);
}

TEST_F(GameComponents, ATutorialPlaysOnceOneOfItsTriggersHasRun) {
    // The row and the script it names are put in place before the server's list gives the player
    // quest 6901.
    AddRows("QuestList", "6901,6,0,0,0,1,CHAR_LUMIPIP,0,0,1,1010101,0,1,0,1,,,,QUEST_1501,QUEST_1501_DESC,,0,0,"
                         "Trigger/Lesson,,,,0,,0,0,1,0,3,0,0,0,");
    // Both triggers react to event 9. The second notes "alone" if no tutorial is playing as seen
    // from the lesson itself.
    Serve({{"Trigger/Lesson.xml", TriggerFileText(Noting("OnRecvEvent EventID='#9'", "heard") +
                                                  On(9, "<Condition Type='CheckTutorialPlaying' Value='=False'/>"
                                                        "<Action Type='Note' Text='=alone'/>"))}});
    m_server.Deliver("GetQuestList", R"({"quest": {"qInfo": [{"qID": 6901}]}})");
    // Having the quest is not enough. Its tutorial counts as playing once one of its triggers has
    // run, which the loop below brings about.
    Expect({{"CheckQuestPlaying QuestType='=6' Value='=True'", false}});

    // Number 6901 reaches that quest, and -1 reaches it without naming it. By the last round the
    // lesson is already playing, yet it still notes "alone", so a tutorial does not count itself.
    for (const auto& [quest, heard] :
         {std::pair("-2", ""), {"1501", ""}, {"6901", "heard alone"}, {"-1", "heard alone"}}) {
        Do("SendEventToQuest EventID='#9' QuestID='#" + std::string(quest) + "'");
        EXPECT_EQ(Notes(), heard) << quest;
    }
    // Quest 6901 is the only one playing, so leaving it out turns the answer to no. Include
    // reverses that choice. Several ids are joined by "-", and a piece that is no number, like the
    // "x", does no harm.
    Expect({
        {"CheckQuestPlaying QuestType='=6' Value='=True'", true},
        {"CheckQuestPlayingExceptOne QuestType='=6' QuestID='#6901' Value='=True'", false},
        {"CheckQuestPlayingExceptOne QuestType='=6' QuestID='#6901' Include='=True' Value='=True'", true},
        {"CheckTutorialPlaying ExceptedQuestIDs='#x-1501' Value='=True'", true},
        {"CheckTutorialPlaying ExceptedQuestIDs='#1501-6901' Value='=True'", false},
    });
}

TEST_F(GameComponents, CellsOfTablesAreCopied) {
    GTableMng::Instance().LoadAndAddTable(
        {.path = "Table/StageList", .name = "stagelist", .inverseSearchField = "area", .isBuiltIn = true});
    const std::string ability = " TableName='#SkillAbility' Key='#2021'";
    const std::string setting = " TableName='#GameConfig' Key='#NICKNAME_MAX' FieldName='#valueInt'";
    // The variable starts at 1, so a written value can be told from an untouched one. A missing
    // field writes 0 when read by integer key, but the stage list action leaves the 1.0 alone. The
    // same cell gives 150 as an integer and 1.5 as a float, a hundredth of it.
    const std::pair<std::string, TriggerValue> cases[] = {
        {"SetTableValueByIntegerKeyToCustomValueInteger Value='$v=1' FieldName='#Param1'" + ability, 150},
        {"SetTableValueByIntegerKeyToCustomValueInteger Value='$v=1' FieldName='#nothing'" + ability, 0},
        {"SetTableValueByIntegerKeyToCustomValueFloat Value='$v=1.0' FieldName='#Param1'" + ability, 1.5f},
        {"SetTableValueByStringKeyToCustomValueInteger Value='$v=1'" + setting, 12},
        {"SetTableValueByStringKeyToCustomValueFloat Value='$v=1.0'" + setting, 12.0f},
        {"SetStageListTableValueToCustomValueInteger Value='$v=1' FieldName='#time'", 180},
        {"SetStageListTableValueToCustomValueFloat Value='$v=1.0' FieldName='#nothing'", 1.0f},
    };
    for (const auto& [action, value] : cases) {
        Do(action);
        EXPECT_EQ(Variable("v").value(), value) << action;
    }
    // The time field holds the integer 180, so copying it into a float is reported as an error.
    // The guard must be in place before the action runs.
    const ExpectedErrors expected("another type");
    Do("SetStageListTableValueToCustomValueFloat Value='$v=1.0' FieldName='#time'");
}

TEST_F(GameComponents, OnlyRequestsAreSentByName) {
    const std::string banners = "RequestPacketAndWait Request='=GetEventBannerRequest' Wait='=True'";
    EXPECT_FALSE(Start({banners}));
    EXPECT_EQ(m_server.Commands(), Commands{"GetEventBanner"});
    m_server.Reply();
    Steps();
    EXPECT_TRUE(IsDone());

    // The request was answered above, so repeating it ends at once and sends nothing.
    Do(banners);
    Do("RequestRefreshTime");
    // An unknown name is passed over quietly, while the name of a class that is no request is
    // reported. Neither may hold up the script.
    Do("RequestPacketAndWait Request='=NoSuchRequest' Wait='=True'");
    {
        const ExpectedErrors expected("is no request");
        Do("RequestPacketAndWait Request='=QZActor' Wait='=True'");
    }
    EXPECT_EQ(m_server.Commands(), Commands{});
    // Forcibly sends the request again although it was answered before. Without Wait the action
    // ends in its first poll, with no reply given.
    Do("RequestPacketAndWait Request='=GetEventBannerRequest' Forcibly='=True'");
    EXPECT_EQ(m_server.Commands(), Commands{"GetEventBanner"});
}

TEST_F(GameComponents, PopupsThatHaveNothingToShowLetTheScriptGoOn) {
    Start({"OpenEventBanner MoveOutOfLobby='$left=True'"});
    m_server.Reply();
    WaitUntil(IsDone);
    // The variable starts as True and the action sets it to False, as no banner led the player out
    // of the lobby.
    EXPECT_FALSE(Variable("left").Bool());

    for (const char* action :
         {"OpenQuestDialog When='=1'", "OpenQuestDialogByGroupID GroupID='=1'",
          "OpenAndWaitChannelConnectionRewardPopup Term='=7.0'", "MoveToScene", "MoveToSceneWithLastViewData"})
        Do(action);
}

TEST_F(GameComponents, ThePlatformsViewsHoldTheScriptTheFirstTime) {
    // The platform's views are shown only with this setting and a session. Without them, the
    // reward popup action in the test above ended at once.
    Config::Instance().buildConfig()->SetUseZanthorS(true);
    ZanthorS::Session::CreateSession();
    for (const char* action :
         {"ShowIntroNoticeView", "ShowPromotionView", "OpenAndWaitChannelConnectionRewardPopup Term='=7.0'"}) {
        EXPECT_FALSE(Start({action}));
        // Waiting until the sheet is gone keeps the next round from touching the old one. The
        // action is then repeated and must not hold the script again.
        Play("touch Sheet/Close\nwait gone Sheet");
        WaitUntil(IsDone);
        Do(action);
    }
    EXPECT_FALSE(Start({"ShowReviewView"}));
    Play("touch Sheet/Later");
    WaitUntil(IsDone);
}

TEST_F(GameComponents, TheClientsEventsAreDispatched) {
    // The bus tells the triggers only of events that somebody else listens to.
    const engine::Ref<BuyPopup> listener = CreateUIView<BuyPopup>();
    CustomEventManager::Instance()->AddListener(*listener);
    Start({"DispatchCustomEvent CustomEventType='=1'"}, Noting("OnCustomEvent CustomEventType='=1'", "goods"));
    EXPECT_EQ(Notes(), "goods");
}

TEST_F(GameComponents, ThePatchViewHoldsTheScriptWhileBundlesAreMissing) {
    EXPECT_FALSE(Start({"CheckAssetBundleState"}));
    Steps(10);
    EXPECT_FALSE(IsDone());
    // Ten frames of polling must have opened a single view, not one for each poll.
    ASSERT_EQ(UI::Manager::GetAllPlaying(PatchInWebToonUI::Class()).size(), 1u);
    UI::Manager::GetPlaying<PatchInWebToonUI>()->Close(Tween::No);
    WaitUntil(IsDone);
}

TEST_F(GameComponents, ALinkThatIsANumberChoosesTheNextBattle) {
    // Element closes just the end of the text it is given. This text therefore closes the action
    // itself and starts a CustomValue tag, which Element then closes. The link names that
    // variable, and its text 1010102 is read as the number of the stage.
    Do("MoveToScene SceneName='=BattleScene' DeepLink='CustomValue:next'/><CustomValue Name='next' "
       "Type='UserValue.String' Default='1010102'");
    EXPECT_EQ(Holder<StageTF>().StageID(), 1010102);
}

} // namespace

} // namespace game
