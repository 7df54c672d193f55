#include "engine/canvas/widgets/SlideDirection.h"
#include "engine/canvas/Canvas.h"

namespace engine {

ENUM_TABLE(SlideDirection, MEMBER(LeftToRight), MEMBER(RightToLeft), MEMBER(BottomToTop), MEMBER(TopToBottom))

void PlaceAlong(CanvasRect& rect, SlideDirection direction, float from, float to) {
    if (IsBackwards(direction)) {
        std::swap(from, to);
        from = 1.0f - from;
        to = 1.0f - to;
    }
    Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
    const bool isHorizontal = AxisOf(direction) == Axis::Horizontal;
    (isHorizontal ? min.x : min.y) = from;
    (isHorizontal ? max.x : max.y) = to;
    rect.SetAnchors(min, max);
}

std::optional<float> PositionAlong(const CanvasRect& track, SlideDirection direction, const Vector2& screenPoint) {
    const std::optional<Vector2> point = Canvas::ScreenToLocal(track.Owner(), screenPoint);
    const Rect area = track.Rectangle();
    const bool isHorizontal = AxisOf(direction) == Axis::Horizontal;
    const float length = isHorizontal ? area.width : area.height;
    if (!point || length <= 0.0f) return std::nullopt;
    const float position = (isHorizontal ? point->x - area.x : point->y - area.y) / length;
    return IsBackwards(direction) ? 1.0f - position : position;
}

} // namespace engine
