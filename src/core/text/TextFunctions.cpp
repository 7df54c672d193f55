/*
 * Offers small text helpers that answer odd input with a fallback or a replacement instead of an
 * error: default texts, a test for number characters, percent escapes and clean-up of UTF-8. They
 * share no state.
 */
#include "core/text/TextFunctions.h"

#include "engine/base/Utf16.h"

#include <algorithm>
#include <ctime>

namespace game::SundriesFunc {

namespace {

// Works for negative `char` values too, for which `std::isdigit` is undefined.
bool IsDigit(char letter) {
    return letter >= '0' && letter <= '9';
}

} // namespace

std::string GetSafeString(const engine::NullableText& text, std::string_view replacement) {
    return engine::IsNoneOrEmpty(text) ? std::string(replacement) : *text;
}

bool IsNumber(std::string_view text) {
    // Signs fail the test below, so "-5" is refused, while "1.2.3" passes.
    if (text.empty() || text.front() == 'E' || text.front() == 'e') return false;
    return std::all_of(text.begin(), text.end(),
                       [](char letter) { return IsDigit(letter) || letter == '.' || letter == 'E' || letter == 'e'; });
}

std::int64_t GetCurrentTimestamp() {
    return std::time(nullptr);
}

std::string GetCustomEscapedText(std::string_view text) {
    constexpr std::string_view Digits = "0123456789ABCDEF";
    constexpr std::string_view Plain = "-._~";
    std::string escaped;
    for (const char letter : text) {
        const bool isLetter = (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z');
        if (isLetter || IsDigit(letter) || Plain.find(letter) != std::string_view::npos) {
            escaped += letter;
            continue;
        }
        // `char` may be signed, and a negative one would give a negative index after the shift.
        // Escaping goes byte by byte, so "é" in UTF-8 becomes "%C3%A9".
        const auto byte = static_cast<unsigned char>(letter);
        escaped += {'%', Digits[byte >> 4], Digits[byte & 15]};
    }
    return escaped;
}

std::string ConvertByteArrayToUTF8String(std::string_view bytes) {
    constexpr std::string_view Utf8Mark = "\xEF\xBB\xBF";
    if (bytes.size() > Utf8Mark.size() && bytes.starts_with(Utf8Mark)) bytes.remove_prefix(Utf8Mark.size());
    // The way through UTF-16 and back is what puts U+FFFD in place of invalid bytes.
    return engine::ToUtf8(engine::ToUtf16(bytes));
}

} // namespace game::SundriesFunc
