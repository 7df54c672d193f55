/*
 * Turns a styled text into quads, lines, a place for each source unit and link rectangles. SetText
 * takes the markup out and shapes the plain text into glyphs once; their lengths count in font
 * sizes, so rows can be tried at several sizes without shaping again. Place then chooses the size,
 * breaks the glyphs into rows, evens these out or cuts them, and walks them from the top down.
 * Glyphs refer to plain units, the results to source units, tags included; the spans lead from one
 * to the other. Y points up.
 */
#include "engine/fonts/TextLayout.h"

#include "engine/base/Utf16.h"
#include "engine/fonts/CharacterRules.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

namespace {

// Sideways shift for each unit of height, a lean of about 11 degrees.
constexpr float Slant = 0.2f;

/// A box made from a preferred size must hold the text, though rounding has since taken a hair off it.
constexpr float Tolerance = 0.005f;

} // namespace

// False when neither text nor style changed; all earlier results then stay. Otherwise the next
// Place lays out anew, even for the same box.
bool TextLayout::SetText(std::string_view text, const TextStyle& style) {
    if (text == m_text && style == m_style) return false;
    m_text = text;
    m_style = style;
    m_isPlaced = false;

    std::u16string source = ToUtf16(text);
    // Counts the source with its tags, because the places that Place gives out are looked up by
    // source unit.
    m_unitCount = static_cast<std::uint32_t>(source.size());
    if (style.markup == TextMarkup::On && source.find(u'<') != source.npos) {
        m_markup = ParseMarkup(source);
    } else {
        // A single span from 0 to 0 makes plain and source units the same.
        m_markup.plain = std::move(source);
        m_markup.spans.assign(1, {});
        m_markup.links.clear();
    }
    m_glyphs.clear();
    if (m_style.font) AddGlyphs();
    return true;
}

// Shapes the text piece by piece and copies the glyphs at once, since what the font returns holds
// only until its next call. Control characters don't go to the font: they become glyphs without a
// picture.
void TextLayout::AddGlyphs() {
    const std::u16string_view plain = m_markup.plain;
    LineBreakClass before = LineBreakClass::Letter;
    std::size_t unit = 0;
    while (unit < plain.size()) {
        if (plain[unit] < ' ') {
            AddControl(unit);
            before = LineBreakClass::Blank;
            continue;
        }
        const std::size_t end = ShapedPieceEnd(plain, unit);
        const std::span<const ShapedGlyph> word = m_style.font->Shape(plain.substr(unit, end - unit));
        for (std::size_t index = 0; index < word.size(); ++index) {
            Glyph& glyph = m_glyphs.emplace_back();
            glyph.shaped = word[index];
            glyph.unit = static_cast<std::uint32_t>(unit) + word[index].unit;
            // Only the first glyph of a character gets a unit count. Those after it are known by
            // their 0 all through the layout, so that no row ends inside a character.
            if (index > 0 && word[index - 1].unit == word[index].unit) continue;

            std::size_t next = index + 1;
            while (next < word.size() && word[next].unit == word[index].unit)
                ++next;
            // A character reaches to the next glyph with another unit, or to the piece's end.
            // Units 0, 0 and 2 in a piece of 3 give the first glyph 2 units, the second none and
            // the third 1.
            const std::size_t glyphEnd = next < word.size() ? unit + word[next].unit : end;
            // The count is kept in one byte.
            glyph.unitCount = static_cast<std::uint8_t>(std::min<std::size_t>(glyphEnd - glyph.unit, 255));

            const LineBreakClass kind = LineBreakClassOf(CodePointAt(plain, glyph.unit));
            if (kind == LineBreakClass::Blank) glyph.kind = GlyphKind::Blank;
            glyph.mayStartLine = MayBreakBetween(before, kind);
            before = kind;
        }
        unit = end;
    }

    std::uint32_t span = 0;
    const std::vector<MarkupSpan>& spans = m_markup.spans;
    if (spans.size() == 1) return;
    // Glyphs and spans both rise by plain unit, so one walk over both is enough. A tag inside a
    // joined character takes effect only after it.
    for (Glyph& glyph : m_glyphs) {
        while (span + 1 < spans.size() && spans[span + 1].plainStart <= glyph.unit)
            ++span;
        glyph.span = span;
    }
}

