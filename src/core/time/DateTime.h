/// A date and a time of day as a calendar and a clock show them, without a time zone.
#pragma once

#include <compare>
#include <cstdint>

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

    bool IsSameDay(const DateTime& other) const {
        return year == other.year && month == other.month && day == other.day;
    }
};

} // namespace game
