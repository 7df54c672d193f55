/*
 * Draws the picture of a flat mirror whenever a camera is about to draw the mirror's renderer.
 * OnWillRenderObject gives a second camera the mirrored view of the first, SetNearClip cuts off
 * what lies behind the surface as configured, and UpdateReflectionTexture draws the
 * ReflectionRenderers alone by moving them to a layer of their own for that moment. The result
 * goes to ReflectionMaterial as a texture. StaticReflectionObjectProp hands its renderers to the
 * current stage and takes them back when it ends.
 */
#include "effects/reflection/PlanarReflection.h"

#include "battle/stage/QZStage.h"
#include "engine/base/StableSort.h"
#include "engine/base/TextCase.h"
#include "engine/draw/scene/Light.h"

namespace game {

ENUM_TABLE(NearClipType, MEMBER(CurrentCameraValue), MEMBER(CalculateObliqueMatrix), MEMBER(PlanePosition),
           MEMBER(CustomValue))
CLASS_TABLE_NAMED("PlanarReflection.RendererMaterials", PlanarReflection::RendererMaterials, FIELD(renderer),
                  FIELD(layer), FIELD(oriMaterials), FIELD(reflectionMaterials))
CLASS_TABLE(PlanarReflection, FIELD(_RenderTexSizeX), FIELD(_RenderTexSizeY), FIELD(ClipPlaneOffset),
            FIELD(NearClipOffsetType), FIELD(CustomNearClipOffset), FIELD(TempReflectLayer), FIELD(ReflectionMaterial),
            FIELD(ReflectionRenderers))
CLASS_TABLE(StaticReflectionObjectProp, FIELD(rendererList))

namespace {

/// Mirrors in the plane of all points whose product with the normal is `height`.
engine::Matrix4 MirrorMatrix(const engine::Vector3& normal, float height) {
    // Subtracts twice the distance from the plane along the normal, which has to be of length 1.
    // With the normal (0, 1, 0) and height 2, y becomes -y + 4, so a point at 5 lands at -1.
    const float plane[] = {normal.x, normal.y, normal.z, -height};
    engine::Matrix4 mirror;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 4; ++column)
            mirror.At(row, column) -= 2.0f * plane[row] * plane[column];
    return mirror;
}

// Compares in lower case, so the spelling of the shader's name doesn't matter.
bool IsLeftOutOfMirrors(const engine::Material& material) {
    const std::string shader = engine::ToLower(material.ShaderName());
    return shader.find("outline") != std::string::npos || shader.find("alphaonly") != std::string::npos;
}

} // namespace

void PlanarReflection::OnCreate() {
    // A renderer that is already known means that the callbacks are bound; binding them again
    // would draw the mirror twice.
    if (_renderer) return;
    _renderer = GetComponent<engine::Renderer>();
    if (!_renderer) return;
    _renderer->BecameVisible().Add<&Self::OnBecameVisible>(this);
    _renderer->BecameInvisible().Add<&Self::OnBecameInvisible>(this);
    _renderer->BeforeDrawing().Add<&Self::OnWillRenderObject>(this);
}

void PlanarReflection::OnEnable() {
    if (!_renderer) return;
    InitReflectionCam();
    // Noted only here: a mirror that is turned later keeps the old normal until it is enabled
    // again.
    reflectNormal = Owner().Up();
    // The mask keeps the shift within 32 bits, so layer 33 counts as 1. SetReflectionRenders has
    // to mask alike, or the camera would look at another layer.
    TempReflectLayerMask = 1u << (TempReflectLayer & 31);
}

void PlanarReflection::OnDisable() {
    // The texture goes when the component itself is switched off, and stays when just its object
    // becomes inactive.
    if (!IsEnabled()) engine::DestroyNow(_ReflectionTexture);
}

void PlanarReflection::OnDestroy() {
    engine::DestroyNow(_ReflectionTexture);
}

