// The rows of the push, event, common-log and session kits and of the utility plug-ins.

#include "engine/platform/AdvertisingId.h"
#include "engine/platform/MainThreadQueue.h"
#include "sdk/desktop/plugins/AppEventsStandIn.h"
#include "sdk/game/Plugins.h"
#include "sdk/kits/AppEvents.h"
#include "sdk/kits/CommonLog.h"
#include "sdk/kits/Push.h"
#include "sdk/kits/TCPSession.h"
#include "sdk/plugins/BatteryInfo.h"
#include "sdk/plugins/NativeUtilityAndroid.h"
#include "sdk/plugins/NetworkInfo.h"
#include "tests/sdk/KitCases.h"

namespace game {
namespace {

using namespace ZanthorS;
using namespace Zanthor::Utilities;
using engine::Format;
using Report = KitCase::Report;
using Allow = AllowPushNotification;
using Battery = Zanthor::Utilities::BatteryInfo;

/// Reports what it has heard once it has heard that much.
struct DeviceListener final : BatteryInfoCallback, NetworkInfoCallback {
    void OnGetBatteryStatus(Battery&, BatteryStatus status) override { Hear(static_cast<int>(status)); }
    void OnGetBatteryLevel(Battery&, float level) override { Hear(level); }
    void OnGetNetworkType(NetworkInfo&, NetworkType type) override { Hear(static_cast<int>(type)); }
    void OnGetNetworkConnection(NetworkInfo&, NetworkConnection state) override { Hear(static_cast<int>(state)); }
    void OnGetNetworkSignalStrength(NetworkInfo&, double strength) override { Hear(strength); }
    // Counts down with each event and reports when the count reaches zero exactly. Later events
    // still add to the text but report nothing more.
    void Hear(const engine::FormatArgument& value) {
        heard += " " + engine::ToText(value);
        if (--expected == 0) report(heard);
    }

