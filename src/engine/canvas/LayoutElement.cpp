/*
 * Lets single objects state their sizes to layouts or set their own size. Stated sizes are merged
 * with those of the object's other components by Layout::SizeOf, and the content fitter applies
 * the result during a layout pass. The aspect fitter also works at once when it is created,
 * enabled or altered, as it needs nothing measured. Changes to the other two merely mark the
 * layout and take effect in a later pass.
 */
#include "engine/canvas/LayoutElement.h"

namespace engine {

CLASS_TABLE(LayoutElement, FIELD(m_ignoreLayout), FIELD(m_minimumWidth), FIELD(m_minimumHeight),
            FIELD(m_preferredWidth), FIELD(m_preferredHeight), FIELD(m_flexibleWidth), FIELD(m_flexibleHeight),
            FIELD(m_priority))
CLASS_TABLE(ContentSizeFitter, FIELD(m_horizontalFit), FIELD(m_verticalFit))
CLASS_TABLE(AspectFitter, FIELD(m_mode), FIELD(m_aspect))
ENUM_TABLE(FitMode, MEMBER(Off), MEMBER(Minimum), MEMBER(Preferred))
ENUM_TABLE(AspectMode, MEMBER(Off), MEMBER(WidthFromHeight), MEMBER(HeightFromWidth), MEMBER(FitInParent),
           MEMBER(CoverParent))

// LayoutElement

LayoutSize LayoutElement::GetLayoutSize(Axis axis) const {
    // The fields start at -1, which leaves that part to the other components; 0 is a real request.
    if (axis == Axis::Horizontal) return {m_minimumWidth, m_preferredWidth, m_flexibleWidth};
    return {m_minimumHeight, m_preferredHeight, m_flexibleHeight};
}

void LayoutElement::SetLayoutSize(Axis axis, const LayoutSize& size) {
    const bool isWidth = axis == Axis::Horizontal;
    (isWidth ? m_minimumWidth : m_minimumHeight) = size.minimum;
    (isWidth ? m_preferredWidth : m_preferredHeight) = size.preferred;
    (isWidth ? m_flexibleWidth : m_flexibleHeight) = size.flexible;
    MarkChanged();
}

// Reads all three parts and writes them back, so that preferred and flexible stay as they were.
void LayoutElement::SetMinimum(Axis axis, float length) {
    LayoutSize size = GetLayoutSize(axis);
    size.minimum = length;
    SetLayoutSize(axis, size);
}

void LayoutElement::SetPreferred(Axis axis, float length) {
    LayoutSize size = GetLayoutSize(axis);
    size.preferred = length;
    SetLayoutSize(axis, size);
}

void LayoutElement::SetIgnoresLayout(bool ignores) {
    m_ignoreLayout = ignores;
    MarkChanged();
}

void LayoutElement::OnEnable() {
    MarkChanged();
}

void LayoutElement::OnDisable() {
    // There may be no rectangle to find, and then there is nothing to mark.
    if (const CanvasRect* rect = CanvasRect::Find(Owner())) Layout::MarkChanged(*rect);
}

void LayoutElement::MarkChanged() {
    Layout::MarkChanged(CanvasRect::Of(Owner()));
}

// ContentSizeFitter

void ContentSizeFitter::SetFit(Axis axis, FitMode mode) {
    (axis == Axis::Horizontal ? m_horizontalFit : m_verticalFit) = mode;
    Layout::MarkChanged(CanvasRect::Of(Owner()));
}

void ContentSizeFitter::OnEnable() {
    Layout::MarkChanged(CanvasRect::Of(Owner()));
}

// Runs after measuring, so a group on the same object already has this pass's size for the axis.
void ContentSizeFitter::Apply(Axis axis) {
    const FitMode mode = Fit(axis);
    if (mode == FitMode::Off) return;
    CanvasRect& rect = CanvasRect::Of(Owner());
    const LayoutSize size = Layout::SizeOf(rect, axis);
    rect.SetSize(axis, mode == FitMode::Minimum ? size.minimum : size.preferred);
}

// AspectFitter

void AspectFitter::SetMode(AspectMode mode) {
    m_mode = mode;
    Apply();
}

void AspectFitter::SetAspect(float aspect) {
    m_aspect = aspect;
    Apply();
}

void AspectFitter::OnCreate() {
    Apply();
}

void AspectFitter::OnEnable() {
    Apply();
}

// The check on the aspect also keeps the divisions below from a zero. With an aspect of 2, a width
// of 300 gives a height of 150.
void AspectFitter::Apply() {
    CanvasRect& rect = CanvasRect::Of(Owner());
    if (m_mode == AspectMode::Off || m_aspect <= 0.0f || !IsEnabled()) return;
    if (m_mode == AspectMode::HeightFromWidth) return rect.SetSize(Axis::Vertical, rect.Width() / m_aspect);
    if (m_mode == AspectMode::WidthFromHeight) return rect.SetSize(Axis::Horizontal, rect.Height() * m_aspect);

    const CanvasRect* parent = rect.ParentRect();
    if (!parent) return;
    const Vector2 room = parent->Size();
    // In a room of 400 by 100 an aspect of 2 would need only 200 of the width, so the room is
    // wider. Fitting then takes the height and gives 200 by 100; covering takes the width and
    // gives 400 by 200.
    const bool isRoomWider = room.x > room.y * m_aspect;
    const bool takesHeight = isRoomWider == (m_mode == AspectMode::FitInParent);
    // Anchors at the parent's corners make a change of its size one of this rectangle, which asks for a new layout.
    rect.SetAnchors({0.0f, 0.0f}, {1.0f, 1.0f});
    rect.SetSize(takesHeight ? Vector2{room.y * m_aspect, room.y} : Vector2{room.x, room.x / m_aspect});
    // Centres the rectangle in its parent whatever its pivot. It must follow SetSize, as it reads
    // the new size delta.
    rect.SetAnchoredPosition(Scale(rect.Pivot() - Vector2{0.5f, 0.5f}, rect.SizeDelta()));
}

} // namespace engine
