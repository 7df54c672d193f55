/// A map that is walked in the order of insertion. A replaced value keeps its place; erasing keeps the others' order.
///
/// Text keys are looked up by std::string_view or literal without a copy. A value changes through `map[key]`,
/// `map.at(key)` or `iterator.value()`: a walk with `for (const auto& [key, value] : map)` only reads.
/// References to values survive insertion, but not the erasing of another entry.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include <tsl/ordered_map.h>

namespace engine {

template <class Key>
using OrderedMapHash =
    std::conditional_t<std::is_same_v<Key, std::string>, std::hash<std::string_view>, std::hash<Key>>;

template <class Key, class Value, class Hash = OrderedMapHash<Key>>
using OrderedMap = tsl::ordered_map<Key, Value, Hash, std::equal_to<>>;

} // namespace engine
