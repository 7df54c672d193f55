/*
 * Runs what the camera kinds share: registering with the GCamera on the same object, taking over
 * from another camera, and a list of effects. Activate notes the present pose and starts a timer;
 * the next late frame announces the change once, and while the timer runs TakeOver mixes the noted
 * pose into the one that Place has just set. Place therefore has to come before
 * UpdateInterpolation. Effects are processed last, on the finished pose and field of view.
 */
#include "battle/stage/QZStage.h"
#include "camera/rig/GCamera.h"
#include "core/util/MathEx.h"
#include "effects/camera/CameraEffects.h"
#include "engine/draw/scene/Camera.h"

namespace game {

// The camera's late step comes before those of all that follows it.
CLASS_TABLE(GCameraBase, LATE_ORDER(10), FIELD(targetFov))

GCameraBase::GCameraBase() = default;
GCameraBase::~GCameraBase() = default;

void GCameraBase::OnCreate() {
    ComponentEx::OnCreate();
    rootCamera = GetComponent<GCamera>();
    if (rootCamera) rootCamera->AddCamera(*this);
}

void GCameraBase::OnDestroy() {
    ComponentEx::OnDestroy();
    if (rootCamera) rootCamera->RemoveCamera(*this);
}

void GCameraBase::Clone(const GCameraBase& sourceBase) {
    // Both must be of exactly the same class, because the loop below uses one class's field table
    // for the two objects.
    if (&sourceBase.GetClass() != &GetClass())
        throw engine::Error(std::string(GetClass().name) + " can't copy a " + sourceBase.GetClass().name);
    RememberPose();
    Owner().SetPosition(sourceBase.Owner().Position());
    Owner().SetRotation(sourceBase.Owner().Rotation());
    // The loop below skips the fields of this class, targetFov among them, so it is taken here
    // from the engine::Camera that the source's object must carry.
    targetFov = sourceBase.GetComponent<engine::Camera>()->FieldOfView();

    // The settings of a kind are the fields that it adds to this class.
    for (const engine::Member* field : GetClass().Fields().subspan(Class().Fields().size()))
        field->type->Copy(field->In(this), field->In(&sourceBase));
}

// The takeover

void GCameraBase::Activate(ActiveCameraEffect effectType, float effectDelta,
                           const engine::Ref<GCameraBase>& deactiveCam) {
    activeCameraEffect = effectType;
    float seconds = 0.0f;
    if (effectType == ActiveCameraEffect::MovePosition) seconds = effectDelta;
    // A fade with no camera to leave lasts 0.01 instead of effectDelta. Effect types other than
    // these two leave the time at 0.
    if (effectType == ActiveCameraEffect::Fade) seconds = deactiveCam ? effectDelta : 0.01f;
    beginDeltaImp.Reset(seconds, false);
    if (rootCamera) RememberPose();
    deactiveCamera = deactiveCam;
    m_firstActive = true;
}

void GCameraBase::RememberPose() {
    beginPos = Owner().Position();
    beginForward = Owner().Forward();
    beginRight = Owner().Right();
    beginUp = Owner().Up();
}

void GCameraBase::OnLateFrame() {
    if (!rootCamera) return; // A template stays where it was put.
    PreLateUpdate();
    Place();
    UpdateInterpolation();
}

void GCameraBase::PreLateUpdate() {
    if (!std::exchange(m_firstActive, false) || !rootCamera) return;
    if (const engine::Ref<GCameraBase> active = rootCamera->activeCamera()) active->OnActive(deactiveCamera);
}

void GCameraBase::UpdateInterpolation() {
    if (const engine::Ref<engine::Camera> camera = rootCamera ? rootCamera->cameraBase() : nullptr) {
        const float increase = GCamera::increaseFov();
        const bool isTakingOver = beginDeltaImp.Update(1.0f);
        // The camera's value still holds the increase added last frame, so it is taken off before
        // blending and put back after. Otherwise a fade, which keeps the old value, would turn 65
        // into 70 and then 75 with an increase of 5.
        camera->SetFieldOfView((isTakingOver ? TakeOver(camera->FieldOfView() - increase) : targetFov) + increase);
    }
    if (const engine::Ref<QZStage> stage = QZStage::currentStage()) stage->ApplyChildCameraFov();
    ProcessCameraEffect();
}

float GCameraBase::TakeOver(float fieldOfView) {
    if (!beginDeltaImp.isActive()) {
        if (const engine::Ref<GCameraBase> active = rootCamera->activeCamera()) active->OnActived();
        if (deactiveCamera) deactiveCamera->OnDeactived();
    }
    const float oldShare =
        activeCameraEffect == ActiveCameraEffect::Fade ? 1.0f : MathEx::GetVelocityFactor(beginDeltaImp.ratio());
    Owner().SetPosition(Lerp(Owner().Position(), beginPos, oldShare));
    Owner().SetForward(Lerp(Owner().Forward(), beginForward, oldShare));
    // The blend starts from the camera's present value, not a remembered one, so the shares
    // compound: from 60 towards 40, shares of 0.5 and 0.4 give 50 and then 44.
    return engine::Lerp(targetFov, fieldOfView, oldShare);
}

// Effects

int GCameraBase::AddEffect(std::unique_ptr<CEBase> effect) {
    CEBase& added = *listCameraEffect.emplace_back(std::move(effect));
    added.SetRootCamera(rootCamera);
    added.Active(*this);
    return added.uniqueID();
}

void GCameraBase::RemoveEffect(int uniqueID) {
    const auto found = std::ranges::find(listCameraEffect, uniqueID, &CEBase::uniqueID);
    if (found == listCameraEffect.end()) return;
    (*found)->Deactive(*this);
    listCameraEffect.erase(found);
}

CEBase* GCameraBase::FindCameraEffectFromUniqueID(int uniqueID) const {
    const auto found = std::ranges::find(listCameraEffect, uniqueID, &CEBase::uniqueID);
    return found == listCameraEffect.end() ? nullptr : found->get();
}

void GCameraBase::OnDeactive(const engine::Ref<GCameraBase>&, DeactiveEffects effects) {
    if (effects == DeactiveEffects::Keep) return;
    // The list is emptied before the effects are told, so a Deactive that adds or removes effects
    // can't disturb this loop.
    for (const std::unique_ptr<CEBase>& effect : std::exchange(listCameraEffect, {}))
        effect->Deactive(*this);
}

void GCameraBase::ProcessCameraEffect() {
    // After a removal the next effect slides into the same slot, so the index stays; stepping on
    // would skip that effect for a frame.
    for (size_t index = 0; index < listCameraEffect.size();) {
        CEBase& effect = *listCameraEffect[index];
        effect.Process();
        if (effect.IsDestroy())
            RemoveEffect(effect.uniqueID());
        else
            ++index;
    }
}

} // namespace game
