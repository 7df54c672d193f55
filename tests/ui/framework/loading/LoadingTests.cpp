/*
 * Shows and hides loading indicators and the loading screen and counts the callbacks they owe to
 * their callers. Requests are kept by name, and what is visible follows from the requests still
 * open. Showing an indicator also blocks touches, which must be given back at the end. Animated
 * indicators and the screen finish over frames, so their callers are told later. The screen
 * additionally depends on the view table and the table of tips, which have to be in place before
 * it is requested.
 */
#include "engine/objects/Instantiate.h"
#include "tables/GTableMng.h"
#include "tables/localize/LocalizeText.h"
#include "tests/ui/framework/making/ViewFixture.h"
#include "tests/ui/framework/views/RecordingViews.h"
#include "ui/framework/loading/LoadingScreen.h"

using namespace game;
using engine::Ref;

namespace {

class LoadingTest : public ViewTest {
protected:
    /// The loading screens of later tests would show this one's tips.
    ~LoadingTest() override { GTableMng::Instance().Finalization(); }

    // Asks for the manager at each call, because a test may destroy the interface and build a new
    // one, and a kept reference would then dangle.
    LoadingManager& Loading() { return *UI::Manager::loadingManager(); }
};

TEST_F(LoadingTest, TheIndicatorStaysAsLongAsAnybodyNeedsIt) {
    int calls = 0;
    // The callback runs for each request, even if nothing visible changes: three shows and three
    // hides make 6.
    const auto count = [&calls] { ++calls; };
    EXPECT_FALSE(Indicator()->IsVisible());
    EXPECT_TRUE(Loading().ShowLoadingIndicator("a", count));
    // Requests of one name are counted, so "a" shown twice has to be hidden twice. The result
    // tells whether visibility changed: true for the first show and the last hide, false for those
    // between.
    EXPECT_FALSE(Loading().ShowLoadingIndicator("a", count));
    EXPECT_FALSE(Loading().ShowLoadingIndicator("b", count));
    EXPECT_FALSE(TakesTouches());
    EXPECT_FALSE(Loading().HideLoadingIndicator("a", count));
    EXPECT_FALSE(Loading().HideLoadingIndicator("b", count));
    EXPECT_TRUE(Indicator()->IsVisible());
    EXPECT_TRUE(Loading().HideLoadingIndicator("a", count));
    EXPECT_FALSE(Indicator()->IsVisible());
    EXPECT_TRUE(TakesTouches());
    EXPECT_EQ(calls, 6);
}

TEST_F(LoadingTest, TheIndicatorIsOutOfSightWhileAnybodyWantsThat) {
    // These requests are kept apart from the shows and work even before there is an indicator to
    // hide. Again the result means a visible change: false now, as nothing was shown, and true
    // when "form", the last one, is removed.
    EXPECT_FALSE(Loading().AddInvisibleLoadingIndicator("box"));
    EXPECT_TRUE(Loading().ShowLoadingIndicator("a"));
    EXPECT_FALSE(Indicator()->IsVisible());
    EXPECT_FALSE(Loading().AddInvisibleLoadingIndicator("form"));
    EXPECT_FALSE(Loading().RemoveInvisibleLoadingIndicator("box"));
    EXPECT_TRUE(Loading().RemoveInvisibleLoadingIndicator("form"));
    EXPECT_TRUE(Indicator()->IsVisible());
    EXPECT_TRUE(Loading().AddInvisibleLoadingIndicator("box"));
    Loading().ResetLoadingIndicator();
    // The reset has dropped the show and the wish to be invisible alike, so removing "box" brings
    // nothing back.
    EXPECT_FALSE(Loading().RemoveInvisibleLoadingIndicator("box"));
    EXPECT_FALSE(Indicator()->IsVisible());
}

TEST_F(LoadingTest, EachDotIsLitInItsTurnOfRealTime) {
    Loading().ShowLoadingIndicator("a");
    // With the game's time stopped, the dots can move on by real time alone.
    engine::Clock::SetTimeScale(0.0f);
    std::string lit;
    for (int i = 0; i < 4; ++i) {
        m_engine.RunFrame(1.0);
        lit += Indicator()->Owner().FindByName("Dot1")->IsActiveSelf() ? '1' : '-';
        lit += Indicator()->Owner().FindByName("Dot2")->IsActiveSelf() ? '2' : '-';
    }
    // Two characters stand for a frame: -2, 1-, -2, 1-. One dot is lit at a time, and the order
    // repeats after two frames.
    EXPECT_EQ(lit, "-21--21-");
}

TEST_F(LoadingTest, TheIndicatorInTheInterfaceGivesTouchesBack) {
    using Object = LoadingManager::Object;
    const Ref<UILoadingIndicator> indicator = Loading().uiloadingIndicator();
    // Found before the move, because afterwards the ring hangs below the main interface and no
    // longer below its indicator.
    const Ref<engine::GameObject> ring = indicator->Owner().FindByName("Ring");
    Loading().ShowLoadingIndicatorOrScreen(Object::UIIndicator, "a");
    EXPECT_FALSE(TakesTouches());
    // Moving the indicator into the interface ends the block on touches though it is still shown.
    // Hiding it returns the ring to its former parent.
    indicator->SetParent(UI::Manager::main());
    EXPECT_TRUE(TakesTouches());
    EXPECT_EQ(ring->Parent(), UI::Manager::main()->Root());
    Loading().HideLoadingIndicatorOrScreen(Object::UIIndicator, "a");
    EXPECT_EQ(ring->Parent()->Name(), "UIIndicator");

    Loading().ShowLoadingIndicatorOrScreen(Object::UIIndicator, "a"); // nothing is made this time
    // A second round reuses the existing indicator and must not leave a block on touches behind.
    Loading().HideLoadingIndicatorOrScreen(Object::UIIndicator, "a");
    EXPECT_TRUE(TakesTouches());
}

TEST_F(LoadingTest, AnIndicatorThatComesBackWhileItGoesStaysAndLeavesNobodyWaiting) {
    static const engine::ClassTable* const classes[] = {&TwoFramePlayer::Class()};
    engine::Classes::Register(classes);
    // With withTween set, showing and hiding run through the animation player, so callbacks come
    // after frames and not within the call.
    m_folder.Write("Content/Busy.prefab", R"(object Busy {
        UILoadingIndicator { withTween = true, loadingAnimationPlayer = @Ring:TwoFramePlayer }
        object Ring { TwoFramePlayer {} }
    })");
    engine::Resources::SetFolders({m_folder.Path() + "/Content"});
    const auto busy = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Busy"));
    const auto indicator = busy->GetComponent<UILoadingIndicator>();
    int calls = 0;
    const auto count = [&calls] { ++calls; };
    // The qualified name calls the base class's own Show, without virtual dispatch.
    indicator->AbstractLoadingIndicator::Show("a", count);
    EXPECT_EQ(calls, 0) << "it moves first";
    m_engine.RunFrames(3);
    EXPECT_EQ(calls, 1);

