/*
 * Lays out short texts and compares lines, quads and positions with values worked out by hand. Lay
 * is the common path: SetText takes the text and style, Place fits them into a box, and the
 * results are then read from the layout. Positions in the text are UTF-16 units of the source with
 * its tags, which is why a UTF-16 copy is kept for looking them up. At size 10 an ideograph is 10
 * wide, and y grows upwards.
 */
#include "engine/fonts/TextLayout.h"

#include "engine/base/Utf16.h"
#include "engine/fonts/EscapeMarkup.h"
#include "tests/engine/fonts/TestFonts.h"

namespace engine {

namespace {

// Wide enough that no text here has to wrap.
constexpr float Wide = 10000.0f;

class TextLayoutTest : public FontTest {
protected:
    TextLayoutTest() {
        // Noto alone, so that the widths in the tests come from one face.
        m_style.font = std::make_shared<Font>(std::vector{s_noto});
        m_style.size = 10.0f;
    }

    void Lay(std::string_view text, const Rect& box) {
        // The tags stay in this copy, because the units of lines, quads and links count them too.
        m_source = ToUtf16(text);
        m_layout.SetText(text, m_style);
        m_layout.Place(box);
    }

    /// The lines, joined by "|".
    std::string Lines() const {
        std::string lines;
        for (const TextLine& line : m_layout.Lines()) {
            if (!lines.empty()) lines += '|';
            // A line runs up to the start of the next, so spaces and line breaks at its end show
            // in the result.
            lines += ToUtf8(std::u16string_view(m_source).substr(line.start, line.end - line.start));
        }
        return lines;
    }

    /// What is drawn, by the units that the quads belong to.
    std::string Drawn() const {
        std::u16string drawn;
        // Takes one unit for each quad, which suits texts without surrogate pairs, underlines or
        // strikes. Spaces have no quad and don't appear.
        for (const TextQuad& quad : m_layout.Quads())
            drawn += m_source[quad.unit];
        return ToUtf8(drawn);
    }

