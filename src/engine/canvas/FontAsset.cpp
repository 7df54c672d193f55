/*
 * Keeps a list of living fonts and carries their glyph atlases over to textures. A frame first
 * lets EmptyFullOnes clear atlases without room, then lays out texts, which fills the atlases,
 * then calls UploadGlyphs to copy what changed. The list holds plain pointers, so the constructor
 * and destructor must keep it in step.
 */
#include "engine/canvas/FontAsset.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"
#include "engine/draw/assets/Texture.h"
#include "engine/objects/Clock.h"

namespace engine {

CLASS_TABLE(FontAsset)

namespace {

std::vector<FontAsset*> g_fonts;
AssetRef<FontAsset> g_default;

} // namespace

FontAsset::FontAsset() {
    g_fonts.push_back(this);
}

FontAsset::~FontAsset() {
    std::erase(g_fonts, this);
    if (m_texture) Destroy(m_texture);
}

Ref<FontAsset> FontAsset::Make(std::string name, std::vector<std::shared_ptr<FontFace>> faces) {
    auto* asset = new FontAsset;
    asset->SetName(std::move(name));
    asset->m_font = std::make_shared<Font>(std::move(faces));
    return asset;
}

Ref<FontAsset> FontAsset::Default() {
    // Every label without a font asks for it: a content that has none is searched only once.
    if (!g_default) g_default = Resources::Load<FontAsset>("Fonts/Default");
    if (!g_default) g_default = Make("None", {});
    return g_default;
}

void FontAsset::SetDefault(const Ref<FontAsset>& font) {
    g_default = font;
}

Ref<Texture> FontAsset::GlyphTexture() const {
    return m_givenTexture ? m_givenTexture : m_texture;
}

void FontAsset::SetGlyphTexture(const Ref<Texture>& texture) {
    m_givenTexture = texture;
}

FontAsset::Textures FontAsset::UploadGlyphs() {
    Textures result = Textures::Kept;
    for (FontAsset* font : g_fonts) {
        GlyphAtlas& atlas = font->m_font->Atlas();
        const std::optional<AtlasRegion> changed = atlas.TakeChangedRegion();
        // A font without a texture goes on even when nothing changed, since its whole atlas is
        // still to be copied. Past the next block a texture exists, so `changed` surely holds a
        // region.
        if (atlas.Height() == 0 || (!changed && font->m_texture)) continue;
        // A texture of another height is replaced and filled whole, which covers the changed
        // region too.
        if (!font->m_texture || font->m_texture->Height() != atlas.Height()) {
            if (font->m_texture) DestroyNow(font->m_texture);
            font->m_texture = Texture::Make(GlyphAtlas::Width, atlas.Height(), TextureFormat::Coverage);
            font->m_texture->SetPixels(0, 0, GlyphAtlas::Width, atlas.Height(), atlas.Pixels());
            result = Textures::Replaced;
            continue;
        }
        // The region's first pixel in the atlas, row by row: x 8, y 2 begins at twice the atlas
        // width plus 8.
        const auto start = static_cast<size_t>(changed->y) * GlyphAtlas::Width + static_cast<size_t>(changed->x);
        font->m_texture->SetPixels(changed->x, changed->y, changed->width, changed->height,
                                   atlas.Pixels().subspan(start), GlyphAtlas::Width);
    }
    return result;
}

void FontAsset::EmptyFullOnes() {
    constexpr double Pause = 1.0; // for a screen that needs more glyphs than there is room for
    for (FontAsset* font : g_fonts) {
        // The time is kept for each font, and its early starting value lets the first emptying
        // happen without a wait.
        if (!font->m_font->Atlas().IsFull() || Clock::UnscaledNow() < font->m_emptiedAt + Pause) continue;
        font->m_emptiedAt = Clock::UnscaledNow();
        font->m_font->Atlas().Clear();
    }
}

} // namespace engine