// Moves `unit` past the character, which keeps the caller's loop going.
void TextLayout::AddControl(std::size_t& unit) {
    const std::u16string_view rest = std::u16string_view(m_markup.plain).substr(unit);
    Glyph& glyph = m_glyphs.emplace_back();
    glyph.unit = static_cast<std::uint32_t>(unit);
    // Carriage return and line feed together are one glyph of 2 units, and its last unit makes it
    // a line feed. A carriage return alone becomes a blank.
    glyph.unitCount = rest.starts_with(u"\r\n") ? 2 : 1;
    glyph.kind = rest[glyph.unitCount - 1] == '\n' ? GlyphKind::LineFeed
                 : rest[0] == '\t'                 ? GlyphKind::Tab
                                                   : GlyphKind::Blank;
    unit += glyph.unitCount;
}

// A fixed size ignores `size`, so text in it doesn't shrink when the best fit looks for a smaller
// one.
float TextLayout::SizeOf(const Glyph& glyph, float size) const {
    const MarkupLook& look = m_markup.spans[glyph.span].look;
    return look.fixedSize > 0.0f ? look.fixedSize : size * look.sizeFactor;
}

// `x` is the distance from the row's start; only tabs need it.
float TextLayout::AdvanceOf(const Glyph& glyph, float x, float size) const {
    if (glyph.kind == GlyphKind::Tab) {
        const float stop = m_style.tabWidth * size;
        // A tab leads to the next stop, also from exactly on one. With stops 40 apart, 30 gives 10
        // and 40 gives 40. The tolerance counts 39.9 as on the stop, so the tab isn't a hair wide.
        return stop > 0.0f ? (std::floor(x / stop + Tolerance) + 1.0f) * stop - x : 0.0f;
    }
    if (glyph.kind == GlyphKind::LineFeed) return 0.0f;
    // In hundredths of the label's size, whatever size a tag sets, and once for each character,
    // not for each of its glyphs.
    const float spacing = glyph.unitCount > 0 ? m_style.characterSpacing * size / 100.0f : 0.0f;
    return glyph.shaped.advance * SizeOf(glyph, size) + spacing;
}

std::uint32_t TextLayout::SourceUnit(std::uint32_t plainUnit) const {
    const std::vector<MarkupSpan>& spans = m_markup.spans;
    // Finds the first span that starts after the unit; the one before it holds the unit. In "a
    // <b>x</b>" plain unit 2 lies in the span from plain 2 and source 5, so it gives 5.
    const auto next = std::ranges::upper_bound(spans, plainUnit, {}, &MarkupSpan::plainStart);
    const MarkupSpan& span = next == spans.begin() ? spans.front() : *std::prev(next);
    return span.sourceStart + plainUnit - span.plainStart;
}

