/// Lets class tables list fields that hold an OrderedMap from text to any other kind of value.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/classes/ValueType.h"

namespace engine {

template <class T>
struct ValueTypeOf<OrderedMap<std::string, T>> {
    using Map = OrderedMap<std::string, T>;

    // Filled by position, so the order must stay that of `MapFunctions`: size, keyAt, at, add,
    // clear.
    static constexpr MapFunctions functions{
        [](const void* map) { return static_cast<const Map*>(map)->size(); },
        [](const void* map, size_t index) -> const std::string& {
            // The index isn't checked: it must be below what `size` returns.
            return (static_cast<const Map*>(map)->begin() + static_cast<std::ptrdiff_t>(index)).key();
        },
        [](void* map, size_t index) -> void* {
            // Gives the address of the value inside the map, so writing through it changes the
            // entry in place.
            return &(static_cast<Map*>(map)->begin() + static_cast<std::ptrdiff_t>(index)).value();
        },
        [](void* map, const std::string& key) -> void* { return &(*static_cast<Map*>(map))[key]; },
        [](void* map) { static_cast<Map*>(map)->clear(); }};
    // `element` describes the values only, as keys are text by definition. `assign` is needed
    // because `Copy` would otherwise move raw bytes, which isn't valid for a container of strings.
    static constexpr ValueType value{.kind = ValueKind::Map,
                                     .size = sizeof(Map),
                                     .name = "map",
                                     .element = &ValueTypeOf<T>::value,
                                     .assign = &detail::Assign<Map>,
                                     .map = &functions};
};

} // namespace engine
