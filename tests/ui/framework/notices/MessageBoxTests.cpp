/*
 * Checks message boxes from the request to the answer. Most tests ask for boxes through static
 * functions, run frames until the box with a given message is shown, and answer it by a button, a
 * key or a direct call. Boxes queue up behind the open one, and the queue is shared, so the
 * fixture clears it after each test. Others cover boxes that skip the queue, button parts placed
 * on other objects, and the work with loading screen, tooltip and text input.
 */
#include "core/config/CDNFiles.h"
#include "core/config/Config.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/Graphic.h"
#include "engine/canvas/TextHolder.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Instantiate.h"
#include "tests/ui/framework/notices/NoticeFixture.h"
#include "ui/framework/loading/LoadingIndicator.h"
#include "ui/framework/loading/LoadingManager.h"
#include "ui/framework/notices/MessageBox.h"
#include "ui/framework/notices/MessageBoxButtons.h"
#include "ui/framework/notices/ToolTip.h"
#include "ui/framework/notices/WaitTimeMessageBox.h"

using namespace game;
using engine::Ref;

namespace {

class MessageBoxTest : public NoticeTest {
protected:
    // Waits in two steps: first until the open box carries this message, then until it has
    // finished appearing. The second step uses openedView without a check, because the first has
    // made sure that there is one. Messages within a test should differ, or an earlier box would
    // be taken for the next.
    Ref<MessageBox> WaitForBox(std::string_view message) {
        WaitUntil([&] { return MessageBox::openedView() && MessageBox::openedView()->message() == message; });
        WaitUntil([&] { return MessageBox::openedView()->IsShown(); });
        return MessageBox::openedView();
    }
    void ExpectNone() {
        WaitUntil([] { return !UI::Manager::alert()->HasViewsInStack(); });
        // The stack may be empty for a moment between two boxes; five more frames give a queued
        // one time to come up and fail the check.
        m_engine.RunFrames(5);
        EXPECT_FALSE(MessageBox::openedView());
    }
    ~MessageBoxTest() override { MessageBox::Clear(); }
};

TEST_F(MessageBoxTest, WaitsForTheOneBeforeAndIsAnsweredOnce) {
    int answers = 0;
    MessageBox::Show("First", "one", "", [&] {
        ++answers;
        // Asked from inside an answer, this box goes to the end of the queue, behind "Second",
        // which is already waiting.
        MessageBox::Show("Third", "three");
    });
    MessageBox::ShowSelection("Second", "two", "", {}, "", [&] { answers += 10; });
    const Ref<MessageBox> first = WaitForBox("one");
    EXPECT_EQ(UI::Manager::alert()->GetAllPlaying(MessageBox::Class()).size(), 1U);
    const auto button = first->Owner().FindByName("Positive");
    EXPECT_TRUE(button->IsActive());
    EXPECT_FALSE(first->Owner().FindByName("Negative")->IsActive());
    button->GetComponent<engine::Button>()->Click();
    // The click has answered the box, but it may still be on its way out; a second press must not
    // call the answer again.
    first->OnClickPositiveButton();
    EXPECT_EQ(answers, 1);

    WaitForBox("two");
    // A closed box is destroyed, so the reference held here has become empty by the time the next
    // one is shown.
    EXPECT_FALSE(first);
    Play("key Escape");
    EXPECT_EQ(answers, 11) << "the back key says no";
    WaitForBox("three")->OnClickPositiveButton();
    ExpectNone();
}

TEST_F(MessageBoxTest, GoesThoughItsAnswerOpensAnotherBoxOverIt) {
    // The built-in box opens from the answer while "one" is still going. "three" is then answered
    // before it, and "two" is the open box again afterwards.
    MessageBox::Show("", "one", "", [] { MessageBox::ShowBuiltIn("", "two", ""); });
    MessageBox::Show("", "three");
    const Ref<MessageBox> first = WaitForBox("one");
    first->OnClickPositiveButton();
    EXPECT_TRUE(first->IsHiding()) << "the sample's boxes take a moment to go";
    WaitForBox("three")->OnClickPositiveButton();
    EXPECT_FALSE(first);
    WaitForBox("two")->OnClickPositiveButton();
    ExpectNone();
}

TEST_F(MessageBoxTest, ItsExtraButtonMayRefuse) {
    for (const bool interactable : {true, false}) {
        std::string heard;
        MessageBox::ShowExtraSelection("", "full", "", {}, "", {},
                                       {.text = "More",
                                        .onClick = [&] { heard += "extra"; },
                                        .interactable = interactable,
                                        .notInteractableCallback = [&] { heard += "refused"; }});
        const Ref<MessageBox> box = WaitForBox("full");
        Pass(0.5); // the button is guarded while the box moves
        box->Owner().FindByName("Extra")->GetComponent<engine::Button>()->Click();
        // The click and this call together leave just one word. When the button is interactable,
        // the click has already answered and closed the box, so this adds nothing.
        box->CloseByExtraButton(); // as its key does
        EXPECT_EQ(heard, interactable ? "extra" : "refused");
        // A refused extra button leaves the box open, so the negative one can still close it and
        // returns true. After an accepted one there is nothing left to close.
        EXPECT_EQ(box->CloseByNegativeButton(), !interactable);
        ExpectNone();
    }
}

TEST_F(MessageBoxTest, OneThatIsKeptCanBeAskedAgain) {
    const Ref<MessageBox> box = CreateUIView<MessageBox>();
    // Without this the box would be destroyed on closing and the second round would have nothing
    // to open.
    box->SetDestroyWhenClose(false);
    for (const char* message : {"once", "again"}) {
        int answers = 0;
        // The counter belongs to one round and is captured by reference, so each round has to set
        // a new handler before it opens the box.
        box->SetMessage(message).SetExtraButtonByTableID("BTN_OK", [&] { ++answers; });
        const engine::RoutineHandle waiting = engine::AsyncStepExecutor::Start(box->OpenAndWait());
        EXPECT_TRUE(WaitForBox(message)->CloseByExtraButton());
        WaitUntil([&] { return !waiting.IsRunning(); });
        EXPECT_EQ(answers, 1);
        ExpectNone();
    }
}

TEST_F(MessageBoxTest, TellsDevelopersMore) {
    const auto config = std::make_shared<CDNConfig>();
    for (const bool isDeveloper : {true, false}) {
        config->showDeveloperButtons = isDeveloper;
        Config::Instance().SetCdnConfig(config);
        MessageBox::Show("", "refused", "", {}, {.helpString = "E1"});
        const Ref<MessageBox> box = WaitForBox("refused");
        // Only developers get the help button, and touching it opens a tooltip with the helpString
        // of the options.
        Play(isDeveloper ? "touch MessageBox/Help\nexpect NewToolTip E1" : "expect no MessageBox/Help");
        box->OnClickPositiveButton();
        WaitUntil([&] { return !box; });
        ToolTip::CloseToolTip();
        ExpectNone();
    }
}

TEST_F(MessageBoxTest, ButtonsOfAnotherViewShowOnlyWhenTheyAreSet) {
    // The rotation makes onClose visible: SetRatio(1) with an angle of -30 reads back as 30
    // degrees, while 0 means that the event has not run.
    m_folder.Write("Content/Choice.prefab", R"(object Choice {
        MessageBoxButtons { extraButton = @More, negativeButton = @No, onClose = [@/:RotateRatioUI.SetRatio(1)] }
        RotateRatioUI { rotateAngle = -30 }
        object More {}
        object No {}
    })");
    ServeContent();
    const auto choice = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Choice"));
    const auto buttons = choice->GetComponent<MessageBoxButtons>();
    int answers = 0;
    buttons->SetExtraButton("", [&] { ++answers; });
    EXPECT_TRUE(choice->FindByName("More")->IsActive());
    EXPECT_FALSE(choice->FindByName("No")->IsActive());
    // No negative button was set, so pressing it neither closes anything nor raises onClose.
    buttons->OnClickNegativeButton();
    EXPECT_EQ(choice->LocalEulerAngles().z, 0.0f);
    buttons->OnClickExtraButton();
    EXPECT_EQ(answers, 1);
    EXPECT_NEAR(choice->LocalEulerAngles().z, 30.0f, 0.01f);
}

