// The common plug-in on a desktop: storage, clipboard and message box are real. It has no gallery, none of a phone's
// applications, and nothing that could buzz.

#include "engine/base/Files.h"
#include "engine/base/NumberParse.h"
#include "engine/input/Input.h"
#include "engine/platform/Folders.h"
#include "engine/platform/MainThreadQueue.h"
#include "engine/platform/SystemFacts.h"
#include "sdk/desktop/StandIns.h"
#include "sdk/desktop/plugins/AppEventsStandIn.h"
#include "sdk/desktop/views/Sheet.h"

namespace game::Desktop {

namespace {

struct SystemBox {
    std::string title;
    std::string message;
    bool isCancelable = false;
    std::string confirm;
    std::string cancel;
};

// The object that gets the box's answers, by name. It is read when an answer is sent, not when the
// box is shown.
std::string g_commonPluginHost;
// Held so that the next box can close this one.
engine::Ref<Sheet> g_systemBoxSheet;
std::uint32_t g_latestSystemBox = 0; // Only the latest box answers.

void ShowSystemBox(const SystemBox& box) {
    // The number must rise before the old sheet is closed. Closing may call the old box's onClose,
    // which then finds itself outdated and stays silent; the other way round it could answer as
    // cancelled, or come again.
    const std::uint32_t number = ++g_latestSystemBox;
    if (g_systemBoxSheet) g_systemBoxSheet->Close();
    // Makes a callback for each message, with this box's number copied into it. If box 3 is
    // answered after box 4 has been opened, 3 no longer equals the latest number and nothing is
    // sent.
    const auto answer = [number](const char* method) {
        return [=] {
            if (number == g_latestSystemBox) PostEngineMessage(g_commonPluginHost, method);
        };
    };
    SheetContent content;
    content.title = box.title;
    content.text = box.message;
    content.buttons = {{"Cancel", box.cancel, answer("OnMessageBoxCancel")},
                       {"Confirm", box.confirm, answer("OnMessageBoxConfirm")}};
    // For a cancelable box, closing the sheet without a button means the same as Cancel.
    content.onClose = answer("OnMessageBoxCancel");
    // The back key closes every sheet, so a box that wants one of its buttons comes again.
    if (!box.isCancelable)
        content.onClose = [=] {
            // Showing the box again waits in the queue, so the new sheet isn't opened from within
            // the closing of the old one. The number is checked only when the turn comes, as
            // another box may have taken over by then. A box that returns gets a new number and
            // the same content.
            engine::MainThreadQueue::Post([=] {
                if (number == g_latestSystemBox) ShowSystemBox(box);
            });
        };
    g_systemBoxSheet = Sheet::ShowDialog(std::move(content));
}

std::int64_t FreeBytesBelow(const std::string& folder) {
    // A folder whose free space can't be found out counts as full, so the caller gets 0 and no
    // error.
    return engine::FreeDiskSpace(folder).value_or(0);
}

std::string MediaFolder() {
    // The folder returned is the parent; the subfolder below it is made at the same time, so both
    // exist for the writer if that succeeds.
    const std::string folder = engine::Folders::PersistentData() + "/Pictures";
    (void)engine::Files::MakeFolders(folder + "/Tallyforge"); // Whoever writes there learns of a failure.
    return folder;
}

// Gives the calls of a media scan something to land on: the Uri and the Intent are empty objects
// that keep neither text nor action, and the broadcast does nothing.
void AddMediaScan(NativeRegistry& natives) {
    natives.Class("android.net.Uri").Static("parse", [](const std::string& text) {
        return NativeObject("android.net.Uri", std::make_shared<NativeInstance>());
    });
    natives.Class("android.content.Intent").Constructor([](const std::string& action, const NativeObject& uri) {
        return std::make_shared<NativeInstance>();
    });
    natives.Class(NativeNames::MainActivity).Method("sendBroadcast", [](NativeInstance&, const NativeObject& intent) {
    });
}

} // namespace

void AddCommonPlugin(NativeRegistry& natives) {
    // Internal and external storage are the same place here, so both questions share this one
    // answer.
    const auto freeBytes = [] { return FreeBytesBelow(engine::Folders::PersistentData()); };
    // A system version that can't be read as a number is given as 0. Asking for the deep link with
    // `clears` set hands it over once and leaves it empty, so the same link isn't acted on twice.
    natives.Class(NativeNames::Plugin("PluginCommon"))
        .Static("SetCallbackObject", [](const std::string& host) { g_commonPluginHost = host; })
        .Static("getSDKVersion",
                [] { return engine::ParseInt32(engine::SystemFacts::Current().systemVersion).value_or(0); })
        .Static("messageBox",
                [](const std::string& title, const std::string& message, bool isCancelable, const std::string& confirm,
                   const std::string& cancel) { ShowSystemBox({title, message, isCancelable, confirm, cancel}); })
        .Static("CalculateAvailableStorageSize", &FreeBytesBelow)
        .Static("GetAvailableInternalStorageSize", freeBytes)
        .Static("GetAvailableExternalStorageSize", freeBytes)
        .Static("getMediaDir", &MediaFolder)
        .Static("isAppInstalled", [](std::int32_t appType) { return false; })
        .Static("getDeepLinkURI", [](bool clears) { return clears ? std::exchange(SavedLink(), "") : SavedLink(); })
        .Static("getClipboardText", &engine::Clipboard::Text)
        .Static("setClipboardText", [](const std::string& text) { engine::Clipboard::SetText(text); })
        .Static("callVibrate", [](std::int32_t milliseconds) {})
        .Constructor([] { return std::make_shared<NativeInstance>(); })
        .Method("createChooser",
                [](NativeInstance&, const std::string& path, const std::string& subject) { return false; });
    // Works on the same clipboard as the plug-in above, so text set through one can be read
    // through the other.
    natives.Class(NativeNames::Plugin("ClipboardUtility"))
        .Static("getText", &engine::Clipboard::Text)
        .Static("setText", [](const std::string& text) { engine::Clipboard::SetText(text); });
    AddMediaScan(natives);
}

} // namespace game::Desktop
