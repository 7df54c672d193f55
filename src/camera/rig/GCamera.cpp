#include "camera/rig/GCamera.h"

#include "camera/rig/SimpleCameras.h"
#include "engine/draw/scene/Camera.h"

namespace game {

ENUM_TABLE(ActiveCameraEffect, MEMBER(None), MEMBER(MovePosition), MEMBER(Fade))
CLASS_TABLE(GCamera)

float GCamera::currentFov() {
    constexpr float WidensFrom = 69.23898f; // the upright angle of a view 45 degrees wide at 3:5
    constexpr float DoublesOver = 65.0f;
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (!camera) return offsetFov;
    const float halfWidth = std::tan(engine::Radians(offsetFov) * 0.5f);
    const float upright = engine::Degrees(2.0f * std::atan(halfWidth / camera->Aspect()));
    return offsetFov * (1.0f + engine::Clamp01((upright - WidensFrom) / DoublesOver));
}

engine::Ref<engine::Camera> GCamera::cameraBase() const {
    return GetComponent<engine::Camera>();
}

bool GCamera::IsActive() const {
    return cameraBase()->IsActiveAndEnabled();
}

std::uint32_t GCamera::GetCullingMask() const {
    return cameraBase()->LayerMask();
}

void GCamera::ChangeCullingMask(std::uint32_t mask) {
    cameraBase()->SetLayerMask(mask);
}

void GCamera::OnCreate() {
    ComponentEx::OnCreate();
    s_main = this;
}

void GCamera::OnDestroy() {
    ComponentEx::OnDestroy();
    if (s_main.Get() == this) s_main = nullptr;
    m_onChangeCameraDelegate.RemoveAll();
}

engine::Ref<GCameraBase> GCamera::SetActive(const engine::ClassTable& type, ActiveCameraEffect effectType, float delta,
                                            DeactiveEffects effects) {
    const engine::Ref<GCameraBase> outgoing = m_activeCamera;
    engine::Ref<GCameraBase> incoming = FindCamera(type);
    for (const engine::Ref<GCameraBase>& camera : std::vector(listCameras))
        if (camera && camera != incoming) camera->SetEnabled(false);
    if (!incoming && type.Is(GCameraBase::Class()))
        incoming = static_cast<GCameraBase*>(Owner().AddComponent(type).Get());

    if (outgoing) outgoing->OnDeactive(incoming, effects);
    if (incoming) {
        incoming->SetEnabled(true);
        incoming->Activate(effectType, delta, outgoing);
        m_activeCamera = incoming;
    }
    m_onChangeCameraDelegate.Call(&type);
    return m_activeCamera;
}

void GCamera::SetEmptyCamera() {
    const float fieldOfView = m_activeCamera ? m_activeCamera->targetFov : offsetFov;
    if (const engine::Ref<GEmptyCamera> empty = SetActive<GEmptyCamera>()) empty->targetFov = fieldOfView;
}

engine::Ref<GCameraBase> GCamera::FindCamera(const engine::ClassTable& type) const {
    for (const engine::Ref<GCameraBase>& camera : listCameras)
        if (camera && &camera->GetClass() == &type) return camera;
    return nullptr;
}

void GCamera::AddCamera(GCameraBase& camera) {
    const engine::Ref<GCameraBase> added = &camera;
    if (std::ranges::find(listCameras, added) == listCameras.end()) listCameras.push_back(added);
}

void GCamera::RemoveCamera(GCameraBase& camera) {
    if (m_activeCamera.Get() == &camera) m_activeCamera = nullptr;
    std::erase_if(listCameras, [&](const engine::Ref<GCameraBase>& one) { return !one || one.Get() == &camera; });
}

} // namespace game
