/*
 * Keeps a list of sprites together with an index from name to place in that list, through which
 * GetSprite() finds one or returns none.
 */
#include "engine/draw/SpriteAtlas.h"

namespace engine {

CLASS_TABLE(SpriteAtlas, FIELD(m_sprites))

Ref<SpriteAtlas> SpriteAtlas::Make(std::string name, const std::vector<Ref<Sprite>>& sprites) {
    auto* atlas = new SpriteAtlas;
    atlas->SetName(std::move(name));
    atlas->m_sprites.assign(sprites.begin(), sprites.end());
    // Indexed under the names they have now; a sprite renamed later is still found by its old
    // name.
    for (size_t place = 0; place < sprites.size(); ++place)
        atlas->m_places.emplace(sprites[place]->Name(), place);
    return atlas;
}

Ref<Sprite> SpriteAtlas::GetSprite(std::string_view name) const {
    const auto found = m_places.find(std::string(name));
    return found == m_places.end() ? nullptr : Ref<Sprite>(m_sprites[found->second]);
}

std::vector<Ref<Sprite>> SpriteAtlas::Sprites() const {
    return {m_sprites.begin(), m_sprites.end()};
}

} // namespace engine
