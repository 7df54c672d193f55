/*
 * Relates a canvas rectangle to the screen by projecting its world corners through a camera. Both
 * visibility tests rest on the same count of corners within the bounds.
 */
#include "core/scene/RectTransformExtensions.h"

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/scene/Camera.h"

#include <algorithm>

namespace game::RectTransformExtensions {

// The result runs from 0 to 4. The bounds must be in screen coordinates, as the corners are
// projected before the test.
int GetCountCornersVisibleFrom(const engine::CanvasRect& target, const engine::Rect& bounds,
                               const engine::Camera& camera) {
    return static_cast<int>(std::ranges::count_if(target.WorldCorners(), [&](const engine::Vector3& corner) {
        const engine::Vector3 point = camera.WorldToScreen(corner);
        return bounds.Contains(engine::Vector2{point.x, point.y});
    }));
}

bool IsFullyVisibleFrom(const engine::CanvasRect& target, const engine::Rect& bounds, const engine::Camera& camera) {
    return GetCountCornersVisibleFrom(target, bounds, camera) == 4;
}

bool IsVisibleFrom(const engine::CanvasRect& target, const engine::Rect& bounds, const engine::Camera& camera) {
    return GetCountCornersVisibleFrom(target, bounds, camera) > 0;
}

engine::Rect GetScreenPointBounds(const engine::CanvasRect& target, const engine::Camera& camera) {
    const std::array<engine::Vector3, 4> corners = target.WorldCorners();
    // Each result is a whole corner, picked by one coordinate. Corners spanning x 2 to 6 and y 1
    // to 3 give the points (2, 1) and (6, 3) to project.
    const auto [left, right] = std::ranges::minmax(corners, {}, &engine::Vector3::x);
    const auto [bottom, top] = std::ranges::minmax(corners, {}, &engine::Vector3::y);
    const engine::Vector3 low = camera.WorldToScreen({left.x, bottom.y, 0.0f});
    const engine::Vector3 high = camera.WorldToScreen({right.x, top.y, 0.0f});
    return engine::Rect::FromEdges(low.x, low.y, high.x, high.y);
}

engine::Vector3 GetLastCornerScreenPoint(const engine::CanvasRect& target, const engine::Camera& camera) {
    // Which corner this is depends on the order of WorldCorners; it is the one at index 3.
    return camera.WorldToScreen(target.WorldCorners().back());
}

} // namespace game::RectTransformExtensions
