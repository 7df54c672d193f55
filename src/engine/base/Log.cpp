/*
 * Builds a LogLine from a message or an exception and hands it to Send, which tells ErrorWatch of
 * errors, writes to stderr and calls the listeners on the logging thread. Lines for MainThread
 * listeners that come from another thread wait in a pending list until DeliverPending takes them.
 * All of this shares one State, whose mutex guards the lists, while each Registration has its own
 * mutex for the time its listener runs. No listener is called with the State mutex held, so a
 * listener may itself log, add or remove listeners.
 */
#include "engine/base/Log.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <memory>
#include <mutex>
#include <thread>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/base/Error.h"
#include "engine/base/ErrorWatch.h"

namespace engine {

namespace {

struct Registration {
    Log::ListenerToken token;
    Log::Delivery delivery;
    Log::Listener listener;

    // Recursive, because a listener that logs or removes itself comes back to this mutex on the
    // same thread; a plain mutex would deadlock there.
    std::recursive_mutex callMutex;
    bool isRunning = false; // Both guarded by callMutex.
    bool isRemoved = false;
};

struct State {
    std::mutex mutex;
    std::vector<std::shared_ptr<Registration>> registrations; // Guarded by mutex, as are the next two.
    std::vector<LogLine> pending;
    Log::ListenerToken lastToken = 0;

    std::atomic<std::thread::id> mainThread = std::this_thread::get_id();
    std::atomic<bool> isEnabled = true;
    std::array<std::atomic<StackKind>, 5> stackKinds{};
};

/// Never destroyed: threads and static objects may still log while the program ends.
State& TheState() {
    static State& state = *new State;
    return state;
}

void WriteToConsole(const LogLine& line) {
    // In the order of LogType, whose value is the index. A new type needs a name here and a larger
    // State::stackKinds.
    constexpr std::array<const char*, 5> Names = {"Error", "Assert", "Warning", "Log", "Exception"};
    std::string text = "[";
    text.append(Names[static_cast<std::size_t>(line.type)]).append("] ").append(line.message).append("\n");
    text += line.stack;
    // One write for the whole line, so that lines of several threads don't mix halfway.
    std::fwrite(text.data(), 1, text.size(), stderr);
}

void Call(Registration& registration, const LogLine& line) {
    const std::lock_guard lock(registration.callMutex);
    // Running already: this line was logged by the listener itself.
    if (registration.isRemoved || registration.isRunning) return;
    registration.isRunning = true;
    try {
        registration.listener(line);
    } catch (...) {
        // isRunning is still true here, so the report of the failure reaches the other listeners
        // but not the one that threw.
        Log::CurrentException("A log listener");
    }
    registration.isRunning = false;
}

void CallAll(Log::Delivery delivery, const LogLine& line) {
    State& state = TheState();
    std::vector<std::shared_ptr<Registration>> listeners;
    {
        const std::lock_guard lock(state.mutex);
        // A copy, so that the lock is free while listeners run. The shared pointers keep a
        // registration alive if it is removed meanwhile; Call then sees isRemoved and skips it.
        listeners = state.registrations;
    }
    for (const auto& registration : listeners) {
        if (registration->delivery == delivery) Call(*registration, line);
    }
}

bool IsError(LogType type) {
    return type != LogType::Log && type != LogType::Warning;
}

void Send(const LogLine& line) {
    if (IsError(line.type)) ErrorWatch::Report(line.message);
    if (!Log::isEnabled()) return;
    WriteToConsole(line);
    CallAll(Log::Delivery::AnyThread, line);
    State& state = TheState();
    if (std::this_thread::get_id() == state.mainThread) {
        CallAll(Log::Delivery::MainThread, line);
        return;
    }
    const std::lock_guard lock(state.mutex);
    const bool isHeard = std::any_of(state.registrations.begin(), state.registrations.end(),
                                     [](const auto& each) { return each->delivery == Log::Delivery::MainThread; });
    // With no MainThread listener at this moment the line isn't kept, so one added later won't
    // hear it.
    if (isHeard) state.pending.push_back(line);
}

} // namespace

void Log::Write(LogType type, std::string_view message) {
    const StackKind kind = isEnabled() ? GetStackKind(type) : StackKind::None;
    Send({std::string(message), kind == StackKind::None ? "" : CallStack::Here().Text(kind), type});
}

void Log::Info(std::string_view message) {
    Write(LogType::Log, message);
}

void Log::Warning(std::string_view message) {
    Write(LogType::Warning, message);
}

void Log::Error(std::string_view message) {
    Write(LogType::Error, message);
}

void Log::Exception(const std::exception& error, std::string_view where) {
    std::string message(where);
    message.append(": ").append(ReadableName(typeid(error).name())).append(": ").append(error.what());
    const StackKind kind = isEnabled() ? GetStackKind(LogType::Exception) : StackKind::None;
    // The stack is the one the Error carries, not that of the catch block; other exceptions are
    // logged without one.
    const auto* own = dynamic_cast<const engine::Error*>(&error);
    Send({std::move(message), own ? own->stack().Text(kind) : "", LogType::Exception});
}

void Log::CurrentException(std::string_view where) {
    try {
        // Rethrows to learn the type. With no exception being handled, this ends the program
        // through std::terminate.
        throw;
    } catch (const std::exception& error) {
        Exception(error, where);
    } catch (...) {
        Send({std::string(where) + ": an exception of a foreign type", "", LogType::Exception});
    }
}

void Log::SetEnabled(bool isEnabled) {
    TheState().isEnabled = isEnabled;
}

bool Log::isEnabled() {
    return TheState().isEnabled;
}

void Log::SetStackKind(LogType type, StackKind kind) {
    TheState().stackKinds[static_cast<std::size_t>(type)] = kind;
}

StackKind Log::GetStackKind(LogType type) {
    return TheState().stackKinds[static_cast<std::size_t>(type)];
}

Log::ListenerToken Log::AddListener(Delivery delivery, Listener listener) {
    State& state = TheState();
    auto registration = std::make_shared<Registration>();
    registration->delivery = delivery;
    registration->listener = std::move(listener);
    const std::lock_guard lock(state.mutex);
    registration->token = ++state.lastToken;
    state.registrations.push_back(registration);
    return registration->token;
}

void Log::RemoveListener(ListenerToken token) {
    State& state = TheState();
    std::shared_ptr<Registration> removed;
    {
        const std::lock_guard lock(state.mutex);
        const auto found = std::find_if(state.registrations.begin(), state.registrations.end(),
                                        [token](const auto& each) { return each->token == token; });
        if (found == state.registrations.end()) return;
        removed = *found;
        state.registrations.erase(found);
    }
    // Waits for a call running on another thread. The State mutex must be released by now: that
    // listener may be logging and need it to finish.
    const std::lock_guard lock(removed->callMutex);
    removed->isRemoved = true;
}

void Log::SetMainThread() {
    TheState().mainThread = std::this_thread::get_id();
}

void Log::DeliverPending() {
    State& state = TheState();
    std::vector<LogLine> lines;
    {
        const std::lock_guard lock(state.mutex);
        // Takes the whole batch at once; lines that other threads log during delivery wait for the
        // next call.
        lines.swap(state.pending);
    }
    for (const LogLine& line : lines)
        CallAll(Delivery::MainThread, line);
}

} // namespace engine
