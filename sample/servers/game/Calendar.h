/// When the day, the week and the month end in the game's time zone.
#pragma once

#include <cstdint>

namespace standin {

struct Calendar {
    static Calendar At(std::int64_t now);

    std::int32_t day = 0; ///< Weeks begin on Monday, which is day 1.
    std::int64_t midnight = 0;
    std::int64_t weekStart = 0;
    std::int64_t weekEnd = 0;
    std::int64_t monthStart = 0;
    std::int64_t monthEnd = 0;
};

} // namespace standin
