/// Puts the light that was baked for a stage on the stage's renderers.
///
/// The engine has one set of lightmaps: it belongs to the stage that applied or released its own last.
#pragma once

#include "core/ComponentEx.h"
#include "effects/environment/EnvironmentInfo.h"

namespace engine {
class MeshRenderer;
} // namespace engine

namespace game {

class LightmapToPrefab : public ComponentEx {
    ENGINE_CLASS(LightmapToPrefab, ComponentEx)

public:
    /// Whether the renderers are left with a white lightmap or with none.
    enum class ResetEmptyTexture { No, Yes };

    /// Takes over the preset's lightmaps; without one all is white.
    void UpdateParameters(const EnvironmentInfo* info);
    void ApplyLightmap();
    /// The shade references go too, until the next preset.
    void ReleaseLightmap(ResetEmptyTexture resetEmptyTexture);

    /// The renderers that baked light is meant for, in the order that the baking tools count on.
    static std::vector<engine::Ref<engine::MeshRenderer>>
    CalculateLightmapRendererList(const engine::GameObject& object);

    /// How bright something is that stands on that place of a lightmap; 1 where that isn't known.
    float GetLightmapShadeValue(int index, const engine::Vector2& coord) const;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;

private:
    std::vector<LightmapTextureInfo> listTextureInfo;
    std::vector<LightmapParamInfo> listParamInfo;
    std::vector<ShadeReferenceInfo> listShadeReferenceData;
    float shadeReferenceScale = 0.5f;
    engine::Curve shadeCurve = EnvironmentInfo::StandardShadeCurve();
};

} // namespace game
