#include "effects/camera/CameraEffects.h"

#include "battle/actions/player/MBActionBase.h"
#include "camera/rig/GCamera.h"
#include "engine/base/Random.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/ImageEffects.h"
#include "engine/physics/Rays.h"

namespace game {

// CEBase

CEBase::CEBase(float lifeTime, VariationType direction, const engine::Ref<MBActionBase>& dependency)
    : dependencyActionBase(dependency), lifeDelta(lifeTime, direction, false) {}

float CEBase::GetDependencyPlaybackSpeed() const {
    return dependencyActionBase ? dependencyActionBase->GetMaintenanceObjectPlaybackSpeed() : 1.0f;
}

// CEQuake

CEQuake::CEQuake(float lifeTime, float startRatio, float endRatio, float magnitude,
                 const engine::Ref<MBActionBase>& dependency)
    : CEBase(lifeTime, VariationType::Decrease, dependency),
      m_startRatio(startRatio),
      m_endRatio(endRatio),
      m_magnitude(magnitude) {}

float CEQuake::StrengthAt(float ratio) const {
    if (ratio < m_startRatio) return ratio / m_startRatio * m_magnitude;
    if (ratio > m_endRatio) return m_magnitude * (1.0f - ratio) / (1.0f - m_endRatio);
    return m_magnitude;
}

void CEQuake::Process() {
    constexpr float Faintest = 0.005f;
    destroy = !Advance() || !rootCamera->IsActive();
    if (destroy) return;

    const float ratio = lifeDelta.ratio();
    const float strength = StrengthAt(ratio);
    const bool hasMoved = std::exchange(prevRatio, ratio) != ratio && GetDependencyPlaybackSpeed() > 0.0f;
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (strength <= Faintest || !hasMoved || !camera) return;
    const auto draw = [strength] { return engine::Random::Shared().Range(-strength, strength); };
    camera->Owner().SetPosition(rootCamera->Owner().Position() + engine::Vector3{draw(), draw(), draw()});
}

// CEZoom

CEZoom::CEZoom(float lifeTime, float zoomLength, engine::Curve zoomCurve, const engine::Ref<MBActionBase>& dependency)
    : CEBase(lifeTime, VariationType::Increase, dependency),
      m_zoomLength(zoomLength),
      m_zoomCurve(std::move(zoomCurve)) {
    constexpr float Reach = 100.0f;
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (!camera) return;
    const engine::Ray view{camera->Owner().Position(), camera->Owner().Forward()};
    if (const auto hit = engine::Rays::Nearest(view, Reach, engine::Rays::MaskOf({"Terrain"}))) beginPos = hit->point;
}

void CEZoom::Process() {
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    destroy = !Advance() || !rootCamera->IsActive() || !camera || !dependencyActionBase;
    if (destroy) return;

    const engine::Vector3 actor = dependencyActionBase->Owner().Position();
    const engine::Vector3 eye = camera->Owner().Position();
    const engine::Vector3 aside{actor.x - beginPos.x, 0.0f, actor.z - beginPos.z};
    const float share = m_zoomCurve.Evaluate(lifeDelta.ratio());
    camera->Owner().SetPosition(eye + (aside + Normalize(actor - eye) * m_zoomLength) * share);
}

// CEBloom

CEBloom::CEBloom(float lifeTime, float threshold, float intensity, float blurSize,
                 std::optional<engine::Curve> peakCurve, const engine::Ref<MBActionBase>& dependency)
    : CEBase(lifeTime, VariationType::Increase, dependency),
      m_peak{threshold, intensity, blurSize},
      m_peakCurve(std::move(peakCurve)) {}

const CEBloom* CEBloom::FindOther() const {
    const auto found = std::find_if(s_running.rbegin(), s_running.rend(),
                                    [this](const CEBloom* other) { return other->bloomBase == bloomBase; });
    return found == s_running.rend() ? nullptr : *found;
}

void CEBloom::Show(const Settings& settings) {
    m_shown = settings;
    bloomBase->SetThreshold(settings.threshold);
    bloomBase->SetIntensity(settings.intensity);
    bloomBase->SetBlurSize(settings.blurSize);
}

void CEBloom::Active(GCameraBase& camera) {
    bloomBase = camera.GetComponent<engine::Bloom>();
    if (!bloomBase) return;
    const CEBloom* other = FindOther();
    reserveEnableBloom = other ? other->reserveEnableBloom : bloomBase->IsEnabled();
    m_reserve =
        other ? other->m_reserve : Settings{bloomBase->Threshold(), bloomBase->Intensity(), bloomBase->BlurSize()};
    s_running.push_back(this);
    Show(m_peak);
}

void CEBloom::Process() {
    if (bloomBase) bloomBase->SetEnabled(true);
    if (!Advance()) return;
    if (std::exchange(resetDelta, false)) lifeDelta.Reset();
    destroy = !lifeDelta.isActive();
    if (!bloomBase || !m_peakCurve) return;

    const float share = m_peakCurve->Evaluate(lifeDelta.ratio());
    // A bloom that was off has no threshold or size to come from.
    const float shape = reserveEnableBloom ? share : 1.0f;
    Show({engine::Lerp(m_reserve.threshold, m_peak.threshold, shape),
          engine::Lerp(m_reserve.intensity, m_peak.intensity, share),
          engine::Lerp(m_reserve.blurSize, m_peak.blurSize, shape)});
}

void CEBloom::Deactive(GCameraBase&) {
    std::erase(s_running, this);
    if (!bloomBase) return;
    const CEBloom* other = FindOther();
    bloomBase->SetEnabled(other || reserveEnableBloom);
    Show(other ? other->m_shown : m_reserve);
}

// CEMotionBlur

CEMotionBlur::CEMotionBlur(float lifeTime, float amount, bool extraBlur, const engine::Ref<MBActionBase>& dependency)
    : CEBase(lifeTime, VariationType::Decrease, dependency), blurAmount(amount), m_extraBlur(extraBlur) {}

void CEMotionBlur::Active(GCameraBase& camera) {
    mbBase = camera.GetComponent<engine::MotionBlur>();
    if (!mbBase) return;
    mbBase->SetBlurAmount(blurAmount);
    mbBase->SetExtraBlur(m_extraBlur);
    mbBase->SetEnabled(true);
}

void CEMotionBlur::Process() {
    if (mbBase) mbBase->SetEnabled(true); // another one may have ended meanwhile
    CountDown();
}

void CEMotionBlur::Deactive(GCameraBase&) {
    if (mbBase) mbBase->SetEnabled(false);
}

// CEBlackOut

CEBlackOut::CEBlackOut(float lifeTime, std::uint32_t cullingMask, int changeLayer,
                       const engine::Ref<engine::GameObject>& changeObject, const engine::Ref<MBActionBase>& dependency)
    : CEBase(lifeTime, VariationType::Decrease, dependency),
      m_cullingMask(cullingMask),
      m_changeLayer(changeLayer),
      reserveObject(changeObject) {}

template <class Member>
const CEBlackOut* CEBlackOut::FindOther(Member same) const {
    const auto found = std::find_if(s_running.rbegin(), s_running.rend(),
                                    [&](const CEBlackOut* other) { return other->*same == this->*same; });
    return found == s_running.rend() ? nullptr : *found;
}

void CEBlackOut::Active(GCameraBase&) {
    const CEBlackOut* onCamera = FindOther(&CEBlackOut::rootCamera);
    reserveCullingMask = onCamera ? onCamera->reserveCullingMask : rootCamera->GetCullingMask();
    rootCamera->ChangeCullingMask(m_cullingMask);
    if (reserveObject) {
        const CEBlackOut* onObject = FindOther(&CEBlackOut::reserveObject);
        reserveObjectLayer = onObject ? onObject->reserveObjectLayer : reserveObject->Layer();
        reserveObject->SetLayerOfTree(m_changeLayer);
    }
    s_running.push_back(this);
}

void CEBlackOut::Deactive(GCameraBase&) {
    std::erase(s_running, this);
    const CEBlackOut* onCamera = FindOther(&CEBlackOut::rootCamera);
    rootCamera->ChangeCullingMask(onCamera ? onCamera->m_cullingMask : reserveCullingMask);
    if (!reserveObject) return;
    const CEBlackOut* onObject = FindOther(&CEBlackOut::reserveObject);
    reserveObject->SetLayerOfTree(onObject ? onObject->m_changeLayer : reserveObjectLayer);
}

} // namespace game
