#include "engine/base/Log.h"
#include "engine/objects/Clock.h"
#include "engine/objects/ObjectStore.h"
#include "engine/objects/RoutineState.h"

namespace engine {

using detail::RoutineState;
using detail::WaitKind;

namespace {

struct Queue {
    /// All that may go on with a frame's routines. Who waits for frame after frame keeps its place.
    std::vector<RoutineState*> frames;
    std::vector<RoutineState*> fixedSteps;
    std::vector<RoutineState*> frameEnds;
    std::vector<RoutineState*> woken; // what they waited for has ended
    // The lines hold their routines; this is the first in the shared runner's list.
    RoutineState* shared = nullptr;
};

Queue& TheQueue() {
    static auto* queue = new Queue;
    return *queue;
}

void GetInLine(RoutineState& routine, WaitKind kind, double due) {
    Queue& queue = TheQueue();
    routine.wait = kind;
    routine.due = due;
    if (kind == WaitKind::FixedStep || kind == WaitKind::EndOfFrame) {
        (kind == WaitKind::FixedStep ? queue.fixedSteps : queue.frameEnds).push_back(&routine);
        routine.Hold();
        return;
    }
    routine.waitsForFrame = true;
    if (routine.hasPlace) return;
    routine.hasPlace = true;
    routine.since = Clock::Frame();
    queue.frames.push_back(&routine);
    routine.Hold();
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

bool KeepsWaiting(RoutineState& routine, int64_t frame) {
    if (routine.since == frame) return true; // it got in line in this very frame
    switch (routine.wait) {
    case WaitKind::Seconds:
        return Clock::Now() < routine.due;
    case WaitKind::RealSeconds:
        return Clock::UnscaledNow() < routine.due;
    case WaitKind::Operation:
        try {
            const std::shared_ptr<AsyncOperation> operation = routine.operation; // the question may stop the routine
            if (operation->keepWaiting()) return true;
        } catch (...) {
            routine.operationError = std::current_exception();
        }
        routine.operation.reset();
        return false;
    default:
        return false;
    }
}

void RunAll(std::vector<RoutineState*>& line) {
    for (RoutineState* routine : std::exchange(line, {})) {
        routine->GoOn();
        routine->Drop();
        RunWoken();
    }
}

} // namespace

void RoutineQueue::RunDue() {
    RunWoken();
    Queue& queue = TheQueue();
    const int64_t frame = Clock::Frame();
    const size_t end = queue.frames.size();
    size_t kept = 0;
    for (size_t place = 0; place < end; ++place) {
        RoutineState* routine = queue.frames[place];
        if (!routine->ended && !KeepsWaiting(*routine, frame)) {
            routine->waitsForFrame = false;
            routine->GoOn();
        }
        if (routine->waitsForFrame && !routine->ended)
            queue.frames[kept++] = routine;
        else {
            routine->hasPlace = false;
            routine->Drop();
        }
        if (!queue.woken.empty()) RunWoken();
    }
    queue.frames.erase(queue.frames.begin() + static_cast<std::ptrdiff_t>(kept),
                       queue.frames.begin() + static_cast<std::ptrdiff_t>(end));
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
    // The routines of components are left, and those that waited for a stopped one.
    for (std::vector<RoutineState*>* line : {&queue.frames, &queue.fixedSteps, &queue.frameEnds, &queue.woken})
        while (!line->empty())
            for (RoutineState* routine : std::exchange(*line, {})) {
                routine->Stop();
                routine->Drop();
            }
}

// A started routine

RoutineState::RoutineState(Routine&& started, std::source_location startedAt)
    : routine(std::move(started)), next(routine.m_frame), where(startedAt) {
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
    running = true;
    next.resume();
    running = false;
    if (stopping || routine.m_frame.done()) End();
}

void RoutineState::Stop() {
    if (ended) return;
    if (running)
        stopping = true;
    else
        End();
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
    {
        const Routine released = std::move(routine);
    }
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
    if (previousOfRunner)
        previousOfRunner->nextOfRunner = nextOfRunner;
    else
        *runner = nextOfRunner;
    runner = nullptr;
    Drop();
}

// Waits

void detail::WaitAwaiter::await_suspend(Routine::Frame frame) const {
    RoutineState& state = *frame.promise().state;
    state.next = frame;
    double due = 0.0;
    if (kind == WaitKind::Seconds) due = Clock::Now() + seconds;
    if (kind == WaitKind::RealSeconds) due = Clock::UnscaledNow() + seconds;
    GetInLine(state, kind, due);
}

void detail::OperationAwaiter::await_suspend(Routine::Frame frame) {
    RoutineState& state = *frame.promise().state;
    state.next = frame;
    state.operation = operation;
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
