/*
 * Decorates texts in two ways. For labels in the scene, one component surrounds the text with
 * coloured copies of the label and another swaps in a gradient material, both set up on the first
 * frame. For texts on a canvas, the other two work on the vertex list in ModifyMesh, adding
 * shifted copies or turning the letters.
 */
#include "effects/text/TextMeshEffects.h"

#include "assets/pools/ObjectPoolComponent.h"
#include "camera/rig/GCamera.h"
#include "core/scene/SceneObjects.h"
#include "engine/canvas/CanvasScaler.h"
#include "engine/canvas/SceneLabel.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Layers.h"
#include "engine/objects/LiveObjects.h"
#include "ui/framework/manager/Manager.h"

namespace game {

CLASS_TABLE(Text3DOutline, FIELD(outlineSize), FIELD(outlineColor), FIELD(referenceResolution))
CLASS_TABLE(Text3DGradient, FIELD(beginColor), FIELD(endColor), FIELD(offsetMin), FIELD(offsetMax), FIELD(ratio))
CLASS_TABLE(TextOutlineWithShadow, FIELD(m_OutlineDistance), FIELD(m_OutlineCount),
            PROPERTY(outlineDistance, SetOutlineDistance))
CLASS_TABLE(TextRotate)

// Text3DOutline

void Text3DOutline::OnCreate() {
    ComponentEx::OnCreate();
    textMesh = GetComponent<engine::SceneLabel>();
    rectTrans = GetComponent<engine::CanvasRect>();
    isPoolObject = static_cast<bool>(SundriesFunc::FindInParents<ObjectPoolComponent>(&Owner()));
    // A resolution set in the fields wins. Otherwise that of an active canvas scaler is taken, the
    // last one visited if there are several; with none it stays zero and PlaceCopy leaves the
    // offsets unscaled.
    if (referenceResolution != engine::Vector2()) return;
    engine::VisitLiveObjects([this](engine::Object& object) {
        const auto* scaler = object.As<engine::CanvasScaler>();
        if (scaler && scaler->Owner().IsActive()) referenceResolution = scaler->ReferenceSize();
    });
}

void Text3DOutline::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    // Remembered before the copies are made, since it decides below whether the text itself still
    // has to be moved.
    const bool isNew = listOutline.empty();
    while (listOutline.size() < std::size(offset))
        listOutline.push_back(engine::GameObject::Make("outline", &Owner())->AddComponent<engine::SceneLabel>());

    const engine::Ref<engine::Camera> camera = FindCamera();
    for (size_t index = 0; index < listOutline.size(); ++index) {
        if (camera) PlaceCopy(listOutline[index]->Owner(), offset[index], *camera);
        DressCopy(*listOutline[index]);
    }
    if (!isNew) return;
    // Has to follow DressCopy: the copies took the old depth offset, and this step sets the text
    // apart from them by offsetZMargin. The sign depends on which way the object faces along z. It
    // happens only when the copies are new, or the text would drift further with each run.
    textMesh->SetDepthOffset(textMesh->DepthOffset() + (Owner().Forward().z > 0.0f ? -offsetZMargin : offsetZMargin));
}

engine::Ref<engine::Camera> Text3DOutline::FindCamera() const {
    // The camera has to be the one that draws this layer, because the offsets are worked out on
    // its screen.
    const std::string& layer = engine::Layers::Name(Owner().Layer());
    if (layer == "Effect_UI") return UI::Manager::effectCamera();
    if (layer == "UI") return UI::Manager::renderCamera();
    return GCamera::main() ? GCamera::main()->cameraBase() : nullptr;
}

// Shifts the copy in screen space, so the outline's width is set in pixels and not in world units.
// On a screen of 1920 by 1080 with a reference of 960 by 540, a direction of (1, 1) becomes (2, 2)
// before outlineSize is applied.
void Text3DOutline::PlaceCopy(engine::GameObject& copy, engine::Vector2 direction, const engine::Camera& camera) const {
    constexpr float Behind = 2.0f;
    const engine::Ref<engine::Camera> main = engine::Camera::Main();
    if (main && referenceResolution.x > 0.0f && referenceResolution.y > 0.0f) {
        const engine::Rect pixels = main->PixelRect();
        direction = Scale(direction, {pixels.width / referenceResolution.x, pixels.height / referenceResolution.y});
    }
    const engine::Vector3 onScreen =
        camera.WorldToScreen(Owner().Position()) + engine::Vector3{direction.x, direction.y, 0.0f} * outlineSize;
    copy.SetLocalScale(engine::Vector3::One());
    copy.SetLocalRotation({});
    // The step along the camera's forward direction puts the copy behind the text, so it shows
    // only around the edges.
    copy.SetPosition(camera.ScreenToWorld(onScreen) + camera.Owner().Forward() * Behind);
}

