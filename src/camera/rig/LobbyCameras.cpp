/*
 * Drives two lobby views: one that turns in place around a designed direction, and one that flies
 * to a target. In the first, input events only store steps, OnFixedStep turns them into an angle
 * with glide and limits, and Place turns the designed direction by that angle. In the second,
 * SetTarget stores the goal and starts a timer, and Place blends from the remembered pose towards
 * the goal. Its late step replaces the base's blending with its own.
 */
#include "camera/rig/LobbyCameras.h"

#include "camera/input/InputHandler.h"
#include "camera/input/TouchReceiver.h"
#include "core/scene/TransformExtentions.h"
#include "core/util/MathEx.h"
#include "engine/draw/device/Screen.h"
#include "engine/draw/scene/Camera.h"

namespace game {

CLASS_TABLE(GLobbyRootCamera, FIELD(leftRotationAngle), FIELD(rightRotationAngle), FIELD(rotationMaxOverAngle),
            FIELD(dragSpeed), FIELD(rotationDecreaseResistance))
CLASS_TABLE(GLobbyZoomInCamera)

// GLobbyRootCamera

void GLobbyRootCamera::OnEnable() {
    InputHandler::AddDraggingEvent(InputHandler::DraggingHandler::To<&Self::OnDragging>(this));
    InputHandler::AddDraggingStartEvent(InputHandler::DraggingStartHandler::To<&Self::OnDraggingStart>(this));
    InputHandler::AddDraggingEndEvent(InputHandler::DraggingEndHandler::To<&Self::OnDraggingEnd>(this));
    InputHandler::AddTouchDownEvent(InputHandler::TouchDownHandler::To<&Self::OnTouchDown>(this));
    doDragging = doDraggingUpdate = false;
}

void GLobbyRootCamera::OnDisable() {
    InputHandler::RemoveDraggingEvent(InputHandler::DraggingHandler::To<&Self::OnDragging>(this));
    InputHandler::RemoveDraggingStartEvent(InputHandler::DraggingStartHandler::To<&Self::OnDraggingStart>(this));
    InputHandler::RemoveDraggingEndEvent(InputHandler::DraggingEndHandler::To<&Self::OnDraggingEnd>(this));
    InputHandler::RemoveTouchDownEvent(InputHandler::TouchDownHandler::To<&Self::OnTouchDown>(this));
}

void GLobbyRootCamera::OnFirstFrame() {
    GCameraBase::OnFirstFrame();
    // A clone has its designed pose already; taking the present one would overwrite it.
    if (origForward != engine::Vector3{}) return;
    origCameraPos = Owner().Position();
    origForward = Owner().Forward();
    Init();
}

void GLobbyRootCamera::Init() {
    JumpTo(0.0f);
    m_lastStep = 0.0f;
}

void GLobbyRootCamera::Clone(const GCameraBase& sourceBase) {
    GCameraBase::Clone(sourceBase);
    origCameraPos = sourceBase.Owner().Position();
    origForward = sourceBase.Owner().Forward();
}

void GLobbyRootCamera::OnDraggingStart(DragInfo) {
    m_lastStep = 0.0f;
    if (!TouchReceiver::disableAllReceiver) doDragging = true;
}

void GLobbyRootCamera::OnDragging(DragInfo drag) {
    if (!doDragging || engine::Approximately(drag.delta.x, 0.0f)) return;
    // OnFixedStep uses m_step up, so m_lastStep keeps a copy with which OnDraggingEnd starts the
    // glide.
    m_step = m_lastStep = drag.delta.x * 0.017f;
    doDraggingUpdate = true;
}

void GLobbyRootCamera::OnDraggingEnd(DragInfo) {
    doDragging = doDraggingUpdate = false;
    m_step = m_lastStep;
}

float GLobbyRootCamera::DragSpeed() const {
    // Scales by the screen's width, so a drag across the same share of any screen turns the view
    // equally far.
    return dragSpeed * ReferenceWidth / engine::Screen::Size().x;
}

void GLobbyRootCamera::OnFixedStep() {
    if (std::exchange(doDraggingUpdate, false)) {
        // The step is taken out as it is used, so several fixed steps between two drag events
        // don't apply it twice. A finger that rests reaches neither branch, and the angle holds.
        m_angle += std::exchange(m_step, 0.0f) * DragSpeed();
    } else if (!doDragging) {
        m_step *= rotationDecreaseResistance;
        m_angle += m_step * DragSpeed();
    }
    m_angle =
        engine::Clamp(m_angle, leftRotationAngle - rotationMaxOverAngle, rightRotationAngle + rotationMaxOverAngle);
    const float beyond = m_angle - engine::Clamp(m_angle, leftRotationAngle, rightRotationAngle);
    // Once released, the view creeps back by a tenth of the excess each step: with a limit of 30,
    // an angle of 40 becomes 39 and then 38.1. JumpTo also ends the glide, which would push
    // outwards again.
    if (!doDragging && beyond != 0.0f) JumpTo(m_angle - beyond * 0.1f);
}

void GLobbyRootCamera::SetRotationAngle(const Limits& limits) {
    leftRotationAngle = limits.left;
    rightRotationAngle = limits.right;
    if (m_angle > limits.right)
        JumpTo(limits.right);
    else if (m_angle < limits.left)
        JumpTo(limits.left);
}

void GLobbyRootCamera::SetRotate(float angle, float duration) {
    rotateImp.Reset(duration, false);
    beginAngle = m_angle;
    endAngle = angle;
    // With time left to run, Place does the turning from beginAngle; otherwise the angle and the
    // pose are set at once.
    if (rotateImp.isActive()) return;
    JumpTo(angle);
    ApplyPose();
}

void GLobbyRootCamera::SetTargetRotation(const engine::GameObject& target, int addAngle) {
    JumpTo(static_cast<float>(addAngle) - AngleFromDesignedView(target.Position()));
    ApplyPose();
}

void GLobbyRootCamera::SetTargetRotation(const engine::Vector3& target, int addAngle) {
    // Unlike the overload above, this one negates addAngle too and keeps to the limits. For a
    // measured 20 and an addAngle of 5, the other gives -15 and this one -25 before clamping.
    const float angle = -(static_cast<float>(addAngle) + AngleFromDesignedView(target));
    JumpTo(engine::Clamp(angle, leftRotationAngle, rightRotationAngle));
    ApplyPose();
}

float GLobbyRootCamera::AngleFromDesignedView(const engine::Vector3& target) {
    // Measuring turns the object itself to the designed direction, so callers must run ApplyPose
    // afterwards.
    Owner().SetForward(origForward);
    return AngleBetweenOther(Owner().Forward(), Normalize(target - Owner().Position()));
}

void GLobbyRootCamera::JumpTo(float angle) {
    m_angle = angle;
    m_step = 0.0f;
}

void GLobbyRootCamera::Place() {
    if (rotateImp.Update(1.0f))
        m_angle = engine::Lerp(endAngle, beginAngle, MathEx::GetVelocityFactor(rotateImp.ratio()));
    ApplyPose();
}

void GLobbyRootCamera::ApplyPose() {
    if (origForward == engine::Vector3{}) return;
    Owner().SetPosition(origCameraPos);
    Owner().SetForward(engine::Quaternion::AngleAxis(-m_angle, engine::Vector3::Up()) * origForward);
}

// GLobbyZoomInCamera

void GLobbyZoomInCamera::SetTarget(const engine::Vector3& baseOffSetPos, float dist, Flight flight) {
    // The direction is level, so the camera ends at the height of the point. From (0, 5, 0) to a
    // point at (0, 1, 10) with a dist of 3, it stops at (0, 1, 7).
    const engine::Vector3 forward = Normalize(MathEx::IgnoreYAxis(baseOffSetPos - Owner().Position()));
    SetTarget(baseOffSetPos - forward * dist, forward, std::move(flight));
}

void GLobbyZoomInCamera::SetTarget(const engine::Vector3& targetPos, const engine::Vector3& targetForward,
                                   Flight flight) {
    targetPosition = targetPos;
    cameraTargetForward = targetForward;
    m_flight = std::move(flight);
    beginDeltaImp.Reset(m_flight.seconds, false);
    // The present field of view becomes the goal, without the increase, because Place adds that
    // again.
    if (rootCamera) targetFov = rootCamera->cameraBase()->FieldOfView() - GCamera::increaseFov();
    if (!beginDeltaImp.isActive()) Place();
}

void GLobbyZoomInCamera::Place() {
    // A zero direction means that no target has been set, and the camera stays where it is.
    if (cameraTargetForward == engine::Vector3{}) return;
    const float oldShare = MathEx::GetVelocityFactor(beginDeltaImp.ratio());
    Owner().SetPosition(Lerp(targetPosition, beginPos, oldShare));
    Owner().SetForward(Lerp(cameraTargetForward, beginForward, oldShare));
    if (!rootCamera) return;
    const engine::Ref<engine::Camera> camera = rootCamera->cameraBase();
    camera->SetFieldOfView(engine::Lerp(targetFov + GCamera::increaseFov(), camera->FieldOfView(), oldShare));
}

void GLobbyZoomInCamera::OnLateFrame() {
    PreLateUpdate();
    const bool isFlying = beginDeltaImp.Update(1.0f);
    Place();
    // The ratio is the share of the flight still to go, so a transparentFactor of 0.2 lets the
    // callback run once a fifth is left.
    if (isFlying && beginDeltaImp.ratio() > m_flight.transparentFactor) return;
    // The callback is taken out before it is called, so it runs once, and a new flight that it
    // starts through SetTarget keeps its own callback.
    if (const std::function<void()> transitionEnd = std::exchange(m_flight.transitionEnd, {})) transitionEnd();
}

} // namespace game
