/// Where the game logs end on a desktop: a list in memory.
#pragma once

#include "engine/base/NullableText.h"

#include <cstdint>
#include <deque>

namespace game::Desktop {

struct GameLog {
    std::int32_t logId = 0;
    std::int32_t detailId = 0;
    engine::NullableText pcSeq;
    engine::NullableText data; ///< JSON
};

/// The last thousand, the oldest first.
std::deque<GameLog>& GameLogs();

} // namespace game::Desktop