TEST_F(MessageBoxTest, MayAnswerToItsTemplate) {
    m_folder.Write("Content/Question.prefab", R"(object Question {
        Button {}
        OpenMessageBox { viewName = "MessageBox", onClickExtraButton = [@/:RotateRatioUI.SetRatio(1)] }
        RotateRatioUI { rotateAngle = -30 }
    })");
    ServeContent();
    const auto question = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Question"));
    // The box is opened by the button of the template itself; its extra button then raises the
    // event that the prefab names, which turns the template's own object.
    question->GetComponent<engine::Button>()->Click();
    WaitUntil([] { return MessageBox::openedView() && MessageBox::openedView()->IsShown(); });
    const Ref<MessageBox> box = MessageBox::openedView();
    for (const char* button : {"Positive", "Negative", "Extra"})
        EXPECT_TRUE(box->Owner().FindByName(button)->IsActive());
    box->CloseByExtraButton();
    EXPECT_NEAR(question->LocalEulerAngles().z, 30.0f, 0.01f);
}

TEST_F(MessageBoxTest, CanBeTouchedInFrontOfTheLoadingScreen) {
    UI::Manager::loadingManager()->ShowLoadingScreen("LobbyScene");
    MessageBox::ShowSelectionInBuild("Notice", "retry?", "", {}, "", {});
    const Ref<MessageBox> box = WaitForBox("retry?");
    m_engine.RunFrames(2);
    // The loading screen covers the canvas too, so the first graphic hit in the middle shows which
    // of the two gets the touch.
    const auto touched = engine::Canvas::GraphicsAt(UI::Manager::canvas()->PixelRect().Center());
    ASSERT_FALSE(touched.empty());
    EXPECT_EQ(touched.front()->Owner().GetComponentInParents<MessageBox>(), box);
}

