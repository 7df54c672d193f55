/*
 * Turns words into glyphs with a chain of faces, and glyphs into pictures in an atlas, and
 * remembers both. Shape cuts a new word into runs, each written by the first face in the chain
 * that has its characters. That face's index goes along in every ShapedGlyph, and Glyph needs it
 * to find or draw the picture. What no face has becomes a box, drawn here like the bar and filed
 * under NoFace.
 */
#include "engine/fonts/Font.h"

#include "engine/base/Utf16.h"
#include "engine/fonts/CharacterRules.h"

#include <algorithm>

namespace engine {

namespace {

/// Stands for "no face has it" where a face's place in the chain is meant.
constexpr std::uint8_t NoFace = 255;
// The box and the bar share NoFace in their atlas keys, so their numbers have to differ.
constexpr std::uint32_t BoxGlyph = 0;
constexpr std::uint32_t BarGlyph = 1;
constexpr float BoxAdvance = 0.7f;

/// Texts that change all the time, such as countdowns, would otherwise fill the memory with their old words.
constexpr std::size_t WordLimit = 8192;

// The glyph fills the lower 32 bits, the face the next 8, and bit 40 tells bold: glyph 5 of face 2
// in bold is 0x10200000005.
std::uint64_t AtlasKey(std::uint8_t face, std::uint32_t glyph, FontWeight weight) {
    return std::uint64_t{glyph} | std::uint64_t{face} << 32 | std::uint64_t{weight == FontWeight::Bold} << 40;
}

constexpr int Pixels(float sizes) {
    return static_cast<int>(sizes * GlyphAtlas::TexelsPerSize * GlyphAtlas::Oversampling);
}

CoverageImage DrawBox() {
    // Leaves 0.08 of the size free on each side: 0.08 + 0.54 + 0.08 makes up the advance of 0.7.
    CoverageImage image{
        .left = Pixels(0.08f), .bottom = 0, .width = Pixels(BoxAdvance - 0.16f), .height = Pixels(0.72f), .pixels = {}};
    const int border = Pixels(0.06f);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            const bool isInside = x >= border && x < image.width - border && y >= border && y < image.height - border;
            image.pixels.push_back(isInside ? 0 : 255);
        }
    }
    return image;
}

CoverageImage DrawBar() {
    const int halfThickness = Pixels(0.032f);
    CoverageImage image{.bottom = -halfThickness, .width = Pixels(0.5f), .height = 2 * halfThickness, .pixels = {}};
    image.pixels.assign(static_cast<std::size_t>(image.width * image.height), 255);
    return image;
}

} // namespace

Font::Font(std::vector<std::shared_ptr<FontFace>> faces) : m_faces(std::move(faces)) {
    std::erase(m_faces, nullptr);
    // The highest index left is 254, so no real face can be taken for NoFace. Missing faces go
    // first, since the other methods use each pointer unchecked.
    if (m_faces.size() > NoFace) m_faces.resize(NoFace);
    m_metrics = m_faces.empty()
                    ? FontMetrics{.ascent = 0.9f, .descent = 0.3f, .underline = -0.1f, .strikethrough = 0.3f}
                    : m_faces.front()->Metrics();
}

bool Font::HasGlyph(char32_t character) const {
    return FaceFor(character) != NoFace;
}

std::uint8_t Font::FaceFor(char32_t character) const {
    const auto found = std::ranges::find_if(m_faces, [&](const auto& face) { return face->HasGlyph(character); });
    return found == m_faces.end() ? NoFace : static_cast<std::uint8_t>(found - m_faces.begin());
}

std::span<const ShapedGlyph> Font::Shape(std::u16string_view word) {
    const auto known = m_words.find(word);
    if (known != m_words.end()) return known->second;

    // Clearing comes before the new entry is made, or it would go too. It also ends the spans that
    // earlier calls returned, so callers can't keep those across a call with a new word.
    if (m_words.size() >= WordLimit) m_words.clear();
    std::vector<ShapedGlyph>& glyphs = m_words[std::u16string(word)];
    ShapeNewWord(word, glyphs);
    return glyphs;
}

void Font::ShapeNewWord(std::u16string_view word, std::vector<ShapedGlyph>& glyphs) const {
    std::size_t start = 0;
    while (start < word.size()) {
        // A run is what one face can write. Marks and joiners stay with the character that they belong to.
        const std::uint8_t face = FaceFor(CodePointAt(word, start));
        std::size_t end = CharacterEnd(word, start);
        // A run without a face isn't extended, so each character that can't be written gets a box
        // of its own.
        while (face != NoFace && end < word.size() && FaceFor(CodePointAt(word, end)) == face) {
            end = CharacterEnd(word, end);
        }
        if (face == NoFace) {
            glyphs.push_back({.glyph = BoxGlyph,
                              .unit = static_cast<std::uint32_t>(start),
                              .advance = BoxAdvance,
                              .offset = {},
                              .face = NoFace});
        } else {
            // The face appends to the glyphs of earlier runs, so only those from here on are
            // marked as its own.
            const std::size_t first = glyphs.size();
            m_faces[face]->Shape(word, start, end - start, glyphs);
            for (std::size_t index = first; index < glyphs.size(); ++index)
                glyphs[index].face = face;
        }
        start = end;
    }
}

const AtlasGlyph& Font::Glyph(const ShapedGlyph& glyph, FontWeight weight) {
    const std::uint64_t key = AtlasKey(glyph.face, glyph.glyph, weight);
    if (const AtlasGlyph* known = m_atlas.Find(key)) return *known;
    // Has to come before the lookup below, as NoFace is no index into m_faces. The weight is part
    // of the key, so normal and bold text each get their own box.
    if (glyph.face == NoFace) return m_atlas.Add(key, DrawBox());

    constexpr int PixelsPerSize = GlyphAtlas::TexelsPerSize * GlyphAtlas::Oversampling;
    return m_atlas.Add(key, m_faces[glyph.face]->Draw(glyph.glyph, PixelsPerSize, weight));
}

const AtlasGlyph& Font::Bar() {
    const std::uint64_t key = AtlasKey(NoFace, BarGlyph, FontWeight::Normal);
    const AtlasGlyph* known = m_atlas.Find(key);
    return known ? *known : m_atlas.Add(key, DrawBar());
}

} // namespace engine