// Fills each row as far as it goes. With glyphs 10 wide, a limit of 50 and a break allowed before
// the d, "abc def" passes the limit at the e: the first row ends before the d with width 30, and
// the next starts there. At least one row comes out, even without glyphs, and callers count on
// that.
TextLayout::Wrapped TextLayout::BreakIntoRows(float limit, float size, std::vector<Row>& rows) const {
    rows.clear();
    Wrapped result;
    Row row;
    float x = 0.0f;
    float inkEnd = 0.0f;         // Blanks where a line wraps take no room.
    float characterStart = 0.0f; // Where the ink ends before a character of several glyphs.
    std::uint32_t wrapAt = 0;
    float wrapWidth = 0.0f;
    // Closes the current row before glyph `end` and opens the next one there.
    const auto startRow = [&](std::uint32_t end, float width) {
        FinishRow(row, end, width, size);
        result.width = std::max(result.width, width);
        rows.push_back(row);
        row = {.first = end};
        x = inkEnd = wrapWidth = 0.0f;
        wrapAt = end;
    };

    const auto count = static_cast<std::uint32_t>(m_glyphs.size());
    for (std::uint32_t index = 0; index < count; ++index) {
        const Glyph& glyph = m_glyphs[index];
        if (glyph.kind == GlyphKind::LineFeed) {
            // The line feed belongs to the row that it ends. Blanks before it count in the width
            // unless they pass the limit.
            startRow(index + 1, x > limit ? inkEnd : x);
            continue;
        }
        if (glyph.mayStartLine) {
            wrapAt = index;
            // The row would end with its last ink, not with the blanks before this glyph.
            wrapWidth = inkEnd;
        }
        if (glyph.unitCount > 0) characterStart = inkEnd;
        const float end = x + AdvanceOf(glyph, x, size);
        // Only visible glyphs make a row wrap; blanks may run past the limit.
        if (glyph.kind == GlyphKind::Visible) {
            if (end > limit) {
                // No break was possible since the row's start.
                if (wrapAt == row.first) {
                    // The word alone is too long: it is split before this character, unless that starts the row.
                    wrapAt = index;
                    // Goes back to the character's first glyph, so that an accent isn't parted
                    // from its letter.
                    while (wrapAt > row.first && m_glyphs[wrapAt].unitCount == 0)
                        --wrapAt;
                    wrapWidth = characterStart;
                    if (wrapAt > row.first) result.hasSplitWord = true;
                }
                // Otherwise one character alone is wider than the limit. It stays where it is, so
                // each row gets at least one and the loop gets on.
                if (wrapAt > row.first) {
                    // The loop's own step then leads to `wrapAt`, and the glyphs from there are
                    // measured again from the new row's start.
                    index = wrapAt - 1;
                    startRow(wrapAt, wrapWidth);
                    continue;
                }
            }
            inkEnd = end;
        }
        x = end;
    }
    // The last row has no line feed. After a final one it is empty, which gives the cursor its new
    // line.
    startRow(count, x > limit ? inkEnd : x);
    return result;
}

// Expects a fresh row, since the size is only ever raised to that of its largest glyph. An empty
// row takes the label's size.
void TextLayout::FinishRow(Row& row, std::uint32_t end, float width, float size) const {
    row.end = end;
    row.width = width;
    if (m_markup.spans.size() == 1 || row.first == end) {
        row.size = size;
        return;
    }
    for (std::uint32_t index = row.first; index < end; ++index) {
        row.size = std::max(row.size, SizeOf(m_glyphs[index], size));
    }
}

// From baseline to baseline: the descent of the row above at its size, then gap and ascent at the
// lower row's. With descent 0.25, gap 0.1, ascent 0.9 and sizes 20 and 40 that is 5 + 40 = 45,
// before the style's spacing.
float TextLayout::RowStep(const Row& above, const Row& row, float size) const {
    const FontMetrics& metrics = m_style.font->Metrics();
    const float natural = metrics.descent * above.size + (metrics.lineGap + metrics.ascent) * row.size;
    return natural * m_style.lineSpacing + m_style.extraLineSpacing * size / 100.0f;
}

// From the first row's ascent to the last row's descent, without a gap outside. Needs at least one
// row.
float TextLayout::HeightOf(const std::vector<Row>& rows, float size) const {
    const FontMetrics& metrics = m_style.font->Metrics();
    float height = metrics.ascent * rows.front().size + metrics.descent * rows.back().size;
    for (std::size_t index = 1; index < rows.size(); ++index)
        height += RowStep(rows[index - 1], rows[index], size);
    return height;
}

float TextLayout::WrapLimit(float width) const {
    // A box that has no width yet would give one line for each character.
    const bool wraps = m_style.wrapping != TextWrapping::Off && width > 0.0f;
    // No width passes the largest float, so rows then end only at line feeds.
    return wraps ? width + Tolerance * m_style.size : std::numeric_limits<float>::max();
}

// With best fit, the size to ask room for is the largest one. The rows go into the scratch list,
// so measuring leaves those of the last Place alone.
float TextLayout::PreferredWidth() const {
    if (m_glyphs.empty()) return 0.0f;
    const float size = m_style.bestFit ? m_style.bestFit->largest : m_style.size;
    return BreakIntoRows(std::numeric_limits<float>::max(), size, m_measuredRows).width;
}

// Wraps at the width that Place would use, but without evening out: that keeps the number of rows
// and so the height.
float TextLayout::PreferredHeight(float width) const {
    if (m_glyphs.empty()) return 0.0f;
    const float size = m_style.bestFit ? m_style.bestFit->largest : m_style.size;
    BreakIntoRows(WrapLimit(width), size, m_measuredRows);
    return HeightOf(m_measuredRows, size);
}

