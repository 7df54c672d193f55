/// A piece of a texture to show on a canvas or in the world.
///
/// A ".sprite" file is a sprite that is bound late. It names only the tag of an atlas, and takes the picture of its own
/// name from whichever atlas the game gives for that tag when it is shown: one for each language or quality, say.
///
///     atlas ui_icons
#pragma once

#include "engine/draw/assets/Texture.h"
#include "engine/math/Rect.h"
#include "engine/math/Vector4.h"

namespace engine {

class SpriteAtlas;

struct SpriteOptions {
    Vector2 pivot{0.5f, 0.5f};    ///< 0 to 1 of the piece, from its lower left corner.
    Vector4 border;               ///< Widths in pixels that slicing keeps: left, bottom, right, top.
    float pixelsPerUnit = 100.0f; ///< How many pixels make a unit of a canvas or the world.
};

class Sprite : public Asset {
    ENGINE_CLASS(Sprite, Asset)

public:
    /// `pixels` counts in the texture's pixels from its lower left corner; without it, the whole texture.
    static Ref<Sprite> Make(const Ref<Texture>& texture, std::optional<Rect> pixels = std::nullopt,
                            const SpriteOptions& options = {});

    static Ref<Sprite> MakeBoundLate(std::string atlasTag);

    /// For whoever begins to show it: a sprite that is bound late asks for its atlas, and others do nothing.
    void RequestPicture();
    /// A sprite that is bound late has no picture until it has got an answer.
    bool IsWaiting() const { return !m_atlasTag.empty() && !m_texture; }

    /// Absent once somebody destroyed it.
    Ref<Texture> GetTexture() const { return m_texture; }
    const Rect& Pixels() const { return m_pixels; }
    float Width() const { return m_pixels.width; }
    float Height() const { return m_pixels.height; }
    /// The piece's place in its texture, 0 to 1.
    Rect Uv() const;
    const Vector2& Pivot() const { return m_options.pivot; }
    const Vector4& Border() const { return m_options.border; }
    bool HasBorder() const { return m_options.border != Vector4(); }
    float PixelsPerUnit() const { return m_options.pixelsPerUnit; }

protected:
    Sprite() = default;
    ~Sprite() override = default;

private:
    friend SpriteAtlas;

    void TakePictureFrom(const SpriteAtlas& atlas);

    std::string m_atlasTag;
    AssetRef<Texture> m_texture;
    Ref<SpriteAtlas> m_atlas; // in use as long as the sprite is, or the next to ask would unpack all its pictures again
    Rect m_pixels;
    SpriteOptions m_options;
};

} // namespace engine