    Report report;
    std::string heard;
    // Events still to come before the report. The battery and network rows share this one object,
    // so each sets all three fields before it asks for anything. It is global because callbacks
    // are registered by reference and the rows do not take them back.
    int expected = 0;
} g_device;

// Has to be called before the session is used. Answers to other actions arrive at the same
// delegate and are passed over. Each property is written as key:text/int/long/bool, after the
// count that the answer itself gives.
void ReportProperties(Report report) {
    TCPSession::TCPSessionExecuteDelegate::GetInstance().Received = [report](int response,
                                                                             const TCPSession::Dictionary& dic) {
        if (response != TCPSession::Response::GET_PROPERTIES) return;
        std::string seen = Format("{0}", std::get<std::int32_t>(dic.at("propertyCount")));
        for (const TCPSessionProperty& each : std::get<TCPSession::Properties>(dic.at("propertyList")))
            seen += Format(" {0}:{1}/{2}/{3}/{4}", each.Key, each.StringValueProperty, each.IntValueProperty,
                           each.LongValueProperty, each.BoolValueProperty);
        report(seen);
    };
}

// A row's run is a plain function pointer, so its lambda captures nothing and is handed the
// report. Callbacks inside take the report by value, since they may run after the row has
// returned.
const KitCase PluginCases[] = {
    {"PushToPlayers",
     [](Report report) {
         Push::SendPushNotification("hello", {"a", "b"}, nullptr);
         Push::SendPushNotification("hello", 3, {"a"}, [report](const Result& sent) {
             // Sent from within the first callback, so that both results are known at the end. The
             // capture copies the first result, which is only a reference here. An empty list of
             // players is a failure.
             Push::SendPushNotification("hello", {}, [=](const Result& toNobody) {
                 report(Format("{0} {1}", sent.IsSuccess(), toNobody.IsSuccess()));
             });
         });
     },
     "True False"},
    {"PushSwitch",
     [](Report report) {
         // No callback is given, and the question that follows already has to see the switch
         // turned off.
         Push::SetUseLocalPushNotification(false, 1, nullptr);
         Push::GetUseLocalPushNotificationList(
             [report](const Result& result, bool use) { report(Format("{0} {1}", result.IsSuccess(), use)); });
     },
     "True False"},
    {"PushSchedule",
     [](Report report) {
         const int first = Push::SetLocalNotification(60, "soon", 1, "bell", Desktop::Keys({{"a", 1}}));
         const int second = Push::SetLocalNotification(60, "soon", 2, std::nullopt, nullptr);
         // Works once for a number that is still scheduled. After DeleteAllNotification the second
         // number is unknown, so cancelling it gives False.
         const bool wasThere = Push::CancelLocalNotification(first);
         Push::DeleteAllNotification();
         report(Format("{0} {1} {2} {3}", first, second, wasThere, Push::CancelLocalNotification(second)));
     },
     "1 2 True False"},
    {"PushWorlds",
     [](Report report) {
         Push::SetWorldsAllowPushNotification({{"east", Allow::Off, Allow::Off, Allow::Off}}, nullptr);
         // None leaves a value as it was: after three times Off, the set of None, On, None changes
         // the game's switch alone.
         Push::SetWorldsAllowPushNotification({{"east", Allow::None, Allow::On, Allow::None}}, nullptr);
         Push::GetWorldsAllowPushNotification([report](const Result&, const Push::Worlds& worlds) {
             // One report for each world, so a second world in the list would fail the row.
             for (const auto& world : worlds)
                 report(world.ToString());
         });
     },
     "[WorldAllowPushNotification] worldId(east), notice(Off), game(On), nightNotice(Off)"},
    {"AppEventsLink",
     [](Report report) {
         AppEvents::SetDeepLinkDelegate([report](const NativeText& uri) {
             NativeUtilityBase& utility = Plugins::utility();
             // Read into variables one after the other, because the order in which arguments are
             // evaluated is not fixed. With false the link stays, with true it is taken, and the
             // last question finds it empty.
             const std::string kept = utility.GetDeeplinkURI(false);
             const std::string taken = utility.GetDeeplinkURI(true);
             report(Format("{0} {1} {2} ({3})", uri, kept, taken, utility.GetDeeplinkURI(false)));
         });
         Desktop::OpenWithLink("a://b");
     },
     "a://b a://b a://b ()"},
    {"AppEventsEmptyLink",
     [](Report report) {
         // An empty link reaches the delegate as a missing text, not as an empty one.
         AppEvents::SetDeepLinkDelegate([report](const NativeText& uri) { report(uri.value_or("none")); });
         Desktop::OpenWithLink("");
     },
     "none"},
    {"AppEventsReward",
     [](Report report) {
         AppEvents::SetRewardDelegate([report] { report("reward"); });
         Desktop::AnnounceReward();
     },
     "reward"},
    {"CommonLog",
     [](Report report) {
         CommonLog::SetCommonLogUpdateEventDelegate([report] {
             CommonLog::GetElements([report](const NativeText& elements) {
                 // ToText gives the value as JSON, which is why the expected text has quotes of
                 // its own.
                 report(engine::JsonValue::Parse(*elements)->Find("platform")->ToText());
             });
         });
         // Its own answer is not wanted; the request sets off the update event, and the delegate
         // above then asks for the elements.
         CommonLog::GetElements(nullptr);
     },
     "\"android\""},
    {"TCPSessionConnection",
     [](Report report) {
         auto& listener = TCPSession::TCPSessionDelegate::GetInstance();
         listener.Connected = [&listener, report](const NativeText& id) {
             // The value of "was" is read when this lambda is made, while the connection still
             // stands; IsConnected() is asked again when it runs, hence True and then False. The
             // id is copied, as it belongs to the outer call.
             listener.Disconnected = [=, was = TCPSession::IsConnected()] {
                 report(Format("{0} {1} {2}", id->size(), was, TCPSession::IsConnected()));
             };
             // Must follow the setting of Disconnected, or that delegate could miss the event.
             TCPSession::Disconnect();
         };
         TCPSession::ConnectWithUserData(Desktop::Keys({{"name", "me"}}));
     },
     "16 True False"},
    {"TCPSessionProperties",
     [](Report report) {
         const auto execute = [](int action, TCPSession::Properties properties) {
             TCPSession::Execute(action, TCPSession::Dictionary{{TCPSession::PROPERTY_LIST, properties}});
         };
         ReportProperties(report);
         TCPSession::Execute(TCPSession::Action::CONNECT, std::nullopt);
         // Six properties are set and "gone" is removed below, so the answer counts 5. It lists
         // only four: "unknown", with a last argument of 7, is counted but does not come back.
         execute(TCPSession::Action::SET_PROPERTIES,
                 {TCPSessionStringProperty("s", "x"), TCPSessionIntProperty("i", 5), TCPSessionIntProperty("gone", 6),
                  TCPSessionLongProperty("l", INT64_MAX), TCPSessionBoolProperty("b", true),
                  TCPSessionProperty("unknown", "", 1, 1, true, 1, 7)});
         // A key is enough to remove a property; its value 6 need not be repeated.
         execute(TCPSession::Action::REMOVE_PROPERTIES, {TCPSessionKeyOnlyProperty("gone")});
         execute(TCPSession::Action::GET_PROPERTIES, {});
     },
     "5 s:x/0/0/False i:/5/0/False l:/0/9223372036854775807/False b:/0/0/True"},
    {"TCPSessionPropertyAsText", [](Report report) { report(TCPSessionLongProperty("wins", 5).ToString()); },
     "[TCPSessionProperty] Key(wins), StringValueProperty(), IntValueProperty(0), LongValueProperty(5), "
     "BoolValueProperty(False), PropertyType(1), ValueType(2)"},
    {"TCPSessionPassesOnlyItsOwnKeys",
     [](Report report) {
         // Replaces the native function to see the JSON that crosses over. Of the three entries
         // below only characterID is in it.
         Desktop::Natives()
             .Class(NativeNames::Kit("TCPSession"))
             .Static("ztg_tcpsession_execute", [report](int, const std::string& json) {
                 report(json);
                 return 0;
             });
         TCPSession::Execute(TCPSession::Action::CONNECT,
                             TCPSession::Dictionary{{"worldID", 1}, {"characterID", "c"}, {"other", "x"}});
     },
     R"({"characterID":"c"})"},
    {"Battery",
     [](Report report) {
         Battery& battery = *Battery::Instance();
         g_device.report = report;
         g_device.expected = 6;
         // The same listener is accepted once and refused the second time, which makes the third
         // value True.
         g_device.heard = Format("{0} {1} {2}", battery.Status() == BatteryStatus::Full, battery.Level(),
                                 battery.AddCallback(g_device) && !battery.AddCallback(g_device));
         battery.GetLevelAsync();
         battery.GetStatusAsync();
         // Brings two events, the status and then the level. With one each from the two calls
         // before and the two messages after, that makes the six expected.
         battery.GetAllInfoAsync();
         PostEngineMessage("ZanthorUtilitiesBatteryInfo", "OnGetBatteryLevelAsText", "0.25");
         // A text that is no number arrives as level 0.
         PostEngineMessage("ZanthorUtilitiesBatteryInfo", "OnGetBatteryLevelAsText", "low");
     },
     "True 1 True 1 3 3 1 0.25 0"},
    {"Network",
     [](Report report) {
         NetworkInfo& network = *NetworkInfo::Instance();
         g_device.report = report;
         g_device.expected = 3;
         // Three values asked for directly; the three events follow in the order of the calls
         // below: strength 1, connection 3, type 2.
         g_device.heard = Format("{0} {1} {2}", network.Type() == NetworkType::Wifi,
                                 network.Connection() == NetworkConnection::Connected, network.SignalStrength());
         network.AddCallback(g_device);
         network.GetSignalStrengthAsync();
         network.GetConnectionAsync();
         network.GetTypeAsync();
     },
     "True True 1 1 3 2"},
    {"ChecksAreCounted",
     [](Report report) {
         NetworkInfo& network = *NetworkInfo::Instance();
         std::string seen;
         // Starts and stops are counted, and only a call that changes the state gives True: the
         // first start and the last stop. After the first stop one start is still open, so the
         // check stays on.
         for (const bool starts : {true, true, false, false})
             seen += Format("{0}/", starts ? network.StartCheck() : network.StopCheck()) +
                     (network.IsChecking() ? "on " : "off");
         report(seen);
     },
     "True/on False/on False/on True/off"},
    {"Utility",
     [](Report report) {
         NativeUtilityAndroid utility;
         utility.SetClipboardText("안녕");
         utility.RefreshMediaFile(utility.GetMediaPath() + "a.png");
         // Sizes are only compared with zero, as they depend on the machine that runs the test.
         report(Format("{0} {1} {2} {3}", utility.GetClipboardText(), utility.GetSystemVersion(),
                       engine::Files::Exists(utility.GetMediaPath()),
                       utility.GetAvailableStorageSize() > 0 && utility.GetAvailableInternalStorageSize() > 0 &&
                           utility.GetAvailableExternalStorageSize() > 0));
     },
     "안녕 33 True True"},
    {"UtilityIsMadeAnew",
     [](Report report) {
         const QZZanthorS* facade = &Plugins::zanthorS();
         Plugins::utility().platformADID = "old";
         Plugins::Destroy();
         // The utility is asked for anew, since Destroy has ended the old one along with its "old"
         // text. The facade is still found at the same address.
         report(Format("({0}) {1} {2}", Plugins::utility().platformADID, &Plugins::zanthorS() == facade,
                       Plugins::utility().GetOsName().starts_with("android ")));
     },
     "() True True"},
    {"UtilityOnAPhone",
     [](Report report) {
         // Puts chosen answers in place of the plug-in's. The media folder gets a further folder
         // name added, and 3'145'728 bytes are 3 × 1024 × 1024, so the size comes back as 3.
         Desktop::Natives()
             .Class(NativeNames::Plugin("PluginCommon"))
             .Static("getMediaDir", [] { return "/media/"; })
             .Static("CalculateAvailableStorageSize", [](const std::string&) { return std::int64_t{3'145'728}; })
             .Static("isAppInstalled", [](AppType app) { return app == AppType::Twitter; })
             .Method("createChooser",
                     [](NativeInstance&, const std::string& path, const std::string&) { return path == "a.png"; });
         NativeUtilityBase& utility = Plugins::utility();
         report(Format("{0} {1} {2} {3}", utility.GetMediaPath(), utility.GetAvailableStorageSize(),
                       utility.IsAppInstalled(AppType::Twitter), utility.ShareMediaFile("a.png", "look")));
     },
     "/media/Tallyforge/ 3 True True"},
    {"UtilityWhosePlugInFails",
     [](Report report) {
         NativeUtilityBase& utility = Plugins::utility();
         Desktop::Natives().Remove(NativeNames::Plugin("PluginCommon"));
         // With the class removed this call does nothing and raises nothing, whereas setting the
         // clipboard lets the NativeError through.
         utility.CallVibrate();
         EXPECT_THROW(utility.SetClipboardText("a"), NativeError);
         // Questions answer with empty texts, zero and False instead of raising.
         report(Format("({0}{1}{2}) {3} {4}", utility.GetMediaPath(), utility.GetSystemVersion(),
                       utility.GetClipboardText(), utility.GetAvailableStorageSize(),
                       utility.ShareMediaFile("a", "b")));
     },
     "() 0 False"},
    {"AdvertisingId",
     [](Report report) {
         // The report is a parameter and not a capture: parameters are copied into the coroutine's
         // frame, while captures would die with this temporary lambda at the first suspension.
         engine::AsyncStepExecutor::Start([](Report report) -> engine::Routine {
             std::string seen;
             // The first turn sets no service and the last one answers with an empty id; both lead
             // to the given default.
             for (const char* id : {static_cast<const char*>(nullptr), "id", ""}) {
                 if (id)
                     engine::AdvertisingId::service = [id](auto handler) {
                         // Posted, so that the answer comes later from the queue and not within
                         // the request itself.
                         engine::MainThreadQueue::Post([=] { handler({.id = id}); });
                     };
                 // platformADID may be read only after this wait, as the id is written there when
                 // the answer is in.
                 co_await Plugins::utility().GetPlatformADID("default");
                 seen += Plugins::utility().platformADID + ".";
             }
             report(seen);
         }(report));
     },
     "default.id.default."},
};

// The prefix keeps these rows apart from those that other files add to the same test.
INSTANTIATE_TEST_SUITE_P(Plugins, KitCases, testing::ValuesIn(PluginCases), testing::PrintToStringParamName());

} // namespace
} // namespace game
