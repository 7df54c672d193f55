/// Numbers and booleans out of text, independent of the device's locale. Blanks around and a "+" are accepted.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

/// None when the text is no whole number or leaves the type's range.
std::optional<std::int32_t> ParseInt32(std::string_view text);
std::optional<std::int64_t> ParseInt64(std::string_view text);

/// "." is the decimal point; "," may separate groups before it.
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

/// "true" or "false" in any case.
std::optional<bool> ParseBool(std::string_view text);

} // namespace engine
