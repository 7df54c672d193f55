#include "core/prefs/GameOption.h"
#include "engine/canvas/widgets/Button.h"
#include "engine/objects/Instantiate.h"
#include "engine/platform/AddressOpener.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "sdk/desktop/DeviceState.h"
#include "sdk/desktop/plugins/AppEventsStandIn.h"
#include "sdk/desktop/plugins/PushStandIn.h"
#include "sdk/game/Plugins.h"
#include "sdk/kits/AppEvents.h"
#include "sdk/kits/PushManager.h"
#include "sdk/kits/TCPSession.h"
#include "sdk/plugins/ClipboardUtility.h"
#include "sdk/plugins/Downloader.h"
#include "sdk/plugins/NativeUtility.h"
#include "sdk/plugins/Permission.h"
#include "sdk/plugins/PermissionHelper.h"
#include "sdk/plugins/ScreenRecord.h"
#include "state/UserInfoTF.h"
#include "tests/ExpectedErrors.h"
#include "tests/SpendProcess.h"
#include "tests/sdk/SdkFixture.h"
#include "tests/state/HoldersFixture.h"

namespace game {
namespace {

using engine::Format;

class PushManagerTest : public HoldersFixture {
protected:
    static constexpr auto Tickets = LocalPushType::PUSH_PVP_TICKET_FULL_ALERT;

    // The session, the options and the login come before Load, so that the manager starts as it
    // would for a player who is logged in. TheOptionsFollowTheConsent counts on authenticated()
    // and both options being true once this has run.
    PushManagerTest() {
        SpendProcess();
        ZanthorS::Session::CreateSession();
        GameOption::Instance().Initialization();
        UserInfoTF::login = true;
        m_push.Load();
        m_engine.RunFrame();
    }

    // The charge time is sent as a point in time, Now + secondsToNext, so the clock is first set
    // to the same Now; otherwise the time left would differ from secondsToNext. The maximum stays
    // at 5, which makes a count of 5 or more full.
    void SetTickets(int count, int secondsToNext) {
        SetClock(Now);
        m_server.Deliver(
            "SellItem",
            Format(R"({{"pbInfo": {{"pvpBattery": {0}, "pvpMaxBattery": 5, "pvpBatteryChargeTime": {1}}}}})", count,
                   Now + secondsToNext));
    }
    static Desktop::PushState Phone() { return Desktop::DeviceState::Read<Desktop::PushState>(); }
    static NativeRegistry::Members& NativePush() { return Desktop::Natives().Class(NativeNames::Kit("Push")); }
    // The notice option comes first, the game option second; the expected pairs below rely on this
    // order.
    static std::pair<bool, bool> Options() {
        return {GameOption::Instance().allowNoticePush(), GameOption::Instance().allowGamePush()};
    }

