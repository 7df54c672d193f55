#include "tests/ui/framework/making/ViewFixture.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/LastViewControllerData.h"
#include "ui/framework/making/OpenAndWait.h"
#include "ui/framework/making/UntilClosed.h"
#include "ui/framework/making/ViewControllerMaker.h"
#include "ui/framework/making/ViewControllerWithData.h"
#include "ui/framework/motion/AbstractTweenPlayer.h"

using namespace game;
using engine::Ref;

namespace {

/// Takes longer than any test.
class SlowPlayer : public AbstractTweenPlayer {
    ENGINE_CLASS(SlowPlayer, AbstractTweenPlayer)

public:
    bool SetPlayedForward() override { return true; }
    bool SetPlayedReverse() override { return true; }
    engine::Routine PlayForwardByCoroutine() override { co_await engine::WaitSeconds(3600.0f); }
    engine::Routine PlayReverseByCoroutine() override { co_await engine::WaitSeconds(3600.0f); }
};
CLASS_TABLE(SlowPlayer)

struct ShelfData : IViewControllerData {
    std::string viewName() const override { return "Shelf"; }
    bool has() const override { return row > 0; }
    int row = 0;
};

class Shelf : public ViewControllerInWithData<ShelfData> {
    ENGINE_CLASS(Shelf, ViewControllerInWithData<ShelfData>)
};
CLASS_TABLE(Shelf)

class Notice : public ViewControllerInAlert {
    ENGINE_CLASS(Notice, ViewControllerInAlert)
};
CLASS_TABLE(Notice)

class ViewMakingTest : public ViewTest {};

TEST_F(ViewMakingTest, ViewsAreMadeOneAfterAnotherAndWaitHidden) {
    const auto first = CreateUIViewAsyncOperation<Room>::Start();
    const auto second = CreateUIViewAsyncOperation<ViewController>::Start("Popup");
    EXPECT_EQ(Indicator()->loadingCount(), 1U) << "the second waits";
    EXPECT_FALSE(TakesTouches());
    Wait(first);
    Wait(second);
    EXPECT_TRUE(first->View()->IsHidden());
    EXPECT_EQ(first->View()->viewName(), "Room");
    second->View()->Open();
    EXPECT_TRUE(UI::Manager::modal()->HasViewInStack(second->View()));
    WaitUntil([] { return Indicator()->loadingCount() == 0; });
    EXPECT_TRUE(TakesTouches());
}

TEST_F(ViewMakingTest, WhatCantBeMadeEndsWithoutAView) {
    const auto unknown = CreateUIViewAsyncOperation<Room>::Start("Nowhere");
    EXPECT_FALSE(unknown->keepWaiting());
    EXPECT_TRUE(unknown->IsError());
    const auto withoutTemplate = CreateUIViewAsyncOperation<Room>::Start("Ruin");
    const auto ofAnotherClass = CreateUIViewAsyncOperation<Popup>::Start("Room");
    Wait(withoutTemplate);
    Wait(ofAnotherClass);
    EXPECT_FALSE(withoutTemplate->View());
    EXPECT_FALSE(ofAnotherClass->View());
    EXPECT_FALSE(CreateUIView<Room>("Ruin"));
    EXPECT_EQ(TakeProblems().size(), 4U) << "a line for each";

    const auto next = CreateUIViewAsyncOperation<Room>::Start();
    Wait(next);
    EXPECT_TRUE(next->View());
}

TEST_F(ViewMakingTest, WhatWasAskedForInASceneDoesntOpenInTheNext) {
    static const engine::ClassTable* const classes[] = {&Notice::Class()};
    engine::Classes::Register(classes);
    m_folder.Write("Content/UI/Popup.prefab", "object Popup { Notice {} }");

    const auto room = CreateUIViewAsyncOperation<Room>::Start();
    const auto notice = CreateUIViewAsyncOperation<Notice>::Start("Popup");
    using Asking = OpenAndWaitViewControllerAsyncOperation<Notice>;
    const auto question = Asking::Start({}, Asking::Until::Closed, "Popup");
    bool hasPathEnded = false;
    const auto countPath = [&](const auto& views) { hasPathEnded = views.empty(); };
    const auto path = std::make_shared<ViewControllerDataWithName>("Room");
    engine::AsyncStepExecutor::Start(ViewControllerMaker::Instance()->CreateUIViewsAsync(
        {path}, {}, Tween::No, PushPlace::First, LoadingManager::Object::Indicator, countPath));
    CurrentScene::End();
    Wait(room);
    Wait(notice);
    Wait(question);
    WaitUntil([&] { return hasPathEnded; });
    EXPECT_FALSE(room->View());
    EXPECT_TRUE(notice->View()) << "it tells of something, wherever the player is";
    EXPECT_FALSE(question->view()) << "whoever asked has gone";
    EXPECT_FALSE(UI::Manager::main()->CurrentView());

    const Ref<Room> unopened = CreateUIView<Room>();
    ViewControllerMaker::Instance()->Park(unopened);
    UI::Manager::EndScene();
    EXPECT_FALSE(unopened);
    EXPECT_TRUE(notice->View());
}

TEST_F(ViewMakingTest, AScreenIsMadeAgainWithItsState) {
    static const engine::ClassTable* const classes[] = {&Shelf::Class()};
    engine::Classes::Register(classes);
    m_folder.Write("Content/UI/Shelf.prefab", "object Shelf { Shelf {} }");
    m_folder.Write("Content/Table/ViewTable.asset", R"(ViewTable { m_Views = [
        { m_ItemName = "Room", m_ResourcePath = "UI/Room", m_IsBuiltIn = true }
        { m_ItemName = "Shelf", m_ResourcePath = "UI/Shelf", m_IsBuiltIn = true }
    ] })");
    engine::DestroyNow(&UI::Manager::Instance()->Owner());
    engine::Resources::SetFolders({m_folder.Path() + "/Content"});
    UI::Manager::Instance();
    CreateUIView<Room>()->Open(Tween::No);
    const Ref<Shelf> shelf = CreateUIView<Shelf>();
    shelf->Open(Tween::No);
    EXPECT_FALSE(shelf->SetData(std::make_shared<ShelfData>())) << "it holds nothing";
    EXPECT_FALSE(shelf->SetData(std::make_shared<ViewControllerDataWithName>("Shelf")));
    EXPECT_EQ(shelf->GetDefinedData().row, 0);
    const auto data = std::make_shared<ShelfData>();
    data->row = 4;
    EXPECT_TRUE(shelf->SetData(data));

    LastViewControllerData last;
    EXPECT_FALSE(last.Store("", DeepLink::Main, {}));
    EXPECT_TRUE(last.Store("LobbyScene", DeepLink::Main, UI::Manager::main()->GetViewControllerData()));
    last.ClearOther("LobbyScene");
    ViewControllerDataList views = last.Get("LobbyScene", DeepLink::Main);
    EXPECT_EQ(views.size(), 2U);
    views.push_back(nullptr); // one that can't be made again
    Run(ViewControllerMaker::Instance()->CreateUIViewsAsync(views, {}, Tween::No, PushPlace::First,
                                                            LoadingManager::Object::Indicator));
    EXPECT_FALSE(shelf);
    EXPECT_EQ(MainPath(), "/Room/Shelf");
    EXPECT_EQ(UI::Manager::GetPlaying<Shelf>()->GetDefinedData().row, 4);
    last.ClearOther("BattleScene");
    EXPECT_TRUE(last.Get("LobbyScene", DeepLink::Main).empty());
}

