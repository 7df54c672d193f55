/*
 * Places child rectangles in rows, columns or grids. Measuring stores what a group asks for,
 * padding included, and arranging later divides the size the group really got. The two share their
 * helpers for child sizes and cell counts, so a change to one of those affects both the request
 * and the result. Positions run from the left or top edge and are turned into anchored positions
 * in one place, PlaceChild. Setters do no placing themselves; they mark the layout for a later
 * pass.
 */
#include "engine/canvas/LayoutGroup.h"
#include "engine/base/Saturate.h"
#include "engine/canvas/AxisPart.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LayoutPass.h"

namespace engine {

CLASS_TABLE(LayoutGroup, FIELD(m_padding), FIELD(m_childAlignment))
CLASS_TABLE(LineLayout, FIELD(m_spacing), FIELD(m_controlWidth), FIELD(m_controlHeight), FIELD(m_expandWidth),
            FIELD(m_expandHeight), FIELD(m_isReversed))
CLASS_TABLE(HorizontalLayout)
CLASS_TABLE(VerticalLayout)
CLASS_TABLE(GridLayout, FIELD(m_cellSize), FIELD(m_spacing), FIELD(m_startAxis), FIELD(m_limit), FIELD(m_limitCount))
ENUM_TABLE(LayoutAlignment, MEMBER(UpperLeft), MEMBER(UpperCenter), MEMBER(UpperRight), MEMBER(MiddleLeft),
           MEMBER(MiddleCenter), MEMBER(MiddleRight), MEMBER(LowerLeft), MEMBER(LowerCenter), MEMBER(LowerRight))
ENUM_TABLE(GridLimit, MEMBER(Flexible), MEMBER(Columns), MEMBER(Rows))

// LayoutGroup

void LayoutGroup::SetPadding(const Vector4& padding) {
    m_padding = padding;
    MarkChanged();
}

void LayoutGroup::SetChildAlignment(LayoutAlignment alignment) {
    m_childAlignment = alignment;
    MarkChanged();
}

void LayoutGroup::OnEnable() {
    // While listed, the group is checked for children that came, went or changed places.
    LayoutPass::Add(*this);
    MarkChanged();
}

void LayoutGroup::OnDisable() {
    // The list holds a plain pointer, so it must go before the group does.
    LayoutPass::Remove(*this);
    if (const CanvasRect* rect = CanvasRect::Find(Owner())) Layout::MarkChanged(*rect);
}

void LayoutGroup::MarkChanged() {
    Layout::MarkChanged(Place());
}

// In sibling order, without inactive objects, those that have no rectangle and those whose enabled
// LayoutElement opts out. A disabled LayoutElement has no say here.
std::vector<CanvasRect*> LayoutGroup::Children() const {
    std::vector<CanvasRect*> children;
    children.reserve(Owner().ChildCount());
    for (size_t index = 0; index < Owner().ChildCount(); ++index) {
        const GameObject& child = *Owner().Child(index);
        if (!child.IsActiveSelf()) continue;
        CanvasRect* rect = CanvasRect::Find(child);
        const auto* element = static_cast<LayoutElement*>(child.FindComponent(LayoutElement::Class()));
        if (rect && !(element && element->IsEnabled() && element->IgnoresLayout())) children.push_back(rect);
    }
    return children;
}

float LayoutGroup::PaddingAlong(Axis axis) const {
    return axis == Axis::Horizontal ? m_padding.x + m_padding.z : m_padding.y + m_padding.w;
}

// Relies on the enum's order, three columns to a row: MiddleRight is 5, so 5 % 3 = 2 gives 1
// across and 5 / 3 = 1 gives 0.5 down.
float LayoutGroup::AlignmentAlong(Axis axis) const {
    const int place = static_cast<int>(m_childAlignment);
    return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) * 0.5f;
}

// The room is without padding. In a width of 300 with 10 of padding on each side, children that
// take 100 leave 180 free, so centred ones start at 10 + 90 = 100. With too little space the free
// part is negative, and centred children stick out on both sides.
float LayoutGroup::StartOf(Axis axis, float room) const {
    const float free = Along(Place().Size(), axis) - PaddingAlong(axis) - room;
    return (axis == Axis::Horizontal ? m_padding.x : m_padding.w) + free * AlignmentAlong(axis);
}

void LayoutGroup::PlaceChild(CanvasRect& child, Axis axis, float start, std::optional<float> size) {
    // Both anchors go to the parent's upper left corner, so the position below counts from there.
    child.SetAnchors({0.0f, 1.0f}, {0.0f, 1.0f});
    if (size) child.SetSize(axis, *size);
    // Starts from the present position to leave the other axis alone. The size is set before this
    // because the pivot's offset depends on it.
    Vector2 position = child.AnchoredPosition();
    if (axis == Axis::Horizontal)
        position.x = start + child.Width() * child.Pivot().x;
    else
        position.y = -start - child.Height() * (1.0f - child.Pivot().y);
    child.SetAnchoredPosition(position);
}

