/// Sends crashes to the maker, with what led to them. Before `Init`, and on any platform but Android, all is dropped.
#pragma once

#include <exception>
#include <optional>
#include <string_view>

namespace game {

class ZTCrashConfig {
public:
    /// Whether the system's own log goes with a report.
    void SetLogCatLogReporting(bool isReporting) { useLogcatReporting = isReporting; }
    bool GetLogCatLogReporting() const { return useLogcatReporting; }

private:
    bool useLogcatReporting = false;
};

class ZTCrash {
public:
    /// From here on, logged and unhandled exceptions are reported by themselves. While the log is switched off
    /// nothing is logged, so only the unhandled ones are.
    static void Init(std::string_view gameCode, const std::optional<ZTCrashConfig>& config = std::nullopt);
    /// Who is playing.
    static void SetUserKey(std::string_view userKey);
    static void LogHandledException(const std::exception& error);
    /// A note on what the game is doing, which goes with later reports.
    static void LeaveBreadcrumb(std::string_view breadcrumb);
    static void ReportCustomLog(std::string_view logName, std::string_view logDescription);
};

} // namespace game
