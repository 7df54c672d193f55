/*
 * Runs quest scripts through the quest trigger manager, from loading to removal, and checks what
 * they do to the stage, the server and the player's state. A test serves two trigger files, adds
 * their quests and raises events; the scripts leave words in a shared list of notes, which is
 * emptied when it is read. The manager works across frames, so tests step it with Update or wait
 * for loading before they look. The manager and the quest table are shared by the process, so the
 * fixture finalizes the manager after a test.
 */
#include "battle/stage/QZStage.h"
#include "camera/input/TouchReceiver.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Clock.h"
#include "engine/objects/Scenes.h"
#include "net/packets/ShopPackets.h"
#include "state/Holder.h"
#include "state/LobbyTF.h"
#include "state/inventory/DictionaryTF.h"
#include "state/inventory/QZMedal.h"
#include "state/quests/QuestTF.h"
#include "state/stages/StageTF.h"
#include "tables/rows/ItemRows.h"
#include "tables/rows/QuestRows.h"
#include "tests/state/HoldersFixture.h"
#include "tests/triggers/engine/Probes.h"
#include "tests/triggers/engine/TriggerContent.h"
#include "triggers/engine/quest/QZQuestTriggerManager.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/TriggerTouchReceiver.h"

namespace game {

namespace {

class QuestScripts : public HoldersFixture, public Probes {
protected:
    static constexpr std::int32_t First = 1501, Second = 1502;

    // The trigger names match the files that Write serves. Only First also gets a libraryTrigger,
    // since it is the quest that tests add as a replay.
    QuestScripts() {
        Row(First).triggerName = Row(First).libraryTrigger = "First";
        Row(Second).triggerName = "Second";
    }
    // The manager outlives the test, and scripts left loaded or waiting would otherwise hear the
    // events of the next one.
    ~QuestScripts() override { Manager().Finalization(); }

    static QZQuestTriggerManager& Manager() { return QZQuestTriggerManager::Instance(); }
    // Gives write access to the row in the shared table, so a change is seen by whatever looks the
    // quest up afterwards. The id must exist, because the result is dereferenced at once.
    static THQuestList& Row(std::int32_t questID) {
        return const_cast<THQuestList&>(*GTableMng::Instance().Key2Item<THQuestList>(questID));
    }
    static std::string When(const std::string& event, const std::string& actions) {
        return Trigger("<Event Type='" + event + "'/>" + actions);
    }
    static void Tell(std::int32_t eventID) { QZQuestTriggerManager::OnEvent(EventType::OnRecvEvent, {eventID}); }

