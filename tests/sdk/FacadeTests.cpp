#include "core/scene/CurrentScene.h"
#include "engine/platform/Settings.h"
#include "screens/settings/ChannelOperations.h"
#include "sdk/channels/ChannelConnect.h"
#include "sdk/game/Configuration.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/game/ZanthorSAsyncOperation.h"
#include "sdk/kits/views/UIView.h"
#include "tests/ExpectedErrors.h"
#include "tests/sdk/SdkFixture.h"
#include "ui/framework/loading/LoadingIndicator.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

using namespace game;
using ZanthorS::Result;
using ZanthorS::UIViewState;

namespace {

class FacadeTest : public SdkFixture {
protected:
    FacadeTest() {
        UI::Manager::Instance();
        m_engine.RunFrame();
    }
    // Message boxes are reached through static functions, so one still open is cleared instead of
    // being left to the next test.
    ~FacadeTest() override { MessageBox::Clear(); }

    // Asks for the count of holds, so a hold that was not given back shows as busy.
    static bool IsBusy() { return UI::Manager::loadingManager()->loadingIndicator()->loadingCount() > 0; }

    QZZanthorS& m_facade = Plugins::zanthorS();
};

TEST_F(FacadeTest, AnswersWithDefaultsWhileTheSdkIsOff) {
    session().SignIn(nullptr);
    for (const std::int32_t channel : {5, 12})
        session().ConnectToChannel(channel, nullptr);
    const auto describe = [&] {
        // The code starts at -1 and the id as a present, empty text. The 0 and the missing id
        // expected with the SDK off must therefore have been written by the call.
        std::int32_t code = -1;
        engine::NullableText id = "";
        m_facade.IsAnyChannelConnected(code, id);
        return engine::Format("{0} {1} {2} {3} {4} {5}", m_facade.IsGoogleConnected(), code, id.has_value(),
                              m_facade.GetRegion().has_value(), m_facade.GetGameToken("none") == "none",
                              m_facade.GetZTDeviceKey("none") == "none");
    };
    // Has no effect on clientID() while the SDK is on, as the session's player comes first; with
    // the SDK off this setting is the answer.
    engine::Settings::SetText("LastUserName", "Old");
    EXPECT_EQ(describe(), "True 12 True True False False");
    EXPECT_EQ(m_facade.clientID(), session().GetPlayerID());

    // The same facade object answers differently from here on, so the switch is read at the calls
    // and not once at creation.
    Config::Instance().buildConfig()->SetUseZanthorS(false);
    EXPECT_EQ(describe(), "False 0 False False True True");
    EXPECT_EQ(m_facade.clientID(), "Old");
    m_facade.SetClientID("New");
    EXPECT_EQ(m_facade.clientID(), "New");
    m_facade.SetLanguage(ZanthorS::Language::Thai);
    EXPECT_NE(ZanthorS::Configuration::GetLanguage(), ZanthorS::Language::Thai);
}

// Views

class FacadeViewTest : public FacadeTest {
protected:
    FacadeViewTest() {
        // Records the number and answers nothing, which leaves the view pending until Report is
        // called.
        NativeKit("UIView").Static("ztg_uiview_show", [this](std::int32_t, std::int32_t number) { m_view = number; });
    }
    // Sends what the native side would send about a view. The doubled braces are Format's escape
    // for single ones, and the state travels as its number.
    void Report(std::int32_t view, UIViewState state) {
        Answer(engine::Format(R"({{"handlerNum":{0},"uiviewState":{1}}})", view, static_cast<int>(state)));
    }
    // Appends an entry such as "exit:False " per call, so m_closed shows which callbacks ran, how
    // often and in what order.
    QZZanthorS::CloseWebViewCallback Note(std::string name) {
        return [=, this](bool result) { m_closed += engine::Format("{0}:{1} ", name, result); };
    }

