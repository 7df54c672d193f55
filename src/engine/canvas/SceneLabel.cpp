/*
 * Lays out text in units of font size and draws it in the world through a batch of its own.
 * UpdateAll remakes the letters of labels whose text or box changed, then ShowAll refills their
 * batches and shows every label that is switched on. UpdateAll must be through with all labels
 * first, since new letters of one may change the texture that others share.
 */
#include "engine/canvas/SceneLabel.h"

namespace engine {

CLASS_TABLE(SceneLabel, FIELD(m_color), FIELD(m_material), FIELD(m_unitsPerSize), FIELD(m_depthOffset),
            FIELD(m_sortingOrder), TEXT_FIELDS)

namespace {

std::vector<SceneLabel*> g_labels; // all that are switched on

} // namespace

void SceneLabel::SetMaterial(const Ref<Material>& material) {
    m_material = material;
    m_isOld = true;
}

Rect SceneLabel::TextBox() const {
    const CanvasRect* rect = CanvasRect::Find(Owner());
    if (!rect) return {};
    const Rect box = rect->Rectangle();
    // The box in letter units, undone by the scale in LettersToWorld: 2 units wide at 0.01 per
    // size makes 200.
    return {box.x / m_unitsPerSize, box.y / m_unitsPerSize, box.width / m_unitsPerSize, box.height / m_unitsPerSize};
}

Matrix4 SceneLabel::LettersToWorld() const {
    return Owner().LocalToWorld() * Matrix4::Transform({0.0f, 0.0f, m_depthOffset}, Quaternion(),
                                                       {m_unitsPerSize, m_unitsPerSize, m_unitsPerSize});
}

Bounds SceneLabel::GetBounds() const {
    Bounds bounds = Bounds::Nothing();
    const Matrix4 toWorld = LettersToWorld();
    // All four corners of each line count, as a turned object may have any of them outermost.
    // Without lines the bounds stay Nothing.
    for (const TextLine& line : Placed().Lines())
        for (const float x : {line.left, line.left + line.width})
            for (const float y : {line.bottom, line.top})
                bounds.Enclose(toWorld.Point({x, y, 0.0f}));
    return bounds;
}

void SceneLabel::OnEnable() {
    g_labels.push_back(this);
}

void SceneLabel::OnDisable() {
    std::erase(g_labels, this);
    m_batch.Hide();
}

void SceneLabel::UpdateAll() {
    for (SceneLabel* label : g_labels) {
        // Nothing tells the label of a new rectangle, so its box is compared each time.
        if (!label->HasOldText() && label->TextBox() == label->m_shownBox) continue;
        label->m_shownBox = label->TextBox();
        label->m_mesh.vertices.clear();
        label->AddLetters(label->m_mesh);
        label->m_isOld = true;
    }
}

void SceneLabel::ShowAll() {
    for (SceneLabel* label : g_labels) {
        const GraphicMesh& mesh = label->m_mesh;
        const Ref<Texture> texture = mesh.font ? mesh.font->GlyphTexture() : nullptr;
        if (label->m_isOld || texture != label->m_shownTexture) {
            label->m_batch.Clear();
            label->m_batch.Add({.look = mesh.look, .texture = texture, .material = label->m_material, .clip = {}},
                               mesh.vertices);
            label->m_shownTexture = texture;
            label->m_isOld = false;
        }
        // The matrix is handed over anew each time, so a moved label needs no new vertices.
        label->m_batch.ShowInWorld(label->m_sortingOrder, label->LettersToWorld(), label->Owner().Layer());
    }
}

} // namespace engine
