/// Turns a text into lines of glyphs in a box, ready to draw, with a place for every character.
#pragma once

#include "engine/fonts/EvenRows.h"
#include "engine/fonts/Font.h"
#include "engine/fonts/Markup.h"
#include "engine/math/Color.h"
#include "engine/math/Rect.h"

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class HorizontalAlignment : std::uint8_t { Left, Center, Right };
enum class VerticalAlignment : std::uint8_t { Top, Middle, Bottom };
enum class TextMarkup : std::uint8_t { Off, On };
enum class TextSlant : std::uint8_t { Upright, Italic };

/// `On` makes centred lines about as long as one another, and leaves no word alone in a paragraph's last line. `Full`
/// fills each line, so that nothing jumps while a player types.
enum class TextWrapping : std::uint8_t { Off, On, Full };

/// What happens to text that the box has no room for.
enum class TextOverflow : std::uint8_t { Overflow, Cut, Ellipsis };

/// The largest whole size in this range with which the text fits its box; the smallest if none does.
struct BestFit {
    float smallest = 10.0f;
    float largest = 40.0f;

    bool operator==(const BestFit&) const = default;
};

struct TextStyle {
    std::shared_ptr<Font> font;
    float size = 20.0f;
    std::optional<BestFit> bestFit; ///< Replaces the size.
    Color color = Color::White();
    FontWeight weight = FontWeight::Normal;
    TextSlant slant = TextSlant::Upright;
    float lineSpacing = 1.0f;      ///< Times the font's own line height.
    float extraLineSpacing = 0.0f; ///< Added between lines, in hundredths of the size.
    float characterSpacing = 0.0f; ///< Added after each character, in hundredths of the size.
    float tabWidth = 2.0f;         ///< From one tab stop to the next, in sizes.
    HorizontalAlignment horizontal = HorizontalAlignment::Left;
    VerticalAlignment vertical = VerticalAlignment::Top;
    TextWrapping wrapping = TextWrapping::On;
    TextOverflow overflow = TextOverflow::Overflow;
    TextMarkup markup = TextMarkup::On;

    bool operator==(const TextStyle&) const = default;
};

struct TextQuad {
    std::array<Vector2, 4> corners; ///< Lower left, upper left, upper right, lower right.
    Rect texels;                    ///< In the font's atlas.
    Color32 color;
    std::uint32_t unit = 0; ///< The character that it shows.
};

struct TextLine {
    std::uint32_t start = 0; ///< Units from start to before end; blanks and line feeds at its end belong to it.
    std::uint32_t end = 0;
    float left = 0.0f;
    float width = 0.0f;
    float top = 0.0f;
    float baseline = 0.0f;
    float bottom = 0.0f;
};

/// Where a UTF-16 unit stands: its left edge, its line's top and its width. Tags have no width.
struct TextUnit {
    float x = 0.0f;
    float y = 0.0f;
    float width = 0.0f;
};

struct TextLink {
    std::string id;
    std::string text; ///< Without tags.
    std::uint32_t start = 0;
    std::uint32_t end = 0;
    std::vector<Rect> rectangles; ///< One for each line that it touches.
};

/// Kept by a label and told about changes; what stayed the same costs a comparison. All positions are in the space of
/// the box, y up. Units are those of the text as given, tags included.
///
/// Tags: `<color=#rrggbb>`, `<color=#rrggbbaa>`, `<color=red>`, `<size=30>`, `<size=150%>`, `<b>`, `<i>`, `<u>`, `<s>`,
/// `<link="id">` and their ends. Any other is shown as text.
class TextLayout {
public:
    /// Answers whether anything changed.
    bool SetText(std::string_view text, const TextStyle& style);

    /// Without regard to the box: the width with no line wrapped, and the height when wrapped at a width.
    float PreferredWidth() const;
    float PreferredHeight(float width) const;

    /// Places the text. Answers whether quads, lines and units were made anew.
    bool Place(const Rect& box);

    const std::vector<TextQuad>& Quads() const { return m_quads; }
    const std::vector<TextLine>& Lines() const { return m_lines; }
    /// One for each unit and one more for the text's end.
    const std::vector<TextUnit>& Units() const { return m_units; }
    const std::vector<TextLink>& Links() const { return m_links; }
    /// The link at a point, or none.
    const TextLink* LinkAt(const Vector2& point) const;
    /// The size in use, which best fit may have chosen.
    float Size() const { return m_size; }

private:
    enum class GlyphKind : std::uint8_t { Visible, Blank, Tab, LineFeed };

    struct Glyph {
        ShapedGlyph shaped;
        std::uint32_t unit = 0; ///< In the plain text.
        std::uint32_t span = 0;
        std::uint8_t unitCount = 0; ///< 0 for further glyphs of the same character.
        GlyphKind kind = GlyphKind::Visible;
        bool mayStartLine = false;
    };

    struct Row {
        std::uint32_t first = 0;
        std::uint32_t end = 0;
        float width = 0.0f;
        float size = 0.0f; ///< The largest in it.
        bool hasEllipsis = false;
    };

    /// How far rows may reach, and whether the text had to be wrapped inside a word for it.
    struct Wrapped {
        float width = 0.0f;
        bool hasSplitWord = false;
    };

    void AddGlyphs();
    void AddControl(std::size_t& unit);
    float SizeOf(const Glyph& glyph, float size) const;
    float AdvanceOf(const Glyph& glyph, float x, float size) const;
    std::uint32_t SourceUnit(std::uint32_t plainUnit) const;

    Wrapped BreakIntoRows(float limit, float size, std::vector<Row>& rows) const;
    void FinishRow(Row& row, std::uint32_t end, float width, float size) const;
    float RowStep(const Row& above, const Row& row, float size) const;
    float HeightOf(const std::vector<Row>& rows, float size) const;
    float WrapLimit(float width) const;
    bool Fits(const Rect& box, float size) const;
    float ChooseSize(const Rect& box) const;

    void EvenOutRows(const Rect& box);
    bool IsUneven(std::span<const Row> paragraph) const;
    void EvenOut(std::span<Row> paragraph, float limit) const;
    std::vector<BreakPlace> BreakPlaces(std::uint32_t first, std::uint32_t end) const;

    void CutToBox(const Rect& box);
    void CutRow(Row& row, float room);
    std::span<const ShapedGlyph> EllipsisGlyphs(const Row& row) const;

    void PlaceRow(const Row& row, TextLine& line);
    void AddQuad(const ShapedGlyph& glyph, const MarkupSpan& span, float size, const Vector2& pen, std::uint32_t unit);
    void AddBars(const Row& row, const TextLine& line);
    void AddBar(float from, float to, float height, float size, Color32 color, std::uint32_t unit);
    void FillUnits(std::uint32_t end, const TextUnit& place);
    void PlaceLinks();
    Color32 ColorOf(const MarkupSpan& span) const;

    std::string m_text;
    TextStyle m_style;
    MarkupText m_markup;
    std::uint32_t m_unitCount = 0;
    std::vector<Glyph> m_glyphs;

    Rect m_box;
    std::uint32_t m_atlasGeneration = 0;
    bool m_isPlaced = false;
    float m_size = 0.0f;
    std::vector<Row> m_rows;
    mutable std::vector<Row> m_measuredRows;

    std::vector<TextQuad> m_quads;
    std::vector<TextLine> m_lines;
    std::vector<TextUnit> m_units;
    std::vector<TextLink> m_links;
};

} // namespace engine