    std::int32_t m_view = 0; // the handler number of the last one
    std::string m_closed;
};

TEST_F(FacadeViewTest, DoubledAndLateReportsHarmNothing) {
    m_facade.ShowNoticeView_InGame(Note("notice"));
    const std::int32_t notice = m_view;
    // A single CLOSED has to undo all of these, so the second OPENED must not take another hold on
    // the loading indicator.
    for (const UIViewState state : {UIViewState::OPENED, UIViewState::OPENED, UIViewState::REWARDED, UIViewState{9}})
        Report(notice, state);
    EXPECT_TRUE(m_facade.webViewOpened() && IsBusy());
    Report(notice, UIViewState::CLOSED);
    EXPECT_FALSE(m_facade.webViewOpened() || IsBusy());

    m_facade.ShowExitView(Note("exit"));
    // These carry the number of the view that is already closed. They must neither run its
    // callback again nor touch the exit view, which is still pending.
    Report(notice, UIViewState::OPENED);
    Report(notice, UIViewState::CLOSED);
    Report(m_view, UIViewState::FAILED);
    EXPECT_EQ(m_closed, "notice:True exit:False ");
    EXPECT_FALSE(IsBusy());
}

TEST_F(FacadeViewTest, OnlyTheLastCallerHearsAndMayAskForTheNext) {
    m_facade.ShowPromotionView(Note("dropped"));
    // Asking for this view replaces the callback of the promotion view, which never runs. The new
    // callback asks for a further view while it is being called itself.
    m_facade.ShowCouponKit([this](bool) { m_facade.ShowReviewView(Note("review")); });
    Report(m_view, UIViewState::CLOSED);
    // True for the review view, although no OPENED was reported for it: being asked for is enough.
    // m_view now holds its number, so the next report goes to it.
    EXPECT_TRUE(m_facade.webViewOpened());
    Report(m_view, UIViewState::FAILED);
    EXPECT_EQ(m_closed, "review:False ");
}

TEST_F(FacadeViewTest, WithoutANativeSideAViewClosesAtOnce) {
    PretendPlatform("ios");
    m_facade.ShowGuideView("menu", Note("guide"));
    m_facade.ShowCommonWebView("http://example.invalid/", Note("page"));
    // No frame has run in between, so both callbacks were called with true before the calls
    // returned.
    EXPECT_EQ(m_closed, "guide:True page:True ");
    EXPECT_FALSE(m_facade.webViewOpened());
}

TEST_F(FacadeTest, APageOutlivesAResetAndLeavesNothingHeld) {
    // Empty until the callback runs, which tells "not called" from "called with false".
    std::optional<bool> result;
    m_facade.ShowCouponKit([&](bool hasClosed) { result = hasClosed; });
    WaitUntil(&IsBusy);
    // This reference turns false once the old manager is destroyed, so it has to be taken before
    // the reset.
    const engine::Ref<UI::Manager> manager = UI::Manager::Instance();
    UI::Manager::ResetAndShowFirstSplash(UI::ResetType::AlsoSession);
    WaitUntil([&] { return !manager; });

    Play("touch Sheet/Close\n wait gone Sheet");
    EXPECT_EQ(result, true);
    EXPECT_FALSE(m_facade.webViewOpened());
}

TEST_F(FacadeTest, AnOperationWaitsForTheViewOfTheChannels) {
    const auto showing = std::make_shared<ShowChannelConnectionAsyncOperation>(ZanthorS::ChannelConnect::LINK());
    showing->DoSomethingAndWait();
    // The extra second gives an operation that does not wait the time to finish, so the check
    // after it means something.
    Play("wait for Sheet/Address\n wait 1s");
    EXPECT_FALSE(showing->done());
    Play("touch Sheet/Close\n wait gone Sheet");
    WaitUntil([&] { return !showing->keepWaiting(); });
    EXPECT_TRUE(showing->done());
}

// Operations

class SignInTest : public FacadeTest {
protected:
    SignInTest() {
        NativeKit("Session").Static("ztg_session_signIn", [this](std::int32_t number) { m_calls.push_back(number); });
    }
    // Waits for exactly this many calls; one too many is not accepted either.
    void AwaitCall(size_t count) {
        WaitUntil([&] { return m_calls.size() == count; });
    }
    // An open box may not be shown yet, so both are awaited before a test reads or presses it.
    engine::Ref<MessageBox> AwaitBox() {
        WaitUntil([] { return MessageBox::openedView() && MessageBox::openedView()->IsShown(); });
        return MessageBox::openedView();
    }