    // Both files are served even when a text is empty, so a quest without triggers still loads.
    void Write(const std::string& first, const std::string& second = "") {
        ServeTriggerContent(m_folder.Path(), {{"First.xml", TriggerFileText(first, "Quest")},
                                              {"Second.xml", TriggerFileText(second, "Quest")}});
    }
    // Loads both scripts within the call, as the quests' own and not as replays. First is added
    // before Second, which the expected order of notes relies on.
    void Start(const std::string& first, const std::string& second = "") {
        Write(first, second);
        for (const std::int32_t quest : {First, Second})
            ASSERT_TRUE(Manager().AddQuestTrigger(&Row(quest), false));
    }
    // Starts the routine and steps frames until it has ended, so what it did can be checked on
    // return.
    void Await(engine::Routine routine) {
        const engine::RoutineHandle running = engine::AsyncStepExecutor::Start(std::move(routine));
        WaitUntil([&] { return !running.IsRunning(); });
    }
    // The source answers to any scene name with an empty scene, so no scene content is needed.
    // Loading takes frames, hence the wait for the name to become the active one.
    void Enter(const std::string& scene) {
        engine::Scenes::SetSource(
            [](const std::string&, bool) { return engine::Scenes::SceneContent{.found = true, .roots = {}}; });
        engine::Scenes::Load(scene);
        WaitUntil([&] { return engine::Scenes::Active().Name() == scene; });
    }
    static void NoteOutcome(bool isLoaded) { Note(isLoaded ? "loaded" : "failed"); }
};

TEST_F(QuestScripts, AScriptStartsWhenItIsLoadedAndAFailedLoadSaysSo) {
    Write(When("QuestOnStartQuest", Say("first")), When("QuestOnStartQuest", Say("second")));
    // An immediate load starts the script inside the call and leaves the callback uncalled: the
    // notes get "first" but no "loaded". The unknown id -7 fails inside the call too.
    Row(First).loadImmediate = 1;
    Row(1503).triggerName = "Missing";
    Manager().AddQuestTriggerAsync(First, NoteOutcome);
    Manager().AddQuestTriggerAsync(-7, NoteOutcome);
    EXPECT_EQ(Notes(), "first failed");

    // A load over frames reports its outcome before the script starts, which gives "loaded
    // second". Quest 1503 names a file that isn't served, so it adds "failed" and leaves no script
    // behind.
    for (const std::int32_t quest : {Second, 1503}) {
        Manager().AddQuestTriggerAsync(quest, NoteOutcome);
        WaitUntil([] { return Manager().isLoadingComplete(); });
    }
    EXPECT_EQ(Notes(), "loaded second failed");
    EXPECT_FALSE(Manager().GetQuestTrigger(1503));
}

TEST_F(QuestScripts, ThoseAskedForOnTheTitleWaitForASceneThatTheyBelongIn) {
    Write(When("QuestOnStartQuest", Say("first")) + When("QuestOnStartQuestWhenLogin", Say("login")),
          When("QuestOnStartQuest", Say("second")));
    // The mark lets Second start in the tutorial scene, while First has to wait for the lobby.
    Row(Second).moveToturialScene = 1;
    Enter("TitleScene");
    Manager().AddQuestTriggerAsync(First, NoteOutcome);
    Manager().AddQuestTriggerAsync(Second);
    // On the title the callback reports success at once, although the script has merely been set
    // aside: "first" is not noted yet.
    EXPECT_EQ(Notes(), "loaded");
    Await(Manager().LoadReserveTriggerAsync("TutorialScene"));
    EXPECT_EQ(Notes(), "second");
    Await(Manager().LoadReserveTriggerAsync("LobbyScene"));
    // The login event comes before the start event, although the file lists their triggers the
    // other way round.
    EXPECT_EQ(Notes(), "login first");
}

/// The server tells of the quests' progress while a scene loads, too.
TEST_F(QuestScripts, AScriptThatWaitsOrLoadsIsStartedOnce) {
    Write(When("QuestOnStartQuest", Say("first")), When("QuestOnStartQuest", Say("second")));
    const auto tellProgress = [] {
        for (const std::int32_t quest : {First, Second})
            Manager().AddQuestTriggerAsync(quest);
    };
    Enter("TitleScene");
    tellProgress();
    Enter("LobbyScene");
    const auto loading = engine::AsyncStepExecutor::Start(Manager().LoadReserveTriggerAsync("LobbyScene"));
    // The second report has to arrive in the middle of the load. If the load had already ended,
    // the test would miss the case it is about.
    ASSERT_TRUE(loading.IsRunning());
    tellProgress();
    WaitUntil([&] { return !loading.IsRunning() && Manager().isLoadingComplete(); });
    EXPECT_EQ(Notes(), "first second");
}

TEST_F(QuestScripts, TheNextPlayerGetsNeitherTheWaitingNorTheLoadingScriptsOfTheLast) {
    Write(When("QuestOnStartQuest", Say("first")));
    Manager().AddQuestTriggerAsync(First);
    // Finalization must meet a load that is still running; the later one meets a script that is
    // waiting for its scene.
    ASSERT_FALSE(Manager().isLoadingComplete());
    Manager().Finalization();
    Enter("TitleScene");
    Manager().AddQuestTriggerAsync(Second);
    Manager().Finalization();
    Await(Manager().LoadReserveTriggerAsync("LobbyScene"));
    WaitUntil([] { return Manager().isLoadingComplete(); });
    EXPECT_FALSE(Manager().ExistQuestTrigger());
}

TEST_F(QuestScripts, AScriptGoesOnceItsActionsHaveEndedAndAllHearOfItOnce) {
    // Asked for twice, the removal must still raise the finish event once, and must wait for the
    // Hold that follows in the same trigger.
    const std::string destroy = "<Action Type='QuestDestroyTrigger'/>";
    Start(On(1, destroy + destroy + Hold("busy", 3)) + When("QuestOnFinishQuest", Say("own")),
          When("QuestOnFinishQuest", Say("other")));
    EXPECT_FALSE(Manager().IsWorkingQuestTrigger(First));
    Tell(1);
    EXPECT_TRUE(Manager().IsWorkingQuestTrigger(First));
    // Five updates are more than the three polls need, so a second round of finish events would
    // show up in the notes.
    for (int frame = 0; frame < 5; ++frame)
        Manager().Update();
    EXPECT_EQ(Notes(), "busy busy busy own other");
    EXPECT_FALSE(Manager().GetQuestTrigger(First));
    EXPECT_TRUE(Manager().GetQuestTrigger(Second));
}

TEST_F(QuestScripts, AReplayAndAScriptThatAsksToStayGoOnlyWhenTheCallerInsists) {
    Write("", On(1, "<Action Type='QuestCompleteQuest' DontDestroyImmidiate='=True'/>" + Say("done")));
    Manager().AddQuestTrigger(&Row(First), true);
    Manager().AddQuestTrigger(&Row(Second), false);
    Tell(1);
    Manager().Update();
    // The request has gone out but "done" is held back: the action waits for the reply, and its
    // successor runs on the update after it.
    EXPECT_EQ(m_server.LastBody(), R"({"qID":1502})");
    EXPECT_EQ(Notes(), "");
    m_server.Reply();
    Manager().Update();
    EXPECT_EQ(Notes(), "done");

    // First is a replay and Second has asked to stay. With the mark heeded and replays spared,
    // both stay; ignoring the mark takes Second; taking replays then removes First.
    const auto remove = [](bool checksMark, bool takesReplays) {
        for (const std::int32_t quest : {First, Second})
            Manager().RemoveQuestTrigger(quest, checksMark, takesReplays);
        Manager().Update();
        return std::pair(!Manager().GetQuestTrigger(First), !Manager().GetQuestTrigger(Second));
    };
    EXPECT_EQ(remove(true, false), std::pair(false, false));
    EXPECT_EQ(remove(false, false), std::pair(false, true));
    EXPECT_EQ(remove(true, true), std::pair(true, true));
}

/// Each word of the server on a quest's progress begins its script anew.
TEST_F(QuestScripts, AQuestHasOneScriptAndNoneAfterItsReward) {
    Write(When("QuestOnStartQuest", Say("start")) + When("OnScreenTouch", Say("touched")) + On(1, Hold("busy", 2)));
    // Delivers the quest's count and state as the server would, waits for the script this brings,
    // and touches the screen. Doubled braces in the pattern stand for single ones. Reading the
    // notes also empties them.
    const auto touchAfter = [&](int count, int state) {
        m_server.Deliver("GetQuestList",
                         engine::Format(R"({{"quest": {{"qInfo": [{{"qID": {0}, "qcnt": {1}, "qst": {2}}}]}}}})", First,
                                        count, state));
        WaitUntil([] { return Manager().isLoadingComplete(); });
        QZQuestTriggerManager::OnEvent(EventType::OnScreenTouch);
        return Notes();
    };
    Row(First).goalComplete = 3;
    EXPECT_EQ(touchAfter(0, 0), "start touched");
    Tell(1);
    // "busy" comes from the old script, which had begun its Hold. "touched" appears once, so the
    // old script no longer hears events although it is still working.
    EXPECT_EQ(touchAfter(1, 0), "busy start touched");
    EXPECT_TRUE(Manager().IsWorkingQuestTrigger(First)) << "the quest is as far as before";
    // This update gives the old script its second and last poll, the "busy" in the next line.
    Manager().Update();
    EXPECT_EQ(touchAfter(3, 1), "busy start touched") << "what has begun goes on to its end";
    Manager().Update();
    // State 2 brings no new script and takes the current one away, once an update has run.
    touchAfter(3, 2);
    Manager().Update();
    EXPECT_FALSE(Manager().ExistQuestTrigger());
}

TEST_F(QuestScripts, AllFindTheirObjectsInANewStage) {
    const std::string echo = "<Action Type='Echo' Object='SystemValue.GameObject:Door'/>";
    // The scripts are loaded before there is a stage, so the object they name can't be found until
    // the reload.
    Start(On(1, echo), On(1, echo));
    const auto stage = engine::GameObject::Make("Stage");
    stage->AddComponent<QZStage>();
    engine::GameObject::Make("Door", stage);
    Manager().ReloadTriggers();
    Tell(1);
    const std::string notes = Notes();
    // The first and last places differ only if the name was noted at least twice, once by each
    // quest. With no match both are npos and the check fails.
    EXPECT_NE(notes.find("|Door|"), notes.rfind("|Door|")) << notes;
}

TEST_F(QuestScripts, AScriptThatIsRemovedWhileItWaitsOrLoadsDoesNotStart) {
    Write(When("QuestOnStartQuest", Say("first")), When("QuestOnStartQuest", Say("second")));
    Manager().AddQuestTriggerAsync(First);
    ASSERT_FALSE(Manager().isLoadingComplete());
    // Cancels a load that is under way; further down the same call cancels a script that is set
    // aside for its scene.
    Manager().RemoveQuestTrigger(First, true, false);
    WaitUntil([] { return Manager().isLoadingComplete(); });

    Enter("TitleScene");
    Manager().AddQuestTriggerAsync(First);
    Manager().AddQuestTriggerAsync(Second);
    Manager().RemoveQuestTrigger(First, true, false);
    Await(Manager().LoadReserveTriggerAsync("LobbyScene"));
    EXPECT_EQ(Notes(), "second");
}

TEST_F(QuestScripts, TheEndOfADiarysReplayLeavesTheQuestsOwnScript) {
    Write("");
    const auto own = Manager().AddQuestTrigger(&Row(First), false);
    // The first round has a replay to take, the second has none. In both the own script must
    // remain the same object, because a removal that takes replays doesn't fall back on it.
    for (const bool isReplayed : {true, false}) {
        if (isReplayed) Manager().AddQuestTrigger(&Row(First), true);
        Manager().RemoveQuestTrigger(First, true, true);
        Manager().Update();
        EXPECT_EQ(Manager().GetQuestTrigger(First), own);
    }
    Manager().RemoveQuestTrigger(First, true, false);
    Manager().Update();
    EXPECT_FALSE(Manager().ExistQuestTrigger());
}

/// A battle that is given up leaves its units in their groups, and medals come again with the same ids.
TEST_F(QuestScripts, ANewStageEmptiesTheirBooks) {
    Start("");
    // benched is created by neither stage and reaches group 5 through the tag event alone, so it
    // would betray a book that was carried over.
    const unique::id first(1, 1), second(1, 2), benched(1, 4);
    const auto beginStage = [&] {
        engine::GameObject::Make("Stage")->AddComponent<QZTriggerSystem>();
        TellStageAndQuests(EventType::OnUnitCreate, {5, std::vector{first, second}, true});
    };
    beginStage();
    TellStageAndQuests(EventType::OnPlayerTag, {first, benched, 5, true});
    beginStage();
    EXPECT_EQ(Manager().GetQuestTrigger(First)->GetUnitListByGroupID(5), (std::vector{first, second}));
}

TEST_F(QuestScripts, TheirClocksGoOnWhileTheGameStandsStill) {
    Start(Trigger("<Event Type='OnGameTime' Time='=1'/>" + Say("tick")));
    engine::Clock::SetTimeScale(0.0f);
    // Updates are driven from the frame loop, as the test is about time. Nine frames of 0.25
    // seconds make 2.25 seconds, enough for the one-second timer to fire twice despite a time
    // scale of 0.
    m_engine.Join(engine::FramePoint::FrameEnd, [] { Manager().Update(); });
    m_engine.RunFrames(9, 0.25);
    EXPECT_EQ(Notes(), "tick tick");
}

TEST_F(QuestScripts, EventsReachOneQuestOrAllOrTheStage) {
    const auto toQuest = [](int quest) {
        return engine::Format("<Action Type='QuestSendEventToQuest' QuestID='#{0}' EventID='#9'/>", quest);
    };
    Host(On(9, Say("stage")));
    // A negative id addresses all quests, and the sender hears its own broadcast after the other
    // one. Quest 77 has no script, and sending to it changes nothing.
    Start(On(1, toQuest(-5)) + On(2, toQuest(First)) + On(3, toQuest(Second) + toQuest(77)) +
              On(4, "<Action Type='QuestSendEventToStage' EventID='#9'/>") + On(9, Say("first")),
          On(9, Say("second")));
    for (const auto& [eventID, heard] : {std::pair(1, "second first"), {2, "first"}, {3, "second"}, {4, "stage"}}) {
        Tell(eventID);
        EXPECT_EQ(Notes(), heard);
    }

    const ExpectedErrors misplaced("another kind of trigger file");
    // A quest action in a stage file is reported as an error and passed over; the action after it
    // still runs.
    Host(On(1, "<Action Type='QuestDestroyTrigger'/>" + Say("on")));
    Send(1);
    EXPECT_EQ(Notes(), "on");
}

TEST_F(QuestScripts, ScriptsThatAnswerOneAnotherWithoutEndAreStoppedTogether) {
    // Both scripts answer event 1 by sending event 1 to all, so either would keep the other going
    // for ever.
    const std::string echo = On(1, "<Action Type='QuestSendEventToQuest' QuestID='#-1' EventID='#1'/>");
    Start(echo + On(2, Say("first")), echo + On(2, Say("second")));
    const ExpectedErrors endless("is raised without end");
    Manager().GetQuestTrigger(First)->OnEvent(EventType::OnRecvEvent, {1});
    Manager().Update();
    // The loop is broken without harm to the scripts: both still answer event 2, and a single
    // error covers the two of them.
    Tell(2);
    EXPECT_EQ(Notes(), "first second");
    EXPECT_EQ(endless.Count(), 1u);
}

TEST_F(QuestScripts, AllQuestsHaveBookedAUnitBeforeTheFirstHearsOfIt) {
    // First's trigger asks for the books of Second, which comes later in the order. An empty
    // result means that the event was handed out before all books were written.
    const auto askSecond = [](TriggerSystem&) {
        Note(Manager().GetQuestTrigger(Second)->GetUnitListByGroupID(5) ? "booked" : "late");
    };
    Start(Trigger("<Event Type='OnUnitCreate' GroupID='#5'/>" + Call(askSecond)));
    QZQuestTriggerManager::OnEvent(EventType::OnUnitCreate, {5, std::vector{unique::id(1, 1)}, true});
    EXPECT_EQ(Notes(), "booked");
}

TEST_F(QuestScripts, AClickOnAMarkedButtonReachesTheStageAndThenTheQuests) {
    const std::string touch = "<Event Type='OnTouchObject' ChildName='=Bell'/>";
    // Stage and quest listen for the same child name, so one click has to reach both, the stage
    // first.
    Host(Trigger(touch + Say("stage")));
    Start(Trigger(touch + Say("quest")));
    const engine::Ref<engine::GameObject> bell = engine::GameObject::Make("Bell");
    const engine::Ref<engine::Button> button = bell->AddComponent<engine::Button>();
    bell->AddComponent<TriggerTouchReceiver>();
    button->Clicked().Call();
    EXPECT_EQ(Notes(), "stage quest");
}

TEST_F(QuestScripts, AReplayedStoryBorrowsTheCurrentStageAndGivesItBack) {
    // The story's stage differs from the current one set in the next line, so both the borrowing
    // and the return can be seen. The return comes with the update that removes the script.
    Row(First).libraryStage = 1010201;
    Holder<StageTF>().SetStageID(1020101);
    Write(On(1, "<Action Type='QuestLoadDiaryStageByQuest'/>") + On(2, "<Action Type='QuestRemoveDiaryQuest'/>"));
    Manager().AddQuestTrigger(&Row(First), true);
    Tell(1);
    EXPECT_EQ(Holder<StageTF>().StageID(), 1010201);
    Tell(2);
    Manager().Update();
    EXPECT_EQ(Holder<StageTF>().StageID(), 1020101);
    EXPECT_FALSE(Manager().ExistQuestTrigger());
}

TEST_F(QuestScripts, TheyChooseTheNextBattleAndChapter) {
    // This quest's own battle comes from the stage field, unlike a replay, which takes
    // libraryStage.
    Row(First).stage = 1010201;
    Start(On(1, "<Action Type='QuestLoadStageByQuest'/><Action Type='SetChapterID' Value='#3'/>") +
          On(2, "<Action Type='QuestLoadStageByTableID' StageListTableID='#1020101'/>"));
    Tell(1);
    EXPECT_EQ(Holder<StageTF>().StageID(), 1010201);
    EXPECT_EQ(Holder<StageTF>().ChapterID(), 3);
    Tell(2);
    EXPECT_EQ(Holder<StageTF>().StageID(), 1020101);
}

TEST_F(QuestScripts, AnotherQuestIsSkippedAndARefusalEndsTheWaitToo) {
    Start(On(1, "<Action Type='QuestCompleteQuestByQuestID' QuestID='#1503' IsSkipTutorial='=True'/>" + Say("done")));
    Tell(1);
    Manager().Update();
    EXPECT_EQ(m_server.LastBody(), R"({"qID":1503})");
    // The quest counts as skipped as soon as the request is out; the reply below is a refusal and
    // still lets the script go on.
    EXPECT_TRUE(Holder<QuestTF>().IsSkipQuests({1503}));
    EXPECT_EQ(Notes(), "");
    m_server.Reply(R"({"err": 1})");
    Manager().Update();
    EXPECT_EQ(Notes(), "done");
}

TEST_F(QuestScripts, APretendedDrawShowsTheStageAMedalThatThePlayerMayOwn) {
    const ExpectedErrors withoutItsView("GachaDirectingUI");
    const TriggerSystem& stage = Host("");
    Start(On(1, "<Action Type='QuestStartPseudoGacha' GachaType='=1' CharListTableID1='$drawn=0'/>"));
    const auto quest = Manager().GetQuestTrigger(First);
    // The player owns the medal 1001 and not 1002. The script reads the id from its variable, so
    // one script covers both draws.
    for (const auto& [drawn, isOwned] : {std::pair(1001, true), {1002, false}}) {
        Variable("drawn", *quest).Write(drawn);
        Tell(1);
        // The comma runs an update before each look at the script; without it the waiting action
        // wouldn't get on.
        WaitUntil([&] { return Manager().Update(), !quest->hasProcessingAction(); });
        const auto* purchase = stage.onEventArgs[0].Find<BuyGoodsResponse>();
        ASSERT_TRUE(purchase && purchase->medals.size() == 1);
        EXPECT_EQ(purchase->medals[0]->fennikID, drawn);
        // A medal that the player owns comes with its number, another one with 0.
        EXPECT_EQ(purchase->medals[0]->medalNo != 0, isOwned);
    }
}

TEST_F(QuestScripts, TouchesStayBlockedUntilTheNewMedalHasBeenShown) {
    // Mind the sense of Block: '=False' turns the touch receivers off and '=True' turns them on
    // again.
    Start(On(1, "<Action Type='QuestBlockTouch' Block='=False'/><Action Type='QuestCheckNewMedalAlarm'/>"
                "<Action Type='QuestBlockTouch' Block='=True'/>"));
    Tell(1);
    Manager().Update();
    EXPECT_TRUE(TouchReceiver::disableAllReceiver);
    // Stands for the closing of the alarm, which is what the middle action waits for.
    Holder<DictionaryTF>().NewMedalAlarmClose = true;
    Manager().Update();
    EXPECT_FALSE(TouchReceiver::disableAllReceiver);
}

TEST_F(QuestScripts, ALobbyDeckIsChangedWholeOrNotAtAll) {
    const auto deck = [](int last) {
        return engine::Format("<Action Type='QuestChangeLobbyDeck' Unit1ID='#1001' Unit2ID='#1001' Unit3ID='#1001'"
                              " Unit4ID='#1001' Unit5ID='#1001' Unit6ID='#{0}'/>",
                              last) +
               Say("done");
    };
    // The first deck ends in medal 1002, which the player lacks: the action ends at once and not
    // even the five valid places are filled. The second is valid, so it sends its command and
    // waits.
    Start(On(1, deck(1002)) + On(2, deck(1001)));
    Tell(1);
    EXPECT_EQ(Notes(), "done");
    EXPECT_FALSE(Holder<LobbyTF>().GetDeckMedal(0));
    Tell(2);
    EXPECT_EQ(Notes(), "");
    EXPECT_EQ(std::ranges::count(m_server.Commands(), "ChangeLobbyDeck"), 1);
    EXPECT_TRUE(Holder<LobbyTF>().GetDeckMedal(5));
}

TEST_F(QuestScripts, EachFeedingOfAMedalWaitsForItsOwnReply) {
    // A stack of more than 5 keeps the three items in one entry, so the request can be recognized
    // by "31-2": entry 31, two pieces.
    const THItemList* food =
        GTableMng::Instance().FindItem<THItemList>([](const THItemList& item) { return item.stackQty > 5; });
    m_server.Deliver("AcquireMailItem",
                     engine::Format(R"({{"items": [{{"isn": 31, "itemID": {0}, "qty": 3}}]}})", food->key));
    const auto feed = [&](int count) {
        return engine::Format("<Action Type='QuestMedalLevelUp' MedalID='=1001' ItemID='={0}' ItemCount='={1}'/>",
                              food->key, count) +
               Say("done");
    };
    // Three items are in stock. Feeding 4 is too many and ends at once; feeding 2 sends a request.
    Start(On(1, feed(4)) + On(2, feed(2)));
    m_server.Posted().clear();
    Tell(1);
    EXPECT_EQ(Notes(), "done");
    // The second run shows that the reply to the first doesn't count for it: it sends and waits
    // anew.
    for (int run = 0; run < 2; ++run) {
        Tell(2);
        Manager().Update();
        EXPECT_EQ(Notes(), "");
        EXPECT_NE(m_server.LastBody().find("\"31-2\""), std::string::npos) << m_server.LastBody();
        m_server.Reply();
        Manager().Update();
        EXPECT_EQ(Notes(), "done");
    }
}

} // namespace

} // namespace game
