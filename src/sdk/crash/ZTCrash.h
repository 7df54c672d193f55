/// Sends crashes to the maker, with what led to them.
#pragma once

#include <string_view>

namespace game {

enum class SystemLog { Left, Sent };

class ZTCrash {
public:
    static void Init(std::string_view gameCode, SystemLog systemLog) {}
    /// Who was playing.
    static void SetUserKey(std::string_view userKey) {}
};

} // namespace game