TEST_F(MessageBoxTest, TheBuiltInBoxDoesNotWaitForAViewThatIsBeingMade) {
    const auto making = CreateUIViewAsyncOperation<MessageBox>::Start();
    ASSERT_TRUE(making->keepWaiting());
    MessageBox::ShowSelectionInBuild("Notice", "retry?", "", {}, "", {});
    // Checked without running a frame: the box must be there as soon as the call returns, while
    // the other view is still being made.
    EXPECT_TRUE(MessageBox::openedView()) << "that view's load may be what asks";
    WaitForBox("retry?");
}

TEST_F(MessageBoxTest, LeavesLettersToAText) {
    int answers = 0;
    MessageBox::Show("Name", "message", "", [&] { ++answers; });
    WaitForBox("message");
    // While a text is being entered, the letter belongs to it; after EndText the same key presses
    // the positive button.
    engine::Input::BeginText({});
    Play("key P");
    EXPECT_EQ(answers, 0);
    engine::Input::EndText();
    Play("key P");
    EXPECT_EQ(answers, 1);
}

TEST_F(MessageBoxTest, ClearingDropsWhatWaitsButNotWhatIsBeingMade) {
    MessageBox::Show("", "open");
    const engine::RoutineHandle making = MessageBox::Show("", "waiting");
    WaitForBox("open");
    // Once its routine has ended, "waiting" is made and queued. "being made" is asked for right
    // before Clear, so it is still on its way and survives, while the other two go.
    WaitUntil([&] { return !making.IsRunning(); });
    MessageBox::Show("", "being made");
    MessageBox::Clear();
    WaitForBox("being made")->OnClickPositiveButton();
    ExpectNone();
    MessageBox::Show("", "next");
    WaitForBox("next");
}

TEST_F(MessageBoxTest, TheOnlyWayOnOutlivesScenes) {
    int answers = 0;
    const MessageBoxOptions options{.outlivesScenes = true};
    MessageBox::Show("", "to the title", "", [&] { ++answers; }, options);
    MessageBox::Show("", "too", "", [&] { ++answers; }, options);
    // This one lacks the option, so the first Clear drops it; otherwise ExpectNone would find it
    // at the end.
    MessageBox::Show("", "nothing else");
    WaitForBox("to the title");
    MessageBox::Clear();
    WaitForBox("to the title")->OnClickPositiveButton();
    // By now "too" has moved up from the queue, and it must outlive a Clear as the first box did.
    MessageBox::Clear();
    WaitForBox("too")->OnClickPositiveButton();
    ExpectNone();
    EXPECT_EQ(answers, 2);
}

TEST_F(MessageBoxTest, KeepsTheLoadingIndicatorAwayWhileItIsThere) {
    const Ref<LoadingManager> loading = UI::Manager::loadingManager();
    MessageBox::Show("", "message");
    const Ref<MessageBox> box = WaitForBox("message");
    box->Hide(Tween::No);
    box->Show(Tween::No); // covered for a while
    // The request is remembered while the box is there: the indicator stays invisible, then
    // appears after the answer without being asked for again.
    loading->ShowLoadingIndicator("Work");
    m_engine.RunFrames(5);
    EXPECT_FALSE(loading->loadingIndicator()->IsVisible());
    box->OnClickPositiveButton();
    WaitUntil([&] { return loading->loadingIndicator()->IsVisible(); });
    loading->HideLoadingIndicator("Work");
}

TEST_F(MessageBoxTest, TellsOfRefusedRequests) {
    const auto expectBox = [this](const std::string& desc, const std::string& message) {
        MessageBox::ShowError("BuyGoods", 7, desc);
        WaitForBox(message)->OnClickPositiveButton();
        ExpectNone();
    };
    expectBox("E0000002", "E0000002");
    // With missing texts counted as errors, an unknown description is replaced by a general
    // message.
    expectBox("UNKNOWN", "ERROR_WITHOUT_TEXT");

    // Before the texts are downloaded.
    StringMng::SetMissingTextsAreErrors(false);
    StringMng::Instance().Initialization();
    expectBox("", "");
    expectBox("UNKNOWN", "UNKNOWN");
    // The description serves as its own format: {0} is replaced by the whole text "in {0}", which
    // gives "in in {0}".
    expectBox("in {0}", "in in {0}");
    // The open brace makes this no valid format, so the text is shown as it came instead of
    // failing.
    expectBox("damaged {0} {", "damaged {0} {");
}

TEST_F(MessageBoxTest, AnswersItselfWhenTheTimeIsUp) {
    int answers = 0;
    const Ref<WaitTimeMessageBox> box = engine::GameObject::Make("Box")->AddComponent<WaitTimeMessageBox>();
    box->SetPositiveButton("", [&] { ++answers; });
    box->SetStartWaitTime(2.5f);
    // 24 frames of 0.1 s make 2.4 s, just short of the 2.5 s limit; five more make 2.9 s, and the
    // box gives its positive answer without a press.
    for (int frame = 0; frame < 24; ++frame)
        m_engine.RunFrame(0.1);
    EXPECT_EQ(answers, 0);
    for (int frame = 0; frame < 5; ++frame)
        m_engine.RunFrame(0.1);
    EXPECT_EQ(answers, 1);
}

} // namespace
