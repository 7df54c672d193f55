#include "core/time/TimeVerify.h"

#include "core/text/StringExtension.h"
#include "core/time/TimeUtility.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"

#include <algorithm>
#include <cmath>

namespace game {

TimeVerify TimeVerify::GetNow() {
    return {TimeUtility::GetEngineTime(), TimeUtility::GetUnixTime()};
}

std::optional<TimeVerify> TimeVerify::FromString(std::string_view text) {
    const std::vector<std::string_view> pieces = StringExtension::Split(text, ',');
    if (pieces.size() < 2) return std::nullopt;
    const std::optional<float> engineTime = engine::ParseFloat(pieces[0]);
    const std::optional<float> unixTime = engine::ParseFloat(pieces[1]);
    if (!engineTime || !unixTime) return std::nullopt;
    return TimeVerify{*engineTime, *unixTime};
}

std::string TimeVerify::ToString() const {
    return engine::Format("{0},{1}", engineTime, unixTime);
}

float TimeVerify::GetElapsedTime(const TimeVerify& another) const {
    return std::max(std::abs(engineTime - another.engineTime), std::abs(unixTime - another.unixTime));
}

bool TimeVerify::HasTimeError(const TimeVerify& another, float tolerance) const {
    const float byEngine = std::abs(engineTime - another.engineTime);
    const float byDevice = std::abs(unixTime - another.unixTime);
    return std::abs(byEngine - byDevice) > tolerance;
}

} // namespace game
