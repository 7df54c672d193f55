/// What the chat server tells without being asked.
#pragma once

#include "engine/classes/ClassTable.h"

#include <cstdint>
#include <string>
#include <vector>

namespace game {

/// A message of the guide.
struct ChatHushel {
    ENGINE_RECORD(ChatHushel)

    std::int32_t type = 0;
};

struct ChatResNotifyHushelMessage {
    ENGINE_RECORD(ChatResNotifyHushelMessage)

    std::vector<ChatHushel> hushel;
};

/// Another player invites to a friendly match.
struct ChatResNotifyFriendlyMatch {
    ENGINE_RECORD(ChatResNotifyFriendlyMatch)

    std::int64_t targetUserNo = 0; ///< Who invites.
    std::int32_t frameID = 0;
    std::string nick;
    std::string avatarInfo;
};

struct ChatResCancelFriendlyMatch {
    ENGINE_RECORD(ChatResCancelFriendlyMatch)

    std::int64_t targetUserNo = 0;
};

} // namespace game
