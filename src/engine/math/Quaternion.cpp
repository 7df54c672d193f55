#include "engine/math/Quaternion.h"

namespace engine {

Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
    const Vector3 unit = Normalize(axis);
    if (unit == Vector3{}) return {};

    const float half = Radians(degrees) / 2.0f;
    const Vector3 part = unit * std::sin(half);
    return {part.x, part.y, part.z, std::cos(half)};
}

Quaternion Quaternion::Euler(const Vector3& degrees) {
    return AngleAxis(degrees.y, Vector3::Up()) * AngleAxis(degrees.x, Vector3::Right()) *
           AngleAxis(degrees.z, Vector3::Forward());
}

Quaternion Quaternion::FromTo(const Vector3& from, const Vector3& to) {
    const Vector3 start = Normalize(from);
    const Vector3 end = Normalize(to);
    if (start == Vector3{} || end == Vector3{}) return {};

    const float cosine = Dot(start, end);
    if (cosine < -0.999999f) {
        // Opposite directions leave the axis open: any one at right angles does.
        const Vector3 axis = Cross(start, std::abs(start.y) < 0.9f ? Vector3::Up() : Vector3::Right());
        return AngleAxis(180.0f, axis);
    }
    const Vector3 axis = Cross(start, end);
    return engine::Normalize(Quaternion{axis.x, axis.y, axis.z, 1.0f + cosine});
}

std::optional<Quaternion> Quaternion::LookAlong(const Vector3& direction, const Vector3& up) {
    const Vector3 forward = Normalize(direction);
    if (!IsFinite(forward) || forward == Vector3{}) return std::nullopt;

    const Vector3 right = Normalize(Cross(up, forward));
    if (!IsFinite(right) || right == Vector3{}) return FromTo(Vector3::Forward(), forward);
    return FromAxes(right, Cross(forward, right), forward);
}

Quaternion Quaternion::FromAxes(const Vector3& right, const Vector3& up, const Vector3& forward) {
    // Four times the square of each component. The largest is taken by its root, the others from it, so that none
    // is divided by a number near zero.
    const float squareX = 1.0f + right.x - up.y - forward.z;
    const float squareY = 1.0f - right.x + up.y - forward.z;
    const float squareZ = 1.0f - right.x - up.y + forward.z;
    const float squareW = 1.0f + right.x + up.y + forward.z;

    const float largest = std::max({squareX, squareY, squareZ, squareW});
    Quaternion result;
    if (largest == squareW) {
        result = {up.z - forward.y, forward.x - right.z, right.y - up.x, squareW};
    } else if (largest == squareX) {
        result = {squareX, right.y + up.x, forward.x + right.z, up.z - forward.y};
    } else if (largest == squareY) {
        result = {right.y + up.x, squareY, up.z + forward.y, forward.x - right.z};
    } else {
        result = {forward.x + right.z, up.z + forward.y, squareZ, right.y - up.x};
    }
    return engine::Normalize(result);
}

Vector3 Quaternion::EulerAngles() const {
    const Vector3 forward = *this * Vector3::Forward();
    const float level = std::hypot(forward.x, forward.z);
    const float pitch = std::atan2(-forward.y, level);

    float yaw = std::atan2(forward.x, forward.z);
    if (level < 0.00001f) {
        // Looking straight up or down, turns about y and z are the same: all of it counts as y.
        const Vector3 right = *this * Vector3::Right();
        yaw = std::atan2(-right.z, right.x);
    }

    // What pitch and yaw leave over is the turn about z. Taken this way, all three always fit together.
    const Quaternion rest = Inverse(Euler(Degrees(pitch), Degrees(yaw), 0.0f)) * *this;
    const float roll = 2.0f * std::atan2(rest.z, rest.w);

    const auto positive = [](float radians) {
        constexpr float Noise = 0.005f;
        const float degrees = Degrees(radians);
        if (degrees < -Noise) return degrees + 360.0f;
        return degrees > 360.0f - Noise ? degrees - 360.0f : degrees;
    };
    return {positive(pitch), positive(yaw), positive(roll)};
}

Quaternion Normalize(const Quaternion& a) {
    const float length = std::sqrt(Dot(a, a));
    if (!(length > 0.0f)) return {};
    return {a.x / length, a.y / length, a.z / length, a.w / length};
}

float Angle(const Quaternion& a, const Quaternion& b) {
    const Quaternion between = Inverse(a) * b;
    const float sine = Length({between.x, between.y, between.z});
    return Degrees(2.0f * std::atan2(sine, std::abs(between.w)));
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float factor) {
    const float cosine = Dot(from, to);
    const float part = Clamp01(factor);
    float fromWeight = 1.0f - part;
    float toWeight = part;
    // Nearly equal rotations: the straight line is as good, and the sine is too small to divide by.
    if (std::abs(cosine) < 0.9995f) {
        const float angle = std::acos(std::abs(cosine));
        fromWeight = std::sin(fromWeight * angle) / std::sin(angle);
        toWeight = std::sin(toWeight * angle) / std::sin(angle);
    }
    if (cosine < 0.0f) toWeight = -toWeight;
    return Normalize(Quaternion{from.x * fromWeight + to.x * toWeight, from.y * fromWeight + to.y * toWeight,
                                from.z * fromWeight + to.z * toWeight, from.w * fromWeight + to.w * toWeight});
}

} // namespace engine
