/// A list that may be absent, for the places where "none" and "empty" mean different things. An absent list reads as an
/// empty one, so only those who care about the difference have to ask.
#pragma once

#include "engine/classes/ValueType.h"

#include <initializer_list>
#include <vector>

namespace engine {

template <class T>
class NullableList : public std::vector<T> {
public:
    /// Absent.
    NullableList() = default;
    NullableList(std::vector<T> items) : std::vector<T>(std::move(items)), m_wasGiven(true) {}
    NullableList(std::initializer_list<T> items) : std::vector<T>(items), m_wasGiven(true) {}
    /// Present, without entries.
    static NullableList Empty() { return std::vector<T>(); }

    bool IsPresent() const { return m_wasGiven || !this->empty(); }

private:
    bool m_wasGiven = false;
};

/// Class tables see it as they see a shared record: something that is there or not.
template <class T>
struct ValueTypeOf<NullableList<T>> {
    using List = NullableList<T>;

    static constexpr SharedFunctions functions{
        [](const void* pointer) -> void* {
            List& list = *static_cast<List*>(const_cast<void*>(pointer));
            return list.IsPresent() ? static_cast<std::vector<T>*>(&list) : nullptr;
        },
        [](void* pointer) -> void* {
            return static_cast<std::vector<T>*>(&(*static_cast<List*>(pointer) = List::Empty()));
        },
        [](void* pointer) { *static_cast<List*>(pointer) = List(); }};
    static constexpr ValueType value{.kind = ValueKind::SharedRecord,
                                     .size = sizeof(List),
                                     .name = "list or none",
                                     .element = &ValueTypeOf<std::vector<T>>::value,
                                     .shared = &functions,
                                     .assign = &detail::Assign<List>};
};

} // namespace engine
