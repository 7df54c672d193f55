/// Work that waits across frames, written as one function:
///
///     Routine DoorView::Open() {
///         m_sound->Play();
///         co_await WaitSeconds(0.5f);
///         co_await StartRoutine(FadeIn());   // or co_await FadeIn() to run it as a part of this one
///     }
///
/// A routine does nothing until it is started by a component or AsyncStepExecutor, or awaited. It may end at any wait,
/// so what it takes is given back by guards. A guard tests the references that it uses: a destructor can't raise
/// errors. Parameters are taken by value, since they are read after the call has returned; a lambda that is a routine
/// captures nothing, for the same reason. A routine that outlives its object still reads the object's plain members;
/// what they refer to may be absent.
#pragma once

#include "engine/base/Error.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <source_location>
#include <utility>

namespace engine {

class Component;
class Object;
class RoutineHandle;

namespace detail {

struct HandleAwaiter;
struct RoutineState;

/// Where a waiting routine stands in line.
enum class WaitKind : uint8_t { NextFrame, Seconds, RealSeconds, Operation, EndOfFrame, FixedStep };

/// Keeps the memory of the object whose method a routine is: a destroyed object is freed after its last routine.
class MethodOwner {
public:
    MethodOwner() = default;
    explicit MethodOwner(const Object* object);
    MethodOwner(const MethodOwner&) = delete;
    MethodOwner& operator=(const MethodOwner&) = delete;
    ~MethodOwner() {
        if (m_object) Release();
    }

private:
    void Release();

    const Object* m_object = nullptr;
    const Object* m_gameObject = nullptr; // a component's
};

} // namespace detail

/// Waits are values without state: one may be shared by any number of routines.
struct NextFrame {};
/// Waits until the frame is drawn.
struct EndOfFrame {};
struct NextFixedStep {};
/// Seconds of game time; stands still with it. Zero still waits a frame.
struct WaitSeconds {
    explicit constexpr WaitSeconds(float seconds) : seconds(seconds) {}
    float seconds;
};
struct WaitRealSeconds {
    explicit constexpr WaitRealSeconds(float seconds) : seconds(seconds) {}
    float seconds;
};

/// Something that takes a while and is asked about it: at once when awaited, then once a frame.
class AsyncOperation {
public:
    virtual ~AsyncOperation() = default;
    /// May do the operation's work.
    virtual bool keepWaiting() = 0;
};

class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Frame = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : m_frame(std::exchange(other.m_frame, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_frame, other.m_frame);
        return *this;
    }
    ~Routine() {
        if (m_frame) m_frame.destroy();
    }

private:
    friend struct detail::RoutineState;
    explicit Routine(Frame frame) : m_frame(frame) {}

    Frame m_frame;
};

/// A started routine. Copies mean the same one; dropping them all doesn't stop it.
class RoutineHandle {
public:
    RoutineHandle() = default;
    RoutineHandle(const RoutineHandle& other);
    RoutineHandle(RoutineHandle&& other) noexcept : m_state(std::exchange(other.m_state, nullptr)) {}
    RoutineHandle& operator=(RoutineHandle other) noexcept {
        std::swap(m_state, other.m_state);
        return *this;
    }
    ~RoutineHandle();

    /// True until it has ended or was told to stop.
    bool IsRunning() const;
    /// Runs nothing more of it, releases what it holds and wakes who waits for it. A routine that stops itself goes on
    /// to its next wait.
    void Stop();

    bool operator==(const RoutineHandle& other) const { return m_state == other.m_state; }

private:
    friend struct detail::HandleAwaiter;
    friend struct detail::RoutineState;
    explicit RoutineHandle(detail::RoutineState* state);

    detail::RoutineState* m_state = nullptr;
};

/// The shared runner: its routines belong to no component and outlive scenes. A reset stops what it must by handle.
class AsyncStepExecutor {
public:
    static RoutineHandle Start(Routine routine, std::source_location where = std::source_location::current());
};

namespace detail {

struct WaitAwaiter {
    WaitKind kind;
    float seconds = 0.0f;

    bool await_ready() const noexcept { return false; }
    void await_suspend(Routine::Frame frame) const;
    void await_resume() const noexcept {}
};

struct OperationAwaiter {
    std::shared_ptr<AsyncOperation> operation;
    RoutineState* waiting = nullptr;

    bool await_ready() const { return !operation || !operation->keepWaiting(); }
    void await_suspend(Routine::Frame frame);
    /// Raises what the operation let out when it was asked.
    void await_resume() const;
};

/// Gives the operation's `Result()` too, if it has one.
template <class Operation>
struct ResultAwaiter : OperationAwaiter {
    auto await_resume() const {
        OperationAwaiter::await_resume();
        if constexpr (requires(const Operation& done) { done.Result(); })
            return static_cast<const Operation&>(*operation).Result();
    }
};

struct HandleAwaiter {
    RoutineHandle handle;

    bool await_ready() const { return !handle.IsRunning(); }
    void await_suspend(Routine::Frame frame);
    void await_resume() const noexcept {}
};

struct PartAwaiter {
    Routine::Frame part;

    bool await_ready() const noexcept { return !part || part.done(); }
    Routine::Frame await_suspend(Routine::Frame whole) noexcept;
    void await_resume() const;
};

/// At a routine's last point: goes on with the routine that awaited it, or ends the whole.
struct EndAwaiter {
    bool await_ready() const noexcept { return false; }
    std::coroutine_handle<> await_suspend(Routine::Frame frame) noexcept;
    void await_resume() const noexcept {}
};

} // namespace detail

struct Routine::promise_type {
    promise_type() = default;
    /// The compiler passes the object and the arguments of the method that the routine is.
    template <class Self, class... Parameters>
        requires std::is_convertible_v<Self*, const Object*>
    explicit promise_type(const Self& self, const Parameters&...) : owner(&self) {}

    detail::MethodOwner owner;
    detail::RoutineState* state = nullptr; // of the started routine that it is, or is a part of
    Frame whole = nullptr;                 // the routine that awaits it as a part
    std::exception_ptr error;

    Routine get_return_object() { return Routine(Frame::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    detail::EndAwaiter final_suspend() const noexcept { return {}; }
    void return_void() const noexcept {}
    void unhandled_exception() { error = std::current_exception(); }

    detail::WaitAwaiter await_transform(NextFrame) const { return {detail::WaitKind::NextFrame}; }
    detail::WaitAwaiter await_transform(EndOfFrame) const { return {detail::WaitKind::EndOfFrame}; }
    detail::WaitAwaiter await_transform(NextFixedStep) const { return {detail::WaitKind::FixedStep}; }
    detail::WaitAwaiter await_transform(WaitSeconds wait) const { return {detail::WaitKind::Seconds, wait.seconds}; }
    detail::WaitAwaiter await_transform(WaitRealSeconds wait) const {
        return {detail::WaitKind::RealSeconds, wait.seconds};
    }
    detail::HandleAwaiter await_transform(RoutineHandle handle) const { return {std::move(handle)}; }
    detail::PartAwaiter await_transform(Routine&& part) const { return {part.m_frame}; }
    template <class Operation>
        requires std::is_base_of_v<AsyncOperation, Operation>
    detail::ResultAwaiter<Operation> await_transform(std::shared_ptr<Operation> operation) const {
        return {{std::move(operation)}};
    }
};

/// What a method called by name does with the routine that it gives: it starts on its component.
void TakeResult(Component& component, Routine routine);

} // namespace engine
