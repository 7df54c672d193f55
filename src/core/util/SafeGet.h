/// Reads lists by indexes that come from tables and saved data.
#pragma once

#include <concepts>
#include <cstddef>
#include <iterator>
#include <type_traits>
#include <utility>

namespace game::SundriesFunc {

/// The element at the index, or a default value when there is none.
template <class List>
auto SafeGet(const List& list, std::integral auto index) {
    using Element = std::remove_cvref_t<decltype(*std::begin(list))>;
    const bool isInside = std::cmp_greater_equal(index, 0) && std::cmp_less(index, std::size(list));
    return isInside ? Element(std::begin(list)[static_cast<std::ptrdiff_t>(index)]) : Element();
}

} // namespace game::SundriesFunc
