/// The one formatter for numbers and for texts with "{0}" in them. Knows nothing of the device's locale.
///
/// Number patterns: "0", "00", "0.0", "0.##", "#,0", "#,0.0", "0%", with other characters and 'quoted text' copied,
/// and the short forms "N2" (groups), "F1", "D2", "X2", "x2", "G". Halves round away from zero.
/// Of a float 7 digits count, of a double 15: 1614827000 as a float is "1.614827E+09".
#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>

#include "engine/base/NullableText.h"

namespace engine {

/// A value to be written into a text. It owns its text, so labels can keep their arguments.
class FormatArgument {
public:
    using Value = std::variant<std::string, bool, std::int32_t, std::int64_t, std::uint64_t, float, double>;

    FormatArgument() = default;
    FormatArgument(std::string text) : m_value(std::move(text)) {}
    FormatArgument(std::string_view text) : m_value(std::string(text)) {}
    FormatArgument(const char* text) : m_value(std::string(text ? text : "")) {}
    FormatArgument(const NullableText& text) : m_value(TextOrEmpty(text)) {}
    FormatArgument(std::same_as<char> auto letter) : m_value(std::string(1, letter)) {}
    FormatArgument(std::same_as<bool> auto value) : m_value(value) {}
    FormatArgument(std::floating_point auto value) : m_value(value) {}
    template <std::integral Number>
        requires(!std::same_as<Number, bool> && !std::same_as<Number, char>)
    FormatArgument(Number value) : m_value(static_cast<Stored<Number>>(value)) {}

    const Value& value() const { return m_value; }

private:
    /// A negative number's width shows in hexadecimal: -1 is "FFFFFFFF".
    template <class Number>
    using Stored =
        std::conditional_t<std::is_unsigned_v<Number>, std::uint64_t,
                           std::conditional_t<(sizeof(Number) > sizeof(std::int32_t)), std::int64_t, std::int32_t>>;

    Value m_value;
};

/// Fills "{0}", "{1:#,0}", "{2,8:N2}"; "{{" and "}}" are braces. None when the pattern is damaged or an argument is
/// missing.
std::optional<std::string> TryFormat(std::string_view pattern, std::span<const FormatArgument> arguments);

/// As TryFormat, but a damaged pattern, which may come from a table, is shown as it stands.
std::string Format(std::string_view pattern, std::span<const FormatArgument> arguments);

template <class... Arguments>
    requires(std::convertible_to<const Arguments&, FormatArgument> && ...)
std::optional<std::string> TryFormat(std::string_view pattern, const Arguments&... arguments) {
    const std::array<FormatArgument, sizeof...(Arguments)> list{FormatArgument(arguments)...};
    return TryFormat(pattern, std::span<const FormatArgument>(list));
}

template <class... Arguments>
    requires(std::convertible_to<const Arguments&, FormatArgument> && ...)
std::string Format(std::string_view pattern, const Arguments&... arguments) {
    const std::array<FormatArgument, sizeof...(Arguments)> list{FormatArgument(arguments)...};
    return Format(pattern, std::span<const FormatArgument>(list));
}

/// One value as text: ToText(0.5f), ToText(1234, "#,0"). With a damaged pattern it is written as without one.
std::string ToText(const FormatArgument& value, std::string_view pattern = {});

} // namespace engine
