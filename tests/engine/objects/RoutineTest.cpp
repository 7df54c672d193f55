/*
 * Starts coroutines on an object or on the shared executor and checks in which frame, and in which
 * order, they go on. Waits, operations and guards write to the recorders' list; Frame empties it,
 * runs one frame and returns what that frame noted. A start runs the routine up to its first
 * unfinished wait, so steps of the start must be taken before Frame discards them. Errors that end
 * a routine reach the log and must be taken too.
 */
#include "engine/objects/Clock.h"
#include "tests/engine/objects/Recorder.h"

using namespace engine;

namespace {

/// Waits until it has been asked that many times; 0 raises an error.
class Countdown : public AsyncOperation {
public:
    explicit Countdown(int asks) : m_asks(asks), m_fails(asks == 0) {}
    bool keepWaiting() override {
        Note("asked");
        if (m_fails) throw Error("on purpose");
        // Countdown(1) is done at the first question, since 0 > 0 is false; Countdown(3) says wait
        // twice and is done at the third. Asked again, it stays done.
        return --m_asks > 0;
    }

private:
    int m_asks;
    bool m_fails;
};

/// Notes that a routine's frame is given back.
struct Guard {
    std::string name;
    ~Guard() { Note(name + " released"); }
};

class Runner : public Component {
    ENGINE_CLASS(Runner, Component)

public:
    std::string m_text = "text";

    /// Notes its text after each frame, whatever becomes of the object.
    Routine Read(int frames) {
        for (; frames > 0; --frames) {
            co_await NextFrame();
            // A Ref made from this tells whether the object is destroyed, while m_text and Owner()
            // are still read from its memory.
            Note(m_text + (Ref<Runner>(this) ? "" : " of a destroyed object on " + Owner().Name()));
        }
    }
};
CLASS_TABLE(Runner)

template <class Wait>
Routine After(Wait wait, std::string name) {
    // Both parameters are values in the routine's frame, so the caller's temporaries may go while
    // it waits. The guard goes with that frame: "released" without "done" means the routine was
    // cut short.
    const Guard guard(name);
    co_await wait;
    Note(name + " done");
}

class RoutineTest : public ObjectsTest {
protected:
    /// What one frame notes.
    Steps Frame(double seconds = 0.25) {
        TakeSteps();
        m_engine.RunFrame(seconds);
        return TakeSteps();
    }

