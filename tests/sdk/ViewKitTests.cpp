/*
 * Tests the SDK's views: the options they are configured with, the turning of the screen while one
 * is open, and the pages and dialogs that the desktop shows in their place. A test shows a
 * location with m_listen, which writes down the reported states as digits, then either plays a
 * script on the sheet or answers by hand as the native side would. TakeStates hands the digits out
 * and empties them, so it is called after each view whose states are to be told from the next
 * one's. Configurations are compared through their JSON or through a short digest.
 */
#include "engine/content/json/JsonValue.h"
#include "engine/draw/device/Screen.h"
#include "engine/input/Input.h"
#include "engine/objects/Clock.h"
#include "sdk/channels/ChannelConnect.h"
#include "sdk/desktop/Accounts.h"
#include "sdk/desktop/views/Sheet.h"
#include "sdk/game/Configuration.h"
#include "sdk/kits/views/UIViewRotation.h"
#include "sdk/kits/views/WebViewKits.h"
#include "tests/sdk/SdkFixture.h"

using namespace game;
using namespace game::ZanthorS;
using engine::Format;

namespace {

class ViewKits : public SdkFixture {
protected:
    /// The states so far, a digit each; they are forgotten then.
    std::string TakeStates() {
        // The states reach the listener with the frames, so these must run before the text is
        // taken.
        m_engine.RunFrames(2);
        return std::exchange(m_states, "");
    }

