/// The commands of stages, quests and wanted dungeons.
#pragma once

#include "net/http/HttpPackets.h"

#include <vector>

namespace game {

/// A wanted dungeon that a player has opened.
struct WantedStageInfo {
    ENGINE_RECORD(WantedStageInfo)

    std::int64_t userNo = 0;
    std::string nick;
    std::int64_t TTL = 0; ///< Until when it is open, in seconds of the server's clock.
};

struct ListWantedStageResponse : HttpResponsePacket {
    ENGINE_DERIVED_RECORD(ListWantedStageResponse, HttpResponsePacket)

    std::vector<WantedStageInfo> wantedStageList;
};

} // namespace game
