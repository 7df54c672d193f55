/// The engine's log: lines with a type and, where asked for, the place they came from.
#pragma once

#include <exception>
#include <string>
#include <string_view>

namespace engine {

enum class LogType { Error, Assert, Warning, Log, Exception };
enum class StackKind { None, ScriptOnly, Full };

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

} // namespace Log

} // namespace engine
