/// The client of the chat server.
#pragma once

#include <cstdint>

namespace game {

class ChatTF {
public:
    /// It answers an invitation to a friendly match by itself: the player is busy.
    static bool CheckAutoDenyFriendlyMatch() { return false; }
    static void RequestDenyFriendlyMatch(std::int64_t targetUserNo) {}
    static bool IsOnlineState(std::int64_t usn) { return false; }
};

} // namespace game
