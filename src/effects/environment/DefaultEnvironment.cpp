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
    const bool hasBloom = static_cast<bool>(camera->GetComponent<engine::Bloom>());
    const auto own = CEBloom::OwnSettings(*SundriesFunc::AddComponent<engine::Bloom>(camera->Owner()));
    reserveEnableBloom = hasBloom && own.isEnabled;
    reserveBloomThreshold = own.threshold;
    reserveBloomIntensity = own.intensity;
    reserveBloomBlurSize = own.blurSize;
}

void DefaultEnvironment::ApplySetting() {
    engine::Environment::SetAmbientLight(ambientColor);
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
    const engine::Color start = reserveAmbientColor = engine::Environment::AmbientLight();
    co_await StepThrough(duration, [&](float share) {
        ambientColor = BlendTowards(start, targetColor, share);
        engine::Environment::SetAmbientLight(ambientColor);
    });
}

engine::Routine DefaultEnvironment::ChangeCharGlobalColor(float duration, engine::Color targetColor) {
    const engine::Color start = reserveCharacterGlobalColor = CharacterTint::currentColor();
    co_await StepThrough(duration, [&](float share) {
        characterGlobalColor = BlendTowards(start, targetColor, share);
        CharacterTint::SetCharacterTint(characterGlobalColor);
    });
}

engine::Routine DefaultEnvironment::ChangeCharGlobalLight(float duration, engine::Vector3 targetDir,
                                                          engine::AssetRef<engine::Texture> targetTexture,
                                                          float targetDiffuseIntensity, float targetRimIntensity) {
    ReserveCharGlobalLight();
    const engine::Vector3 startDir = CharacterViewLight::currentDirection();
    const float startDiffuse = CharacterViewLight::currentRampDiffuseIntensity();
    const float startRim = CharacterViewLight::currentRampRimIntensity();
    co_await StepThrough(duration, [&](float share) {
        characterLightGlobalDirection = BlendTowards(startDir, targetDir, share);
        characterLightGlobalRampTexture =
            share < 1.0f ? CharacterViewLight::currentRampTexture() : engine::Ref<engine::Texture>(targetTexture);
        characterLightGlobalRampDiffuseIntensity = BlendTowards(startDiffuse, targetDiffuseIntensity, share);
        characterLightGlobalRampRimIntensity = BlendTowards(startRim, targetRimIntensity, share);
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
    CharacterViewLight::Set(reserveCharacterLightGlobalDirection, reserveCharacterLightGlobalRampTexture,
                            reserveCharacterLightGlobalRampDiffuseIntensity,
                            reserveCharacterLightGlobalRampRimIntensity);
}

void DefaultEnvironment::ReserveCharGlobalLight() {
    reserveCharacterLightGlobalDirection = CharacterViewLight::currentDirection();
    reserveCharacterLightGlobalRampTexture = CharacterViewLight::currentRampTexture();
    reserveCharacterLightGlobalRampDiffuseIntensity = CharacterViewLight::currentRampDiffuseIntensity();
    reserveCharacterLightGlobalRampRimIntensity = CharacterViewLight::currentRampRimIntensity();
}

void DefaultEnvironment::ApplyCharGlobalLight() {
    CharacterViewLight::Set(characterLightGlobalDirection, characterLightGlobalRampTexture,
                            characterLightGlobalRampDiffuseIntensity, characterLightGlobalRampRimIntensity);
}

} // namespace game
