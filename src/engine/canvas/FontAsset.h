/// The font that labels name: font files, each standing in for what those before it lack.
///
/// A ".font" file has one line a face, and may name the font for bold labels:
///
///     face "Fonts/Rounded.ttf"
///     face "NotoSansCJK-Regular.ttc" 1      // the second face of a collection
///     bold "Fonts/RoundedBold.font"
///
/// A file that the content doesn't have is looked for by its name in the system's folders: the setting "fonts.folders",
/// with colons between them.
#pragma once

#include "engine/fonts/Font.h"
#include "engine/objects/Asset.h"

namespace engine {

class Texture;

class FontAsset : public Asset {
    ENGINE_CLASS(FontAsset, Asset)

public:
    static Ref<FontAsset> Make(std::string name, std::vector<std::shared_ptr<FontFace>> faces);
    /// What labels without a font write with: "Fonts/Default" of the content unless set.
    static Ref<FontAsset> Default();
    static void SetDefault(const Ref<FontAsset>& font);

    const std::shared_ptr<Font>& GetFont() const { return m_font; }
    /// None lets this one's letters be thickened.
    Ref<FontAsset> Bold() const { return m_bold; }
    void SetBold(const Ref<FontAsset>& font) { m_bold = font; }

    // For the drawing of texts.

    /// The glyphs that texts have asked for so far. Another texture after many new ones.
    Ref<Texture> GlyphTexture() const;
    /// Draws from that one in place of its own, until none is given.
    void SetGlyphTexture(const Ref<Texture>& texture);
    /// Brings new glyphs to the textures of all fonts, when the frame's texts are laid out.
    enum class Textures { Kept, Replaced };
    static Textures UploadGlyphs();
    /// Makes room in fonts that have none left, before texts are laid out. Texts notice and ask for their glyphs again.
    static void EmptyFullOnes();

protected:
    FontAsset();
    ~FontAsset() override;

private:
    std::shared_ptr<Font> m_font;
    AssetRef<FontAsset> m_bold;
    AssetRef<Texture> m_texture;
    AssetRef<Texture> m_givenTexture;
    double m_emptiedAt = -1000.0;
};

} // namespace engine
