/// The elements of XML files that people write, for those who say what is wrong with them.
#pragma once

#include <string>
#include <string_view>

namespace pugi {
class xml_node;
}

namespace game {

/// "line 12" of the text that the element was read from.
std::string PlaceOf(const pugi::xml_node& element, std::string_view text);

/// Logs a warning for each element that isn't one of trigger or action files, whichever it is. One without attributes
/// may have any name, for it only groups others.
void CheckElements(const std::string& path, const std::string& text);

} // namespace game
