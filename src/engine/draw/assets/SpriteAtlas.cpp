/*
 * Keeps sprites in the order given, with a map from name to place, and passes requests for a tag
 * to one handler that the whole program shares.
 */
#include "engine/draw/assets/SpriteAtlas.h"

namespace engine {

CLASS_TABLE(SpriteAtlas, FIELD(m_sprites))

namespace {

SpriteAtlas::RequestHandler g_requestHandler;

} // namespace

Ref<SpriteAtlas> SpriteAtlas::Make(std::string name, const std::vector<Ref<Sprite>>& sprites) {
    auto* atlas = new SpriteAtlas;
    atlas->SetName(std::move(name));
    atlas->m_sprites.assign(sprites.begin(), sprites.end());
    for (size_t place = 0; place < sprites.size(); ++place) {
        // `emplace` keeps the first of two sprites with the same name; the second is found only
        // through `Sprites`.
        atlas->m_places.emplace(sprites[place]->Name(), place);
        sprites[place]->m_atlas = atlas;
    }
    return atlas;
}

Ref<Sprite> SpriteAtlas::GetSprite(std::string_view name) const {
    const auto found = m_places.find(std::string(name));
    return found == m_places.end() ? nullptr : Ref<Sprite>(m_sprites[found->second]);
}

std::vector<Ref<Sprite>> SpriteAtlas::Sprites() const {
    return {m_sprites.begin(), m_sprites.end()};
}

void SpriteAtlas::SetRequestHandler(RequestHandler handler) {
    g_requestHandler = std::move(handler);
}

void SpriteAtlas::Request(const std::string& tag, Answer answer) {
    // Without a handler the answer is dropped, and a sprite that asked goes on waiting.
    if (g_requestHandler) g_requestHandler(tag, std::move(answer));
}

} // namespace engine
