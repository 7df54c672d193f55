/// One look of a stage, as its template holds it: what is shown, the light, and the light that was baked for it.
#pragma once

#include "effects/environment/CharacterLighting.h"

namespace game {

struct LightmapTextureInfo {
    ENGINE_RECORD(LightmapTextureInfo)

    engine::AssetRef<engine::Texture> lightmapFar;  ///< The colours.
    engine::AssetRef<engine::Texture> lightmapNear; ///< The directions.
};

/// A renderer's part of the lightmaps.
struct LightmapParamInfo {
    ENGINE_RECORD(LightmapParamInfo)

    int index = 0; ///< -1 for none.
    engine::Vector4 scaleOffset;
};

/// A small grey copy of a lightmap for the game to read, row by row from the bottom.
struct ShadeReferenceInfo {
    ENGINE_RECORD(ShadeReferenceInfo)

    std::vector<std::uint8_t> referenceData;
};

struct EnvironmentInfo {
    ENGINE_RECORD(EnvironmentInfo)

    /// Objects that an event of the stage can show.
    struct EventVisibleInfo {
        ENGINE_RECORD(EventVisibleInfo)

        int eventID = 0;
        std::vector<engine::Ref<engine::GameObject>> listVisibleObject;
    };

    static engine::Curve StandardShadeCurve() { return {{0.0f, 0.5f}, {0.5f, 1.0f}, {1.0f, 1.0f}}; }

    std::string presetName;
    std::vector<engine::Ref<engine::GameObject>> listVisibleObject;
    std::vector<EventVisibleInfo> listEventVisibleObject;

    engine::Color ambientColor;
    engine::Color bakeAmbientColor = engine::Color::White(); ///< For the tools that bake.
    engine::Color characterGlobalColor;
    engine::Vector3 characterLightGlobalDirection = CharacterViewLight::StandardDirection;
    engine::AssetRef<engine::Texture> characterLightGlobalRampTexture;
    float characterLightGlobalRampDiffuseIntensity = CharacterViewLight::StandardDiffuseIntensity;
    float characterLightGlobalRampRimIntensity = CharacterViewLight::StandardRimIntensity;

    bool enableFog = false;
    engine::Color fogColor;
    engine::FogMode fogMode = engine::FogMode::Linear; ///< For the tools: the game's fog is always linear.
    float fogDensity = 0.0f;
    float fogStart = 0.0f;
    float fogEnd = 0.0f;

    bool enableBloom = false;
    float bloomThreshold = 0.0f;
    float bloomIntensity = 0.0f;
    float bloomBlurSize = 0.0f;

    std::vector<LightmapTextureInfo> listTextureInfo;
    /// In the order of `LightmapToPrefab::CalculateLightmapRendererList`.
    std::vector<LightmapParamInfo> listParamInfo;
    /// The size of a shade reference beside that of its lightmap.
    float shadeReferenceScale = 0.5f;
    int shadeAverageCalcSize = 4; ///< For the tools that bake.
    std::vector<ShadeReferenceInfo> listShadeReferenceData;
    /// From the brightness of the ground to that of an actor on it.
    engine::Curve shadeCurve = StandardShadeCurve();

    /// The kind of ground that all tiles become; empty or "Nothing" leaves them.
    std::string forceReplaceAttributeName;
};

} // namespace game
