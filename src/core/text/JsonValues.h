/// Single values picked out of a JSON text by the name of their property.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace game::SundriesFunc {

/// The value of the first property of that name, at whatever depth. Empty when there is none, when it holds null, an
/// object or an array, or when the text is no valid JSON.
std::string GetJsonValue(std::string_view text, std::string_view property);

/// The value as a number; 0 when it is none.
std::int64_t GetJsonValueLong(std::string_view text, std::string_view property);
std::int32_t GetJsonValueInt(std::string_view text, std::string_view property);
float GetJsonValueFloat(std::string_view text, std::string_view property);

/// True for 1 and for true, in any letter case.
bool GetJsonValueBool(std::string_view text, std::string_view property);

} // namespace game::SundriesFunc