    Ref<Runner> m_owner = GameObject::Make("Owner")->AddComponent<Runner>();
};

TEST_F(RoutineTest, EachWaitHasItsTime) {
    const auto start = [&](auto wait, const char* name) { return m_owner->StartRoutine(After(wait, name)); };
    const Steps none;
    start(NextFrame(), "frame");
    start(WaitSeconds(0.0f), "no seconds");
    start(WaitSeconds(0.5f), "seconds");
    start(WaitRealSeconds(0.75f), "real");
    start(NextFixedStep(), "fixed");
    start(EndOfFrame(), "end");
    EXPECT_EQ(TakeSteps(), none);
    // Waiting zero seconds still takes a frame. The fixed step comes first and the frame's end
    // last.
    EXPECT_EQ(Frame(0.02), (Steps{"fixed done", "fixed released", "frame done", "frame released", "no seconds done",
                                  "no seconds released", "end done", "end released"}));
    Clock::SetTimeScale(0.0f);
    start(NextFixedStep(), "fixed");
    EXPECT_EQ(Frame(), none);
    EXPECT_EQ(Frame(), none);
    // Real time runs on at scale 0: 0.02 + 3 × 0.25 = 0.77 passes 0.75.
    EXPECT_EQ(Frame(), (Steps{"real done", "real released"}));
    Clock::SetTimeScale(1.0f);
    EXPECT_EQ(Frame(), (Steps{"fixed done", "fixed released"}));
    // Game time stood at 0.02 while the scale was 0; it was 0.27 after the previous frame and is
    // 0.52 now, past the 0.5 awaited.
    EXPECT_EQ(Frame(), (Steps{"seconds done", "seconds released"}));
}

Routine Whole(std::shared_ptr<AsyncOperation> done) {
    co_await done;
    co_await After(done, "part"); // nothing to wait for: all of this inside the starting call
    co_await RoutineHandle();     // a routine that never started
    co_await After(NextFrame(), "waiting part");
    Note("whole");
}

TEST_F(RoutineTest, WhatIsDoneCostsNoFrame) {
    m_owner->StartRoutine(Whole(std::make_shared<Countdown>(1)));
    // The count falls to 0 at the first question and to -1 at the second; both mean done, so the
    // inner routine also finishes inside StartRoutine.
    EXPECT_EQ(TakeSteps(), (Steps{"asked", "asked", "part done", "part released"}));
    EXPECT_EQ(Frame(), (Steps{"waiting part done", "waiting part released", "whole"}));
}

TEST_F(RoutineTest, AnOperationIsAskedAtOnceAndThenOnceAFrame) {
    m_owner->StartRoutine(After(std::make_shared<Countdown>(3), "a"));
    EXPECT_EQ(TakeSteps(), Steps{"asked"});
    EXPECT_EQ(Frame(), Steps{"asked"});
    EXPECT_EQ(Frame(), (Steps{"asked", "a done", "a released"}));
    EXPECT_EQ(Frame(), Steps());
}

Routine Caught(std::shared_ptr<AsyncOperation> operation) {
    try {
        co_await operation;
    } catch (const Error& error) {
        Note(error.what());
    }
    throw Error("the routine's own");
}

TEST_F(RoutineTest, AnErrorEndsTheRoutineAndWakesWhoWaits) {
    const RoutineHandle failing = m_owner->StartRoutine(Caught(std::make_shared<Countdown>(2)));
    m_owner->StartRoutine(After(failing, "waiter"));
    m_owner->StartRoutine(After(std::make_shared<Countdown>(0), "at once"));
    const Steps atOnce = TakeErrors();
    ASSERT_EQ(atOnce.size(), 1u);
    // The first "asked" is the failing routine's, whose count of 2 leaves 1. The second throws
    // before any wait, so its guard is released without a "done".
    EXPECT_EQ(TakeSteps(), (Steps{"asked", "asked", "at once released"}));
    // The count reaches 0, the routine throws its own error, and the waiter goes on in the same
    // frame without receiving it.
    EXPECT_EQ(Frame(), (Steps{"asked", "waiter done", "waiter released"}));
    EXPECT_FALSE(failing.IsRunning());
    const Steps errors = TakeErrors();
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("the routine's own"), std::string::npos);
}

Routine FailsWhileItWaits() {
    struct Failing : AsyncOperation {
        int asks = 0;
        bool keepWaiting() override {
            // The first question is answered with wait, so the error comes up in a later frame and
            // not inside the starting call.
            if (asks++) throw Error("asked again");
            return true;
        }
    };
    return Caught(std::make_shared<Failing>());
}

