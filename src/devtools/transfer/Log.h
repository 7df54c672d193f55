/// The tools' own lines on the standard output, and the engine's log passed on to any number of callbacks.
#pragma once

#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"
#include "engine/objects/Callback.h"

#include <string>
#include <string_view>

namespace game::Zanthor::Utilities::Log {

/// While this holds, nothing is printed.
bool InEditor();
void SetInEditor(bool inEditor);

void Print(std::string_view newMessage);
template <class... Arguments>
    requires(sizeof...(Arguments) > 0)
void Print(std::string_view format, const Arguments&... arguments) {
    Print(engine::Format(format, arguments...));
}

/// Takes the message, the stack trace and the type of a line.
using LogCallback = engine::Callback<const std::string&, const std::string&, engine::LogType>;

/// Callbacks hear lines on the main thread, in the order in which they were added. False for one that is there already,
/// or that isn't there to be removed.
bool AddEngineLogCallback(const LogCallback& logCallback);
bool RemoveEngineLogCallback(const LogCallback& logCallback);

/// These hear a line at once, on the thread that logs it, so they can't belong to an engine object.
bool AddEngineLogCallbackThreaded(const LogCallback& logCallback);
bool RemoveEngineLogCallbackThreaded(const LogCallback& logCallback);

void OnEngineLogMessageReceived(const std::string& condition, const std::string& stackTrace, engine::LogType type);
void OnEngineLogMessageReceivedThreaded(const std::string& condition, const std::string& stackTrace,
                                        engine::LogType type);

} // namespace game::Zanthor::Utilities::Log
