/*
 * Carries out the services through a plug-in class, the current activity and the engine. Calls
 * whose failure may be swallowed go through OrNeutral; the others let the error travel on. Some
 * results come later: a message box reports through PluginsCallback, the review view through a
 * function handed to it, and the advertising id through an answer that a routine awaits.
 */
#include "sdk/plugins/NativeUtilityAndroid.h"

#include "core/util/Answer.h"
#include "engine/input/ActivityIndicator.h"
#include "engine/input/WorldTracking.h"
#include "engine/platform/AdvertisingId.h"
#include "engine/platform/Folders.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/native/NativeNames.h"
#include "sdk/plugins/PluginsCallback.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"

namespace game {

namespace {

constexpr std::int32_t VibrationMilliseconds = 30;
constexpr float BytesPerMebibyte = 1024 * 1024;

/// What the call answers, or the empty value of its type if it fails.
template <class Call>
auto OrNeutral(Call call) -> decltype(call()) {
    // Only engine::Error is turned into an empty answer; any other exception passes through.
    try {
        return call();
    } catch (const engine::Error&) {
        // Gives 0, false or an empty string, depending on the call's type. For a call that returns
        // nothing this is a valid void expression, so one template serves both kinds.
        return decltype(call())();
    }
}

} // namespace

NativeUtilityAndroid::NativeUtilityAndroid()
    : currentActivity(NativeRuntime::Current().CurrentActivity()), m_plugin(NativeNames::Plugin("PluginCommon")) {
    // Tells the plug-in which object gets its messages. A failure of this call doesn't stop the
    // construction.
    OrNeutral([&] { m_plugin.Call("SetCallbackObject", PluginsCallback::HostName()); });
}

std::string NativeUtilityAndroid::GetSystemVersion() const {
    // The conversion to text sits inside the guarded call, so a failure gives an empty string and
    // not "0".
    return OrNeutral([&] { return std::to_string(m_plugin.Call<std::int32_t>("getSDKVersion")); });
}

void NativeUtilityAndroid::MessageBox(const std::string& title, const std::string& msg, Cancelable cancelable,
                                      const std::string& confirm, const std::string& cancel, Callback callbackConfirm,
                                      Callback callbackCancel) {
    // The callbacks are handed over before the box is opened, so that they are in place by the
    // time a button is pressed.
    PluginsCallback::Instance()->AwaitMessageBox(std::move(callbackConfirm), std::move(callbackCancel));
    OrNeutral([&] { m_plugin.Call("messageBox", title, msg, cancelable == Cancelable::Yes, confirm, cancel); });
}

// Storage and pictures

float NativeUtilityAndroid::GetAvailableStorageSize() const {
    // 157286400 bytes give 150. A failed query gives 0 bytes and so 0 here.
    return static_cast<float>(CalculateAvailableStorageSize(engine::Folders::PersistentData())) / BytesPerMebibyte;
}

std::int64_t NativeUtilityAndroid::GetAvailableInternalStorageSize() const {
    return OrNeutral([&] { return m_plugin.Call<std::int64_t>("GetAvailableInternalStorageSize"); });
}

std::int64_t NativeUtilityAndroid::GetAvailableExternalStorageSize() const {
    return OrNeutral([&] { return m_plugin.Call<std::int64_t>("GetAvailableExternalStorageSize"); });
}

std::int64_t NativeUtilityAndroid::CalculateAvailableStorageSize(std::string_view path) const {
    return OrNeutral([&] { return m_plugin.Call<std::int64_t>("CalculateAvailableStorageSize", path); });
}

std::string NativeUtilityAndroid::GetMediaPath() const {
    std::string folder = OrNeutral([&] { return m_plugin.Call<std::string>("getMediaDir"); });
    // An empty folder stays empty; otherwise the caller would get a path that starts at the root
    // of the file system.
    if (folder.empty()) return folder;
    // Adds a slash only where one is missing, so "/a/b" and "/a/b/" lead to the same path.
    return folder + (folder.ends_with('/') ? "" : "/") + "Tallyforge/";
}

void NativeUtilityAndroid::RefreshMediaFile(std::string_view path) {
    const auto uri = NativeClass("android.net.Uri").Call<NativeObject>("parse", "file://" + std::string(path));
    const NativeObject intent =
        NativeClass("android.content.Intent").Make("android.intent.action.MEDIA_SCANNER_SCAN_FILE", uri);
    currentActivity.Call("sendBroadcast", intent);
}

bool NativeUtilityAndroid::ShareMediaFile(std::string_view path, std::string_view subject) {
    // Unlike the other calls on the plug-in, this one is made on a new object and not on the
    // class.
    return OrNeutral([&] { return m_plugin.Make().Call<bool>("createChooser", path, subject); });
}

// The device and its other applications

bool NativeUtilityAndroid::IsARSupported() const {
    return engine::WorldTracking::Session() != nullptr;
}

void NativeUtilityAndroid::ShowActivityIndicator(bool active) {
    active ? engine::ActivityIndicator::Start() : engine::ActivityIndicator::Stop();
}

bool NativeUtilityAndroid::IsAppInstalled(AppType appType) const {
    return OrNeutral([&] { return m_plugin.Call<bool>("isAppInstalled", appType); });
}

std::string NativeUtilityAndroid::GetDeeplinkURI(bool clearSavedURI) {
    return OrNeutral([&] { return m_plugin.Call<std::string>("getDeepLinkURI", clearSavedURI); });
}

std::string NativeUtilityAndroid::GetClipboardText() const {
    return OrNeutral([&] { return m_plugin.Call<std::string>("getClipboardText"); });
}

void NativeUtilityAndroid::SetClipboardText(std::string_view text) {
    m_plugin.Call("setClipboardText", text);
}

void NativeUtilityAndroid::CallVibrate() {
    OrNeutral([&] { m_plugin.Call("callVibrate", VibrationMilliseconds); });
}

// The store

void NativeUtilityAndroid::ShowReview(const Callback& callback) {
    // Keeps a copy of the callback, since the view may finish after the caller's reference has
    // gone. The unused bool lets the same function serve as the view's listener and be called
    // directly; an empty callback is allowed.
    const auto finish = [callback](bool = false) {
        if (callback) callback();
    };
    if (!EnableReview()) return finish();
    // Counted before the view opens, so the request uses up one of the allowed times whatever the
    // player does there.
    IncreaseReviewCount();
    Plugins::zanthorS().ShowReviewView(finish);
}

engine::Routine NativeUtilityAndroid::GetPlatformADID(std::string defaultValue) {
    // A local of the routine, so it lives on across the wait below and ends with the routine.
    LoadingIndicatorHold indicator("GetPlatformADID");
    indicator.Begin();
    const auto id = Answer<std::string>::Make();
    engine::AdvertisingId::Request(
        [tell = id->Receiver()](const engine::AdvertisingId::Answer& answer) { tell(answer.id); });
    // No answer and an empty id are treated alike: both lead to the default.
    const std::string told = (co_await id).value_or("");
    platformADID = told.empty() ? std::move(defaultValue) : told;
}

} // namespace game
