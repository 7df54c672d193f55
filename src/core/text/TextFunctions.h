/// Texts built, read and escaped without ever failing.
#pragma once

#include "engine/base/NullableText.h"
#include "engine/base/NumberFormat.h"
#include "engine/base/NumberParse.h"
#include "engine/classes/EnumTable.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace game::SundriesFunc {

/// Fills a format; empty when the format is damaged or needs more arguments.
inline std::string SafeStringFormat(std::string_view format, std::span<const engine::FormatArgument> arguments) {
    return engine::TryFormat(format, arguments).value_or("");
}

/// Empty also when one of the arguments is an absent text.
template <class... Arguments>
    requires(std::convertible_to<const Arguments&, engine::FormatArgument> && ...)
std::string SafeStringFormat(std::string_view format, const Arguments&... arguments) {
    const auto isAbsent = [](const auto& argument) {
        if constexpr (std::is_same_v<decltype(argument), const engine::NullableText&>) return !argument;
        return false;
    };
    if ((isAbsent(arguments) || ...)) return {};
    return engine::TryFormat(format, arguments...).value_or("");
}

/// The text, or what replaces an absent or empty one.
std::string GetSafeString(const engine::NullableText& text, std::string_view replacement = "");

/// Whether a text is made of digits, "." and, not at its start, "E" or "e". It need not be a number for that.
bool IsNumber(std::string_view text);

/// Whether an enumeration has a member of that name or value.
template <class Enumeration>
bool IsEnum(std::string_view name) {
    return engine::EnumFromText<Enumeration>(name).has_value();
}
template <class Enumeration>
bool IsEnum(std::underlying_type_t<Enumeration> value) {
    return EnumTableOf(Enumeration{}).NameOf(value) != nullptr;
}

/// Reads a member's name, or digits, for which there need be no member.
template <class Enumeration>
std::optional<Enumeration> ParseEnum(std::string_view text) {
    if (const std::optional<Enumeration> member = engine::EnumFromText<Enumeration>(text)) return member;
    if (!IsNumber(text)) return std::nullopt;
    const std::optional<std::int64_t> value = engine::ParseInt64(text);
    if (!value || !std::in_range<std::underlying_type_t<Enumeration>>(*value)) return std::nullopt;
    return static_cast<Enumeration>(*value);
}

/// A 64-bit number as logs and tools take it: plain digits.
std::string ToLongString(std::integral auto value) {
    return engine::ToText(value);
}

/// Whole seconds since 1970, by the device's clock.
std::int64_t GetCurrentTimestamp();

/// For a part of a web address: all but letters, digits and "-._~" becomes "%" and two digits.
std::string GetCustomEscapedText(std::string_view text);

/// Downloaded bytes as text: without the mark that says UTF-8, and with U+FFFD for what isn't.
std::string ConvertByteArrayToUTF8String(std::string_view bytes);

} // namespace game::SundriesFunc
