/// The glyphs of one font in one texture, added when a text first needs them.
///
/// A texel says how far it is from the glyph's edge, so one picture serves every size, outlines and glows. Texture
/// coordinates count in texels and stay right while the atlas grows. A shader gets the coverage of a pixel so:
///
///     highp vec2 size = vec2(textureSize(atlas, 0));
///     float texelsPerPixel = max(length(dFdx(texel)), length(dFdy(texel)));
///     float distance = (texture(atlas, texel / size).r - 0.5) * 12.0;        // 2 * Spread; positive inside
///     float coverage = clamp(distance / texelsPerPixel + 0.5, 0.0, 1.0);     // add an outline's width to distance
#pragma once

#include "engine/fonts/FontFace.h"
#include "engine/math/Rect.h"

#include <cstdint>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

namespace engine {

struct AtlasGlyph {
    Rect texels; ///< With a margin of `Spread` texels on each side. Empty for blanks.
    Rect shape;  ///< The same rectangle in font sizes, from the pen position on the baseline.
};

struct AtlasRegion {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    bool operator==(const AtlasRegion&) const = default;
};

class GlyphAtlas {
public:
    static constexpr int TexelsPerSize = 48;
    static constexpr int Spread = 6;
    /// Glyphs are handed over at this many times the atlas's own resolution.
    static constexpr int Oversampling = 2;
    static constexpr int Width = 4096;

    /// Takes no memory before its first glyph: most fonts of a client wait for their screen.
    explicit GlyphAtlas(int heightLimit = 4096) : m_heightLimit(heightLimit) {}

    const AtlasGlyph* Find(std::uint64_t key) const;

    /// With no room left the glyph stays invisible and `IsFull` turns true.
    const AtlasGlyph& Add(std::uint64_t key, const CoverageImage& image);

    /// One byte a texel, row 0 the texture's lowest. The height doubles when needed; the texture is then made anew.
    int Height() const { return m_height; }
    std::span<const std::uint8_t> Pixels() const { return m_pixels; }

    /// What changed since the last call, if anything; all of it after the height changed.
    std::optional<AtlasRegion> TakeChangedRegion();

    /// The owner empties a full atlas between two frames. Layouts notice by the generation and ask for their glyphs
    /// again.
    bool IsFull() const { return m_isFull; }
    void Clear();
    std::uint32_t Generation() const { return m_generation; }

private:
    struct Shelf {
        int y = 0;
        int height = 0;
        int usedWidth = 0;
    };

    std::optional<AtlasRegion> FindRoom(int width, int height);
    void Grow(int leastHeight);
    void MarkChanged(const AtlasRegion& region);

    int m_heightLimit;
    int m_height = 0;
    std::vector<std::uint8_t> m_pixels;
    std::vector<Shelf> m_shelves;
    std::unordered_map<std::uint64_t, AtlasGlyph> m_glyphs;
    std::optional<AtlasRegion> m_changed;
    std::uint32_t m_generation = 1;
    bool m_isFull = false;
};

} // namespace engine