    TextStyle m_style;
    TextLayout m_layout;
    std::u16string m_source;
};

TEST_F(TextLayoutTest, WrapsAsEachScriptDoes) {
    struct Case {
        std::string_view text;
        float width; ///< In sizes; one Chinese or Japanese character takes 1, a Korean one 0.92.
        std::string_view lines;
    };
    // Korean breaks at spaces while its words fit, and within a word otherwise. A full stop may
    // not begin a line, so 名 moves down with it, and an opening bracket may not end one. However
    // narrow the box, a line keeps at least one character with its accent. A width of 0 means no
    // wrapping, and a final line break opens an empty line.
    const std::vector<Case> cases = {
        {"one\ntwo\r\nthree\n", 99, "one\n|two\r\n|three\n|"},
        {"모험가가 메달을 모았다", 5, "모험가가 |메달을 |모았다"},
        {"to collect medals", 6, "to collect |medals"},
        {"a well-known fox", 4, "a well-|known |fox"},
        {"漢字仮名文字", 4, "漢字仮名|文字"},
        {"漢字仮名。文字", 4, "漢字仮|名。文字"},
        {"漢字仮「文字」", 4, "漢字仮|「文字」"},
        {"きょうはいっしょ", 5, "きょうは|いっしょ"},
        {"漢字ABC漢字仮", 3, "漢字|ABC漢|字仮"},
        {"그래 ...정말", 3, "그래 |...정말"},
        {"가나다라마바사", 3, "가나다|라마바|사"},
        {"\U0001F600\U0001F600\U0001F600", 1, "\U0001F600|\U0001F600|\U0001F600"},
        {"x\u0301x\u0301", 0.1f, "x\u0301|x\u0301"},
        {"x\u0301", 0.5f, "x\u0301"},
        {"漢字", 0.1f, "漢|字"},
        {"漢字 仮名", 0, "漢字 仮名"},
        {"", 5, ""},
    };
    for (const Case& item : cases) {
        Lay(item.text, {0, 0, item.width * 10.0f, 100});
        EXPECT_EQ(Lines(), item.lines) << item.text;
    }
}

TEST_F(TextLayoutTest, LinesAreEvenWhereTheEyeSeesIt) {
    struct Case {
        HorizontalAlignment horizontal;
        std::string_view text;
        float width; ///< In sizes.
        std::string_view lines;
    };
    using enum HorizontalAlignment;
    // Six ideographs in a width of 5 would fill up as 5 and 1; centred they become 3 and 3. Each
    // paragraph is evened by itself, and a long word is just filled. With mixed sizes the first
    // line holds 2 + 3 + 2 = 7 and 1 is left. To the left only a very short last line is helped:
    // ten characters in a width of 8 become 7 and 3 instead of 8 and 2, while eleven stay at 8 and
    // 3.
    const std::vector<Case> cases = {
        {Center, "漢字仮名文字", 5, "漢字仮|名文字"},
        {Center, "任务完成了，快去领奖励吧！", 11, "任务完成了，|快去领奖励吧！"},
        {Center, "庭の写真をとりましょう", 9, "庭の写真を|とりましょう"},
        {Center, "友にポイントを送ろう", 8, "友にポイントを|送ろう"},
        {Center, "Here is one more, isn't it", 11, "Here is one |more, isn't it"},
        {Center, "漢字仮名\n文字漢字仮", 4, "漢字仮名\n|文字漢|字仮"},
        {Center, "漢字\n\n仮", 4, "漢字\n|\n|仮"},
        {Center, "Donaudampfschiff", 4, "Donaud|ampfsc|hiff"},
        {Center, "<size=20>漢</size>字仮名<size=20>文</size>字", 7, "<size=20>漢</size>字仮名<size=20>文|</size>字"},
        {Left, "漢字仮名文字漢字仮。", 8, "漢字仮名文字漢|字仮。"},
        {Left, "漢字仮名文字漢字仮名。", 8, "漢字仮名文字漢字|仮名。"},
        {Left, "There is a present in it", 10, "There is a present |in it"},
    };
    for (const Case& item : cases) {
        m_style.horizontal = item.horizontal;
        Lay(item.text, {0, 0, item.width * 10.0f, 100});
        EXPECT_EQ(Lines(), item.lines) << item.text;
    }

    m_style.horizontal = Center;
    // Full fills each line before the next, so new characters don't shift the earlier ones to
    // another line.
    m_style.wrapping = TextWrapping::Full;
    Lay("漢字仮名文字", {0, 0, 50, 100});
    EXPECT_EQ(Lines(), "漢字仮名文|字") << "nothing jumps under a typing player";
    m_style.wrapping = TextWrapping::On;
    m_style.overflow = TextOverflow::Cut;
    // Only one line fits into the height of 15. Evened lines would show three characters, filled
    // ones show five.
    Lay("漢字仮名文字", {0, 0, 50, 15});
    EXPECT_EQ(Drawn(), "漢字仮名文") << "a cut text shows as much as it can";
}

TEST_F(TextLayoutTest, TagsShapeTheTextAndUnknownOnesAreText) {
    struct Case {
        std::string_view text;
        std::string_view drawn;
    };
    // An opening tag with an unknown name or value is drawn as text. A closing tag vanishes even
    // if it closes nothing, as after the colour that wasn't understood. Tags may also cross: </b>
    // inside a colour leaves that colour open.
    const std::vector<Case> cases = {
        {"<b>a</b><i>b</i><size=20>c</size><size=50%>d</size>", "abcd"},
        {"<color=#ff9412>a</color><color=red>b</color><color=\"#11223344\">c", "abc"},
        {"a<sprite=3>b", "a<sprite=3>b"},
        {"1 < 2 <3> <color=blurred>x</color> <size=-1>", "1<2<3><color=blurred>x<size=-1>"},
        {"a</b>b<", "ab<"},
        {"<b><color=red>a</b>b</color>c", "abc"},
    };
    for (const Case& item : cases) {
        Lay(item.text, {0, 0, Wide, 100});
        EXPECT_EQ(Drawn(), item.drawn) << item.text;
    }
    // The tags around the name still work, while those within it lose their meaning.
    Lay("<b>" + EscapeMarkup("<b>a</b>") + "</b>", {0, 0, Wide, 100});
    EXPECT_EQ(Drawn(), "<b>a</b>") << "a name is shown as it was typed";
    m_style.markup = TextMarkup::Off;
    Lay("<b>a</b>", {0, 0, Wide, 100});
    EXPECT_EQ(Drawn(), "<b>a</b>");
}

TEST_F(TextLayoutTest, ColorsFollowTheTagsAndFadeWithTheLabel) {
    m_style.color = Color(0.0f, 0.0f, 1.0f, 0.5f);
    Lay("a<color=#ff0000>b<color=#00ff0000>c</color>d</color>e", {0, 0, Wide, 100});
    // The alpha of a tag is multiplied by the label's 0.5: 255 becomes 128 and 0 stays 0. After
    // each closing tag the colour around it returns, so d is red again and e has the label's blue.
    const std::vector<Color32> expected = {
        {0, 0, 255, 128}, {255, 0, 0, 128}, {0, 255, 0, 0}, {255, 0, 0, 128}, {0, 0, 255, 128}};
    ASSERT_EQ(m_layout.Quads().size(), expected.size());
    for (std::size_t index = 0; index < expected.size(); ++index) {
        EXPECT_EQ(m_layout.Quads()[index].color, expected[index]) << index;
    }
}

TEST_F(TextLayoutTest, BarsRunUnderAndThroughTheirWords) {
    Lay("漢<u>字仮</u><s>名</s>文", {0, 0, 30, 100});
    struct Bar {
        std::size_t line;
        float from, to;
        bool isUnder; ///< the line on which the characters stand
    };
    // The width of 30 breaks the text into 漢字仮 and 名文. The underline covers 10 to 30 of the first
    // line, the strike 0 to 10 of the second.
    std::vector<Bar> expected = {{0, 10, 30, true}, {1, 0, 10, false}};
    for (const TextQuad& quad : m_layout.Quads()) {
        // Bars are quads like the glyphs, told apart by texels without width.
        if (quad.texels.width != 0.0f) continue;
        ASSERT_FALSE(expected.empty());
        const Bar bar = expected.front();
        expected.erase(expected.begin());
        EXPECT_FLOAT_EQ(quad.corners[0].x, bar.from);
        EXPECT_FLOAT_EQ(quad.corners[2].x, bar.to);
        const TextLine& line = m_layout.Lines()[bar.line];
        const float middle = (quad.corners[0].y + quad.corners[1].y) / 2.0f;
        EXPECT_EQ(middle < line.baseline, bar.isUnder);
        EXPECT_TRUE(middle > line.bottom && middle < line.top);
    }
    // Nothing may be left over: a bar that wasn't drawn would still be in the list.
    EXPECT_TRUE(expected.empty());
}

TEST_F(TextLayoutTest, ATagAroundEachCharacterMovesNothing) {
    // Letters such as A and V are set closer together, and the width of 45 makes the text wrap.
    // Tags between the characters must disturb neither.
    const std::string_view plain = "AVATAR 메달 12";
    Lay(plain, {0, 0, 45, 100});
    // A copy, since the next Lay replaces the quads in the layout.
    const std::vector<TextQuad> quads = m_layout.Quads();

    std::string tagged;
    for (char32_t character : CodePoints(plain)) {
        tagged += "<color=#ffffff>";
        AppendUtf8(tagged, character);
        tagged += "</color>";
    }
    Lay(tagged, {0, 0, 45, 100});
    ASSERT_EQ(m_layout.Quads().size(), quads.size());
    for (std::size_t index = 0; index < quads.size(); ++index) {
        EXPECT_EQ(m_layout.Quads()[index].corners, quads[index].corners) << index;
    }
}

TEST_F(TextLayoutTest, EveryUnitHasItsPlace) {
    Lay("漢<b>字</b>\U0001F600\n仮", {5, 0, Wide, 100});
    const std::vector<TextUnit>& units = m_layout.Units();
    // One more than the text has, for the place behind its end.
    ASSERT_EQ(units.size(), m_source.size() + 1);
    // Read from the layout, as the width of this character isn't a round number.
    const float face = units[9].width;
    // The units of a tag have no width and stand where the next character begins. The character at
    // 9 takes two units and the second has no width. Unit 12 starts the second line at the box's
    // left edge, 5, and unit 13 is the end.
    const std::vector<std::pair<float, float>> expected = {{5, 10},        {15, 0},        {15, 0}, {15, 0}, {15, 10},
                                                           {25, 0},        {25, 0},        {25, 0}, {25, 0}, {25, face},
                                                           {25 + face, 0}, {25 + face, 0}, {5, 10}, {15, 0}};
    for (std::size_t index = 0; index < expected.size(); ++index) {
        EXPECT_FLOAT_EQ(units[index].x, expected[index].first) << index;
        EXPECT_FLOAT_EQ(units[index].width, expected[index].second) << index;
    }
    EXPECT_FLOAT_EQ(units[0].y, 100);
    EXPECT_FLOAT_EQ(units[12].y, m_layout.Lines()[1].top);
    EXPECT_LT(units[12].y, 90);
}

TEST_F(TextLayoutTest, APreferredSizeHoldsItsText) {
    for (std::string_view text : {"모험가님, 메달 <size=17>12</size>개!", "AVATAR\nWolf 1,234", "漢字"}) {
        for (float size : {7.3f, 20.0f, 41.7f}) {
            m_style.size = size;
            // With Cut, a preferred size that is a little too small, by rounding for example,
            // loses lines or quads and so shows in the counts.
            m_style.overflow = TextOverflow::Cut;
            m_layout.SetText(text, m_style);
            const float width = m_layout.PreferredWidth();
            const float height = m_layout.PreferredHeight(width);
            Lay(text, {0, 0, width, height});
            const std::size_t lineCount = m_layout.Lines().size();
            const std::size_t quadCount = m_layout.Quads().size();
            // The reference: in this box nothing wraps and nothing is cut.
            Lay(text, {0, 0, Wide, Wide});
            EXPECT_EQ(m_layout.Lines().size(), lineCount) << text << size;
            EXPECT_EQ(m_layout.Quads().size(), quadCount) << text << size;
        }
    }
    m_layout.SetText("", m_style);
    EXPECT_EQ(m_layout.PreferredHeight(100), 0.0f);
}

TEST_F(TextLayoutTest, WhatHasNoRoomIsCut) {
    m_style.overflow = TextOverflow::Cut;
    // Each word takes a line of its own, and a height of 30 has room for two of the three.
    Lay("漢字 仮名 文字", {0, 0, 21, 30});
    EXPECT_EQ(Drawn(), "漢字仮名");
    m_style.wrapping = TextWrapping::Off;
    // The first line is drawn even if the box is lower than it, and only its width is cut, after
    // 20 of 25.
    Lay("漢字仮名", {0, 0, 25, 5});
    EXPECT_EQ(Drawn(), "漢字");

    m_style.overflow = TextOverflow::Ellipsis;
    Lay("漢字仮名", {0, 0, 35, 20});
    ASSERT_EQ(m_layout.Quads().size(), 3u);
    // The dots take the place of the first character left out, so their quad carries its unit, 2.
    EXPECT_EQ(m_layout.Quads().back().unit, 2u);
    EXPECT_LE(m_layout.Lines()[0].width, 35.0f);
    // Exactly four characters wide: what fits to the last unit gets no dots.
    Lay("漢字仮名", {0, 0, 40, 20});
    EXPECT_EQ(Drawn(), "漢字仮名");

    m_style.wrapping = TextWrapping::On;
    Lay("漢字 仮名 文字", {0, 0, 31, 30});
    EXPECT_EQ(m_layout.Lines().size(), 2u);
    // Two characters on the first line, and two with the dots on the second, which is the last
    // that fits.
    EXPECT_EQ(m_layout.Quads().size(), 5u);

    Lay("Donaudampfschiff", {0, 0, 60, 20});
    const TextLine& line = m_layout.Lines()[0];
    EXPECT_LT(m_layout.Quads().back().corners[1].y, line.baseline + 3.0f) << "dots behind a word stand on the line";
}

TEST_F(TextLayoutTest, BestFitTakesTheLargestSizeThatFits) {
    m_style.bestFit = BestFit{10, 40};
    Lay("漢字仮名", {0, 0, 100, 1000});
    // Four characters of 40 don't fit side by side in 100, but the height allows a second line.
    EXPECT_EQ(m_layout.Size(), 40);
    Lay("漢字仮名", {0, 0, 100, 45});
    // With little height one line is best: 4 * 25 = 100 fills the width.
    EXPECT_EQ(m_layout.Size(), 25);
    Lay("Donaudampfschiff", {0, 0, 100, 45});
    // A word isn't broken to reach a larger size; the text gets smaller until the word fits on one
    // line.
    EXPECT_EQ(m_layout.Lines().size(), 1u);
    Lay("漢字仮名", {0, 0, 20, 10});
    // Even the smallest size doesn't fit here, and it is still the lower limit.
    EXPECT_EQ(m_layout.Size(), 10);
}

TEST_F(TextLayoutTest, AlignsInTheBox) {
    const Rect box{-50, -50, 100, 100};
    m_style.horizontal = HorizontalAlignment::Center;
    m_style.vertical = VerticalAlignment::Middle;
    Lay("漢字\n仮", box);
    // The lines are 20 and 10 wide around 0. Aligned to the right below, the first starts at 50 -
    // 20 = 30.
    EXPECT_FLOAT_EQ(m_layout.Lines()[0].left, -10);
    EXPECT_FLOAT_EQ(m_layout.Lines()[1].left, -5);
    EXPECT_NEAR(m_layout.Lines()[0].top + m_layout.Lines()[1].bottom, 0, 0.001);

    m_style.horizontal = HorizontalAlignment::Right;
    m_style.vertical = VerticalAlignment::Bottom;
    Lay("漢字\n仮", box);
    EXPECT_FLOAT_EQ(m_layout.Lines()[0].left, 30);
    EXPECT_NEAR(m_layout.Lines()[1].bottom, -50, 0.001);
}

TEST_F(TextLayoutTest, SpacingsAndTabStopsMakeAGrid) {
    // Tab stops every 0.8 * 10 = 8. From the end of a wide character at 10 the next is 16; a
    // narrow one stops short of 8 and needs two tabs.
    m_style.tabWidth = 0.8f;
    // A filled cell is a wide character and a tab, an empty one two tabs, a narrow one a narrow character and two.
    Lay("漢\t字\n\t\t字\n!\t\t字", {0, 0, Wide, 100});
    for (std::size_t unit : {2, 6, 11})
        EXPECT_FLOAT_EQ(m_layout.Units()[unit].x, 16) << unit;

    const float step = m_layout.Lines()[0].baseline - m_layout.Lines()[1].baseline;
    m_style.lineSpacing = 2.0f;
    // Counts in hundredths of the size, as the character spacing does: 50 adds 5 to the doubled
    // step, and 10 adds 1 after the first character, which puts the second at 11.
    m_style.extraLineSpacing = 50.0f;
    m_style.characterSpacing = 10.0f;
    Lay("漢字\n仮", {0, 0, Wide, 100});
    EXPECT_FLOAT_EQ(m_layout.Units()[1].x, 11);
    EXPECT_NEAR(m_layout.Lines()[0].baseline - m_layout.Lines()[1].baseline, 2 * step + 5, 0.001);
}

TEST_F(TextLayoutTest, LinksKnowTheirTextAndPlace) {
    Lay("漢<link=\"first\">字<b>仮</b>名</link>文<link=next>字", {0, 0, 30, 100});
    ASSERT_EQ(m_layout.Links().size(), 2u);
    const TextLink& link = m_layout.Links()[0];
    EXPECT_EQ(link.id, "first");
    EXPECT_EQ(link.text, "字仮名");
    // The line breaks after 仮, so the link needs a rectangle on each of the two lines.
    ASSERT_EQ(link.rectangles.size(), 2u);
    EXPECT_FLOAT_EQ(link.rectangles[0].x, 10);
    EXPECT_FLOAT_EQ(link.rectangles[0].width, 20);
    EXPECT_FLOAT_EQ(link.rectangles[1].width, 10);
    // A link that is never closed still counts.
    EXPECT_EQ(m_layout.Links()[1].id, "next");
    EXPECT_EQ(m_layout.LinkAt({5, 95}), nullptr);
    EXPECT_EQ(m_layout.LinkAt({15, 95}), &link);

    int quadsOfLink = 0;
    for (const TextQuad& quad : m_layout.Quads())
        quadsOfLink += quad.unit >= link.start && quad.unit < link.end;
    EXPECT_EQ(quadsOfLink, 3);
}

TEST_F(TextLayoutTest, LaysOutAnewOnlyAfterAChange) {
    // Both calls return whether something changed, so a caller can skip its work if nothing did.
    EXPECT_TRUE(m_layout.SetText("漢字", m_style));
    EXPECT_TRUE(m_layout.Place({0, 0, 50, 50}));
    EXPECT_FALSE(m_layout.SetText("漢字", m_style));
    EXPECT_FALSE(m_layout.Place({0, 0, 50, 50}));
    EXPECT_TRUE(m_layout.Place({0, 0, 60, 50}));

    // The quads hold places in the atlas that are void after this, so Place must lay out again
    // although text and box are the same. The first glyph then lands at the atlas's origin.
    m_style.font->Atlas().Clear();
    EXPECT_TRUE(m_layout.Place({0, 0, 60, 50}));
    EXPECT_EQ(m_layout.Quads()[0].texels.Position(), Vector2{});
}

} // namespace

} // namespace engine
