/*
 * Runs the overlays, each a quad kept in front of the game camera. OnCreate prepares the quad and
 * its shared material, and a kind's Initialize then gives a new id, starts the time and sends the
 * first values. After that OnFrame advances the time and calls Animate, which fills `mpb` for the
 * renderer, while OnLateFrame fits the quad to the camera. When the time is over, OnFrame hands
 * the effect to LayerEffectMng to be destroyed.
 */
#include "effects/layers/LayerEffects.h"

#include "battle/actions/player/MBActionBase.h"
#include "camera/rig/GCamera.h"
#include "core/prefs/GameOption.h"
#include "core/scene/SceneObjects.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"
#include "engine/objects/Clock.h"

namespace game {

// The effects' late step comes after the game camera has been placed and shaken.
CLASS_TABLE(LEBase, LATE_ORDER(20))
CLASS_TABLE(LEFadeInOut)
CLASS_TABLE(LEBurnDissolve)
ENUM_TABLE(LEImage::BlendType, MEMBER(Additive), MEMBER(Alphablend))
ENUM_TABLE(LEImage::AspectRatioType, MEMBER(None), MEMBER(FitVertical), MEMBER(FitHorizontal))
CLASS_TABLE(LEImage)

namespace {

// The materials are static and shared by all effects of a kind, so what differs between effects
// goes into `mpb` and not into the material.
void MakeOnce(engine::Ref<engine::Material>& material, std::string_view shaderName) {
    if (!material) material = engine::Material::Make(shaderName);
}

} // namespace

// LEBase

bool LEBase::CheckSupport() {
    return GameOption::Instance().imageEffect() == ImageEffectEnum::On;
}

// Each start takes a new id, so an id kept from an earlier use of a pooled object no longer finds
// it.
void LEBase::Initialize(float duration, const engine::Ref<MBActionBase>& dependencyActionBase) {
    m_uniqueID = sUniqueCount++;
    m_delta = DeltaImp(duration, VariationType::Increase, false);
    m_dependencyActionBase = dependencyActionBase;
}

// Without a player the time runs at normal pace, and so it does for a negative speed or a step
// over a tenth of a second. In a frame of 0.02 seconds a speed of 3 makes a step of 0.06 and is
// kept; a speed of 8 would make 0.16 and becomes 1. A speed of 0 is kept and holds the effect
// still.
float LEBase::GetTimeScale() const {
    constexpr float LongestStep = 0.1f;
    const engine::Ref<MBActionBase> player = m_dependencyActionBase;
    if (!player) return 1.0f;
    const float speed = player->GetMaintenanceObjectPlaybackSpeed();
    return speed < 0.0f || engine::Clock::Delta() * speed > LongestStep ? 1.0f : speed;
}

void LEBase::OnCreate() {
    ComponentEx::OnCreate();
    m_delta = DeltaImp::zero();
}

void LEBase::OnFrame() {
    // Returns at once, so that an effect that has just been destroyed is neither animated nor
    // drawn with new values.
    if (!m_delta.Update(GetTimeScale())) return LayerEffectMng::Instance().Destroy(this);
    if (!IsShown()) return;
    Animate();
    meshRenderer->SetProperties(mpb);
}

void LEBase::OnLateFrame() {
    if (IsShown()) UpdateFullscreenPlane();
}

// The layer is given back here too, for an effect that was not ended through the manager; a second
// time does nothing. The values are emptied because Initialize leaves a missing texture unset, and
// a reused copy would show the earlier one.
void LEBase::OnDestroy() {
    m_layerUse.GiveBack();
    mpb.Clear();
    if (meshRenderer) meshRenderer->SetProperties({});
    ComponentEx::OnDestroy();
}

// The mesh is made once for all effects. Its corners lie at 1 and -1, so the scale set in
// UpdatePlaneTransform is half the width and half the height.
void LEBase::CreateFullscreenPlane() {
    if (!mesh) {
        mesh = engine::Mesh::Make("FullscreenPlane");
        mesh->SetVertices({{-1.0f, 1.0f, 0.0f}, {1.0f, 1.0f, 0.0f}, {1.0f, -1.0f, 0.0f}, {-1.0f, -1.0f, 0.0f}});
        mesh->SetUv({{0.0f, 0.0f}, {1.0f, 0.0f}, {1.0f, 1.0f}, {0.0f, 1.0f}});
        mesh->SetIndices({0, 2, 1, 0, 3, 2});
        mesh->RecalculateNormals();
    }
    meshRenderer = SundriesFunc::AddComponent<engine::MeshRenderer>(Owner());
    meshRenderer->SetMesh(mesh);
    meshRenderer->SetSortingOrder(1000); // over the particles, where one camera draws both
}

void LEBase::CreatePlaneIfSupported(const engine::Ref<engine::Material>& material) {
    if (CheckSupport()) {
        CreateFullscreenPlane();
        meshRenderer->SetSharedMaterial(material);
        return;
    }
    // A pooled copy may have a quad from before the option was switched off.
    if (const auto earlier = GetComponent<engine::MeshRenderer>()) earlier->SetEnabled(false);
    // Makes the inherited IsShown() false, so that Initialize, OnFrame and OnLateFrame leave the
    // missing quad alone.
    meshRenderer = nullptr;
}

// With neither a given camera nor a game camera the quad stays where it was.
void LEBase::UpdateFullscreenPlane(engine::Ref<engine::Camera> camera) {
    if (!camera && GCamera::main()) camera = GCamera::main()->cameraBase();
    if (camera) UpdatePlaneTransform(*camera);
}

void LEBase::UpdatePlaneTransform(const engine::Camera& camera) {
    const engine::GameObject& eye = camera.Owner();
    const float distance = camera.NearPlane() + LayerEffectMng::layerEffectCameraNearDistance;
    Owner().SetPosition(eye.Position() + eye.Forward() * distance);
    Owner().SetRotation(eye.Rotation() * engine::Quaternion::Euler(0.0f, 180.0f, 0.0f));

    const auto halfHeightAt = [&](float degrees) { return distance * std::tan(engine::Radians(degrees) * 0.5f); };
    const float fov = camera.FieldOfView();
    // While the view widens or narrows, a margin keeps the quad's edges out of it.
    const float margin = lastUpdateFov == 0.0f ? 1.0f : std::abs(halfHeightAt(fov - lastUpdateFov)) + 1.0f;
    Owner().SetLocalScale(engine::Vector3{halfHeightAt(fov) * camera.Aspect(), halfHeightAt(fov), 1.0f} * margin);
    lastUpdateFov = fov;
}

// LEFadeInOut

void LEFadeInOut::InitializeMaterial() {
    MakeOnce(fadeMaterial, "Extern/LayerEffect/SolidColorAlpha");
}

void LEFadeInOut::OnCreate() {
    LEBase::OnCreate();
    // Made whatever the option says: this kind's IsShown() is true without a look at the renderer,
    // which must therefore exist.
    CreateFullscreenPlane();
    meshRenderer->SetSharedMaterial(fadeMaterial);
}

int LEFadeInOut::Initialize(float duration, const engine::Color& color, const engine::Curve& curve,
                            const engine::Ref<MBActionBase>& dependencyActionBase) {
    Initialize(duration, dependencyActionBase);
    m_color = color;
    m_curve = curve;
    // The first values are sent here already, so the quad does not wait for the next OnFrame to
    // get its colour.
    Animate();
    meshRenderer->SetProperties(mpb);
    return uniqueID();
}

void LEFadeInOut::Animate() {
    mpb.SetColor("_Color", m_color * m_curve.Evaluate(delta().ratio()));
}

// LEBurnDissolve

void LEBurnDissolve::InitializeMaterial() {
    MakeOnce(dissolveMaterial, "Extern/LayerEffect/DissolveDiffuse");
}

void LEBurnDissolve::OnCreate() {
    LEBase::OnCreate();
    CreatePlaneIfSupported(dissolveMaterial);
}

int LEBurnDissolve::Initialize(float duration, const engine::Color& burnColor, float lineWidth,
                               const engine::Curve& curve, const engine::Ref<engine::Texture>& mainTex,
                               const engine::Ref<engine::Texture>& noiseTex,
                               const engine::Ref<MBActionBase>& dependencyActionBase) {
    Initialize(duration, dependencyActionBase);
    // Without a quad the time still runs and the id is valid, so the caller can find and end the
    // effect as usual.
    if (!IsShown()) return uniqueID();
    m_curve = curve;
    mpb.SetColor("_BurnColor", burnColor);
    mpb.SetFloat("_LineWidth", lineWidth);
    if (mainTex) mpb.SetTexture("_MainTex", mainTex);
    if (noiseTex) mpb.SetTexture("_BurnMap", noiseTex);
    Animate();
    meshRenderer->SetProperties(mpb);
    return uniqueID();
}

void LEBurnDissolve::Animate() {
    mpb.SetFloat("_Burn", m_curve.Evaluate(delta().ratio()));
}

// LEImage

void LEImage::InitializeMaterial() {
    MakeOnce(dicMaterial[BlendType::Additive], "Extern/LayerEffect/DiffuseEmissive");
    MakeOnce(dicMaterial[BlendType::Alphablend], "Extern/LayerEffect/DiffuseEmissive_Alphablend");
}

void LEImage::OnCreate() {
    LEBase::OnCreate();
    // Additive only stands in until Initialize chooses the material by its blend type.
    CreatePlaneIfSupported(dicMaterial[BlendType::Additive]);
}

int LEImage::Initialize(BlendType blendType, float duration, const engine::Ref<engine::Texture>& texture,
                        const engine::Color& color, const engine::Curve& curve, float cycle, AspectRatioType aspectType,
                        const engine::Ref<MBActionBase>& dependencyActionBase) {
    Initialize(duration, dependencyActionBase);
    if (!IsShown()) return uniqueID();
    m_curve = curve;
    m_cycle = cycle;
    meshRenderer->SetSharedMaterial(dicMaterial[blendType]);
    if (texture) mpb.SetTexture("_MainTex", texture);
    mpb.SetColor("_Color", color);
    Animate();

    constexpr float DrawnFor = 1.6f;
    // How much taller the screen is than 10 by 16, as a share. 1080 by 1920 gives 1.778 / 1.6 - 1
    // = 0.111. FitVertical then shows 0.889 of the picture's width from 0.056 on, and
    // FitHorizontal spreads 1.111 of its height from -0.056 on; both keep the middle at 0.5.
    const float taller =
        static_cast<float>(engine::Screen::Height()) / static_cast<float>(engine::Screen::Width()) / DrawnFor - 1.0f;
    if (aspectType == AspectRatioType::FitVertical)
        mpb.SetVector("_MainTex_ST", {1.0f - taller, 1.0f, taller * 0.5f, 0.0f});
    if (aspectType == AspectRatioType::FitHorizontal)
        mpb.SetVector("_MainTex_ST", {1.0f, taller + 1.0f, 0.0f, -0.5f * taller});
    meshRenderer->SetProperties(mpb);
    return uniqueID();
}

// With a cycle of 2, a time of 5 leaves 1 and reads the curve at 0.5. A cycle of 0 or less would
// not divide, so the curve stays at its start.
void LEImage::Animate() {
    mpb.SetFloat("_Power", m_curve.Evaluate(m_cycle > 0.0f ? std::fmod(delta().value(), m_cycle) / m_cycle : 0.0f));
}

} // namespace game
