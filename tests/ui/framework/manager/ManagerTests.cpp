#include "assets/atlases/SpriteAtlasTables.h"
#include "camera/input/TouchReceiver.h"
#include "client/MainFrame.h"
#include "engine/canvas/CanvasRect.h"
#include "tests/ExpectedErrors.h"
#include "tests/client/RunningClient.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/motion/Fade.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

using engine::Ref;
using UI::EventSystemLayer;
using UI::Manager;

class Hall : public ViewControllerInMain {
    ENGINE_CLASS(Hall, ViewControllerInMain)
};
CLASS_TABLE(Hall)

class Dialog : public ViewControllerInModal {
    ENGINE_CLASS(Dialog, ViewControllerInModal)
};
CLASS_TABLE(Dialog)

/// The sample's own interface, with three scenes.
class ManagerTest : public RunningClient {
protected:
    ManagerTest() {
        static const engine::ClassTable* const classes[] = {&Hall::Class(), &Dialog::Class()};
        engine::Classes::Register(classes);
        m_folder.Write("Content/UI/Hall.prefab", "object Hall { Hall {} }");
        m_folder.Write("Content/UI/Dialog.prefab", "object Dialog { Dialog { transparent = true } }");
        m_folder.Write("Content/Table/ViewTable.asset", R"(ViewTable {
            m_DefaultDeepLinkInScene = [{ m_SceneName = "LobbyScene", m_DefaultDeepLink = "/Hall" }]
            m_Views = [
                { m_ItemName = "Hall", m_ResourcePath = "UI/Hall", m_IsBuiltIn = true }
                { m_ItemName = "Dialog", m_ResourcePath = "UI/Dialog", m_IsBuiltIn = true }
                { m_ItemName = "LoadingScreen", m_ResourcePath = "UI/LoadingScreen", m_IsBuiltIn = true }
                { m_ItemName = "MessageBox_Build", m_ResourcePath = "UI/MessageBox_Build", m_IsBuiltIn = true }
            ]
            m_Scenes = [{ m_ItemName = "LobbyScene", m_IsBuiltIn = true } { m_ItemName = "BattleScene", m_IsBuiltIn = true }]
        })");
        for (const char* scene : {"TitleScene", "LobbyScene", "BattleScene"})
            m_folder.Write("Content/Scenes/" + std::string(scene) + ".scene", "object Thing {}");
        ServeContent();
        Manager::Instance();
        m_engine.RunFrame();
    }

    void WaitForScene() {
        m_engine.RunFrame();
        WaitUntil([] { return !Manager::isVisibleLoadingScreen(); });
        m_engine.RunFrame();
    }

    void PressBackKey() { Play("key Escape\nwait 0.1s"); }
};

TEST_F(ManagerTest, TakesTouchesUnlessALayerIsOff) {
    struct Case {
        EventSystemLayer layer;
        bool force;
        bool isTaken;
    };
    for (const Case& each : {Case{EventSystemLayer::Loading, false, false},
                             Case{EventSystemLayer::Trigger, false, false}, Case{EventSystemLayer::UI, true, true}}) {
        Manager::EnableEventSystem(EventSystemLayer::Force, each.force);
        Manager::EnableEventSystem(each.layer, false);
        EXPECT_EQ(Manager::IsEnableTouch(), each.isTaken);
        Manager::EnableEventSystem(each.layer, true);
        Manager::EnableEventSystem(EventSystemLayer::Force, false);
        m_engine.RunFrame();
        EXPECT_TRUE(Manager::IsEnableTouch());
    }
}

TEST_F(ManagerTest, KnowsItsCanvasAndWhetherThePlayerIsThere) {
    CreateUIView<Hall>()->Open(Tween::No);
    EXPECT_TRUE(Manager::IsCurrentView(ViewStackType::Main, "Hall"));
    EXPECT_FALSE(Manager::IsCurrentView(ViewStackType::Modal, "Hall"));

    Manager::SetRenderModeOverlay();
    EXPECT_TRUE(Manager::IsRenderModeOverlay());
    Manager::SetRenderModeCamera();
    EXPECT_FALSE(Manager::IsRenderModeOverlay());

    engine::CanvasRect& panel = engine::CanvasRect::Of(*Manager::childTransformOfCanvas());
    panel.SetAnchors({0, 0}, {0.5f, 0.5f});
    Manager::SetDirtyCanvasBounds();
    m_engine.RunFrame();
    EXPECT_EQ(panel.AnchorMax(), engine::Vector2(1, 1));

    for (const bool isThere : {false, true}) {
        engine::Engine::SetPaused(!isThere);
        EXPECT_EQ(Manager::applicationFocus(), isThere);
    }
}

TEST_F(ManagerTest, HandsTheBackKeyToTheFrontmostStackAndAsksBeforeItQuits) {
    CreateUIView<Hall>()->Open(Tween::No);
    const Ref<Dialog> dialog = CreateUIView<Dialog>();
    dialog->Open(Tween::No);
    Manager::loadingManager()->ShowLoadingIndicator("Test");
    PressBackKey();
    EXPECT_TRUE(dialog);

    Manager::loadingManager()->HideLoadingIndicator("Test");
    PressBackKey();
    EXPECT_FALSE(dialog);
    EXPECT_FALSE(Manager::alert()->HasViewsInStack());

    PressBackKey();
    WaitUntil([] { return static_cast<bool>(Manager::GetPlaying<MessageBox>()); });
    EXPECT_TRUE(Manager::GetPlaying<Hall>());
}

