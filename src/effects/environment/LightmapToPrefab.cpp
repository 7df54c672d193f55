/*
 * Gives the engine the lightmaps baked for a stage, points the stage's renderers to their parts of
 * them, and answers how bright a place on a lightmap is. Enabling applies the lists held here,
 * disabling releases them, and a preset replaces them and applies at once. Renderers and their
 * parameters are matched by position alone, so both lists have to be in the same order.
 */
#include "effects/environment/LightmapToPrefab.h"

#include "effects/objects/EffectHolders.h"
#include "engine/base/Saturate.h"
#include "engine/draw/scene/MeshRenderer.h"

namespace game {

CLASS_TABLE(LightmapToPrefab, FIELD(listTextureInfo), FIELD(listParamInfo), FIELD(listShadeReferenceData),
            FIELD(shadeReferenceScale), FIELD(shadeCurve))

void LightmapToPrefab::OnEnable() {
    ApplyLightmap();
}

void LightmapToPrefab::OnDisable() {
    // The textures and parameters are kept, so enabling again can apply them.
    ReleaseLightmap(ResetEmptyTexture::No);
}

void LightmapToPrefab::OnDestroy() {
    ComponentEx::OnDestroy();
    listTextureInfo.clear();
    listParamInfo.clear();
    listShadeReferenceData.clear();
}

void LightmapToPrefab::UpdateParameters(const EnvironmentInfo* info) {
    if (!info) {
        listTextureInfo.clear();
        listParamInfo.clear();
        ReleaseLightmap(ResetEmptyTexture::Yes);
        return;
    }
    listTextureInfo = info->listTextureInfo;
    listParamInfo = info->listParamInfo;
    listShadeReferenceData = info->listShadeReferenceData;
    shadeReferenceScale = info->shadeReferenceScale;
    shadeCurve = info->shadeCurve;
    ApplyLightmap();
}

void LightmapToPrefab::ApplyLightmap() {
    std::vector<engine::Lightmap> lightmaps;
    for (const LightmapTextureInfo& textures : listTextureInfo)
        lightmaps.push_back({textures.lightmapFar, textures.lightmapNear});
    engine::Environment::SetLightmaps(std::move(lightmaps));

    const auto renderers = CalculateLightmapRendererList(Owner());
    // Stops at the shorter list: with five renderers and three parameters the last two renderers
    // keep what they had.
    for (std::size_t index = 0; index < std::min(renderers.size(), listParamInfo.size()); ++index) {
        renderers[index]->SetLightmapIndex(listParamInfo[index].index);
        renderers[index]->SetLightmapPlace(listParamInfo[index].scaleOffset);
    }
}

void LightmapToPrefab::ReleaseLightmap(ResetEmptyTexture resetEmptyTexture) {
    const bool isWhite = resetEmptyTexture == ResetEmptyTexture::Yes;
    std::vector<engine::Lightmap> lightmaps;
    if (isWhite) lightmaps.push_back({engine::Texture::White(), engine::Texture::White()});
    engine::Environment::SetLightmaps(std::move(lightmaps));

    // Takes in renderers of every kind and those of effects, more than ApplyLightmap writes to.
    // With white they all point to the single lightmap at 0, otherwise to none.
    for (const auto& renderer : Owner().GetComponentsInChildren<engine::Renderer>(engine::Search::WithInactive)) {
        renderer->SetLightmapIndex(isWhite ? 0 : -1);
        if (isWhite) renderer->SetLightmapPlace({});
    }
    listShadeReferenceData.clear();
}

std::vector<engine::Ref<engine::MeshRenderer>>
LightmapToPrefab::CalculateLightmapRendererList(const engine::GameObject& object) {
    // Hidden renderers count too, and effects must not: with the renderers A, effect, B and two
    // parameters, the second is meant for B, but would go to the effect if that stayed in the
    // list.
    auto renderers = object.GetComponentsInChildren<engine::MeshRenderer>(engine::Search::WithInactive);
    std::erase_if(renderers, [](const engine::Ref<engine::MeshRenderer>& renderer) {
        return static_cast<bool>(renderer->Owner().GetComponentInParents<MSEffect>(engine::Search::WithInactive));
    });
    return renderers;
}

float LightmapToPrefab::GetLightmapShadeValue(int index, const engine::Vector2& coord) const {
    // A renderer without a lightmap has -1, which turns into a huge number here and so fails the
    // check of the upper bound.
    const auto place = static_cast<std::size_t>(index);
    if (place >= listShadeReferenceData.size() || place >= listTextureInfo.size()) return 1.0f;
    const engine::Ref<engine::Texture> lightmap = listTextureInfo[place].lightmapFar;
    if (!lightmap) return 1.0f;

    const std::vector<std::uint8_t>& reference = listShadeReferenceData[place].referenceData;
    // The reference has no size of its own, so it is worked out from the lightmap: 512 wide at a
    // scale of 0.5 gives 256. The product of both sides is taken in 64 bits, so it can't overflow.
    const std::int64_t width = engine::ToInt32(static_cast<float>(lightmap->Width()) * shadeReferenceScale);
    const std::int64_t height = engine::ToInt32(static_cast<float>(lightmap->Height()) * shadeReferenceScale);
    if (width <= 0 || height <= 0 || std::ssize(reference) < width * height) return 1.0f;

    // With 256 texels a share of 0.5 gives 128, and 1 gives 256, which is cut to 255. Places
    // outside the lightmap take the nearest edge.
    const auto texel = [](float share, std::int64_t count) {
        return std::clamp<std::int64_t>(engine::ToInt64(share * static_cast<float>(count)), 0, count - 1);
    };
    const auto at = static_cast<std::size_t>(texel(coord.x, width) + width * texel(coord.y, height));
    // With the standard curve a black texel gives 0.5 and a white one 1.
    return shadeCurve.Evaluate(static_cast<float>(reference[at]) / 255.0f);
}

} // namespace game
