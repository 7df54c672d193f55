#include "core/time/TimeUtility.h"

#include "core/text/StringExtension.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/base/Saturate.h"
#include "engine/objects/Clock.h"
#include "tables/localize/StringMng.h"

#include <chrono>
#include <cmath>
#include <ctime>

namespace game {

namespace {

constexpr std::int64_t MinuteSeconds = 60;
constexpr std::int64_t HourSeconds = 3600;

/// Seconds of the device's wall clock since 1970 at a moment.
std::int64_t LocalSeconds(std::time_t moment) {
    std::tm local{};
    localtime_r(&moment, &local);
    return moment + local.tm_gmtoff;
}

void Replace(std::string& text, std::string_view placeholder, std::int64_t number, std::string_view pattern = {}) {
    StringExtension::ReplaceAll(text, placeholder, engine::ToText(number, pattern));
}

} // namespace

std::string TimeUtility::GetCurrentTimeString() {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const auto seconds = std::chrono::floor<std::chrono::seconds>(now);
    const std::int64_t tenThousandths = (now - seconds) / std::chrono::microseconds(100);
    const DateTime local = DateTime::FromSeconds(LocalSeconds(seconds.count()));
    return engine::Format("{0:00}:{1:00}:{2:00}.{3:0000}", local.hour, local.minute, local.second, tenThousandths);
}

std::string TimeUtility::GetCurrentTimeString_YMDHMS() {
    return GetLocalNow().ToText("{0:0000}{1:00}{2:00}_{3:00}{4:00}{5:00}");
}

std::string TimeUtility::GetCurrentDateString() {
    return GetLocalNow().ToText("{0:0000}{1:00}{2:00}");
}

DateTime TimeUtility::GetLocalNow() {
    return DateTime::FromSeconds(LocalSeconds(std::time(nullptr)));
}

std::int64_t TimeUtility::GetLocalTicks() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, TicksPerSecond>>;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    const auto seconds = std::chrono::floor<std::chrono::seconds>(now);
    return (LocalSeconds(seconds.count()) - DateTime{}.ToSeconds()) * TicksPerSecond +
           std::chrono::duration_cast<Ticks>(now - seconds).count();
}

float TimeUtility::GetEngineTime() {
    return static_cast<float>(engine::Clock::UnscaledNow());
}

float TimeUtility::GetUnixTime() {
    return static_cast<float>(LocalSeconds(std::time(nullptr)));
}

DateTime TimeUtility::GetDateTimeFromServerTick(std::int64_t tick) {
    return DateTime::FromSeconds(LocalSeconds(tick));
}

DateTime TimeUtility::GetDateTimeWithTimeZoneOffset(std::int64_t unixTimeStamp) {
    return DateTime::FromSeconds(unixTimeStamp + TargetTimeZone * HourSeconds);
}

std::int64_t TimeUtility::GetTimeZoneOffset() {
    const std::time_t now = std::time(nullptr);
    return LocalSeconds(now) - now - TargetTimeZone * HourSeconds;
}

DateTime TimeUtility::GetDateTime(std::string_view timeStr) {
    const std::vector<std::string_view> pieces = StringExtension::Split(timeStr, ' ');
    if (pieces.size() < 2) return {};
    std::vector<int> numbers;
    for (const auto& [piece, separator] : {std::pair(pieces[0], '/'), std::pair(pieces[1], ':')}) {
        const std::vector<std::string_view> parts = StringExtension::Split(piece, separator);
        if (parts.size() < 3) return {};
        for (size_t index = 0; index < 3; ++index) {
            const std::optional<std::int32_t> number = engine::ParseInt32(parts[index]);
            if (!number) return {};
            numbers.push_back(*number);
        }
    }
    const DateTime time{numbers[0], numbers[1], numbers[2], numbers[3], numbers[4], numbers[5]};
    const bool isInRange = time.year >= 1 && time.year <= 9999 && time.month >= 1 && time.month <= 12 && time.day >= 1;
    // A day or an hour that isn't in the calendar comes back as another one.
    return isInRange && DateTime::FromSeconds(time.ToSeconds()) == time ? time : DateTime{};
}

std::string TimeUtility::GetTimeString(int remainTime) {
    const int hours = remainTime / 3600;
    const int minutes = remainTime / 60 % 60;
    const int seconds = remainTime % 60;
    if (hours == 0) return engine::Format("{0}:{1:00}", minutes, seconds);
    return engine::Format("{0}:{1:00}:{2:00}", hours, minutes, seconds);
}

std::string TimeUtility::GetTimeString(float remainTime) {
    return GetTimeString(engine::ToInt32(std::ceil(remainTime)));
}

std::string TimeUtility::GetShortTimeString(std::int64_t deltaSeconds, Digits digits) {
    const std::int64_t days = deltaSeconds / DaySeconds;
    const std::int64_t hours = deltaSeconds / HourSeconds - days * 24;
    const std::int64_t minutes = deltaSeconds / MinuteSeconds - deltaSeconds / HourSeconds * 60;
    const std::int64_t seconds = deltaSeconds % 60;
    const char* const id = deltaSeconds >= DaySeconds ? "TIME_DAY_HOUR"
                           : hours < 1                ? "TIME_MINUTE_SEC"
                                                      : "TIME_HOUR_MINUTE";
    std::string text = StringMng::Get(id);
    const std::string_view wide = digits == Digits::Two ? "00" : "";
    Replace(text, "{d}", days);
    Replace(text, "{hh}", hours, wide);
    Replace(text, "{h}", hours);
    Replace(text, "{mm}", minutes, wide);
    Replace(text, "{m}", minutes);
    Replace(text, "{ss}", seconds, wide);
    Replace(text, "{s}", seconds);
    return text;
}

std::string TimeUtility::GetYearDayMonthString(std::int64_t time, std::string_view format) {
    return GetDateTimeWithTimeZoneOffset(time).ToText(format);
}

std::string TimeUtility::GetYearDayMonthHourMinuteString(std::int64_t time, std::string_view format) {
    return GetDateTimeWithTimeZoneOffset(time).ToText(format);
}

} // namespace game
