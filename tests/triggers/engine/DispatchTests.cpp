/*
 * Checks in which order trigger scripts hear events, ask conditions and run actions. A test
 * usually builds a script as text from the probe helpers, raises events with Send or OnEvent, and
 * compares the words that the probes noted. Notes returns what was noted since it was last read,
 * so an expectation covers just the steps since the one before. Scripts under Host advance with
 * the engine's frames, while the tests drive a system from Loaded themselves.
 */
#include "net/http/SessionManager.h"
#include "net/tcp/PacketHelper.h"
#include "records/UniqueId.h"
#include "tests/net/CannedServer.h"
#include "tests/triggers/engine/Probes.h"

namespace game {

namespace {

class Dispatch : public ClientFixture, public Probes {};

struct ClockedSystem : TriggerSystem {
    float timer() const override { return now; }
    float now = 0.0f;
};

TEST_F(Dispatch, EachTriggerRunsItsFirstActionsBeforeTheNextIsAskedAndRaisedEventsWaitTheirTurn) {
    Host(On(1, Ask("a?", "#True") + Raise(2) + Raise(3) + Say("a")) + On(1, Ask("b?", "#True") + Say("b")) +
         On(2, Raise(4) + Say("two")) + On(3, Say("three")) + On(4, Say("four")));
    // Event 1 raises 2 and 3, yet both wait until the second trigger has heard 1 too. Event 2 then
    // raises 4, which queues behind 3.
    Send(1);
    EXPECT_EQ(Notes(), "a? a b? b two three four");
}

TEST_F(Dispatch, AWaitingActionIsPolledEachFrameAndWheneverAnotherTriggerStarts) {
    Host(On(1, Say("begin") + Hold("wait", 4) + Say("end")) + On(2, Say("other")));
    // The hold needs four polls. The first send makes one, the second finds the trigger running
    // and does nothing. Event 2 makes another before its own trigger speaks, and the frames make
    // the last two.
    Send(1);
    Send(1);
    EXPECT_EQ(Notes(), "begin wait");
    Send(2);
    EXPECT_EQ(Notes(), "wait other");
    m_engine->RunFrames(3);
    EXPECT_EQ(Notes(), "wait wait end");
    Send(1);
    EXPECT_EQ(Notes(), "begin wait");
}

TEST_F(Dispatch, ATriggerThatDoesNotRepeatWaitsForItsConditionsThenFinishesForAllItsEvents) {
    Host(Once(Hear(1) + "<Event Type='OnGameStart'/>" + Ask("open?", "$open=False") + Hold("run", 1)) +
         "<Trigger Repeat='True' Enable='false'>" + Hear(1) + Say("disabled") + "</Trigger>");
    Send(1);
    Variable("open").Write(true);
    Send(1);
    Send(1);
    QZTriggerSystem::OnEvent(EventType::OnGameStart);
    EXPECT_EQ(Notes(), "open? open? run finish");
}

TEST_F(Dispatch, ConditionsAreAskedByGroupsAndOnlyAsFarAsTheyDecide) {
    // All conditions of a group must hold, and one such group is enough. In the second case a2 is
    // asked before b1, since group A is settled first; B then passes, so c1 isn't asked.
    // Conditions without a group go first.
    const std::pair<std::string, std::string> cases[] = {
        {Ask("a", "#False") + Ask("b", "#True"), "a"},
        {Ask("a1", "#True", "A") + Ask("b1", "#True", "B") + Ask("a2", "#False", "A") + Ask("c1", "#True", "C"),
         "a1 a2 b1 passed"},
        {Ask("a", "#False", "A") + Ask("none", "#False"), "none a"},
    };
    for (const auto& [conditions, expected] : cases) {
        Host(Trigger(Hear(2) + Hear(1) + Hear(1) + conditions + Say("passed")));
        Send(1);
        EXPECT_EQ(Notes(), expected);
    }
}

TEST_F(Dispatch, AnActionCanKeepAnEventFromTheLaterTriggers) {
    Host(Once(Hear(1) + Say("first") + "<Action Type='StopAllOtherEvent'/>") + Once(Hear(1) + Say("second")));
    Send(1);
    EXPECT_EQ(Notes(), "first");
    Send(1);
    EXPECT_EQ(Notes(), "second");
}

TEST_F(Dispatch, APauseHoldsTheUpdateButNotTheEvents) {
    const auto system = Loaded<ClockedSystem>(On(1, Hold("wait", 3)));
    system->pauseProcess = true;
    // The event makes the first poll despite the pause. After the release, 5.0 makes the second,
    // 5.9 only moves elapsedGameTime and 6.0 makes the third.
    system->OnEvent(EventType::OnRecvEvent, {1});
    system->now = 5.0f;
    EXPECT_FALSE(system->Update());
    EXPECT_EQ(Notes(), "wait");

    system->pauseProcess = false;
    EXPECT_TRUE(system->Update());
    system->now = 5.9f;
    EXPECT_FALSE(system->Update());
    EXPECT_EQ(system->elapsedGameTime, 5.9f);
    system->now = 6.0f;
    EXPECT_TRUE(system->Update());
    EXPECT_EQ(Notes(), "wait wait");
}

TEST_F(Dispatch, ARunningTimerReportsEachWholeSecondDownToZero) {
    Host("<CustomValue Name='clock' Type='UserValue.Timer' Default='3,False'/>" +
         Trigger("<Event Type='OnCustomTimerUpdate' Timer='$clock'/>" +
                 Call([](TriggerSystem&) { Note(std::to_string(Variable("clock").Int())); })));
    m_engine->RunFrames(8, 0.25);
    Variable("clock").Write(7);
    EXPECT_EQ(Variable("clock").Int(), 3);
    Variable("clock").doUpdate = true;
    // Five seconds pass here: 2, 1 and 0 are reported, but neither the start at 3 nor anything in
    // the two seconds after zero.
    m_engine->RunFrames(20, 0.25);
    EXPECT_EQ(Notes(), "2 1 0");
}

TEST_F(Dispatch, TheBooksOfAGroupAreKeptBeforeAScriptHearsAndAtOnceEvenInsideAnAction) {
    const unique::id first(1, 1), second(1, 2), third(1, 3);
    const auto noteBooks = [&](TriggerSystem& system) {
        // A unit id in slot 0 reads as 0 when asked for as an integer, so only event 1 enters here
        // and the nested event can't raise itself again.
        if (system.GetArgument<std::int32_t>(0) == 1) {
            system.OnEvent(EventType::OnUnitDead, {second, 5, true});
            EXPECT_EQ(system.GetArgument<std::int32_t>(0), 1);
        }
        Note(std::to_string(system.GetUnitListByGroupID(5)->size()));
    };
    TriggerSystem& stage = Host(Trigger(Hear(1) + "<Event Type='OnUnitDead' GroupID='#5'/>" + Call(noteBooks)));
    // Three units join, a death ending in false leaves 3, one ending in true leaves 2. Event 1
    // removes the second unit in mid-action, which at once notes 1, and the nested event notes 1
    // again afterwards.
    QZTriggerSystem::OnEvent(EventType::OnUnitCreate, {5, std::vector{first, second, third}, true});
    QZTriggerSystem::OnEvent(EventType::OnUnitDead, {first, 5, false});
    QZTriggerSystem::OnEvent(EventType::OnUnitDead, {first, 5, true});
    Send(1);
    EXPECT_EQ(Notes(), "3 2 1 1");

    QZTriggerSystem::OnEvent(EventType::OnUnitDead, {third, 5, true});
    EXPECT_EQ(stage.GetUnitListByGroupID(5), std::vector<unique::id>());
    EXPECT_EQ(stage.GetUnitListByGroupID(5, TriggerSystem::SearchHistory::Yes), (std::vector{first, second, third}));
    EXPECT_FALSE(stage.GetUnitListByGroupID(6, TriggerSystem::SearchHistory::Yes));
}

TEST_F(Dispatch, AFailingComponentNamesItsPlaceAndHoldsNothingUp) {
    Host(On(1, "<Condition Type='Ask' Text='=asked'/>" + Say("never")) + "<Trigger Repeat='True' Name='Second'>" +
         Hear(1) + "<Action Type='SendEvent' EventID='#1.5'/>" + Say("on") + "</Trigger>");
    const ExpectedErrors missing("the parameter Answer has no value");
    const ExpectedErrors mistyped("Test, trigger 1 \"Second\", action SendEvent");
    // A condition that fails with an error counts as not met; a failing action is passed over and
    // the next one runs.
    Send(1);
    Send(1);
    EXPECT_EQ(Notes(), "asked on asked on");
}

TEST_F(Dispatch, ATriggerThatFiresItselfWithoutEndIsStoppedAndTheScriptLivesOn) {
    Host("<Trigger Repeat='True' Name='Loop'>" + Hear(1) + Raise(1) + Raise(1) + "</Trigger>" + On(2, Say("alive")));
    const ExpectedErrors endless("\"Loop\": OnRecvEvent is raised without end");
    // Each run takes one event from the queue and adds two, so it would never empty.
    Send(1);
    Send(2);
    RunFrame();
    EXPECT_EQ(Notes(), "alive");
    EXPECT_EQ(endless.Count(), 1u);
}

TEST_F(Dispatch, AnActionMayFreeAndDropItsOwnSystem) {
    std::shared_ptr<TriggerSystem> owner;
    // The exchange empties owner first, so the test's last reference is the temporary, which dies
    // at the end of this statement while the action is still running.
    const auto drop = [&](TriggerSystem&) { std::exchange(owner, nullptr)->Free(); };
    owner = Loaded<TriggerSystem>(Once(Hear(1) + Raise(1) + Call(drop) + "<Action Type='Cached'/>" + Hold("never", 1)) +
                                  On(1, Say("never")));
    const std::weak_ptr<TriggerSystem> watched = owner;
    owner->OnEvent(EventType::OnRecvEvent, {1});
    EXPECT_EQ(Notes(), "destroy");
    EXPECT_TRUE(watched.expired());
}

TEST_F(Dispatch, ASecondLoadLeavesNothingOfTheFirstRunning) {
    Host(On(1, Hold("old", 9)));
    Send(1);
    EXPECT_EQ(Host(On(1, Say("new"))).listTriggers.front()->id, 0);
    RunFrame();
    Send(1);
    EXPECT_EQ(Notes(), "old new");
}

TEST_F(Dispatch, OverTheRelayATriggerRunsWhenItsNumberComesBack) {
    const CannedServer server;
    TriggerSystem& stage = Host(On(9, Say("other")) + Once(Hear(1) + Ask("asked", "#True") + Say("ran")));
    stage.SetSyncRelay(true);
    Send(1);
    Send(1);
    EXPECT_EQ(Notes(), "asked");
    SessionManager::Instance().Update(); // the listener hears from then on
    // The numbers -1 and 1000 match no trigger and are ignored; 1 is the second trigger's
    // position, and it runs without asking its condition anew.
    for (const std::int32_t id : {-1, 1000, 1}) {
        std::string bytes;
        PacketConverter::ConvertToBytes(id, bytes);
        SessionManager::Instance().RecursiveRecvPacket("OnTriggerEvent", bytes);
    }
    EXPECT_EQ(Notes(), "ran");
    stage.SetSyncRelay(false);
}

TEST_F(Dispatch, AHostThatGoesTellsItsOwnScriptAndLeavesItsSuccessorInPlace) {
    const auto makeHost = [](const std::string& name) {
        const auto host = engine::GameObject::Make(name)->AddComponent<QZTriggerSystem>();
        host->Load(TriggerFile(Trigger("<Event Type='OnDestroyTrigger'/>" + Hear(1) + Say(name))));
        return host;
    };
    const auto older = makeHost("older");
    const auto newer = makeHost("newer");
    // The newer host receives the events by now, so removing the older runs that one's script and
    // must not unregister the newer.
    engine::DestroyNow(older);
    Send(1);
    engine::DestroyNow(newer);
    Send(1);
    EXPECT_EQ(Notes(), "older newer newer");
}

TEST_F(Dispatch, EnabledTriggersAreCachedInOrderOrSideBySide) {
    const auto cached = [](const std::string& text, int frames) {
        return engine::Format("<Action Type='Cached' Text='={0}' Frames='={1}'/>", text, frames);
    };
    const auto system =
        Loaded<TriggerSystem>(Once(cached("slow", 3) + cached("quick", 0)) + Once(cached("middle", 1)) +
                              "<Trigger Repeat='False' Enable='False'>" + cached("off", 0) + "</Trigger>");
    system->CachingTrigger();
    EXPECT_EQ(Notes(), "slow quick middle");
    system->Clone<TriggerSystem>()->CachingTrigger();
    EXPECT_EQ(Notes(), "");

    // Side by side, the actions end by length, after 0, 1 and 3 frames, so slow is still busy
    // after two.
    const engine::RoutineHandle caching = engine::AsyncStepExecutor::Start(system->CachingTriggerAsync());
    m_engine->RunFrames(2);
    EXPECT_TRUE(caching.IsRunning());
    m_engine->RunFrames(4);
    EXPECT_FALSE(caching.IsRunning());
    EXPECT_EQ(Notes(), "quick middle slow");
}

TEST_F(Dispatch, AnArgumentIsReadOnlyAsItsOwnType) {
    enum class Mood : std::int32_t { Calm, Angry };
    const auto host = engine::GameObject::Make("Host")->AddComponent<QZTriggerSystem>();
    // Reading doesn't convert: 7 gives no true, and Angry, though numbered 1, reads as 0 for an
    // integer. A wrong type or a slot outside 0 to 3 yields an empty value.
    const TriggerArguments arguments{7, Mood::Angry, "Gate", host};
    EXPECT_EQ(arguments.Count(), 4);
    EXPECT_EQ(arguments.Get<std::int32_t>(0), 7);
    EXPECT_FALSE(arguments.Get<bool>(0));
    EXPECT_EQ(arguments.Get<Mood>(1), Mood::Angry);
    EXPECT_EQ(arguments.Get<std::string>(2), "Gate");
    EXPECT_TRUE(arguments.Get<engine::Ref<ComponentEx>>(3) == host);
    EXPECT_FALSE(arguments.Get<engine::Ref<engine::GameObject>>(3));
    for (const int slot : {-1, 1, 4, 5})
        EXPECT_EQ(arguments.Get<std::int32_t>(slot), 0) << slot;
}

} // namespace

} // namespace game
