/// Reads lists by indexes that come from tables and saved data.
#pragma once

#include <concepts>
#include <cstddef>
#include <iterator>
#include <type_traits>
#include <utility>

namespace game::SundriesFunc {

/// Whether the list has an element at the index.
bool IsValid(const auto& list, std::integral auto index) {
    return std::cmp_greater_equal(index, 0) && std::cmp_less(index, std::size(list));
}

/// Like `IsValid`: true for an index INSIDE the list, whatever the name suggests.
bool OutOfIndex(std::integral auto index, const auto& list) {
    return IsValid(list, index);
}

/// The element at the index, or a default value when there is none.
template <class List>
auto SafeGet(const List& list, std::integral auto index) {
    using Element = std::remove_cvref_t<decltype(*std::begin(list))>;
    return IsValid(list, index) ? Element(std::begin(list)[static_cast<std::ptrdiff_t>(index)]) : Element();
}

} // namespace game::SundriesFunc
