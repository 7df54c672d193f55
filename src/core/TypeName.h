/// A class's name as data files and scene objects spell it: "UI.Manager", without the game's own namespace.
#pragma once

#include <string>
#include <string_view>

namespace game {

/// Drops `game::` and turns each "::" into ".".
std::string PlainTypeName(std::string_view cppName);

template <class T>
std::string TypeName() {
    constexpr std::string_view function = __PRETTY_FUNCTION__; // "... [T = game::Config]"
    constexpr size_t begin = function.find("T = ") + 4;
    return PlainTypeName(function.substr(begin, function.rfind(']') - begin));
}

} // namespace game