    std::string m_states;
    // Shared by the tests as their one listener; a page that opens and is closed leaves "01", in
    // the order in which the states came.
    const UIView::UIViewDelegate m_listen = [this](UIViewState state) {
        m_states += std::to_string(static_cast<int>(state));
    };
};

// Configurations

constexpr const char* WholeBar =
    R"("controllerBarConfiguration":{"useBack":true,"useForward":true,"useRefresh":true,"useBrowser":true,"useShare":true})";

/// The options in which the views differ: five flags, "-" for one that is not there, and the colour.
std::string Digest(const ViewConfiguration& configuration) {
    // Goes through the dictionary rather than the fields, because a view that lacks an option
    // leaves its key out, which gives "-". strokeColor must be set, as it is dereferenced at the
    // end. "1-010#FFCC00" reads: title bar on, no detail title bar option, dim off, back button
    // on, rotation off.
    const engine::JsonValue options = configuration.ToDictionary();
    std::string digest;
    for (const char* key : {"useTitleBar", "useDetailTitleBar", "useDim", "useFloatingBackButton", "useRotation"})
        digest += !options.Find(key) ? "-" : *options.Find(key)->AsBool() ? "1" : "0";
    return digest + *configuration.strokeColor;
}

TEST_F(ViewKits, EachConfigurationHasItsBuiltInDefaults) {
    EXPECT_EQ(Digest(CouponViewConfiguration()), "1-010#FFCC00");
    EXPECT_EQ(Digest(CustomerSupportViewConfiguration()), "11010#FFCC00");
    EXPECT_EQ(Digest(GameGuideViewConfiguration()), "00000#FFCC00");
    EXPECT_EQ(Digest(ChannelConnectViewConfiguration()), "00101#5D5DC8");
    EXPECT_EQ(Digest(CommonWebViewConfiguration()), "11000#FFCC00");
    EXPECT_EQ(Digest(NoticeViewConfiguration()), "01110#FFCC00");
    EXPECT_EQ(Digest(PromotionViewConfiguration()), "00100#FFCC00");
    EXPECT_EQ(Digest(ReviewViewConfiguration()), "110-1#FFCC00");
}

// The text is compared as a whole, so the order of the keys counts as well. A colour that was
// reset crosses as null rather than being left out, and ImmersiveMode::Use crosses as 1.
TEST_F(ViewKits, AConfigurationCrossesAsOneTextInOrder) {
    std::string sent;
    NativeKit("Coupon").Static("ztg_coupon_setViewConfiguration", [&](const std::string& text) { sent = text; });
    CouponViewConfiguration coupon;
    coupon.strokeColor.reset();
    coupon.useImmersiveSticky = ViewConfiguration::ImmersiveMode::Use;
    Coupon::SetViewConfiguration(coupon);
    EXPECT_EQ(
        sent,
        R"({"useTitleBar":true,"strokeColor":null,"useDim":false,"useFloatingBackButton":true,"useControllerBar":false,)" +
            std::string(WholeBar) +
            R"(,"useRotation":false,"useProgressBar":true,"useNotShowToday":false,"useLocalData":false,"useImmersiveSticky":1})");

    // Changed after the sending, so this shows in ToString alone. There the missing colour is an
    // empty pair of brackets, and the immersive mode is not listed.
    coupon.controllerBarConfiguration->useShare = false;
    EXPECT_EQ(coupon.ToString(),
              "[CouponViewConfiguration] useTitleBar(True), strokeColor(), useDim(False), useFloatingBackButton(True), "
              "useControllerBar(False), "
              "ControllerBarConfiguration([ControllerBarConfiguration] UseBack(True), useForward(True), "
              "useRefresh(True), useBrowser(True), useShare(False)), "
              "useRotation(False), useProgressBar(True), useNotShowToday(False), useLocalData(False)");
}

TEST_F(ViewKits, NativeDefaultsHoldAsFarAsTheyCanBeRead) {
    std::string defaults;
    // The lambda refers to the outer text, so each configuration made below starts from what
    // defaults holds at that moment.
    NativeKit("Notice").Static("ztg_notice_getDefaultValue", [&] { return defaults; });
    defaults = R"({"useTitleBar":"TRUE","useDetailTitleBar":"perhaps","strokeColor":"#123456","useRotation":true,)"
               R"("controllerBarConfiguration":{"useBack":false},"useImmersiveSticky":5})";
    const NoticeViewConfiguration notice;
    // "TRUE" is read as on without regard to case, and "perhaps" leaves the built-in 1. useDim and
    // useFloatingBackButton are built in as 1 but missing here, so they turn to 0.
    EXPECT_EQ(Digest(notice), "11001#123456") << "a missing flag is off, a damaged one keeps its built-in value";
    // The bar keeps its built-in values although the native text says useBack is false. The mode,
    // on the other hand, takes over the 5 as it is.
    EXPECT_NE(notice.ToJsonString().find(WholeBar), std::string::npos);
    EXPECT_EQ(static_cast<int>(notice.useImmersiveSticky), 5);

    // If the text as a whole can't be parsed, the built-in values stay, and missing flags are not
    // taken as off.
    defaults = "[";
    EXPECT_EQ(Digest(NoticeViewConfiguration()), "01110#FFCC00");
}

TEST_F(ViewKits, FewConfigurationsTakeARotation) {
    // The parameter is a base object taken by value, so a derived configuration is cut down to its
    // base part. Whether it accepts a rotation must therefore be kept in that part. Trying the
    // opposite of the current value works whatever the default is.
    const auto takes = [](ViewConfiguration configuration) {
        const bool other = !configuration.UseRotation();
        configuration.SetUseRotation(other);
        return configuration.UseRotation() == other;
    };
    EXPECT_FALSE(takes(NoticeViewConfiguration()));
    EXPECT_TRUE(takes(ReviewViewConfiguration()));
    EXPECT_TRUE(takes(ChannelConnectViewConfiguration()));
    // The kit is asked when the configuration is made: with this native answer a new one refuses
    // the change that the one before accepted.
    NativeKit("ChannelConnect").Static("ztg_channel_connect_getPortal2Rotation", [] { return true; });
    EXPECT_FALSE(takes(ChannelConnectViewConfiguration()));
}

// Rotation

TEST_F(ViewKits, AViewThatMayTurnGivesTheOrientationBackHoweverItEnds) {
    using enum UIViewState;
    constexpr auto Sideways = engine::ScreenOrientation::LandscapeLeft;
    std::int32_t handlerNum = 0;
    NativeKit("UIView").Static("ztg_uiview_show", [&](std::int32_t, std::int32_t number) { handlerNum = number; });
    // Each round starts with turning forbidden, as the game's own setting. A true at the end
    // therefore means that a view allowed it and has not given it back.
    const auto mayTurnAfter = [&](std::int32_t location, std::initializer_list<UIViewState> states) {
        // Must come before Show, since the setting found when the view opens is the one to be
        // given back.
        engine::Screen::SetMayTurnTo(Sideways, false);
        UIView::Show(location, m_listen);
        for (const UIViewState state : states)
            Answer(Format(R"({{"handlerNum":{0},"uiviewState":{1}}})", handlerNum, static_cast<int>(state)));
        EXPECT_EQ(TakeStates().size(), states.size());
        return engine::Screen::MayTurnTo(Sideways);
    };

    engine::Screen::SetMayTurnTo(Sideways, true); // from the next line on, this is the game's own setting
    const std::int32_t guest = ChannelConnect::GUEST();
    // A reward does not end the view, so turning is still allowed; CLOSED and FAILED in the next
    // rounds do end it.
    EXPECT_TRUE(mayTurnAfter(guest, {OPENED, REWARDED}));
    EXPECT_FALSE(mayTurnAfter(guest, {OPENED, CLOSED}));
    EXPECT_FALSE(mayTurnAfter(guest, {OPENED, FAILED}));
    // A second OPENED must not save the setting again, or the view's own permission would be given
    // back as if it were the game's.
    EXPECT_FALSE(mayTurnAfter(guest, {OPENED, OPENED, CLOSED}));
    // Without an OPENED nothing was saved. FAILED then leaves the screen alone, while CLOSED falls
    // back on the location's own setting, which is true for the guest page.
    EXPECT_FALSE(mayTurnAfter(guest, {FAILED}));
    EXPECT_TRUE(mayTurnAfter(guest, {CLOSED}));
    EXPECT_FALSE(mayTurnAfter(Notice::INTRO(), {OPENED}));

    ChannelConnectViewConfiguration upright;
    // The rotation is a matter of the location's configuration: once it is switched off, opening
    // the same page no longer allows turning.
    upright.SetUseRotation(false);
    ChannelConnect::SetViewConfiguration(upright);
    EXPECT_FALSE(mayTurnAfter(guest, {OPENED}));

    // By hand, without anything saved.
    UIViewRotation& rotation = UIViewRotation::Instance();
    // With nothing saved, both functions apply what SetRotation stored for the location, so the
    // result follows mayTurn in either case.
    for (const bool mayTurn : {false, true})
        for (const auto change : std::initializer_list<void (UIViewRotation::*)(std::int32_t)>{
                 &UIViewRotation::SetAutoRotation, &UIViewRotation::SetGameRotation}) {
            rotation.SetRotation(guest, mayTurn);
            engine::Screen::SetMayTurnTo(Sideways, false);
            (rotation.*change)(guest);
            EXPECT_EQ(engine::Screen::MayTurnTo(Sideways), mayTurn);
        }
}

// Kits

TEST_F(ViewKits, EveryPageHasALocationOfItsOwnThatOpensAndCloses) {
    CustomerSupport::SetViewConfiguration({});
    GameGuide::SetViewConfiguration({});
    Notice::SetViewConfiguration({});
    Promotion::SetViewConfiguration({});
    Review::SetViewConfiguration({});
    const std::pair<std::int32_t, const char*> pages[] = {{Coupon::COUPON(), "coupons"},
                                                          {CustomerSupport::HOME(), "support"},
                                                          {CustomerSupport::FAQ(), "questions"},
                                                          {CustomerSupport::INQUIRY(), "inquiry"},
                                                          {CustomerSupport::GUIDE(), "support/guide"},
                                                          {CustomerSupport::INQUIRY_HISTORY(), "inquiries"},
                                                          {GameGuide::GAME_GUIDE(), "fennik/guide"},
                                                          {CommonWebView::COMMON_WEBVIEW(), "fennik/"},
                                                          {Notice::INTRO(), "intro"},
                                                          {Notice::INGAME(), "notices"},
                                                          {Promotion::BASE(), "promotions"},
                                                          {Promotion::UPPER(), "upper"},
                                                          {Promotion::MAIN(), "main"},
                                                          {Promotion::EVENT(), "event"},
                                                          {Promotion::ETC(), "other"},
                                                          {Promotion::MONITORING(), "monitoring"},
                                                          {ChannelConnect::DEFAULT(), "account"},
                                                          {ChannelConnect::GUEST(), "guest"},
                                                          {ChannelConnect::LINK(), "link"}};
    for (const auto& [location, path] : pages) {
        UIView::Show(location, m_listen);
        Play(Format("expect Sheet/Address \"*/{0}\"\n touch Sheet/Close\n wait gone Sheet", path));
        EXPECT_EQ(TakeStates(), "01") << path;
    }
    // Zero is no page: the listener hears a single "2" and no opening before it.
    UIView::Show(0, m_listen);
    EXPECT_EQ(TakeStates(), "2");
}

// The sheets must open and close without the game's clock, as a paused game would otherwise be
// stuck behind them.
TEST_F(ViewKits, TwoKitsOpenTheirOwnPagesAlsoWhileTimeStandsStill) {
    engine::Clock::SetTimeScale(0.0f);
    // Set before the guide is shown, as its title is expected in this language.
    Configuration::SetLanguage(Language::Korean);
    GameGuide::Show("decks", m_listen);
    Play("expect Sheet/Address \"*/guide/decks\"\n expect Sheet/Title \"게임 가이드\"\n back\n wait gone Sheet");
    CommonWebView::Show("https://a.example/<b>", m_listen);
    Play("expect Sheet/Address \"https://a.example/<b>\"\n touch Sheet/Shade\n wait gone Sheet");
    // A file address gets no browser, but the sheet still opens and can be closed. The second
    // touch on Close must not report a second closing: three views leave exactly three times "01".
    CommonWebView::Show("file:///etc", {}, m_listen);
    Play("expect no Sheet/Browser\n touch Sheet/Close twice\n wait gone Sheet");
    EXPECT_EQ(TakeStates(), "010101");
}

// The first digit comes from the opening, the second from the answer: 1 for a yes, 2 for anything
// else. The back key counts as the button that declines.
TEST_F(ViewKits, OnlyAYesClosesAQuestion) {
    const std::tuple<std::int32_t, const char*, const char*> answers[] = {
        {Exit::EXIT(), "touch Sheet/Quit", "01"},
        {Exit::EXIT(), "touch Sheet/Stay", "02"},
        {Exit::EXIT(), "back", "02"},
        {Review::REVIEW(), "touch Sheet/Rate", "01"},
        {Review::REVIEW(), "touch Sheet/Later", "02"}};
    for (const auto& [location, line, states] : answers) {
        UIView::Show(location, m_listen);
        Play(Format("{0}\n wait gone Sheet", line));
        EXPECT_EQ(TakeStates(), states) << line;
    }
}

// Touching Connect changes the account as well as closing the page, so the list of channels is
// checked along with the states.
TEST_F(ViewKits, TheConnectionPageConnectsAGuest) {
    UIView::Show(ChannelConnect::GUEST(), m_listen);
    Play("touch Sheet/Connect\n wait gone Sheet");
    EXPECT_EQ(TakeStates(), "01");
    EXPECT_EQ(Desktop::Accounts::ConnectedChannels(), std::vector{5});
    UIView::Show(ChannelConnect::LINK(), m_listen);
    // Waits for the text first, so that the missing button is looked for on a page that is already
    // there.
    Play("wait for Sheet/Text\n expect no Sheet/Connect");
}

TEST_F(ViewKits, TheBackKeyClosesTheLatestSheetAndIsHiddenFromTheGame) {
    bool hasGameSeenIt = false;
    // Looks after each frame and remembers a single sighting, since a key press is gone again a
    // frame later.
    m_player.afterFrame = [&] { hasGameSeenIt |= engine::Input::WasPressed(engine::Key::Escape); };
    Desktop::Sheet::ShowPage({.title = "First", .text = ""});
    Desktop::Sheet::ShowDialog({.title = "Second", .text = ""});
    // Second was opened last, so it goes first and First is still there for the next press. With
    // both gone, the last press below reaches the game.
    Play("back\n wait gone Sheet=Second\n expect Sheet/Title First\n back\n wait gone Sheet");
    EXPECT_FALSE(hasGameSeenIt);
    Play("back");
    EXPECT_TRUE(hasGameSeenIt);
}

// Two ways to lack a kit: its native class is not there, or the platform is one without native
// kits. In both the location is 0.
TEST_F(ViewKits, WhatTheDeviceLacksHasTheLocationZero) {
    // Switched on before the kit is touched, because the messages checked below are written to the
    // log.
    Configuration::SetUseLog(true);
    Desktop::Natives().Remove(NativeNames::Exit);
    EXPECT_EQ(Exit::EXIT(), 0);
    EXPECT_TRUE(WasLogged("[ExitAndroid] Android ExitKit is not included") && WasLogged("1.4.1.4000.1()"));

    // Changes just the platform among the system's facts; the session made by the fixture stays.
    PretendPlatform("linux");
    Coupon::SetViewConfiguration({});
    EXPECT_EQ(Coupon::COUPON(), 0);
    // The line with the version has to stand in the log before the first call of the kit.
    EXPECT_LT(m_log.find("(0.0.0.0000.0)"), m_log.find("[Coupon] SetViewConfiguration"));
    // Here the listener hears nothing at all, unlike the "2" for location 0 on a platform that has
    // the kits.
    CommonWebView::Show("https://a.example", m_listen);
    EXPECT_EQ(TakeStates(), "");
}

} // namespace
