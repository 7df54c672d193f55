/*
 * Keeps a text with its look and turns both into coloured quads for a label's mesh. Setters only
 * store values and tell the label; the layout is brought up to date when something asks for it
 * through CurrentLayout or Placed. Each difference found on the way raises m_layoutVersion, and
 * AddLetters notes the version that it drew, so HasOldText needs only to compare the two. The
 * versions start out different, which makes a new label old at first.
 */
#include "engine/canvas/TextHolder.h"
#include "engine/canvas/Graphic.h"
#include "engine/draw/assets/Texture.h"

namespace engine {

ENUM_TABLE(HorizontalAlignment, MEMBER(Left), MEMBER(Center), MEMBER(Right))
ENUM_TABLE(VerticalAlignment, MEMBER(Top), MEMBER(Middle), MEMBER(Bottom))
ENUM_TABLE(TextWrapping, MEMBER(Off), MEMBER(On), MEMBER(Full))
ENUM_TABLE(TextOverflow, MEMBER(Overflow), MEMBER(Cut), MEMBER(Ellipsis))
ENUM_TABLE(TextMarkup, MEMBER(Off), MEMBER(On))
ENUM_TABLE(TextSlant, MEMBER(Upright), MEMBER(Italic))
ENUM_TABLE(FontWeight, MEMBER(Normal), MEMBER(Bold))

TextHolder::TextHolder() = default;
TextHolder::~TextHolder() = default;

template <class Value>
void TextHolder::Change(Value& field, const Value& value) {
    // An equal value neither raises the version nor tells the label, so setters may be called each
    // frame.
    if (field == value) return;
    field = value;
    ++m_layoutVersion;
    OnTextChanged();
}

void TextHolder::SetText(std::string_view text) {
    if (text == m_text) return;
    m_text = text;
    // These colours belong to places in the old text. The version is left alone here, since
    // CurrentLayout raises it when the layout takes the new text.
    m_characterColors.clear();
    OnTextChanged();
}

void TextHolder::SetFont(const Ref<FontAsset>& font) {
    Change(m_font, AssetRef<FontAsset>(font));
}

void TextHolder::SetFontSize(float size) {
    Change(m_fontSize, size);
}

std::optional<BestFit> TextHolder::GetBestFit() const {
    if (!m_useBestFit) return std::nullopt;
    return BestFit{m_smallestSize, m_largestSize};
}

void TextHolder::SetWeight(FontWeight weight) {
    Change(m_weight, weight);
}

void TextHolder::SetSlant(TextSlant slant) {
    Change(m_slant, slant);
}

void TextHolder::SetAlignment(HorizontalAlignment horizontal, VerticalAlignment vertical) {
    Change(m_horizontal, horizontal);
    Change(m_vertical, vertical);
}

void TextHolder::SetLineSpacing(float factor, float extra) {
    Change(m_lineSpacing, factor);
    Change(m_extraLineSpacing, extra);
}

void TextHolder::SetCharacterSpacing(float hundredths) {
    Change(m_characterSpacing, hundredths);
}

void TextHolder::SetTabWidth(float width) {
    Change(m_tabWidth, width);
}

void TextHolder::SetWrapping(TextWrapping wrapping) {
    Change(m_wrapping, wrapping);
}

void TextHolder::SetOverflow(TextOverflow overflow) {
    Change(m_overflow, overflow);
}

void TextHolder::SetMarkup(TextMarkup markup) {
    Change(m_markup, markup);
}

void TextHolder::SetOutline(float width, const Color& color) {
    Change(m_outlineWidth, width);
    Change(m_outlineColor, color);
}

void TextHolder::SetShadow(const Vector2& offset, const Color& color) {
    Change(m_shadowOffset, offset);
    Change(m_shadowColor, color);
}

void TextHolder::SetGradient(const std::optional<Gradient>& gradient) {
    // No gradient leaves the four corner colours as they were and only switches their use off.
    if (gradient) {
        Change(m_lowerLeft, gradient->lowerLeft);
        Change(m_upperLeft, gradient->upperLeft);
        Change(m_upperRight, gradient->upperRight);
        Change(m_lowerRight, gradient->lowerRight);
    }
    Change(m_useGradient, gradient.has_value());
}

void TextHolder::SetCharacterColor(uint32_t unit, const Color& color) {
    SetCharacterColors(unit, unit + 1, color);
}

void TextHolder::SetCharacterColors(uint32_t start, uint32_t end, const Color& color) {
    // The end is not included. Only ranges wholly inside the new one go; others stay and are
    // overruled by order. After 0 to 10 and then 3 to 5, both are kept and unit 4 has the second
    // colour; a further 0 to 10 replaces both.
    std::erase_if(m_characterColors, [&](const CharacterColor& one) { return one.start >= start && one.end <= end; });
    m_characterColors.push_back({start, end, Color32(color)});
    ++m_layoutVersion;
}

// Layout

Ref<FontAsset> TextHolder::ShownFont() const {
    const Ref<FontAsset> font = m_font ? Ref<FontAsset>(m_font) : FontAsset::Default();
    // A bold label whose font has no bold asset keeps the plain one, and CurrentLayout then passes
    // the weight on to the layout.
    return font && m_weight == FontWeight::Bold && font->Bold() ? font->Bold() : font;
}

TextLayout& TextHolder::CurrentLayout() const {
    const Ref<FontAsset> font = m_font ? Ref<FontAsset>(m_font) : FontAsset::Default();
    const Ref<FontAsset> shown = ShownFont();
    TextStyle style;
    if (shown) style.font = shown->GetFont();
    style.size = m_fontSize;
    style.bestFit = GetBestFit();
    style.color = TextColor();
    // With a bold asset in use the weight is Normal, or the letters would be made bold twice.
    style.weight = shown == font ? m_weight : FontWeight::Normal;
    style.slant = m_slant;
    style.lineSpacing = m_lineSpacing;
    style.extraLineSpacing = m_extraLineSpacing;
    style.characterSpacing = m_characterSpacing;
    style.tabWidth = m_tabWidth;
    style.horizontal = m_horizontal;
    style.vertical = m_vertical;
    style.wrapping = m_wrapping;
    style.overflow = m_overflow;
    style.markup = m_markup;
    // The fields are compared as a whole here, so changes that came past the setters count too,
    // such as the label's own TextColor.
    if (m_layout.SetText(m_text, style)) ++m_layoutVersion;
    return m_layout;
}

float TextHolder::PreferredWidth() const {
    return CurrentLayout().PreferredWidth();
}

float TextHolder::PreferredHeight(float width) const {
    return CurrentLayout().PreferredHeight(width);
}

const TextLayout& TextHolder::Placed() const {
    TextLayout& layout = CurrentLayout();
    // Placing depends on the box as well, so another box can raise the version though no field
    // changed.
    if (layout.Place(TextBox())) ++m_layoutVersion;
    return layout;
}

bool TextHolder::HasOldText() const {
    // Called for its effect on m_layoutVersion, which must be current before it is compared.
    CurrentLayout();
    if (m_layoutVersion != m_shownVersion) return true;
    const Ref<FontAsset> font = ShownFont();
    // The vertices hold places in the glyph atlas, so another generation of it makes them old even
    // when the text is the same.
    return font && font->GetFont()->Atlas().Generation() != m_shownGlyphs;
}

// Letters

void TextHolder::AddLetters(GraphicMesh& mesh) {
    const std::vector<TextQuad>& quads = Placed().Quads();
    // Taken after Placed, which may itself raise the version; taken before, the letters would
    // count as old again at once.
    m_shownVersion = m_layoutVersion;
    mesh.look = BatchLook::Text;
    mesh.font = ShownFont();
    if (!mesh.font) return;
    m_shownGlyphs = mesh.font->GetFont()->Atlas().Generation();

    const float texelsPerHundredth = GlyphAtlas::TexelsPerSize / 100.0f;
    // From hundredths of the size to texels, kept half a texel below the atlas's spread.
    const float outline = std::min(m_outlineWidth * texelsPerHundredth, GlyphAtlas::Spread - 0.5f);
    const bool hasShadow = m_shadowColor.a > 0.0f;
    // Four vertices for each quad and layer: 10 quads with outline and shadow need 10 * 4 * 3 =
    // 120.
    mesh.vertices.reserve(mesh.vertices.size() + quads.size() * 4 * (1 + (outline > 0.0f) + hasShadow));
    const auto add = [&](const TextQuad& quad, size_t corner, const Vector2& offset, Color32 color, float width) {
        const Rect& texels = quad.texels;
        BatchVertex& vertex = mesh.vertices.emplace_back();
        vertex.position = {quad.corners[corner].x + offset.x, quad.corners[corner].y + offset.y, 0.0f};
        // Corners run from the lower left over upper left and upper right to lower right, so 0 and
        // 1 lie left, 0 and 3 at the bottom.
        vertex.uv = {corner < 2 ? texels.Left() : texels.Right(),
                     corner == 0 || corner == 3 ? texels.Bottom() : texels.Top()};
        vertex.color = color;
        vertex.effectColor = color;
        vertex.effect = {width, 0.0f};
    };
    // Layer by layer, so that no letter's outline covers its neighbour.
    const auto addLayer = [&](const Color& color, const Vector2& offset) {
        for (const TextQuad& quad : quads) {
            Color32 faded(color);
            // Letters that are half clear get a fainter outline and shadow too: 200 with a
            // letter's alpha of 128 gives 100.
            faded.a = static_cast<uint8_t>(faded.a * quad.color.a / 255);
            for (size_t corner = 0; corner < 4; ++corner)
                add(quad, corner, offset, faded, std::max(outline, 0.0f));
        }
    };
    // Shadow, outline, then the letters themselves: what is added later covers what came before.
    if (hasShadow) addLayer(m_shadowColor, m_shadowOffset);
    if (outline > 0.0f) addLayer(m_outlineColor, {});

    // In the order of the quad's corners, since the same index picks both.
    const Color* const corners[] = {&m_lowerLeft, &m_upperLeft, &m_upperRight, &m_lowerRight};
    for (const TextQuad& quad : quads) {
        Color32 color = quad.color;
        // No early end: the last range that holds the unit wins, which is the one set latest.
        for (const CharacterColor& own : m_characterColors)
            if (quad.unit >= own.start && quad.unit < own.end) color = own.color;
        for (size_t corner = 0; corner < 4; ++corner)
            add(quad, corner, {}, m_useGradient ? Color32(Color(color) * *corners[corner]) : color, 0.0f);
    }
}

} // namespace engine