// A split word counts as too large, so that best fit takes a smaller size before it breaks words
// apart.
bool TextLayout::Fits(const Rect& box, float size) const {
    const Wrapped wrapped = BreakIntoRows(WrapLimit(box.width), size, m_measuredRows);
    const float tolerance = Tolerance * size;
    return !wrapped.hasSplitWord && wrapped.width <= box.width + tolerance &&
           HeightOf(m_measuredRows, size) <= box.height + tolerance;
}

// Halves the range in whole sizes until less than one lies between. From 10 to 40, with a text
// that fits up to 27, it tries 40, 25, 32, 28, 26 and 27.
float TextLayout::ChooseSize(const Rect& box) const {
    if (!m_style.bestFit) return m_style.size;
    if (Fits(box, m_style.bestFit->largest)) return m_style.bestFit->largest;

    // Never tried itself: when nothing fits, the smallest size is the answer anyway.
    float fitting = m_style.bestFit->smallest;
    float tooLarge = m_style.bestFit->largest;
    while (tooLarge - fitting > 1.0f) {
        const float middle = std::floor((fitting + tooLarge) / 2.0f);
        // With fractions the rounding can fall to the lower end or below it, as from 10.1 and 11.2
        // to 10, and the search would not get on.
        if (middle <= fitting) break;
        (Fits(box, middle) ? fitting : tooLarge) = middle;
    }
    return fitting;
}

// False when box, text and atlas are as they were; the quads then stay valid. A cleared atlas has
// another generation, and its glyphs have new places, so the layout must be made again.
bool TextLayout::Place(const Rect& box) {
    Font* font = m_style.font.get();
    const std::uint32_t generation = font ? font->Atlas().Generation() : 0;
    if (m_isPlaced && box == m_box && generation == m_atlasGeneration) return false;
    m_isPlaced = true;
    m_box = box;
    m_atlasGeneration = generation;

    m_quads.clear();
    m_lines.clear();
    m_units.clear();
    m_links.clear();
    if (!font) {
        // One more place than there are units, for the position behind the text. Without a font
        // all lie in the box's upper left corner.
        m_units.assign(m_unitCount + 1, {box.Left(), box.Top(), 0.0f});
        return true;
    }

    m_size = ChooseSize(box);
    BreakIntoRows(WrapLimit(box.width), m_size, m_rows);
    // Evening out comes before cutting, because it needs whole paragraphs and cutting may drop
    // their ends.
    if (m_style.wrapping == TextWrapping::On) EvenOutRows(box);
    if (m_style.overflow != TextOverflow::Overflow) CutToBox(box);

    const FontMetrics& metrics = font->Metrics();
    // Negative when the text is higher than the box: it then sticks out below, on both sides or
    // above, as it is aligned.
    const float space = box.height - HeightOf(m_rows, m_size);
    const float above = m_style.vertical == VerticalAlignment::Top      ? 0.0f
                        : m_style.vertical == VerticalAlignment::Middle ? space / 2.0f
                                                                        : space;
    float baseline = box.Top() - above - metrics.ascent * m_rows.front().size;
    m_units.reserve(m_unitCount + 1);
    m_quads.reserve(m_glyphs.size());
    for (std::size_t index = 0; index < m_rows.size(); ++index) {
        const Row& row = m_rows[index];
        if (index > 0) baseline -= RowStep(m_rows[index - 1], row, m_size);
        const float room = box.width - row.width;
        const float indent = m_style.horizontal == HorizontalAlignment::Left     ? 0.0f
                             : m_style.horizontal == HorizontalAlignment::Center ? room / 2.0f
                                                                                 : room;
        TextLine& line = m_lines.emplace_back();
        line.left = box.Left() + indent;
        line.width = row.width;
        line.baseline = baseline;
        line.top = baseline + metrics.ascent * row.size;
        line.bottom = baseline - metrics.descent * row.size;
        PlaceRow(row, line);
    }
    // A copy, because FillUnits may move the list in memory.
    const TextUnit end = m_units.empty() ? TextUnit{m_lines.back().left, m_lines.back().top, 0.0f} : m_units.back();
    const bool isNewLine = m_rows.back().first == m_rows.back().end;
    // Covers what no row showed: closing tags, hidden rows and the position behind the text. It
    // stands behind the last unit, or at the start of an empty last row.
    FillUnits(m_unitCount + 1, isNewLine ? TextUnit{m_lines.back().left, m_lines.back().top, 0.0f}
                                         : TextUnit{end.x + end.width, end.y, 0.0f});
    // Needs all lines and units in place.
    PlaceLinks();
    return true;
}

