/*
 * Sets a stage's ambient light, fog, character tint, character light and camera bloom from one set
 * of fields, and keeps a second set, the reserves, to go back to. Enabling fills the reserves
 * first and then applies the fields; destroying puts the reserves back. A preset overwrites the
 * fields and applies them again without touching the reserves. The character light also goes
 * through m_charLight, where covers lie over the stage's own value, so what shows and what the
 * stage has set may differ.
 */
#include "effects/environment/DefaultEnvironment.h"

#include "camera/rig/GCamera.h"
#include "core/scene/SceneObjects.h"
#include "effects/camera/CameraEffects.h"
#include "effects/environment/EnvironmentInfo.h"
#include "engine/draw/scene/Camera.h"
#include "engine/draw/scene/ImageEffects.h"
#include "engine/objects/Clock.h"

namespace game {

CLASS_TABLE(DefaultEnvironment, FIELD(ambientColor), FIELD(characterGlobalColor), FIELD(characterLightGlobalDirection),
            FIELD(characterLightGlobalRampTexture), FIELD(characterLightGlobalRampDiffuseIntensity),
            FIELD(characterLightGlobalRampRimIntensity), FIELD(enableFog), FIELD(fogColor), FIELD(fogDensity),
            FIELD(fogStartDistance), FIELD(fogEndDistance), FIELD(enableBloom), FIELD(bloomThreshold),
            FIELD(bloomIntensity), FIELD(bloomBlurSize))

namespace {

void SetStageBloom(engine::GameObject& cameraObject, const CEBloom::Settings& settings) {
    CEBloom::SetOwnSettings(*SundriesFunc::AddComponent<engine::Bloom>(cameraObject), settings);
}

/// Tells `step` once a frame how far the time has run, the last time exactly 1; without a duration only that.
engine::Routine StepThrough(float duration, std::function<void(float share)> step) {
    // With duration 1 and frames of 0.4 the shares are 0.4, 0.8 and 1, as the third sum, 1.2, is
    // cut off. With duration 0 the loop is never entered, so this single step is all that happens.
    if (duration <= 0.0f) step(1.0f);
    for (float elapsed = 0.0f; elapsed < duration;) {
        elapsed += engine::Clock::Delta();
        step(std::min(elapsed / duration, 1.0f));
        co_await engine::NextFrame();
    }
}

/// Lands on the target itself, which the sum of start and way may miss by a rounding.
template <class Value>
Value BlendTowards(const Value& start, const Value& target, float share) {
    return share < 1.0f ? engine::Lerp(start, target, share) : target;
}

} // namespace

void DefaultEnvironment::OnEnable() {
    BackupSetting();
    ApplySetting();
}

void DefaultEnvironment::OnDestroy() {
    ComponentEx::OnDestroy();
    // The covers have to go first: RestoreCharGlobalLight sets only the own value and shows
    // whatever lies on top, so a cover that is left would hide the restored light.
    m_charLight.EndAll();
    RevertSetting();
}

void DefaultEnvironment::BackupSetting() {
    m_hasBackup = true;
    reserveAmbientColor = engine::Environment::AmbientLight();
    reserveFog = engine::Environment::GetFog();
    reserveCharacterGlobalColor = CharacterTint::currentColor();
    ReserveCharGlobalLight();

    const auto camera = engine::Camera::Main();
    if (!camera) return;
    // Has to be asked before AddComponent, which sees to it that there is a Bloom. Where none was
    // found the reserve is off, so reverting leaves the added one switched off.
    const bool hasBloom = static_cast<bool>(camera->GetComponent<engine::Bloom>());
    const auto own = CEBloom::OwnSettings(*SundriesFunc::AddComponent<engine::Bloom>(camera->Owner()));
    reserveEnableBloom = hasBloom && own.isEnabled;
    reserveBloomThreshold = own.threshold;
    reserveBloomIntensity = own.intensity;
    reserveBloomBlurSize = own.blurSize;
}

void DefaultEnvironment::ApplySetting() {
    engine::Environment::SetAmbientLight(ambientColor);
    // A preset's fogMode isn't copied, so enableFog alone decides between linear and off.
    engine::Environment::SetFog({.mode = enableFog ? engine::FogMode::Linear : engine::FogMode::Off,
                                 .color = fogColor,
                                 .start = fogStartDistance,
                                 .end = fogEndDistance,
                                 .density = fogDensity});
    CharacterTint::SetCharacterTint(characterGlobalColor);
    ApplyCharGlobalLight();
    if (const auto camera = engine::Camera::Main())
        SetStageBloom(camera->Owner(), {enableBloom, bloomThreshold, bloomIntensity, bloomBlurSize});
}

// Reads the reserves without using them up, so it can run for a missing preset and again on
// destruction. The fields keep the last look, which ApplySetting would bring back.
void DefaultEnvironment::RevertSetting() {
    // A component that was never enabled would turn everything black.
    if (!m_hasBackup) return;
    RestoreAmbientColor();
    engine::Environment::SetFog(reserveFog);
    RestoreCharGlobalColor();
    RestoreCharGlobalLight();
    if (const auto camera = GCamera::main())
        SetStageBloom(camera->Owner(),
                      {reserveEnableBloom, reserveBloomThreshold, reserveBloomIntensity, reserveBloomBlurSize});
}

void DefaultEnvironment::UpdateParameters(const EnvironmentInfo* info) {
    if (!info) return RevertSetting();
    ambientColor = info->ambientColor;
    enableFog = info->enableFog;
    fogColor = info->fogColor;
    fogDensity = info->fogDensity;
    fogStartDistance = info->fogStart;
    fogEndDistance = info->fogEnd;
    characterGlobalColor = info->characterGlobalColor;
    characterLightGlobalDirection = info->characterLightGlobalDirection;
    characterLightGlobalRampTexture = info->characterLightGlobalRampTexture;
    characterLightGlobalRampDiffuseIntensity = info->characterLightGlobalRampDiffuseIntensity;
    characterLightGlobalRampRimIntensity = info->characterLightGlobalRampRimIntensity;
    enableBloom = info->enableBloom;
    bloomThreshold = info->bloomThreshold;
    bloomIntensity = info->bloomIntensity;
    bloomBlurSize = info->bloomBlurSize;
    ApplySetting();
}

engine::Routine DefaultEnvironment::ChangeAmbientColor(float duration, engine::Color targetColor) {
    // The start is a copy of its own: another change begun meanwhile moves the reserve but not
    // this blend. The lambda may take it by reference because this routine's frame lives on while
    // it waits for StepThrough.
    const engine::Color start = reserveAmbientColor = engine::Environment::AmbientLight();
    co_await StepThrough(duration, [&](float share) {
        ambientColor = BlendTowards(start, targetColor, share);
        engine::Environment::SetAmbientLight(ambientColor);
    });
}

engine::Routine DefaultEnvironment::ChangeCharGlobalColor(float duration, engine::Color targetColor) {
    const engine::Color start = reserveCharacterGlobalColor = CharacterTint::currentColor();
    co_await StepThrough(duration, [&](float share) {
        // The field is written along with the tint, so a later ApplySetting keeps the colour
        // reached.
        characterGlobalColor = BlendTowards(start, targetColor, share);
        CharacterTint::SetCharacterTint(characterGlobalColor);
    });
}

engine::Routine DefaultEnvironment::ChangeCharGlobalLight(float duration, engine::Vector3 targetDir,
                                                          engine::AssetRef<engine::Texture> targetTexture,
                                                          float targetDiffuseIntensity, float targetRimIntensity) {
    ReserveCharGlobalLight();
    const CharacterViewLight::Values start = CharGlobalLight();
    co_await StepThrough(duration, [&](float share) {
        characterLightGlobalDirection = BlendTowards(start.direction, targetDir, share);
        // Read afresh in each step instead of from the start values, so a ramp that a preset
        // brings meanwhile stays until the last step puts in the target.
        characterLightGlobalRampTexture = share < 1.0f ? CharGlobalLight().rampTexture : targetTexture;
        characterLightGlobalRampDiffuseIntensity =
            BlendTowards(start.rampDiffuseIntensity, targetDiffuseIntensity, share);
        characterLightGlobalRampRimIntensity = BlendTowards(start.rampRimIntensity, targetRimIntensity, share);
        ApplyCharGlobalLight();
    });
}

void DefaultEnvironment::RestoreAmbientColor() {
    engine::Environment::SetAmbientLight(reserveAmbientColor);
}

void DefaultEnvironment::RestoreCharGlobalColor() {
    CharacterTint::SetCharacterTint(reserveCharacterGlobalColor);
}

void DefaultEnvironment::RestoreCharGlobalLight() {
    SetCharGlobalLight({reserveCharacterLightGlobalDirection, reserveCharacterLightGlobalRampTexture,
                        reserveCharacterLightGlobalRampDiffuseIntensity, reserveCharacterLightGlobalRampRimIntensity});
}

void DefaultEnvironment::ReserveCharGlobalLight() {
    const CharacterViewLight::Values light = CharGlobalLight();
    reserveCharacterLightGlobalDirection = light.direction;
    reserveCharacterLightGlobalRampTexture = light.rampTexture;
    reserveCharacterLightGlobalRampDiffuseIntensity = light.rampDiffuseIntensity;
    reserveCharacterLightGlobalRampRimIntensity = light.rampRimIntensity;
}

void DefaultEnvironment::ApplyCharGlobalLight() {
    SetCharGlobalLight({characterLightGlobalDirection, characterLightGlobalRampTexture,
                        characterLightGlobalRampDiffuseIntensity, characterLightGlobalRampRimIntensity});
}

// Under a cover the current light is the cover's, so the own value is taken instead.
CharacterViewLight::Values DefaultEnvironment::CharGlobalLight() const {
    return m_charLight.IsChanged() ? m_charLight.own() : CharacterViewLight::Current();
}

// Goes under the covers: while there is one, value() is still the cover's, and the new own light
// shows when the last cover ends.
void DefaultEnvironment::SetCharGlobalLight(const CharacterViewLight::Values& light) {
    m_charLight.SetOwn(light);
    CharacterViewLight::Set(m_charLight.value());
}

void DefaultEnvironment::CoverCharGlobalLight(const LightUser& user, const CharacterViewLight::Values& light) {
    // Must come before Change: for the first cover it records the light that is showing, while
    // after Change CharGlobalLight would return an older own value. For further covers it sets the
    // own value to itself. If A is showing and two users cover it with B and then C, C shows;
    // ending both brings A back.
    m_charLight.SetOwn(CharGlobalLight());
    m_charLight.Change(user, light);
    CharacterViewLight::Set(m_charLight.value());
}

void DefaultEnvironment::UncoverCharGlobalLight(const LightUser& user) {
    // Without a cover by this user nothing may be set: the own value can be older than the light
    // that is showing and would replace it.
    if (!m_charLight.IsChangedBy(user)) return;
    m_charLight.End(user);
    CharacterViewLight::Set(m_charLight.value());
}

} // namespace game
