/// Upper and lower case that are the same on every device, letter by letter as Unicode has them.
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
bool EqualsIgnoreCase(std::string_view left, std::string_view right);

} // namespace engine