// Only moves breaks within a paragraph; the number of rows stays as it was.
void TextLayout::EvenOutRows(const Rect& box) {
    if (m_rows.size() == 1) return;
    // Where something is cut off, full rows show the most.
    const bool isCut = HeightOf(m_rows, m_size) > box.height + Tolerance * m_size;
    if (isCut && m_style.overflow != TextOverflow::Overflow) return;
    for (std::size_t first = 0; first < m_rows.size();) {
        std::size_t end = first + 1;
        // Rows belong to one paragraph until a row before ended with a line feed. Rows before the
        // last hold at least one glyph, so there is one to look at.
        while (end < m_rows.size() && m_glyphs[m_rows[end].first - 1].kind != GlyphKind::LineFeed)
            ++end;
        const std::span<Row> paragraph = std::span(m_rows).subspan(first, end - first);
        if (IsUneven(paragraph)) EvenOut(paragraph, WrapLimit(box.width));
        first = end;
    }
}

bool TextLayout::IsUneven(std::span<const Row> paragraph) const {
    if (paragraph.size() == 1) return false;
    const auto glyphsFrom = [&](std::uint32_t first) {
        return std::span(m_glyphs).subspan(first, paragraph.back().end - first);
    };
    const auto isTab = [](const Glyph& glyph) { return glyph.kind == GlyphKind::Tab; };
    // A tab's width depends on where it stands in its row, so it would change as breaks move,
    // while BreakPlaces measures just once.
    if (std::ranges::any_of(glyphsFrom(paragraph.front().first), isTab)) return false;
    // A large word would make another row taller, and the text with it.
    const auto differs = [&](const Row& row) { return row.size != paragraph.front().size; };
    if (std::ranges::any_of(paragraph, differs)) return false;
    // A single word, or a Chinese or Japanese character, looks lost in a paragraph's last line.
    const bool endsAlone = std::ranges::none_of(glyphsFrom(paragraph.back().first + 1), &Glyph::mayStartLine);
    // Centred paragraphs are evened whenever they have several rows, others only when nothing in
    // the last row could start a line after its first glyph.
    return m_style.horizontal == HorizontalAlignment::Center || endsAlone;
}

// Chooses new ends for the last rows and rewrites them in place. Rows of one paragraph and one
// size are expected, as IsUneven has checked.
void TextLayout::EvenOut(std::span<Row> paragraph, float limit) const {
    const bool isCentred = m_style.horizontal == HorizontalAlignment::Center;
    // At a straight edge only the last word gets company from the line above. In a long text nobody sees more than the
    // last rows either, and all would take long.
    constexpr std::size_t MostRows = 12;
    // There are at least two rows here, because IsUneven turns down a single one.
    const std::span<Row> rows = paragraph.last(isCentred ? std::min(paragraph.size(), MostRows) : 2);
    std::uint32_t first = rows.front().first;
    const std::vector<BreakPlace> places = BreakPlaces(first, rows.back().end);
    float start = 0.0f;
    std::size_t index = 0;
    for (const BreakPlace& end :
         isCentred ? EvenRowEnds(places, limit, rows.size()) : RowEndsWithCompany(places, limit, rows.back().first)) {
        Row& row = rows[index++];
        row = {.first = first};
        // Places are measured along one endless row, so a width is the difference between its ink
        // end and the row's start. With words 30 wide and blanks of 10, the second word starts at
        // 40 and ends at 70: 30.
        FinishRow(row, end.glyph, end.inkEnd - start, m_size);
        first = end.glyph;
        start = end.start;
    }
}

