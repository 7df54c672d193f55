/*
 * Converts byte colours from and to hexadecimal text, one channel after the other in the order
 * red, green, blue, alpha.
 */
#include "engine/math/Color.h"

#include <array>
#include <charconv>

namespace engine {

std::optional<Color32> Color32::FromHtml(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    const bool isShort = text.size() == 3 || text.size() == 4;
    if (!isShort && text.size() != 6 && text.size() != 8) return std::nullopt;

    const std::size_t digits = isShort ? 1 : 2;
    // Alpha starts opaque and is overwritten only when the text has a fourth channel.
    std::array<std::uint8_t, 4> channels{0, 0, 0, 255};
    for (std::size_t index = 0; index * digits < text.size(); ++index) {
        const char* start = text.data() + index * digits;
        const auto [end, error] = std::from_chars(start, start + digits, channels[index], 16);
        // The end is compared too, because from_chars stops quietly at the first bad character:
        // "1G" would pass as 1.
        if (error != std::errc() || end != start + digits) return std::nullopt;
        // Doubles the digit, as 17 is 0x11: 8 becomes 0x88, and F becomes 0xFF.
        if (isShort) channels[index] = static_cast<std::uint8_t>(channels[index] * 17);
    }
    return Color32(channels[0], channels[1], channels[2], channels[3]);
}

std::string Color32::ToHtmlRgb() const {
    return ToHtmlRgba().substr(0, 6);
}

std::string Color32::ToHtmlRgba() const {
    constexpr std::string_view Digits = "0123456789ABCDEF";
    std::string text;
    for (const std::uint8_t channel : {r, g, b, a}) {
        text += Digits[channel >> 4];
        text += Digits[channel & 15];
    }
    return text;
}

} // namespace engine
