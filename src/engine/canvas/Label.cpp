/*
 * Measures a label and builds its mesh from the text it holds, and finds links by taking screen
 * points into the label's own space.
 */
#include "engine/canvas/Label.h"
#include "engine/canvas/Canvas.h"

namespace engine {

CLASS_TABLE(Label, TEXT_FIELDS)

const TextLink* Label::LinkAtScreen(const Vector2& screenPoint) const {
    const std::optional<Vector2> point = Canvas::ScreenToLocal(Owner(), screenPoint);
    return point ? LinkAt(*point) : nullptr;
}

LayoutSize Label::GetLayoutSize(Axis axis) const {
    // Wrapped text grows taller as it narrows, so widths must be settled first.
    const float length = axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight(Place().Width());
    return {0.0f, length, -1.0f};
}

void Label::BuildMesh(GraphicMesh& mesh) {
    AddLetters(mesh);
}

} // namespace engine
