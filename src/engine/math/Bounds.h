/// A box along the axes of its space, edges included.
#pragma once

#include "engine/math/Matrix4.h"

#include <limits>

namespace engine {

// An axis on which min exceeds max makes the whole box empty. Where min equals max it is flat, yet
// still holds its points.
struct Bounds {
    Vector3 min;
    Vector3 max;

    /// Holds nothing; grows to exactly what it then encloses.
    static constexpr Bounds Nothing() {
        constexpr float Infinity = std::numeric_limits<float>::infinity();
        // Turned inside out, so that the first point enclosed replaces both corners: a finite
        // number is below infinity and above its negative.
        return {{Infinity, Infinity, Infinity}, {-Infinity, -Infinity, -Infinity}};
    }

    // `size` is the full edge length, not half of it. A negative one gives an empty box.
    static constexpr Bounds FromCenter(const Vector3& center, const Vector3& size) {
        return {center - size / 2.0f, center + size / 2.0f};
    }

    // Ask IsNothing first: for Nothing() this adds opposite infinities, which gives NaN.
    constexpr Vector3 Center() const { return (min + max) / 2.0f; }
    constexpr Vector3 Size() const { return max - min; }
    constexpr bool IsNothing() const { return min.x > max.x || min.y > max.y || min.z > max.z; }

    constexpr void Enclose(const Vector3& point) {
        min = {std::min(min.x, point.x), std::min(min.y, point.y), std::min(min.z, point.z)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y), std::max(max.z, point.z)};
    }

    constexpr void Merge(const Bounds& other) {
        // Enclosing the corners of Nothing() would stretch this box to infinity.
        if (other.IsNothing()) return;
        Enclose(other.min);
        Enclose(other.max);
    }

    constexpr bool Contains(const Vector3& point) const {
        return point.x >= min.x && point.x <= max.x && point.y >= min.y && point.y <= max.y && point.z >= min.z &&
               point.z <= max.z;
    }

    // Boxes that merely share a face, an edge or a corner overlap too.
    constexpr bool Overlaps(const Bounds& other) const {
        return min.x <= other.max.x && max.x >= other.min.x && min.y <= other.max.y && max.y >= other.min.y &&
               min.z <= other.max.z && max.z >= other.min.z;
    }

    /// The box around this one after a matrix without projection.
    Bounds Transformed(const Matrix4& matrix) const;

    constexpr bool operator==(const Bounds&) const = default;
};

} // namespace engine
