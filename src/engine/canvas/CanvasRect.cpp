#include "engine/canvas/CanvasRect.h"
#include "engine/canvas/CanvasDrawer.h"
#include "engine/canvas/LayoutPass.h"

namespace engine {

CLASS_TABLE(CanvasRect, FIELD(m_anchorMin), FIELD(m_anchorMax), FIELD(m_pivot), FIELD(m_anchoredPosition),
            FIELD(m_sizeDelta), FIELD(m_placedAt), FIELD(m_sizeChanged))
ENUM_TABLE(Axis, MEMBER(Horizontal), MEMBER(Vertical))

namespace {

// Listeners hear of new sizes when all rectangles are in place again.
std::vector<Ref<CanvasRect>> g_resized;
int g_updates = 0;

std::vector<CanvasRect*> g_rects; // all that are switched on

} // namespace

CanvasRect& CanvasRect::Of(GameObject& object) {
    if (const Ref<CanvasRect> rect = object.GetComponent<CanvasRect>()) return *rect;
    return *object.AddComponent<CanvasRect>();
}

CanvasRect* CanvasRect::Find(const GameObject& object) {
    return static_cast<CanvasRect*>(object.FindComponent(Class()));
}

CanvasRect::~CanvasRect() {
    CanvasDrawer::MarkTreeChanged();
}

CanvasRect* CanvasRect::ParentRect() const {
    const Ref<GameObject> parent = Owner().Parent();
    return parent ? Find(*parent) : nullptr;
}

void CanvasRect::TakeWrittenNumbers() {
    // Listeners may switch rectangles on and off meanwhile: one that is passed over has its turn in the next frame.
    for (size_t index = 0; index < g_rects.size(); ++index)
        if (CanvasRect& rect = *g_rects[index]; rect.Now() != rect.m_shown) rect.UpdateTree();
}

void CanvasRect::SetAnchors(const Vector2& min, const Vector2& max) {
    if (min == m_anchorMin && max == m_anchorMax) return;
    TakeMoves();
    m_anchorMin = min;
    m_anchorMax = max;
    UpdateTree();
}

void CanvasRect::SetPivot(const Vector2& pivot) {
    if (pivot == m_pivot) return;
    TakeMoves();
    m_pivot = pivot;
    UpdateTree();
}

Vector2 CanvasRect::AnchoredPosition() const {
    TakeMoves();
    return m_anchoredPosition;
}

void CanvasRect::SetAnchoredPosition(const Vector2& position) {
    TakeMoves();
    m_anchoredPosition = position;
    UpdateTree();
}

void CanvasRect::SetSizeDelta(const Vector2& delta) {
    if (delta == m_sizeDelta) return;
    m_sizeDelta = delta;
    UpdateTree();
}

void CanvasRect::SetOffsets(const Vector2& min, const Vector2& max) {
    TakeMoves();
    m_sizeDelta = max - min;
    m_anchoredPosition = min + Scale(m_sizeDelta, m_pivot);
    UpdateTree();
}

void CanvasRect::SetSize(const Vector2& size) {
    SetSizeDelta(size - (Size() - m_sizeDelta));
}

void CanvasRect::SetSize(Axis axis, float size) {
    const Vector2 now = Size();
    SetSize(axis == Axis::Horizontal ? Vector2{size, now.y} : Vector2{now.x, size});
}

Rect CanvasRect::Rectangle() const {
    const Vector2 size = m_isCreated ? m_shownSize : WorkOut().size;
    return {-size.x * m_pivot.x, -size.y * m_pivot.y, size.x, size.y};
}

std::array<Vector3, 4> CanvasRect::WorldCorners() const {
    const Rect rect = Rectangle();
    const Matrix4& toWorld = Owner().LocalToWorld();
    return {toWorld.Point({rect.Left(), rect.Bottom(), 0.0f}), toWorld.Point({rect.Left(), rect.Top(), 0.0f}),
            toWorld.Point({rect.Right(), rect.Top(), 0.0f}), toWorld.Point({rect.Right(), rect.Bottom(), 0.0f})};
}

Rect CanvasRect::RectangleIn(const GameObject& space) const {
    const Matrix4 fromWorld = Inverse(space.LocalToWorld());
    Vector2 min{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()};
    Vector2 max = -min;
    for (const Vector3& corner : WorldCorners()) {
        const Vector3 point = fromWorld.Point(corner);
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
    }
    return Rect::FromEdges(min.x, min.y, max.x, max.y);
}

CanvasRect::Shape CanvasRect::WorkOut() const {
    const CanvasRect* parent = ParentRect();
    if (!parent) return {m_sizeDelta, {}};
    const Rect around = parent->Rectangle();
    const Vector2 stretch = m_anchorMax - m_anchorMin;
    return {m_sizeDelta + Scale(stretch, around.Size()),
            around.Position() + Scale(around.Size(), m_anchorMin + Scale(stretch, m_pivot))};
}

void CanvasRect::TakeMoves() const {
    const Vector3& position = Owner().LocalPosition();
    const Vector2 moved{position.x - m_placedAt.x, position.y - m_placedAt.y};
    if (moved == Vector2()) return;
    m_anchoredPosition += moved;
    m_placedAt = {position.x, position.y};
}

void CanvasRect::Update() {
    TakeMoves();
    m_shown = Now();
    const Shape shape = WorkOut();
    const Vector2 position = shape.anchor + m_anchoredPosition;
    if (position != m_placedAt) {
        m_placedAt = position;
        Owner().SetLocalPosition({position.x, position.y, Owner().LocalPosition().z});
    }
    if (shape.size == m_shownSize && m_pivot == m_shownPivot && m_isCreated) return;

    if (shape.size != m_shownSize) g_resized.emplace_back(this);
    m_shownSize = shape.size;
    m_shownPivot = m_pivot;
    ++m_shapeVersion;
    LayoutPass::OnShapeChanged(*this);
    for (size_t index = 0; index < Owner().ChildCount(); ++index)
        if (CanvasRect* child = Find(*Owner().Child(index))) child->Update();
}

void CanvasRect::UpdateTree() {
    ++g_updates;
    Update();
    if (--g_updates > 0) return;
    for (const Ref<CanvasRect>& rect : std::exchange(g_resized, {}))
        if (rect && rect->m_isCreated) rect->m_sizeChanged.Call();
}

void CanvasRect::OnCreate() {
    UpdateTree();
    m_isCreated = true;
}

void CanvasRect::OnEnable() {
    m_listed = g_rects.size();
    g_rects.push_back(this);
    LayoutPass::OnTreeChanged();
}

void CanvasRect::OnDisable() {
    g_rects.back()->m_listed = m_listed;
    std::swap(g_rects[m_listed], g_rects.back());
    g_rects.pop_back();
    LayoutPass::OnTreeChanged();
}

void CanvasRect::OnParentChanged() {
    LayoutPass::OnTreeChanged();
    // Kept in its place in the world, the object has another local position now, and the anchored one follows. Kept
    // numbers mean the same numbers from the new parent's anchors.
    const Vector3& position = Owner().LocalPosition();
    if (position.x != m_placedAt.x || position.y != m_placedAt.y) {
        m_placedAt = {position.x, position.y};
        m_anchoredPosition = m_placedAt - WorkOut().anchor;
    }
    UpdateTree();
}

} // namespace engine
