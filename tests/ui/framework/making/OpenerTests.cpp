#include "engine/content/text/TextForm.h"
#include "engine/objects/Instantiate.h"
#include "tests/ui/framework/making/ViewFixture.h"
#include "ui/framework/making/BlockTooltipByItemType.h"
#include "ui/framework/making/CloseViewController.h"
#include "ui/framework/making/OpenViewController.h"
#include "ui/framework/making/OpenViewOperationController.h"

using namespace game;
using engine::Button;
using engine::GameObject;
using engine::Ref;

namespace {

class OpenerTest : public ViewTest {
protected:
    Ref<GameObject> Make(std::string_view text) {
        engine::AssetSource source;
        source.path = "Test.prefab";
        source.bytes = text;
        return engine::Instantiate(engine::TextForm::ReadTemplate(source));
    }
    void Click(const Ref<GameObject>& object, std::string_view name) {
        object->FindByName(name)->GetComponent<Button>()->Click();
    }
    static size_t OpenPopups() { return UI::Manager::modal()->GetAllPlaying(Popup::Class()).size(); }
};

TEST_F(OpenerTest, AButtonOpensItsViewOnceAtATime) {
    const auto scene = Make(R"(object Scene {
        object Plain { OpenViewController { viewName = "Popup" } object Button { Button {} } }
        object Blocker {
            BlockOpenViewController { viewName = "Other" }
            object List {
                BlockOpenViewControllers { items = [{ viewName = "Popup" }] }
                object Blocked { Button {} OpenViewController { viewName = "Popup" } }
            }
        }
        object WithParameters {
            Button {}
            OpenViewControllerWithParameters {
                viewName = "Room", parameters = [{ key = "x", value = "2" }, { key = "x", value = "3" }]
            }
        }
        object Wrong { Button {} OpenViewController { viewName = "Nowhere" } }
    })");
    Click(scene, "Button");
    Click(scene, "Button");
    Click(scene, "Blocked");
    WaitUntil([] { return OpenPopups() == 1; });
    Click(scene, "Button"); // the popup is there

    Click(scene, "WithParameters");
    WaitUntil([] { return UI::Manager::GetPlaying<Room>() != nullptr; });
    EXPECT_EQ(UI::Manager::GetPlaying<Room>()->parameters.at("x"), "2");
    EXPECT_EQ(OpenPopups(), 1U);
    UI::Manager::GetPlaying<Popup>()->Close();
    m_engine.RunFrame();
    Click(scene, "Button");
    WaitUntil([] { return OpenPopups() == 1; });
    Click(scene, "Wrong");
    EXPECT_EQ(TakeProblems().size(), 1U);
}

TEST_F(OpenerTest, AButtonClosesTheViewAroundIt) {
    const auto popup = Make("object Popup { Popup {} object Close { Button {} CloseViewController {} } }");
    popup->GetComponent<Popup>()->Open();
    m_engine.RunFrame();
    Click(popup, "Close");
    m_engine.RunFrame();
    EXPECT_FALSE(popup);
    EXPECT_FALSE(Make("object Alone { CloseViewController {} }")->GetComponent<CloseViewController>()->Close());
}

TEST_F(OpenerTest, AButtonFollowsItsDeepLink) {
    const auto scene = Make(R"(object Scene {
        object Soon { Button {} OpenViewByDeepLink { deeplink = "/Room?x=1" } }
        object AtOnce { Button {} OpenViewByDeepLink { deeplink = "/Room?x=2", isAsync = false } }
    })");
    const auto isShown = [](std::string_view x) {
        const auto room = UI::Manager::GetPlaying<Room>();
        return room && room->parameters.at("x") == x;
    };
    Click(scene, "Soon");
    WaitUntil([&] { return isShown("1"); });
    Click(scene, "AtOnce");
    EXPECT_TRUE(isShown("2"));
}

TEST_F(OpenerTest, CodeMaySayNoToALink) {
    const auto scene =
        Make("object Scene { object Link { Button {} OpenViewOperationController { viewName = \"/Room\" } } }");
    const auto opener = scene->Child(0)->GetComponent<OpenViewOperationController>();
    int asked = 0;
    opener->AddOperationListener(scene, [&asked](std::shared_ptr<bool> openView) -> engine::Routine {
        *openView = ++asked > 1;
        co_return;
    });
    Click(scene, "Link");
    Click(scene, "Link");
    m_engine.RunFrames(10, 0.1);
    EXPECT_EQ(MainPath(), "");
    Click(scene, "Link");
    WaitUntil([] { return MainPath() == "/Room"; });
    EXPECT_EQ(asked, 2);
}

TEST_F(OpenerTest, ButtonsInMaintenanceAreOff) {
    for (const bool isListed : {true, false}) {
        const std::string name = isListed ? "Listed" : "Other";
        m_folder.Write("Content/UI/" + name + ".prefab",
                       "object " + name + R"( { Popup {} object Shop { Button {} OpenViewController {}
                           BlockButtonControl { listMaintenanceParent = ["UI/Maintained/Listed"] } } })");
        m_folder.Write("Content/UI/Maintained/Listed.prefab", "object Listed { Popup {} }");
        engine::Resources::SetFolders({m_folder.Path() + "/Content"});
        const auto popup = engine::Instantiate(engine::Resources::Load<GameObject>("UI/" + name));
        const Ref<Popup> view = popup->GetComponent<Popup>();
        view->Open(Tween::No);
        m_engine.RunFrame();
        const Ref<GameObject> shop = popup->FindByName("Shop");
        EXPECT_EQ(shop->GetComponent<Button>()->IsInteractable(), !isListed);
        EXPECT_EQ(shop->GetComponent<OpenViewController>()->IsEnabled(), !isListed);
        view->OnBackPressed(true);
        m_engine.RunFrame();
        EXPECT_EQ(view != nullptr, isListed);
    }
}

TEST_F(OpenerTest, TooltipsAreBlockedByTheKindOfItem) {
    const auto isBlocked = [&](const std::string& fields, TableEnum::ItemType type) {
        return Make("object List { BlockTooltipByItemType { " + fields + " } }")
            ->GetComponent<BlockTooltipByItemType>()
            ->IsBlock(type);
    };
    constexpr TableEnum::ItemType one{1};
    constexpr TableEnum::ItemType other{2};
    EXPECT_TRUE(isBlocked("", one));
    EXPECT_FALSE(isBlocked("blockType = BlockSelectedType", one));
    EXPECT_TRUE(isBlocked("blockType = BlockSelectedType, itemTypes = [1]", one));
    EXPECT_FALSE(isBlocked("blockType = BlockSelectedType, itemTypes = [1]", other));
    EXPECT_TRUE(isBlocked("blockType = ShowOnlySelectedType", one));
    EXPECT_FALSE(isBlocked("blockType = ShowOnlySelectedType, itemTypes = [1]", one));
}

} // namespace
