#include "camera/rig/GCamera.h"

#include "effects/camera/CameraEffects.h"
#include "engine/draw/Camera.h"

namespace game {

// Before all that follows the camera.
CLASS_TABLE(GCameraBase, LATE_ORDER(10))
CLASS_TABLE(GCamera)

// GCameraBase

GCameraBase::GCameraBase() = default;
GCameraBase::~GCameraBase() = default;

int GCameraBase::AddEffect(std::unique_ptr<CEBase> effect) {
    CEBase& added = *listCameraEffect.emplace_back(std::move(effect));
    added.SetRootCamera(GetComponent<GCamera>());
    added.Active(*this);
    return added.uniqueID();
}

void GCameraBase::RemoveEffect(int uniqueID) {
    const auto found = std::ranges::find(listCameraEffect, uniqueID, &CEBase::uniqueID);
    if (found == listCameraEffect.end()) return;
    (*found)->Deactive(*this);
    listCameraEffect.erase(found);
}

void GCameraBase::ProcessCameraEffect() {
    for (size_t index = 0; index < listCameraEffect.size();) {
        CEBase& effect = *listCameraEffect[index];
        effect.Process();
        if (effect.IsDestroy())
            RemoveEffect(effect.uniqueID());
        else
            ++index;
    }
}

// GCamera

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

engine::Ref<GCameraBase> GCamera::SetActive(const engine::ClassTable& type) {
    for (const engine::Ref<GCameraBase>& camera : Owner().GetComponents<GCameraBase>())
        if (&camera->GetClass() == &type) m_activeCamera = camera;
    m_onChangeCameraDelegate.Call(&type);
    return m_activeCamera;
}

} // namespace game
