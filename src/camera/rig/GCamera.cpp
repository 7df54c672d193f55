/*
 * Keeps the kinds of camera behaviour on one object and lets one of them have the camera at a
 * time. Requests are first recorded in m_kind; Switch then disables the other kinds, tells the
 * outgoing one, activates the incoming one and calls the delegate. m_kind holds the chosen kind
 * beneath loans and passing kinds, so the camera can fall back to it when they end. Clip planes
 * are borrowed by owner in the same way.
 */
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
    // At an aspect of 0.6 the upright angle equals WidensFrom and the result stays 45. At 0.5 it
    // is about 79.3 degrees, so (79.3 - 69.2) / 65 adds some 15 percent: about 52. The clamp keeps
    // the result between 45 and 90.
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
    // A newer camera may already have taken the place, and must keep it.
    if (s_main.Get() == this) s_main = nullptr;
    m_onChangeCameraDelegate.RemoveAll();
}

engine::Ref<GCameraBase> GCamera::SetActive(const engine::ClassTable& type, ActiveCameraEffect effectType, float delta,
                                            DeactiveEffects effects) {
    const engine::Ref<GCameraBase> chosen = FindOrMakeCamera(type);
    // A passing kind borrows the camera under its own address, which leaves the chosen kind
    // untouched beneath it.
    if (chosen && chosen->IsPassing())
        m_kind.Change(chosen.Get(), &type);
    else if (chosen)
        m_kind.SetOwn(&type);
    return Switch(type, effectType, delta, effects);
}

engine::Ref<GCameraBase> GCamera::Switch(const engine::ClassTable& type, ActiveCameraEffect effectType, float delta,
                                         DeactiveEffects effects) {
    const engine::Ref<GCameraBase> outgoing = m_activeCamera;
    const engine::Ref<GCameraBase> incoming = FindOrMakeCamera(type);
    // Goes over a copy, so that a kind added or removed while others are switched off can't upset
    // the loop.
    for (const engine::Ref<GCameraBase>& camera : std::vector(listCameras))
        if (camera && camera != incoming) camera->SetEnabled(false);

    if (outgoing) outgoing->OnDeactive(incoming, effects);
    if (outgoing != incoming) m_kind.End(outgoing.Get()); // a passing kind is over once another has the camera
    if (incoming) {
        incoming->SetEnabled(true);
        incoming->Activate(effectType, delta, outgoing);
        m_activeCamera = incoming;
    }
    m_onChangeCameraDelegate.Call(&type);
    return m_activeCamera;
}

void GCamera::SetEmptyCamera() {
    m_kind.SetOwn(&GEmptyCamera::Class());
    SwitchToEmpty();
}

void GCamera::SwitchToEmpty() {
    // Read before the switch, which replaces the active kind.
    const float fieldOfView = m_activeCamera ? m_activeCamera->targetFov : offsetFov;
    const engine::Ref<GCameraBase> empty =
        Switch(GEmptyCamera::Class(), ActiveCameraEffect::None, 0.0f, DeactiveEffects::Clear);
    empty->targetFov = fieldOfView;
}

// What holds for a while

void GCamera::Lend(const void* borrower) {
    m_kind.Change(borrower, &GEmptyCamera::Class());
    SwitchToEmpty();
}

void GCamera::GiveBack(const void* borrower, ActiveCameraEffect effectType, float delta) {
    if (!m_kind.IsChangedBy(borrower)) return;
    m_kind.End(borrower);
    const engine::ClassTable* kind = m_kind.value();
    // With two borrowers, the end of one leaves the empty kind both wanted and active, so nothing
    // is switched. If no kind was ever chosen, the camera stays as it is.
    if (kind && (!m_activeCamera || &m_activeCamera->GetClass() != kind))
        Switch(*kind, effectType, delta, DeactiveEffects::Clear);
}

void GCamera::ChangeClipPlanes(const void* owner, ClipPlanes planes) {
    // The camera's own planes are read only while nobody has changed them; a second owner's call
    // would otherwise record the first one's planes as the camera's own.
    if (!m_clipPlanes.IsChanged()) m_clipPlanes.SetOwn({cameraBase()->NearPlane(), cameraBase()->FarPlane()});
    m_clipPlanes.Change(owner, planes);
    ApplyClipPlanes();
}

void GCamera::RestoreClipPlanes(const void* owner) {
    if (!m_clipPlanes.IsChangedBy(owner)) return;
    m_clipPlanes.End(owner);
    ApplyClipPlanes();
}

void GCamera::ApplyClipPlanes() {
    const engine::Ref<engine::Camera> camera = cameraBase();
    if (!camera) return;
    camera->SetNearPlane(m_clipPlanes.value().nearPlane);
    camera->SetFarPlane(m_clipPlanes.value().farPlane);
}

// The kinds on its object

engine::Ref<GCameraBase> GCamera::FindCamera(const engine::ClassTable& type) const {
    for (const engine::Ref<GCameraBase>& camera : listCameras)
        if (camera && &camera->GetClass() == &type) return camera;
    return nullptr;
}

engine::Ref<GCameraBase> GCamera::FindOrMakeCamera(const engine::ClassTable& type) {
    const engine::Ref<GCameraBase> found = FindCamera(type);
    // A class that is no kind of camera gives none.
    if (found || !type.Is(GCameraBase::Class())) return found;
    return static_cast<GCameraBase*>(Owner().AddComponent(type).Get());
}

void GCamera::AddCamera(GCameraBase& camera) {
    const engine::Ref<GCameraBase> added = &camera;
    if (std::ranges::find(listCameras, added) == listCameras.end()) listCameras.push_back(added);
}

// Also ends the loan of a passing kind that is removed, and sweeps out references that have become
// empty.
void GCamera::RemoveCamera(GCameraBase& camera) {
    if (m_activeCamera.Get() == &camera) m_activeCamera = nullptr;
    m_kind.End(&camera);
    std::erase_if(listCameras, [&](const engine::Ref<GCameraBase>& one) { return !one || one.Get() == &camera; });
}

} // namespace game
