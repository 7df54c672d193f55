/*
 * Narrows the object's rectangle by the padding, and marks the drawer's tree as changed when a
 * mask is switched on, switched off or destroyed.
 */
#include "engine/canvas/RectMask.h"
#include "engine/canvas/CanvasDrawer.h"

namespace engine {

CLASS_TABLE(RectMask, FIELD(m_padding))

Rect RectMask::Shown() const {
    const Rect rect = CanvasRect::Of(Owner()).Rectangle();
    const float left = rect.Left() + m_padding.x;
    const float bottom = rect.Bottom() + m_padding.y;
    // Too much padding leaves an empty rectangle, not a negative one: from 0 to 100 with 60 on
    // both sides, both edges are 60.
    return Rect::FromEdges(left, bottom, std::max(left, rect.Right() - m_padding.z),
                           std::max(bottom, rect.Top() - m_padding.w));
}

RectMask::~RectMask() {
    CanvasDrawer::MarkTreeChanged();
}

void RectMask::OnEnable() {
    CanvasDrawer::MarkTreeChanged();
}

void RectMask::OnDisable() {
    CanvasDrawer::MarkTreeChanged();
}

} // namespace engine
