#include "tests/ui/framework/making/ViewFixture.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/making/OpenAndWait.h"

using namespace game;
using engine::Ref;

namespace {

class ViewMakingTest : public ViewTest {};

TEST_F(ViewMakingTest, ViewsAreMadeOneAfterAnotherAndWaitHidden) {
    const auto first = CreateUIViewAsyncOperation<Room>::Start();
    const auto second = CreateUIViewAsyncOperation<ViewController>::Start("Popup");
    EXPECT_EQ(Indicator()->loadingCount(), 1U) << "the second waits";
    EXPECT_FALSE(UI::Manager::IsEnableTouch());
    Wait(first);
    Wait(second);
    EXPECT_TRUE(first->View()->IsHidden());
    EXPECT_EQ(first->View()->viewName(), "Room");
    second->View()->Open();
    EXPECT_TRUE(UI::Manager::modal()->HasViewInStack(second->View()));
    m_engine.RunFrames(2);
    EXPECT_EQ(Indicator()->loadingCount(), 0U);
    EXPECT_TRUE(UI::Manager::IsEnableTouch());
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

TEST_F(ViewMakingTest, AnIndicatorThatGoesOutOfSightHoldsNobodyUp) {
    const auto first = CreateUIViewAsyncOperation<Room>::Start();
    UI::Manager::loadingManager()->AddInvisibleLoadingIndicator("box");
    Wait(first);
    const auto second = CreateUIViewAsyncOperation<Room>::Start();
    Wait(second);
    EXPECT_TRUE(second->View());
}

TEST_F(ViewMakingTest, AClosedViewIsReadableAsLongAsTheOperationIsHeld) {
    using OpenPopup = OpenAndWaitViewControllerAsyncOperation<Popup>;
    auto asking = OpenPopup::Start([](Popup& popup) { popup.answer = 1; });
    for (int frame = 0; frame < 20; ++frame)
        m_engine.RunFrame();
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

} // namespace
