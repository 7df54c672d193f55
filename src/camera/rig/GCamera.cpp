#include "camera/rig/GCamera.h"

namespace game {

CLASS_TABLE(GCameraBase)
CLASS_TABLE(GCamera)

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
