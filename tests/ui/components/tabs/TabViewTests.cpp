/*
 * Selects tabs by click, name and index and looks at what each selection shows or hides. A tab and
 * its content belong together by their position among the children, and the content may be a ready
 * object, a view made from a prefab or an entry chosen by the stage. Option components on the same
 * object react to the same selection. They are asked about each tab in turn, so with lists shorter
 * than the tabs the later tab has the last word.
 */
#include "engine/canvas/Canvas.h"
#include "tests/ui/components/ComponentFixture.h"
#include "ui/components/tabs/TabView.h"
#include "ui/parts/stages/TabContentsFromStageType.h"

using namespace game;

namespace {

class TabViewTest : public ComponentFixture {
protected:
    // Gives the indices 0 Medals, 1 Items and 2 RareItems. Medals is inactive, and the button of
    // RareItems sits on a child, so the click has to name the tab and can't rely on the button's
    // own object.
    static constexpr const char* Tabs = R"(object Tabs {
        object Medals { active false, Button { m_onClick = [@/:TabView.OnClickTab(@Medals)] } }
        object Items { Button { m_onClick = [@/:TabView.OnClickTab(@Items)] } }
        object RareItems { object Face { Button { m_onClick = [@/:TabView.OnClickTab(@RareItems)] } } }
    })";
};

TEST_F(TabViewTest, SwitchesEachKindOfContentInItsOwnWay) {
    Make(std::string(Tabs) + R"(
        TabViewByContents { tabs = @Tabs, contents = @Contents, resetWhenCreated = true }
        object Contents {
            object Page { View {} }
            object Running { Canvas {} TabViewContent_HasChildCanvas {} }
            object Plain {}
        })");
    const auto tabs = Part<TabViewByContents>();
    // Each kind is switched differently: a view by being shown, Running by its canvas, a plain
    // object by its activity. Running itself must stay active throughout, hence the check at every
    // call.
    const auto shown = [&] {
        EXPECT_TRUE(Object("Running")->IsActive());
        return std::string(Part<View>("Page")->IsShown() ? "Page" : "") +
               (Part<engine::Canvas>("Running")->IsEnabled() ? "Running" : "") +
               (Object("Plain")->IsActive() ? "Plain" : "");
    };
    EXPECT_EQ(shown(), "");
    tabs->OnClickFirstTab();
    EXPECT_EQ(shown(), "Running") << "the first tab is inactive";
    // A part of the name is enough: "Rare" finds RareItems, whose index 2 belongs to Plain.
    tabs->OnClickTabByName("Rare");
    EXPECT_EQ(shown(), "Plain");
    // Unlike the first-tab click, an index also reaches the inactive Medals. The indices -1 and 3
    // and the unknown name that follow are refused and leave Page selected.
    tabs->OnClickTabByIndex(0);
    for (const std::int32_t index : {-1, 3}) {
        EXPECT_FALSE(tabs->SetTabByIndex(index));
        EXPECT_FALSE(tabs->isExists(index));
    }
    tabs->OnClickTabByName("Souls");
    EXPECT_EQ(shown(), "Page");
    tabs->Deselect();
    EXPECT_EQ(shown(), "");
    EXPECT_FALSE(tabs->GetSelectContentTransform());
}

TEST_F(TabViewTest, MakesAViewAtItsTabsFirstSelection) {
    m_folder.Write("Own/Page.prefab", "object Page { View {} }");
    Make(std::string(Tabs) + R"(
        TabViewByPrefabParts { tabs = @Tabs, contents = @Contents, prefabs = [{ prefab = "Page" }, { prefab = "Page" }] }
        TabViewWithOption_ShowObject { showWhenSelected = [@First, @Later] }
        TabViewWithOption_ShowCanvas { elements = [{}, { m_ShowCanvases = [@Old], m_HideCanvases = [@New] }] }
        object Contents {} object First {} object Later {} object Old { Canvas {} } object New { Canvas {} })");
    // Starts disabled so that its being enabled at the end must come from the option.
    Part<engine::Canvas>("New")->SetEnabled(false);
    for (const std::int32_t index : {1, 2, 1})
        Part<TabView>()->OnClickTabByIndex(index);
    // Tab 1 is chosen twice but its view is made once, and tab 2 has no prefab, so a single child
    // remains.
    ASSERT_EQ(Object("Contents")->ChildCount(), 1u);
    EXPECT_TRUE(Part<View>("Page")->IsShown());
    EXPECT_FALSE(Object("First")->IsActive());
    EXPECT_FALSE(Object("Later")->IsActive()) << "the last tab decides on the object that it shares";
    // Tab 1 would show Old and hide New. Tab 2 falls back to the same last element, is not
    // selected and comes after it, so it reverses both.
    EXPECT_FALSE(Part<engine::Canvas>("Old")->IsEnabled());
    EXPECT_TRUE(Part<engine::Canvas>("New")->IsEnabled());
}

TEST_F(TabViewTest, AStagesTabsShowWhatItsKindHas) {
    Make(std::string(Tabs) + R"(
        TabViewByContentsStage { tabs = @Tabs, tabContentsFrom = @/ }
        TabContentsFromStageType { datas = [{ stageType = All, contents = [@Own, @Friends] }] }
        object Own {} object Friends {})");
    // The stage decides which contents the tabs have, so it is set before a tab is selected. The
    // entry for All applies to this default stage.
    Part<TabContentsFromStageType>()->Set(std::make_shared<StageData>());
    // Two contents serve three tabs; tab 2 has none, and selecting it hides both.
    for (const auto& [tab, own, friends] : {std::tuple(1, false, true), {0, true, false}, {2, false, false}}) {
        Part<TabView>()->SetSelected(tab);
        EXPECT_EQ(Object("Own")->IsActive(), own) << tab;
        EXPECT_EQ(Object("Friends")->IsActive(), friends) << tab;
    }
}

} // namespace