    PushManager& m_push = PushManager::Instance();
};

TEST_F(PushManagerTest, TheNotificationComesWithTheStepThatFillsTheTickets) {
    int delay = 0;
    // The delay is noted and also returned as the notification's id. If the native side isn't
    // called, the outer delay keeps the 0 that the loop gives it before each case.
    NativePush().Static("ztg_push_setLocalNotification", [&](int sec, const std::string&, int, const NativeText&,
                                                             const NativeText&) { return delay = sec; });
    // A ticket comes every 1800 seconds.
    const struct {
        // With 1 ticket of 5 and 120 seconds to the next, three more must follow: 120 + 3 * 1800 =
        // 5520. With 4 tickets the next one fills them, so the delay is just 100. Where nothing is
        // left to wait for (0 seconds, or 5 and 9 tickets), no notification is set and
        // RegistLocalPush returns false.
        int tickets, secondsToNext, delay;
    } cases[] = {{1, 120, 5520}, {4, 100, 100}, {4, 0, 0}, {5, 1700, 0}, {9, 1700, 0}};
    for (const auto& each : cases) {
        delay = 0;
        SetTickets(each.tickets, each.secondsToNext);
        EXPECT_EQ(m_push.RegistLocalPush(Tickets), each.delay > 0);
        EXPECT_EQ(delay, each.delay);
    }
}

// Losing the focus schedules the notification and regaining it cancels it. The second half covers
// the saved list, through which a new start finds and cancels what an earlier run left on the
// phone.
TEST_F(PushManagerTest, OneNotificationWaitsWhileThePlayerIsAwayAndNoneAfterTheNextStart) {
    SetTickets(1, 120);
    engine::Engine::SetFocus(false);
    EXPECT_EQ(Phone().schedule.size(), 1u);
    engine::Engine::SetFocus(true);
    EXPECT_TRUE(Phone().schedule.empty());

    // A tick is a tenth of a microsecond, so 600 * TicksPerSecond lies ten minutes ahead. That is
    // earlier than the 5520 seconds of the first registration below, which it replaces; the try at
    // tick + 2 is refused and leaves the schedule as it was.
    const std::int64_t tick = LocalPushData::Now() + 600 * LocalPushData::TicksPerSecond;
    EXPECT_TRUE(m_push.RegistLocalPush(Tickets));
    EXPECT_TRUE(m_push.RegistLocalPush(Tickets, tick, "full", std::nullopt, nullptr));
    EXPECT_FALSE(m_push.RegistLocalPush(Tickets, tick + 2, "full", std::nullopt, nullptr));
    EXPECT_EQ(Phone().schedule.size(), 1u);
    // Reloading before the read shows that the list was really saved and not just held in memory.
    // Its id is 3 because this is the third notification accepted here, after the one at the loss
    // of focus and the first registration.
    engine::Settings::Reload();
    EXPECT_EQ(engine::Settings::GetText(PushManager::LOCALPUSH_DATA_KEY),
              Format(R"([{{"type":1,"tick":{0},"localPushID":3}}])", tick));
    // Load stands for the next start: it cancels on the phone what the saved list names.
    m_push.Load();
    EXPECT_TRUE(Phone().schedule.empty());

    // A saved list that can't be parsed must not stop Load. The -1 from the native side then means
    // failure, so RegistLocalPush returns false and the saved list is a readable, empty one again.
    engine::Settings::SetText(PushManager::LOCALPUSH_DATA_KEY, "[{");
    m_push.Load();
    NativePush().Static("ztg_push_setLocalNotification",
                        [](int, const std::string&, int, const NativeText&, const NativeText&) { return -1; });
    EXPECT_FALSE(m_push.RegistLocalPush(Tickets));
    EXPECT_EQ(engine::Settings::GetText(PushManager::LOCALPUSH_DATA_KEY), "[]");
}

TEST(LocalPushDataTest, TellsItsTimeAsAPersonReadsIt) {
    // The tick counts from the start of the year 1: 638448912000000000 / 10000000 / 86400 gives
    // 738945.5 days, which is noon on 1 March 2024.
    const LocalPushData data{
        .type = LocalPushType::PUSH_PVP_TICKET_FULL_ALERT, .tick = 638'448'912'000'000'000, .localPushID = 3};
    EXPECT_EQ(data.ToString(), "(type : PUSH_PVP_TICKET_FULL_ALERT, localPushID : 3, time : 2024-03-01 12:00:00)");
}

// Follows the consent from the phone into the game's options and from there into RegistLocalPush,
// which refuses while the game option is off.
TEST_F(PushManagerTest, TheOptionsFollowTheConsent) {
    EXPECT_TRUE(m_push.authenticated());
    EXPECT_EQ(Options(), std::pair(true, true));
    m_push.AllowNoticeAndGamePush(true, false, nullptr);
    EXPECT_EQ(Phone().consent.nightNotice, ZanthorS::AllowPushNotification::Off);
    // The refreshed state comes back as a reply, so the options are compared after the next frame.
    m_push.RefreshPushState(true);
    m_engine.RunFrame();
    EXPECT_EQ(Options(), std::pair(true, false));

    // One ticket with 120 seconds to go would be worth a notification, as the first test shows, so
    // the refusal comes from the game option alone. With debugMode on, the option no longer stops
    // it.
    SetTickets(1, 120);
    EXPECT_FALSE(m_push.RegistLocalPush(Tickets));
    m_push.debugMode = true;
    EXPECT_TRUE(m_push.RegistLocalPush(Tickets));

    // This reply says 1 for notice and game but has no result and no nightNotice, unlike the one
    // in the next test. Both options are expected off afterwards, and authenticated() false, in
    // spite of the two ones.
    NativePush().Static("ztg_push_getAllowPushNotification", [](int handlerNum) {
        PostEngineMessage("ZTCallbackReceiver", "Callback",
                          Format(R"({{"handlerNum": {0}, "notice": 1, "game": 1}})", handlerNum));
    });
    m_push.RefreshPushState(false);
    m_engine.RunFrame();
    EXPECT_FALSE(m_push.authenticated());
    EXPECT_EQ(Options(), std::pair(false, false));
}

// Both refreshes are still unanswered when the player switches game pushes off. The late success,
// which says 1 for game, must not switch them on again, and the late failure must not reset the
// options either.
TEST_F(PushManagerTest, AnOlderAnswerLeavesANewerChoiceAlone) {
    std::vector<std::int32_t> asked;
    // Just notes the handler numbers, so that the test decides when and in which order the answers
    // come.
    NativePush().Static("ztg_push_getAllowPushNotification", [&](std::int32_t number) { asked.push_back(number); });
    m_push.RefreshPushState(true);
    m_push.RefreshPushState(true);
    GameOption::Instance().SetValue(GameOption::Type::Push_Game, "False", GameOption::ChangedBy::Client);
    m_push.AllowNoticeAndGamePush(true, false, nullptr);
    Desktop::Reply(asked.at(0), Desktop::Success(), Desktop::Keys({{"notice", 1}, {"game", 1}, {"nightNotice", 1}}));
    Desktop::Reply(asked.at(1), Desktop::Failure(ZanthorS::Result::NETWORK_UNAVAILABLE, ""));
    m_engine.RunFrame();
    EXPECT_EQ(Options(), std::pair(true, false));
}

using PushStartTest = HoldersFixture;

// Builds on HoldersFixture directly, because the constructor of PushManagerTest would already have
// called Load. If Finalization saved its still empty list here, the id would be lost and Load
// could no longer cancel the notification. The saved tick of 1 is long past, and the entry is
// cancelled all the same.
TEST_F(PushStartTest, OneThatIsBrokenOffKeepsTheNotificationToCancel) {
    SpendProcess();
    ZanthorS::Session::CreateSession();
    const std::int32_t id = ZanthorS::Push::SetLocalNotification(600, "full", 1, {}, nullptr);
    engine::Settings::SetText(PushManager::LOCALPUSH_DATA_KEY,
                              Format(R"([{{"type":1,"tick":1,"localPushID":{0}}}])", id));
    PushManager::Instance().Finalization(); // before the title's last step has loaded the list
    PushManager::Instance().Load();
    EXPECT_TRUE(Desktop::DeviceState::Read<Desktop::PushState>().schedule.empty());
}

class PermissionTest : public SdkFixture {
protected:
    using Request = engine::Routine (*)(PermissionHelper::GrantedAll);

    PermissionTest() {
        Play("device refusing");
        Plugin().Method("requestPermissions",
                        [this](NativeInstance&, const std::string& request) { m_asked = request; });
    }

    static NativeRegistry::Members& Plugin() { return Desktop::Natives().Class(NativeNames::Plugin("Permission")); }
    // Forgets the last request but keeps the verdicts, so m_verdicts grows over a whole test. The
    // second that passes lets the routine get as far as its box or its native request.
    void Start(Request request) {
        m_asked.clear();
        engine::AsyncStepExecutor::Start(request([this](bool isGranted) { m_verdicts += isGranted ? "yes " : "no "; }));
        Pass(1.0);
    }
    void AnswerWith(std::string json) {
        PostEngineMessage("Permission", "OnGetResult", std::move(json));
        Pass(1.0);
    }

    // The JSON of the latest request since Start; empty as long as the native side has not been
    // asked.
    std::string m_asked;
    std::string m_verdicts;
};

// The explaining box comes before the first request and again when the system gives a hint that
// the player refused earlier. Closing the box counts as a refusal, and the native side is not
// asked at all.
TEST_F(PermissionTest, TheCameraIsExplainedTheFirstTimeAndAfterARefusal) {
    // Just one permission is held already, and it does not appear in the request expected below.
    Plugin().Method("isPermissionGranted", [](NativeInstance&, const std::string& name) {
        return name == PermissionHelper::READ_EXTERNAL_STORAGE;
    });
    Start(&PermissionHelper::RequestAccessCameraAndExternalPermission);
    Play("expect Sheet/Text LOBBY_QZ_CAM_PERMISSION\nback\nwait 1s");
    EXPECT_EQ(m_verdicts + m_asked, "no ");

    // Asked before, and without a hint: the system alone decides.
    Start(&PermissionHelper::RequestAccessCameraAndExternalPermission);
    EXPECT_EQ(m_asked,
              R"({"key":1,"permissions":["android.permission.CAMERA","android.permission.WRITE_EXTERNAL_STORAGE"]})");
    // A request is granted if each of its permissions is: true and false together make a "no ".
    AnswerWith(R"({"key": 1, "permissionInfo": [{"isGranted": true}, {"isGranted": false}]})");
    EXPECT_EQ(m_verdicts, "no no ");

    // With the hint the box is back, so nothing is asked until Confirm is touched. The answer has
    // key 2 because this is the second request to reach the native side; the one ended in the box
    // used up no key.
    Plugin().Method("shouldShowRequestPermissionRationale", [](NativeInstance&, const std::string&) { return true; });
    Start(&PermissionHelper::RequestAccessCameraPermission);
    EXPECT_EQ(m_asked, "");
    Play("touch Sheet/Confirm\nwait 1s");
    AnswerWith(R"({"key": 2, "permissionInfo": [{"isGranted": true}]})");
    EXPECT_EQ(m_verdicts, "no no yes ");
    // The hint is still set, yet this request goes straight to the system without a box.
    Start(&PermissionHelper::RequestGoogleAccountPermission);
    EXPECT_NE(m_asked, "");
}

// The two requests get the keys 1 and 2. Key 7 belongs to nobody and "{" can't be parsed. Key 2
// with an empty list is a "yes ", as nothing in it was refused; its repetition finds no request
// any more. Key 1 without a list is a "no ".
TEST_F(PermissionTest, EachRequestTakesItsOwnAnswerOnce) {
    Start(&PermissionHelper::RequestStartPermission);
    Start(&PermissionHelper::RequestStartPermission);
    const ExpectedErrors expected("can't be read");
    for (const char* answer :
         {R"({"key": 7})", "{", R"({"key": 2, "permissionInfo": []})", R"({"key": 2})", R"({"key": 1})"})
        AnswerWith(answer);
    EXPECT_EQ(m_verdicts, "yes no ");
}

// A new box takes the place of the open one, whose caller hears "no " at once instead of waiting
// for ever. The confirmed request still gets key 1, as the cancelled one never reached the native
// side.
TEST_F(PermissionTest, ASecondBoxCancelsTheFirst) {
    Start(&PermissionHelper::RequestAccessCameraPermission);
    Start(&PermissionHelper::RequestAccessCoarseLocationPermission);
    EXPECT_EQ(m_verdicts + m_asked, "no ");
    Play("touch Sheet/Confirm\nwait 1s");
    EXPECT_EQ(m_asked, R"({"key":1,"permissions":["android.permission.ACCESS_COARSE_LOCATION"]})");
}

TEST_F(PermissionTest, WithoutThePlugInAllIsGranted) {
    Desktop::Natives().Remove(NativeNames::Plugin("Permission"));
    Start(&PermissionHelper::RequestAccessCameraPermission);
    EXPECT_EQ(m_verdicts, "yes ");
    Start(&PermissionHelper::RequestPhotoLibraryPermission);
    EXPECT_EQ(m_verdicts, "yes yes ");

    // The default implementation remembers the names it was questioned about: "a" gives false,
    // then true, while "b" is new and gives false. It answers a request within the call, with the
    // key of that request, so no frame is run before the check.
    const auto own = engine::GameObject::Make("Own")->AddComponent<PermissionImplDefault>();
    for (const auto& [name, wasAsked] : {std::pair("a", false), {"a", true}, {"b", false}})
        EXPECT_EQ(own->ShouldShowRequestPermissionRationale(name), wasAsked) << name;
    std::int32_t answered = 0;
    game::RequestPermissions request;
    request.key = 5;
    request.listener = [&](const OnGetResult& result) { answered = result.key; };
    own->RequestPermissions(request);
    EXPECT_EQ(answered, 5);
}

// The first round has to close the notice before the second one starts; the second waits a second
// and finds no box.
TEST_F(PermissionTest, TheNoticeOfTheStartComesOnce) {
    for (const char* box : {"wait for Sheet\nexpect Sheet/Text PERMISSION_START_NOTICE\nwait 1s\nback\nwait gone Sheet",
                            "wait 1s\nexpect no Sheet"}) {
        engine::AsyncStepExecutor::Start(PermissionHelper::ShowStartPermissionsDialog());
        Play(box);
    }
}

using PluginTest = SdkFixture;

// The first call shows a box and reports back once that is closed. The second shows none and calls
// back before it returns, hence the count of 2 without a frame in between.
TEST_F(PluginTest, TheReviewIsAskedForOnce) {
    int calls = 0;
    Plugins::utility().ShowReview([&] { ++calls; });
    Play("wait for Sheet");
    EXPECT_EQ(calls, 0);
    Play("wait 1s\nback\nwait gone Sheet");
    EXPECT_EQ(calls, 1);
    Plugins::utility().ShowReview([&] { ++calls; });
    EXPECT_EQ(calls, 2);
}

TEST_F(PluginTest, AnInvitationCannotLeaveItsAddress) {
    std::vector<std::string> opened;
    engine::AddressOpener::Use([&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    // Whatever could end the path or start a query is percent-encoded: "/" becomes %2F, "?" %3F
    // and "#" %23. The "é" is encoded by its UTF-8 bytes, C3 and A9, while the dots stay as they
    // are.
    Plugins::utility().OpenLineToInvite("Join me+1\n../?a=$(id)&é#");
    Plugins::utility().OpenMirrativToBroadcast();
    Plugins::utility().OpenMirrativToWatch();
    // Taken out before the assertion, which leaves the test when it fails; the opener would
    // otherwise keep a reference to the local list.
    engine::AddressOpener::Use(nullptr);
    ASSERT_EQ(opened.size(), 3u);
    EXPECT_EQ(opened[0], "line://msg/text/Join%20me%2B1%0A..%2F%3Fa%3D%24%28id%29%26%C3%A9%23");
}

// The back key leaves the box open and calls neither function; the touch on Confirm then gives a
// single "yes".
TEST_F(PluginTest, ABoxThatIsNotCancelableWaitsForAButton) {
    std::string answers;
    Plugins::utility().MessageBox(
        "Title", "Text", Cancelable::No, "Yes", "No", [&] { answers += "yes"; }, [&] { answers += "no"; });
    Play("wait 1s\nback\nwait 1s\ntouch Sheet/Confirm\nwait 1s\nexpect no Sheet");
    EXPECT_EQ(answers, "yes");
}

TEST_F(PluginTest, BothWaysLeadToOneClipboard) {
    ClipboardUtility::SetText("안녕");
    Plugins::utility().SetClipboardText(ClipboardUtility::GetText() + "!");
    EXPECT_EQ(ClipboardUtility::GetText(), "안녕!");
}

// A listener is registered once and gets many replies under the same number. Hence an unknown type
// or a missing member may cost that one reply, but not the listener.
TEST_F(PluginTest, TheSessionsListenersOutliveRepliesThatTheyCannotRead) {
    using ZanthorS::TCPSession;
    std::vector<int> connection, execute;
    // The returned lambda holds a reference to the list, so the lists have to live as long as the
    // native class may call it.
    const auto noteIn = [](std::vector<int>& handlers) {
        return [&handlers](int handlerNum) {
            handlers.push_back(handlerNum);
            return true;
        };
    };
    NativeKit("TCPSession")
        .Static("ztg_tcpsession_setTCPSessionListener", noteIn(connection))
        .Static("ztg_tcpsession_setTCPSessionExecuteListener", noteIn(execute));
    std::string heard;
    TCPSession::TCPSessionDelegate::GetInstance().Reconnected = [&](int cause) {
        heard += Format("again {0};", cause);
    };
    TCPSession::TCPSessionExecuteDelegate::GetInstance().Received = [&](int response, const auto& dic) {
        heard += Format("{0} {1};", response, std::get<std::int32_t>(dic.at("maintenanceType")));
    };
    // Any use of the class registers its listeners; this call serves to get the two handler
    // numbers.
    TCPSession::IsConnected();
    ASSERT_EQ(connection.size(), 1u);
    ASSERT_EQ(execute.size(), 1u);

    const auto reply = [this](int handlerNum, const char* members) {
        Answer(Format(R"({{"handlerNum": {0}, {1}}})", handlerNum, members));
    };
    // The fourth reply below lacks its dictionary and is logged as an error. "onSomethingNew" and
    // "onDisconnected" leave nothing in heard, so "again 2;" and "9 1;" come from the replies that
    // are complete.
    const ExpectedErrors expected("responseDictionary");
    reply(connection[0], R"("ResponseType": "onSomethingNew")");
    reply(connection[0], R"("ResponseType": "onDisconnected")");
    reply(connection[0], R"("ResponseType": "onReconnect", "cause": 2)");
    reply(execute[0], R"("responseType": 9)");
    reply(execute[0], R"("responseType": 9, "responseDictionary": {"maintenanceType": 1})");
    EXPECT_EQ(heard, "again 2;9 1;");
}

TEST_F(PluginTest, ALinkThatIsNoAddressReachesNobody) {
    ZanthorS::AppEvents::SetDeepLinkDelegate([](const NativeText&) { ADD_FAILURE(); });
    const ExpectedErrors expected("no absolute address");
    // In the first link the colon comes after the "?", so it ends no scheme; the second has no
    // scheme before the colon and the third nothing after it.
    for (const char* link : {"ShopUI?a=b:c", "://shop", "shop:"})
        Desktop::OpenWithLink(link);
    m_engine.RunFrame();
    EXPECT_EQ(expected.Count(), 3u);
}

TEST_F(PluginTest, RecordingNeedsTheSwitchAndTheSystem) {
    // isRecording starts as true, so NotSuported shows that the system is looked at before the
    // recording itself. The content switch comes before both.
    struct Recorder : ScreenRecordBase {
        bool CheckContentsOnOff() const override { return true; }
        bool IsRecordingAvailableOS() const override { return isAvailable; }
        bool IsRecording() const override { return isRecording; }
        bool isAvailable = false;
        bool isRecording = true;
    } recorder;
    EXPECT_EQ(Plugins::screenRecord().GetRecordState(), RecordState::ContentsOff);
    EXPECT_EQ(recorder.GetRecordState(), RecordState::NotSuported);
    recorder.isAvailable = true;
    EXPECT_EQ(recorder.GetRecordState(), RecordState::Recording);
    recorder.isRecording = false;
    EXPECT_EQ(recorder.GetRecordState(), RecordState::Enable);
}

TEST_F(PluginTest, WhereNothingIsRecordedTheButtonAsksNothing) {
    // The selector shows the object mapped to the current state. Nothing starts inactive and
    // Record active, so the expected pair (false, true) proves that ContentsOff was applied to
    // both.
    m_folder.Write("Content/Corner.prefab", R"(object Corner {
        RecordButton { objSelector = { dataList = [
            { enumValue = Enable, mappedObjects = [@Record] }, { enumValue = ContentsOff, mappedObjects = [@Nothing] }
        ] } }
        Button { m_onClick = [@/:RecordButton.OnClickButton] }
        object Record {}
        object Nothing { active false }
    })");
    ServeContent();
    const auto corner = engine::Instantiate(engine::Resources::Load<engine::GameObject>("Corner"));
    EXPECT_EQ(std::pair(corner->Child(0)->IsActive(), corner->Child(1)->IsActive()), std::pair(false, true));
    corner->GetComponent<engine::Button>()->Click();
    Play("wait 1s\nexpect no MessageBox");
}

class DownloaderTest : public SdkFixture {
protected:
    // Progress and endings are kept apart, because the number of progress calls depends on how the
    // file arrives, while the endings can be compared exactly.
    struct Hearer : Zanthor::Utilities::Downloader::DownloaderCallback {
        using Number = std::int64_t;
        void OnDownloadingFile(Number id, const std::string& title, Number got, Number total) override {
            progress += Format("{0} {1} {2}/{3};", id, title, got, total);
        }
        void OnAllDownloading(Number got, Number total) override { progress += Format("all {0}/{1};", got, total); }
        void OnDownloadedFile(Number id, const std::string& title) override { ends += Format("done {0};", title); }
        void OnDownloadFailed(Number id, const std::string& title) override { ends += Format("failed {0};", title); }
        void OnAllDownloaded() override { ends += "all"; }
        std::string progress;
        std::string ends;
    };

    // The title goes to the downloader unchanged, so a test can pass one that tries to leave the
    // folder.
    std::shared_ptr<Hearer> Add(const std::string& file, const std::string& title) {
        const auto hearer = std::make_shared<Hearer>();
        m_downloader.AddDownload("file://" + m_folder.Path() + "/served/" + file, title, "", hearer);
        return hearer;
    }

    Zanthor::Utilities::Downloader::Downloader& m_downloader = *Zanthor::Utilities::Downloader::Downloader::Instance();
};

TEST_F(DownloaderTest, FilesStayInTheirFolder) {
    m_folder.Write("served/a.bin", "abcd");
    engine::Http::AllowFiles(m_folder.Path() + "/served");
    m_downloader.SetDownloadDirectory(m_folder.Path() + "/in/here");
    // A braced list is evaluated from left to right, so the downloads get the ids 1 to 5 in this
    // order, and CancelDownload(5) below hits the one titled "d".
    const std::array hearers = {Add("a.bin", "../b.bin"), Add("a.bin", ""), Add("a.bin", ".."), Add("lost", "c"),
                                Add("a.bin", "d")};
    m_downloader.CancelDownload(5);
    WaitUntil([&] { return hearers[0]->ends.ends_with("all"); });

    std::string ends;
    for (const auto& hearer : hearers)
        ends += "(" + hearer->ends + ")";
    // "../b.bin" is saved as b.bin inside the folder, though the callback gets the title as it was
    // given. An empty title takes the name of the file, ".." leaves no name and fails, and "lost"
    // does not exist. The cancelled download hears nothing, not even the final "all".
    EXPECT_EQ(ends, "(done ../b.bin;all)(done ;all)(failed ..;all)(failed c;all)()");
    EXPECT_EQ(*engine::Files::List(m_folder.Path() + "/in", engine::Files::ListDepth::AllSubfolders),
              (std::vector<std::string>{"here/a.bin", "here/b.bin"}));
    EXPECT_EQ(*engine::Files::Read(m_folder.Path() + "/in/here/b.bin"), "abcd");
}

TEST_F(DownloaderTest, MessagesAreReadFromBothEnds) {
    // Both downloads get the id 5, so two hearers compete for one number. Their texts are joined
    // below to show that a message is heard once, whichever of them gets it.
    Desktop::Natives()
        .Class(NativeNames::Plugin("Downloader"))
        .Method("addDownload", [](NativeInstance&, std::string, std::string, std::string) { return std::int64_t{5}; });
    const auto first = Add("a", "a");
    const auto second = Add("b", "b");
    const auto post = [](const char* method, const char* text) {
        PostEngineMessage("ZanthorUtilitiesDownloaderDownloader", method, text);
    };
    // A title may contain "|", so the id is read from the front and the two numbers from the back:
    // "5|a|b|100|400" has the title "a|b". A number that can't be read counts as 0. Too few parts,
    // the unknown id 6 and an empty text are dropped.
    for (const char* text : {"5|a|b|100|400", "5|a|x|400", "5|a|1", "6|a|1|2", ""})
        post("OnDownloading", text);
    // Without a title this message is incomplete, so no "done" turns up in the expected text.
    post("OnDownloaded", "5");
    post("OnAllDownloading", "7|8");
    m_engine.RunFrame();
    EXPECT_EQ(first->progress + first->ends + second->progress, "5 a|b 100/400;5 a 0/400;all 7/8;");
}

} // namespace
} // namespace game
