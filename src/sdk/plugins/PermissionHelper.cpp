#include "sdk/plugins/PermissionHelper.h"

#include "engine/platform/Settings.h"
#include "sdk/game/Plugins.h"
#include "sdk/plugins/NativeUtility.h"
#include "sdk/plugins/Permission.h"
#include "tables/localize/StringMng.h"

namespace game {

namespace {

using engine::Routine;

std::vector<std::string> NamesOf(PermissionHelper::Permissions permissions) {
    return {permissions.begin(), permissions.end()};
}

Routine RequestCameraAmong(PermissionHelper::Permissions permissions, PermissionHelper::GrantedAll callback) {
    return PermissionHelper::RequestPermissions({.permissions = NamesOf(permissions),
                                                 .dialogMessage = StringMng::Get("LOBBY_QZ_CAM_PERMISSION"),
                                                 .showRequestMessageSecondAndAfter = true,
                                                 .showRequestMessageFirst = true,
                                                 .grantedAllCallback = std::move(callback)});
}

/// The permissions of a request that aren't granted, and their history.
struct MissingPermissions {
    std::vector<std::string> names;
    bool wasRefused = false; // one of them was, but not for good
    bool isFirstTime = false;
};

/// Marks those that are asked for the first time.
MissingPermissions NoteMissingPermissions(const std::vector<std::string>& permissions) {
    const engine::Ref<Permission> bridge = Permission::Instance();
    MissingPermissions missing;
    for (const std::string& permission : permissions) {
        if (bridge->IsPermissionGranted(permission)) continue;
        missing.names.push_back(permission);
        if (bridge->ShouldShowRequestPermissionRationale(permission)) {
            missing.wasRefused = true;
        } else if (!PermissionHelper::IsSavedPermission(permission)) {
            PermissionHelper::SavePermission(permission);
            missing.isFirstTime = true;
        }
    }
    return missing;
}

} // namespace

bool PermissionHelper::NeedsToAskPermission() {
    return Permission::Instance()->NeedsToAskPermission();
}

bool PermissionHelper::HasPermissions(Permissions permissions) {
    return !NeedsToAskPermission() || std::ranges::all_of(permissions, [](const char* permission) {
        return Permission::Instance()->IsPermissionGranted(permission);
    });
}

// The kinds of request

Routine PermissionHelper::RequestStartPermission(GrantedAll grantedAllCallback) {
    return RequestPermissions(
        {.permissions = NamesOf(PERMISSIONS_OF_START), .grantedAllCallback = std::move(grantedAllCallback)});
}

Routine PermissionHelper::RequestGoogleAccountPermission(GrantedAll grantedAllCallback) {
    return RequestPermissions({.permissions = NamesOf(PERMISSIONS_OF_GOOGLE_ACCOUNT),
                               .dialogMessage = StringMng::Get("Msg_Google_Right_Address"),
                               .toastMessage = StringMng::Get("Msg_Toast_Permission"),
                               .showRequestMessageFirst = true,
                               .grantedAllCallback = std::move(grantedAllCallback)});
}

Routine PermissionHelper::RequestAccessCoarseLocationPermission(GrantedAll grantedAllCallback) {
    return RequestPermissions({.permissions = NamesOf(PERMISSIONS_OF_ACCESS_COARSE_LOCATION),
                               .dialogMessage = StringMng::Get("Msg_Google_Access_Coarse_Location"),
                               .toastMessage = StringMng::Get("Msg_Toast_Permission_Access_Coarse_Location"),
                               .showRequestMessageFirst = true,
                               .grantedAllCallback = std::move(grantedAllCallback)});
}

Routine PermissionHelper::RequestAccessCameraPermission(GrantedAll grantedAllCallback) {
    return RequestCameraAmong(PERMISSIONS_OF_CAMERA, std::move(grantedAllCallback));
}

Routine PermissionHelper::RequestAccessCameraAndExternalPermission(GrantedAll grantedAllCallback) {
    return RequestCameraAmong(PERMISSIONS_OF_CAMERA_AND_EXTERNAL_STORAGE, std::move(grantedAllCallback));
}

Routine PermissionHelper::RequestPhotoLibraryPermission(GrantedAll grantedAllCallback) {
    grantedAllCallback(true);
    co_await engine::NextFrame();
}

// The flows

Routine PermissionHelper::RequestPermissions(RequestPermissionParameter parameter) {
    MissingPermissions missing;
    if (NeedsToAskPermission()) missing = NoteMissingPermissions(parameter.permissions);
    if (missing.names.empty()) co_return parameter.grantedAllCallback(true);

    if (missing.isFirstTime && !parameter.showRequestMessageFirst && parameter.showStartMessage)
        co_await ShowStartPermissionDialog();
    if (!parameter.requestPermission) co_return;

    if ((missing.isFirstTime && parameter.showRequestMessageFirst) ||
        (missing.wasRefused && parameter.showRequestMessageSecondAndAfter)) {
        bool goesOn = false;
        co_await ShowRequestPermissionDialog(parameter.dialogMessage, [&goesOn](bool isYes) { goesOn = isYes; });
        if (!goesOn) co_return parameter.grantedAllCallback(false);
    }
    co_await RequestPermissions(std::move(missing.names), std::move(parameter.grantedAllCallback));
}

Routine PermissionHelper::RequestPermissions(std::vector<std::string> permissions, GrantedAll grantedAllCallback) {
    const PendingAnswer answer = Answer<bool>::Make();
    game::RequestPermissions request;
    request.permissions = std::move(permissions);
    request.listener = [tell = answer->Receiver()](const OnGetResult& result) {
        tell(result.permissionInfo.IsPresent() &&
             std::ranges::all_of(result.permissionInfo, &PermissionInfo::isGranted));
    };
    Permission::Instance()->RequestPermissions(std::move(request));
    co_await PassOn(answer, std::move(grantedAllCallback));
}

Routine PermissionHelper::ShowRequestPermissionDialog(std::string message, std::function<void(bool)> respondCallback) {
    const PendingAnswer answer = Answer<bool>::Make();
    Plugins::utility().MessageBox(StringMng::Get("ERROR_TITLE"), message, Cancelable::Yes, StringMng::Get("BTN_OK"),
                                  StringMng::Get("BTN_CANCEL"), answer->Is(true), answer->Is(false));
    co_await PassOn(answer, std::move(respondCallback));
}

Routine PermissionHelper::PassOn(PendingAnswer answer, std::function<void(bool)> callback) {
    while (answer->keepWaiting())
        co_await WaitForMessageBoxResponseLatency;
    if (callback) callback(answer->Result().value_or(false));
}

Routine PermissionHelper::ShowStartPermissionsDialog(Permissions permissions) {
    if (!NeedsToAskPermission()) co_return;
    bool isFirstTime = false;
    for (const char* permission : permissions) {
        if (Permission::Instance()->IsPermissionGranted(permission) || IsSavedPermission(permission)) continue;
        SavePermission(permission);
        isFirstTime = true;
    }
    if (isFirstTime) co_await ShowStartPermissionDialog();
}

Routine PermissionHelper::ShowStartPermissionDialog() {
    return ShowRequestPermissionDialog(StringMng::Get("PERMISSION_START_NOTICE"), nullptr);
}

// The marks

std::string PermissionHelper::GetPermissionKey(std::string_view permission) {
    return std::string(PREFIX_PERMISSION).append(permission);
}

bool PermissionHelper::IsSavedPermission(std::string_view permission) {
    return engine::Settings::GetInt(GetPermissionKey(permission), NOT_SAVED_PERMISSION) == SAVED_PERMISSION;
}

void PermissionHelper::SavePermission(std::string_view permission) {
    engine::Settings::SetInt(GetPermissionKey(permission), SAVED_PERMISSION);
    engine::Settings::Flush();
}

} // namespace game
