#include "engine/canvas/widgets/ScrollView.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/canvas/widgets/Scrollbar.h"
#include "engine/input/InputState.h"
#include "tests/engine/canvas/widgets/WidgetStage.h"

namespace engine {
namespace {

/// A window of 40 by 40 pixels onto a column of 40 by 140 that hangs from its top.
class ScrollViewTest : public WidgetStage {
protected:
    ScrollViewTest() : view(AddWidget<ScrollView>({0.0f, 0.0f, 40.0f, 40.0f})) {
        content = &AddImage(&view->Owner(), {0.0f, -100.0f, 40.0f, 140.0f}, Blue)->Place();
        content->SetPivot({0.0f, 1.0f});
        content->SetAnchors({0.0f, 1.0f}, {0.0f, 1.0f});
        content->SetAnchoredPosition({});
        view->SetContent(content);
        view->SetScrolls(Axis::Horizontal, false);
        view->Scrolled().Add(BoundEvent<Vector2>::Listener([this](Vector2 position) { heard.push_back(position.y); }));
        engine.RunFrame();
        heard.clear();
    }

    float Offset() const { return content->AnchoredPosition().y; }

    Ref<ScrollView> view;
    Ref<CanvasRect> content;
    std::vector<float> heard;
};

TEST_F(ScrollViewTest, ADragMovesTheContentAndLetsItGlide) {
    view->SetInertia(false);
    Play("drag 20 10 to 30 30 in 5\nwait 1");
    const float dragged = Offset();
    EXPECT_GT(dragged, 10.0f);
    EXPECT_LE(dragged, 20.0f);
    EXPECT_EQ(content->AnchoredPosition().x, 0.0f);

    view->SetInertia(true);
    Play("drag 20 10 to 20 30 in 4\nwait 1");
    EXPECT_GT(view->Velocity().y, 10.0f);
    engine.RunFrames(10);
    EXPECT_GT(Offset(), dragged + 25.0f) << "further than the finger";
    const float before = Offset();
    view->StopMovement();
    engine.RunFrame();
    EXPECT_EQ(Offset(), before);
}

TEST_F(ScrollViewTest, ContentComesBackBetweenItsEnds) {
    view->SetInertia(false);
    InputScript script("drag 20 35 to 20 5 in 5\n touch 20 20 for 200");
    script.Play();
    engine.RunFrames(5);
    EXPECT_LT(Offset(), -3.0f);
    EXPECT_GT(Offset(), -20.0f) << "it resists";
    engine.RunFrames(60);
    EXPECT_NEAR(Offset(), 0.0f, 0.001f);
    heard.clear();
    engine.RunFrames(5);
    EXPECT_TRUE(heard.empty()) << "it rests";

    // A list that became shorter.
    content->SetAnchoredPosition({0.0f, 100.0f});
    content->SetSize(Axis::Vertical, 60.0f);
    engine.RunFrames(60);
    EXPECT_NEAR(Offset(), 20.0f, 0.001f);
    content->SetSize(Axis::Vertical, 10.0f);
    engine.RunFrames(60);
    EXPECT_NEAR(Offset(), 0.0f, 0.001f);

    view->SetLimit(ScrollLimit::Hard);
    content->SetAnchoredPosition({0.0f, -30.0f});
    engine.RunFrame();
    EXPECT_NEAR(Offset(), 0.0f, 0.001f);
}

TEST_F(ScrollViewTest, ListenersHearOncePerFrameWhoeverMovedIt) {
    engine.RunFrames(3);
    EXPECT_EQ(heard, std::vector<float>());
    content->SetAnchoredPosition({0.0f, 50.0f});
    view->SetNormalizedPosition(Axis::Vertical, 0.25f);
    EXPECT_EQ(Offset(), 75.0f);
    EXPECT_EQ(heard, std::vector<float>()) << "not inside the setter";
    engine.RunFrames(3);
    EXPECT_EQ(std::exchange(heard, {}), std::vector{0.25f});

    view->Scrolled().Add(BoundEvent<Vector2>::Listener([this](Vector2) { view->SetNormalizedPosition({0.0f, 1.0f}); }));
    view->SetNormalizedPosition(Axis::Vertical, 0.5f);
    engine.RunFrames(3);
    EXPECT_EQ(heard, (std::vector{0.5f, 1.0f})) << "a listener may move it";
}

TEST_F(ScrollViewTest, ItTakesDragsFromItsButtonsAndLeavesThemTheirClicks) {
    int clicks = 0;
    const Ref<Button> button = AddWidget<Button>({0.0f, 0.0f, 40.0f, 140.0f}, &content->Owner());
    button->Clicked().Add(BoundEvent<>::Listener([&] { ++clicks; }));
    Play("touch 20 20");
    EXPECT_EQ(clicks, 1);
    Play("drag 20 10 to 20 30 in 5");
    EXPECT_EQ(clicks, 1);
    EXPECT_GT(Offset(), 5.0f);
}

TEST_F(ScrollViewTest, ScrollbarsShowAndMoveIt) {
    const Ref<Scrollbar> bar = AddWidget<Scrollbar>({50.0f, 0.0f, 10.0f, 40.0f});
    bar->SetDirection(SlideDirection::BottomToTop);
    view->SetScrollbar(Axis::Vertical, bar);
    engine.RunFrame();
    EXPECT_EQ(bar->Value(), 1.0f);
    EXPECT_NEAR(bar->HandleSize(), 40.0f / 140.0f, 0.001f);
    bar->SetValue(0.0f);
    EXPECT_EQ(Offset(), 100.0f);
}

TEST_F(ScrollViewTest, TheWheelMovesItNoFurtherThanItsEnds) {
    const auto turn = [this](float notches) {
        InputState::Get().Push({.kind = InputEvent::Kind::Pointer, .position = {20.0f, 20.0f}});
        InputState::Get().Push({.kind = InputEvent::Kind::Wheel, .position = {0.0f, notches}});
        engine.RunFrame();
        return Offset();
    };
    EXPECT_EQ(turn(1.0f), 0.0f);
    const float step = turn(-1.0f);
    EXPECT_GT(step, 0.0f);
    EXPECT_NEAR(turn(-100.0f), 100.0f, 0.01f);
    EXPECT_NEAR(turn(1.0f), 100.0f - step, 0.01f);
}

} // namespace
} // namespace engine