    std::vector<std::int32_t> m_calls;
};

TEST_F(SignInTest, AFailureIsExplainedAndOnlyTheNewAttemptsFirstAnswerCounts) {
    const auto signIn = SignInAsyncOperation::Start();
    AwaitCall(1);
    EXPECT_TRUE(IsBusy());
    Desktop::Reply(m_calls[0], Desktop::Failure(Result::NETWORK_UNAVAILABLE, ""));
    // A second answer under the same number, this time a success. The box for the failure must
    // still come.
    Desktop::Reply(m_calls[0]);
    EXPECT_TRUE(AwaitBox()->message().starts_with("This device is offline."));
    MessageBox::openedView()->CloseByPositiveButton();

    AwaitCall(2);
    // The number of the first attempt again, now while the second is running. It must not end the
    // operation, which waits for m_calls[1].
    Desktop::Reply(m_calls[0]);
    Pass(1.0);
    EXPECT_TRUE(signIn->waitDoSomething);
    Desktop::Reply(m_calls[1]);
    WaitUntil([&] { return !signIn->keepWaiting(); });
    EXPECT_TRUE(signIn->done() && signIn->isSuccess());
    EXPECT_FALSE(MessageBox::openedView());
}

TEST_F(SignInTest, GivingUpStartsTheGameAgain) {
    const auto signIn = SignInAsyncOperation::Start();
    AwaitCall(1);
    // An answer that holds no result at all counts as a failure with a code of its own.
    Answer(engine::Format(R"({{"handlerNum":{0}}})", m_calls[0]));
    EXPECT_EQ(AwaitBox()->message(), "Something went wrong.\nZANTHORS#30005(-1):0");
    const engine::Ref<UI::Manager> manager = UI::Manager::Instance();
    MessageBox::openedView()->CloseByNegativeButton();
    WaitUntil([&] { return !manager; });
    // The operation stays unfinished, so code that waits for it does not carry on while the game
    // starts again.
    EXPECT_FALSE(signIn->done());
}

TEST_F(SignInTest, AnAnswerMayComeAfterTheOperationIsGone) {
    auto signIn = SignInAsyncOperation::Start();
    AwaitCall(1);
    // Drops the operation while its call is pending. The answer must then find nothing to call,
    // and the loading indicator must be free.
    signIn.reset();
    Desktop::Reply(m_calls[0]);
    m_engine.RunFrame();
    EXPECT_FALSE(IsBusy());
}

TEST_F(SignInTest, WithoutANativeSideItFailsInsteadOfWaiting) {
    PretendPlatform("ios");
    const auto signIn = SignInAsyncOperation::Start();
    EXPECT_TRUE(AwaitBox()->message().ends_with("ZANTHORS#30003(-1):0"));
}

TEST_F(SignInTest, ACallThatRaisesIsAFailedOne) {
    const ExpectedErrors expected("broken");
    NativeKit("Session").Static("ztg_session_signIn", [](std::int32_t) { throw NativeError("broken"); });
    const auto signIn = SignInAsyncOperation::Start();
    // The call raised before there was any result, so the message ends in "none" where a code
    // would stand.
    EXPECT_TRUE(AwaitBox()->message().ends_with("\nnone"));
    EXPECT_TRUE(signIn->keepWaiting());
}

TEST_F(SignInTest, ThePopupOutlivesItsOperation) {
    // There is no result before DoSomethingAndWait, hence "none" at first. Afterwards -1 is shown
    // as 32-bit hexadecimal, 7 in brackets and 5 after the colon: "#ffffffff(7):5".
    auto dummy = std::make_shared<DummyAsyncOperation>(Result::GOOGLEPLUS_DOMAIN, -1, 7, "", 5);
    EXPECT_TRUE(dummy->GetMessage().ends_with("\nnone"));
    dummy->DoSomethingAndWait();
    EXPECT_TRUE(AwaitBox()->message().ends_with("\nGOOGLE#ffffffff(7):5"));
    MessageBox::Clear();

    int confirmations = 0;
    dummy->OpenResultPopup([&] { ++confirmations; });
    dummy->OpenResultPopup([&] { ++confirmations; });
    // The boxes hold the callbacks themselves, so they still confirm without the operation.
    dummy.reset();
    Play("wait for MessageBox#2\ntouch MessageBox/Positive\nwait gone MessageBox#2");
    EXPECT_EQ(confirmations, 1);
    CurrentScene::End();
    UI::Manager::alert()->RemoveAllViews();
    Play("wait for MessageBox\ntouch MessageBox/Positive");
    EXPECT_EQ(confirmations, 2) << "it comes again after a change of scenes";
}

// Rules

TEST_F(FacadeTest, RulesAreSearchedFromTheMethodToTheDefault) {
    m_folder.Write("Content/Table/ZanthorSRuleTable.asset", R"(ZanthorSRuleTable {
        m_Domains = [
            { m_Domain = "", m_Conditions = [{ m_Code = 1, m_DefaultMessage = "nameless" }] }
            { m_Domain = "A", m_Conditions = [
                { m_Code = 1, m_DefaultMessage = "table" }
                { m_Code = 2, m_DefaultMessage = "first", m_ChannelMessages = [{ m_ChannelCode = 5, m_Message = "five" }] }
                { m_Code = 2, m_DefaultMessage = "second" }] }]
        m_Methods = [{ m_Method = "M", m_Domains = [
            { m_Domain = "A", m_DefaultRule = { m_Done = true }, m_Conditions = [{ m_Code = 1, m_DefaultMessage = "method" }] }] }]
    })");
    // Comes after the table is written, and before the facade is asked for it.
    ServeContent();
    const ZanthorSRuleTable& table = m_facade.ruleTable();
    const struct {
        const char* domain;
        std::int32_t code;
        engine::NullableText method;
        std::int32_t channel;
        engine::NullableText key;
    } cases[] = {{"A", 1, "M", 0, "method"}, {"A", 1, "m", 0, "table"}, {"A", 1, {}, 0, "table"},
                 {"A", 2, "M", 1, "first"},  {"A", 2, "M", 5, "five"},  {"A", 3, "M", 0, {}},
                 {"B", 1, "M", 0, {}},       {"", 1, "M", 0, {}}};
    for (const auto& [domain, code, method, channel, key] : cases) {
        // Under "M", code 1 of domain A is found at the method. Code 2 is not there, so the
        // domain's own entry in the table serves: the first of the two, with "five" for channel 5.
        // "m" does not match "M". Code 3, domain B and the empty domain give no message, even
        // though the table has a nameless domain with code 1.
        const ZanthorSRuleTable::Rule& rule = table.GetRule({domain, code, ""}, method);
        EXPECT_EQ(table.GetMessage(rule, channel), key) << domain << code;
        // Holds for code 3 as well, although the default rule of A under "M" sets m_Done.
        EXPECT_FALSE(rule.done());
    }
}

TEST_F(FacadeTest, AMissingRuleTableIsOneErrorAndNoRules) {
    const ExpectedErrors expected("ZanthorSRuleTable");
    engine::Resources::SetFolders({m_folder.Path() + "/joined"});
    EXPECT_TRUE(m_facade.ruleTable().methods().empty());
    engine::Resources::UnloadUnused();
    // Asked again after the unloading, the table must not be searched for and reported a second
    // time.
    m_facade.ruleTable();
    EXPECT_EQ(expected.Count(), 1u);
}

} // namespace
