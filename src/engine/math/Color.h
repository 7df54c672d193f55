/// Colours as floats (0 to 1) and as bytes, and their HTML form.
#pragma once

#include "engine/math/Scalar.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// Nothing here clamps the channels, so sums and products may leave 0 to 1 until Color32 brings
// them back.
struct Color {
    float r = 0.0f;
    float g = 0.0f;
    float b = 0.0f;
    float a = 0.0f;

    /// Fully transparent black.
    constexpr Color() = default;
    // Opaque unless told otherwise, whereas a Color made without arguments is transparent.
    constexpr Color(float red, float green, float blue, float alpha = 1.0f) : r(red), g(green), b(blue), a(alpha) {}

    static constexpr Color White() { return {1.0f, 1.0f, 1.0f}; }
    static constexpr Color Black() { return {0.0f, 0.0f, 0.0f}; }
    static constexpr Color Clear() { return {}; }

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    constexpr bool operator==(const Color&) const = default;
};

// The operators treat alpha like the other channels: adding two opaque colours gives an alpha of
// 2.
constexpr Color operator+(const Color& a, const Color& b) {
    return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a};
}
constexpr Color operator-(const Color& a, const Color& b) {
    return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a};
}
// Channel by channel, so White leaves the other colour unchanged.
constexpr Color operator*(const Color& a, const Color& b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}
// Also scales alpha: half of an opaque colour is half transparent. Use WithAlpha to put it back.
constexpr Color operator*(const Color& a, float factor) {
    return {a.r * factor, a.g * factor, a.b * factor, a.a * factor};
}

// A factor outside 0 to 1 gives the nearer end, never a colour beyond it.
constexpr Color Lerp(const Color& from, const Color& to, float factor) {
    return from + (to - from) * Clamp01(factor);
}

struct Color32 {
    std::uint8_t r = 0;
    std::uint8_t g = 0;
    std::uint8_t b = 0;
    std::uint8_t a = 0;

    constexpr Color32() = default;
    constexpr Color32(std::uint8_t red, std::uint8_t green, std::uint8_t blue, std::uint8_t alpha = 255)
        : r(red), g(green), b(blue), a(alpha) {}

    /// Clamped to 0..1, then to the nearest byte.
    constexpr explicit Color32(const Color& color)
        : r(Byte(color.r)), g(Byte(color.g)), b(Byte(color.b)), a(Byte(color.a)) {}

    // Dividing by 255 maps the full byte to exactly 1. A byte turned into a float and back comes
    // out the same.
    constexpr explicit operator Color() const { return {r / 255.0f, g / 255.0f, b / 255.0f, a / 255.0f}; }

    /// Reads 3, 4, 6 or 8 hexadecimal digits, red first, with or without "#". Without alpha digits it is opaque.
    static std::optional<Color32> FromHtml(std::string_view text);

    /// "RRGGBB" and "RRGGBBAA", without "#".
    std::string ToHtmlRgb() const;
    std::string ToHtmlRgba() const;

    constexpr bool operator==(const Color32&) const = default;

private:
    // Clamping comes first, since a float outside the byte's range has no defined conversion. The
    // cast cuts off, so adding a half rounds: 0.5 gives 127.5, then 128.
    static constexpr std::uint8_t Byte(float value) {
        return static_cast<std::uint8_t>(Clamp01(value) * 255.0f + 0.5f);
    }
};

} // namespace engine