TEST_F(ViewMakingTest, AnIndicatorThatGoesOutOfSightHoldsNobodyUp) {
    Indicator()->Owner().AddComponent<SlowPlayer>();
    const engine::Member* withTween = LoadingIndicator::Class().FindField("withTween");
    *static_cast<bool*>(withTween->In(Indicator().Get())) = true;
    const auto first = CreateUIViewAsyncOperation<Room>::Start();
    Wait(first);
    const auto second = CreateUIViewAsyncOperation<Room>::Start();
    m_engine.RunFrames(10);
    EXPECT_TRUE(Indicator()->IsShowing());
    EXPECT_TRUE(second->keepWaiting());
    UI::Manager::loadingManager()->AddInvisibleLoadingIndicator("box");
    Wait(second);
    EXPECT_TRUE(second->View());
}

TEST_F(ViewMakingTest, AnOperationOfItsOwnSetsUpItsViewBeforeAndAfterItOpens) {
    struct Asking : OpenAndWaitViewControllerAsyncOperation<Popup> {
        void SetBeforeOpen(Popup& popup) override { popup.answer += popup.IsVisible() ? 0 : 1; }
        void SetAfterOpen(Popup& popup) override { popup.answer += popup.IsVisible() ? 10 : 0; }
    };
    const auto asking = std::make_shared<Asking>();
    EXPECT_FALSE(asking->keepWaiting());
    asking->Execute();
    WaitUntil([&] { return static_cast<bool>(asking->view()); });
    EXPECT_EQ(asking->view()->answer, 11);
}

TEST_F(ViewMakingTest, AClosedViewIsReadableAsLongAsTheOperationIsHeld) {
    using OpenPopup = OpenAndWaitViewControllerAsyncOperation<Popup>;
    auto asking = OpenPopup::Start([](Popup& popup) { popup.answer = 1; });
    WaitUntil([&] { return asking->view() && asking->view()->IsShown(); });
    EXPECT_TRUE(asking->keepWaiting());
    const Ref<Popup> popup = asking->view();
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->answer, 1);
    popup->answer = 7;
    popup->Close();
    m_engine.RunFrames(3);
    EXPECT_FALSE(asking->keepWaiting());
    EXPECT_EQ(asking->view()->answer, 7);
    asking.reset();
    m_engine.RunFrame();
    EXPECT_FALSE(popup);

    asking = OpenPopup::Start({}, OpenPopup::Until::Open);
    Wait(asking);
    const Ref<Popup> left = asking->view();
    asking.reset();
    m_engine.RunFrame();
    EXPECT_TRUE(left->IsShown());
    left->Close();
    m_engine.RunFrame();
    EXPECT_FALSE(left);

    asking = OpenPopup::Start({}, OpenPopup::Until::Closed, "Nowhere");
    Wait(asking);
    EXPECT_FALSE(asking->view());
    EXPECT_EQ(TakeProblems().size(), 1U);
}

TEST_F(ViewMakingTest, OnlyAClosingLeadsOnToWhatFollowsAView) {
    int followed = 0;
    const auto open = [&] {
        const Ref<Room> room = CreateUIView<Room>();
        room->Open(Tween::No);
        CallWhenClosed(room, CurrentScene(), [&followed] { ++followed; });
        return room;
    };
    const Ref<Room> covered = open();
    const Ref<Room> cover = open();
    m_engine.RunFrames(3);
    EXPECT_TRUE(covered->IsHidden());
    EXPECT_EQ(followed, 0);
    cover->Close(Tween::No);
    m_engine.RunFrames(3);
    EXPECT_EQ(followed, 1);
    CurrentScene::End();
    UI::Manager::main()->RemoveAllViews();
    m_engine.RunFrames(3);
    EXPECT_EQ(followed, 1) << "the first went with its scene";
}

} // namespace
