/*
 * Checks the order of the parts of a frame, the clocks, errors thrown from steps, and how the
 * engine quits and ends. A typical test sets objects up, drops the notes so far with TakeSteps,
 * runs a frame of a given length in seconds and compares the notes it left. Hooks in
 * Recorder::s_hooks, keyed by label and step, run code inside a step. The last two tests make
 * their own Engine in a block, so that its destruction can be checked too.
 */
#include "engine/objects/Clock.h"
#include "engine/objects/LiveObjects.h"
#include "engine/objects/Scenes.h"
#include "engine/platform/MainThreadQueue.h"
#include "tests/engine/objects/Recorder.h"

#include <limits>

using namespace engine;

namespace {

// Both parameters are taken by value, so the coroutine keeps its own copies while it is suspended;
// a reference could dangle by the time Note runs.
template <class Wait>
Routine NoteAfter(Wait wait, std::string text) {
    co_await wait;
    Note(text);
}

class Late : public Component {
    ENGINE_CLASS(Late, Component)
protected:
    // This gives the class of the object itself, so derived classes note their own names through
    // this one override.
    void OnLateFrame() override { Note(GetClass().name); }
};
class LateFirst : public Late {
    ENGINE_CLASS(LateFirst, Late)
};
class LateLast : public Late {
    ENGINE_CLASS(LateLast, Late)
};
class LateLastToo : public LateLast {
    ENGINE_CLASS(LateLastToo, LateLast)
};
// LateLastToo names no order and takes on LateLast's 10, so the two run in the order they were
// added. Late, without any, runs between -5 and 10.
CLASS_TABLE(Late)
CLASS_TABLE(LateFirst, LATE_ORDER(-5))
CLASS_TABLE(LateLast, LATE_ORDER(10))
CLASS_TABLE(LateLastToo)

class Freed : public Component {
    ENGINE_CLASS(Freed, Component)

public:
    ~Freed() override { Note("freed"); }
    // Never finishes by itself: once other is done it waits for one frame after another, so it has
    // to be ended from outside.
    Routine WaitFor(RoutineHandle other) {
        co_await other;
        while (true)
            co_await NextFrame();
    }

protected:
    void OnDestroy() override { AsyncStepExecutor::Start(WaitFor({})); }
};
CLASS_TABLE(Freed)

using FrameTest = ObjectsTest;

TEST_F(FrameTest, HasItsPartsInOneOrder) {
    const Ref<Recorder> a = MakeRecorder("a");
    // Gets a's first-frame step out of the way, so that a takes part in the fixed step below; b,
    // still without its first frame, does not.
    m_engine.RunFrame(0.02);

    m_engine.Join(FramePoint::Input, [] { Note("input"); });
    m_engine.Join(FramePoint::Animation, [] { Note("animation"); });
    m_engine.Join(FramePoint::Layout, [] { Note("layout"); });
    m_engine.Join(FramePoint::Drawing, [] { Note("drawing"); });
    m_engine.Join(FramePoint::FrameEnd, [] { Note("frame end"); });
    MainThreadQueue::Post([] { Note("message"); });
    a->StartRoutine(NoteAfter(NextFixedStep(), "fixed routine"));
    a->StartRoutine(NoteAfter(NextFrame(), "routine"));
    AsyncStepExecutor::Start(NoteAfter(EndOfFrame(), "end routine"));
    Scenes::SetSource([](const std::string&, bool) {
        Scenes::SceneContent empty;
        empty.found = true;
        return empty;
    });
    // new is created at once, but has its first-frame step only after the routines and no frame
    // step. a still has its late step before it is destroyed. The scene changes after the frame's
    // end and takes b and new along.
    Recorder::s_hooks["a frame"] = [&](Recorder& recorder) {
        MakeRecorder("new");
        Destroy(&recorder.Owner());
        Scenes::Load("Next");
    };
    MakeRecorder("b");
    TakeSteps();
    m_engine.RunFrame(0.02);
    EXPECT_EQ(TakeSteps(), (Steps{"input",     "message",    "a fixed",    "fixed routine", "b first",
                                  "a frame",   "new create", "new enable", "b frame",       "routine",
                                  "new first", "animation",  "a late",     "b late",        "new late",
                                  "a disable", "a destroy",  "layout",     "drawing",       "end routine",
                                  "frame end", "b disable",  "b destroy",  "new disable",   "new destroy"}));
}

TEST_F(FrameTest, FirstFramesComeBeforeAnyFrameAndOnlyOnceWhileActive) {
    // made comes into being during the first-frame steps, so it still gets its own and a whole
    // frame; off is disabled and gets nothing.
    Recorder::s_hooks["a first"] = [](Recorder&) { MakeRecorder("made"); };
    MakeRecorder("a");
    const Ref<Recorder> b = MakeRecorder("b");
    const Ref<Recorder> off = MakeRecorder("off");
    off->SetEnabled(false);
    TakeSteps();
    m_engine.RunFrame(0.001);
    EXPECT_EQ(TakeSteps(), (Steps{"a first", "made create", "made enable", "b first", "made first", "a frame",
                                  "b frame", "made frame", "a late", "b late", "made late"}));
    // Going off and on moves b behind made but doesn't repeat its first-frame step; off has its
    // first one only now.
    b->Owner().SetActive(false);
    b->Owner().SetActive(true);
    off->SetEnabled(true);
    TakeSteps();
    m_engine.RunFrame(0.001);
    EXPECT_EQ(TakeSteps(), (Steps{"off first", "a frame", "made frame", "b frame", "off frame", "a late", "made late",
                                  "b late", "off late"}));
}

TEST_F(FrameTest, LateStepsFollowTheOrderOfTheirClasses) {
    const Ref<GameObject> object = GameObject::Make("Object");
    object->AddComponent<LateLastToo>();
    object->AddComponent<Late>();
    object->AddComponent<LateLast>();
    object->AddComponent<LateFirst>();
    m_engine.RunFrame();
    EXPECT_EQ(TakeSteps(), (Steps{"LateFirst", "Late", "LateLastToo", "LateLast"}));
}

TEST_F(FrameTest, ClocksFollowTheTimeScale) {
    struct Case {
        float scale;
        double seconds, delta;
        int fixedSteps;
    };
    MakeRecorder("a");
    // Spends a's first-frame step, without which the first case would miss its fixed steps. With
    // the six cases it makes the 7 frames counted at the end.
    m_engine.RunFrame(0.0);
    Clock::SetFixedStep(0.125f);
    double now = Clock::Now();
    double unscaledNow = Clock::UnscaledNow();
    // Delta is seconds times scale, and the fixed steps are the whole 0.125s in it: 0.25 * 0.5 =
    // 0.125 gives 1, a third of a second gives 2. A scale that is not a number counts as 0. The
    // unscaled clock takes the stall's full 5 seconds.
    for (const Case& step : {Case{1.0f, 0.25, 0.25, 2}, Case{0.5f, 0.25, 0.125, 1}, Case{0.0f, 0.25, 0.0, 0},
                             Case{std::numeric_limits<float>::quiet_NaN(), 0.25, 0.0, 0}, Case{2.0f, 0.0625, 0.125, 1},
                             // A stall counts as a third of a second of game time.
                             Case{1.0f, 5.0, 1.0 / 3.0, 2}}) {
        SCOPED_TRACE(step.scale);
        Clock::SetTimeScale(step.scale);
        TakeSteps();
        m_engine.RunFrame(step.seconds);
        const Steps steps = TakeSteps();
        EXPECT_EQ(std::ranges::count(steps, "a fixed"), step.fixedSteps);
        EXPECT_FLOAT_EQ(Clock::Delta(), static_cast<float>(step.delta));
        EXPECT_FLOAT_EQ(Clock::UnscaledDelta(), static_cast<float>(step.seconds));
        EXPECT_DOUBLE_EQ(Clock::Now(), now += step.delta);
        EXPECT_DOUBLE_EQ(Clock::UnscaledNow(), unscaledNow += step.seconds);
    }
    EXPECT_EQ(Clock::Frame(), 7);
}

TEST_F(FrameTest, AnErrorEndsOnlyTheStepThatLetItOut) {
    const std::map<std::string, std::string> steps{
        {"create", "OnCreate"}, {"enable", "OnEnable"},  {"first", "OnFirstFrame"}, {"fixed", "OnFixedStep"},
        {"frame", "OnFrame"},   {"late", "OnLateFrame"}, {"disable", "OnDisable"},  {"destroy", "OnDestroy"}};
    for (const auto& [step, method] : steps) {
        SCOPED_TRACE(step);
        Recorder::s_hooks = {{"a " + step, [](Recorder&) { throw Error("on purpose"); }}};
        const Ref<Recorder> a = MakeRecorder("a");
        const Ref<Recorder> b = MakeRecorder("b");
        // Too short for a fixed step; the second frame brings that one.
        m_engine.RunFrame(0.001);
        m_engine.RunFrame(0.02);
        DestroyNow(&a->Owner());
        DestroyNow(&b->Owner());
        const Steps taken = TakeSteps();
        // Even the step that throws is noted, and neither a's other steps nor b's are lost. A
        // hooked step that runs in both frames can throw twice, so only the first error is looked
        // at.
        for (const auto& [other, unused] : steps)
            for (const char* label : {"a ", "b "})
                EXPECT_GE(std::ranges::count(taken, label + other), 1) << other;
        const Steps errors = TakeErrors();
        ASSERT_FALSE(errors.empty());
        EXPECT_NE(errors[0].find("Recorder." + method), std::string::npos) << errors[0];
        EXPECT_NE(errors[0].find("on purpose"), std::string::npos) << errors[0];
    }
}

TEST_F(FrameTest, FocusPauseAndQuitReachTheActive) {
    MakeRecorder("a");
    MakeRecorder("off")->Owner().SetActive(false);
    TakeSteps();
    Engine::SetFocus(false);
    Engine::SetFocus(true);
    Engine::SetPaused(true);
    Engine::SetPaused(false);
    EXPECT_EQ(TakeSteps(), (Steps{"a blur", "a focus", "a pause", "a resume"}));

    // A handler that returns false refuses the request, so this Quit has no effect.
    Engine::SetQuitRequestHandler([] { return false; });
    Engine::Quit();
    EXPECT_FALSE(Engine::IsQuitting());
    Engine::SetQuitRequestHandler(nullptr);
    Recorder::s_hooks["a frame"] = [](Recorder&) { Engine::Quit(); };
    m_engine.Run();
    EXPECT_TRUE(Engine::IsQuitting());
}

TEST(EngineEndTest, QuitStepsComeFirstAndLastStepsMakeNothingNew) {
    {
        Engine engine;
        Recorder::s_hooks["a destroy"] = [](Recorder& recorder) {
            // A shared object that comes back when it is asked for while it dies would never end.
            const Ref<GameObject> again = GameObject::Make("again");
            again->AddComponent<Recorder>()->m_label = "a";
            recorder.Owner().AddComponent<Recorder>()->m_label = "a";
        };
        GameObject::Make("Object")->AddComponent<Recorder>()->m_label = "a";
        TakeSteps();
    }
    // The hooks are static and would outlast this test.
    Recorder::s_hooks.clear();
    // The recorders added during the last steps leave no create step and no second destroy.
    EXPECT_EQ(TakeSteps(), (Steps{"a quit", "a disable", "a destroy"}));
    EXPECT_FALSE(Engine::IsRunning());
}

TEST(EngineEndTest, EverythingIsFreed) {
    {
        Engine engine;
        const Ref<Freed> freed = GameObject::Make("Object")->AddComponent<Freed>();
        // A routine on the component waits for one on the executor that never ends, so both are
        // still suspended when the object is destroyed.
        freed->StartRoutine(freed->WaitFor(AsyncStepExecutor::Start(freed->WaitFor({}))));
        Ref<GameObject>(new GameObject)->AddComponent<Freed>();
        DestroyNow(&freed->Owner());
        engine.RunFrame();
        TakeSteps();
    }
    // Earlier notes were dropped, so both destructors ran as the engine ended, the second for an
    // object the test never destroyed itself.
    EXPECT_EQ(TakeSteps(), (Steps{"freed", "freed"}));
    int living = 0;
    VisitLiveObjects([&](Object&) { ++living; });
    EXPECT_EQ(living, 0);
}

} // namespace
