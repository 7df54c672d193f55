/// The calls into the phone's crash library. Every text passes `WithoutSecrets` on its way there.
#pragma once

#include "sdk/crash/ZTCrash.h"

#include <iosfwd>
#include <string>

namespace engine {
struct LogLine;
}

namespace game {

/// A failure of a native call reaches the caller, except in the two hooks.
class ZTCrashAndroid {
public:
    static constexpr const char* EntryClass = "zanthor.crash.CrashReporter";
    static constexpr const char* SettingsClass = "zanthor.crash.CrashReportConfig";
    static constexpr const char* ExceptionClass = "zanthor.crash.EngineException";

    static void Init(std::string_view gameCode, const std::optional<ZTCrashConfig>& config);
    static void SetUserKey(std::string_view userKey);
    static void LogHandledException(const std::exception& error);
    static void LeaveBreadcrumb(std::string_view breadcrumb);
    static void ReportCustomLog(std::string_view logName, std::string_view logDescription);

    /// The error with its stack, after those nested in it, the innermost first. Empty for an error without a stack.
    static std::string makeStacktrace(const std::exception& error);

    /// Where the reporter's words about itself go: the standard output, never the log, which it listens to. Null for
    /// nowhere.
    static void SetOutput(std::ostream* output);

private:
    static void reportExceptionToAndroid(const char* method, const std::exception& error);
    static void reportExceptionToAndroidWithString(const char* method, const std::exception& error);
    static void logCrash(const std::exception& error);

    static void _OnDebugLogCallbackHandler(const engine::LogLine& line);
    /// Runs on the thread whose exception nobody handled, and doesn't return.
    static void _OnUnresolvedExceptionHandler();
};

} // namespace game
