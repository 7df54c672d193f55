/*
 * Builds a whole sample screen and writes it to two PNG files, one upright and one wide, to be
 * looked at. It has no expectations; besides the pictures it prints the number of draw calls. The
 * sprites are painted in code by Rounded, and the helpers of Demo make images and labels and place
 * them by anchors. The screen is made once: for the second picture the same objects are laid out
 * again after the display has changed its size.
 */
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasScaler.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/canvas/RectMask.h"
#include "tests/engine/canvas/CanvasStage.h"
using namespace engine;
namespace {
// Paints a rounded square by distance. Each pixel's centre is clamped to the inner square that is
// `radius` away from the sides, and `d` is how deep the pixel lies inside the outline, negative
// outside. With size 64, radius 20 and an edge of 3, the pixel x = 0 at half height has d = 20 -
// 19.5 = 0.5 and is all edge, while x = 3 has d = 3.5 and is all fill. The radius may be at most
// half the size, or std::clamp gets its limits the wrong way round.
Picture Rounded(int size, float radius, Color32 fill, Color32 edge, float edgeWidth) {
    Picture p(size, size);
    for (int y = 0; y < size; ++y) for (int x = 0; x < size; ++x) {
        float cx = std::clamp(x + 0.5f, radius, size - radius), cy = std::clamp(y + 0.5f, radius, size - radius);
        float d = radius - std::hypot(x + 0.5f - cx, y + 0.5f - cy);
        // The added half makes a ramp one pixel wide around the outline, so curves come out smooth
        // instead of in steps.
        float a = Clamp01(d + 0.5f), in = Clamp01(d - edgeWidth + 0.5f);
        Color c = Lerp(Color(edge), Color(fill), in); 
        // Brightness rises from 0.75 at y = 0 to almost 1 in the last row. Alpha is left out of
        // it, so the shape stays the same.
        float shade = 1.0f - 0.25f * (1 - y / float(size)); 
        Color32 o(Color(c.r * shade, c.g * shade, c.b * shade, a)); p.Set(x, y, o);
    }
    return p;
}
// Members are made in the order written here and destroyed in reverse: the display needs the
// engine, and the sprites are let go while both still exist.
struct Demo : testing::Test {
    Engine engine;
    Display display{engine, {.title = "Demo", .width = 720, .height = 1280}};
    // The border of 24 is wider than the corner radius of 20, so the round corners lie wholly in
    // the parts that a sliced image doesn't stretch. The button keeps the same rule with 30 and
    // 28.
    Ref<Sprite> panel = Sprite::Make(Texture::Make(Rounded(64, 20, {60, 72, 110}, {160, 180, 230}, 3)), std::nullopt, {.border = {24, 24, 24, 24}});
    Ref<Sprite> button = Sprite::Make(Texture::Make(Rounded(64, 28, {240, 150, 40}, {255, 230, 150}, 3)), std::nullopt, {.border = {30, 30, 30, 30}});
    // White, so that the colour of the Image alone tints it. A radius of 63 in 128 pixels leaves 2
    // straight pixels a side, nearly a circle.
    Ref<Sprite> disc = Sprite::Make(Texture::Make(Rounded(128, 63, {255, 255, 255}, {255, 255, 255}, 1)));
    // The delta is added to the distance between the anchors. Between {0, 1} and {1, 1} a delta of
    // {-20, 110} means 20 narrower than the parent and 110 high; where both anchors are the same
    // point, the delta is the size itself.
    CanvasRect& Rc(const Ref<GameObject>& o, Vector2 amin, Vector2 amax, Vector2 pivot, Vector2 pos, Vector2 delta) {
        CanvasRect& r = CanvasRect::Of(*o); r.SetAnchors(amin, amax); r.SetPivot(pivot); r.SetSizeDelta(delta); r.SetAnchoredPosition(pos); return r; }
    Ref<Image> Img(const Ref<GameObject>& parent, const Ref<Sprite>& s, ImageType t, Color c = Color::White()) {
        auto i = GameObject::Make("Image", parent)->AddComponent<Image>(); i->SetSprite(s); i->SetType(t); i->SetColor(c); return i; }
    Ref<Label> Txt(const Ref<GameObject>& parent, const char* t, float size, Color c = Color::White()) {
        auto l = GameObject::Make("Label", parent)->AddComponent<Label>(); l->SetText(t); l->SetFontSize(size); l->SetColor(c); return l; }
};
TEST_F(Demo, Screen) {
    Canvas::Join(engine);
    // Set before the first label is made, since most labels below name no font of their own.
    FontAsset::SetDefault(FontAsset::Make("Demo", {FontFace::FromFile(NotoPath, NotoKorean)}));
    auto title = FontAsset::Make("Title", {FontFace::FromFile(NanumPath), FontFace::FromFile(NotoPath, NotoJapanese)});
    auto canvas = GameObject::Make("Canvas")->AddComponent<Canvas>();
    auto scaler = canvas->Owner().AddComponent<CanvasScaler>(); scaler->SetFit(CanvasFit::Expand);
    Ref<GameObject> root = &canvas->Owner();
    auto back = Img(root, nullptr, ImageType::Simple, {0.12f, 0.14f, 0.25f}); Rc(&back->Owner(), {0, 0}, {1, 1}, {.5f, .5f}, {}, {});
    auto top = Img(root, panel, ImageType::Sliced); Rc(&top->Owner(), {0, 1}, {1, 1}, {.5f, 1}, {0, -10}, {-20, 110});
    auto name = Txt(&top->Owner(), "달빛 메달 아카데미", 40); name->SetFont(title); Rc(&name->Owner(), {0, 0}, {1, 1}, {.5f, .5f}, {60, 0}, {-180, -20});
    name->SetAlignment(HorizontalAlignment::Left, VerticalAlignment::Middle); name->SetOutline(6, {0.1f, 0.05f, 0.2f}); 
    name->SetGradient(TextHolder::Gradient{{1, .6f, .2f}, {1, 1, .8f}, {1, 1, .8f}, {1, .6f, .2f}});
    auto gauge = Img(&top->Owner(), disc, ImageType::Filled, {0.3f, 0.9f, 0.5f}); gauge->SetFill(FillMethod::Radial360, FillOrigin::Top); gauge->SetFillAmount(0.7f);
    Rc(&gauge->Owner(), {0, .5f}, {0, .5f}, {0, .5f}, {20, 0}, {80, 80});
    // Lies over the filled disc and is 20 smaller, 60 instead of 80, so a ring 10 wide remains to
    // be seen as the gauge.
    auto inner = Img(&gauge->Owner(), disc, ImageType::Simple, {0.2f, 0.24f, 0.4f}); Rc(&inner->Owner(), {0, 0}, {1, 1}, {.5f, .5f}, {}, {-20, -20});
    auto lv = Txt(&inner->Owner(), "70", 28); Rc(&lv->Owner(), {0, 0}, {1, 1}, {.5f, .5f}, {}, {}); lv->SetAlignment(HorizontalAlignment::Center, VerticalAlignment::Middle);

    // Centred and 290 lower than the screen, which leaves 145 free above and below. The bar at the
    // top and the button at the bottom each reach 120 inwards, so 25 stay between them and the
    // list.
    auto list = GameObject::Make("List", root); Rc(list, {0, 0}, {1, 1}, {.5f, .5f}, {0, 0}, {-40, -290}); list->AddComponent<RectMask>();
    // Hangs from the upper edge of the list with its pivot there too, so the height that the
    // fitter sets grows downwards. What goes beyond the list is cut off by the mask.
    auto content = GameObject::Make("Content", list); Rc(content, {0, 1}, {1, 1}, {.5f, 1}, {0, 0}, {0, 0});
    auto col = content->AddComponent<VerticalLayout>(); col->SetSpacing(12); col->SetControl(Axis::Horizontal, {true, true}); col->SetControl(Axis::Vertical, {true, false});
    content->AddComponent<ContentSizeFitter>()->SetFit(Axis::Vertical, FitMode::Preferred);
    // Some literals are split in the middle of a word because a hex escape swallows every hex
    // digit after it: without the break, the "a" behind \xA7 would become part of the number.
    const char* texts[] = {
        "<b>한국어</b>  새로운 <color=#ff9412>전설 메달</color>이 도착했습니다! 오늘 접속하면 <u>보상 3개</u>를 받을 수 있어요.",
        "<b>日本語</b>  新しいメダルを融合して、もっと強いチームを作りましょう。<color=#7fd0ff>「戦闘開始」</color>ボタンを押してください。",
        "<b>中文</b>  收集奖章，强化你的队伍，在实时对战中取得胜利。<s>旧价格 1,200</s> <color=#ffe060>新价格 900</color>",
        "<b>Latin</b>  Collect medals, fuse them and win: \xC3\x84rger, fa\xC3\xA7" "ade, na\xC3\xAFve, \xC5\x81\xC3\xB3" "d\xC5\xBA. <i>Italic words</i> and a <size=150%>large</size> one.",
        "<b>混合 Mix</b>  Lv.99 불꽃 ドラゴン 火焰 \xE2\x98\x85\xE2\x98\x85\xE2\x98\x85"};
    for (const char* t : texts) {
        // Background and row sit on the same object, so the panel grows with the text that the row
        // holds.
        auto cell = Img(content, panel, ImageType::Sliced); auto row = cell->Owner().AddComponent<HorizontalLayout>(); row->SetPadding({20, 16, 20, 16}); row->SetSpacing(16);
        row->SetChildAlignment(LayoutAlignment::MiddleLeft);
        row->SetControl(Axis::Horizontal, {true, false}); row->SetControl(Axis::Vertical, {true, false});
        // Minimum and preferred width are both 64, so a long text next to it can't squeeze the
        // icon.
        auto icon = Img(&cell->Owner(), disc, ImageType::Simple, {1, .8f, .3f}); icon->SetPreservesAspect(true); auto e = icon->Owner().AddComponent<LayoutElement>(); e->SetLayoutSize(Axis::Horizontal, {64, 64}); e->SetPreferred(Axis::Vertical, 64);
        // A preferred width of 0 keeps the text from asking for its whole length on one line.
        auto l = Txt(&cell->Owner(), t, 26); l->Owner().AddComponent<LayoutElement>()->SetLayoutSize(Axis::Horizontal, {-1, 0, 1});
    }
    auto b = Img(root, button, ImageType::Sliced); Rc(&b->Owner(), {.5f, 0}, {.5f, 0}, {.5f, 0}, {0, 30}, {360, 90});
    auto bl = Txt(&b->Owner(), "戦闘開始!", 38); Rc(&bl->Owner(), {0, 0}, {1, 1}, {.5f, .5f}, {}, {}); bl->SetAlignment(HorizontalAlignment::Center, VerticalAlignment::Middle); bl->SetShadow({2, -3}, {0, 0, 0, .6f}); bl->SetWeight(FontWeight::Bold);
    // Reaches from 4 to 24 above the lower edge and so stays below the button, which begins at 30.
    auto small = Txt(root, "ver 1.0.3  작은 글씨 小さい文字 small print 12", 12, {.7f, .75f, .9f}); Rc(&small->Owner(), {0, 0}, {1, 0}, {.5f, 0}, {0, 4}, {-20, 20});
    // Layout and drawing happen in frames, so some have to run before a picture is taken.
    engine.RunFrames(2);
    // The result of the write is dropped on purpose by the cast; a file that can't be written
    // doesn't fail the test.
    auto save = [&](const char* f) { (void)Files::Write(f, Screen::TakePicture().ToPng()); printf("%s draw calls %d\n", f, LastDrawCounts().drawCalls); };
    save("/tmp/canvas-portrait.png");
    Screen::SetSize(1440, 720); scaler->SetReferenceSize({1280, 720}); engine.RunFrames(2); save("/tmp/canvas-landscape.png");
}
}
