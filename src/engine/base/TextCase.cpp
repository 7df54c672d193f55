#include "engine/base/TextCase.h"

#include "engine/base/Utf16.h"

#include <utf8proc.h>

namespace engine {

namespace {

/// Keys and paths are compared by these: no other letter may become an ASCII one, as the dotted I would. The sharp s
/// has no capital in the fonts.
char32_t OtherCase(char32_t letter, utf8proc_int32_t (*convert)(utf8proc_int32_t)) {
    constexpr char32_t LastAscii = 0x7F, SharpS = 0xDF;
    const auto other = static_cast<char32_t>(convert(static_cast<utf8proc_int32_t>(letter)));
    return letter == SharpS || (letter > LastAscii && other <= LastAscii) ? letter : other;
}

char32_t Lower(char32_t letter) {
    return OtherCase(letter, utf8proc_tolower);
}

char32_t Upper(char32_t letter) {
    return OtherCase(letter, utf8proc_toupper);
}

std::string Convert(std::string_view text, char32_t (*convert)(char32_t)) {
    std::string converted;
    converted.reserve(text.size());
    for (char32_t letter : CodePoints(text))
        AppendUtf8(converted, convert(letter));
    return converted;
}

} // namespace

std::string ToUpper(std::string_view text) {
    return Convert(text, Upper);
}

std::string ToLower(std::string_view text) {
    return Convert(text, Lower);
}

bool EqualsIgnoreCase(std::string_view left, std::string_view right) {
    std::size_t leftPosition = 0, rightPosition = 0;
    while (leftPosition < left.size() && rightPosition < right.size()) {
        if (Upper(ReadCodePoint(left, leftPosition)) != Upper(ReadCodePoint(right, rightPosition))) return false;
    }
    return leftPosition == left.size() && rightPosition == right.size();
}

} // namespace engine
