/*
 * Joins numbers into one text and reads durations such as "1d 2h 30m" into milliseconds, unit by
 * unit from the left.
 */
#include "core/util/NetworkStatics.h"

#include "core/text/StringExtension.h"
#include "engine/base/Error.h"
#include "engine/base/NumberParse.h"
#include "engine/base/Saturate.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <vector>

namespace game::NetworkCommon::Statics {

std::string MakeStringArray(std::span<const std::int64_t> numbers) {
    // Order and repeats stay: 5, 0, 7, 5 gives "5,7,5".
    std::vector<std::int64_t> present;
    std::copy_if(numbers.begin(), numbers.end(), std::back_inserter(present),
                 [](std::int64_t number) { return number != 0; });
    return StringExtension::ToStringWithToken(present, ",");
}

std::chrono::milliseconds StringToTimeSpan(std::string_view text) {
    constexpr std::string_view Units = "dDhHmM";
    double milliseconds = 0.0;
    for (std::size_t end = text.find_first_of(Units); end != std::string_view::npos; end = text.find_first_of(Units)) {
        // A blank parts a number from what stands before it: in "30 2h" the 30 has no unit.
        const std::string_view number = text.substr(0, end);
        // Without a blank the search gives npos, and npos + 1 wraps to 0, so the whole piece is
        // the number and "1d2h" reads as well.
        const std::optional<double> amount = engine::ParseDouble(number.substr(number.find_last_of(' ') + 1));
        if (!amount) throw engine::Error("Not a duration: \"" + std::string(text) + "\"");

        const char unit = text[end];
        const double minutes = unit == 'd' || unit == 'D' ? 24.0 * 60.0 : unit == 'h' || unit == 'H' ? 60.0 : 1.0;
        milliseconds += *amount * minutes * 60'000.0;
        text.remove_prefix(end + 1);
    }
    // Rounded once, after the sum, so that the parts don't each add an error of their own: "1d 2h
    // 30m" comes to 95,400,000.
    return std::chrono::milliseconds(engine::ToInt64(std::round(milliseconds)));
}

} // namespace game::NetworkCommon::Statics
