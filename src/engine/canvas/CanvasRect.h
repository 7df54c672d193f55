/// The place of an object on a canvas: a rectangle held by its parent's rectangle.
///
/// The object's local position follows from it, in both directions: who moves the object by its position moves the
/// anchored position along. Rotation, scale and depth (z) are the object's own.
#pragma once

#include "engine/classes/EnumTable.h"
#include "engine/math/Rect.h"
#include "engine/objects/BoundEvent.h"
#include "engine/objects/GameObject.h"

#include <array>

namespace engine {

enum class Axis : uint8_t { Horizontal, Vertical };
ENGINE_ENUM(Axis)

class CanvasRect : public Component {
    ENGINE_CLASS(CanvasRect, Component)

public:
    CanvasRect() = default;

    /// The object's own one, added if it has none.
    static CanvasRect& Of(GameObject& object);
    /// The object's own one, or null.
    static CanvasRect* Find(const GameObject& object);

    /// Takes over numbers that were written past the setters, as animations do. Canvases call it once a frame.
    static void TakeWrittenNumbers();

    /// Where the corners are held, 0 to 1 of the parent's rectangle from its lower left. Apart from each other they
    /// stretch the rectangle with the parent. Setting them keeps the other numbers, so the rectangle may move.
    const Vector2& AnchorMin() const { return m_anchorMin; }
    const Vector2& AnchorMax() const { return m_anchorMax; }
    void SetAnchors(const Vector2& min, const Vector2& max);

    /// The point that it is placed, turned and scaled about, 0 to 1 of itself from its lower left.
    const Vector2& Pivot() const { return m_pivot; }
    void SetPivot(const Vector2& pivot);

    /// From the anchors (the point between them as the pivot tells) to the pivot, y up.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(const Vector2& position);

    /// How much larger it is than the space between its anchors; its size when they are in one place.
    const Vector2& SizeDelta() const { return m_sizeDelta; }
    void SetSizeDelta(const Vector2& delta);

    /// Lower left and upper right corner, each from its anchor.
    void SetOffsets(const Vector2& min, const Vector2& max);

    Vector2 Size() const { return Rectangle().Size(); }
    float Width() const { return Rectangle().width; }
    float Height() const { return Rectangle().height; }
    /// Keeps the anchors and changes the size delta.
    void SetSize(const Vector2& size);
    void SetSize(Axis axis, float size);

    /// In the object's own space: the pivot is at (0, 0).
    Rect Rectangle() const;
    /// Lower left, upper left, upper right, lower right.
    std::array<Vector3, 4> WorldCorners() const;
    /// The rectangle around its corners in another object's space.
    Rect RectangleIn(const GameObject& space) const;

    /// The parent object's rectangle; none on a root canvas and below plain objects.
    CanvasRect* ParentRect() const;

    /// Called inside the call that changed the size, whatever the cause.
    BoundEvent<>& SizeChanged() { return m_sizeChanged; }

    /// Counts the changes of size and pivot.
    uint32_t ShapeVersion() const { return m_shapeVersion; }

protected:
    ~CanvasRect() override;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;

private:
    struct Shape {
        Vector2 size;
        Vector2 anchor; ///< What the anchored position counts from, in the parent's space.
    };
    Shape WorkOut() const;
    /// Takes over what moved the object since it was last placed.
    void TakeMoves() const;
    /// Brings size and place in line with the numbers and the parent, then the children's.
    void Update();
    void UpdateTree();

    struct Numbers {
        Vector2 anchorMin;
        Vector2 anchorMax;
        Vector2 pivot;
        Vector2 anchoredPosition;
        Vector2 sizeDelta;

        bool operator==(const Numbers&) const = default;
    };
    Numbers Now() const { return {m_anchorMin, m_anchorMax, m_pivot, m_anchoredPosition, m_sizeDelta}; }

    Vector2 m_anchorMin{0.5f, 0.5f};
    Vector2 m_anchorMax{0.5f, 0.5f};
    Vector2 m_pivot{0.5f, 0.5f};
    mutable Vector2 m_anchoredPosition;
    Vector2 m_sizeDelta{100.0f, 100.0f};
    mutable Vector2 m_placedAt; // the object's position as it was last written here; copies go on from it
    BoundEvent<> m_sizeChanged;

    Numbers m_shown; // what the size and place below were worked out from
    Vector2 m_shownSize;
    Vector2 m_shownPivot;
    uint32_t m_shapeVersion = 0;
    size_t m_listed = 0;      // its place among those that are switched on
    bool m_isCreated = false; // before that nobody tells it about changes around it
};

} // namespace engine
