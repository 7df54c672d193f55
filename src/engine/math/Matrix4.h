/// A 4 by 4 matrix for column vectors, stored column by column as OpenGL takes it.
#pragma once

#include "engine/math/Quaternion.h"
#include "engine/math/Vector4.h"

#include <array>

namespace engine {

struct Matrix4 {
    std::array<float, 16> values{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    /// Scales, then turns, then moves.
    static Matrix4 Transform(const Vector3& position, const Quaternion& rotation, const Vector3& scale);

    /// From the left-handed view space (z forward) to OpenGL's clip space. The field of view is vertical, in degrees.
    static Matrix4 Perspective(float fieldOfView, float aspect, float nearPlane, float farPlane);
    static Matrix4 Orthographic(float left, float right, float bottom, float top, float nearPlane, float farPlane);

    constexpr float& At(int row, int column) { return values[static_cast<std::size_t>(column * 4 + row)]; }
    constexpr float At(int row, int column) const { return values[static_cast<std::size_t>(column * 4 + row)]; }
    constexpr Vector4 Column(int column) const { return {At(0, column), At(1, column), At(2, column), At(3, column)}; }
    constexpr Vector4 Row(int row) const { return {At(row, 0), At(row, 1), At(row, 2), At(row, 3)}; }
    constexpr Vector3 Position() const { return Column(3).XYZ(); }

    /// Moves, turns and scales a point; for matrices without projection.
    constexpr Vector3 Point(const Vector3& point) const { return Direction(point) + Position(); }

    /// Turns and scales, but does not move.
    constexpr Vector3 Direction(const Vector3& direction) const {
        return Column(0).XYZ() * direction.x + Column(1).XYZ() * direction.y + Column(2).XYZ() * direction.z;
    }

    /// With the division by w, for matrices with projection.
    constexpr Vector3 Project(const Vector3& point) const {
        return Point(point) / Dot(Row(3), {point.x, point.y, point.z, 1.0f});
    }

    constexpr bool operator==(const Matrix4&) const = default;
};

Matrix4 operator*(const Matrix4& a, const Matrix4& b);
Vector4 operator*(const Matrix4& a, const Vector4& b);

/// A matrix that flattens space, such as one with a scale of zero, gives all zeros: every point then maps to zero.
Matrix4 Inverse(const Matrix4& a);

} // namespace engine
