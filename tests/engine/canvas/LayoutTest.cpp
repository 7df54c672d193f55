/*
 * Checks with plain numbers where layout groups and fitters put their children. A test builds a
 * small tree of objects, sets the rules on the parent and then lets the layout run, either at once
 * through Layout::Rebuild or within engine.RunFrame. After that it reads the children's rectangles
 * back, counted from the parent's lower left corner with y going up. The fixture joins the canvas
 * system to its own engine first, and the tests that wait for a frame rely on that.
 */
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/LayoutElement.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/objects/Engine.h"
#include "tests/engine/fonts/TestFonts.h"

#include <gtest/gtest.h>

namespace engine {

namespace {

class LayoutTest : public FontTest {
protected:
    LayoutTest() { Canvas::Join(engine); }

    // The pivot in the lower left corner makes a later change of size grow an object to the right
    // and upwards. The parent may be left out for the outermost object, but PlaceOf can't be asked
    // about that one, as it goes through Parent().
    static Ref<GameObject> Make(const Vector2& size, const Ref<GameObject>& parent = nullptr) {
        const Ref<GameObject> object = GameObject::Make("Part", parent);
        CanvasRect& rect = CanvasRect::Of(*object);
        rect.SetPivot({0, 0});
        rect.SetSize(size);
        return object;
    }

    static Rect PlaceOf(const Ref<GameObject>& object) {
        return CanvasRect::Of(*object).RectangleIn(*object->Parent());
    }

