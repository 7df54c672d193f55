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
    TabTest() { engine::Classes::RegisterListed(); }

    Ref<GameObject> Make(const std::string& text) {
        m_folder.Write("Page.prefab", "object Page { View {} }");
        m_folder.Write("Screen.prefab", text);
        engine::Resources::SetFolders({m_folder.Path()});
        return engine::Instantiate(engine::Resources::Load<GameObject>("Screen"));
    }
    static std::string Visible(const Ref<GameObject>& parent) {
        std::string names;
        for (const Ref<GameObject>& child : parent->Children())
            if (child->IsActive()) names += child->Name();
        return names;
    }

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
    const Ref<GameObject> contents = screen->FindByPath("Contents");
    screen->GetComponent<View>()->Show(Tween::No);
    EXPECT_EQ(Visible(contents), "Plain");
    screen->FindByPath("Tabs/Two")->GetComponent<engine::Button>()->Click();
    EXPECT_EQ(Visible(contents), "Page");
    EXPECT_TRUE(contents->Child(1)->GetComponent<View>()->IsShown());
    screen->GetComponent<SubTabViews>()->SetDeselect();
    EXPECT_EQ(Visible(contents), "");
}

TEST_F(TabTest, MakeTheirContentsWhenTheyAreFirstChosen) {
    const Ref<GameObject> screen = Make(R"(object Screen {
        SubTabViewsByPrefabParts {
            tabs = @Tabs, content = @Content
            tabAndPrefabs = [{ tab = @One, prefab = "Page" } { tab = @Two, prefab = "Page" }]
        }
        object Tabs { object One {} object Two {} }
        object Content {}
    })");
    const auto tabs = screen->GetComponent<SubTabViewsByPrefabParts>();
    const Ref<GameObject> content = screen->FindByPath("Content");
    tabs->Select(tabs->GetTabIndexByName("Two"));
    tabs->Select(0);
    tabs->Select(1);
    EXPECT_EQ(content->ChildCount(), 2U);
    EXPECT_TRUE(content->Child(0)->IsActive());
    EXPECT_FALSE(content->Child(1)->IsActive());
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
    steps->OpenBeforeStep();
    EXPECT_EQ(Visible(screen->Child(0)), "A");
    EXPECT_FALSE(steps->OpenContent(3));
}

} // namespace game
