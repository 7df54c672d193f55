// The components that need no battle and no view.
#include "battle/flow/BattleTypes.h"
#include "battle/pvp/RelayControlTF.h"
#include "core/CustomEvent.h"
#include "core/prefs/UserPlayerPrefs.h"

#include "engine/input/Input.h"
#include "engine/input/InputScript.h"
#include "engine/objects/Clock.h"
#include "tables/TableEnum.h"
#include "tests/triggers/components/ComponentCases.h"
#include "triggers/engine/quest/QZQuestTriggerSystem.h"
#include "triggers/engine/stage/TriggerAuthoring.h"

namespace game {

namespace {

using TableEnum::AbilityID;
using TableEnum::BuffType;
using TableEnum::SkillType;

// Runs scripts without a battle. The tests of quest time use m_quest, whose clock moves when
// MoveClock is called, so their results do not hang on the length of a frame; the others use the
// stage script of the shared cases.
class ScriptComponents : public ClientFixture, public ComponentCases {
protected:
    /// A quest's script, whose clock the test moves; it stands at 1.
    void LoadTimed(const std::string& body) {
        m_quest = Loaded<QZQuestTriggerSystem>(body);
        MoveClock(1.0f);
    }
    /// Two updates, since a poll sees the clock of the update before.
    void MoveClock(float seconds) {
        // The time is added once, before both updates, so a call counts for exactly the seconds
        // given. With 0 it polls the script twice without any time passing.
        m_quest->questTime += seconds;
        m_quest->Update();
        m_quest->Update();
    }
    void StartTimed(const std::string& action) {
        // The action hangs on event 1 and not on the start of the script, so a test can run it
        // again by raising the event once more.
        LoadTimed(On(1, Element("Action", action)));
        m_quest->OnEvent(EventType::OnRecvEvent, {1});
    }
    bool IsWaiting() const { return m_quest->hasProcessingAction(); }

