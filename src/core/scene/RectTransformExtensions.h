/// Where a rectangle of the interface lies on the screen, as a camera sees it.
#pragma once

#include "engine/math/Rect.h"
#include "engine/math/Vector3.h"

namespace engine {
class Camera;
class CanvasRect;
} // namespace engine

namespace game::RectTransformExtensions {

/// How many of its four corners lie inside the bounds, which are in pixels.
int GetCountCornersVisibleFrom(const engine::CanvasRect& target, const engine::Rect& bounds,
                               const engine::Camera& camera);
bool IsFullyVisibleFrom(const engine::CanvasRect& target, const engine::Rect& bounds, const engine::Camera& camera);
bool IsVisibleFrom(const engine::CanvasRect& target, const engine::Rect& bounds, const engine::Camera& camera);

/// The upright rectangle around it, in pixels.
engine::Rect GetScreenPointBounds(const engine::CanvasRect& target, const engine::Camera& camera);
/// Its lower right corner.
engine::Vector3 GetLastCornerScreenPoint(const engine::CanvasRect& target, const engine::Camera& camera);

} // namespace game::RectTransformExtensions
