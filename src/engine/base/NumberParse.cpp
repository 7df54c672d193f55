/*
 * Reads numbers and flags from text and answers none unless the whole text, apart from blanks at
 * its ends, is a value. Integers and floating numbers share WithoutPlus, which prepares the text
 * for std::from_chars; floating ones also pass a check of their characters and lose their group
 * signs. Nothing throws on bad input.
 */
#include "engine/base/NumberParse.h"

#include <charconv>
#include <cmath>
#include <limits>
#include <string>

#include "engine/base/TextCase.h"

namespace engine {

namespace {

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view Blanks = " \t\n\v\f\r";
    const std::size_t first = text.find_first_not_of(Blanks);
    // Empty or blank text ends here, as the subtraction below needs a real position.
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

/// What std::from_chars takes: no blanks and no "+". Empty for "+-5".
std::string_view WithoutPlus(std::string_view text) {
    text = Trimmed(text);
    if (!text.starts_with('+')) return text;
    text.remove_prefix(1);
    // Dropping the plus alone would let "+-5" pass as -5.
    return text.starts_with('-') ? std::string_view() : text;
}

template <class Number>
std::optional<Number> ParseInteger(std::string_view text) {
    text = WithoutPlus(text);
    Number value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Text left over is an error, and so is overflow: "12a" and "1,000" give none.
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

/// Drops the group signs between the first digit and the point or exponent.
std::string WithoutGroups(std::string_view text) {
    std::string plain;
    plain.reserve(text.size());
    const std::size_t groupsEnd = text.find_first_of(".eE");
    for (std::size_t index = 0; index < text.size(); ++index) {
        // A comma elsewhere stays in and makes the parse stop there, so ",5" and "1.5,0" fail. The
        // size of groups isn't checked: "1,2" is 12.
        const bool isGroupSign = text[index] == ',' && index < groupsEnd && !plain.empty() && plain != "-";
        if (!isGroupSign) plain += text[index];
    }
    return plain;
}

template <class Number>
std::optional<Number> ParseFloating(std::string_view text) {
    text = WithoutPlus(text);
    // These names must match in case; a plus before them is already gone.
    if (text == "NaN") return std::numeric_limits<Number>::quiet_NaN();
    if (text == "Infinity") return std::numeric_limits<Number>::infinity();
    if (text == "-Infinity") return -std::numeric_limits<Number>::infinity();
    // std::from_chars knows further names, such as "inf".
    if (text.find_first_not_of("0123456789+-.,eE") != std::string_view::npos) return std::nullopt;

    const std::string plain = WithoutGroups(text);
    const char* const plainEnd = plain.data() + plain.size();
    Number value = 0;
    const auto [end, error] = std::from_chars(plain.data(), plainEnd, value);
    // On a range error std::from_chars still moves past the number, so this test holds for it too,
    // while "1.5.2" stops early and fails.
    if (end != plainEnd || plain.empty()) return std::nullopt;
    if (error == std::errc()) return value;
    if (error != std::errc::result_out_of_range) return std::nullopt;

    // Too small for the type is 0; only too large is an error.
    long double wide = 0;
    // The wider type tells the two range errors apart: as a float, "1e-60" gives 0 and "1e60"
    // none.
    const bool isSmall = std::from_chars(plain.data(), plainEnd, wide).ec == std::errc() && std::fabs(wide) < 1;
    return isSmall ? std::optional<Number>(Number(0)) : std::nullopt;
}

} // namespace

std::optional<std::int32_t> ParseInt32(std::string_view text) {
    return ParseInteger<std::int32_t>(text);
}

std::optional<std::int64_t> ParseInt64(std::string_view text) {
    return ParseInteger<std::int64_t>(text);
}

std::optional<float> ParseFloat(std::string_view text) {
    return ParseFloating<float>(text);
}

std::optional<double> ParseDouble(std::string_view text) {
    return ParseFloating<double>(text);
}

std::optional<bool> ParseBool(std::string_view text) {
    // "1" and "0" are not flags here; they give none.
    text = Trimmed(text);
    if (EqualsIgnoreCase(text, "true")) return true;
    if (EqualsIgnoreCase(text, "false")) return false;
    return std::nullopt;
}

} // namespace engine
