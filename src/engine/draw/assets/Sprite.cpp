/*
 * Makes sprites that have their piece of a texture from the start, and others that know only an
 * atlas tag. `RequestPicture` puts one of the latter on its tag's waiting list and asks for the
 * atlas. The answer empties the list and copies texture, piece and options from the packed sprites
 * of the same names.
 */
#include "engine/draw/assets/Sprite.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/draw/assets/SpriteAtlas.h"

namespace engine {

CLASS_TABLE(Sprite, FIELD(m_texture), FIELD(m_atlas))

Ref<Sprite> Sprite::Make(const Ref<Texture>& texture, std::optional<Rect> pixels, const SpriteOptions& options) {
    const Rect all{0.0f, 0.0f, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    const Rect piece = pixels.value_or(all);
    const bool isInside =
        piece.Left() >= 0.0f && piece.Bottom() >= 0.0f && piece.Right() <= all.width && piece.Top() <= all.height;
    if (!isInside || piece.width <= 0.0f || piece.height <= 0.0f)
        throw Error("a sprite must lie inside its texture \"" + texture->Name() + "\"");

    auto* sprite = new Sprite;
    sprite->SetName(texture->Name());
    sprite->m_texture = texture;
    sprite->m_pixels = piece;
    sprite->m_options = options;
    return sprite;
}

// Its name must be set before an answer comes, since the picture is looked up by it.
Ref<Sprite> Sprite::MakeBoundLate(std::string atlasTag) {
    auto* sprite = new Sprite;
    sprite->m_atlasTag = std::move(atlasTag);
    return sprite;
}

void Sprite::RequestPicture() {
    if (m_atlasTag.empty()) return;
    // One answer serves all that wait for the tag, since the game may keep only the latest request.
    static std::unordered_map<std::string, std::vector<Ref<Sprite>>> waitingByTag;
    std::vector<Ref<Sprite>>& waiting = waitingByTag[m_atlasTag];
    std::erase_if(waiting, [this](const Ref<Sprite>& sprite) { return !sprite || sprite.Get() == this; });
    // Listed before asking, because the handler may answer within the call.
    waiting.push_back(this);
    // The answer may come long after this call. The reference still holds then: the map is static,
    // and an `unordered_map` doesn't move its values when it grows.
    SpriteAtlas::Request(m_atlasTag, [&waiting](const Ref<SpriteAtlas>& atlas) {
        // The list is emptied first, so a request made during the loop starts a new one.
        for (const Ref<Sprite>& sprite : std::exchange(waiting, {}))
            if (sprite) sprite->TakePictureFrom(*atlas);
    });
}

void Sprite::TakePictureFrom(const SpriteAtlas& atlas) {
    const Ref<Sprite> packed = atlas.GetSprite(Name());
    if (!packed) return Log::Error("the atlas \"" + atlas.Name() + "\" has no sprite \"" + Name() + "\"");
    m_texture = packed->m_texture;
    m_pixels = packed->m_pixels;
    m_options = packed->m_options;
}

Rect Sprite::Uv() const {
    if (!m_texture) return {0.0f, 0.0f, 1.0f, 1.0f};
    const auto width = static_cast<float>(m_texture->Width());
    const auto height = static_cast<float>(m_texture->Height());
    // A piece of 48 by 48 at 64, 0 in a texture of 256 by 128 gives 0.25, 0, 0.1875, 0.375.
    return {m_pixels.x / width, m_pixels.y / height, m_pixels.width / width, m_pixels.height / height};
}

} // namespace engine
