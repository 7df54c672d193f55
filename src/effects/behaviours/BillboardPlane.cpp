/*
 * Turns an object after the camera has moved, so that one of its axes points at the main camera or
 * away from it.
 */
#include "effects/behaviours/BillboardPlane.h"

#include "core/util/LooksRandom.h"
#include "effects/objects/EffectMarkers.h"
#include "engine/draw/scene/Camera.h"

namespace game {

ENUM_TABLE(BillboardPlane::Axis, MEMBER(Auto), MEMBER(X), MEMBER(Y), MEMBER(Z), MEMBER(X_Reverse), MEMBER(Y_Reverse),
           MEMBER(Z_Reverse))
// The plane turns after everything that moves the camera.
CLASS_TABLE(BillboardPlane, LATE_ORDER(400), FXAssistComponent, FIELD(axis), FIELD(increaseForward),
            FIELD(startRandomRotate), FIELD(rotateAngle))

void BillboardPlane::OnCreate() {
    ComponentEx::OnCreate();
    if (axis == Axis::Auto) axis = Axis::Z;
}

void BillboardPlane::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    if (startRandomRotate) rotateAngle = LooksRandom().Range(0.0f, 360.0f);
}

void BillboardPlane::OnLateFrame() {
    UpdateFX(0.0f);
}

void BillboardPlane::ResetTargetCamera() {
    if (const auto camera = engine::Camera::Main()) targetCamera = camera;
}

void BillboardPlane::UpdateFX(float) {
    using engine::Quaternion;
    using engine::Vector3;
    ResetTargetCamera();
    if (!targetCamera || axis < Axis::X || axis > Axis::Z_Reverse) return;

    constexpr Vector3 Axes[] = {Vector3::Right(), Vector3::Up(), Vector3::Forward()};
    // Rests on the enum's order: X to Z are 1 to 3 and the reverse ones 4 to 6, so Y_Reverse gives
    // (5 - 1) % 3 = 1, which is Up, with a sign of -1.
    const Vector3 own = Axes[(static_cast<int>(axis) - 1) % 3];
    const float sign = axis >= Axis::X_Reverse ? -1.0f : 1.0f;
    const Vector3 direction = Normalize(targetCamera->Owner().Position() - Owner().Position()) * sign;
    const Quaternion facing = own == Vector3::Forward() ? Quaternion::LookAlong(direction).value_or(Quaternion{})
                                                        : Quaternion::FromTo(own, direction);
    // The spin about the own axis comes first, then the facing. Its sign flips with the axis, so
    // seen from the camera it turns the same way.
    Owner().SetRotation(facing * Quaternion::AngleAxis(rotateAngle * sign, own));
    // Adds up over the frames whatever their length: 0.01 makes 0.6 a second at 60 frames.
    if (increaseForward != 0.0f) Owner().SetPosition(Owner().Position() + direction * increaseForward);
}

} // namespace game
