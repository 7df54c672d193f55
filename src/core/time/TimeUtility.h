/// Times converted and put into words. The game's own calendar runs nine hours ahead of UTC, wherever the player is.
#pragma once

#include "core/time/DateTime.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace game {

class TimeUtility {
public:
    static constexpr std::int64_t TargetTimeZone = 9; // hours

    // The device's own time.

    static std::string GetCurrentTimeString();        ///< "14:05:09.1234"
    static std::string GetCurrentTimeString_YMDHMS(); ///< "20240131_140509"
    static std::string GetCurrentDateString();        ///< "20240131"
    static DateTime GetLocalNow();
    /// In units of 100 ns since the year 1 began.
    static constexpr std::int64_t TicksPerSecond = 10'000'000;
    static std::int64_t GetLocalTicks();
    /// Seconds since the engine started, not moved by the device's date.
    static float GetEngineTime();
    /// The device's date and clock in seconds since 1970.
    static float GetUnixTime();

    static DateTime GetDateTimeFromServerTick(std::int64_t tick);
    /// Date and clock of a moment on the game's calendar.
    static DateTime GetDateTimeWithTimeZoneOffset(std::int64_t unixTimeStamp);
    /// How far the device's clock is ahead of the game's, in seconds.
    static std::int64_t GetTimeZoneOffset();
    /// Reads "2024/1/31 14:05:09"; the smallest date when it can't.
    static DateTime GetDateTime(std::string_view timeStr);

    /// A countdown: "59:03", "1:00:00".
    static std::string GetTimeString(int remainTime);
    static std::string GetTimeString(float remainTime);

    /// How the short duration's numbers are written.
    enum class Digits { Plain, Two };
    /// A duration in the two largest units, in the player's language.
    static std::string GetShortTimeString(std::int64_t deltaSeconds, Digits digits = Digits::Plain);

    // The game calendar's date: {0} year, {1} month, {2} day, {3} hour, {4} minute.

    static std::string GetYearDayMonthString(std::int64_t time, std::string_view format);
    static std::string GetYearDayMonthHourMinuteString(std::int64_t time, std::string_view format);
};

} // namespace game
