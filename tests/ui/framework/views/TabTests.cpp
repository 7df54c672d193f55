/*
 * Tests the components that switch between contents: tabs, tabs with marks or a delay, tabs that
 * load prefabs, toggle buttons and serial steps. Each test writes its screen as template text,
 * which the fixture saves as a prefab, loads and instantiates, so the wiring between buttons and
 * components is tested as well. Clicks or direct calls then change the selection, and the names of
 * the active children tell which content is visible.
 */
#include "engine/canvas/Label.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/content/Resources.h"
#include "engine/objects/Engine.h"
#include "engine/objects/Instantiate.h"
#include "tests/engine/platform/TemporaryFolder.h"
#include "ui/framework/views/SerialContentsViews.h"
#include "ui/framework/views/SubTabViews.h"
#include "ui/framework/views/SubTabViewsByPrefabParts.h"

#include <gtest/gtest.h>

namespace game {

using engine::GameObject;
using engine::Ref;

class TabTest : public testing::Test {
protected:
    // The templates name their components as text, so the classes are registered before the first
    // one is loaded.
    TabTest() { engine::Classes::RegisterListed(); }

    // Writes a Page prefab next to the screen, for tabs that load their content by that name. The
    // folder must be set before the load, which finds the prefab by its bare name.
    Ref<GameObject> Make(const std::string& text) {
        m_folder.Write("Page.prefab", "object Page { View {} }");
        m_folder.Write("Screen.prefab", text);
        engine::Resources::SetFolders({m_folder.Path()});
        return engine::Instantiate(engine::Resources::Load<GameObject>("Screen"));
    }
    static void Click(const Ref<GameObject>& screen, std::string_view name) {
        screen->FindByName(name)->GetComponent<engine::Button>()->Click();
    }
    // Joins the names of the active direct children without a separator, in child order. Two
    // visible contents A and B would give "AB", so comparing with one name also proves that the
    // others are hidden.
    static std::string Visible(const Ref<GameObject>& parent) {
        std::string names;
        for (const Ref<GameObject>& child : parent->Children())
            if (child->IsActive()) names += child->Name();
        return names;
    }

    // Declared before the engine and therefore destroyed after it, so the prefab files exist as
    // long as the engine does.
    TemporaryFolder m_folder;
    engine::Engine m_engine;
};

TEST_F(TabTest, ShowTheContentOfTheChosenOne) {
    const Ref<GameObject> screen = Make(R"(object Screen {
        View {}
        SubTabViews { tabs = @Tabs, contents = @Contents, selectFirst = true }
        object Tabs {
            object One { Button { m_onClick = [@/:SubTabViews.OnClickButton(@Tabs/One)] } }
            object Two { Button { m_onClick = [@/:SubTabViews.OnClickButton(@Tabs/Two)] } }
        }
        object Contents { object Plain {} object Page { View {} } }
    })");
    // Plain has no View and Page has one: the tabs must handle both, by activating the first and
    // by really showing the second.
    const Ref<GameObject> contents = screen->FindByPath("Contents");
    screen->GetComponent<View>()->Show(Tween::No);
    EXPECT_EQ(Visible(contents), "Plain");
    screen->FindByPath("Tabs/Two")->GetComponent<engine::Button>()->Click();
    EXPECT_EQ(Visible(contents), "Page");
    EXPECT_TRUE(contents->Child(1)->GetComponent<View>()->IsShown());
    screen->GetComponent<SubTabViews>()->SetDeselect();
    EXPECT_EQ(Visible(contents), "");
}

