/// Values for files, written so that the very same is read again. Players see NumberFormat's numbers.
#pragma once

#include <charconv>
#include <string>
#include <string_view>

namespace engine {

template <class Number>
std::string ExactText(Number value) {
    char digits[40];
    return {digits, std::to_chars(digits, digits + sizeof(digits), value).ptr};
}

/// What can't stand in quotes as it is, and in the same order the letters that mean it behind a backslash.
inline constexpr std::string_view EscapedLetters = "\n\r\t\"\\", EscapeSigns = "nrt\"\\";

/// In quotes and in one line.
inline std::string QuotedText(std::string_view text) {
    std::string quoted = "\"";
    for (const char letter : text) {
        if (const size_t place = EscapedLetters.find(letter); place != std::string_view::npos)
            (quoted += '\\') += EscapeSigns[place];
        else
            quoted += letter;
    }
    return quoted + '"';
}

} // namespace engine
