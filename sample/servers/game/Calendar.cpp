#include "sample/servers/game/Calendar.h"

#include "core/time/TimeUtility.h"

#include <chrono>

namespace standin {

Calendar Calendar::At(std::int64_t now) {
    using namespace std::chrono;
    const hours zone(game::TimeUtility::TargetTimeZone);
    const sys_days today = floor<days>(sys_seconds(seconds(now)) + zone);
    const auto startOf = [zone](sys_days day) { return sys_seconds(day - zone).time_since_epoch().count(); };
    const year_month_day date(today);
    const auto day = static_cast<std::int32_t>(weekday(today).iso_encoding());
    return {.day = day,
            .midnight = startOf(today + days(1)),
            .weekStart = startOf(today + days(1 - day)),
            .weekEnd = startOf(today + days(8 - day)),
            .monthStart = startOf(sys_days(date.year() / date.month() / 1)),
            .monthEnd = startOf(sys_days((date.year() / date.month() + months(1)) / 1))};
}

} // namespace standin
