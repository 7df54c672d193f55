/// Enumerations by name: the members of an enumeration as data files and keys spell them.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

struct EnumMember {
    const char* name;
    int64_t value;
};

struct EnumTable {
    const char* name;
    std::span<const EnumMember> members;

    /// The value of a member's name, by exact case.
    std::optional<int64_t> Find(std::string_view member) const;

    /// The first member with the value; none for a value that has no name.
    const char* NameOf(int64_t value) const;
};

/// The member's name, or the digits of a value that has none.
std::string EnumText(const EnumTable& table, int64_t value);

template <class T>
std::string EnumText(T value) {
    return EnumText(EnumTableOf(value), static_cast<int64_t>(value));
}

template <class T>
std::optional<T> EnumFromText(std::string_view member) {
    const std::optional<int64_t> value = EnumTableOf(T{}).Find(member);
    if (!value) return std::nullopt;
    return static_cast<T>(*value);
}

} // namespace engine

/// Beside the enumeration, in its namespace: `ENGINE_ENUM(ToastType)`.
#define ENGINE_ENUM(Type) const ::engine::EnumTable& EnumTableOf(Type);

/// In the source: `ENUM_TABLE(ToastType, MEMBER(None), MEMBER(Quest))`, in the order of declaration.
#define ENUM_TABLE(Type, ...)                                                                                          \
    const ::engine::EnumTable& EnumTableOf(Type) {                                                                     \
        using Enumeration = Type;                                                                                      \
        static constexpr ::engine::EnumMember members[] = {__VA_ARGS__};                                               \
        static constexpr ::engine::EnumTable table{#Type, members};                                                    \
        return table;                                                                                                  \
    }
#define MEMBER(name)                                                                                                   \
    ::engine::EnumMember {                                                                                             \
        #name, static_cast<int64_t>(Enumeration::name)                                                                 \
    }
