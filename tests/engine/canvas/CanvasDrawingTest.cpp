/*
 * The tests place graphics on the stage's canvas, draw a frame and compare single pixels with
 * colours worked out by hand. Most also ask Canvas::GraphicsAt about the same points, since what
 * can be touched has to agree with what is seen. Coordinates are screen pixels from the lower
 * left, with y growing upwards. Settings are changed between draws within a test, so the order of
 * its steps matters.
 */
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/MeshEffect.h"
#include "engine/canvas/RectMask.h"
#include "engine/canvas/SceneLabel.h"
#include "tests/engine/canvas/CanvasStage.h"

namespace engine {

TEST_F(CanvasStage, SlicedImagesKeepTheirCorners) {
    // A red frame, one pixel wide, around green.
    Picture picture(4, 4, Red);
    for (const int x : {1, 2})
        for (const int y : {1, 2})
            picture.Set(x, y, Green);
    const Ref<Texture> texture = Texture::Make(picture);
    // Point filtering keeps neighbouring texels from blending, so exact colours can be compared.
    texture->SetFilter(TextureFilter::Point);
    const Ref<Image> image = Add<Image>(Ground(), {8, 8, 40, 20});
    image->SetSprite(Sprite::Make(texture, std::nullopt, {.border = {1, 1, 1, 1}}));

    // The image covers 8 to 48 and 8 to 28. Sliced, the border keeps its width of one pixel: 8 and
    // 47 are red, 9 and 46 already green.
    image->SetType(ImageType::Sliced);
    Picture screen = Draw();
    EXPECT_EQ(screen.At(8, 8), Red);
    EXPECT_EQ(screen.At(9, 9), Green);
    EXPECT_EQ(screen.At(46, 26), Green);
    EXPECT_EQ(screen.At(47, 27), Red);
    EXPECT_EQ(screen.At(48, 27), Black);

    image->SetHasCenter(false);
    EXPECT_EQ(Draw().At(20, 20), Black);

    // Unsliced, the 4 texels spread over 40 pixels, so the left red column reaches from 8 to 18
    // and takes in 16.
    image->SetType(ImageType::Simple);
    EXPECT_EQ(Draw().At(16, 10), Red) << "ten times as wide";

    image->SetNativeSize();
    EXPECT_EQ(image->Place().Size(), (Vector2{4, 4}));
}

TEST_F(CanvasStage, TiledImagesRepeatTheirPicture) {
    Picture picture(2, 1, Red);
    picture.Set(1, 0, Green);
    const Ref<Texture> texture = Texture::Make(picture);
    texture->SetFilter(TextureFilter::Point);
    // Five pixels hold two and a half copies of the two-pixel picture. The third copy is cut after
    // its red half at 12, and 13 lies outside.
    const Ref<Image> image = Add<Image>(Ground(), {8, 8, 5, 20});
    image->SetSprite(Sprite::Make(texture));
    image->SetType(ImageType::Tiled);
    const Picture screen = Draw();
    for (const auto& [x, color] : {std::pair(8, Red), {9, Green}, {10, Red}, {11, Green}, {12, Red}, {13, Black}})
        EXPECT_EQ(screen.At(x, 27), color) << x;
}

TEST_F(CanvasStage, FilledImagesShowTheirPart) {
    struct Case {
        FillMethod method;
        FillOrigin origin;
        bool clockwise;
        float amount;
        std::string_view shown; // upper row, then lower row; each cell is probed in its middle
    };
    // The quarter turns use 0.4 instead of 0.5, because at 45 degrees the edge would run straight
    // through the middles of two cells. Clockwise from the lower left corner, 0.4 sweeps from 90
    // down to 54 degrees: the upper left cell lies at about 72 degrees and shows, the upper right
    // one at 45 does not.
    const Case cases[] = {
        {FillMethod::Horizontal, FillOrigin::Left, true, 0.5f, "#. #."},
        {FillMethod::Horizontal, FillOrigin::Right, true, 0.5f, ".# .#"},
        {FillMethod::Vertical, FillOrigin::Top, true, 0.5f, "## .."},
        {FillMethod::Radial90, FillOrigin::LowerLeft, true, 0.4f, "#. .."},
        {FillMethod::Radial90, FillOrigin::LowerLeft, false, 0.4f, ".. .#"},
        {FillMethod::Radial180, FillOrigin::Bottom, true, 0.5f, "#. #."},
        {FillMethod::Radial180, FillOrigin::Left, false, 0.5f, ".. ##"},
        {FillMethod::Radial360, FillOrigin::Top, true, 0.25f, ".# .."},
        {FillMethod::Radial360, FillOrigin::Top, true, 0.75f, ".# ##"},
        {FillMethod::Radial360, FillOrigin::Bottom, false, 0.5f, ".# .#"},
        {FillMethod::Radial360, FillOrigin::Left, true, 1.0f, "## ##"},
        {FillMethod::Radial360, FillOrigin::Left, true, 0.0f, ".. .."},
    };
    // One image serves all cases, so each has to set the method, origin, direction and amount
    // afresh.
    const Ref<Image> image = AddImage(Ground(), {0, 0, 40, 40}, White);
    image->SetType(ImageType::Filled);
    for (const Case& one : cases) {
        image->SetFill(one.method, one.origin, one.clockwise);
        image->SetFillAmount(one.amount);
        const Picture screen = Draw();
        std::string shown;
        // The upper row comes first, as in the expected text, and y grows upwards.
        for (const int y : {30, 10}) {
            if (!shown.empty()) shown += ' ';
            for (const int x : {10, 30})
                shown += screen.At(x, y) == White ? '#' : '.';
        }
        EXPECT_EQ(shown, one.shown) << static_cast<int>(one.method) << " " << static_cast<int>(one.origin) << " "
                                    << one.clockwise << " " << one.amount;
    }
}

TEST_F(CanvasStage, DrawingAndTouchesGoByOneOrder) {
    const Vector2 middle{20, 20};
    // Gives the colour drawn at the middle and checks that the first graphic touched there has the
    // same one. Each use therefore tests drawing and touching together.
    const auto front = [&] {
        const Color32 drawn = Draw().At(20, 20);
        const std::vector<Ref<Graphic>> touched = Canvas::GraphicsAt(middle);
        EXPECT_FALSE(touched.empty());
        if (!touched.empty()) EXPECT_EQ(Color32(touched.front()->GetColor()), drawn);
        return drawn;
    };
    const Ref<Image> red = AddImage(Ground(), {0, 0, 40, 40}, Red);
    const Ref<Image> green = AddImage(Ground(), {0, 0, 40, 40}, Green);
    EXPECT_EQ(front(), Green);
    // Later siblings lie in front, so moving red to index 1 puts it over green.
    red->Owner().SetSiblingIndex(1);
    EXPECT_EQ(front(), Red);

    // A canvas below another keeps its place in the tree until it gets an order of its own.
    const Ref<Canvas> lifted = green->Owner().AddComponent<Canvas>();
    // The order 5 is stored but has no effect until the canvas sorts on its own two steps below.
    lifted->SetSortingOrder(5);
    EXPECT_EQ(front(), Red);
    lifted->SetSorting(CanvasSorting::Own);
    EXPECT_EQ(front(), Green);
    const Ref<Canvas> above = AddCanvas(7);
    const Ref<Image> blue = AddImage(&above->Owner(), {0, 0, 40, 40}, Blue);
    EXPECT_EQ(front(), Blue);
    // 3 is below green's 5 but still above the stage's canvas, which is why blue appears once
    // green is switched off.
    above->SetSortingOrder(3);
    EXPECT_EQ(front(), Green);

    // Switched off, a canvas is neither seen nor touched.
    lifted->SetEnabled(false);
    EXPECT_EQ(front(), Blue);
    // Blue is still drawn in front but no longer touched. Colour and touch now differ on purpose,
    // so front() cannot be used here.
    blue->SetTakesTouches(false);
    EXPECT_EQ(Canvas::GraphicsAt(middle).front(), red);
}

TEST_F(CanvasStage, CamerasDrawTheirCanvasesAndTheLayersTheySee) {
    const Ref<Camera> camera = AddCamera();
    // A position away from the origin shows that the canvas is placed by its camera and not by the
    // world's centre.
    camera->Owner().SetPosition({3, 4, 5});
    camera->SetLayerMask(1u << 0);
    canvas->SetMode(CanvasMode::Camera);
    canvas->SetCamera(camera);
    AddImage(Ground(), {0, 0, 32, 64}, Red);
    const Ref<Image> lifted = AddImage(Ground(), {0, 0, 64, 32}, Green);
    // With a canvas of its own, on layer 9, this image falls outside the mask, which holds layer 0
    // alone. Red therefore shows where green would cover it.
    lifted->Owner().AddComponent<Canvas>()->SetSorting(CanvasSorting::Own);
    lifted->Owner().SetLayer(9);

    Picture screen = Draw();
    EXPECT_EQ(screen.At(31, 63), Red);
    EXPECT_EQ(screen.At(32, 63), Black);
    EXPECT_EQ(screen.At(10, 10), Red) << "nobody sees the lifted one's layer";
    EXPECT_EQ(Canvas::GraphicsAt({31, 63}).size(), 1u);

    const Ref<Camera> layerCamera = AddCamera(1.0f);
    // It has to stand where the first camera stands, or the canvas would appear elsewhere in its
    // picture.
    layerCamera->Owner().SetPosition({3, 4, 5});
    layerCamera->SetLayerMask(1u << 9);
    // Clearing the depth alone keeps what the first camera drew, and green is added on top.
    layerCamera->SetClear(ClearMode::Depth);
    EXPECT_EQ(Draw().At(10, 10), Green);
}

TEST_F(CanvasStage, CanvasesInTheWorldAreTouchedWhereTheyShow) {
    canvas->SetMode(CanvasMode::World);
    canvas->Owner().SetPosition({2, 0, 0});
    canvas->Owner().SetLocalScale({0.1f, 0.1f, 0.1f});
    CanvasRect::Of(canvas->Owner()).SetSize({20, 20});
    AddImage(Ground(), {0, 0, 20, 20}, Red); // 2 by 2 units around (2, 0)
    engine.RunFrame();
    EXPECT_TRUE(Canvas::GraphicsAt({45, 32}).empty()) << "nobody sees it";

    // The canvas is 2 units wide around x = 2. From the screen's middle at 32 that is 32 + 2 *
    // 6.4, about 45; moved to -2, it is about 19.
    const Ref<Camera> camera = AddCamera(); // 6.4 pixels a unit
    camera->SetRole(CameraRole::Main);
    EXPECT_EQ(Draw().At(45, 32), Red);
    EXPECT_EQ(Canvas::GraphicsAt({45, 32}).size(), 1u);
    canvas->Owner().SetPosition({-2, 0, 0});
    EXPECT_EQ(Draw().At(45, 32), Black);
    EXPECT_EQ(Canvas::GraphicsAt({19, 32}).size(), 1u);
}

TEST_F(CanvasStage, MasksCutPicturesAndTouches) {
    const Ref<RectMask> mask = Add<RectMask>(Ground(), {10, 10, 20, 20});
    // The child's place counts from the mask's lower left corner at (10, 10), so it covers 0 to 40
    // on the screen. The mask leaves 10 to 30 of it, for pixels and touches alike.
    AddImage(&mask->Owner(), {-10, -10, 40, 40}, Red);
    Picture screen = Draw();
    EXPECT_EQ(screen.At(10, 29), Red);
    EXPECT_EQ(screen.At(9, 29), Black);
    EXPECT_EQ(screen.At(10, 30), Black);
    EXPECT_EQ(Canvas::GraphicsAt({12, 12}).size(), 1u);
    EXPECT_EQ(Canvas::GraphicsAt({5, 5}).size(), 0u);

    // The first padding moves the left edge from 10 to 15, so 14 goes dark.
    mask->SetPadding({5, 0, 0, 0});
    EXPECT_EQ(Draw().At(14, 20), Black);
    mask->SetEnabled(false);
    EXPECT_EQ(Draw().At(5, 5), Red);
}

TEST_F(CanvasStage, GroupsAndFadesMakeThingsTransparent) {
    const Ref<Image> image = AddImage(Ground(), {0, 0, 40, 40}, White);
    const Ref<CanvasGroup> group = image->Owner().AddComponent<CanvasGroup>();
    // White over black: the red channel, from 0 to 255, shows directly how opaque the image is.
    const auto light = [&] { return static_cast<int>(Draw().At(20, 20).r); };
    group->SetAlpha(0.5f);
    EXPECT_NEAR(light(), 128, 1);
    group->SetBlocksTouches(false);
    EXPECT_TRUE(Canvas::GraphicsAt({20, 20}).empty());
    group->SetAlpha(1.0f);

    const Ref<CanvasGroup> around = Ground()->AddComponent<CanvasGroup>();
    around->SetAlpha(0.5f);
    group->SetBlocksTouches(true);
    // The alphas of nested groups multiply: 0.5 around 1.0 leaves half the light.
    EXPECT_NEAR(light(), 128, 1);
    // Now the outer alpha no longer counts for this group. Blocking touches is not covered by
    // this, as the outer group shows below.
    group->SetKeepsAlpha(true);
    EXPECT_EQ(light(), 255);
    EXPECT_EQ(CanvasGroup::Around(image->Owner()).alpha, 1.0f);
    around->SetBlocksTouches(false);
    Draw();
    EXPECT_TRUE(Canvas::GraphicsAt({20, 20}).empty()) << "touches are closed for it too";
    // Both groups are made fully opaque again, so that the fade alone decides the light that
    // follows.
    group->SetKeepsAlpha(false);
    around->SetAlpha(1.0f);

    // Real time passes while the game's stands still.
    Clock::SetTimeScale(0.0f);
    image->CrossFadeAlpha(0.0f, 1.0f, FadeClock::Real);
    // Half of the one-second fade has passed, so about half the light is left. A fade on the
    // game's clock would not have moved.
    engine.RunFrame(0.5);
    EXPECT_NEAR(light(), 128, 5);
    engine.RunFrame(0.5);
    EXPECT_EQ(light(), 0);
    // A duration of zero takes effect at once. The fade to red changes the tint alone: its alpha
    // stays at the 0 reached before, and the image's own colour stays white.
    image->CrossFadeColor(Color(Red), 0.0f, FadeClock::Real, FadePart::Color);
    EXPECT_EQ(image->Tint(), Color(1, 0, 0, 0)) << "the alpha stays";
    EXPECT_EQ(image->GetColor(), Color::White());
}

TEST_F(CanvasStage, ScaledAndTurnedThingsKeepTheirPlace) {
    const Ref<Image> image = AddImage(Ground(), {20, 20, 20, 4}, White);
    // The image covers 20 to 40 by 20 to 24 and turns around its middle (30, 22). Upright, it
    // covers 28 to 32 by 12 to 32, so (22, 22) is left empty.
    image->Owner().SetLocalEulerAngles({0, 0, 90});
    EXPECT_EQ(Draw().At(30, 30), White);
    EXPECT_EQ(Draw().At(22, 22), Black);
    EXPECT_EQ(Canvas::GraphicsAt({30, 30}).size(), 1u);
    EXPECT_EQ(Canvas::GraphicsAt({22, 22}).size(), 0u);
    // The scale works along the image's own axes, before the turn. Its height of 4 becomes 12 and
    // now lies sideways, from 24 to 36.
    image->Owner().SetLocalScale({1, 3, 1});
    EXPECT_EQ(Draw().At(25, 22), White);
}

TEST_F(CanvasStage, ShadowsLieBehindTheirGraphic) {
    const Ref<Image> image = AddImage(Ground(), {10, 10, 20, 20}, White);
    const Ref<ShadowEffect> shadow = image->Owner().AddComponent<ShadowEffect>();
    shadow->SetEffectColor(Color(Red));
    // Five to the right and five down puts the shadow at 15 to 35 by 5 to 25, so (32, 8) lies
    // beside the image.
    shadow->SetEffectDistance({5, -5});
    const Picture screen = Draw();
    EXPECT_EQ(screen.At(12, 12), White);
    EXPECT_EQ(screen.At(32, 8), Red);
    shadow->SetEnabled(false);
    EXPECT_EQ(Draw().At(32, 8), Black);
}

namespace {

class LabelTest : public CanvasStage {
protected:
    // Runs before each test, so labels that are given no font of their own find this one.
    LabelTest() { FontAsset::SetDefault(FontAsset::Make("Test", {FontFace::FromFile(NotoPath, NotoKorean)})); }