// Lays the glyphs out in one row and notes where it could break. The first entry is the start and
// the last the end, so rows can run from any entry to a later one.
std::vector<BreakPlace> TextLayout::BreakPlaces(std::uint32_t first, std::uint32_t end) const {
    std::vector<BreakPlace> places = {{.glyph = first}};
    float x = 0.0f;
    float inkEnd = 0.0f;
    char32_t before = 0;
    for (std::uint32_t index = first; index < end; ++index) {
        const Glyph& glyph = m_glyphs[index];
        const char32_t character = CodePointAt(m_markup.plain, glyph.unit);
        if (glyph.mayStartLine && index > first) {
            const bool isAtBlank = m_glyphs[index - 1].kind != GlyphKind::Visible;
            // The ink end closes a row here, while `x` starts the next: the blanks between them
            // belong to neither.
            places.push_back({index, inkEnd, x, BreakRoughness(before, character, isAtBlank)});
        }
        x += AdvanceOf(glyph, x, m_size);
        // Blanks don't count as `before`, so a break is judged by the characters on either side of
        // them.
        if (glyph.kind != GlyphKind::Visible) continue;
        inkEnd = x;
        before = character;
    }
    places.push_back({end, inkEnd, x, 0.0f});
    return places;
}

// Drops the rows that don't fit in height first, then shortens those that are too wide.
void TextLayout::CutToBox(const Rect& box) {
    const float tolerance = Tolerance * m_size;
    const FontMetrics& metrics = m_style.font->Metrics();

    // The first line stays even in a box that is too low for it: a label without text helps nobody.
    std::size_t count = 1;
    float baseline = metrics.ascent * m_rows.front().size;
    while (count < m_rows.size()) {
        baseline += RowStep(m_rows[count - 1], m_rows[count], m_size);
        // A row counts as seen only when its descent fits too.
        if (baseline + metrics.descent * m_rows[count].size > box.height + tolerance) break;
        ++count;
    }
    const bool hasHiddenRows = count < m_rows.size();
    m_rows.resize(count);

    const bool usesEllipsis = m_style.overflow == TextOverflow::Ellipsis;
    for (Row& row : m_rows) {
        const bool isTooWide = row.width > box.width + tolerance;
        const bool isLastSeen = hasHiddenRows && &row == &m_rows.back();
        // The last row seen gets its ellipsis even when it isn't too wide, to show that text is
        // missing below it.
        if (!isTooWide && !(isLastSeen && usesEllipsis)) continue;
        // Set before the cut, because CutRow keeps room for the dots by it.
        row.hasEllipsis = usesEllipsis;
        CutRow(row, box.width + tolerance);
    }
}

// Keeps as many whole characters as fit beside the ellipsis. With room 100, dots of 15 and
// characters of 20, four stay: 80 + 15 = 95, while a fifth would make 115. If none fits, the row
// is empty but for its ellipsis.
void TextLayout::CutRow(Row& row, float room) {
    float ellipsisWidth = 0.0f;
    if (row.hasEllipsis) {
        for (const ShapedGlyph& glyph : EllipsisGlyphs(row))
            ellipsisWidth += glyph.advance * m_size;
    }
    float x = 0.0f;
    float inkEnd = 0.0f;
    std::uint32_t inkEndIndex = row.first;
    for (std::uint32_t index = row.first; index < row.end;) {
        // Whole characters, whatever their number of glyphs.
        float end = x;
        std::uint32_t next = index;
        do {
            end += AdvanceOf(m_glyphs[next], end, m_size);
            ++next;
        } while (next < row.end && m_glyphs[next].unitCount == 0);
        if (end + ellipsisWidth > room) break;
        // Blanks before the cut are dropped, so that the dots follow the last ink.
        if (m_glyphs[index].kind == GlyphKind::Visible) {
            inkEnd = end;
            inkEndIndex = next;
        }
        x = end;
        index = next;
    }
    row.end = inkEndIndex;
    row.width = inkEnd + ellipsisWidth;
}

// Goes by the row's first glyph, which cutting doesn't change, so the dots that are measured are
// those that are drawn. The result holds only until the font shapes again; loops over it must not
// do so.
std::span<const ShapedGlyph> TextLayout::EllipsisGlyphs(const Row& row) const {
    // Chinese and Japanese have their dots at mid-height, and so has a font made for them; behind words, dots stand on
    // the line.
    const bool isIdeographic =
        row.first < m_glyphs.size() &&
        LineBreakClassOf(CodePointAt(m_markup.plain, m_glyphs[row.first].unit)) == LineBreakClass::Ideograph;
    return m_style.font->Shape(isIdeographic && m_style.font->HasGlyph(U'…') ? u"…" : u"...");
}