void PlanarReflection::AddReflectionRenderers(const std::vector<engine::Ref<engine::Renderer>>& renderers) {
    for (const auto& renderer : renderers) {
        if (!renderer) continue;
        // A renderer that is added again refreshes its entry instead of getting a second one.
        const auto known = std::ranges::find(ReflectionRenderers, renderer, &RendererMaterials::renderer);
        RendererMaterials& entry = known == ReflectionRenderers.end() ? ReflectionRenderers.emplace_back() : *known;
        entry.renderer = renderer;
        entry.layer = renderer->Owner().Layer();

        auto kept = renderer->SharedMaterials();
        // Empty slots go first, so that leftOut counts only materials with unwanted shaders.
        std::erase_if(kept, [](const auto& material) { return !material; });
        const auto leftOut = std::erase_if(kept, [](const auto& material) { return IsLeftOutOfMirrors(*material); });
        // Materials are swapped only if some are left out and some remain. A body with an outline
        // is mirrored as the body alone; a renderer with nothing but an outline keeps it. Empty
        // oriMaterials mark an entry without a swap.
        if (kept.empty() || leftOut == 0) continue;
        entry.oriMaterials = renderer->SharedMaterials();
        entry.reflectionMaterials = std::move(kept);
    }
    // Entries that swap materials come first, and equal ones keep their order.
    engine::StableSort(ReflectionRenderers, [](const RendererMaterials& left, const RendererMaterials& right) {
        return left.oriMaterials.size() > right.oriMaterials.size();
    });
}

void PlanarReflection::RemoveReflectionRenderers(const std::vector<engine::Ref<engine::Renderer>>& renderers) {
    // Nothing needs putting back, since layers and materials are changed only while
    // UpdateReflectionTexture runs.
    std::erase_if(ReflectionRenderers, [&](const RendererMaterials& entry) {
        return std::ranges::find(renderers, entry.renderer) != renderers.end();
    });
}

void PlanarReflection::SetRenderTexSizeX(int size) {
    if (std::exchange(_RenderTexSizeX, size) != size) InitRenderTexture();
}

void PlanarReflection::SetRenderTexSizeY(int size) {
    if (std::exchange(_RenderTexSizeY, size) != size) InitRenderTexture();
}

engine::Ref<engine::RenderTexture> PlanarReflection::ReflectionTexture() {
    if (!_ReflectionTexture) InitRenderTexture();
    return _ReflectionTexture;
}

// Asking for the camera also settles whether it may exist: it is made while the mirror is active
// and destroyed otherwise.
engine::Ref<engine::Camera> PlanarReflection::ReflectionCam() {
    if (IsActiveAndEnabled())
        InitReflectionCam();
    else
        engine::DestroyNow(_ReflectionCam);
    return _ReflectionCam;
}

void PlanarReflection::InitRenderTexture() {
    engine::DestroyNow(_ReflectionTexture);
    _ReflectionTexture = engine::RenderTexture::Make(
        _RenderTexSizeX, _RenderTexSizeY,
        {.depth = engine::DepthBits::Bits16, .format = engine::RenderFormat::Color565, .mipmaps = engine::Mipmaps::On});
    _ReflectionTexture->SetName("ReflectTexture [" + std::to_string(Owner().InstanceId()) + "]");
    _ReflectionTexture->SetFilter(engine::TextureFilter::Trilinear);
    // The camera would otherwise still point at the texture that was just destroyed.
    if (const auto camera = ReflectionCam()) camera->SetTarget(_ReflectionTexture);
}

void PlanarReflection::InitReflectionCam() {
    if (_ReflectionCam) return;
    _ReflectionCam = GetComponent<engine::Camera>();
    if (!_ReflectionCam) _ReflectionCam = Owner().AddComponent<engine::Camera>();
    // Switched off so that it doesn't draw by itself; UpdateReflectionTexture calls Draw when a
    // picture is needed.
    _ReflectionCam->SetEnabled(false);
    _ReflectionCam->SetClear(engine::ClearMode::Color);
    _ReflectionCam->SetClearColor({0.5f, 0.5f, 0.5f});
}

void PlanarReflection::OnWillRenderObject(engine::Ref<engine::Camera> currentRenderCam) {
    // A mirror that is seen in a mirror keeps the picture that it has.
    if (engine::Environment::GetCulling() == engine::Environment::Culling::Inverted) return;
    if (ReflectionRenderers.empty() || !IsEnabled() || !ReflectionMaterial) return;
    const auto mirrored = ReflectionCam();
    if (!mirrored) return;

    // Copied each time, since different cameras may look at the same mirror.
    mirrored->SetFarPlane(currentRenderCam->FarPlane());
    mirrored->SetFieldOfView(currentRenderCam->FieldOfView());
    mirrored->SetAspect(currentRenderCam->Aspect());
    mirrored->SetLayerMask(TempReflectLayerMask);
    mirrored->SetTarget(ReflectionTexture());
    // For a floor at y = 1 and an offset of 0.05 the mirror plane lies at 1.05.
    const float height = Dot(reflectNormal, Owner().Position()) + ClipPlaneOffset;
    // The product mirrors a world point first and then views it through the current camera. This
    // has to precede SetNearClip, which reads the mirrored view.
    mirrored->SetWorldToView(currentRenderCam->WorldToView() * MirrorMatrix(reflectNormal, height));
    SetNearClip(*mirrored, *currentRenderCam);
    UpdateReflectionTexture(*mirrored);
}