    // Empty until LoadTimed or StartTimed has run; MoveClock and IsWaiting use it without a check.
    std::shared_ptr<QZQuestTriggerSystem> m_quest;
};

TEST_F(ScriptComponents, EventsMatchByTheirArguments) {
    constexpr auto Kill = TableEnum::goalCompleteType::COUNT_KILL;
    const unique::id unit{1, 1};
    const auto door = engine::GameObject::Make("Door");
    const auto wall = engine::GameObject::Make("Wall");
    const std::string skill = " GroupID='#3' SkillType='=1' Index='#2'";
    // Each entry departs from the matching arguments in one place: the group, the skill type, the
    // index, and last a plain 1 where the enum value Active is needed.
    const std::vector<TriggerArguments> otherSkills = {
        {4, SkillType::Active, 2}, {3, SkillType::Tag, 2}, {3, SkillType::Active, 0}, {3, 1, 2}};

    // Each row holds the listener, arguments it must hear and, where given, arguments it must
    // ignore. Types count as well as values: 7.0 does not match 7, nor a plain 2 a scene type.
    // Quest progress is compared as a whole percentage, rounded down and held at 100, so 9 of 4
    // matches 100, while a goal of 0 matches nothing here. For a dead or revived unit the group is
    // the second argument, so a lone 3 is ignored.
    ExpectMatches({
        {"OnRecvEvent EventID='#7'", {7}, {{8}, {7.0f}, {}}},
        {"OnUnitCreate GroupID='#3'", {3}, {{4}}},
        {"OnUnitDead GroupID='#3'", {unit, 3}, {{unit, 4}, {3}}},
        {"OnUnitRevive GroupID='#3'", {unit, 3}, {{unit, 4}, {3}}},
        {"OnHitUnit GroupID='#-100'", {-100}, {{3}}},
        {"OnTransActor GroupID='#3'", {3}, {{4}}},
        {"OnDragTargetChange CheckType='=False' GroupID='#3'", {false, 3}, {{true, 3}, {false, 4}}},
        {"OnUseSkillByGroupID" + skill, {3, SkillType::Active, 2}, otherSkills},
        {"OnFinishSkillByGroupID" + skill, {3, SkillType::Active, 2}, otherSkills},
        {"QuestOnChargeSkillCooltime" + skill, {3, SkillType::Active, 2}, otherSkills},
        {"OnAddAbility GroupID='#0' AbilityType='=0'", {0, AbilityID::None}, {{}, {0, AbilityID::Attack_Up}, {1}}},
        {"OnAddAbilityByBuffType GroupID='#3' BuffType='=2'", {3, BuffType::Debuff}, {{3, BuffType::Buff}, {3, 2}}},
        {"OnCompleteBattle CompleteType='=4'", {BattleResultType::Giveup}, {{BattleResultType::Fail}}},
        {"OnDisconnectRelayServer SessionState='=7'", {RelayControlTF::SessionState::Doing}, {{7}}},
        {"OnTouchObject ChildName='=Door'", {door}, {{wall}, {}}},
        {"OnCustomEvent CustomEventType='=3'", {CustomEvent::Type::RefreshShop}, {{CustomEvent::Type::BuyGoods}}},
        // 53 of 100 is just below 53 % in 32 bits.
        {"OnUpdateQuest GoalCompleteType='=2' Value='#52' Operator='?Equal'",
         {Kill, 53, 100},
         {{Kill, 54, 100}, {Kill, 0, 0}, {TableEnum::goalCompleteType::COUNT_CLEAR, 53, 100}}},
        {"OnUpdateQuest GoalCompleteType='=2' Value='#100' Operator='?Equal'", {Kill, 9, 4}},
        {"QuestOnStartScene SceneType='=2'", {QZQuestTriggerSystem::SceneType::Battle}, {{2}}},
        {"QuestOnChargeTagCooltime GaugeValue='#3'", {3}, {{2}}},
        {"QuestOnModifyAddMyDeck SlotIndex='#3'", {3}, {{2}}},
        {"QuestOnModifyRemoveMyDeck SlotIndex='#3'", {3}, {{2}}},
        {"QuestOnModifySwapMyDeck Slot1Index='#1' Slot2Index='#3'", {3, 1}, {{1, 1}, {3, 2}}},
    });
    // These listeners take no attributes and must match an event raised without arguments.
    for (const char* plain : {"OnGameStart", "OnPauseGiveup", "OnDebugSkip", "OnCompleteLoadScene", "OnScreenTouch",
                              "OnScreenTouchAll", "OnRefreshAsyncMatchList", "OnCompleteDisposeLobbyDeckUnitAsyncAll",
                              "OnReadyARSession", "OnPlayARSession", "OnPauseARSession", "OnInterruptARSession",
                              "OnInterruptEndARSession", "OnRetryARRecognize", "QuestOnBeginTag", "QuestOnCancelTag",
                              "QuestOnInvalidForceTagArea", "QuestDebugAddQuest", "QuestReceivedChapterList"})
        ExpectMatches({{plain, {}}});

    // All three must stay silent: a death reported for group -1 is not heard even by a listener
    // that names -1, the click is not heard by a stage script, and the deco event needs the lobby.
    Script(Noting("OnUnitDead GroupID='#-1'", "benched") + Noting("QuestOnClickMoveDirect", "moved") +
           Noting("OnLobbyDecoSelectType decoType='=0'", "outside the lobby"));
    QZTriggerSystem::OnEvent(EventType::OnUnitDead, {unit, -1});
    QZTriggerSystem::OnEvent(EventType::QuestOnClickMoveDirect, {0});
    QZTriggerSystem::OnEvent(EventType::OnLobbyDecoSelectType);
    EXPECT_EQ(Notes(), "");

    // A quest's script hears the click only for its own quest. With questID 5 the event for 6 is
    // ignored and the one for 5 is noted, so the note appears once.
    LoadTimed(Noting("QuestOnClickMoveDirect", "moved"));
    m_quest->questID = 5;
    m_quest->OnEvent(EventType::QuestOnClickMoveDirect, {6});
    m_quest->OnEvent(EventType::QuestOnClickMoveDirect, {5});
    EXPECT_EQ(Notes(), "moved");
}

TEST_F(ScriptComponents, PeriodicEventsCountFromTheirLastMatch) {
    // The clock stands at 1 after loading. Period 3 matches at 3 and 6, and period 2 matches at 2
    // and 4 until it is changed.
    LoadTimed(Noting("OnGameTime Time='=3'", "three") + Noting("OnGameTimeByCustomValue Time='$period=2'", "own"));
    std::string heard;
    for (int second = 2; second <= 7; ++second) {
        // The last match was at 4, so with a period of 3 the next one falls at 7. Counting in
        // multiples of the new period would give 6 instead.
        if (second == 5) Variable("period", *m_quest).Write(3);
        MoveClock(1.0f);
        // Notes hands over what was noted since the last call, so each second gets its own entry
        // and a silent one leaves just a comma.
        heard += Notes() + ",";
    }
    EXPECT_EQ(heard, "own,three,own,,three,own,");
}

TEST_F(ScriptComponents, TheBuiltInEventsKeepTheGroups) {
    const unique::id first{1, 1}, second{1, 2}, third{1, 3};
    using Ids = std::vector<unique::id>;
    QZStageTriggerSystem& script = Script("");
    // Calling value() takes for granted that group 5 is known; the last check of the test, on
    // group 6, looks at the optional itself.
    const auto members = [&] { return script.GetUnitListByGroupID(5, TriggerSystem::SearchHistory::Yes).value(); };

    script.OnEvent(EventType::OnUnitCreate, {5, Ids{first, second}, true});
    // The unit that tags in takes the place of the one it relieves, so third stands at the front
    // and second keeps its position.
    script.OnEvent(EventType::OnPlayerTag, {first, third, 5, true});
    EXPECT_EQ(members(), (Ids{third, second}));

    script.OnEvent(EventType::OnUnitDead, {second, 5, true});
    EXPECT_EQ(members(), Ids{third});
    // With nobody left alive the search falls back on the history and gives both dead units in the
    // order they died. Once third is revived, the living are listed again and second drops out.
    script.OnEvent(EventType::OnUnitDead, {third, 5, true});
    EXPECT_EQ(members(), (Ids{second, third}));
    script.OnEvent(EventType::OnUnitRevive, {third, 5, true});
    EXPECT_EQ(members(), Ids{third});

    // Group 6 never had a unit created in it, and neither a death nor a revival may bring the
    // group into being.
    script.OnEvent(EventType::OnUnitDead, {first, 6, true});
    script.OnEvent(EventType::OnUnitRevive, {first, 6, true});
    EXPECT_FALSE(script.GetUnitListByGroupID(6, TriggerSystem::SearchHistory::Yes));
}

TEST_F(ScriptComponents, AnAreaIsReleasedOnceMoreThanItWasAskedFor) {
    QZStageTriggerSystem& script =
        Script("<EventArea Name='Gate' Type='Sphere' Position='0,0,0' Direction='0,0,1' Size='1'/>");
    const TriggerSystemVariable gate("EventArea", "Gate");
    // The first half guards against two null results passing as equal. A variable of the EventArea
    // type and the bare name must lead to the same area, while a String variable with that text
    // finds none.
    EXPECT_TRUE(script.GetEventArea(gate) && script.GetEventArea(gate) == script.GetEventArea("Gate"));
    EXPECT_FALSE(script.GetEventArea(TriggerUserVariable("String", "Gate")));
    script.RegisterOnEventByEventArea("Gate", 3);
    // Nowhere is not declared, so no area is kept for it, yet group 4 is still counted, as the
    // last check shows.
    script.RegisterOnEventByEventArea("Nowhere", 4);
    EXPECT_EQ(script.dicKeepEventArea.size(), 1u);
    // One registration takes two releases: after the first the entry is still there, and the
    // second removes it.
    script.UnregisterOnEventByEventArea("Gate", 3);
    EXPECT_EQ(script.dicKeepEventArea.size(), 1u);
    script.UnregisterOnEventByEventArea("Gate", 3);
    EXPECT_TRUE(script.dicKeepEventArea.empty());
    EXPECT_EQ(script.dicInOutTriggerUnitGroupID, (std::map<std::int32_t, std::int32_t>{{4, 1}}));
}

TEST_F(ScriptComponents, ConditionsCompareValues) {
    // The preferences are loaded for a user before the actions below write to them.
    UserPlayerPrefs::Load("tester");
    Do("SavePlayerPrefsValueBool Name='=Seen' Value='=True'");
    Do("SavePlayerPrefsValueInteger Name='=Count' Value='=2'");
    Do("SavePlayerPrefsValueString Name='=Word' Value='=moss'");
    EXPECT_EQ(UserPlayerPrefs::GetString("Word"), "moss");

    // Ratios of 0 and 100 are used because their outcome does not depend on chance. Count was
    // saved as the number 2 and must still compare as greater than True. New was never saved: with
    // a Default it takes that value, and without one it does not equal True.
    Expect({
        {"OperatorCustomValueInteger Value1='#2' Value2='#3' Operator='?LessThan'", true},
        {"OperatorCustomValueInteger Value1='#3' Value2='#2' Operator='?LessThan'", false},
        {"OperatorCustomValueFloat Value1='#2.5' Value2='#2.25' Operator='?GreatThan'", true},
        {"OperatorCustomValueBool Value1='#False' Value2='#True' Operator='?LessThan'", true},
        {"OperatorCustomValueString Value1='#moss' Value2='#moss' Operator='?NotEqual'", false},
        {"CheckRandomByHundred Ratio='#0'", false},
        {"CheckRandomByHundred Ratio='#100'", true},
        {"CheckPlayerPrefs Name='=Seen' Value='=True' Operator='?Equal'", true},
        {"CheckPlayerPrefs Name='=Count' Value='=True' Operator='?GreatThan' Default='=True'", true},
        {"CheckPlayerPrefs Name='=New' Value='=True' Operator='?Equal' Default='=True'", true},
        {"CheckPlayerPrefs Name='=New' Value='=True' Operator='?Equal'", false},
        {"CheckDebugStartBattleScene Value='=False'", true},
        {"QuestCheckCurrentScene SceneType='=0' Operator='?LessThan'", true},
    });

    // A table's missing cell leaves a variable without any text.
    Script(On(1, "<Condition Type='OperatorCustomValueString' Value1='$cell=moss' Value2='#fern' Operator='?LessThan'/>"
                 "<Action Type='Note' Text='=holds'/>"));
    // The empty value is written after loading, so it replaces the declared moss. As moss sorts
    // after fern, the condition would fail with the old text; the note proves that a missing text
    // compares as less.
    Variable("cell").Write({});
    Send(1);
    EXPECT_EQ(Notes(), "holds");
}

TEST_F(ScriptComponents, ActionsCompute) {
    // Integer results wrap at 32 bits: 2147483647 plus 1 gives this lowest value, and 65536 times
    // 65537, which is 2^32 + 65536, leaves 65536. Dividing the lowest value by -1 gives it back
    // unchanged.
    constexpr std::int32_t Lowest = std::numeric_limits<std::int32_t>::min();
    // Operators 0 to 4 set, add, subtract, multiply and divide, and 9 changes nothing. Integer
    // division drops the fraction, so 7 by -2 gives -3, and division by 0 gives 0, while a float
    // gives infinity. In a clamp with the bounds reversed the minimum is tested first: 5 is below
    // 10 and becomes 10, but 12 passes that test and is then cut to 0.
    const std::pair<std::string, TriggerValue> cases[] = {
        {"ModifyCustomValueInteger Value='$v=7' ModifyValue='#2' Operator='=0'", 2},
        {"ModifyCustomValueInteger Value='$v=2147483647' ModifyValue='#1' Operator='=1'", Lowest},
        {"ModifyCustomValueInteger Value='$v=7' ModifyValue='#2' Operator='=2'", 5},
        {"ModifyCustomValueInteger Value='$v=65536' ModifyValue='#65537' Operator='=3'", 65536},
        {"ModifyCustomValueInteger Value='$v=7' ModifyValue='#-2' Operator='=4'", -3},
        {"ModifyCustomValueInteger Value='$v=7' ModifyValue='#0' Operator='=4'", 0},
        {"ModifyCustomValueInteger Value='$v=-2147483648' ModifyValue='#-1' Operator='=4'", Lowest},
        {"ModifyCustomValueInteger Value='$v=7' Operator='=9'", 7},
        {"ModifyCustomValueFloat Value='$v=1.5' ModifyValue='#0.5' Operator='=3'", 0.75f},
        {"ModifyCustomValueFloat Value='$v=1.5' ModifyValue='#0.0' Operator='=4'", INFINITY},
        {"ModifyCustomValueBool Value='$v=False' ModifyValue='#True'", true},
        {"ToggleCustomValueBool Value='$v=True'", false},
        {"ClampCustomValueInteger Value='$v=5' MinValue='#10' MaxValue='#0'", 10},
        {"ClampCustomValueInteger Value='$v=12' MinValue='#10' MaxValue='#0'", 0},
        {"ClampCustomValueFloat Value='$v=0.5' MinValue='#0.0' MaxValue='#1.0'", 0.5f},
        {"CopyCustomValueInteger Value='#4' TargetValue='$v=0'", 4},
        {"CopyCustomValueFloat Value='#4.5' TargetValue='$v=0.0'", 4.5f},
        {"CopyCustomValueBool Value='#True' TargetValue='$v=False'", true},
        {"CopyCustomValueString Value='#4' TargetValue='$v=moss'", 4},
        {"ResetTimer Timer='$v=3' Time='#9'", 3},
        {"OutputDebugString IntegerValue='$v=3'", 3},
    };
    // Each action declares v with its own default, so no case builds on the one before. A copied
    // text of 4 is expected to arrive as the number 4, and ResetTimer must leave a variable alone
    // that is not a timer.
    for (const auto& [action, value] : cases) {
        Do(action);
        EXPECT_EQ(Variable("v").value(), value) << action;
    }

    // A value of 4.5 is not rounded to fit an integer: the copy is refused with an error and v
    // keeps its 0. The expectation has to stand before the action runs.
    const ExpectedErrors expected("CopyCustomValueInteger");
    Do("CopyCustomValueInteger Value='#4.5' TargetValue='$v=0'");
    EXPECT_EQ(Variable("v").Int(), 0);
}

TEST_F(ScriptComponents, ATimerRunsOnlyWhileItIsOn) {
    // Both timers start switched off. Nothing ever turns the second one on, so its listener must
    // stay silent.
    declarations = "<CustomValue Name='clock' Type='UserValue.Timer' Default='9,False'/>"
                   "<CustomValue Name='other' Type='UserValue.Timer' Default='9,False'/>";
    Start({"ResetTimer Timer='$clock' Time='#3'", "OnOffTimer Timer='$clock' OnOff='=True'"},
          On(2, Element("Action", "OnOffTimer Timer='$clock' OnOff='=False'")) +
              Noting("OnCustomTimerUpdate Timer='$clock'", "tick") +
              Noting("OnCustomTimerUpdate Timer='$other'", "no"));
    // 60 frames of 0.02 make 1.2 seconds, enough for one tick from 3 to 2. After event 2 switches
    // the timer off, another 1.2 seconds must add neither a tick nor a change of value.
    m_engine->RunFrames(60, 0.02);
    Send(2);
    m_engine->RunFrames(60, 0.02);
    EXPECT_EQ(Notes(), "tick");
    EXPECT_EQ(Variable("clock").Int(), 2);
}

TEST_F(ScriptComponents, DelaysEndWhenMoreThanTheirTimeHasPassed) {
    for (const char* action : {"Delay Delay='=2.0'", "DelayByCustomValue Delay='#2.0'", "TouchWait Delay='=2'",
                               "ConditionSkillGameStart Delay='=2.0'"}) {
        StartTimed(action);
        // The second run starts from a later clock, so it shows that the delay counts from its own
        // start and that nothing is left over from the first.
        for (int run = 0; run < 2; ++run) {
            // At exactly 2.0 the wait must still hold; it ends at 2.25. Both numbers are exact in
            // binary, so rounding cannot blur the limit.
            MoveClock(2.0f);
            EXPECT_TRUE(IsWaiting()) << action;
            MoveClock(0.25f);
            EXPECT_FALSE(IsWaiting()) << action;
            m_quest->OnEvent(EventType::OnRecvEvent, {1});
        }
    }
}

TEST_F(ScriptComponents, ATouchEndsAWaitWithoutLimit) {
    // Input has to be joined to the engine, or the frame run below would not take in the scripted
    // touch.
    engine::Input::Join(*m_engine);
    // A delay of 0 means no limit here, not an immediate end: 100 seconds on, the action still
    // waits.
    StartTimed("TouchWait Delay='=0'");
    MoveClock(100.0f);
    EXPECT_TRUE(IsWaiting());

    engine::InputScript touch("touch 10 10");
    touch.Play();
    RunFrame();
    // Polls without moving the clock, so the end of the wait can come from nothing but the touch.
    MoveClock(0.0f);
    EXPECT_FALSE(IsWaiting());
}

TEST_F(ScriptComponents, AWaitForAValueLastsWhileItsComparisonHolds) {
    // The value beside each action is one that makes its comparison false, such as 3, which is no
    // longer less than 3.
    const std::pair<std::string, TriggerValue> cases[] = {
        {"WaitWhenCustomValueInteger Value1='$v=0' Value2='#3' Operator='?LessThan'", 3},
        {"WaitWhenCustomValueFloat Value1='$v=2.0' Value2='#1.0' Operator='?GreatThan'", 0.5f},
        {"WaitWhenCustomValueBool Value1='$v=True' Value2='#True' Operator='?Equal'", false},
        {"WaitWhenCustomValueString Value1='$v=moss' Value2='#fern' Operator='?NotEqual'", std::string("fern")},
    };
    for (const auto& [action, value] : cases) {
        EXPECT_FALSE(Start({action})) << action;
        Variable("v").Write(value);
        // A single frame after the write must be enough for the wait to notice.
        RunFrame();
        EXPECT_TRUE(IsDone()) << action;
    }
}

TEST_F(ScriptComponents, SignalsComeAfterTheActionsThatSendThem) {
    const std::string listeners =
        Noting("OnRecvEvent EventID='#1'", "second") + Noting("OnRecvEvent EventID='#2'", "two");
    // The signal is written before the note but heard last. Event 1, which runs these actions,
    // first reaches its remaining listener, and event 2 follows after that.
    Start({"SendEvent EventID='#2'", "DebugPauseGame", "DelayWhenDoLoading", "Note Text='=first'"}, listeners);
    EXPECT_EQ(Notes(), "first second two");
    // The other listener of event 1 is cut off, but the signal sent afterwards still goes out.
    Start({"StopAllOtherEvent", "SendEvent EventID='#2'"}, listeners);
    EXPECT_EQ(Notes(), "two");

    // The script ends at once and leaves the signal pending. A different script is loaded next and
    // must still receive it, so the signal does not die with its sender.
    EXPECT_TRUE(Start({"DelaySendEvent Time='#0.5' EventID='#2'"}));
    Script(listeners);
    // With the time scale at 0 the delay has to run on unscaled time: 20 frames make 0.4 seconds,
    // short of 0.5, and 10 more bring it to 0.6.
    engine::Clock::SetTimeScale(0.0f);
    m_engine->RunFrames(20, 0.02);
    EXPECT_EQ(Notes(), "");
    m_engine->RunFrames(10, 0.02);
    EXPECT_EQ(Notes(), "two");
}

TEST_F(ScriptComponents, ADebugLineReachesTheLog) {
    // LogType 0 is written as an error, so the text must be announced before the action runs.
    const ExpectedErrors expected("the gate is stuck");
    Do("DebugLog Value1='$line=the gate is stuck' LogType='=0'");
}

TEST_F(ScriptComponents, AuthoringObjectsAreRemoved) {
    const auto helper = engine::GameObject::Make("Helper");
    // The object is gone as soon as the component is added, with no frame in between.
    helper->AddComponent<TriggerLevelLoadBehaviour>();
    EXPECT_FALSE(helper);

    const auto areas = engine::GameObject::Make("Areas");
    // The component sits on the child, but its parent must go as well, and this is checked after a
    // frame has run.
    engine::GameObject::Make("Gate", areas)->AddComponent<TriggerEventAreaBehaviour>();
    RunFrame();
    EXPECT_FALSE(areas);
}

} // namespace

} // namespace game
