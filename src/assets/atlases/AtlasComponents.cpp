#include "assets/atlases/AtlasComponents.h"

#include "assets/atlases/SpriteAtlasCache.h"

namespace game {

CLASS_TABLE(ImageWithSpriteAtlas, FIELD(m_Atlas), FIELD(m_SpriteName), PROPERTY(spriteName, SetSpriteName),
            METHOD(SetSpriteInAtlas))
CLASS_TABLE(PreloadSpriteAtlas, FIELD(nameOfSpriteAtlas), METHOD(Preload))
CLASS_TABLE(UsingSpriteAtlantes, FIELD(m_SpriteAtlantes))

void ImageWithSpriteAtlas::SetSpriteName(std::string spriteName) {
    m_SpriteName = std::move(spriteName);
    SetSpriteInAtlas();
}

bool ImageWithSpriteAtlas::SetSpriteInAtlas() {
    if (!m_Atlas) return false;
    if (const engine::Ref<engine::Image> shown = image()) shown->SetSprite(m_Atlas->GetSprite(m_SpriteName));
    return true;
}

void ImageWithSpriteAtlas::OnFirstFrame() {
    ComponentEx::OnFirstFrame();
    SetSpriteInAtlas();
}

engine::Routine PreloadSpriteAtlas::Preload() {
    co_await SpriteAtlasCache::Instance().AddAsync(nameOfSpriteAtlas);
}

} // namespace game
