/// Plain number helpers that the value types and the game's formulas share. Everything is 32-bit float.
#pragma once

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace engine {

inline constexpr float Pi = std::numbers::pi_v<float>;

constexpr float Radians(float degrees) {
    return degrees * (Pi / 180.0f);
}
constexpr float Degrees(float radians) {
    return radians * (180.0f / Pi);
}

/// Below low gives low, else above high gives high. Unlike std::clamp it is defined for low > high.
template <typename T>
constexpr T Clamp(T value, T low, T high) {
    if (value < low) return low;
    return high < value ? high : value;
}

/// Not-a-number gives 0, so that a ratio over nothing never spreads.
constexpr float Clamp01(float value) {
    return value > 0.0f ? (value < 1.0f ? value : 1.0f) : 0.0f;
}

/// The factor is clamped to 0..1.
constexpr float Lerp(float from, float to, float factor) {
    return from + (to - from) * Clamp01(factor);
}

/// Wraps a value into 0 (in) to length (out).
inline float Repeat(float value, float length) {
    return Clamp(value - std::floor(value / length) * length, 0.0f, length);
}

/// The short way from one angle to another, in degrees: above -180, up to 180.
inline float DeltaAngle(float from, float to) {
    const float delta = Repeat(to - from, 360.0f);
    return delta > 180.0f ? delta - 360.0f : delta;
}

/// Takes the short way round; degrees. The factor is clamped to 0..1.
inline float LerpAngle(float from, float to, float factor) {
    return from + DeltaAngle(from, to) * Clamp01(factor);
}

/// Equal but for rounding.
inline bool Approximately(float a, float b) {
    const float larger = std::max(std::abs(a), std::abs(b));
    return std::abs(b - a) < std::max(0.000001f * larger, 8.0f * std::numeric_limits<float>::denorm_min());
}

} // namespace engine
