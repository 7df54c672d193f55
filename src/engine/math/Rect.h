/// A rectangle on a plane with y up. The left and lower edges belong to it, the right and upper ones don't.
#pragma once

#include "engine/math/Vector2.h"

namespace engine {

struct Rect {
    float x = 0.0f;
    float y = 0.0f;
    float width = 0.0f;
    float height = 0.0f;

    static constexpr Rect FromEdges(float left, float bottom, float right, float top) {
        return {left, bottom, right - left, top - bottom};
    }

    constexpr float Left() const { return x; }
    constexpr float Bottom() const { return y; }
    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vector2 Position() const { return {x, y}; }
    constexpr Vector2 Size() const { return {width, height}; }
    constexpr Vector2 Center() const { return {x + width / 2.0f, y + height / 2.0f}; }

    constexpr bool Contains(const Vector2& point) const {
        return point.x >= Left() && point.x < Right() && point.y >= Bottom() && point.y < Top();
    }

    /// Rectangles that only share an edge don't overlap.
    constexpr bool Overlaps(const Rect& other) const {
        return other.Right() > Left() && other.Left() < Right() && other.Top() > Bottom() && other.Bottom() < Top();
    }

    constexpr bool operator==(const Rect&) const = default;
};

} // namespace engine
