/// The engine's log: lines with a type and, where asked for, the place they came from.
#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/CallStack.h"

namespace engine {

enum class LogType { Error, Assert, Warning, Log, Exception };

struct LogLine {
    std::string message;
    std::string stack;
    LogType type = LogType::Log;
};

namespace Log {

void Info(std::string_view message);
void Warning(std::string_view message);
void Error(std::string_view message);

/// Logs what a step, handler or routine let out. `where` says which, as "TitleView.OnFrame".
void Exception(const std::exception& error, std::string_view where);

/// Logs the exception being handled; call it from a catch block.
void CurrentException(std::string_view where);

void Write(LogType type, std::string_view message);

/// While off, no line reaches a listener or the console; an `ErrorWatch` still hears errors.
void SetEnabled(bool isEnabled);
bool isEnabled();

/// All types start with StackKind::None.
void SetStackKind(LogType type, StackKind kind);
StackKind GetStackKind(LogType type);

/// MainThread listeners hear lines of other threads at the next DeliverPending; AnyThread listeners hear every line at
/// once, on the thread that logs it.
enum class Delivery { MainThread, AnyThread };
using Listener = std::function<void(const LogLine&)>;
using ListenerToken = std::uint64_t;

/// A listener is called by one thread at a time. It may log: its own lines reach the others, not itself.
ListenerToken AddListener(Delivery delivery, Listener listener);

/// Once this returns, the listener is not running and won't run again (unless it removes itself).
void RemoveListener(ListenerToken token);

/// Makes the calling thread the main one; before, it is the thread that first used the log.
void SetMainThread();

/// Hands lines of other threads to the MainThread listeners. The frame loop calls it.
void DeliverPending();

} // namespace Log

} // namespace engine
