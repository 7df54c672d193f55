/// The engine's clock and the device's at one moment, kept across a pause to see how long it was.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace game {

struct TimeVerify {
    float engineTime = 0.0f;
    float unixTime = 0.0f;

    static TimeVerify GetNow();
    /// None for a text that `ToString` didn't write.
    static std::optional<TimeVerify> FromString(std::string_view text);
    std::string ToString() const;

    /// By the clock that moved more, in seconds.
    float GetElapsedTime(const TimeVerify& another) const;
    /// Whether the two clocks moved apart by more than that.
    bool HasTimeError(const TimeVerify& another, float tolerance) const;
};

} // namespace game