void PlanarReflection::SetNearClip(engine::Camera& mirrored, const engine::Camera& currentRenderCam) const {
    const engine::Vector3 surface = Owner().Position();
    // Drops a projection left from an earlier oblique clip, which would otherwise outlast a change
    // of the clip type.
    mirrored.SetViewToClip(std::nullopt);
    switch (NearClipOffsetType) {
    case NearClipType::CurrentCameraValue:
        return mirrored.SetNearPlane(currentRenderCam.NearPlane());
    case NearClipType::CalculateObliqueMatrix:
        return mirrored.SetViewToClip(currentRenderCam.ObliqueViewToClip(CameraSpacePlane(mirrored)));
    case NearClipType::PlanePosition:
        return mirrored.SetNearPlane(
            Distance(surface, mirrored.WorldToView().Point(surface + reflectNormal * ClipPlaneOffset)));
    case NearClipType::CustomValue:
        return mirrored.SetNearPlane(CustomNearClipOffset);
    }
}

// Gives the plane as its normal and the negated product of point and normal, so points on it yield
// 0. In view space, the normal (0, 0, 1) through z = -3 becomes (0, 0, 1, 3).
engine::Vector4 PlanarReflection::CameraSpacePlane(const engine::Camera& cam) const {
    const engine::Matrix4 worldToView = cam.WorldToView();
    const engine::Vector3 point = worldToView.Point(Owner().Position() + reflectNormal * ClipPlaneOffset);
    const engine::Vector3 normal = Normalize(worldToView.Direction(reflectNormal));
    return {normal.x, normal.y, normal.z, -Dot(point, normal)};
}

void PlanarReflection::UpdateReflectionTexture(engine::Camera& mirrored) {
    SetReflectionRenders(true);
    // Mirroring reverses the winding of triangles, so without this their back sides would be
    // drawn. OnWillRenderObject also reads it to recognise a mirror within a mirror, so it must be
    // normal again after the drawing.
    engine::Environment::SetCulling(engine::Environment::Culling::Inverted);
    mirrored.Draw();
    engine::Environment::SetCulling(engine::Environment::Culling::Normal);
    SetReflectionRenders(false);
    ReflectionMaterial->SetTexture("_ReflectionTexture", _ReflectionTexture);
}

void PlanarReflection::SetReflectionRenders(bool enable) {
    // All layers are noted before the first one changes, since two renderers may share an object.
    for (RendererMaterials& entry : ReflectionRenderers) {
        // The pass that restores must not note anything, or it would take the temporary layer and
        // materials for the original ones.
        if (!enable || !entry.renderer) continue;
        entry.layer = entry.renderer->Owner().Layer();
        // Another effect may have given the renderer other materials since the last time.
        if (!entry.oriMaterials.empty()) entry.oriMaterials = entry.renderer->SharedMaterials();
    }
    for (const RendererMaterials& entry : ReflectionRenderers) {
        if (!entry.renderer) continue;
        entry.renderer->Owner().SetLayer(enable ? TempReflectLayer & 31 : entry.layer);
        if (!entry.oriMaterials.empty())
            entry.renderer->SwapInMaterials(enable ? entry.reflectionMaterials : entry.oriMaterials);
    }
}

void StaticReflectionObjectProp::OnFirstFrame() {
    // Without a current stage the renderers aren't registered anywhere.
    const auto stage = QZStage::currentStage();
    if (stage && !rendererList.empty()) stage->AddStaticReflectionRenderer(rendererList);
}

void StaticReflectionObjectProp::OnDestroy() {
    // The stage may be gone before its props, so it is looked up again here.
    const auto stage = QZStage::currentStage();
    if (stage && !rendererList.empty()) stage->RemoveStaticReflectionRenderer(rendererList);
}

} // namespace game
