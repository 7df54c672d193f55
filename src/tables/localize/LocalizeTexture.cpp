#include "tables/localize/LocalizeTexture.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "core/util/AssetLoads.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Texture.h"
#include "tables/localize/LocalizationManager.h"

namespace game {

CLASS_TABLE(LocalizeTexture, FIELD(dicLocalizedPath), FIELD(isLocalized), FIELD(materialName), FIELD(textureName))
CLASS_TABLE(LocalizedImageLoader, FIELD(path))

void LocalizeTexture::OnCreate() {
    const engine::Ref<engine::MeshRenderer> renderer = GetComponent<engine::MeshRenderer>();
    auto path = dicLocalizedPath.find("Default");
    if (isLocalized) {
        const auto own = dicLocalizedPath.find(LocalizationManager::Instance().currentLanguage());
        if (own != dicLocalizedPath.end() && !own->second.empty()) path = own;
    }
    if (!renderer || path == dicLocalizedPath.end()) return;
    const auto texture = SundriesFunc::LoadAsset<engine::Texture>(path->second, {.usePool = UsePool::No});
    if (!texture) return;
    for (const engine::Ref<engine::Material>& material : renderer->Materials())
        if (material && material->Name().find(materialName) != std::string::npos)
            material->SetTexture(std::string_view(textureName), texture);
}

void LocalizedImageLoader::OnCreate() {
    if (const auto loader = GetComponent<LoadSpriteInSpriteAtlasImage>()) loader->LoadAndSetPortrait(path);
}

} // namespace game
