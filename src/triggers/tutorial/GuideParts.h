/// What the guides that dim the screen share: above all, lifting a target over the dimming.
///
/// The dimming lies on the main canvas, lifted targets just above it, and the guide's frame or finger above those.
#pragma once

#include "engine/canvas/Canvas.h"

namespace engine {
class Image;
}

namespace game {

/// One guide's hold on an element of the interface, which is drawn, and touched, by an order of its own meanwhile. Of
/// several at once the latest counts, and after the last the element is as it was found.
class LiftedTarget {
public:
    LiftedTarget() = default;
    LiftedTarget(const LiftedTarget&) = delete; // the element knows it by its address
    LiftedTarget& operator=(const LiftedTarget&) = delete;

    /// Nothing happens to an object that is on no canvas.
    void Lift(const engine::Ref<engine::GameObject>& target, int sortingOrder);
    void Lower();
};

/// A hold that keeps the interface and the scene from taking touches, until the last one is given back.
class BlockedTouches {
public:
    BlockedTouches() = default;
    BlockedTouches(const BlockedTouches&) = delete;
    BlockedTouches& operator=(const BlockedTouches&) = delete;
    ~BlockedTouches() { GiveBack(); }

    void Take();
    /// Does nothing unless it was taken.
    void GiveBack();

private:
    static inline int s_takenCount = 0;
    bool m_isTaken = false;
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