TEST_F(TabTest, MayBeginWithTheFirstOnlyOnce) {
    const Ref<GameObject> screen = Make(R"(object Screen {
        SubTabViews { tabs = @Tabs, contents = @Contents }
        object Tabs {
            object One { Button { m_onClick = [@/:SubTabViews.OnClickButton(@One)] } }
            object Two { Button { m_onClick = [@/:SubTabViews.OnClickButton(@Two)] } }
        }
        object Contents { object A {} object B {} }
    })");
    // The screen has no View here, so the test itself calls the methods that would answer an
    // appearance, and passes the flag for the first one.
    const auto tabs = screen->GetComponent<SubTabViews>();
    const auto afterAppearing = [&](void (SubTabViews::*appear)(bool), bool first) {
        (*tabs.*appear)(first);
        return Visible(screen->FindByName("Contents"));
    };
    EXPECT_EQ(afterAppearing(&SubTabViews::SelectFirstOnce, true), "A");
    Click(screen, "Two");
    EXPECT_EQ(afterAppearing(&SubTabViews::SelectFirstOnce, false), "B");
    // Without the flag both methods keep the tab chosen by the click; with it, the last call goes
    // back to A although B was selected.
    EXPECT_EQ(afterAppearing(&SubTabViews::SelectFirstOnceAndCurrentOther, false), "B");
    EXPECT_EQ(afterAppearing(&SubTabViews::SelectFirstOnceAndCurrentOther, true), "A");
}

TEST_F(TabTest, LookDifferentWhileTheyAreChosen) {
    const Ref<GameObject> screen = Make(R"(object Screen {
        View {}
        SubTabViewsWithOptions {
            tabs = @Tabs, selectFirst = true, deltaY = -5, selectedLocalScale = (2, 2, 2)
            normalTextColor = #00ff00, selectedTextColor = #ff0000, normalSpriteColor = #0000ff
        }
        object Tabs {
            object One { Button { m_onClick = [@/:SubTabViewsWithOptions.OnClickButton(@One)] } object Text { Label {} } }
            object Two { Button { m_onClick = [@/:SubTabViewsWithOptions.OnClickButton(@Two)] } object Text { Label {} } }
        }
    })");
    // Takes the scale as the sign of the chosen tab and checks that the other marks agree with it.
    // A chosen tab has red text at height 0, any other has green text at -5. The button's red part
    // is 1 when chosen and 0 under the blue normalSpriteColor.
    const auto isMarked = [&](std::string_view name) {
        const Ref<GameObject> tab = screen->FindByName(name);
        const auto label = tab->GetComponentInChildren<engine::Label>();
        const bool isLarge = tab->LocalScale().x == 2;
        EXPECT_EQ(label->GetColor().r, isLarge ? 1 : 0);
        EXPECT_EQ(label->Place().AnchoredPosition().y, isLarge ? 0 : -5);
        EXPECT_EQ(tab->GetComponent<engine::Button>()->Colors().normal.r, isLarge ? 1 : 0);
        return isLarge;
    };
    screen->GetComponent<View>()->Show(Tween::No);
    // The && stops at the first false, so the checks inside isMarked run for the second tab only
    // if the first one is marked.
    EXPECT_TRUE(isMarked("One") && !isMarked("Two"));
    Click(screen, "Two");
    EXPECT_TRUE(isMarked("Two") && !isMarked("One"));
}

TEST_F(TabTest, MayTakeTurns) {
    const Ref<GameObject> screen = Make(R"(object Screen {
        View {}
        object Tabs {
            SubTabViewsWithTween { tabs = @Tabs, contents = @Contents, selectFirst = true, switchDelay = 0.5 }
            object One { Button { m_onClick = [@Tabs:SubTabViewsWithTween.OnClickSwitchPanel(@One)] } }
            object Two { Button { m_onClick = [@Tabs:SubTabViewsWithTween.OnClickSwitchPanel(@Two)] } }
        }
        object Contents { object A { View {} } object B { View {} } }
    })");
    const Ref<GameObject> contents = screen->FindByPath("Contents");
    screen->GetComponent<View>()->Show(Tween::No);
    EXPECT_EQ(Visible(contents), "A");
    Click(screen, "Two");
    // Two frames of 0.1 seconds make 0.2, less than the delay of 0.5, so the switch to Two is
    // still pending when One is clicked.
    m_engine.RunFrames(2, 0.1);
    Click(screen, "One");
    EXPECT_EQ(Visible(contents), "A");
    // Six more frames bring the time since the first click to 0.8 seconds, past the delay.
    m_engine.RunFrames(6, 0.1);
    EXPECT_EQ(Visible(contents), "B") << "the click in between changes nothing";
}

