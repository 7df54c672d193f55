/// Sends crashes to the maker, with what led to them.
#pragma once

#include <string_view>

namespace game {

enum class SystemLog { Left, Sent };

class ZTCrash {
public:
    // TODO: start the reporter.
    static void Init(std::string_view gameCode, SystemLog systemLog) {}
    /// Who was playing.
    // TODO: keep the key for the reports.
    static void SetUserKey(std::string_view userKey) {}
};

} // namespace game
