/// A medal of a player.
#pragma once

#include <cstdint>

namespace game {

class QZMedal {
public:
    struct Data {
        std::int32_t level = 0;
        std::int32_t curRank = 0;
        std::int32_t baseRank = 0;
    };
};

} // namespace game
