/// A rotation. Angles are degrees; `a * b` turns by b first.
#pragma once

#include "engine/math/Vector3.h"

#include <optional>

namespace engine {

struct Quaternion {
    float x = 0.0f;
    float y = 0.0f;
    float z = 0.0f;
    float w = 1.0f;

    /// A positive turn about up moves forward towards right. A zero axis gives no turn.
    static Quaternion AngleAxis(float degrees, const Vector3& axis);

    /// Turns about z, then x, then y.
    static Quaternion Euler(const Vector3& degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }

    /// The smallest rotation that turns one direction into the other.
    static Quaternion FromTo(const Vector3& from, const Vector3& to);

    /// The rotation whose forward axis lies along the direction. A zero or non-finite direction has none, so write
    /// `rotation = Quaternion::LookAlong(direction).value_or(rotation)`.
    static std::optional<Quaternion> LookAlong(const Vector3& direction, const Vector3& up = Vector3::Up());

    /// From the three axes, each of length 1 and at right angles.
    static Quaternion FromAxes(const Vector3& right, const Vector3& up, const Vector3& forward);

    /// The angles that `Euler` takes, each from 0 to 360. A hair below 0 stays there, lest noise read as a full turn.
    Vector3 EulerAngles() const;

    constexpr bool operator==(const Quaternion&) const = default;
};

constexpr Quaternion operator*(const Quaternion& a, const Quaternion& b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y + a.y * b.w + a.z * b.x - a.x * b.z,
            a.w * b.z + a.z * b.w + a.x * b.y - a.y * b.x, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

/// Turns a point or direction.
constexpr Vector3 operator*(const Quaternion& rotation, const Vector3& point) {
    const Vector3 axis{rotation.x, rotation.y, rotation.z};
    const Vector3 twice = Cross(axis, point) * 2.0f;
    return point + twice * rotation.w + Cross(axis, twice);
}

constexpr float Dot(const Quaternion& a, const Quaternion& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

/// The turn back.
constexpr Quaternion Inverse(const Quaternion& a) {
    return {-a.x, -a.y, -a.z, a.w};
}

/// Length 1 again; what has no length becomes no turn.
Quaternion Normalize(const Quaternion& a);

/// Degrees between two rotations, 0 to 180.
float Angle(const Quaternion& a, const Quaternion& b);

/// Even turning speed, the short way. The factor is clamped to 0..1.
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float factor);

} // namespace engine