    // Counts exact matches. Pixels blended with the background are left out, which is why the
    // tests ask for minimum counts and not for fixed ones.
    static int Count(const Picture& picture, Color32 color) {
        return static_cast<int>(std::ranges::count(picture.Pixels(), color));
    }
};

} // namespace

TEST_F(LabelTest, LettersShowInTheirColours) {
    const Ref<Label> label = Add<Label>(Ground(), {0, 0, 64, 64});
    label->SetFontSize(60);
    label->SetText("\u2588"); // a full block
    EXPECT_GT(Count(Draw(), White), 500);
    label->SetText("<color=#ff0000>\u2588</color>");
    EXPECT_GT(Count(Draw(), Red), 500);

    // Until the text changes, single characters may have a colour of their own.
    const auto unit = static_cast<uint32_t>(std::string_view("<color=#ff0000>").size());
    label->SetCharacterColor(unit, Color(Green));
    EXPECT_GT(Count(Draw(), Green), 500);
    label->SetText("\u2588");
    EXPECT_GT(Count(Draw(), White), 500);

    // Blue lies at the bottom and red at the top, so red outweighs blue at height 45 and the
    // reverse holds at 18.
    label->SetGradient(TextHolder::Gradient{Color(Blue), Color(Red), Color(Red), Color(Blue)});
    const Picture graded = Draw();
    EXPECT_GT(graded.At(20, 45).r, graded.At(20, 45).b);
    EXPECT_LT(graded.At(20, 18).r, graded.At(20, 18).b);
    label->SetGradient(std::nullopt);

    // Counted before the outline is added: green must grow around the letter and leave its white
    // area nearly as it was.
    const int plain = Count(Draw(), White);
    label->SetOutline(8, Color(Green));
    const Picture outlined = Draw();
    EXPECT_NEAR(Count(outlined, White), plain, plain / 10);
    EXPECT_GT(Count(outlined, Green), 50);
}

TEST_F(LabelTest, TextsGrowAndShrinkFromFrameToFrame) {
    const Ref<Label> label = Add<Label>(Ground(), {0, 0, 64, 64});
    label->SetFontSize(12);
    // Added after the label and so drawn after it. It must stay whole while the amount of text
    // drawn before it changes.
    AddImage(Ground(), {0, 0, 4, 4}, Red);
    int before = 0;
    // Each brings a glyph that no text before had.
    for (const char* text : {"\u25CF", "\u25A0\u25A0\u25A0", "\u2588\u2588\u2588\u2588\u2588\u2588\u2588\u2588"}) {
        label->SetText(text);
        const Picture screen = Draw();
        EXPECT_GT(Count(screen, White), before);
        EXPECT_EQ(screen.At(2, 2), Red);
        before = Count(screen, White);
    }
    label->SetText("");
    EXPECT_EQ(Count(Draw(), White), 0);
}

TEST_F(LabelTest, LinksAnswerTouches) {
    const Ref<Label> label = Add<Label>(Ground(), {0, 0, 64, 64});
    label->SetFontSize(20);
    label->SetText("\u2588<link=\"shop\">\u2588</link>");
    // The link holds the second block, and 25 falls on that one while 5 falls on the first. The
    // height of 55 is near the top, where the text begins.
    const TextLink* link = label->LinkAtScreen({25, 55});
    ASSERT_TRUE(link);
    EXPECT_EQ(link->id, "shop");
    EXPECT_FALSE(label->LinkAtScreen({5, 55}));
}

TEST_F(LabelTest, SceneLabelsStandInTheWorld) {
    AddCamera();
    const Ref<SceneLabel> label = GameObject::Make("Sign")->AddComponent<SceneLabel>();
    label->SetAlignment(HorizontalAlignment::Center, VerticalAlignment::Middle);
    label->SetFontSize(40);
    // A size of 40 at 0.1 makes letters about 4 units high, centred on the world's origin and so
    // on the screen's middle. The view is about 10 units wide, which leaves a label at 100 far
    // outside.
    label->SetUnitsPerSize(0.1f);
    label->SetText("\u2588");
    EXPECT_EQ(Draw().At(32, 32), White);
    EXPECT_TRUE(label->GetBounds().Contains({0, 0, 0}));
    label->Owner().SetPosition({100, 0, 0});
    EXPECT_EQ(Count(Draw(), White), 0);
}

} // namespace engine