    Engine engine;
};

// Four floats in a vector compare exactly, and gtest prints them one by one when they differ.
std::vector<float> Flat(const Rect& rect) {
    return {rect.x, rect.y, rect.width, rect.height};
}

} // namespace

TEST_F(LayoutTest, RowsShareOutTheirRoom) {
    struct Case {
        const char* what;
        LayoutControl control;
        LayoutAlignment alignment;
        float width;
        std::vector<Rect> expected; // of two children 40 by 20 that ask for 30 to 60 by 10
    };
    // The three controls go up in steps: children keep their own 40 by 20, then get sizes between
    // their minimum and preferred ones, then also share what is left over. Each case uses the same
    // control for both axes.
    const LayoutControl own{.sizes = false, .expands = false};
    const LayoutControl fitted{.sizes = true, .expands = false};
    const LayoutControl filled{.sizes = true, .expands = true};
    // Padding of 5 and spacing of 10 explain the numbers. From the upper left the first child's y
    // is 100 - 5 - 20 = 75, and the second one's x is 5 + 40 + 10 = 55. A width of 110 leaves 110
    // - 10 - 10 = 90 for two children that want at least 60 and at best 120, so both get half of
    // the way from 30 to 60, which is 45. With all the room it is (200 - 10 - 10) / 2 = 90 each.
    const Case cases[] = {
        {"own sizes, one after the other", own, LayoutAlignment::UpperLeft, 200, {{5, 75, 40, 20}, {55, 75, 40, 20}}},
        {"own sizes in the lower right", own, LayoutAlignment::LowerRight, 200, {{105, 5, 40, 20}, {155, 5, 40, 20}}},
        {"preferred sizes", fitted, LayoutAlignment::UpperLeft, 200, {{5, 85, 60, 10}, {75, 85, 60, 10}}},
        {"half-way to the least sizes", fitted, LayoutAlignment::UpperLeft, 110, {{5, 85, 45, 10}, {60, 85, 45, 10}}},
        {"all the room", filled, LayoutAlignment::UpperLeft, 200, {{5, 5, 90, 90}, {105, 5, 90, 90}}},
    };
    for (const Case& one : cases) {
        const Ref<GameObject> row = Make({one.width, 100});
        const Ref<HorizontalLayout> layout = row->AddComponent<HorizontalLayout>();
        layout->SetPadding({5, 5, 5, 5});
        layout->SetSpacing(10);
        layout->SetChildAlignment(one.alignment);
        layout->SetControl(Axis::Horizontal, one.control);
        layout->SetControl(Axis::Vertical, one.control);
        std::vector<Ref<GameObject>> children;
        for (int index = 0; index < 2; ++index) {
            children.push_back(Make({40, 20}, row));
            const Ref<LayoutElement> element = children.back()->AddComponent<LayoutElement>();
            element->SetLayoutSize(Axis::Horizontal, {.minimum = 30, .preferred = 60});
            element->SetPreferred(Axis::Vertical, 10);
        }
        Layout::Rebuild(CanvasRect::Of(*row));
        for (size_t index = 0; index < 2; ++index)
            EXPECT_EQ(Flat(PlaceOf(children[index])), Flat(one.expected[index])) << one.what;
    }
}

TEST_F(LayoutTest, GridsFillCellByCell) {
    struct Case {
        GridLimit limit;
        Axis start;
        Vector2 third; // the lower left corner of the third of five cells, from the upper left
        Vector2 fifth;
    };
    // Cells of 20 with gaps of 10 repeat every 30 units, and 100 units hold three of them, as 3 *
    // 20 + 2 * 10 = 80 and a fourth would need 110. The fifth of five cells, filled row by row, is
    // then the second of the second row: x is 30, and its lower edge is 30 + 20 = 50 below the
    // top.
    const Case cases[] = {
        {GridLimit::Flexible, Axis::Horizontal, {60, -20}, {30, -50}}, // three fit side by side
        {GridLimit::Flexible, Axis::Vertical, {0, -80}, {30, -50}},
        {GridLimit::Columns, Axis::Horizontal, {0, -50}, {0, -80}}, // two columns
        {GridLimit::Rows, Axis::Vertical, {30, -20}, {60, -20}},
    };
    for (const Case& one : cases) {
        const Ref<GameObject> object = Make({100, 100});
        const Ref<GridLayout> grid = object->AddComponent<GridLayout>();
        grid->SetCellSize({20, 20});
        grid->SetSpacing({10, 10});
        grid->SetStartAxis(one.start);
        // The 2 counts for the Columns and Rows cases; the Flexible ones still fit three cells, as
        // their expected places show.
        grid->SetLimit(one.limit, 2);
        std::vector<Ref<GameObject>> cells;
        for (int index = 0; index < 5; ++index)
            cells.push_back(Make({1, 1}, object));
        Layout::Rebuild(CanvasRect::Of(*object));
        // The table counts from the upper left corner, so the object's height of 100 is added to
        // get to PlaceOf's lower left one.
        EXPECT_EQ(PlaceOf(cells[2]).Position(), (one.third + Vector2{0, 100}));
        EXPECT_EQ(PlaceOf(cells[4]).Position(), (one.fifth + Vector2{0, 100}));
        EXPECT_EQ(PlaceOf(cells[4]).Size(), (Vector2{20, 20}));
    }
}

// A text's height depends on its width, so the column has to hand out its 300 units of width
// before it can add up heights, and the fitter can take over the sum only after that. One Rebuild
// has to get through all of it.
TEST_F(LayoutTest, ColumnsGrowWithTheirTextsInTheSameCall) {
    const Ref<GameObject> column = Make({300, 10});
    column->AddComponent<VerticalLayout>()->SetControl(Axis::Vertical, {.sizes = true, .expands = false});
    column->GetComponent<VerticalLayout>()->SetControl(Axis::Horizontal, {.sizes = true, .expands = true});
    column->AddComponent<ContentSizeFitter>()->SetFit(Axis::Vertical, FitMode::Preferred);
    const Ref<Label> title = Make({1, 1}, column)->AddComponent<Label>();
    const Ref<Label> body = Make({1, 1}, column)->AddComponent<Label>();
    for (const Ref<Label>& label : {title, body})
        label->SetFont(FontAsset::Make("Test", {s_nanum}));
    title->SetText("One line");
    body->SetText("A text that is far too long for one line of three hundred units and goes on below");
    Layout::Rebuild(CanvasRect::Of(*column));

    const float line = title->PreferredHeight(300);
    // Makes sure that the body really wraps to more than two lines; otherwise the sum below would
    // prove little.
    EXPECT_GT(body->PreferredHeight(300), 2 * line);
    EXPECT_FLOAT_EQ(CanvasRect::Of(*column).Height(), line + body->PreferredHeight(300));
    EXPECT_FLOAT_EQ(body->Place().Width(), 300);

    // Without a call of ours the next frame does the same for what changed.
    body->SetText("Short");
    engine.RunFrame();
    EXPECT_FLOAT_EQ(CanvasRect::Of(*column).Height(), 2 * line);
    // While the automatic layout is off, the column keeps the height of two lines although one
    // label is gone. The change isn't lost: the first frame after switching it on again brings the
    // height down to one line.
    Layout::SetAutomatic(Layout::Automatic::Off);
    body->Owner().SetActive(false);
    engine.RunFrame();
    EXPECT_FLOAT_EQ(CanvasRect::Of(*column).Height(), 2 * line);
    Layout::SetAutomatic(Layout::Automatic::On);
    engine.RunFrame();
    EXPECT_FLOAT_EQ(CanvasRect::Of(*column).Height(), line);
}

// Sizes stay the children's own, 10, 20 and 30 wide without spacing, so a child's x is the sum of
// the widths before it.
TEST_F(LayoutTest, TheFrameNoticesChildrenThatComeGoAndChangePlaces) {
    const Ref<GameObject> row = Make({100, 10});
    row->AddComponent<HorizontalLayout>()->SetControl(Axis::Horizontal, {.sizes = false, .expands = false});
    const Ref<GameObject> first = Make({10, 10}, row);
    const Ref<GameObject> second = Make({20, 10}, row);
    const Ref<GameObject> third = Make({30, 10}, row);
    // Runs a frame before it reads, so every call shows the places after the latest change.
    const auto places = [&] {
        engine.RunFrame();
        return std::vector<float>{PlaceOf(first).x, PlaceOf(second).x, PlaceOf(third).x};
    };
    EXPECT_EQ(places(), (std::vector<float>{0, 10, 30}));
    // The third child now leads: it is at 0, the first at 30 and the second at 30 + 10 = 40.
    third->SetSiblingIndex(0);
    EXPECT_EQ(places(), (std::vector<float>{30, 40, 0}));
    // From here on only the second child is compared, since a child that is inactive or ignored
    // takes no part in the row. It moves to 30 behind the third one and then to 0.
    first->SetActive(false);
    EXPECT_EQ(places()[1], 30);
    third->AddComponent<LayoutElement>()->SetIgnoresLayout(true);
    EXPECT_EQ(places()[1], 0);
    const Ref<GameObject> added = Make({5, 10}, row);
    engine.RunFrame();
    EXPECT_EQ(PlaceOf(added).x, 20);
}

TEST_F(LayoutTest, AspectFittersKeepTheirRatio) {
    const Ref<GameObject> room = Make({200, 100});
    const Ref<GameObject> picture = Make({50, 50}, room);
    const Ref<AspectFitter> fitter = picture->AddComponent<AspectFitter>();
    fitter->SetAspect(0.5f);
    struct Case {
        AspectMode mode;
        Rect expected;
    };
    // The aspect is width divided by height, so 0.5 means twice as high as wide. Fitting into 200
    // by 100 is bound by the height, which gives 50 by 100 at x = (200 - 50) / 2 = 75. Covering is
    // bound by the width, which gives 200 by 400 at y = (100 - 400) / 2 = -150. HeightFromWidth
    // has to come first because it starts from the picture's own width of 50, which the other two
    // modes overwrite.
    const Case cases[] = {{AspectMode::HeightFromWidth, {50, 0, 50, 100}},
                          {AspectMode::FitInParent, {75, 0, 50, 100}},
                          {AspectMode::CoverParent, {0, -150, 200, 400}}};
    for (const Case& one : cases) {
        fitter->SetMode(one.mode);
        EXPECT_EQ(PlaceOf(picture).Size(), one.expected.Size());
        if (one.mode != AspectMode::HeightFromWidth) EXPECT_EQ(Flat(PlaceOf(picture)), Flat(one.expected));
    }
    // The fitter is still in CoverParent. In a room of 100 by 300 the width alone would give a
    // height of only 200, so now the height decides: 150 by 300, at x = (100 - 150) / 2 = -25.
    CanvasRect::Of(*room).SetSize({100, 300});
    engine.RunFrame();
    EXPECT_EQ(Flat(PlaceOf(picture)), Flat({-25, 0, 150, 300}));
}

} // namespace engine
