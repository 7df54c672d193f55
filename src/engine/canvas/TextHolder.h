/// What labels on canvases and in the scene have in common: a text and its look.
#pragma once

#include "engine/canvas/FontAsset.h"
#include "engine/classes/EnumTable.h"
#include "engine/fonts/TextLayout.h"

namespace engine {

struct GraphicMesh;

ENGINE_ENUM(HorizontalAlignment)
ENGINE_ENUM(VerticalAlignment)
ENGINE_ENUM(TextWrapping)
ENGINE_ENUM(TextOverflow)
ENGINE_ENUM(TextMarkup)
ENGINE_ENUM(TextSlant)
ENGINE_ENUM(FontWeight)

/// In the class tables of all labels.
#define TEXT_FIELDS                                                                                                    \
    FIELD(m_text), FIELD(m_font), FIELD(m_fontSize), FIELD(m_useBestFit), FIELD(m_smallestSize), FIELD(m_largestSize), \
        FIELD(m_weight), FIELD(m_slant), FIELD(m_horizontal), FIELD(m_vertical), FIELD(m_lineSpacing),                 \
        FIELD(m_extraLineSpacing), FIELD(m_characterSpacing), FIELD(m_tabWidth), FIELD(m_wrapping), FIELD(m_overflow), \
        FIELD(m_markup), FIELD(m_outlineWidth), FIELD(m_outlineColor), FIELD(m_shadowOffset), FIELD(m_shadowColor),    \
        FIELD(m_useGradient), FIELD(m_lowerLeft), FIELD(m_upperLeft), FIELD(m_upperRight), FIELD(m_lowerRight)

/// Found on an object with `FindInterface<TextHolder>()`, whichever kind of label it has.
class TextHolder {
public:
    virtual ~TextHolder();

    const std::string& Text() const { return m_text; }
    /// The text that it has costs nothing.
    void SetText(std::string_view text);
    /// None is the default font.
    Ref<FontAsset> GetFont() const { return m_font; }
    void SetFont(const Ref<FontAsset>& font);
    float FontSize() const { return m_fontSize; }
    void SetFontSize(float size);
    /// The largest size of this range that fits stands in for the font size.
    std::optional<BestFit> GetBestFit() const;
    FontWeight Weight() const { return m_weight; }
    void SetWeight(FontWeight weight);
    TextSlant Slant() const { return m_slant; }
    void SetSlant(TextSlant slant);

    HorizontalAlignment Horizontal() const { return m_horizontal; }
    VerticalAlignment Vertical() const { return m_vertical; }
    void SetAlignment(HorizontalAlignment horizontal, VerticalAlignment vertical);
    /// Times the font's line height, then more in hundredths of the size.
    float LineSpacing() const { return m_lineSpacing; }
    float ExtraLineSpacing() const { return m_extraLineSpacing; }
    void SetLineSpacing(float factor, float extra = 0.0f);
    float CharacterSpacing() const { return m_characterSpacing; }
    void SetCharacterSpacing(float hundredths);
    /// Between tab stops, in sizes.
    float TabWidth() const { return m_tabWidth; }
    void SetTabWidth(float width);
    TextWrapping Wrapping() const { return m_wrapping; }
    void SetWrapping(TextWrapping wrapping);
    TextOverflow Overflow() const { return m_overflow; }
    void SetOverflow(TextOverflow overflow);
    /// Off shows tags as they are written: for what players type.
    TextMarkup Markup() const { return m_markup; }
    void SetMarkup(TextMarkup markup);

    /// Around the letters, in hundredths of the size; up to 12.
    float OutlineWidth() const { return m_outlineWidth; }
    void SetOutline(float width, const Color& color);
    /// Behind the letters, moved by canvas units; clear for none.
    void SetShadow(const Vector2& offset, const Color& color);

    /// Over each letter: its corners' colours multiply the text's.
    struct Gradient {
        Color lowerLeft = Color::White();
        Color upperLeft = Color::White();
        Color upperRight = Color::White();
        Color lowerRight = Color::White();
    };
    void SetGradient(const std::optional<Gradient>& gradient);

    // Right in the same call as the text is set.

    /// The width with no line wrapped.
    float PreferredWidth() const;
    /// The height when wrapped at that width.
    float PreferredHeight(float width) const;

    /// Lines, places of characters and links, as they show now. Characters are UTF-16 units of the text, tags included.
    const TextLayout& Placed() const;
    /// The four vertices of a character's quad get colours of their own until the text changes.
    void SetCharacterColor(uint32_t unit, const Color& color);
    void SetCharacterColors(uint32_t start, uint32_t end, const Color& color);

protected:
    TextHolder();

    // What the label itself knows.

    virtual void OnTextChanged() = 0;
    virtual Rect TextBox() const = 0;
    virtual const Color& TextColor() const = 0;

    /// Whether the letters that were last added still show what the fields say.
    bool HasOldText() const;
    void AddLetters(GraphicMesh& mesh);

    std::string m_text;
    AssetRef<FontAsset> m_font;
    float m_fontSize = 20.0f;
    bool m_useBestFit = false;
    float m_smallestSize = 10.0f;
    float m_largestSize = 40.0f;
    FontWeight m_weight = FontWeight::Normal;
    TextSlant m_slant = TextSlant::Upright;
    HorizontalAlignment m_horizontal = HorizontalAlignment::Left;
    VerticalAlignment m_vertical = VerticalAlignment::Top;
    float m_lineSpacing = 1.0f;
    float m_extraLineSpacing = 0.0f;
    float m_characterSpacing = 0.0f;
    float m_tabWidth = 2.0f;
    TextWrapping m_wrapping = TextWrapping::On;
    TextOverflow m_overflow = TextOverflow::Overflow;
    TextMarkup m_markup = TextMarkup::On;
    float m_outlineWidth = 0.0f;
    Color m_outlineColor = Color::Black();
    Vector2 m_shadowOffset;
    Color m_shadowColor;
    bool m_useGradient = false;
    Color m_lowerLeft = Color::White();
    Color m_upperLeft = Color::White();
    Color m_upperRight = Color::White();
    Color m_lowerRight = Color::White();

private:
    struct CharacterColor {
        uint32_t start = 0;
        uint32_t end = 0;
        Color32 color;
    };

    /// The asset whose letters show: the bold one for bold labels, if there is one.
    Ref<FontAsset> ShownFont() const;
    /// The layout with the fields as they are now.
    TextLayout& CurrentLayout() const;
    template <class Value>
    void Change(Value& field, const Value& value);

    mutable TextLayout m_layout;
    mutable uint32_t m_layoutVersion = 1;
    uint32_t m_shownVersion = 0;
    uint32_t m_shownGlyphs = 0;
    std::vector<CharacterColor> m_characterColors;
};

} // namespace engine
