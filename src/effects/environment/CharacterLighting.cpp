/*
 * Keeps the characters' tint and view light in the global shader properties, and lets cameras of
 * the interface replace them while they draw. The globals are the only store: the setters write
 * them, and the current functions read them back. The two components hook themselves onto the
 * camera of their object. Before it draws they save and replace the shared state, and afterwards
 * they put it back, so that other cameras draw with the stage's values.
 */
#include "effects/environment/CharacterLighting.h"

#include "assets/loader/AssetLoads.h"
#include "engine/draw/assets/PropertyValues.h"
#include "engine/draw/scene/Camera.h"

namespace game {

CLASS_TABLE(UIEffectCamera)
CLASS_TABLE(UIModelGlobalEnvironment, FIELD(characterColor), FIELD(characterLightDirection),
            FIELD(characterLightRampTexture), FIELD(characterLightRampDiffuseIntensity),
            FIELD(characterLightRampRimIntensity))

namespace {

/// Zero until it is set.
engine::Vector4 GlobalVector(engine::PropertyName name) {
    const engine::Vector4* value = engine::GlobalProperties::Values().FindVector(name);
    return value ? *value : engine::Vector4{};
}

// Changes only the mode and hands back the old one, so the same call switches the fog off and
// later restores it. The fog's other values stay.
engine::FogMode ExchangeFogMode(engine::FogMode mode) {
    engine::Fog fog = engine::Environment::GetFog();
    std::swap(fog.mode, mode);
    engine::Environment::SetFog(fog);
    return mode;
}

} // namespace

void CharacterTint::Initialize() {
    SetCharacterTint(engine::Color::White());
}

void CharacterTint::SetCharacterTint(const engine::Color& color) {
    engine::GlobalProperties::Values().SetColor(propertyName, color);
}

// Until Initialize or SetCharacterTint has run, this is zero in all four parts, not white.
engine::Color CharacterTint::currentColor() {
    const engine::Vector4 value = GlobalVector(propertyName);
    return {value.x, value.y, value.z, value.w};
}

void CharacterViewLight::Initialize() {
    Set(StandardDirection, SundriesFunc::LoadAsset<engine::Texture>(defaultRampTextureName, {.usePool = UsePool::No}),
        StandardDiffuseIntensity, StandardRimIntensity);
}

// The standard direction (0.9, 0.2, 1.0) has a length of about 1.36, so it is stored as about
// (0.66, 0.15, 0.74). What currentDirection returns may therefore differ from what was passed in.
void CharacterViewLight::SetDirection(const engine::Vector3& dir) {
    const engine::Vector3 unit = Normalize(dir);
    engine::GlobalProperties::Values().SetVector(propertyName_Dir, {unit.x, unit.y, unit.z, 0.0f});
}

void CharacterViewLight::SetRampTexture(const engine::Ref<engine::Texture>& tex) {
    engine::GlobalProperties::Values().SetTexture(propertyName_RampTex, tex);
}

void CharacterViewLight::SetRampDiffuseIntensity(float value) {
    engine::GlobalProperties::Values().SetFloat(propertyName_RampDiffuseIntensity, value);
}

void CharacterViewLight::SetRampRimIntensity(float value) {
    engine::GlobalProperties::Values().SetFloat(propertyName_RampRimIntensity, value);
}

void CharacterViewLight::Set(const engine::Vector3& dir, const engine::Ref<engine::Texture>& tex, float diffuse,
                             float rim) {
    SetDirection(dir);
    SetRampTexture(tex);
    SetRampDiffuseIntensity(diffuse);
    SetRampRimIntensity(rim);
}

void CharacterViewLight::Set(const Values& values) {
    Set(values.direction, values.rampTexture, values.rampDiffuseIntensity, values.rampRimIntensity);
}

CharacterViewLight::Values CharacterViewLight::Current() {
    return {currentDirection(), currentRampTexture(), currentRampDiffuseIntensity(), currentRampRimIntensity()};
}

engine::Vector3 CharacterViewLight::currentDirection() {
    return GlobalVector(propertyName_Dir).XYZ();
}

// Null until a ramp has been set.
engine::Ref<engine::Texture> CharacterViewLight::currentRampTexture() {
    const auto* texture = engine::GlobalProperties::Values().FindTexture(propertyName_RampTex);
    return texture ? engine::Ref<engine::Texture>(*texture) : nullptr;
}

// A single float is read back as the x of a vector.
float CharacterViewLight::currentRampDiffuseIntensity() {
    return GlobalVector(propertyName_RampDiffuseIntensity).x;
}

float CharacterViewLight::currentRampRimIntensity() {
    return GlobalVector(propertyName_RampRimIntensity).x;
}

// Without a camera on the same object nothing is hooked on. The camera has to be there before this
// component is enabled, as it isn't looked for again later.
void UIEffectCamera::OnEnable() {
    const auto camera = GetComponent<engine::Camera>();
    if (!camera) return;
    camera->BeforeDrawing().Add<&Self::BeforeDrawing>(this);
    camera->AfterDrawing().Add<&Self::AfterDrawing>(this);
}

// Has to mirror OnEnable: the hooks carry this component's address, and the camera would go on
// calling it.
void UIEffectCamera::OnDisable() {
    const auto camera = GetComponent<engine::Camera>();
    if (!camera) return;
    camera->BeforeDrawing().Remove<&Self::BeforeDrawing>(this);
    camera->AfterDrawing().Remove<&Self::AfterDrawing>(this);
}

// There is one slot for the saved mode, so AfterDrawing has to follow before the next call. A
// second call in between would save Off, and the stage's fog would then stay off.
void UIEffectCamera::BeforeDrawing(engine::Ref<engine::Camera>) {
    reserveFog = ExchangeFogMode(engine::FogMode::Off);
}

void UIEffectCamera::AfterDrawing(engine::Ref<engine::Camera>) {
    ExchangeFogMode(reserveFog);
}

void UIModelGlobalEnvironment::OnEnable() {
    const auto camera = GetComponent<engine::Camera>();
    if (!camera) return;
    camera->BeforeDrawing().Add<&Self::BeforeDrawing>(this);
    camera->AfterDrawing().Add<&Self::AfterDrawing>(this);
}

void UIModelGlobalEnvironment::OnDisable() {
    const auto camera = GetComponent<engine::Camera>();
    if (!camera) return;
    camera->BeforeDrawing().Remove<&Self::BeforeDrawing>(this);
    camera->AfterDrawing().Remove<&Self::AfterDrawing>(this);
}

void UIModelGlobalEnvironment::BeforeDrawing(engine::Ref<engine::Camera>) {
    reserveFog = ExchangeFogMode(engine::FogMode::Off);
    // The light's values are all saved before the first of them is replaced; otherwise
    // AfterDrawing would hand the model's light to the stage.
    reserveAmbient = engine::Environment::AmbientLight();
    reserveCharacterColor = CharacterTint::currentColor();
    reserveCharacterLightDirection = CharacterViewLight::currentDirection();
    reserveCharacterLightRampTexture = CharacterViewLight::currentRampTexture();
    reserveCharacterLightRampDiffuseIntensity = CharacterViewLight::currentRampDiffuseIntensity();
    reserveCharacterLightRampRimIntensity = CharacterViewLight::currentRampRimIntensity();

    // The ambient light is white for every model, while the tint and the view light come from the
    // component's fields.
    engine::Environment::SetAmbientLight(engine::Color::White());
    CharacterTint::SetCharacterTint(characterColor);
    CharacterViewLight::Set(characterLightDirection, characterLightRampTexture, characterLightRampDiffuseIntensity,
                            characterLightRampRimIntensity);
}

// Needs the values that BeforeDrawing saved. A saved direction that was set through SetDirection
// has a length of 1 already, so normalising it once more doesn't turn or stretch it.
void UIModelGlobalEnvironment::AfterDrawing(engine::Ref<engine::Camera>) {
    ExchangeFogMode(reserveFog);
    engine::Environment::SetAmbientLight(reserveAmbient);
    CharacterTint::SetCharacterTint(reserveCharacterColor);
    CharacterViewLight::Set(reserveCharacterLightDirection, reserveCharacterLightRampTexture,
                            reserveCharacterLightRampDiffuseIntensity, reserveCharacterLightRampRimIntensity);
}

} // namespace game