// Adds the row's places to `m_units` and its pictures to `m_quads`. Rows must come in order,
// because the units are a list that only grows at its end.
void TextLayout::PlaceRow(const Row& row, TextLine& line) {
    // Tags before the first character belong to this line, as does what an earlier line had no room for.
    line.start = static_cast<std::uint32_t>(m_units.size());
    const std::vector<MarkupSpan>& spans = m_markup.spans;
    float x = line.left;
    bool hasBars = false;
    for (std::uint32_t index = row.first; index < row.end; ++index) {
        const Glyph& glyph = m_glyphs[index];
        const MarkupSpan& span = spans[glyph.span];
        const float advance = AdvanceOf(glyph, x - line.left, m_size);
        const std::uint32_t unit = span.sourceStart + glyph.unit - span.plainStart;
        if (glyph.unitCount > 0) {
            // Fills up to this unit first, so that the character's own place lands at its index.
            // Tags in between get no width, nor do the further units of a character, which stand
            // at its right edge.
            FillUnits(unit, {x, line.top, 0.0f});
            m_units.push_back({x, line.top, advance});
            FillUnits(unit + glyph.unitCount, {x + advance, line.top, 0.0f});
        } else if (advance != 0.0f) {
            // A later glyph of the same character widens the place of its first unit and pushes on
            // the units behind it.
            m_units[unit].width += advance;
            for (std::uint32_t next = unit + 1; next < m_units.size(); ++next)
                m_units[next].x += advance;
        }
        if (glyph.kind == GlyphKind::Visible) {
            AddQuad(glyph.shaped, span, SizeOf(glyph, m_size), {x, line.baseline}, unit);
        }
        hasBars = hasBars || span.look.isUnderlined || span.look.isStruckThrough;
        x += advance;
    }
    line.end = static_cast<std::uint32_t>(m_units.size());
    // Must run before the next row: it reads this line's places and takes the last unit as the
    // line's end.
    if (hasBars) AddBars(row, line);
    if (!row.hasEllipsis) return;

    // The dots take colour, weight and slant from the last character kept, but always the label's
    // size, for which CutRow kept room.
    const MarkupSpan& span = row.end > row.first ? spans[m_glyphs[row.end - 1].span] : spans.front();
    for (const ShapedGlyph& glyph : EllipsisGlyphs(row)) {
        AddQuad(glyph, span, m_size, {x, line.baseline}, line.end);
        x += glyph.advance * m_size;
    }
}

void TextLayout::AddQuad(const ShapedGlyph& glyph, const MarkupSpan& span, float size, const Vector2& pen,
                         std::uint32_t unit) {
    const bool isBold = span.look.isBold || m_style.weight == FontWeight::Bold;
    const AtlasGlyph& picture = m_style.font->Glyph(glyph, isBold ? FontWeight::Bold : FontWeight::Normal);
    // Blanks and glyphs that the atlas had no room for have no picture.
    if (picture.texels.width <= 0.0f) return;

    const float left = pen.x + (glyph.offset.x + picture.shape.x) * size;
    const float right = left + picture.shape.width * size;
    const float bottom = (glyph.offset.y + picture.shape.y) * size;
    const float top = bottom + picture.shape.height * size;
    const bool isItalic = span.look.isItalic || m_style.slant == TextSlant::Italic;
    const float lean = isItalic ? Slant : 0.0f;
    TextQuad& quad = m_quads.emplace_back();
    // From the lower left corner clockwise. The lean turns about the baseline: with 0.2, a top at
    // 15 moves 3 to the right and a bottom at -5 moves 1 to the left.
    quad.corners = {{{left + bottom * lean, pen.y + bottom},
                     {left + top * lean, pen.y + top},
                     {right + top * lean, pen.y + top},
                     {right + bottom * lean, pen.y + bottom}}};
    quad.texels = picture.texels;
    quad.color = ColorOf(span);
    quad.unit = unit;
}

