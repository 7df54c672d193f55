/// Lets an actor's body flash when it is hit, and keeps it tinted by the shade that it stands in.
#pragma once

#include "core/ComponentEx.h"
#include "engine/draw/scene/Renderer.h"
#include "engine/math/Color.h"
#include "engine/math/Curve.h"

namespace game {

class MAHitMaterial : public ComponentEx {
    ENGINE_CLASS(MAHitMaterial, ComponentEx)

public:
    enum class HitType { Basic, Critical };

    struct HitMaterialData {
        ENGINE_RECORD(HitMaterialData)

        engine::Color allianceColor{0.0f, 1.0f, 0.0f, 1.0f};
        engine::Color enenyColor{1.0f, 0.0f, 0.0f, 1.0f};
        float power = 1.0f; ///< the intensity at the peak
        float duration = 1.0f;
        float maxPower = 1.0f; ///< kept with the data; the flash reads neither this nor the next
        float maxDuration = 1.0f;
        engine::Curve timeCurve{{0.0f, 1.0f}, {1.0f, 0.0f}};
    };

    /// Starts the flash anew; a miss, with `damageProb` 0, starts none. An ally is one of the local player's actors.
    void OnHit(bool isAlliance, bool isCritical, float damageProb);

    /// A tint that lies on the body at all times.
    const engine::Color& baseModifyColor() const { return m_baseModifyColor; }
    void SetBaseModifyColor(const engine::Color& color);

    /// Finds the renderer, unless the template names one, and takes its material.
    void InitializeRenderBase();
    /// Takes the material's present colour and intensity for those at rest.
    void InitializeHitColor();
    void UpdateHit();
    void RestoreHitColor();

    std::vector<HitMaterialData> hitPram = std::vector<HitMaterialData>(2); ///< by HitType
    engine::Ref<engine::Renderer> rendererBase;
    std::string mainColorPropertyName = "_MainColor";
    std::string mainInstensityPropertyName = "_MainInstensity";

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override { UpdateHit(); }

private:
    const HitMaterialData& CurrentFlash() const;

    engine::Ref<engine::Material> originalMaterial;
    engine::Color originalColor;
    float origInstensity = 0.0f;
    engine::Color m_baseModifyColor = engine::Color::White();
    bool needUpdateBaseColor = false;
    float hitDelta = 0.0f; // seconds that are left
    float hitDuration = 1.0f;
    HitType hitType = HitType::Basic;
    bool m_isAlliance = false;
};

} // namespace game
