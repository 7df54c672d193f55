/// The looks of a stage, such as day and night, by name. Stands on the stage's root beside a DefaultEnvironment and a
/// LightmapToPrefab.
#pragma once

#include "core/ComponentEx.h"
#include "effects/environment/EnvironmentInfo.h"

namespace game {

class DefaultEnvironment;
class LightmapToPrefab;
class TileAttribute;

class IntegratedEnvironment : public ComponentEx {
    ENGINE_CLASS(IntegratedEnvironment, ComponentEx)

public:
    /// At once. A name that no preset has takes the stage's light away.
    void ApplyPreset(const std::string& presetName);
    /// Shows one group of the applied preset and hides the others.
    void ApplyEventPreset(int eventID);
    void DisableAllPreset();

    void ChangeAmbientColor(float duration, const engine::Color& targetColor);
    void ChangeCharGlobalColor(float duration, const engine::Color& targetColor);
    void ChangeCharGlobalLight(float duration, const engine::Vector3& targetDir,
                               const engine::Ref<engine::Texture>& targetTexture, float targetDiffuseIntensity,
                               float targetRimIntensity);
    void RestoreAmbientColor();
    void RestoreCharGlobalColor();
    void RestoreCharGlobalLight();

    /// The name that was last asked for, and its preset if there is one.
    const std::string& applyPresetName() const { return m_applyPresetName; }
    const EnvironmentInfo* applyPresetInfo() const { return m_applyPresetInfo.get(); }

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    std::shared_ptr<EnvironmentInfo> FindPreset(const std::string& presetName) const;
    void Show(const EnvironmentInfo& preset);

    /// Frees the other presets with the first one that is applied: off for a stage that changes its look or has events.
    bool clearListEnv = true;
    std::vector<std::shared_ptr<EnvironmentInfo>> listEnvironment;
    engine::Ref<DefaultEnvironment> defaultBase;
    engine::Ref<LightmapToPrefab> lightmapBase;
    engine::Ref<TileAttribute> attrBase;
    std::string m_applyPresetName;
    std::shared_ptr<EnvironmentInfo> m_applyPresetInfo;
};

} // namespace game
