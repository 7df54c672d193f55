#include "assets/atlases/LoadSpriteInSpriteAtlasImage.h"

#include "assets/atlases/SpriteAtlasCache.h"
#include "core/scene/SceneObjects.h"
#include "engine/base/TextCase.h"
#include "engine/content/AssetLoaders.h"
#include "records/items/SpriteViewItem.h"

namespace game {

CLASS_TABLE(LoadSpriteInSpriteAtlasImage, FIELD(cacheLastSprite), FIELD(emptySprite), METHOD(ResetPortrait))

namespace {

/// In the letter case given, else in any: tables spell many names by hand.
engine::Ref<engine::Sprite> FindSprite(const engine::SpriteAtlas& atlas, const std::string& name) {
    if (const engine::Ref<engine::Sprite> sprite = atlas.GetSprite(name)) return sprite;
    for (const engine::Ref<engine::Sprite>& sprite : atlas.Sprites())
        if (sprite && engine::EqualsIgnoreCase(sprite->Name(), name)) return sprite;
    return nullptr;
}

} // namespace

bool LoadSpriteInSpriteAtlasImage::LoadAndSetPortrait(const std::string& assetPath) {
    const size_t directoryEnd = assetPath.rfind('/');
    const SpriteAtlasItem* atlas = directoryEnd == std::string::npos
                                       ? nullptr
                                       : SpriteAtlasCache::Instance().tables().GetSpriteAtlasFromSpriteDirectory(
                                             assetPath.substr(0, directoryEnd));
    return LoadAndSetPortrait(atlas ? atlas->name() : "", std::string(engine::AssetNameOf(assetPath)));
}

bool LoadSpriteInSpriteAtlasImage::LoadAndSetPortrait(const std::string& spriteAtlasName,
                                                      const std::string& spriteName) {
    if (spriteAtlasName.empty() || spriteName.empty()) {
        ResetPortrait();
        return false;
    }
    if (cacheLastSprite && spriteName == m_lastName) return false;
    m_lastName = spriteName;
    const engine::Ref<engine::SpriteAtlas> atlas = SpriteAtlasCache::Instance().GetOrAdd(spriteAtlasName);
    const engine::Ref<engine::Sprite> sprite = atlas ? FindSprite(*atlas, spriteName) : nullptr;
    return SetPortrait(sprite) && sprite;
}

bool LoadSpriteInSpriteAtlasImage::LoadAndSetPortraitByViewItem(const ViewItem& viewItem) {
    return LoadAndSetPortrait(viewItem.spritePath);
}

bool LoadSpriteInSpriteAtlasImage::SetPortrait(const engine::Ref<engine::Sprite>& sprite) {
    if (!sprite) return SetEmptyPortrait();
    const engine::Ref<engine::Image> image = portrait();
    if (!image) return false;
    SundriesFunc::SetActive(&Owner(), true);
    image->SetSprite(sprite);
    return true;
}

bool LoadSpriteInSpriteAtlasImage::SetEmptyPortrait() {
    if (!emptySprite) {
        SundriesFunc::SetActive(&Owner(), false);
        return true;
    }
    if (!SetPortrait(emptySprite)) return false;
    portrait()->SetMaterial(nullptr);
    return true;
}

void LoadSpriteInSpriteAtlasImage::ResetPortrait() {
    SetEmptyPortrait();
    m_lastName.clear();
}

} // namespace game
