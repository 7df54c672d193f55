/// The engine's own book-keeping of started routines. Nothing outside this folder includes it.
#pragma once

#include "engine/objects/Routine.h"

#include <vector>

namespace engine {

namespace detail {

/// A started routine with all that it awaits as its parts. Counted: by handles, by its runner's list, by waits in line
/// and while it runs.
struct RoutineState {
    uint32_t references = 0;
    bool running = false;  // a call of it is on the stack
    bool stopping = false; // to be ended at its next wait
    bool ended = false;
    bool hasPlace = false;      // in the line of those that go on with a frame
    bool waitsForFrame = false; // its place in that line is to be kept
    WaitKind wait = WaitKind::NextFrame;
    Routine routine;
    std::coroutine_handle<> next; // where it goes on: in itself or in a part
    int64_t since = 0;            // the frame in which it got its place
    double due = 0.0;             // by the clock of its wait
    std::shared_ptr<AsyncOperation> operation;
    std::exception_ptr operationError;
    std::vector<RoutineState*> waiters; // held
    RoutineState** runner = nullptr;    // the first routine of its runner's list
    RoutineState* previousOfRunner = nullptr;
    RoutineState* nextOfRunner = nullptr;
    std::source_location where;

    RoutineState(Routine&& routine, std::source_location where);

    /// `runner` is where the runner keeps the first of its routines.
    static RoutineHandle Start(Routine&& routine, RoutineState*& runner, std::source_location where);
    static void StopAllOf(RoutineState*& runner);
    /// Somebody else holds it meanwhile.
    void GoOn();
    void Stop();
    void End();

    void Join(RoutineState*& list);
    void Leave();

    void Hold() { ++references; }
    void Drop() {
        if (--references == 0) delete this;
    }
};

} // namespace detail

/// Where routines wait in line. The frame calls each phase once.
class RoutineQueue {
public:
    static void RunDue();
    static void RunFixedStep();
    static void RunEndOfFrame();
    /// Stops every routine, those of the shared runner too.
    static void StopAll();
};

} // namespace engine
