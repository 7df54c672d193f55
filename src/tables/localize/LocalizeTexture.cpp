/*
 * Chooses a texture path by the current language when the component is created and puts that
 * texture into the matching materials of the mesh. A second component passes its stored path to
 * the atlas loader on the same object.
 */
#include "tables/localize/LocalizeTexture.h"

#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"
#include "assets/loader/AssetLoads.h"
#include "core/util/SafeGet.h"
#include "engine/draw/assets/Texture.h"
#include "engine/draw/scene/MeshRenderer.h"
#include "tables/localize/LocalizationManager.h"

namespace game {

CLASS_TABLE(LocalizeTexture, FIELD(assetPath), FIELD(localizedNameList), FIELD(localizedPathList), FIELD(isLocalized),
            FIELD(materialName), FIELD(textureName), METHOD(SetTexture))
CLASS_TABLE(LocalizedImageLoader, FIELD(path), FIELD(directory), FIELD(name), METHOD(SetImage))

std::string LocalizeTexture::PathOf(std::string_view key) const {
    // The two lists are tied by position: if "Japanese" is the second name, index 1 picks the
    // second path.
    const auto found = std::ranges::find(localizedNameList, key);
    if (found == localizedNameList.end()) return {};
    return SundriesFunc::SafeGet(localizedPathList, found - localizedNameList.begin());
}

void LocalizeTexture::OnCreate() {
    assetPath = isLocalized ? PathOf(LocalizationManager::Instance().currentLanguage()) : "";
    // The default serves three cases: a component that isn't localized, a language that isn't
    // listed, and one whose path is empty.
    if (assetPath.empty()) assetPath = PathOf("Default");
    SetTexture(assetPath);
}

void LocalizeTexture::SetTexture(const std::string& texturePath) {
    const engine::Ref<engine::MeshRenderer> renderer = GetComponent<engine::MeshRenderer>();
    if (!renderer) return;
    const auto texture = SundriesFunc::LoadAsset<engine::Texture>(texturePath, {.usePool = UsePool::No});
    if (!texture) return;
    // The name needs only to contain materialName, so several materials can get the texture; an
    // empty materialName matches every one.
    for (const engine::Ref<engine::Material>& material : renderer->Materials())
        if (material && material->Name().find(materialName) != std::string::npos)
            material->SetTexture(std::string_view(textureName), texture);
}

void LocalizedImageLoader::SetImage() {
    if (const auto loader = GetComponent<LoadSpriteInSpriteAtlasImage>()) loader->LoadAndSetPortrait(path);
}

} // namespace game
