/*
 * Checks where a tooltip stands, when it closes and what it shows. The tests put a target on the
 * canvas, open a tooltip for it directly, through an opener component or as a coroutine, then
 * move, destroy or deactivate the target and let time pass. A Ref that turns false is the sign
 * that the tooltip has been destroyed. The item tests build their tooltip from a small template
 * instead.
 */
#include "engine/canvas/Canvas.h"
#include "engine/draw/device/Screen.h"
#include "tables/localize/LocalizeText.h"
#include "tables/rows/ItemRows.h"
#include "tests/state/HoldersFixture.h"
#include "tests/ui/framework/notices/NoticeFixture.h"
#include "ui/framework/making/OpenToolTipController.h"
#include "ui/framework/notices/DetailToolTips.h"

using namespace game;
using engine::CanvasRect;
using engine::Ref;

namespace {

class ToolTipTest : public NoticeTest {
protected:
    // The frame runs after the target is placed, so a tooltip opened next meets a target that has
    // already been through one.
    ToolTip::TargetRef MakeTarget(engine::Vector2 place) {
        const auto object = engine::GameObject::Make("Target", UI::Manager::childTransformOfCanvas());
        CanvasRect& rect = CanvasRect::Of(*object);
        rect.SetAnchoredPosition(place);
        m_engine.RunFrame();
        return &rect;
    }
};

TEST_F(ToolTipTest, StandsBesideItsTargetInsideTheScreen) {
    const auto target = MakeTarget({-200.0f, 50.0f});
    const Ref<ToolTip> tooltip = ToolTip::Show(target, "title", "description");
    ASSERT_TRUE(tooltip);
    const CanvasRect& rect = CanvasRect::Of(tooltip->Owner());
    EXPECT_EQ(rect.Pivot(), (engine::Vector2{0.0f, 0.0f}));
    // The corner lies 50 right of and 50 above the target's position: -200 + 50 = -150 and 50 + 50
    // = 100. With its pivot at (0, 0) the tooltip grows up and to the right from there.
    EXPECT_EQ(rect.AnchoredPosition(), (engine::Vector2{-150.0f, 100.0f})) << "at the upper right corner";

    target->SetAnchoredPosition({-10000.0f, 50.0f});
    m_engine.RunFrames(2);
    const engine::Ref<engine::Canvas> canvas = UI::Manager::canvas();
    // The tooltip follows its target but stops at the left edge. That edge is half the canvas
    // width left of the middle, in canvas units: 1000 pixels at scale 2 would give -250.
    EXPECT_NEAR(rect.AnchoredPosition().x, -canvas->PixelRect().width / canvas->ScaleFactor() / 2.0f, 1.0f);
}

TEST_F(ToolTipTest, ATemplateMayNameItsTexts) {
    const auto target = MakeTarget({});
    const auto opener = target->Owner().AddComponent<OpenToolTipController>();
    opener->SetTitleText("HELP_RANK");
    opener->SetDescText("HELP_RANK_DESC");
    opener->ShowToolTip(target);
    EXPECT_TRUE(ToolTip::CloseToolTip());
    opener->ShowToolTip(target);
    // A null target leaves no tooltip open, so there is nothing for CloseToolTip to close.
    opener->ShowToolTip(nullptr);
    EXPECT_FALSE(ToolTip::CloseToolTip());
}

class ItemToolTipTest : public HoldersFixture {
protected:
    // Root and text of the added description are both the Skill object, so the test can look at
    // one object to see whether it is switched on.
    ItemToolTipTest()
        : HoldersFixture("ToolTipItem", R"(
            CanvasRect {}
            ToolTipItem { title = @Name, description = @Text, addDescriptionRoot = @Skill, addDescriptionText = @Skill }
            object Name { Label {} LocalizeMeshText {} }
            object Text { Label {} LocalizeMeshText {} }
            object Skill { Label {} LocalizeMeshText {} })") {}
};

TEST_F(ItemToolTipTest, TellsOfASkillOnlyWhereThereIsOne) {
    const auto target = CanvasRect::Find(*engine::GameObject::Make("Target", UI::Manager::childTransformOfCanvas()));
    // A copy, so that changing the skill below leaves the shared table row as it was.
    THItemList item = *GTableMng::Instance().Key2Item<THItemList>(20011);
    for (const std::int32_t skill : {1, 0}) {
        item.conditionSkillId = skill;
        const Ref<ToolTipItem> tooltip = ToolTipItem::OpenMine(target, item);
        ASSERT_TRUE(tooltip);
        EXPECT_EQ(tooltip->Owner().FindByName("Name")->GetComponent<LocalizeText>()->text(), "ITEM_SWORD");
        EXPECT_EQ(tooltip->Owner().FindByName("Skill")->IsActive(), skill != 0);
    }
}

TEST_F(ToolTipTest, ThereIsOneAndItGoesWithItsTarget) {
    const auto left = MakeTarget({-100.0f, 0.0f});
    const auto right = MakeTarget({100.0f, 0.0f});
    const Ref<ToolTip> first = ToolTip::Show(left, "", "first");
    const Ref<ToolTip> second = ToolTip::Show(right, "", "second");
    EXPECT_EQ(CanvasRect::Of(second->Owner()).Pivot().x, 1.0f) << "towards the middle of the screen";
    engine::DestroyNow(&left->Owner());
    // Gives the tooltips time to notice the lost target; the second one must outlive the target of
    // the first.
    Pass(0.5);
    EXPECT_FALSE(first);
    EXPECT_TRUE(second && second->IsShown()) << "the old one's target was not its own";
    engine::DestroyNow(&right->Owner());
    Pass(0.5);
    EXPECT_FALSE(second);
    EXPECT_FALSE(ToolTip::CloseToolTip());

    const auto cell = MakeTarget({});
    engine::AsyncStepExecutor::Start(ToolTip::ShowAsync(cell, "", "third"));
    Pass(0.5);
    EXPECT_TRUE(ToolTip::CloseToolTip());
    const Ref<ToolTip> last = ToolTip::Show(cell, "", "last");
    // Deactivating the target must end the tooltip just as destroying it does.
    cell->Owner().SetActive(false);
    Pass(0.5);
    EXPECT_FALSE(last) << "the cell is back in its pool";
}

} // namespace
