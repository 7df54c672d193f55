#include "battle/actors/acting/PictureChanges.h"

#include "battle/actions/signals/Signals.h"
#include "battle/actors/QZActor.h"
#include "battle/flow/GameTimerTF.h"
#include "battle/stage/QZStage.h"
#include "camera/rig/GCamera.h"
#include "effects/camera/CameraEffects.h"

namespace game {

using engine::Ref;

namespace {

/// The kind that moves the main camera; absent while that is switched off.
Ref<GCameraBase> RunningCamera() {
    const Ref<GCamera> camera = GCamera::main();
    return camera && camera->IsActive() ? camera->activeCamera() : nullptr;
}

void RemoveCameraEffect(std::int32_t& uniqueID) {
    if (const Ref<GCameraBase> camera = RunningCamera(); camera && uniqueID != -1)
        camera->RemoveEffect(std::exchange(uniqueID, -1));
}

} // namespace

void PictureChanges::Quake(const CameraEffect_QuakeSignal& quake, float seconds, const Player& player) {
    if (const Ref<GCameraBase> camera = RunningCamera())
        cameraEffectQuakeUniqueID = camera->AddEffect(
            std::make_unique<CEQuake>(seconds, quake.peakBeginRatio, quake.peakEndRatio, quake.magnitude, player));
}

void PictureChanges::Zoom(const CameraEffect_ZoomSignal& zoom, float seconds, const Player& player) {
    if (const Ref<GCameraBase> camera = RunningCamera())
        cameraEffectQuakeUniqueID =
            camera->AddEffect(std::make_unique<CEZoom>(seconds, zoom.zoomLength, zoom.zoomCurve, player));
}

void PictureChanges::MotionBlur(const CameraEffect_MotionBlurSignal& blur, float seconds, const Player& player) {
    if (const Ref<GCameraBase> camera = GCamera::main() ? GCamera::main()->activeCamera() : nullptr)
        cameraEffectMotionBlurUniqueID =
            camera->AddEffect(std::make_unique<CEMotionBlur>(seconds, blur.amount, blur.extraBlur, player));
}

void PictureChanges::EndQuake() {
    RemoveCameraEffect(cameraEffectQuakeUniqueID);
}

void PictureChanges::EndMotionBlur() {
    RemoveCameraEffect(cameraEffectMotionBlurUniqueID);
}

void PictureChanges::ReactivateCamera(CameraIndex index) {
    const Ref<QZStage> stage = QZStage::currentStage();
    if (modifyDeactiveCamera.erase(index) > 0 && stage) stage->SetActiveCamera(index, true);
}

void PictureChanges::EndTimeControl() {
    if (!m_unit || !std::exchange(m_unit->modifyTimeControl, false)) return;
    const std::int32_t change = std::exchange(timeControlUniqueID, -1);
    if (const Ref<GameTimerTF> timer = GameTimerTF::Instance(); timer && change != -1)
        timer->RestorTimeScale(TimerType::Stage, change);
    m_unit->SetFPS(ActionFramesPerSecond);
}

void PictureChanges::End() {
    exclusiveLayer.End();
    while (!modifyDeactiveCamera.empty())
        ReactivateCamera(*modifyDeactiveCamera.begin());
    if (timeControlUniqueID != -1) EndTimeControl();
}

void PictureChanges::Forget() {
    for (auto& [signal, layer] : changeLayerOrigin)
        layer.End();
    changeLayerOrigin.clear();
    exclusiveLayer.End();
    modifyDeactiveCamera.clear();
    currentObjectEffectOrder = 0;
    currentObjectEffectUniqueID = cameraEffectQuakeUniqueID = cameraEffectMotionBlurUniqueID = -1;
    currentObjectEffectActionName.clear();
    timeControlUniqueID = -1;
}

} // namespace game