// LineLayout

void LineLayout::SetSpacing(float spacing) {
    m_spacing = spacing;
    MarkChanged();
}

LayoutControl LineLayout::Control(Axis axis) const {
    return axis == Axis::Horizontal ? LayoutControl{m_controlWidth, m_expandWidth}
                                    : LayoutControl{m_controlHeight, m_expandHeight};
}

void LineLayout::SetControl(Axis axis, LayoutControl control) {
    (axis == Axis::Horizontal ? m_controlWidth : m_controlHeight) = control.sizes;
    (axis == Axis::Horizontal ? m_expandWidth : m_expandHeight) = control.expands;
    MarkChanged();
}

// A child whose size isn't controlled gives its own size as both minimum and preferred, so it
// never shrinks. Expanding gives each child at least one share of the free room.
LayoutSize LineLayout::ChildSize(const CanvasRect& child, Axis axis) const {
    const LayoutControl control = Control(axis);
    const float own = Along(child.Size(), axis);
    LayoutSize size = control.sizes ? Layout::SizeOf(child, axis) : LayoutSize{own, own, 0.0f};
    if (control.expands) size.flexible = std::max(size.flexible, 1.0f);
    return size;
}

// Sizes add up along the line, while across it the largest child decides. Preferred widths of 100
// and 50 in a row, with a spacing of 10 and 5 of padding on either side, come to 170.
LayoutSize LineLayout::Measure(Axis axis) {
    const std::vector<CanvasRect*> children = Children();
    LayoutSize total{0.0f, 0.0f, 0.0f};
    for (const CanvasRect* child : children) {
        const LayoutSize size = ChildSize(*child, axis);
        if (axis == Direction()) {
            total.minimum += size.minimum;
            total.preferred += size.preferred;
            total.flexible += size.flexible;
        } else {
            total.minimum = std::max(total.minimum, size.minimum);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    // The count is unsigned, so without the check an empty group would wrap around to a huge
    // number of gaps.
    const float gaps =
        axis == Direction() && !children.empty() ? m_spacing * static_cast<float>(children.size() - 1) : 0.0f;
    const float around = PaddingAlong(axis) + gaps;
    return {total.minimum + around, std::max(total.preferred, total.minimum) + around, total.flexible};
}

void LineLayout::Arrange(Axis axis) {
    if (axis == Direction())
        ArrangeAlong(axis);
    else
        ArrangeAcross(axis);
}

void LineLayout::ArrangeAlong(Axis axis) {
    std::vector<CanvasRect*> children = Children();
    if (m_isReversed) std::ranges::reverse(children);
    const LayoutSize total = GetLayoutSize(axis);
    const float size = Along(Place().Size(), axis);
    const bool controls = Control(axis).sizes;
    // Both sides include padding and gaps, so these cancel out.
    const float free = size - total.preferred;

    // With too little room children shrink towards their minimum; what is left over goes to the flexible ones.
    const float between =
        total.preferred > total.minimum ? Clamp01((size - total.minimum) / (total.preferred - total.minimum)) : 0.0f;
    // Free room per unit of flexibility: 60 left over among a total of 3 gives 20 for each unit.
    const float share = free > 0.0f && total.flexible > 0.0f ? free / total.flexible : 0.0f;
    // If nobody takes the free room, the children are aligned as one block. Otherwise they begin
    // at the padding, and any excess runs out at the far end.
    float start = free > 0.0f && total.flexible == 0.0f ? StartOf(axis, total.preferred - PaddingAlong(axis))
                                                        : StartOf(axis, size - PaddingAlong(axis));
    for (CanvasRect* child : children) {
        const LayoutSize wanted = ChildSize(*child, axis);
        const float room = Lerp(wanted.minimum, wanted.preferred, between) + wanted.flexible * share;
        // Without control a child keeps its size and is aligned within its slot, which may be
        // larger.
        if (controls)
            PlaceChild(*child, axis, start, room);
        else
            PlaceChild(*child, axis, start + (room - Along(child->Size(), axis)) * AlignmentAlong(axis), std::nullopt);
        start += room + m_spacing;
    }
}

void LineLayout::ArrangeAcross(Axis axis) {
    const float size = Along(Place().Size(), axis);
    const float inner = size - PaddingAlong(axis);
    const bool controls = Control(axis).sizes;
    for (CanvasRect* child : Children()) {
        const LayoutSize wanted = ChildSize(*child, axis);
        // With 200 inside the padding, a child that asks for 50 to 80 gets 80, and a flexible one
        // gets the full 200. A larger minimum wins over the inner room.
        const float room = Clamp(inner, wanted.minimum, wanted.flexible > 0.0f ? size : wanted.preferred);
        const float start = StartOf(axis, room);
        if (controls)
            PlaceChild(*child, axis, start, room);
        else
            PlaceChild(*child, axis, start + (room - Along(child->Size(), axis)) * AlignmentAlong(axis), std::nullopt);
    }
}

// GridLayout

void GridLayout::SetCellSize(const Vector2& size) {
    m_cellSize = size;
    MarkChanged();
}

void GridLayout::SetSpacing(const Vector2& spacing) {
    m_spacing = spacing;
    MarkChanged();
}

void GridLayout::SetStartAxis(Axis axis) {
    m_startAxis = axis;
    MarkChanged();
}

void GridLayout::SetLimit(GridLimit limit, int count) {
    m_limit = limit;
    m_limitCount = count;
    MarkChanged();
}

GridLayout::Counts GridLayout::CountsFor(int children) const {
    // Rounds up, so that a part-filled line counts: 7 children in threes need (7 + 2) / 3 = 3
    // lines.
    const auto others = [children](int count) { return std::max((children + count - 1) / count, 1); };
    // A count below one would divide by zero above.
    const int limit = std::max(m_limitCount, 1);
    if (m_limit == GridLimit::Columns) return {std::min(limit, std::max(children, 1)), others(limit)};
    if (m_limit == GridLimit::Rows) return {others(limit), std::min(limit, std::max(children, 1))};

    // As many as fit; a hair of room makes up for rounding.
    const Vector2 size = Place().Size();
    // The last cell needs no gap after it, hence the one extra spacing: 320 wide with cells of 100
    // and gaps of 10 gives 330 / 110 = 3. A step of zero or less can't be divided by and gives
    // one.
    const auto fitting = [&](Axis axis) {
        const float step = Along(m_cellSize, axis) + Along(m_spacing, axis);
        const float room = Along(size, axis) - PaddingAlong(axis) + Along(m_spacing, axis) + 0.001f;
        return step > 0.0f ? Clamp(ToInt32(room / step), 1, std::max(children, 1)) : 1;
    };
    if (m_startAxis == Axis::Horizontal) {
        const int columns = fitting(Axis::Horizontal);
        return {columns, others(columns)};
    }
    const int rows = fitting(Axis::Vertical);
    return {others(rows), rows};
}

LayoutSize GridLayout::Measure(Axis axis) {
    const int children = static_cast<int>(Children().size());
    const auto length = [&](int count) {
        return static_cast<float>(count) * (Along(m_cellSize, axis) + Along(m_spacing, axis)) - Along(m_spacing, axis) +
               PaddingAlong(axis);
    };
    // By now the width has been arranged, so the columns that fit are known.
    if (axis == Axis::Vertical) {
        const float height = length(CountsFor(children).rows);
        return {height, height, -1.0f};
    }
    // The minimum is one column; ten children prefer four, the root of 10 rounded up.
    if (m_limit == GridLimit::Flexible) {
        // The width isn't settled yet: any will do, and a square looks best.
        const int side = ToInt32(std::ceil(std::sqrt(static_cast<float>(children))));
        return {length(1), length(std::max(side, 1)), -1.0f};
    }
    const float width = length(CountsFor(children).columns);
    return {width, width, -1.0f};
}

void GridLayout::Arrange(Axis axis) {
    const std::vector<CanvasRect*> children = Children();
    const Counts counts = CountsFor(static_cast<int>(children.size()));
    const int along = axis == Axis::Horizontal ? counts.columns : counts.rows;
    const float step = Along(m_cellSize, axis) + Along(m_spacing, axis);
    // The grid is aligned as a whole, so a part-filled last line still begins where the others do.
    const float start = StartOf(axis, static_cast<float>(along) * step - Along(m_spacing, axis));
    const int perLine = m_startAxis == Axis::Horizontal ? counts.columns : counts.rows;
    for (size_t index = 0; index < children.size(); ++index) {
        const int cell = static_cast<int>(index);
        // The remainder counts within a line and the quotient counts lines: with three columns,
        // index 5 stands in column 2 of row 1, both from zero.
        const int place = axis == m_startAxis ? cell % perLine : cell / perLine;
        PlaceChild(*children[index], axis, start + static_cast<float>(place) * step, Along(m_cellSize, axis));
    }
}

} // namespace engine
