/// An item of a player.
#pragma once

#include <cstdint>

namespace game {

class QZItem {
public:
    struct Data {
        std::int32_t grade = 0;
        std::int32_t quantity = 0;
    };
};

} // namespace game
