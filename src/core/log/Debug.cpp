#include "core/log/Debug.h"

#include "core/config/Config.h"
#include "core/time/TimeUtility.h"
#include "devtools/UploadLog.h"
#include "engine/base/Files.h"
#include "engine/base/NumberFormat.h"
#include "engine/platform/Folders.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"

#include <optional>

namespace game {

namespace {

struct LogState {
    bool initialized = false;
    bool useDebugLog = false;
    bool saveLogFile = true;
    bool firstLog = true; // nothing was written in this run
    std::optional<engine::Log::ListenerToken> listener;
};

LogState g_state;

constexpr engine::LogType AllTypes[] = {engine::LogType::Error, engine::LogType::Assert, engine::LogType::Warning,
                                        engine::LogType::Log, engine::LogType::Exception};

const char* NameOf(engine::LogType type) {
    switch (type) {
    case engine::LogType::Error:
        return "Error";
    case engine::LogType::Assert:
        return "Assert";
    case engine::LogType::Warning:
        return "Warning";
    case engine::LogType::Exception:
        return "Exception";
    default:
        return "Log";
    }
}

void OnEngineLogMessageReceived(const engine::LogLine& line) {
    Debug::LogToFile(Debug::MakeLogWithTime(line));
    if (line.type != engine::LogType::Exception) return;
    Plugins::zanthorS().LeaveBreadcrumb(engine::Format("Error : {0}\n{1}", line.message, line.stack));
}

/// Puts this run's first line into a new file, and keeps the old one.
engine::FileResult<> StartFile(const std::string& text) {
    const std::string path = Debug::curLogFilePath();
    // An old file that can't be kept must not cost this run its log.
    if (engine::Files::Exists(path)) (void)engine::Files::Copy(path, Debug::prevLogFilePath());
    return engine::Files::Write(path, text);
}

} // namespace

bool Debug::isDebugBuild() {
    return engine::SystemFacts::Current().isDebugBuild;
}

bool Debug::useDebugLog() {
    if (!g_state.initialized) LoadSetting();
    return g_state.useDebugLog;
}

void Debug::SetUseDebugLog(bool use) {
    g_state.useDebugLog = use;
    if (use && !g_state.listener) {
        g_state.listener = engine::Log::AddListener(engine::Log::Delivery::MainThread, OnEngineLogMessageReceived);
    } else if (!use && g_state.listener) {
        engine::Log::RemoveListener(*g_state.listener);
        g_state.listener.reset();
    }
}

void Debug::LoadSetting() {
    g_state.initialized = true; // the configuration may log while it is made
    const Config& config = Config::Instance();
    const bool use = config.useDebugLog();
    SetUseDebugLog(use);
    g_state.saveLogFile = config.saveLogFile();
    engine::Log::SetEnabled(use);
}

void Debug::SetStackTraceType(bool useLogDeepStack) {
    for (const engine::LogType type : AllTypes)
        engine::Log::SetStackKind(type, useLogDeepStack ? engine::StackKind::ScriptOnly : engine::StackKind::None);
}

std::string Debug::MakeLogWithTime(const engine::LogLine& line) {
    return engine::Format("[{0}] [{1}] {2}\n{3}", TimeUtility::GetCurrentTimeString(), NameOf(line.type), line.message,
                          line.stack);
}

void Debug::LogToFile(std::string_view message) {
    if (!IsLogEnabled() || !g_state.saveLogFile) return;
    const std::string text = std::string(message) + '\n';
    const engine::FileResult<> written =
        std::exchange(g_state.firstLog, false) ? StartFile(text) : engine::Files::Append(curLogFilePath(), text);
    if (written) return;
    g_state.saveLogFile = false;
    engine::Log::Error("Exception by LogToFile: " + written.error().message);
}

std::string Debug::logFilePath() {
    if (Config::isDevice_IOS()) return engine::Folders::TemporaryCache();
    return engine::Folders::PersistentData();
}

std::string Debug::curLogFilePath() {
    return logFilePath() + "/Log.txt";
}

std::string Debug::prevLogFilePath() {
    return logFilePath() + "/Log-prev.txt";
}

std::string Debug::SendLogFile() {
    std::string sent;
    for (const auto& [tag, path] : {std::pair("CUR", curLogFilePath()), std::pair("PREV", prevLogFilePath())}) {
        const std::string name = UploadLog::GetLogFileName(tag);
        if (!UploadLog::PostLogFile(name, path)) continue;
        if (!sent.empty()) sent += '\n';
        sent += name;
    }
    return sent;
}

std::string Debug::GetMessageWithTag(std::string_view message, std::initializer_list<std::string_view> tags) {
    std::string text = "#";
    for (const std::string_view tag : tags) {
        if (text.size() > 1) text += " #";
        text += tag;
    }
    return text.append("\n").append(message);
}

#ifdef DEBUG

void Debug::Log(std::string_view message) {
    if (IsLogEnabled()) engine::Log::Info(message);
}

void Debug::Log(std::string_view message, std::initializer_list<std::string_view> tags) {
    Log(GetMessageWithTag(message, tags));
}

void Debug::LogWarning(std::string_view message) {
    if (IsLogEnabled()) engine::Log::Warning(message);
}

void Debug::LogError(std::string_view message) {
    if (IsLogEnabled()) engine::Log::Error(message);
}

void Debug::LogException(const std::exception& error) {
    if (IsLogEnabled()) engine::Log::Exception(error, "the game");
}

#endif

} // namespace game
