/*
 * Moves the camera between two shots of a unit over a life time, then hands it back through the
 * GCamera. OnFrame advances the life time and OnLateFrame derives the pose from what is left of
 * it. Losing the unit ends the close-up early, before Place would need it.
 */
#include "camera/rig/GUseSkillFrontAngleCamera.h"

#include "battle/actions/player/MBActionBase.h"
#include "battle/actors/QZActor.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(GUseSkillFrontAngleCamera)

void GUseSkillFrontAngleCamera::Initialize(const engine::Ref<QZActor>& attachActor,
                                           const engine::Ref<MBActionBase>& dependencyActionBase, float lifeTime,
                                           const Shot& begin, const Shot& end) {
    m_attachActor = attachActor;
    m_dependencyActionBase = dependencyActionBase;
    m_begin = begin;
    m_end = end;
    lifeDelta.Reset(lifeTime, false);
}

void GUseSkillFrontAngleCamera::OnFrame() {
    GCameraBase::OnFrame();
    if (lifeDelta.Update(Pace()) && !lifeDelta.isActive()) RestoreCamera();
}

float GUseSkillFrontAngleCamera::Pace() const {
    if (!m_dependencyActionBase) return 1.0f;
    const float speed = m_dependencyActionBase->GetMaintenanceObjectPlaybackSpeed();
    // A long frame isn't sped up as well: at speed 2, frames longer than 0.05 run at 1. The test
    // for 0 guards the division.
    return speed != 0.0f && engine::Clock::Delta() > 0.1f / speed ? 1.0f : speed;
}

void GUseSkillFrontAngleCamera::OnLateFrame() {
    PreLateUpdate();
    if (!m_attachActor) return RestoreCamera();
    Place();
    UpdateInterpolation();
}

void GUseSkillFrontAngleCamera::Place() {
    const float way = 1.0f - lifeDelta.ratio();
    const auto now = [&](float Shot::* value) { return engine::Lerp(m_begin.*value, m_end.*value, way); };
    engine::GameObject& eye = Owner();
    eye.SetForward(-m_attachActor->Owner().Forward());
    // The turn has to precede the position, which steps back along the new forward and so keeps
    // the unit in view.
    eye.SetRotation(eye.Rotation() * engine::Quaternion::Euler(now(&Shot::pitch), now(&Shot::yaw), 0.0f));
    eye.SetPosition(m_attachActor->Owner().Position() - eye.Forward() * now(&Shot::distance) +
                    eye.Up() * now(&Shot::height));
}

void GUseSkillFrontAngleCamera::RestoreCamera() {
    if (rootCamera) rootCamera->GiveBack(this);
}

} // namespace game
