#include "core/time/DateTime.h"

#include "engine/base/NumberFormat.h"

#include <chrono>

namespace game {

DateTime DateTime::FromSeconds(std::int64_t seconds) {
    const std::chrono::sys_seconds time{std::chrono::seconds(seconds)};
    const auto midnight = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::year_month_day date(midnight);
    const auto ofDay = static_cast<int>((time - midnight).count());
    return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), ofDay / 3600, ofDay / 60 % 60,
            ofDay % 60};
}

std::int64_t DateTime::ToDays() const {
    const std::chrono::sys_days date = std::chrono::year(year) / month / day;
    return date.time_since_epoch().count();
}

std::int64_t DateTime::ToSeconds() const {
    return ToDays() * DaySeconds + hour * 3600 + minute * 60 + second;
}

std::string DateTime::ToText(std::string_view format) const {
    return engine::Format(format, year, month, day, hour, minute, second);
}

} // namespace game
