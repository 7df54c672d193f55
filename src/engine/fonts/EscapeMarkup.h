/// For what a player wrote, in a text whose tags count: the same text without any tag.
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string EscapeMarkup(std::string_view text);

} // namespace engine