TEST_F(ManagerTest, LoadsScenesOneAfterTheOtherAndOpensTheirViews) {
    Manager::EnableEventSystem(EventSystemLayer::Trigger, false); // as a script that is left before it allows touches
    TouchReceiver::disableAllReceiver = true;
    Manager::LoadSceneAsync("LobbyScene");
    Manager::LoadSceneAsync("BattleScene", {.deepLink = "/Dialog"});
    WaitForScene();
    EXPECT_EQ(engine::Scenes::Active().Name(), "BattleScene");
    EXPECT_EQ(Manager::prevSceneName(), "LobbyScene");
    EXPECT_TRUE(Manager::GetPlaying<Dialog>());
    EXPECT_FALSE(Manager::main()->needsToHaveFirstView());
    EXPECT_TRUE(Manager::IsEnableTouch() && !TouchReceiver::disableAllReceiver);

    Manager::GoToLastState();
    WaitForScene();
    EXPECT_EQ(Manager::curSceneName(), "LobbyScene");
    EXPECT_TRUE(Manager::GetPlaying<Hall>());
    EXPECT_TRUE(Manager::main()->needsToHaveFirstView());
}

TEST_F(ManagerTest, LoadsTheTablesOfItsBundlesUntilBothAreThere) {
    const std::string views = "Assets/Resources/ViewTable/ViewTable.asset";
    const std::string atlases = SpriteAtlasTable::ASSET_PATH_FOR_ASSETBUNDLE;
    ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/views", {{views, "ViewTable {}"}}));
    ASSERT_TRUE(engine::WriteBundleFile(m_folder.Path() + "/atlases", {{atlases, "SpriteAtlasTable {}"}}));

    ServeBundles(m_folder.Path(), {{"views", "views", {views}, {}}});
    MainFrame::InitializeManagersForViewTable();
    EXPECT_FALSE(Manager::isInitializedViewTableForAssetBundle());
    ServeBundles(m_folder.Path(), {{"views", "views", {views}, {}}, {"atlases", "atlases", {atlases}, {}}});
    MainFrame::InitializeManagersForViewTable();
    EXPECT_TRUE(Manager::isInitializedViewTableForAssetBundle());
}

TEST_F(ManagerTest, AMissingSceneLeadsToTheLobby) {
    const ExpectedErrors expected("NoScene");
    Manager::LoadSceneAsync("BattleScene");
    WaitForScene();
    Manager::loadingManager()->FadeOut(0.0f); // as the script did that asks for the scene
    Manager::LoadSceneAsync("NoScene", {.hideLoadingScreen = false});
    WaitForScene();
    const Ref<Hall> hall = Manager::GetPlaying<Hall>();
    EXPECT_TRUE(hall && Manager::IsEnableTouch());
    EXPECT_EQ(Manager::curSceneName(), "LobbyScene");

    // A script that asks at each arrival would else never let the player in.
    Manager::LoadSceneAsync("NoScene");
    Pass(1.0);
    EXPECT_TRUE(hall);
    EXPECT_FALSE(Manager::loadingManager()->fade()->Owner().IsActiveSelf());
}

TEST_F(ManagerTest, ALinkThatOpensNothingLeavesTheSceneItsOwnViews) {
    const ExpectedErrors expected("NoView"), alsoExpected("a parameter twice");
    for (const char* link : {"/NoView", "/NoView?a=1&a=2"}) {
        Manager::LoadSceneAsync("LobbyScene", {.deepLink = link, .resetManually = true});
        WaitForScene();
        EXPECT_TRUE(Manager::GetPlaying<Hall>()) << link;
    }
}

TEST_F(ManagerTest, GoesBackToTheTitleWithAFreshInterface) {
    Manager::LoadSceneAsync("LobbyScene");
    WaitForScene();
    const Ref<Manager> old = Manager::Instance();
    const auto making = CreateUIViewAsyncOperation<Dialog>::Start();
    Manager::ResetAndShowFirstSplash();
    m_engine.RunFrames(3);
    EXPECT_FALSE(old);
    EXPECT_FALSE(making->keepWaiting() || making->View());
    EXPECT_EQ(engine::Scenes::Active().Name(), "TitleScene");
    EXPECT_FALSE(Manager::Instance()->main()->HasViewsInStack());
    EXPECT_TRUE(Manager::lastViewControllerData().Get("LobbyScene", DeepLink::Main).empty());
}

TEST_F(ManagerTest, ABoxThatLeadsToTheTitleComesAlongIntoEachSceneButNotToTheTitle) {
    const auto isAsked = [] { return MessageBox::openedView() && MessageBox::openedView()->IsShown(); };
    for (const bool isAnswered : {false, true}) {
        MessageBox::ShowSelectionInBuild("Notice", "too late", "", [] { Manager::ResetAndShowFirstSplash(); }, "", {},
                                         {.outlivesScenes = true});
        WaitUntil(isAsked);
        Manager::LoadSceneAsync("BattleScene");
        WaitForScene();
        WaitUntil(isAsked);
        Pass(1.0);
        EXPECT_EQ(Manager::GetAllPlaying(MessageBox::Class()).size(), 1U);

        Manager::LoadSceneAsync("LobbyScene");
        m_engine.RunFrame();
        if (isAnswered) {
            WaitUntil(isAsked);
            MessageBox::openedView()->OnClickPositiveButton();
        } else {
            Manager::ResetAndShowFirstSplash(); // something else leads there
        }
        Pass(2.0);
        EXPECT_EQ(engine::Scenes::Active().Name(), "TitleScene");
        EXPECT_FALSE(MessageBox::openedView());
    }
}

} // namespace game
