/*
 * Ties overlays to the life of scenery. LEImageComponent asks LayerEffectMng for a picture on its
 * first frame, keeps the id and ends the effect by that id when destroyed. PrefabToLEComponent
 * hangs a copy of a template on the camera rig instead, and in each frame it places the copy anew
 * from its own local position and the camera's view.
 */
#include "effects/layers/LayerEffectComponents.h"

#include "camera/rig/GCamera.h"
#include "core/scene/SceneObjects.h"
#include "engine/draw/scene/Camera.h"

namespace game {

CLASS_TABLE(LEImageComponent, FIELD(blendType), FIELD(mainTexture), FIELD(baseColor), FIELD(emissiveCurve),
            FIELD(cycle))
CLASS_TABLE(PrefabToLEComponent, FIELD(layerType), FIELD(objLoaded), FIELD(autoCorrectFovScale))

namespace {

/// Half the height that is seen one unit away.
float HalfView(float fieldOfView) {
    return std::tan(engine::Radians(fieldOfView) * 0.5f);
}

} // namespace

// LEImageComponent

engine::Ref<LEImage> LEImageComponent::layerEffectImage() const {
    return LayerEffectMng::Instance().FindEffect<LEImage>(m_effectID);
}

void LEImageComponent::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    const engine::Ref<LEImage> image = LayerEffectMng::Instance().Create<LEImage>(LayerEffectMng::LayerType::Top);
    // With the largest float as duration the picture does not run out by itself; OnDestroy ends
    // it.
    m_effectID = image->Initialize(blendType, std::numeric_limits<float>::max(), mainTexture, baseColor, emissiveCurve,
                                   cycle, LEImage::AspectRatioType::None, nullptr);
}

void LEImageComponent::OnDestroy() {
    // An effect that has already ended is not found by its id, and Destroy ignores the empty
    // result.
    LayerEffectMng::Instance().Destroy(layerEffectImage());
    ComponentEx::OnDestroy();
}

// PrefabToLEComponent

// The copy hangs on the camera, but belongs to the scenery that holds it.

void PrefabToLEComponent::OnEnable() {
    SundriesFunc::SetActive(objInst(), true);
}

void PrefabToLEComponent::OnDisable() {
    SundriesFunc::SetActive(objInst(), false);
}

void PrefabToLEComponent::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    CreateObject();
}

void PrefabToLEComponent::CreateObject() {
    const engine::Ref<GCamera> rig = GCamera::main();
    // Nothing tries again later: without image effects or a rig on the first frame, this component
    // stays without a copy.
    if (!LEBase::CheckSupport() || !rig) return;
    const engine::Ref<engine::GameObject> copy = SundriesFunc::Instantiate(objLoaded);
    if (!copy) return;
    // Must be held before UpdateOffset, which reaches the copy through objInst().
    m_objInst = HeldCopy(copy);
    copy->SetLayerOfTree(LayerEffectMng::RenderLayerOf(layerType));
    copy->SetParent(&rig->Owner());
    UpdateOffset(*rig->cameraBase());
    // No real view has an angle of 0, so the first OnFrame sets the scale.
    lastUpdateFov = 0.0f;
    m_layerUse.Take(copy->Layer());
}

void PrefabToLEComponent::UpdateOffset(const engine::Camera& camera) {
    constexpr float Distance = LayerEffectMng::layerEffectCameraNearDistance;
    const float half = (camera.NearPlane() + Distance) * HalfView(camera.FieldOfView());
    const engine::Vector3& place = Owner().LocalPosition();
    objInst()->SetLocalPosition({half * camera.Aspect() * place.x, half * place.y, Distance + place.z});
    objInst()->SetLocalRotation(Owner().LocalRotation());
}

void PrefabToLEComponent::OnFrame() {
    constexpr float MadeForFov = 45.0f;
    if (!objInst() || !LEBase::CheckSupport() || !GCamera::main()) return;
    const engine::Camera& camera = *GCamera::main()->cameraBase();
    UpdateOffset(camera);
    if (!autoCorrectFovScale || camera.FieldOfView() == lastUpdateFov) return;
    lastUpdateFov = camera.FieldOfView();
    // At 45 degrees the scale is 1; at 90 it is 1 / 0.414, about 2.41, since the wider view would
    // make the copy look smaller.
    const float scale = HalfView(lastUpdateFov) / HalfView(MadeForFov);
    objInst()->SetLocalScale({scale, scale, 1.0f});
}

void PrefabToLEComponent::OnDestroy() {
    m_layerUse.GiveBack();
    SundriesFunc::Destroy(std::exchange(m_objInst, {}).Get());
    ComponentEx::OnDestroy();
}

} // namespace game
