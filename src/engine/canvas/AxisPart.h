/// The part of a size or place that lies along an axis, for code that does the same for both.
#pragma once

#include "engine/canvas/CanvasRect.h"

namespace engine {

inline float& Along(Vector2& vector, Axis axis) {
    return axis == Axis::Horizontal ? vector.x : vector.y;
}

inline float Along(const Vector2& vector, Axis axis) {
    return axis == Axis::Horizontal ? vector.x : vector.y;
}

} // namespace engine