    indicator->AbstractLoadingIndicator::Hide("a", count);
    m_engine.RunFrame();
    // The show arrives while the hide for "a" is still running. The indicator stays, yet both
    // callers are told: one call from before, one for the broken-off hide and one for "b" make 3.
    indicator->AbstractLoadingIndicator::Show("b", count);
    m_engine.RunFrames(4);
    EXPECT_EQ(calls, 3);
    EXPECT_TRUE(indicator->IsVisible());
    indicator->AbstractLoadingIndicator::Hide("b", count);
    m_engine.RunFrames(4);
    EXPECT_EQ(calls, 4);
    EXPECT_FALSE(indicator->IsVisible());
}

TEST_F(LoadingTest, TheLoadingScreenIsMadeAndDestroyedWithEachLoad) {
    engine::Classes::RegisterListed();
    int calls = 0;
    // Callers may wait for the callback before they go on, so it has to come even if there is no
    // screen to hide.
    Loading().HideLoadingScreen(Tween::Yes, [&calls] { ++calls; });
    EXPECT_EQ(calls, 1) << "without a screen too";
    Run(Loading().HideLoadingScreenAsync());

    // The load fails without a screen, but the routine still runs to its end and reports one
    // problem.
    Run(Loading().ShowLoadingScreenAsync("LobbyScene"));
    EXPECT_FALSE(Loading().loadingScreen());
    EXPECT_EQ(TakeProblems().size(), 1U) << "no table knows it yet";

    m_folder.Write("Content/UI/LoadingScreen.prefab", R"(object LoadingScreen {
        LoadingScreen { titleText = @Tip:LocalizeText }
        object Tip { Label {} LocalizeUIText {} }
    })");
    // The second line of the table gives the column types. For LobbyScene the pick is clear: row 1
    // has level 20 and row 3 names another scene, which leaves TIP_LOBBY.
    m_folder.Write("Content/Table/LoadingTip.csv", "Key,enterSceneName,battleType,level,imageType,image,title,desc\n"
                                                   "int,string,StageType,int,imageType,int,string,string\n"
                                                   "1,Common,999,20,0,0,TIP_FOR_MASTERS,\n"
                                                   "2,LobbyScene,999,1,0,0,TIP_LOBBY,\n"
                                                   "3,BattleScene,999,1,0,0,TIP_BATTLE,\n");
    m_folder.Write("Content/Table/ViewTable.asset", R"(ViewTable { m_Views = [
        { m_ItemName = "LoadingScreen", m_ResourcePath = "UI/LoadingScreen", m_IsBuiltIn = true }
    ] })");
    // The order matters: the old interface goes, the folders are changed, and the new interface
    // then starts with the view table from the new folder.
    engine::DestroyNow(&UI::Manager::Instance()->Owner());
    engine::Resources::SetFolders({m_folder.Path() + "/Content"});
    UI::Manager::Instance();
    // The inverse search field lets the rows be looked up by scene name rather than by key.
    ASSERT_TRUE(GTableMng::Instance().LoadAndAddTable(
        {.path = "Table/LoadingTip", .name = "LoadingTip", .inverseSearchField = "enterSceneName", .isBuiltIn = true}));
    Run(Loading().ShowLoadingScreenAsync("LobbyScene"));
    const Ref<LoadingScreen> screen = Loading().loadingScreen();
    ASSERT_TRUE(screen);
    EXPECT_TRUE(screen->IsShown());
    EXPECT_EQ(screen->Owner().GetComponentInChildren<LocalizeText>()->TextId(), "TIP_LOBBY");
    Loading().AddHideListener([&calls](bool) { ++calls; }, true);
    Run(Loading().HideLoadingScreenAsync());
    // One call comes from the hide without a screen at the start, the second from the listener.
    EXPECT_EQ(calls, 2);
    // The reference tests as false because the screen was destroyed with the end of the load, not
    // merely hidden.
    EXPECT_FALSE(screen);
}

} // namespace
