/*
 * Packs distance fields of glyphs into one wide picture, on shelves that fill from left to right
 * and stack upwards. Add turns a coverage image into a field, has FindRoom choose or open a shelf,
 * copies the texels there and widens the changed region, which the texture's owner takes to
 * upload. Growing adds rows at the end, so places handed out stay right until Clear.
 */
#include "engine/fonts/GlyphAtlas.h"

#include "engine/fonts/DistanceField.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr int FirstHeight = 256;

} // namespace

const AtlasGlyph* GlyphAtlas::Find(std::uint64_t key) const {
    const auto found = m_glyphs.find(key);
    return found == m_glyphs.end() ? nullptr : &found->second;
}

const AtlasGlyph& GlyphAtlas::Add(std::uint64_t key, const CoverageImage& image) {
    // The entry exists before anything can fail, so Find also knows blanks and glyphs without
    // room, and they aren't drawn again.
    AtlasGlyph& glyph = m_glyphs[key];
    glyph = {};
    const DistanceField field = MakeDistanceField(image, Oversampling, Spread);
    if (field.texels.empty()) return glyph;

    const std::optional<AtlasRegion> region = FindRoom(field.width, field.height);
    if (!region) {
        m_isFull = true;
        return glyph;
    }
    for (int row = 0; row < field.height; ++row) {
        std::copy_n(field.texels.begin() + row * field.width, field.width,
                    m_pixels.begin() + (region->y + row) * Width + region->x);
    }
    MarkChanged(*region);

    constexpr float PerTexel = 1.0f / TexelsPerSize;
    const auto width = static_cast<float>(field.width);
    const auto height = static_cast<float>(field.height);
    glyph.texels = {static_cast<float>(region->x), static_cast<float>(region->y), width, height};
    glyph.shape = {static_cast<float>(field.left) * PerTexel, static_cast<float>(field.bottom) * PerTexel,
                   width * PerTexel, height * PerTexel};
    return glyph;
}

std::optional<AtlasRegion> GlyphAtlas::FindRoom(int width, int height) {
    if (width > Width) return std::nullopt;

    Shelf* best = nullptr;
    for (Shelf& shelf : m_shelves) {
        // A low glyph on a high shelf would waste more than a new shelf costs.
        const bool fits = height <= shelf.height && height + 8 >= shelf.height && shelf.usedWidth + width <= Width;
        // Of the shelves that fit, the lowest wastes least. A shelf of 32 takes heights from 24 to
        // 32.
        if (fits && (!best || shelf.height < best->height)) best = &shelf;
    }
    if (!best) {
        const int y = m_shelves.empty() ? 0 : m_shelves.back().y + m_shelves.back().height;
        // Rounded up to a multiple of 4, so that glyphs of nearly the same height share a shelf:
        // 30 becomes 32.
        const int shelfHeight = (height + 3) / 4 * 4;
        if (y + shelfHeight > m_heightLimit) return std::nullopt;
        if (y + shelfHeight > m_height) Grow(y + shelfHeight);
        best = &m_shelves.emplace_back(Shelf{y, shelfHeight, 0});
    }
    const AtlasRegion region{best->usedWidth, best->y, width, height};
    best->usedWidth += width;
    return region;
}

// Doubles from 256 up to the limit. `leastHeight` must not exceed the limit, or the loop would not
// end; FindRoom checks that first.
void GlyphAtlas::Grow(int leastHeight) {
    while (m_height < leastHeight)
        m_height = std::min(std::max(m_height * 2, FirstHeight), m_heightLimit);
    m_pixels.resize(static_cast<std::size_t>(m_height) * Width);
    m_changed = AtlasRegion{0, 0, Width, m_height};
}

void GlyphAtlas::MarkChanged(const AtlasRegion& region) {
    if (!m_changed) {
        m_changed = region;
        return;
    }
    const int right = std::max(m_changed->x + m_changed->width, region.x + region.width);
    const int top = std::max(m_changed->y + m_changed->height, region.y + region.height);
    m_changed->x = std::min(m_changed->x, region.x);
    m_changed->y = std::min(m_changed->y, region.y);
    m_changed->width = right - m_changed->x;
    m_changed->height = top - m_changed->y;
}

std::optional<AtlasRegion> GlyphAtlas::TakeChangedRegion() {
    return std::exchange(m_changed, std::nullopt);
}

// Height and memory stay, but references from Find and Add die here. The new generation makes
// layouts place themselves again.
void GlyphAtlas::Clear() {
    m_glyphs.clear();
    m_shelves.clear();
    m_pixels.assign(m_pixels.size(), 0);
    if (m_height > 0) m_changed = AtlasRegion{0, 0, Width, m_height};
    m_isFull = false;
    ++m_generation;
}

} // namespace engine
