// The stage's layer cameras, and the users of the layers that switch them on and off.
#include "battle/stage/QZStage.h"

#include "camera/rig/GUseSkillFrontAngleCamera.h"
#include "camera/rig/SimpleCameras.h"
#include "core/scene/SceneObjects.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/ImageEffects.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/objects/Layers.h"
#include "ui/framework/manager/Manager.h"

namespace game {

namespace {

constexpr float MainCameraDepth = 8.0f;
constexpr engine::Color Black{0.0f, 0.0f, 0.0f, 1.0f};
constexpr const char* TransparentTerrain = "Terrain_Transparent";

std::uint32_t MaskOfLayers(const QZStage::LayerNames& layerNames) {
    std::uint32_t mask = 0;
    for (const std::string& name : layerNames)
        if (const int layer = engine::Layers::Find(name); layer >= 0) mask |= 1u << layer;
    return mask;
}

engine::Ref<engine::Camera> MainCameraOfRig() {
    const engine::Ref<GCamera> rig = GCamera::main();
    return rig ? rig->cameraBase() : nullptr;
}

void CopyCameraSetting(const engine::Camera& source, engine::Camera& target) {
    target.SetFarPlane(source.FarPlane());
    target.SetNearPlane(source.NearPlane());
    target.SetViewport(source.Viewport());
    target.SetFieldOfView(source.FieldOfView());
}

/// Those of the main camera. They are looked for each time: presets and signals add theirs when they first need them.
void ForceImageEffectsOff(bool isForcedOff) {
    const engine::Ref<engine::Camera> mainCamera = MainCameraOfRig();
    if (!mainCamera) return;
    const engine::Ref<engine::ImageEffect> effects[] = {mainCamera->GetComponent<engine::MotionBlur>(),
                                                        mainCamera->GetComponent<engine::ColorCurves>(),
                                                        mainCamera->GetComponent<engine::Bloom>()};
    for (const engine::Ref<engine::ImageEffect>& effect : effects)
        if (effect) effect->SetForcedOff(isForcedOff);
}

void ClearToBlack(engine::Camera& camera) {
    camera.SetClear(engine::ClearMode::Color);
    camera.SetClearColor(Black);
}

} // namespace

// Making and ending them

void QZStage::InitializeCamera() {
    CalculateStageEffectLayer(CheckVisible::No);
    const engine::Ref<engine::Camera> mainCamera = MainCameraOfRig();
    if (!mainCamera) return;

    // Effects and transparent terrain blend with each other, so one camera has to sort them.
    const bool hasTransparentTerrain = !listEffectLayerObject.empty();
    CreateCamera(*mainCamera, 0, {"EffectLayer0"});
    CreateCamera(*mainCamera, 1, {"Terrain", "Terrain_ApplyLightmapShade", "HeightDivision", "Prop", "DynamicProp"});
    CreateCamera(*mainCamera, 2, {"EffectLayer1"});
    CreateCamera(*mainCamera, 3, hasTransparentTerrain ? UsingActorMask() : UsingActorWithEffectMask());
    CreateCamera(*mainCamera, 4,
                 hasTransparentTerrain ? LayerNames{TransparentTerrain, "Effect"} : LayerNames{TransparentTerrain});
    CreateCamera(*mainCamera, 5, {"EffectLayer2"});
    CreateCamera(*mainCamera, 6, {"Actor_Exclusive", "Effect_Exclusive", "Terrain_Exclusive"});
    CreateCamera(*mainCamera, 7, {"EffectLayer3"});
    CreateCamera(*mainCamera, 11, {"PostUIObject"});

    // The main camera draws nothing itself; its image effects work on what the cameras before it have drawn.
    reserveMainCameraCullingMask = mainCamera->LayerMask();
    reserveMainCameraDepth = mainCamera->Depth();
    mainCamera->SetClear(engine::ClearMode::Nothing);
    mainCamera->SetDepth(MainCameraDepth);
    mainCamera->SetLayerMask(0);
    GCamera::main()->SetActive<GEmptyCamera>();
}

void QZStage::CreateCamera(engine::Camera& mainCamera, int depth, const LayerNames& layerNames) {
    const auto object = engine::GameObject::Make("Camera_Depth_" + std::to_string(depth), &mainCamera.Owner());
    const engine::Ref<engine::Camera> camera = object->AddComponent<engine::Camera>();
    camera->SetDepth(static_cast<float>(depth));
    camera->SetClear(engine::ClearMode::Nothing);
    camera->SetLayerMask(MaskOfLayers(layerNames));
    CopyCameraSetting(mainCamera, *camera);
    listStageCameras.push_back(camera);
}

void QZStage::FinalizeCamera() {
    const engine::Ref<engine::Camera> mainCamera = MainCameraOfRig();
    if (!mainCamera || listStageCameras.empty()) return;
    for (const engine::Ref<engine::Camera>& camera : std::exchange(listStageCameras, {}))
        SundriesFunc::DestroyImmediate(camera);
    mainCamera->SetLayerMask(reserveMainCameraCullingMask);
    mainCamera->SetDepth(reserveMainCameraDepth);
    ClearToBlack(*mainCamera);
    ForceImageEffectsOff(false);
}

// Each frame

void QZStage::OnFrame() {
    ComponentEx::OnFrame();
    if (const engine::Ref<engine::Camera> mainCamera = MainCameraOfRig())
        for (const engine::Ref<engine::Camera>& camera : listStageCameras)
            if (camera) CopyCameraSetting(*mainCamera, *camera);
    UpdateEffectLayerObject();
    RefreshCameraVisible();
    if (refreshCameraClearFlag) RefreshClearModes();
}

/// While something is drawn between terrain and actors, transparent terrain counts as terrain, and so lies below it.
void QZStage::UpdateEffectLayerObject() {
    if (listEffectLayerObject.empty()) return;
    const bool apply = GetUsingLayerObjectCount("EffectLayer1") == 0;
    if (apply == applyStageEffectLayer) return;
    applyStageEffectLayer = apply;

    const int transparent = engine::Layers::Find(TransparentTerrain);
    const auto count = static_cast<int>(listEffectLayerObject.size());
    apply ? AddUsingLayerCount(transparent, count) : RemoveUsingLayerCount(transparent, count);
    const int layer = apply ? transparent : engine::Layers::Find("Terrain");
    for (const engine::Ref<engine::GameObject>& object : listEffectLayerObject)
        if (object) object->SetLayer(layer);
}

void QZStage::RefreshCameraVisible() {
    using enum CameraIndex;
    RefreshCameraLayer(EffectLayer0, {"EffectLayer0"});
    RefreshCameraLayer(EffectLayer1, {"EffectLayer1"});
    if (listEffectLayerObject.empty()) RefreshCameraLayer(EffectAndTerrainTransparent, {TransparentTerrain});
    RefreshCameraLayer(EffectLayer2, {"EffectLayer2"});
    RefreshCameraLayer(EffectLayer3, {"EffectLayer3"});
    RefreshCameraLayer(ActorAndEffectExclusive, {"Actor_Exclusive", "Effect_Exclusive", "Terrain_Exclusive"});
    RefreshCameraLayer(PostUIObject, {"PostUIObject"});
}

void QZStage::RefreshCameraLayer(CameraIndex index, std::initializer_list<std::string_view> layerNames) {
    const auto isUsed = [](std::string_view name) { return GetUsingLayerObjectCount(name) > 0; };
    EnableCamera(index, std::ranges::any_of(layerNames, isUsed));
}

void QZStage::RefreshClearModes() {
    bool isFirst = true;
    for (const engine::Ref<engine::Camera>& camera : listStageCameras) {
        if (!camera || !camera->IsEnabled()) continue;
        if (std::exchange(isFirst, false))
            ClearToBlack(*camera);
        else
            camera->SetClear(engine::ClearMode::Nothing);
    }
}

// Control

engine::Camera* QZStage::FindCamera(CameraIndex index) const {
    const auto place = static_cast<std::size_t>(index);
    return place < listStageCameras.size() ? listStageCameras[place].Get() : nullptr;
}

void QZStage::SetActiveCamera(CameraIndex index, bool active) {
    if (index != CameraIndex::All) {
        if (engine::Camera* camera = FindCamera(index)) camera->Owner().SetActive(active);
        return;
    }
    bool wasAnyActive = false;
    for (const engine::Ref<engine::Camera>& camera : listStageCameras) {
        if (!camera) continue;
        wasAnyActive |= camera->Owner().IsActiveSelf();
        camera->Owner().SetActive(active);
    }
    if (!active || !wasAnyActive) ForceImageEffectsOff(!active);
}

bool QZStage::IsActiveCamera(CameraIndex index) const {
    const auto isActive = [](const engine::Ref<engine::Camera>& camera) {
        return camera && camera->Owner().IsActiveSelf();
    };
    return index == CameraIndex::All ? std::ranges::all_of(listStageCameras, isActive) : isActive(FindCamera(index));
}

void QZStage::EnableCamera(CameraIndex index, bool enable) {
    if (engine::Camera* camera = FindCamera(index)) camera->SetEnabled(enable);
}

std::uint32_t QZStage::GetCameraCullingMask(CameraIndex index) const {
    const engine::Camera* camera = FindCamera(index);
    return camera ? camera->LayerMask() : 0;
}

void QZStage::ChangeCameraCullingMask(CameraIndex index, std::uint32_t mask) {
    if (engine::Camera* camera = FindCamera(index)) camera->SetLayerMask(mask);
}

void QZStage::ChangeCameraCullingMask(CameraIndex index, const LayerNames& layerNames) {
    ChangeCameraCullingMask(index, MaskOfLayers(layerNames));
}

void QZStage::SetCameraClearFlag(bool enable) {
    refreshCameraClearFlag = enable;
    if (enable) return;
    for (const engine::Ref<engine::Camera>& camera : listStageCameras)
        if (camera && camera->IsEnabled()) camera->SetClear(engine::ClearMode::Nothing);
}

void QZStage::ApplyChildCameraFov() {
    const engine::Ref<engine::Camera> mainCamera = MainCameraOfRig();
    if (!mainCamera) return;
    for (const engine::Ref<engine::Camera>& camera : listStageCameras)
        if (camera) camera->SetFieldOfView(mainCamera->FieldOfView());
}

bool QZStage::IsVisibleStageCamera() const {
    return !UI::Manager::IsInvisibleLobbyCamera();
}

// The layers' users

void QZStage::AddUsingLayerCount(int layerIndex, int count) {
    dicUsingLayerCounter[layerIndex] += count;
    RefreshCameraVisible();
}

void QZStage::RemoveUsingLayerCount(int layerIndex, int count) {
    int& users = dicUsingLayerCounter[layerIndex];
    users = std::max(users - count, 0);
    RefreshCameraVisible();
}

int QZStage::GetUsingLayerObjectCount(std::string_view layerName) {
    const auto found = dicUsingLayerCounter.find(engine::Layers::Find(layerName));
    return found == dicUsingLayerCounter.end() ? 0 : found->second;
}

void QZStage::CalculateStageEffectLayer(CheckVisible checkVisible) {
    const int transparent = engine::Layers::Find(TransparentTerrain);
    const auto countedUses = [this] {
        return applyStageEffectLayer ? static_cast<int>(listEffectLayerObject.size()) : 0;
    };
    RemoveUsingLayerCount(transparent, countedUses());
    if (checkVisible == CheckVisible::Yes) {
        std::erase_if(listEffectLayerObject, [](const auto& object) { return !object || !object->IsActive(); });
    } else {
        listEffectLayerObject.clear();
        for (const auto& renderer : Owner().GetComponentsInChildren<engine::Renderer>())
            if (renderer->Owner().Layer() == transparent) listEffectLayerObject.push_back(&renderer->Owner());
    }
    AddUsingLayerCount(transparent, countedUses());
}

// The template's camera set-ups

void QZStage::CalculateDefineCamera() {
    dicDefineCamera.clear();
    const engine::Ref<engine::GameObject> cameraInfo = Owner().FindByName("CameraInfo");
    if (!cameraInfo) return;
    for (const auto& camera : cameraInfo->GetComponentsInChildren<GCameraBase>(engine::Search::WithInactive))
        dicDefineCamera.emplace(camera->Name(), camera);
    cameraInfo->SetActive(false);
}

engine::Ref<GCameraBase> QZStage::GetDefineCamera(const std::string& camName) const {
    const auto found = dicDefineCamera.find(camName);
    return found == dicDefineCamera.end() ? nullptr : found->second;
}

bool QZStage::ActiveDefineCamera(const std::string& camName, ActiveCameraEffect effectType, float delta) {
    const engine::Ref<GCameraBase> settings = GetDefineCamera(camName);
    const engine::Ref<GCamera> rig = GCamera::main();
    if (!settings || !rig) return false;

    const auto* closeUp = rig->activeCamera() ? rig->activeCamera()->As<GUseSkillFrontAngleCamera>() : nullptr;
    const engine::Ref<GCameraBase> camera = rig->SetActive(settings->GetClass(), effectType, delta,
                                                           closeUp ? DeactiveEffects::Keep : DeactiveEffects::Clear);
    if (!camera) return false;
    camera->Clone(*settings);
    if (closeUp) rig->SetActive(closeUp->GetClass());
    return true;
}

} // namespace game