TEST_F(TabTest, AButtonFoldsAViewAway) {
    // Fold lies in Bar and Bar in Panel, so a depth of 2 leads from the button up to the panel's
    // View.
    const Ref<GameObject> screen = Make(R"(object Screen {
        object Open { Button {} ToggleView { targetView = @Panel:View } }
        object Panel { View {} object Bar { object Fold { Button {} ToggleParentView { depth = 2 } } } }
    })");
    const auto panel = screen->FindByName("Panel")->GetComponent<View>();
    m_engine.RunFrame();
    EXPECT_FALSE(panel->IsShown());
    // The panel starts hidden, so the clicks show, hide, show and hide it. Open comes twice at the
    // end because the same button must also be able to hide what it has shown.
    for (const std::string_view button : {"Open", "Fold", "Open", "Open"}) {
        const bool wasShown = panel->IsShown();
        Click(screen, button);
        m_engine.RunFrame();
        EXPECT_EQ(panel->IsShown(), !wasShown) << button;
    }
}

TEST_F(TabTest, MakeTheirContentsWhenTheyAreFirstChosen) {
    const Ref<GameObject> screen = Make(R"(object Screen {
        SubTabViewsByPrefabParts {
            tabs = @Tabs, content = @Content
            tabAndPrefabs = [{ tab = @One, prefab = "Page" } { tab = @Two, prefab = "Page" }]
        }
        object Tabs { object One {} object Two {} }
        object Content {}
        object Marks {
            SubTabViewsSelectedObject { selected = [@First, @Second] }
            object First { active false }
            object Second { active false }
        }
    })");
    const auto tabs = screen->GetComponent<SubTabViewsByPrefabParts>();
    const Ref<GameObject> content = screen->FindByPath("Content");
    tabs->Select(tabs->GetTabIndexByName("Two"));
    tabs->Select(0);
    tabs->Select(1);
    // Three selections make two pages, as the second visit to Two uses its page again. The
    // children stand in the order they were first chosen: child 0 belongs to Two and child 1 to
    // One.
    EXPECT_EQ(content->ChildCount(), 2U);
    EXPECT_TRUE(content->Child(0)->IsActive());
    EXPECT_FALSE(content->Child(1)->IsActive());
    const Ref<GameObject> marks = screen->FindByName("Marks");
    EXPECT_EQ(Visible(marks), "Second");
    // The mark is found through the tab object: One is the first tab, so the first entry of the
    // selected list lights up.
    marks->GetComponent<SubTabViewsSelectedObject>()->SetSelected(screen->FindByName("One"));
    EXPECT_EQ(Visible(marks), "First");
}

TEST_F(TabTest, MayBeStepsThatFollowEachOther) {
    const Ref<GameObject> screen = Make("object Screen { SerialContentsViews { contents = @Steps } object Steps { "
                                        "object A {} object B {} object C {} } }");
    const auto steps = screen->GetComponent<SerialContentsViews>();
    steps->OpenContent(1);
    EXPECT_TRUE(steps->IsFirstStep());
    steps->OpenNextStep();
    steps->OpenNextStep();
    EXPECT_EQ(Visible(screen->Child(0)), "C");
    steps->OpenBeforeStep();
    steps->OpenBeforeStep();
    // From C two steps back reach A; this third one has nowhere to go and must leave A open.
    steps->OpenBeforeStep();
    EXPECT_EQ(Visible(screen->Child(0)), "A");
    EXPECT_FALSE(steps->OpenContent(3));
}

} // namespace game
