#include "engine/base/Utf16.h"

#include <cstdint>

namespace engine {

char32_t ReadCodePoint(std::string_view text, std::size_t& position) {
    const auto lead = static_cast<std::uint8_t>(text[position++]);
    if (lead < 0x80) return lead;
    if (lead < 0xC2 || lead > 0xF4) return ReplacementCharacter;

    const int followers = lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
    char32_t codePoint = lead & (0x3F >> followers);
    for (int index = 0; index < followers; ++index) {
        if (position == text.size()) return ReplacementCharacter;
        const auto next = static_cast<std::uint8_t>(text[position]);
        // Only the first follower can make the form too long, a surrogate or too large.
        const std::uint8_t least = index > 0 ? 0x80 : lead == 0xE0 ? 0xA0 : lead == 0xF0 ? 0x90 : 0x80;
        const std::uint8_t most = index > 0 ? 0xBF : lead == 0xED ? 0x9F : lead == 0xF4 ? 0x8F : 0xBF;
        if (next < least || next > most) return ReplacementCharacter;
        codePoint = (codePoint << 6) | (next & 0x3F);
        ++position;
    }
    return codePoint;
}

void AppendUtf8(std::string& text, char32_t codePoint) {
    if (codePoint > 0x10FFFF || (codePoint >= 0xD800 && codePoint < 0xE000)) codePoint = ReplacementCharacter;
    if (codePoint < 0x80) {
        text += static_cast<char>(codePoint);
        return;
    }
    const int followers = codePoint < 0x800 ? 1 : codePoint < 0x10000 ? 2 : 3;
    constexpr std::uint8_t Leads[] = {0, 0xC0, 0xE0, 0xF0};
    text += static_cast<char>(Leads[followers] | (codePoint >> (6 * followers)));
    for (int index = followers - 1; index >= 0; --index) {
        text += static_cast<char>(0x80 | ((codePoint >> (6 * index)) & 0x3F));
    }
}

std::size_t Utf16Length(std::string_view text) {
    std::size_t length = 0;
    for (char32_t codePoint : CodePoints(text))
        length += Utf16Units(codePoint);
    return length;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    for (char32_t codePoint : CodePoints(text)) {
        if (Utf16Units(codePoint) == 1) {
            units += static_cast<char16_t>(codePoint);
            continue;
        }
        units += static_cast<char16_t>(0xD800 + ((codePoint - 0x10000) >> 10));
        units += static_cast<char16_t>(0xDC00 + (codePoint & 0x3FF));
    }
    return units;
}

std::string ToUtf8(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (std::size_t unit = 0; unit < text.size();) {
        const char32_t codePoint = CodePointAt(text, unit);
        AppendUtf8(bytes, codePoint);
        unit += Utf16Units(codePoint);
    }
    return bytes;
}

std::string Utf16Substring(std::string_view text, std::size_t start, std::size_t length) {
    const std::size_t end = length > std::string_view::npos - start ? std::string_view::npos : start + length;
    std::string part;
    std::size_t unit = 0;
    for (char32_t codePoint : CodePoints(text)) {
        const std::size_t next = unit + Utf16Units(codePoint);
        if (next > end) break;
        if (unit >= start) AppendUtf8(part, codePoint);
        unit = next;
    }
    return part;
}

} // namespace engine
