/// Owns ambient light, fog, bloom and the characters' light while a stage lives, and gives back what it found.
#pragma once

#include "core/ComponentEx.h"
#include "core/util/Overrides.h"
#include "effects/environment/CharacterLighting.h"

namespace game {

class ActionSignal;
class QZCutscene;
struct EnvironmentInfo;

class DefaultEnvironment : public ComponentEx {
    ENGINE_CLASS(DefaultEnvironment, ComponentEx)

public:
    void BackupSetting();
    void ApplySetting();
    void RevertSetting();
    /// Applies the preset's values; without one it reverts.
    void UpdateParameters(const EnvironmentInfo* info);

    // Changes over game time. Each reserves the value that it starts from in place of the one that the stage found, so
    // restoring and reverting both lead back to just before the latest change.

    engine::Routine ChangeAmbientColor(float duration, engine::Color targetColor);
    engine::Routine ChangeCharGlobalColor(float duration, engine::Color targetColor);
    /// A ramp can't be blended: it is exchanged when the change ends.
    engine::Routine ChangeCharGlobalLight(float duration, engine::Vector3 targetDir,
                                          engine::AssetRef<engine::Texture> targetTexture, float targetDiffuseIntensity,
                                          float targetRimIntensity);
    void RestoreAmbientColor();
    void RestoreCharGlobalColor();
    void RestoreCharGlobalLight();

    /// All copies of a cutscene share its signals.
    using LightUser = std::pair<const QZCutscene*, const ActionSignal*>;
    /// Covers the characters' light, whatever becomes of it meanwhile. Of several covers the latest shows.
    void CoverCharGlobalLight(const LightUser& user, const CharacterViewLight::Values& light);
    void UncoverCharGlobalLight(const LightUser& user);

protected:
    void OnEnable() override;
    void OnDestroy() override;

private:
    void ReserveCharGlobalLight();
    void ApplyCharGlobalLight();
    CharacterViewLight::Values CharGlobalLight() const;
    void SetCharGlobalLight(const CharacterViewLight::Values& light);

    engine::Color ambientColor = engine::Color::White();
    engine::Color characterGlobalColor = engine::Color::White();
    engine::Vector3 characterLightGlobalDirection = CharacterViewLight::StandardDirection;
    engine::AssetRef<engine::Texture> characterLightGlobalRampTexture;
    float characterLightGlobalRampDiffuseIntensity = CharacterViewLight::StandardDiffuseIntensity;
    float characterLightGlobalRampRimIntensity = CharacterViewLight::StandardRimIntensity;
    bool enableFog = false;
    engine::Color fogColor{0.5f, 0.5f, 0.5f};
    float fogDensity = 0.01f;
    float fogStartDistance = 0.0f;
    float fogEndDistance = 100.0f;
    bool enableBloom = false;
    float bloomThreshold = 0.3f;
    float bloomIntensity = 0.55f;
    float bloomBlurSize = 1.0f;

    engine::Color reserveAmbientColor;
    engine::Color reserveCharacterGlobalColor;
    engine::Vector3 reserveCharacterLightGlobalDirection;
    engine::AssetRef<engine::Texture> reserveCharacterLightGlobalRampTexture;
    float reserveCharacterLightGlobalRampDiffuseIntensity = 0.0f;
    float reserveCharacterLightGlobalRampRimIntensity = 0.0f;
    engine::Fog reserveFog;
    bool reserveEnableBloom = false;
    float reserveBloomThreshold = 0.3f;
    float reserveBloomIntensity = 0.55f;
    float reserveBloomBlurSize = 1.0f;
    bool m_hasBackup = false;

    Overrides<CharacterViewLight::Values, LightUser> m_charLight;
};

} // namespace game
