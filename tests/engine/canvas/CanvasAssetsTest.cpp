/*
 * These tests build canvas objects from written templates and fonts from font files, then check
 * the drawn pixels or the glyphs found. SourceOf packs a text and the objects it may refer to into
 * an AssetSource, which goes to TextForm or AssetLoaders. Another test writes fields through the
 * class description, past the setters, and expects the next picture to follow.
 */
#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/content/TextAsset.h"
#include "engine/content/text/TextForm.h"
#include "engine/objects/Instantiate.h"
#include "engine/platform/Folders.h"
#include "tests/ExpectedErrors.h"
#include "tests/engine/canvas/CanvasStage.h"
#include "tests/engine/platform/TemporaryFolder.h"

namespace engine {

namespace {

/// Answers references by the path's name.
AssetSource SourceOf(std::string path, std::string_view text, std::map<std::string, Ref<Object>> others = {}) {
    AssetSource source;
    source.path = std::move(path);
    source.bytes = text;
    // The function owns its map, so it still answers after SourceOf has returned. A path that is
    // not in the map gives null. The view is copied to a string because a map with the default
    // order cannot be searched by a view.
    source.find = [others = std::move(others)](std::string_view asked, const ClassTable&) -> Ref<Object> {
        const auto found = others.find(std::string(asked));
        return found == others.end() ? nullptr : found->second;
    };
    return source;
}

} // namespace

TEST_F(CanvasStage, TemplatesHoldWholeScreens) {
    // The template names its components by class, so the classes are registered before it is read.
    Classes::RegisterListed();
    const Ref<FontAsset> font = FontAsset::Make("Round", {FontFace::FromFile(NanumPath)});
    const Ref<GameObject> source = TextForm::ReadTemplate(SourceOf("Row.prefab", R"(
object Row {
    CanvasRect { m_anchorMin = (0, 0) m_anchorMax = (1, 0) m_pivot = (0, 0) m_sizeDelta = (-4, 20) m_anchoredPosition = (2, 2) }
    Image { m_color = #ff0000ff m_takesTouches = false }
    HorizontalLayout { m_childAlignment = MiddleLeft m_controlWidth = true m_expandWidth = false }
    object Icon {
        Image { m_color = #0000ffff }
        LayoutElement { m_preferredWidth = 10 }
    }
    object Title {
        Label { m_text = "Hi" m_font = "Fonts/Round" m_fontSize = 16 m_horizontal = Center m_wrapping = Off }
    }
}
)",
                                                                   {{"Fonts/Round", font}}));
    ASSERT_TRUE(source);
    // The row is stretched across the 64 pixels with a delta of -4 and starts at 2, so it covers 2
    // to 62 sideways and 2 to 22 upwards: 61 is red and 62 is black. The icon takes the first 10
    // pixels, up to 12, and lies around the middle height of 12. The title follows at 10 in the
    // row's own space, which begins at its lower left because the pivot is (0, 0).
    const Ref<GameObject> row = Instantiate(source, Ground());
    const Picture screen = Draw();
    EXPECT_EQ(screen.At(61, 3), Red);
    EXPECT_EQ(screen.At(62, 3), Black);
    EXPECT_EQ(screen.At(11, 12), Blue);
    const Ref<Label> title = row->GetComponentInChildren<Label>();
    EXPECT_EQ(title->GetFont(), font);
    EXPECT_FLOAT_EQ(title->Place().Width(), title->PreferredWidth());
    EXPECT_FLOAT_EQ(title->Place().RectangleIn(*row).x, 10);
}

TEST_F(CanvasStage, FieldsWrittenByNameShowInTheNextPicture) {
    const Ref<Image> image = AddImage(Ground(), {0, 0, 10, 10}, Red);
    // Drawing once first matters: the later writes then have to replace a layout and a picture
    // that already exist.
    EXPECT_EQ(Draw().At(5, 5), Red);
    // The field must exist, and the value must have exactly its type, since the cast checks
    // nothing. That is why the colour is converted to Color before the call.
    const auto write = [](Component& component, const char* field, auto value) {
        const Member* member = component.GetClass().FindField(field);
        *static_cast<decltype(value)*>(member->In(&component)) = value;
    };
    write(image->Place(), "m_anchoredPosition", Vector2{45, 45});
    write(image->Place(), "m_sizeDelta", Vector2{20, 20});
    write(*image, "m_color", Color(Green));
    // The position is that of the middle, so a size of 20 at (45, 45) covers 35 to 55. The local
    // position counts from the middle of the ground, (32, 32), and therefore comes to (13, 13).
    const Picture screen = Draw();
    EXPECT_EQ(screen.At(5, 5), Black);
    EXPECT_EQ(screen.At(36, 54), Green);
    EXPECT_EQ(image->Owner().LocalPosition() + Vector3(32, 32, 0), Vector3(45, 45, 0));
}

TEST_F(CanvasStage, FontsComeFromTheContentOrTheSystem) {
    const ExpectedErrors expected("the font file is missing");
    // The loaders have to be registered before AssetLoaders::Load can turn "Main.font" into a
    // font.
    RegisterCanvasAssets();
    const TemporaryFolder settings;
    Folders::Use(Folders::Below(settings.Path()));
    const Ref<Object> content = TextAsset::Make("Round", ReadText(NanumPath));
    const auto load = [&](std::string_view text) {
        const Ref<Object> font =
            AssetLoaders::Load(SourceOf("Main.font", text, {{"Fonts/Round.ttf", content}}), FontAsset::Class());
        // Gives null when loading fails, which the last check relies on.
        return font ? font->As<FontAsset>()->GetFont() : nullptr;
    };
    const std::shared_ptr<Font> own = load("face \"Fonts/Round.ttf\"");
    ASSERT_TRUE(own);
    EXPECT_TRUE(own->HasGlyph(U'가'));
    // The Korean font lacks this character, so in the next check it can come only from the second
    // face.
    EXPECT_FALSE(own->HasGlyph(U'语'));
    EXPECT_TRUE(load("face \"Fonts/Round.ttf\"\nface \"NotoSansCJK-Regular.ttc\" 2")->HasGlyph(U'语'));
    // A missing file leaves the others; a line that makes no sense leaves nothing.
    EXPECT_TRUE(load("face Absent.ttf\nface \"Fonts/Round.ttf\"")->HasGlyph(U'가'));
    EXPECT_FALSE(load("face"));
}

} // namespace engine
