/*
 * Widens the quads of a graphic to loose triangles, lets the enabled effects on its object rewrite
 * them in turn, and folds the result back into quads. Apply runs the whole course and hands each
 * effect the same list. ShadowEffect doubles that list, and its setters have the graphics made
 * anew through MarkChanged.
 */
#include "engine/canvas/MeshEffect.h"

namespace engine {

CLASS_TABLE(MeshEffect)
CLASS_TABLE(ShadowEffect, FIELD(m_effectColor), FIELD(m_effectDistance), FIELD(m_useGraphicAlpha))

void MeshEffect::Apply(const GameObject& object, std::vector<BatchVertex>& vertices) {
    std::vector<BatchVertex> triangles;
    for (Component* component : object.Components()) {
        if (!component->GetClass().Is(Class()) || !component->IsEnabled()) continue;
        // Triangles are made for the first enabled effect only; with none, the vertices stay as
        // they came.
        if (triangles.empty()) {
            triangles.reserve(vertices.size() / 4 * 6);
            for (size_t quad = 0; quad < vertices.size(); quad += 4)
                for (const size_t corner : {0u, 1u, 2u, 2u, 3u, 0u})
                    triangles.push_back(vertices[quad + corner]);
        }
        static_cast<MeshEffect*>(component)->ModifyMesh(triangles);
    }
    if (triangles.empty()) return;

    // Two triangles that still share their long side are a quad again; others become one with a doubled corner each.
    vertices.clear();
    for (size_t at = 0; at + 3 <= triangles.size(); at += 3) {
        const BatchVertex* corner = &triangles[at];
        // Pairs are sought only at multiples of six, where Apply put them, and only positions are
        // compared. Corners 0 1 2 2 3 0 give back 0 1 2 3, while a lone triangle becomes 0 1 2 2.
        const bool isQuad = at % 6 == 0 && at + 6 <= triangles.size() && corner[2].position == corner[3].position &&
                            corner[0].position == corner[5].position;
        vertices.insert(vertices.end(), {corner[0], corner[1], corner[2], isQuad ? corner[4] : corner[2]});
        if (isQuad) at += 3;
    }
}

void MeshEffect::MarkChanged() {
    for (const Ref<Graphic>& graphic : Owner().GetComponents<Graphic>())
        graphic->MarkShapeChanged();
}

void MeshEffect::OnEnable() {
    MarkChanged();
}

void MeshEffect::OnDisable() {
    MarkChanged();
}

// ShadowEffect

void ShadowEffect::SetEffectColor(const Color& color) {
    m_effectColor = color;
    MarkChanged();
}

void ShadowEffect::SetEffectDistance(const Vector2& distance) {
    m_effectDistance = distance;
    MarkChanged();
}

void ShadowEffect::ModifyMesh(std::vector<BatchVertex>& vertices) {
    AddCopyBehind(vertices, vertices.size(), m_effectDistance);
}

// Of 6 vertices with a count of 6, places 0 to 5 become the shadow and 6 to 11 hold the originals,
// which thus come later and cover it.
void ShadowEffect::AddCopyBehind(std::vector<BatchVertex>& vertices, size_t count, const Vector2& distance) const {
    const size_t first = vertices.size() - count;
    const Color32 color(m_effectColor);
    vertices.reserve(vertices.size() + count);
    for (size_t index = first; index < first + count; ++index) {
        vertices.push_back(vertices[index]);
        BatchVertex& shadow = vertices[index];
        shadow.position += Vector3{distance.x, distance.y, 0.0f};
        // Read before the colour is overwritten. An effect alpha of 128 on a vertex alpha of 128
        // gives 128 * 128 / 255 = 64.
        const uint8_t alpha = shadow.color.a;
        shadow.color = color;
        if (m_useGraphicAlpha) shadow.color.a = static_cast<uint8_t>(color.a * alpha / 255);
        shadow.effectColor = shadow.color; // the outline of letters casts the same shadow
    }
}

} // namespace engine