TEST_F(RoutineTest, AnOperationsErrorIsRaisedWhereItIsAwaited) {
    m_owner->StartRoutine(FailsWhileItWaits());
    EXPECT_EQ(Frame(), Steps{"asked again"});
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(RoutineTest, StoppingWakesAllWaitersAndReleasesParts) {
    const auto nested = [](std::string name) -> Routine {
        const Guard guard(name);
        co_await After(WaitSeconds(100), "part");
        Note("never");
    };
    RoutineHandle stopped = m_owner->StartRoutine(nested("whole"));
    for (const char* waiter : {"one", "two"})
        m_owner->StartRoutine(After(stopped, waiter));
    AsyncStepExecutor::Start(After(stopped, "shared"));
    stopped.Stop();
    stopped.Stop();
    EXPECT_FALSE(stopped.IsRunning());
    // Stopping releases at once, the awaited part before the routine around it, and the second
    // Stop adds nothing. The waiters wake in the next frame.
    EXPECT_EQ(TakeSteps(), (Steps{"part released", "whole released"}));
    EXPECT_EQ(Frame(),
              (Steps{"one done", "one released", "two done", "two released", "shared done", "shared released"}));
}

// The references are used after a wait, so both variables must outlive the routine. The handle is
// assigned when StartRoutine returns, hence it is read after the first wait.
Routine StopsItself(RoutineHandle& itself, bool& stop) {
    const Guard guard("a");
    co_await NextFrame();
    if (stop) itself.Stop();
    // Stop doesn't cut off the code that calls it: IsRunning is false at once, but the routine
    // runs on to its next wait and ends there.
    Note(itself.IsRunning() ? "running" : "stopping");
    co_await NextFrame();
    Note("went on");
}

TEST_F(RoutineTest, ARoutineThatStopsItselfEndsAtItsNextWait) {
    RoutineHandle handle;
    bool stop = true;
    handle = m_owner->StartRoutine(StopsItself(handle, stop));
    m_owner->StartRoutine(After(handle, "waiter"));
    EXPECT_EQ(Frame(), (Steps{"stopping", "a released", "waiter done", "waiter released"}));

    // From a callback inside its own first stretch, and through its component.
    const auto stopsAll = [](Ref<Runner> owner) -> Routine {
        const Guard guard("b");
        owner->StopAllRoutines();
        co_await NextFrame();
        Note("went on");
    };
    m_owner->StartRoutine(After(WaitSeconds(100), "other"));
    EXPECT_FALSE(m_owner->StartRoutine(stopsAll(m_owner)).IsRunning());
    // The other routine is released during StopAllRoutines; the caller of it, still without a
    // handle, ends at its first wait.
    EXPECT_EQ(TakeSteps(), (Steps{"other released", "b released"}));
    EXPECT_EQ(Frame(), Steps());
}

TEST_F(RoutineTest, RoutinesEndWithTheirObjectButNotTheSharedOnes) {
    const Ref<GameObject> object = &m_owner->Owner();
    m_owner->StartRoutine(After(NextFrame(), "own"));
    m_owner->SetEnabled(false); // a component's switch doesn't stop it
    EXPECT_EQ(TakeSteps(), Steps());
    object->SetActive(false);
    EXPECT_EQ(TakeSteps(), Steps{"own released"});
    EXPECT_FALSE(m_owner->StartRoutine(After(NextFrame(), "refused")).IsRunning());
    object->SetActive(true);

    const auto destroys = [](Ref<GameObject> owner) -> Routine {
        const Guard guard("destroyer");
        co_await NextFrame();
        // Destroys the object that owns this routine, which then runs on to its next wait.
        DestroyNow(owner);
        Note("after");
        co_await NextFrame();
        Note("went on");
    };
    m_owner->StartRoutine(destroys(object));
    // Started through the executor, so it isn't tied to the object whose method it is.
    AsyncStepExecutor::Start(m_owner->Read(3));
    EXPECT_EQ(Frame(), (Steps{"after", "destroyer released", "text of a destroyed object on Owner"}));
    // Its memory stays for the method that runs on; the engine's end stops that one and frees it.
    EXPECT_EQ(Frame(), Steps{"text of a destroyed object on Owner"});
}

TEST_F(RoutineTest, AStartInsideTheRunnerGoesOnInTheNextFrame) {
    const auto starts = [](Ref<Runner> owner) -> Routine {
        co_await NextFrame();
        // Starts while the frame is resuming routines; joining them at once would finish it a
        // frame early.
        owner->StartRoutine(After(NextFrame(), "second"));
        Note("first");
    };
    m_owner->StartRoutine(starts(m_owner));
    EXPECT_EQ(Frame(), Steps{"first"});
    EXPECT_EQ(Frame(), (Steps{"second done", "second released"}));
}

TEST_F(RoutineTest, AMethodByNameMayBeARoutine) {
    const Ref<Recorder> recorder = MakeRecorder("a");
    TakeSteps();
    recorder->Owner().SendMessage("Count", 1);
    EXPECT_EQ(TakeSteps(), Steps{"a count 1"});
    // Too short for a fixed step, which would add "a fixed" to the list.
    m_engine.RunFrame(0.001);
    EXPECT_EQ(TakeSteps(), (Steps{"a first", "a frame", "a counted", "a late"}));
}

} // namespace