// Whatever shapes the letters must match the text, or the copies would not line up with it. A new
// text property that affects layout belongs here too. OnFrame later refreshes only the colour.
void Text3DOutline::DressCopy(engine::SceneLabel& copy) const {
    copy.Owner().SetLayerOfTree(Owner().Layer());
    copy.SetColor(outlineColor);
    copy.SetFont(textMesh->GetFont());
    copy.SetText(textMesh->Text());
    copy.SetAlignment(textMesh->Horizontal(), textMesh->Vertical());
    copy.SetUnitsPerSize(textMesh->UnitsPerSize());
    copy.SetFontSize(textMesh->FontSize());
    copy.SetWeight(textMesh->Weight());
    copy.SetSlant(textMesh->Slant());
    copy.SetMarkup(textMesh->Markup());
    copy.SetWrapping(textMesh->Wrapping());
    copy.SetTabWidth(textMesh->TabWidth());
    copy.SetLineSpacing(textMesh->LineSpacing(), textMesh->ExtraLineSpacing());
    copy.SetCharacterSpacing(textMesh->CharacterSpacing());
    copy.SetDepthOffset(textMesh->DepthOffset());
    copy.SetSortingOrder(textMesh->SortingOrder());
}

void Text3DOutline::OnFrame() {
    for (const engine::Ref<engine::SceneLabel>& copy : listOutline)
        copy->SetColor(outlineColor);
}

void Text3DOutline::OnLateFrame() {
    // Holds the depth scale at 1 for a label with a canvas rectangle, whatever the frame has set
    // it to.
    if (rectTrans) Owner().SetLocalScale({Owner().LocalScale().x, Owner().LocalScale().y, 1.0f});
}

void Text3DOutline::OnDestroy() {
    // A pooled object keeps its copies, and OnFirstFrame fills the list only up to its full
    // number. Elsewhere the list is emptied before the copies go, and one that is already gone is
    // skipped.
    if (!isPoolObject)
        for (const engine::Ref<engine::SceneLabel>& copy : std::exchange(listOutline, {}))
            if (copy) engine::DestroyNow(&copy->Owner());
    ComponentEx::OnDestroy();
}

// Text3DGradient

void Text3DGradient::OnCreate() {
    ComponentEx::OnCreate();
    textMesh = GetComponent<engine::SceneLabel>();
}

void Text3DGradient::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    if (!newMaterial) newMaterial = m_made.Make(engine::Shader::Find("GUI/Text Shader Gradient"));
    // Must be read before the swap, as OnDestroy gives this material back.
    origMaterial = textMesh->GetMaterial();
    textMesh->SetMaterial(newMaterial);
    newMaterial->SetMainColor(textMesh->GetColor());
    newMaterial->SetColor("_TopColor", beginColor);
    newMaterial->SetColor("_BottomColor", endColor);
    newMaterial->SetFloat("_Min", offsetMin);
    newMaterial->SetFloat("_Max", offsetMax);
    newMaterial->SetFloat("_Ratio", ratio);
}

void Text3DGradient::OnDestroy() {
    // Without newMaterial the swap never took place and origMaterial holds nothing to restore.
    if (textMesh && newMaterial) textMesh->SetMaterial(origMaterial);
    ComponentEx::OnDestroy();
}

// On a canvas

void TextOutlineWithShadow::SetOutlineDistance(const engine::Vector2& distance) {
    const auto limited = [](float value) { return engine::Clamp(value, -kMaxOutlineDistance, kMaxOutlineDistance); };
    const engine::Vector2 wanted{limited(distance.x), limited(distance.y)};
    // The mesh is marked for rebuilding only if the limited value differs from the old one.
    if (std::exchange(m_OutlineDistance, wanted) != wanted) MarkChanged();
}

void TextOutlineWithShadow::ModifyMesh(std::vector<engine::BatchVertex>& vertices) {
    const size_t count = vertices.size();
    // Room for the original, the shadow and the outline copies: 6 vertices with 4 copies need 36.
    // A negative count is taken as 0, and the loop below then does not run.
    vertices.reserve(count * (static_cast<size_t>(std::max(m_OutlineCount, 0)) + 2));
    AddCopyBehind(vertices, count, effectDistance());
    for (std::int32_t index = 0; index < m_OutlineCount; ++index) {
        // Spreads the copies evenly around the text. For 4 of them the directions are (0, 1), (1,
        // 0), (0, -1) and (-1, 0); unequal distances in x and y stretch the circle into an
        // ellipse.
        const float angle = static_cast<float>(index) * 2.0f * engine::Pi / static_cast<float>(m_OutlineCount);
        AddCopyBehind(vertices, count, Scale({std::sin(angle), std::cos(angle)}, m_OutlineDistance));
    }
}

// Turns each letter a quarter counterclockwise about its own middle, leaving the letters' places
// unchanged. It relies on six vertices per letter, with the first and the fourth at opposite
// corners; a remainder of fewer than six is left alone.
void TextRotate::ModifyMesh(std::vector<engine::BatchVertex>& vertices) {
    constexpr size_t PerLetter = 6;
    for (size_t first = 0; first + PerLetter <= vertices.size(); first += PerLetter) {
        const engine::Vector2 middle = (vertices[first].position.XY() + vertices[first + 3].position.XY()) / 2.0f;
        for (engine::BatchVertex& vertex : std::span(vertices).subspan(first, PerLetter)) {
            const engine::Vector2 way = vertex.position.XY() - middle;
            // A corner at (2, 1) from the middle moves to (-1, 2). The depth is set to 0.
            vertex.position = {middle.x - way.y, middle.y + way.x, 0.0f};
        }
    }
}

} // namespace game
