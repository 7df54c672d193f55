/// The way along which sliders and scrollbars run.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/widgets/Pointer.h"

namespace engine {

/// The way from 0 to 1.
enum class SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENGINE_ENUM(SlideDirection)

constexpr Axis AxisOf(SlideDirection direction) {
    return direction <= SlideDirection::RightToLeft ? Axis::Horizontal : Axis::Vertical;
}
constexpr bool IsBackwards(SlideDirection direction) {
    return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}

/// Moves the rectangle's anchors to a part of its parent, both numbers from 0 to 1 along the direction.
void PlaceAlong(CanvasRect& rect, SlideDirection direction, float from, float to);

/// How far along the track a point of the screen lies, from 0 to 1 but not held there. None where it can't be seen.
std::optional<float> PositionAlong(const CanvasRect& track, SlideDirection direction, const Vector2& screenPoint);

} // namespace engine
