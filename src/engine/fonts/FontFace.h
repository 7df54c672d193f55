/// One face of a font file: which characters it has, how it spaces them and what they look like.
#pragma once

#include "engine/math/Vector2.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class FontWeight : std::uint8_t { Normal, Bold };

/// Lengths count in font sizes: a label of size 20 multiplies them by 20.
struct FontMetrics {
    float ascent = 0.0f;
    float descent = 0.0f; ///< Positive, below the baseline.
    float lineGap = 0.0f;
    float underline = 0.0f; ///< Middle of the line, from the baseline; below it is negative.
    float strikethrough = 0.0f;
};

/// A glyph in its place in a word. Lengths count in font sizes.
struct ShapedGlyph {
    std::uint32_t glyph = 0;
    std::uint32_t unit = 0; ///< The first UTF-16 unit that it stands for. Glyphs of one character share it.
    float advance = 0.0f;
    Vector2 offset;
    std::uint8_t face = 0; ///< Its place in the font's chain.
};

/// How much of each pixel a shape covers. Row 0 is the lowest; left and bottom are measured from the pen position.
struct CoverageImage {
    int left = 0;
    int bottom = 0;
    int width = 0;
    int height = 0;
    std::vector<std::uint8_t> pixels;
};

class FontFace {
public:
    /// A collection holds several faces. A file or index that gives no face gives none and one log line.
    static std::shared_ptr<FontFace> FromFile(const std::string& path, int faceIndex = 0);
    static std::shared_ptr<FontFace> FromBytes(std::string bytes, std::string_view name, int faceIndex = 0);

    ~FontFace();

    const FontMetrics& Metrics() const { return m_metrics; }
    bool HasGlyph(char32_t character) const;

    /// Appends the glyphs of `text` from `start` on, `length` units. What surrounds them may change their forms.
    void Shape(std::u16string_view text, std::size_t start, std::size_t length, std::vector<ShapedGlyph>& glyphs) const;

    /// Blanks give an empty image.
    CoverageImage Draw(std::uint32_t glyph, int pixelsPerSize, FontWeight weight) const;

private:
    struct Handles;
    explicit FontFace(std::unique_ptr<Handles> handles);
    static std::shared_ptr<FontFace> Open(std::unique_ptr<Handles> handles, std::string_view name, int faceIndex);

    std::unique_ptr<Handles> m_handles;
    FontMetrics m_metrics;
};

} // namespace engine
