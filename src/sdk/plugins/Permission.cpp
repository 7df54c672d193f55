/*
 * Passes permission requests to one of two implementations and brings the answers back. Permission
 * chooses between them when it is created, then numbers each request and files its listener under
 * that key. The Android one sends the request as JSON, and its answer returns as a message to
 * OnGetResult; the default one calls the listener directly.
 */
#include "sdk/plugins/Permission.h"

#include "engine/platform/Settings.h"
#include "sdk/native/NativeNames.h"

namespace game {

CLASS_TABLE(PermissionInfo, FIELD(permission), FIELD(isGranted))
CLASS_TABLE(OnGetResult, FIELD(key), FIELD(result), FIELD(permissionInfo))
CLASS_TABLE(RequestPermissions, FIELD(key), FIELD(permissions))
CLASS_TABLE(Permission, METHOD(OnGetResult))
CLASS_TABLE(PermissionImplAndroid)
CLASS_TABLE(PermissionImplDefault)

void Permission::Initialize() {
    // Asks for the class first, since making an object of it needs the plug-in to be there.
    if (NativeRuntime::Current().HasClass(PermissionImplAndroid::CLASS_NAME()))
        impl = Owner().AddComponent<PermissionImplAndroid>().Get();
    else
        impl = Owner().AddComponent<PermissionImplDefault>().Get();
    impl->Initialize();
}

void Permission::RequestPermissions(game::RequestPermissions request) {
    // Keys start at 1, so an answer without a key, which reads as 0, doesn't match the first
    // request.
    request.key = ++currentListenerIndex;
    // Filed before the request goes out, so that even an immediate answer finds its listener.
    listeners.emplace(request.key, request.listener);
    impl->RequestPermissions(std::move(request));
}

void Permission::OnGetResult(const std::string& text) {
    const auto result = game::OnGetResult::FromJsonString(text);
    // Taken off the map before it is called, so a repeated answer can't reach it twice and the
    // listener may make a new request.
    const auto waiting = listeners.extract(result.key);
    if (waiting && waiting.mapped()) waiting.mapped()(result);
}

// With the plug-in

std::string PermissionImplAndroid::CLASS_NAME() {
    return NativeNames::Plugin("Permission");
}

void PermissionImplAndroid::Initialize() {
    m_plugin = NativeClass(CLASS_NAME()).Make(Name());
}

bool PermissionImplAndroid::NeedsToAskPermission() {
    return m_plugin.Call<bool>("needsToAskPermission");
}

bool PermissionImplAndroid::IsPermissionGranted(const std::string& permission) {
    return m_plugin.Call<bool>("isPermissionGranted", permission);
}

bool PermissionImplAndroid::ShouldShowRequestPermissionRationale(const std::string& permission) {
    return m_plugin.Call<bool>("shouldShowRequestPermissionRationale", permission);
}

void PermissionImplAndroid::RequestPermissions(game::RequestPermissions request) {
    m_plugin.Call("requestPermissions", request.ToJsonString());
}

// Without it

bool PermissionImplDefault::ShouldShowRequestPermissionRationale(const std::string& permission) {
    const std::string key = "ShouldRequest_" + permission;
    // Read before the mark is set below, or even the first call would answer true.
    const bool wasAsked = engine::Settings::GetInt(key) != 0;
    engine::Settings::SetInt(key, 1);
    engine::Settings::Flush();
    return wasAsked;
}

void PermissionImplDefault::RequestPermissions(game::RequestPermissions request) {
    // The result keeps its default 0, which is GET.
    OnGetResult result;
    result.key = request.key;
    if (request.listener) request.listener(result);
}

} // namespace game
