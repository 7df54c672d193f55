/// A warning about content, whose fault would otherwise be told again at every use.
#pragma once

#include "engine/base/Log.h"

#include <set>

namespace game {

/// Logs a text the first time that it comes in this process. For the main thread.
inline void WarnOnce(const std::string& message) {
    static std::set<std::string> told;
    if (told.insert(message).second) engine::Log::Warning(message);
}

} // namespace game
