/// A date and a time of day as a calendar and a clock show them, without a time zone.
#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace game {

constexpr std::int64_t DaySeconds = 86400;

struct DateTime {
    int year = 1;
    int month = 1;
    int day = 1;
    int hour = 0;
    int minute = 0;
    int second = 0;

    auto operator<=>(const DateTime&) const = default;

    /// Seconds and whole days from 1970-01-01 00:00 of the same calendar; negative before.
    static DateTime FromSeconds(std::int64_t seconds);
    std::int64_t ToSeconds() const;
    std::int64_t ToDays() const;

    /// {0} is the year, {1} the month, {2} the day, {3} the hour, {4} the minute, {5} the second.
    std::string ToText(std::string_view format) const;
};

} // namespace game
