/*
 * Cuts a rectangle, given in pixels, out of a texture and turns it into uv coordinates on request;
 * Make() reads the texture's size at once, so it needs a texture.
 */
#include "engine/draw/Sprite.h"
#include "engine/base/Error.h"

namespace engine {

CLASS_TABLE(Sprite, FIELD(m_texture))

Ref<Sprite> Sprite::Make(const Ref<Texture>& texture, std::optional<Rect> pixels, const SpriteOptions& options) {
    const Rect all{0.0f, 0.0f, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    const Rect piece = pixels.value_or(all);
    const bool isInside =
        piece.Left() >= 0.0f && piece.Bottom() >= 0.0f && piece.Right() <= all.width && piece.Top() <= all.height;
    // Touching the edge is allowed: in a texture 64 wide, x 32 with width 32 passes and width 33
    // raises the Error.
    if (!isInside || piece.width <= 0.0f || piece.height <= 0.0f)
        throw Error("a sprite must lie inside its texture \"" + texture->Name() + "\"");

    auto* sprite = new Sprite;
    sprite->SetName(texture->Name());
    sprite->m_texture = texture;
    sprite->m_pixels = piece;
    sprite->m_options = options;
    return sprite;
}

Rect Sprite::Uv() const {
    if (!m_texture) return {0.0f, 0.0f, 1.0f, 1.0f};
    const auto width = static_cast<float>(m_texture->Width());
    const auto height = static_cast<float>(m_texture->Height());
    // In a texture of 256 by 256, a piece of 64 by 32 at 128, 0 gives 0.5, 0, 0.25, 0.125.
    return {m_pixels.x / width, m_pixels.y / height, m_pixels.width / width, m_pixels.height / height};
}

} // namespace engine
