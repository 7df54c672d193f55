/*
 * Runs the timed effects of the game camera. Process moves an effect's clock on at the action
 * player's speed and reports the end through destroy; where something has to be undone, Deactive
 * does it. SetRootCamera has to come first, as the shake, the zoom and the black-out use
 * rootCamera directly. Bloom and black-out share static Overrides, in which an effect enters its
 * values under its own address, so that overlapping ones may end in any order.
 */
#include "effects/camera/CameraEffects.h"

#include "battle/actions/player/MBActionBase.h"
#include "camera/rig/GCamera.h"
#include "core/util/LooksRandom.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/ImageEffects.h"
#include "engine/physics/Rays.h"

namespace game {

// CEBase

CEBase::CEBase(float lifeTime, VariationType direction, const engine::Ref<MBActionBase>& dependency)
    : dependencyActionBase(dependency), lifeDelta(lifeTime, direction, false) {}

// The player may be gone by now; the effect then runs on at normal speed.
float CEBase::GetDependencyPlaybackSpeed() const {
    const engine::Ref<MBActionBase> player = dependencyActionBase;
    return player ? player->GetMaintenanceObjectPlaybackSpeed() : 1.0f;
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
    // The exchange stands first, so that prevRatio is kept up even while the player is paused.
    const bool hasMoved = std::exchange(prevRatio, ratio) != ratio && GetDependencyPlaybackSpeed() > 0.0f;
    const engine::Ref<engine::Camera> camera = engine::Camera::Main();
    if (strength <= Faintest || !hasMoved || !camera) return;
    const auto draw = [strength] { return LooksRandom().Range(-strength, strength); };
    // Measured from the root camera's place, not from the last shaken one, so the shakes of
    // several frames don't add up.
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
    const engine::Ref<MBActionBase> player = dependencyActionBase;
    destroy = !Advance() || !rootCamera->IsActive() || !camera || !player || !player->IsActiveAndEnabled();
    if (destroy) return;

    const engine::Vector3 actor = player->Owner().Position();
    const engine::Vector3 eye = camera->Owner().Position();
    // The level way from the first ground point to the actor: from (2, 0, 0) to (5, 1, 4) it is
    // (3, 0, 4). At a share of 0.5 the camera moves by (1.5, 0, 2), and by half of m_zoomLength
    // towards the actor.
    const engine::Vector3 aside{actor.x - beginPos.x, 0.0f, actor.z - beginPos.z};
    const float share = m_zoomCurve.Evaluate(lifeDelta.ratio());
    camera->Owner().SetPosition(eye + (aside + Normalize(actor - eye) * m_zoomLength) * share);
}

// CEBloom

CEBloom::CEBloom(float lifeTime, float threshold, float intensity, float blurSize,
                 std::optional<engine::Curve> peakCurve, const engine::Ref<MBActionBase>& dependency)
    : CEBase(lifeTime, VariationType::Increase, dependency),
      m_peak{true, threshold, intensity, blurSize},
      m_peakCurve(std::move(peakCurve)) {}

// While an effect is entered, the component shows that effect's values, so the stage's own have to
// come from the store.
CEBloom::Settings CEBloom::OwnSettings(const engine::Bloom& bloom) {
    if (s_settings.IsChanged()) return s_settings.own();
    return {bloom.IsEnabled(), bloom.Threshold(), bloom.Intensity(), bloom.BlurSize()};
}

void CEBloom::SetOwnSettings(engine::Bloom& bloom, const Settings& settings) {
    s_settings.SetOwn(settings);
    Show(bloom);
}

void CEBloom::Show(engine::Bloom& bloom) {
    const auto& [isEnabled, threshold, intensity, blurSize] = s_settings.value();
    bloom.SetEnabled(isEnabled);
    bloom.SetThreshold(threshold);
    bloom.SetIntensity(intensity);
    bloom.SetBlurSize(blurSize);
}

void CEBloom::Active(GCameraBase& camera) {
    bloomBase = camera.GetComponent<engine::Bloom>();
    if (!bloomBase) return;
    // Has to come before Change, after which OwnSettings answers from the store and no longer from
    // the component.
    s_settings.SetOwn(OwnSettings(*bloomBase));
    s_settings.Change(this, m_peak);
    Show(*bloomBase);
}

void CEBloom::Process() {
    if (bloomBase) bloomBase->SetEnabled(true);
    if (!Advance()) return;
    // Undoes the first step before isActive is asked, so that a long first frame doesn't end the
    // effect.
    if (std::exchange(resetDelta, false)) lifeDelta.Reset();
    destroy = !lifeDelta.isActive();
    if (!bloomBase || !m_peakCurve) return;

    // If the stage's bloom was on, a threshold of 0.8 and a peak of 0.4 give 0.6 at a share of
    // 0.5. If it was off, the threshold is 0.4 from the start and only the intensity follows the
    // curve.
    const Settings& own = s_settings.own();
    const float share = m_peakCurve->Evaluate(lifeDelta.ratio());
    // A bloom that was off has no threshold or size to come from.
    const float shape = own.isEnabled ? share : 1.0f;
    s_settings.Change(this, {true, engine::Lerp(own.threshold, m_peak.threshold, shape),
                             engine::Lerp(own.intensity, m_peak.intensity, share),
                             engine::Lerp(own.blurSize, m_peak.blurSize, shape)});
    Show(*bloomBase);
}

void CEBloom::Deactive(GCameraBase&) {
    // Ends the entry first, so that Show finds what remains: another effect's settings or the
    // stage's.
    s_settings.End(this);
    if (bloomBase) Show(*bloomBase);
}

// CEMotionBlur

CEMotionBlur::CEMotionBlur(float lifeTime, float amount, bool extraBlur, const engine::Ref<MBActionBase>& dependency)
    : CEBase(lifeTime, VariationType::Decrease, dependency), blurAmount(amount), m_extraBlur(extraBlur) {}

void CEMotionBlur::Active(GCameraBase& camera) {
    mbBase = camera.GetComponent<engine::MotionBlur>();
    if (!mbBase) return;
    // Nothing is saved here, unlike with bloom: the amounts of the effect added last hold.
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

// Clears the entries even if Deactive didn't run. It goes through all layers, since reserveObject
// may be gone and could then give no key.
CEBlackOut::~CEBlackOut() {
    s_cullingMask.End(this);
    for (auto& [object, layer] : s_layers)
        layer.End(this);
    std::erase_if(s_layers, [](const auto& entry) { return !entry.second.IsChanged(); });
}

void CEBlackOut::Active(GCameraBase&) {
    // Only the first effect reads the camera; a later one would take the first one's mask for the
    // camera's own. With an own mask of 7, an effect with 1 and a later one with 2, the camera has
    // 2, and gets 7 back when both have ended.
    if (!s_cullingMask.IsChanged()) s_cullingMask.SetOwn(rootCamera->GetCullingMask());
    s_cullingMask.Change(this, m_cullingMask);
    rootCamera->ChangeCullingMask(s_cullingMask.value());

    if (!reserveObject) return;
    Overrides<int>& layer = s_layers[reserveObject.Get()];
    if (!layer.IsChanged()) layer.SetOwn(reserveObject->Layer());
    layer.Change(this, m_changeLayer);
    reserveObject->SetLayerOfTree(layer.value());
}

void CEBlackOut::Deactive(GCameraBase&) {
    s_cullingMask.End(this);
    rootCamera->ChangeCullingMask(s_cullingMask.value());

    if (!reserveObject) return;
    Overrides<int>& layer = s_layers[reserveObject.Get()];
    // Only the top object's layer was stored, and the whole tree gets it.
    layer.End(this);
    reserveObject->SetLayerOfTree(layer.value());
}

} // namespace game
