// The sample's text page in every language, really drawn. KEEP_PICTURES names a folder to look at it in.

#include "engine/base/Files.h"
#include "engine/base/Utf16.h"
#include "engine/canvas/Label.h"
#include "engine/draw/device/Screen.h"
#include "engine/objects/Instantiate.h"
#include "tables/localize/LocalizeText.h"
#include "tests/tables/localize/LanguageFixture.h"

#include <cstdlib>

using namespace game;

namespace {

// Draws one page in four languages and checks that its labels are translated, have their glyphs
// and stay inside their rectangles. For each language the test loads the texts, makes a new page,
// fills in the reward and runs a frame before measuring. ExpectLegible then judges each label by
// its placed lines.
class TextPageTest : public LanguageTest {
protected:
    TextPageTest() : m_display(m_engine, {.width = 720, .height = 1280}) { engine::Canvas::Join(m_engine); }

    engine::Display m_display;
};

/// Whether its letters are all there and inside its rectangle.
void ExpectLegible(const engine::Label& label) {
    SCOPED_TRACE(label.Text());
    // Line feeds and other control characters have no glyph to look for.
    for (const char32_t character : engine::CodePoints(label.Text()))
        if (character >= U' ') EXPECT_TRUE(label.GetFont()->GetFont()->HasGlyph(character)) << uint32_t{character};
    const engine::Rect box = label.Place().Rectangle();
    for (const engine::TextLine& line : label.Placed().Lines()) {
        EXPECT_GE(line.left, box.Left());
        EXPECT_LE(line.left + line.width, box.Right());
        // Heights grow upwards, so a line's top must not exceed the box's top.
        EXPECT_LE(line.top, box.Top());
        EXPECT_GE(line.bottom, box.Bottom());
    }
}

} // namespace

TEST_F(TextPageTest, EveryLanguageFitsThePage) {
    Serve("sample/content");
    const engine::Ref<engine::GameObject> page = engine::Resources::Load<engine::GameObject>("UI/TextPage");
    ASSERT_TRUE(page);
    for (const char* language : {"Korean", "English", "Japanese", "Chinese"}) {
        SCOPED_TRACE(language);
        Speak(language);
        const engine::Ref<engine::GameObject> shown = engine::Instantiate(page);
        shown->FindByName("Reward")->GetComponent<LocalizeText>()->SetTextByFormat({12500});
        m_engine.RunFrame();
        const engine::Picture picture = engine::Screen::TakePicture();
        // Without the variable nothing is written, and a failed write doesn't fail the test.
        if (const char* folder = std::getenv("KEEP_PICTURES"))
            (void)engine::Files::Write(std::string(folder) + "/TextPage" + language + ".png", picture.ToPng());

        const auto texts = shown->GetComponentsInChildren<LocalizeText>();
        EXPECT_EQ(texts.size(), 8u);
        for (const engine::Ref<LocalizeText>& text : texts) {
            // A missing text comes back as its key, so equality would mean it isn't translated.
            EXPECT_NE(text->text(), text->TextId());
            ExpectLegible(*text->GetComponent<engine::Label>());
        }
        // Removed at once, so that the next language's picture shows only its own page.
        engine::DestroyNow(shown);
    }
}
