/// A point or direction in the left-handed world: x right, y up, z forward.
#pragma once

#include "engine/math/Vector2.h"

namespace engine {

// Three floats, zero by default. That zero also serves as the answer for "no direction", which the
// rotation functions test for.
struct Vector3 {
    float x = 0.0f;
    float y = 0.0f;
    float z = 0.0f;

    static constexpr Vector3 One() { return {1.0f, 1.0f, 1.0f}; }
    static constexpr Vector3 Right() { return {1.0f, 0.0f, 0.0f}; }
    static constexpr Vector3 Up() { return {0.0f, 1.0f, 0.0f}; }
    static constexpr Vector3 Forward() { return {0.0f, 0.0f, 1.0f}; }

    constexpr Vector2 XY() const { return {x, y}; }

    // Exact, component by component. It suits the test for the zero that `Normalize` returns, not
    // the comparison of computed points.
    constexpr bool operator==(const Vector3&) const = default;

    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    constexpr Vector3& operator+=(const Vector3& other) { return *this = {x + other.x, y + other.y, z + other.z}; }
    constexpr Vector3& operator-=(const Vector3& other) { return *this = {x - other.x, y - other.y, z - other.z}; }
    constexpr Vector3& operator*=(float factor) { return *this = {x * factor, y * factor, z * factor}; }
    constexpr Vector3& operator/=(float divisor) { return *this = {x / divisor, y / divisor, z / divisor}; }
};

constexpr Vector3 operator+(Vector3 a, const Vector3& b) {
    return a += b;
}
constexpr Vector3 operator-(Vector3 a, const Vector3& b) {
    return a -= b;
}
constexpr Vector3 operator*(Vector3 a, float factor) {
    return a *= factor;
}
constexpr Vector3 operator*(float factor, Vector3 a) {
    return a *= factor;
}
constexpr Vector3 operator/(Vector3 a, float divisor) {
    return a /= divisor;
}

/// Component by component.
constexpr Vector3 Scale(const Vector3& a, const Vector3& b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
}

// For two vectors of length 1 this is the cosine of the angle between them: 0 at right angles, -1
// when opposite.
constexpr float Dot(const Vector3& a, const Vector3& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}

/// Right and up give forward.
constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    // The order matters: Right x Up is (0, 0, 1), Up x Right is (0, 0, -1). Parallel vectors give
    // zero.
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

constexpr float LengthSquared(const Vector3& a) {
    return Dot(a, a);
}
inline float Length(const Vector3& a) {
    return std::sqrt(LengthSquared(a));
}
inline float Distance(const Vector3& a, const Vector3& b) {
    return Length(b - a);
}

/// A vector too short to have a direction gives zero.
inline Vector3 Normalize(const Vector3& a) {
    const float length = Length(a);
    // Below this limit rounding would rule the direction. A not-a-number length fails the test as
    // well and gives zero.
    return length > 0.00001f ? a / length : Vector3{};
}

constexpr Vector3 Lerp(const Vector3& from, const Vector3& to, float factor) {
    return from + (to - from) * Clamp01(factor);
}

// True when no component is infinite or not-a-number.
inline bool IsFinite(const Vector3& a) {
    return std::isfinite(a.x) && std::isfinite(a.y) && std::isfinite(a.z);
}

/// Degrees between two directions, 0 to 180; 0 when one of them is zero.
inline float Angle(const Vector3& from, const Vector3& to) {
    // One root serves for both lengths, so neither vector has to be normalized first.
    const float lengths = std::sqrt(LengthSquared(from) * LengthSquared(to));
    // Written as a negation so that not-a-number ends here too.
    if (!(lengths > 0.0f)) return 0.0f;
    // Rounding can lift the cosine of parallel vectors just above 1, where `acos` has no answer.
    return Degrees(std::acos(Clamp(Dot(from, to) / lengths, -1.0f, 1.0f)));
}

} // namespace engine
