/// Layouts that place the children of their object: in a row, in a column, in a grid.
#pragma once

#include "engine/canvas/Layout.h"

#include <vector>

namespace engine {

/// Where children stand in the room that is left.
enum class LayoutAlignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
};
ENGINE_ENUM(LayoutAlignment)

/// Active children take part unless a LayoutElement of theirs says otherwise.
class LayoutGroup : public Component, public LayoutSource {
    ENGINE_CLASS(LayoutGroup, Component)

public:
    /// Left, bottom, right, top.
    const Vector4& Padding() const { return m_padding; }
    void SetPadding(const Vector4& padding);
    void SetChildAlignment(LayoutAlignment alignment);

    LayoutSize GetLayoutSize(Axis axis) const override { return m_sizes[static_cast<size_t>(axis)]; }
    /// As of the last layout.
    float PreferredSize(Axis axis) const { return GetLayoutSize(axis).preferred; }

protected:
    LayoutGroup() = default;

    // Called by the layout: measuring for children before parents, arranging for parents before children; all widths
    // before all heights.

    virtual LayoutSize Measure(Axis axis) = 0;
    virtual void Arrange(Axis axis) = 0;

    // Overriding classes call these.
    void OnEnable() override;
    void OnDisable() override;

    void MarkChanged();
    std::vector<CanvasRect*> Children() const;
    CanvasRect& Place() const { return CanvasRect::Of(Owner()); }
    float PaddingAlong(Axis axis) const;
    /// 0 for left and top, 1 for right and bottom.
    float AlignmentAlong(Axis axis) const;
    /// The first edge, left or top, of children that take that much room.
    float StartOf(Axis axis, float room) const;
    /// Places a child by its distance from the left or top edge.
    static void PlaceChild(CanvasRect& child, Axis axis, float start, std::optional<float> size);

private:
    friend class LayoutPass;

    Vector4 m_padding;
    LayoutAlignment m_childAlignment = LayoutAlignment::UpperLeft;
    std::array<LayoutSize, 2> m_sizes;
    std::vector<CanvasRect*> m_arranged; // to compare with, never to follow
};

/// What a row or column does with the sizes of its children along one axis.
struct LayoutControl {
    bool sizes = false;  ///< It sets them; otherwise children keep their own.
    bool expands = true; ///< Room that is left over is shared out among all, also among those that ask for none.
};

class LineLayout : public LayoutGroup {
    ENGINE_CLASS(LineLayout, LayoutGroup)

public:
    void SetSpacing(float spacing);
    LayoutControl Control(Axis axis) const;
    void SetControl(Axis axis, LayoutControl control);

protected:
    LineLayout() = default;
    LayoutSize Measure(Axis axis) override;
    void Arrange(Axis axis) override;
    virtual Axis Direction() const = 0;

private:
    LayoutSize ChildSize(const CanvasRect& child, Axis axis) const;
    void ArrangeAlong(Axis axis);
    void ArrangeAcross(Axis axis);

    float m_spacing = 0.0f;
    bool m_controlWidth = false;
    bool m_controlHeight = false;
    bool m_expandWidth = true;
    bool m_expandHeight = true;
    bool m_isReversed = false;
};

/// A row, the first child on the left.
class HorizontalLayout final : public LineLayout {
    ENGINE_CLASS(HorizontalLayout, LineLayout)

protected:
    Axis Direction() const override { return Axis::Horizontal; }
};

/// A column, the first child on top.
class VerticalLayout final : public LineLayout {
    ENGINE_CLASS(VerticalLayout, LineLayout)

protected:
    Axis Direction() const override { return Axis::Vertical; }
};

enum class GridLimit { Flexible, Columns, Rows };
ENGINE_ENUM(GridLimit)

/// Cells of one size, filled row by row from the upper left, or column by column.
class GridLayout final : public LayoutGroup {
    ENGINE_CLASS(GridLayout, LayoutGroup)

public:
    const Vector2& CellSize() const { return m_cellSize; }
    void SetCellSize(const Vector2& size);
    void SetSpacing(const Vector2& spacing);
    /// Along which cells follow each other first.
    void SetStartAxis(Axis axis);
    /// A fixed number of columns or rows; flexible takes as many as fit.
    GridLimit Limit() const { return m_limit; }
    void SetLimit(GridLimit limit, int count = 1);

protected:
    LayoutSize Measure(Axis axis) override;
    void Arrange(Axis axis) override;

private:
    struct Counts {
        int columns = 1;
        int rows = 1;
    };
    Counts CountsFor(int children) const;

    Vector2 m_cellSize{100.0f, 100.0f};
    Vector2 m_spacing;
    Axis m_startAxis = Axis::Horizontal;
    GridLimit m_limit = GridLimit::Flexible;
    int m_limitCount = 2;
};

} // namespace engine
