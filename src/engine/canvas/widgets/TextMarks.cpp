#include "engine/canvas/widgets/TextMarks.h"

namespace engine {

CLASS_TABLE(TextMarks)

Ref<TextMarks> TextMarks::Make(const CanvasRect& label) {
    const Ref<GameObject> object = GameObject::Make("Marks", &label.Owner());
    object->SetLayer(label.Owner().Layer());
    CanvasRect& place = CanvasRect::Of(*object);
    place.SetPivot(label.Pivot());
    place.SetAnchors({0.0f, 0.0f}, {1.0f, 1.0f});
    place.SetOffsets({0.0f, 0.0f}, {0.0f, 0.0f});
    const Ref<TextMarks> marks = object->AddComponent<TextMarks>();
    marks->SetTakesTouches(false);
    return marks;
}

void TextMarks::Show(std::vector<Rect> areas, const Color& color) {
    if (areas == m_areas && color == m_color) return;
    m_areas = std::move(areas);
    m_color = color;
    MarkShapeChanged();
}

void TextMarks::BuildMesh(GraphicMesh& mesh) {
    for (const Rect& area : m_areas)
        mesh.AddQuad(area, {0.0f, 0.0f, 1.0f, 1.0f}, Color32(m_color));
}

} // namespace engine
