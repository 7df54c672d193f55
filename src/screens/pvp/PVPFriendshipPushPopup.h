/// Asks whether the player takes up an invitation to a friendly match.
#pragma once

#include "engine/objects/Routine.h"

#include <cstdint>
#include <string>

namespace game {

class PVPFriendshipPushPopup {
public:
    /// `receiveTime` is when the invitation came, by the server's clock.
    static engine::Routine OpenMine(std::int64_t targetUserNo, std::string nick, std::string avatarInfo,
                                    std::int32_t thumbnailFrameID, std::int64_t receiveTime) {
        // TODO: open the popup.
        co_return;
    }
};

} // namespace game