// Draws one bar for each run of glyphs from one span, so a bar's colour, size and height don't
// change along it.
void TextLayout::AddBars(const Row& row, const TextLine& line) {
    const FontMetrics& metrics = m_style.font->Metrics();
    std::uint32_t end = row.end;
    // Blanks at the row's end get no line.
    while (end > row.first && m_glyphs[end - 1].kind != GlyphKind::Visible)
        --end;
    for (std::uint32_t index = row.first; index < end;) {
        const std::uint32_t spanIndex = m_glyphs[index].span;
        std::uint32_t next = index;
        while (next < end && m_glyphs[next].span == spanIndex)
            ++next;

        const MarkupSpan& span = m_markup.spans[spanIndex];
        const std::uint32_t firstUnit = SourceUnit(m_glyphs[index].unit);
        const float from = m_units[firstUnit].x;
        // The run ends where the next glyph starts, also when that is a blank at the end; at the
        // row's end it ends with the last unit.
        const float to =
            next < row.end ? m_units[SourceUnit(m_glyphs[next].unit)].x : m_units.back().x + m_units.back().width;
        const float size = SizeOf(m_glyphs[index], m_size);
        const Color32 color = ColorOf(span);
        if (span.look.isUnderlined) {
            AddBar(from, to, line.baseline + metrics.underline * size, size, color, firstUnit);
        }
        if (span.look.isStruckThrough) {
            AddBar(from, to, line.baseline + metrics.strikethrough * size, size, color, firstUnit);
        }
        index = next;
    }
}

// `height` is the line's middle, and the bar's picture reaches to both sides of it.
void TextLayout::AddBar(float from, float to, float height, float size, Color32 color, std::uint32_t unit) {
    const AtlasGlyph& bar = m_style.font->Bar();
    const float bottom = height + bar.shape.y * size;
    const float top = bottom + bar.shape.height * size;
    // One column of the picture, drawn out.
    const Rect texels{bar.texels.Center().x, bar.texels.y, 0.0f, bar.texels.height};
    // The texture rectangle has no width, so the faded ends of the picture don't show however long
    // the bar is.
    m_quads.push_back({{{{from, bottom}, {from, top}, {to, top}, {to, bottom}}}, texels, color, unit});
}

// Never shortens the list and leaves what is already in it alone.
void TextLayout::FillUnits(std::uint32_t end, const TextUnit& place) {
    if (m_units.size() < end) m_units.resize(end, place);
}

void TextLayout::PlaceLinks() {
    for (const MarkupLink& source : m_markup.links) {
        // A link without text has nothing to click.
        if (source.plainStart == source.plainEnd) continue;
        TextLink& link = m_links.emplace_back();
        link.id = source.id;
        link.text =
            ToUtf8(std::u16string_view(m_markup.plain).substr(source.plainStart, source.plainEnd - source.plainStart));
        link.start = SourceUnit(source.plainStart);
        // Taken from the last unit, because the unit after it may lie in the next span, behind the
        // end tag. In "<link=a>x</link>" the x is source unit 8: this gives 9, while asking for
        // the end itself would give 16.
        link.end = SourceUnit(source.plainEnd - 1) + 1;
        for (const TextLine& line : m_lines) {
            const std::uint32_t start = std::max(link.start, line.start);
            const std::uint32_t end = std::min(link.end, line.end);
            // The link doesn't touch this line; one that wraps gets a rectangle on each line that
            // it does.
            if (start >= end) continue;
            const TextUnit& last = m_units[end - 1];
            link.rectangles.push_back(Rect::FromEdges(m_units[start].x, line.bottom, last.x + last.width, line.top));
        }
    }
}

// The pointer holds until Place lays the text out anew. Where nothing is hit it is null.
const TextLink* TextLayout::LinkAt(const Vector2& point) const {
    const auto found = std::ranges::find_if(m_links, [&](const TextLink& link) {
        return std::ranges::any_of(link.rectangles, [&](const Rect& rectangle) { return rectangle.Contains(point); });
    });
    return found == m_links.end() ? nullptr : &*found;
}

// A tag's colour replaces the label's. An opaque red in a label with alpha 0.5 comes out at 0.5.
Color32 TextLayout::ColorOf(const MarkupSpan& span) const {
    Color color = span.look.color ? Color(*span.look.color) : m_style.color;
    // A label that fades out takes its coloured words along.
    if (span.look.color) color.a *= m_style.color.a;
    return Color32(color);
}

} // namespace engine
