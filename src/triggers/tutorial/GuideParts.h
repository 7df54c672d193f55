/// What the guides that dim the screen share: above all, lifting a target over the dimming.
///
/// The dimming lies on the main canvas, lifted targets just above it, and the guide's frame or finger above those.
#pragma once

#include "engine/canvas/Canvas.h"

namespace engine {
class Image;
}

namespace game {

/// An element of the interface that is drawn, and touched, by an order of its own for a while.
class LiftedTarget {
public:
    /// Nothing happens to an object that is on no canvas.
    void Lift(const engine::Ref<engine::GameObject>& target, int sortingOrder);
    /// Leaves the object as it was found.
    void Lower();

private:
    engine::Ref<engine::Canvas> targetCanvas; // the object's own
    engine::Ref<engine::Canvas> makeCanvas;   // added for an object that had none
    engine::CanvasSorting savedOverrideSortingFlag = engine::CanvasSorting::Inherited;
    int savedSortingOrder = 0;
};

namespace Guides {

/// The sorting order of the canvas that a guide's frame or finger is drawn on.
int FrontOrder();
/// Fades the dimming from clear to dim, in real time.
void FadeIn(engine::Image& dimming);
/// The place in the interface's world at which the main camera shows a point of the scene; zero without a camera.
engine::Vector3 ProjectOnInterface(const engine::Ref<engine::Camera>& mainCamera, const engine::Vector3& point);

} // namespace Guides

} // namespace game
