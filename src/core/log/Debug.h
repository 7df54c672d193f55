/// Switches the log by the configuration and keeps it in a file, with the file of the run before beside it.
///
/// Lines for developers alone go through the calls at the end: a build without the symbol DEBUG drops them. Everything
/// else logs through engine::Log.
#pragma once

#include "engine/base/Log.h"

#include <initializer_list>
#include <string>
#include <string_view>

namespace game::Debug {

/// Whether the engine runs a development build, in which developers' preferences count.
bool isDebugBuild();

/// Reads the switches at the first call. While it is off, no line is written anywhere.
bool useDebugLog();
void SetUseDebugLog(bool use);
inline bool IsLogEnabled() {
    return useDebugLog();
}

/// Takes the switches from the configuration.
void LoadSetting();
/// With a deep stack each line tells the functions that led to it.
void SetStackTraceType(bool useLogDeepStack);

std::string MakeLogWithTime(const engine::LogLine& line);
/// Writes a line at once, so that it is there even if the client dies. The first failure ends the writing.
void LogToFile(std::string_view message);

std::string logFilePath(); ///< the folder of both files
std::string curLogFilePath();
std::string prevLogFilePath();

/// Uploads both files; answers the names under which they arrived, one a line, and nothing if none did.
std::string SendLogFile();

std::string GetMessageWithTag(std::string_view message, std::initializer_list<std::string_view> tags);

#ifdef DEBUG
void Log(std::string_view message);
void Log(std::string_view message, std::initializer_list<std::string_view> tags);
void LogWarning(std::string_view message);
void LogError(std::string_view message);
void LogException(const std::exception& error);
#else
inline void Log(std::string_view) {}
inline void Log(std::string_view, std::initializer_list<std::string_view>) {}
inline void LogWarning(std::string_view) {}
inline void LogError(std::string_view) {}
inline void LogException(const std::exception&) {}
#endif

} // namespace game::Debug
