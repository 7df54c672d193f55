/*
 * Exercises helper functions that screens share: colour text, finding and closing open views,
 * placing one box against another and blocking buttons. The view helpers work on what is open at
 * the moment, so a view has to be opened before it can be found. The placing helpers depend on the
 * screen's size, which the fixture fixes beforehand.
 */
#include "ui/framework/ViewFunctions.h"

#include "engine/draw/device/Screen.h"
#include "tests/ui/framework/making/ViewFixture.h"

using namespace game;
using engine::CanvasRect;
using engine::GameObject;
using engine::Ref;
using engine::Vector2;

namespace {

class ViewFunctionsTest : public ViewTest {
protected:
    ViewFunctionsTest() {
        // Canvases take over the new size in UpdateAll. Without it the limits used for staying in
        // the screen would belong to another size; here they are 360 to either side of the centre.
        engine::Screen::SetSize(720, 1280);
        engine::Canvas::UpdateAll();
    }

    // Boxes hang directly on the interface's canvas, so their anchored positions can be compared
    // with one another.
    static Ref<GameObject> MakeBox(const Vector2& position, const Vector2& size) {
        const Ref<GameObject> box = GameObject::Make("Box", UI::Manager::transformOfCanvas());
        CanvasRect::Of(*box).SetSize(size);
        CanvasRect::Of(*box).SetAnchoredPosition(position);
        return box;
    }
};

TEST(ColorTextTest, ReadsAndWritesHexadecimalDigits) {
    // Eight digits include alpha: hexadecimal 80 is 128 of 255. With six digits the result equals
    // that of the plain number.
    EXPECT_EQ(SundriesFunc::HexToColor("#FF000080"), engine::Color(1.0f, 0.0f, 0.0f, 128.0f / 255.0f));
    EXPECT_EQ(SundriesFunc::HexToColor("0x00ff00"), SundriesFunc::HexToColor(0x00FF00u));
    EXPECT_THROW(SundriesFunc::HexToColor("#FF0"), engine::Error);
    // Alpha, 7 here, is dropped, and 10 is padded to two digits, 0A.
    EXPECT_EQ(SundriesFunc::ColorToHex({255, 10, 0, 7}), "FF0A00");
}

TEST_F(ViewFunctionsTest, FindsOpenViewsByTheNameOfTheirClass) {
    const Ref<Room> room = engine::Instantiate(engine::Resources::Load<Room>("UI/Room"));
    room->Open(Tween::No);
    EXPECT_EQ(SundriesFunc::FindUIView("Room"), room);
    EXPECT_FALSE(SundriesFunc::FindUIView("Popup"));
    EXPECT_FALSE(SundriesFunc::FindUIView("NoClassAtAll"));
    // Two kinds of nothing: an unknown class gives an empty list, a known class without open views
    // gives no list at all. A caller has to check for the list before using its value.
    EXPECT_TRUE(SundriesFunc::FindUIViews("NoClassAtAll").value().empty());
    EXPECT_FALSE(SundriesFunc::FindUIViews("Popup")) << "a class without an open view gives no list";
    EXPECT_EQ(SundriesFunc::FindUIView(Ref<GameObject>(&room->Owner())), room);
    EXPECT_EQ(SundriesFunc::FindUIViews("Room").value().size(), 1u);

    const Ref<GameObject> button = GameObject::Make("Close", &room->Owner());
    // The view is looked for among the button's parents, so the object without a parent closes
    // nothing.
    EXPECT_TRUE(SundriesFunc::CloseParentViewController(button, Tween::No));
    EXPECT_FALSE(SundriesFunc::FindUIView("Room"));
    EXPECT_FALSE(SundriesFunc::CloseParentViewController(GameObject::Make("Lost")));
}

TEST_F(ViewFunctionsTest, PlacesOneThingOverAnother) {
    const Ref<GameObject> tooltip = MakeBox({}, {200.0f, 100.0f});
    const Ref<GameObject> button = MakeBox({300.0f, 50.4f}, {40.0f, 20.0f});
    EXPECT_TRUE(SundriesFunc::SetTargetPosition(tooltip, button));
    // The position is rounded to whole units, 50.4 to 50.
    EXPECT_EQ(CanvasRect::Of(*tooltip).AnchoredPosition(), (Vector2{300.0f, 50.0f}));
    // (1, 1) means the button's upper right corner: 300 + 40 / 2 = 320 and 50.4 + 20 / 2 = 60.4,
    // rounded to 60.
    EXPECT_EQ(SundriesFunc::GetTargetPosition(tooltip, button, {1.0f, 1.0f}), (Vector2{320.0f, 60.0f}));
    // At x 320 the tooltip, 200 wide, would reach 420 and leave the screen at 360, so it moves
    // back to 360 - 100 = 260. Its top at 60 + 50 = 110 fits, and y stays.
    EXPECT_EQ(SundriesFunc::GetTargetPosition(tooltip, button, {1.0f, 1.0f}, StayInScreen::Yes),
              (Vector2{260.0f, 60.0f}));
    EXPECT_FALSE(SundriesFunc::SetTargetPosition(tooltip, nullptr));
}

TEST_F(ViewFunctionsTest, ABlockedButtonMayKeepItsLook) {
    const auto button = MakeBox({}, {10.0f, 10.0f})->AddComponent<engine::Button>();
    SundriesFunc::SetButtonInteractable(button, false, BlockedLook::Unchanged);
    EXPECT_FALSE(button->IsInteractable());
    // White as the disabled colour adds no tint, which keeps the button's look. Enabling it puts
    // the default disabled colour back, so a later ordinary block is visible again.
    EXPECT_EQ(button->Colors().disabled, engine::Color::White());
    SundriesFunc::SetButtonInteractable(button, true, BlockedLook::Unchanged);
    EXPECT_TRUE(button->IsInteractable());
    EXPECT_EQ(button->Colors().disabled, engine::ControlColors().disabled);
}

} // namespace
