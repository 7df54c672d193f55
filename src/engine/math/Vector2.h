/// A point or direction on a plane: x right, y up.
#pragma once

#include "engine/math/Scalar.h"

namespace engine {

// Two plain floats, zero by default. Operators work on both components, and the free ones are
// built on the assigning ones.
struct Vector2 {
    float x = 0.0f;
    float y = 0.0f;

    // Exact comparison, without the tolerance of `Approximately`; a vector holding not-a-number
    // doesn't even equal itself.
    constexpr bool operator==(const Vector2&) const = default;

    constexpr Vector2 operator-() const { return {-x, -y}; }
    constexpr Vector2& operator+=(const Vector2& other) { return *this = {x + other.x, y + other.y}; }
    // The new value is complete before it is stored, so `v -= v` gives zero.
    constexpr Vector2& operator-=(const Vector2& other) { return *this = {x - other.x, y - other.y}; }
    constexpr Vector2& operator*=(float factor) { return *this = {x * factor, y * factor}; }
    constexpr Vector2& operator/=(float divisor) { return *this = {x / divisor, y / divisor}; }
};

// The left operand comes by value: that copy becomes the result.
constexpr Vector2 operator+(Vector2 a, const Vector2& b) {
    return a += b;
}
constexpr Vector2 operator-(Vector2 a, const Vector2& b) {
    return a -= b;
}
constexpr Vector2 operator*(Vector2 a, float factor) {
    return a *= factor;
}
constexpr Vector2 operator*(float factor, Vector2 a) {
    return a *= factor;
}
constexpr Vector2 operator/(Vector2 a, float divisor) {
    return a /= divisor;
}

/// Component by component.
constexpr Vector2 Scale(const Vector2& a, const Vector2& b) {
    return {a.x * b.x, a.y * b.y};
}

constexpr float Dot(const Vector2& a, const Vector2& b) {
    return a.x * b.x + a.y * b.y;
}
// Enough for comparing lengths, without the root.
constexpr float LengthSquared(const Vector2& a) {
    return Dot(a, a);
}
inline float Length(const Vector2& a) {
    return std::sqrt(LengthSquared(a));
}
inline float Distance(const Vector2& a, const Vector2& b) {
    return Length(b - a);
}

/// A vector too short to have a direction gives zero.
inline Vector2 Normalize(const Vector2& a) {
    const float length = Length(a);
    // Not-a-number fails the comparison too and gives zero.
    return length > 0.00001f ? a / length : Vector2{};
}

// A factor of not-a-number gives `from`, as `Clamp01` makes it 0.
constexpr Vector2 Lerp(const Vector2& from, const Vector2& to, float factor) {
    return from + (to - from) * Clamp01(factor);
}

} // namespace engine
