/// Four floats: shader values, and points before the division by w.
#pragma once

#include "engine/math/Vector3.h"

namespace engine {

// Here w starts at 0, unlike in Quaternion, so a default Vector4 is all zero.
struct Vector4 {
    float x = 0.0f;
    float y = 0.0f;
    float z = 0.0f;
    float w = 0.0f;

    // Drops w and doesn't divide by it; a projected point needs that division first.
    constexpr Vector3 XYZ() const { return {x, y, z}; }

    constexpr bool operator==(const Vector4&) const = default;

    constexpr Vector4 operator+(const Vector4& other) const {
        return {x + other.x, y + other.y, z + other.z, w + other.w};
    }
    constexpr Vector4 operator-(const Vector4& other) const {
        return {x - other.x, y - other.y, z - other.z, w - other.w};
    }
    constexpr Vector4 operator*(float factor) const { return {x * factor, y * factor, z * factor, w * factor}; }
};

constexpr float Dot(const Vector4& a, const Vector4& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

// All four components move in a straight line, w too. For rotations `Slerp` keeps the length at 1.
constexpr Vector4 Lerp(const Vector4& from, const Vector4& to, float factor) {
    return from + (to - from) * Clamp01(factor);
}

} // namespace engine
