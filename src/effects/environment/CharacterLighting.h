/// The tint and the light that all character shaders read, and the cameras that draw with others for a moment.
#pragma once

#include "engine/draw/scene/Light.h"

namespace engine {
class Camera;
} // namespace engine

namespace game {

class CharacterTint {
public:
    static constexpr const char* propertyName = "_GlobalTint";

    /// White.
    static void Initialize();
    static void SetCharacterTint(const engine::Color& color);
    static engine::Color currentColor();
};

/// The light is fixed to the camera: its direction is given as the viewer sees it.
class CharacterViewLight {
public:
    struct Values {
        engine::Vector3 direction;
        engine::AssetRef<engine::Texture> rampTexture;
        float rampDiffuseIntensity = 0.0f;
        float rampRimIntensity = 0.0f;
    };

    static constexpr const char* defaultRampTextureName = "Assets/Resources/Texture/Day.png";
    static constexpr const char* propertyName_Dir = "_GlobalViewLightDir";
    static constexpr const char* propertyName_RampTex = "_GlobalRampTex";
    static constexpr const char* propertyName_RampDiffuseIntensity = "_GlobalRampTexDiffuseIntensity";
    static constexpr const char* propertyName_RampRimIntensity = "_GlobalRampTexRimIntensity";

    static constexpr engine::Vector3 StandardDirection{0.9f, 0.2f, 1.0f};
    static constexpr float StandardDiffuseIntensity = 1.0f;
    static constexpr float StandardRimIntensity = 0.5f;

    /// The standard light, with the default ramp.
    static void Initialize();

    /// Keeps the direction normalised.
    static void SetDirection(const engine::Vector3& dir);
    static void SetRampTexture(const engine::Ref<engine::Texture>& tex);
    static void SetRampDiffuseIntensity(float value);
    static void SetRampRimIntensity(float value);
    /// All four at once.
    static void Set(const engine::Vector3& dir, const engine::Ref<engine::Texture>& tex, float diffuse, float rim);
    static void Set(const Values& values);
    static Values Current();

    static engine::Vector3 currentDirection();
    static engine::Ref<engine::Texture> currentRampTexture();
    static float currentRampDiffuseIntensity();
    static float currentRampRimIntensity();
};

/// On a camera that draws effects of the interface: the stage's fog doesn't reach them.
class UIEffectCamera : public engine::Component {
    ENGINE_CLASS(UIEffectCamera, engine::Component)

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void BeforeDrawing(engine::Ref<engine::Camera>);
    void AfterDrawing(engine::Ref<engine::Camera>);

    engine::FogMode reserveFog = engine::FogMode::Off;
};

/// On a camera that draws a model of the interface: the model has a light of its own, whatever the stage's is.
class UIModelGlobalEnvironment : public engine::Component {
    ENGINE_CLASS(UIModelGlobalEnvironment, engine::Component)

public:
    engine::Color characterColor = engine::Color::White();
    engine::Vector3 characterLightDirection = CharacterViewLight::StandardDirection;
    engine::AssetRef<engine::Texture> characterLightRampTexture;
    float characterLightRampDiffuseIntensity = CharacterViewLight::StandardDiffuseIntensity;
    float characterLightRampRimIntensity = CharacterViewLight::StandardRimIntensity;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void BeforeDrawing(engine::Ref<engine::Camera>);
    void AfterDrawing(engine::Ref<engine::Camera>);

    engine::FogMode reserveFog = engine::FogMode::Off;
    engine::Color reserveAmbient;
    engine::Color reserveCharacterColor;
    engine::Vector3 reserveCharacterLightDirection;
    engine::Ref<engine::Texture> reserveCharacterLightRampTexture;
    float reserveCharacterLightRampDiffuseIntensity = 0.0f;
    float reserveCharacterLightRampRimIntensity = 0.0f;
};

} // namespace game
