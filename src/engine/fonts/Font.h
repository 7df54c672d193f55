/// What labels write with: a chain of faces, each standing in for what those before it lack, and their atlas.
#pragma once

#include "engine/fonts/FontFace.h"
#include "engine/fonts/GlyphAtlas.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

class Font {
public:
    /// The first face gives the metrics. Absent faces are left out.
    explicit Font(std::vector<std::shared_ptr<FontFace>> faces);

    const FontMetrics& Metrics() const { return m_metrics; }

    /// Whether any face has it. What none has shows as a box.
    bool HasGlyph(char32_t character) const;

    /// The glyphs of a word without line feeds, kept for the next time. Valid until the next call.
    std::span<const ShapedGlyph> Shape(std::u16string_view word);

    /// The glyph's picture, drawn now if it is new.
    const AtlasGlyph& Glyph(const ShapedGlyph& glyph, FontWeight weight);

    /// A level bar to stretch sideways, its middle at height 0: for lines under and through a text.
    const AtlasGlyph& Bar();

    GlyphAtlas& Atlas() { return m_atlas; }
    const GlyphAtlas& Atlas() const { return m_atlas; }

private:
    struct WordHash {
        using is_transparent = void;
        std::size_t operator()(std::u16string_view word) const { return std::hash<std::u16string_view>()(word); }
    };

    std::uint8_t FaceFor(char32_t character) const;
    void ShapeNewWord(std::u16string_view word, std::vector<ShapedGlyph>& glyphs) const;

    std::vector<std::shared_ptr<FontFace>> m_faces;
    FontMetrics m_metrics;
    GlyphAtlas m_atlas;
    std::unordered_map<std::u16string, std::vector<ShapedGlyph>, WordHash, std::equal_to<>> m_words;
};

} // namespace engine
