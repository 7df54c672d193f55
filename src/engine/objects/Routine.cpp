#include "engine/base/Log.h"
#include "engine/objects/Clock.h"
#include "engine/objects/ObjectStore.h"
#include "engine/objects/RoutineState.h"

namespace engine {

using detail::RoutineState;
using detail::WaitKind;

namespace {

struct Waiting {
    RoutineState* routine; // held
    double due;            // by the clock of its kind
    int64_t since;         // the frame in which it got in line
    WaitKind kind;
};

struct Queue {
    std::vector<Waiting> frames; // all that may go on with a frame's routines, in the order of their waits
    std::vector<Waiting> fixedSteps;
    std::vector<Waiting> frameEnds;
    std::vector<RoutineState*> woken; // held; what they waited for has ended
    RoutineState* shared = nullptr;   // the first routine of the shared runner
};

Queue& TheQueue() {
    static auto* queue = new Queue;
    return *queue;
}

void GetInLine(RoutineState& routine, WaitKind kind, double due) {
    Queue& queue = TheQueue();
    std::vector<Waiting>& line = kind == WaitKind::FixedStep    ? queue.fixedSteps
                                 : kind == WaitKind::EndOfFrame ? queue.frameEnds
                                                                : queue.frames;
    routine.Hold();
    line.push_back({&routine, due, Clock::Frame(), kind});
}

void RunWoken() {
    std::vector<RoutineState*>& woken = TheQueue().woken;
    for (size_t index = 0; index < woken.size(); ++index) {
        RoutineState* routine = woken[index];
        routine->GoOn();
        routine->Drop();
    }
    woken.clear();
}

bool KeepsWaiting(const Waiting& waiting, int64_t frame) {
    if (waiting.since == frame) return true; // it got in line in this very frame
    if (waiting.kind == WaitKind::Operation) {
        const std::shared_ptr<AsyncOperation> operation = waiting.routine->operation;
        try {
            return operation->keepWaiting();
        } catch (...) {
            waiting.routine->operationError = std::current_exception();
            return false;
        }
    }
    if (waiting.kind == WaitKind::Seconds) return Clock::Now() < waiting.due;
    if (waiting.kind == WaitKind::RealSeconds) return Clock::UnscaledNow() < waiting.due;
    return false;
}

void RunAll(std::vector<Waiting>& line) {
    for (const Waiting& waiting : std::exchange(line, {})) {
        waiting.routine->GoOn();
        waiting.routine->Drop();
        RunWoken();
    }
}

} // namespace

void RoutineQueue::RunDue() {
    RunWoken();
    Queue& queue = TheQueue();
    static std::vector<Waiting> line; // keeps its memory from frame to frame
    std::swap(line, queue.frames);
    const int64_t frame = Clock::Frame();
    for (const Waiting& waiting : line) {
        if (!waiting.routine->ended) {
            if (KeepsWaiting(waiting, frame)) {
                queue.frames.push_back(waiting);
                continue;
            }
            waiting.routine->GoOn();
        }
        waiting.routine->Drop();
        if (!queue.woken.empty()) RunWoken();
    }
    line.clear();
}

void RoutineQueue::RunFixedStep() {
    RunAll(TheQueue().fixedSteps);
}

void RoutineQueue::RunEndOfFrame() {
    RunAll(TheQueue().frameEnds);
    RunWoken();
}

void RoutineQueue::StopAll() {
    Queue& queue = TheQueue();
    RoutineState::StopAllOf(queue.shared);
    for (std::vector<Waiting>* line : {&queue.frames, &queue.fixedSteps, &queue.frameEnds})
        for (const Waiting& waiting : std::exchange(*line, {})) {
            waiting.routine->Stop();
            waiting.routine->Drop();
        }
    // Those that waited for one of these, and those that waited for them.
    while (!queue.woken.empty())
        for (RoutineState* routine : std::exchange(queue.woken, {})) {
            routine->Stop();
            routine->Drop();
        }
}

// A started routine

RoutineState::RoutineState(Routine&& started, std::source_location startedAt) :
    routine(std::move(started)), next(routine.m_frame), where(startedAt) {
    routine.m_frame.promise().state = this;
}

RoutineHandle RoutineState::Start(Routine&& routine, RoutineState*& runner, std::source_location where) {
    if (!routine.m_frame) return {};
    const RoutineHandle handle(new RoutineState(std::move(routine), where));
    handle.m_state->Join(runner);
    handle.m_state->GoOn();
    return handle;
}

void RoutineState::StopAllOf(RoutineState*& runner) {
    while (runner) {
        RoutineState* routine = runner;
        routine->Hold();
        routine->Stop();
        routine->Leave(); // one that is running ends later
        routine->Drop();
    }
}

void RoutineState::GoOn() {
    if (ended) return;
    Hold();
    running = true;
    operation.reset();
    next.resume();
    running = false;
    if (stopping || routine.m_frame.done()) End();
    Drop();
}

void RoutineState::Stop() {
    if (ended) return;
    if (running) stopping = true;
    else End();
}

void RoutineState::End() {
    Hold();
    ended = true;
    Leave();
    if (routine.m_frame.done() && routine.m_frame.promise().error) {
        try {
            std::rethrow_exception(routine.m_frame.promise().error);
        } catch (...) {
            Log::CurrentException(std::string("a routine started in ") + where.function_name());
        }
    }
    // What the frame holds is given back here, and may start or stop other routines.
    { const Routine released = std::move(routine); }
    operation.reset();
    std::vector<RoutineState*>& woken = TheQueue().woken;
    woken.insert(woken.end(), waiters.begin(), waiters.end());
    waiters.clear();
    Drop();
}

void RoutineState::Join(RoutineState*& list) {
    Hold();
    runner = &list;
    nextOfRunner = list;
    if (nextOfRunner) nextOfRunner->previousOfRunner = this;
    list = this;
}

void RoutineState::Leave() {
    if (!runner) return;
    if (nextOfRunner) nextOfRunner->previousOfRunner = previousOfRunner;
    if (previousOfRunner) previousOfRunner->nextOfRunner = nextOfRunner;
    else *runner = nextOfRunner;
    runner = nullptr;
    Drop();
}

// Waits

void detail::WaitAwaiter::await_suspend(Routine::Frame frame) const {
    RoutineState& state = *frame.promise().state;
    state.next = frame;
    GetInLine(state, kind, (kind == WaitKind::RealSeconds ? Clock::UnscaledNow() : Clock::Now()) + seconds);
}

void detail::OperationAwaiter::await_suspend(Routine::Frame frame) {
    RoutineState& state = *frame.promise().state;
    state.next = frame;
    state.operation = std::move(operation);
    waiting = &state;
    GetInLine(state, WaitKind::Operation, 0.0);
}

void detail::OperationAwaiter::await_resume() const {
    if (waiting && waiting->operationError) std::rethrow_exception(std::exchange(waiting->operationError, nullptr));
}

void detail::HandleAwaiter::await_suspend(Routine::Frame frame) {
    RoutineState& state = *frame.promise().state;
    state.next = frame;
    state.Hold();
    handle.m_state->waiters.push_back(&state);
}

Routine::Frame detail::PartAwaiter::await_suspend(Routine::Frame whole) noexcept {
    part.promise().state = whole.promise().state;
    part.promise().whole = whole;
    return part;
}

void detail::PartAwaiter::await_resume() const {
    if (part && part.promise().error) std::rethrow_exception(part.promise().error);
}

std::coroutine_handle<> detail::EndAwaiter::await_suspend(Routine::Frame frame) noexcept {
    if (frame.promise().whole) return frame.promise().whole;
    return std::noop_coroutine();
}

// An object's memory while its routines may read it

detail::MethodOwner::MethodOwner(const Object* object) : m_object(object) {
    ++object->m_routineFrames;
    if (!object->GetClass().Is(Component::Class())) return;
    m_gameObject = static_cast<const Component*>(object)->m_owner;
    if (m_gameObject) ++m_gameObject->m_routineFrames;
}

void detail::MethodOwner::Release() {
    --m_object->m_routineFrames;
    if (m_gameObject) --m_gameObject->m_routineFrames;
}

// Handles and runners

RoutineHandle::RoutineHandle(RoutineState* state) : m_state(state) {
    if (m_state) m_state->Hold();
}

RoutineHandle::RoutineHandle(const RoutineHandle& other) : RoutineHandle(other.m_state) {}

RoutineHandle::~RoutineHandle() {
    if (m_state) m_state->Drop();
}

bool RoutineHandle::IsRunning() const {
    return m_state && !m_state->ended && !m_state->stopping;
}

void RoutineHandle::Stop() {
    if (m_state) m_state->Stop();
}

RoutineHandle AsyncStepExecutor::Start(Routine routine, std::source_location where) {
    return RoutineState::Start(std::move(routine), TheQueue().shared, where);
}

RoutineHandle Component::StartRoutine(Routine routine, std::source_location where) {
    if (!m_owner->IsActive() || m_destroyed) {
        Log::Warning(std::string(GetClass().name) + " of \"" + Name() + "\" is inactive and starts no routine");
        return {};
    }
    return RoutineState::Start(std::move(routine), m_routines, where);
}

void Component::StopAllRoutines() {
    RoutineState::StopAllOf(m_routines);
}

void TakeResult(Component& component, Routine routine) {
    component.StartRoutine(std::move(routine));
}

} // namespace engine
