/// Asks the player for what the phone's system protects, with an explanation first where that is due.
///
///     if (PermissionHelper::HasAccessCameraPermission()) return Film();
///     StartRoutine(PermissionHelper::RequestAccessCameraPermission([this](bool isGranted) { ... }));
#pragma once

#include "core/util/Answer.h"

#include <array>
#include <functional>
#include <span>
#include <string>
#include <vector>

namespace game {

/// What is asked for, and how.
struct RequestPermissionParameter {
    std::vector<std::string> permissions = {};
    std::string dialogMessage = {};                ///< the explanation
    std::string toastMessage = {};                 ///< no flow shows it
    bool showStartMessage = false;                 ///< The start notice comes before a first request.
    bool showRequestMessageSecondAndAfter = false; ///< The explanation comes after a refusal.
    bool showRequestMessageFirst = false;          ///< The explanation comes before a first request.
    bool showToastWhenRequest = true;
    bool requestPermission = true; ///< Without it nothing is asked, and a missing permission gets no answer.
    std::function<void(bool)> grantedAllCallback = {};
};

class PermissionHelper {
public:
    /// Hears whether every permission is granted in the end.
    using GrantedAll = std::function<void(bool)>;
    using Permissions = std::span<const char* const>;

    static constexpr const char* READ_EXTERNAL_STORAGE = "android.permission.READ_EXTERNAL_STORAGE";
    static constexpr const char* WRITE_EXTERNAL_STORAGE = "android.permission.WRITE_EXTERNAL_STORAGE";
    static constexpr const char* GET_ACCOUNTS = "android.permission.GET_ACCOUNTS";
    static constexpr const char* ACCESS_COARSE_LOCATION = "android.permission.ACCESS_COARSE_LOCATION";
    static constexpr const char* CAMERA = "android.permission.CAMERA";
    static constexpr const char* PHOTOLIBRARY = "permission.PHOTOLIBRARY"; ///< unknown to Android

    static constexpr std::array PERMISSIONS_OF_START = {READ_EXTERNAL_STORAGE, WRITE_EXTERNAL_STORAGE};
    static constexpr std::array PERMISSIONS_OF_GOOGLE_ACCOUNT = {GET_ACCOUNTS};
    static constexpr std::array PERMISSIONS_OF_ACCESS_COARSE_LOCATION = {ACCESS_COARSE_LOCATION};
    static constexpr std::array PERMISSIONS_OF_CAMERA = {CAMERA};
    static constexpr std::array PERMISSIONS_OF_CAMERA_AND_EXTERNAL_STORAGE = {CAMERA, READ_EXTERNAL_STORAGE,
                                                                              WRITE_EXTERNAL_STORAGE};
    static constexpr std::array PERMISSIONS_OF_PHOTOLIBRARY = {PHOTOLIBRARY};

    /// False on a system that grants everything at the installation.
    static bool NeedsToAskPermission();
    static bool HasPermissions(Permissions permissions);
    /// Reading and writing files that other programs see.
    static bool HasStartPermission() { return HasPermissions(PERMISSIONS_OF_START); }
    static bool HasGoogleAccountPermission() { return HasPermissions(PERMISSIONS_OF_GOOGLE_ACCOUNT); }
    static bool HasAccessCoarseLocationPermission() { return HasPermissions(PERMISSIONS_OF_ACCESS_COARSE_LOCATION); }
    static bool HasAccessCameraPermission() { return HasPermissions(PERMISSIONS_OF_CAMERA); }
    static bool HasAccessCameraAndExternalPermission() {
        return HasPermissions(PERMISSIONS_OF_CAMERA_AND_EXTERNAL_STORAGE);
    }
    static bool HasPhotoLibrary() { return true; }

    // The caller starts or awaits a request. None has a time limit.

    static engine::Routine RequestStartPermission(GrantedAll grantedAllCallback);
    static engine::Routine RequestGoogleAccountPermission(GrantedAll grantedAllCallback);
    static engine::Routine RequestAccessCoarseLocationPermission(GrantedAll grantedAllCallback);
    static engine::Routine RequestAccessCameraPermission(GrantedAll grantedAllCallback);
    static engine::Routine RequestAccessCameraAndExternalPermission(GrantedAll grantedAllCallback);
    static engine::Routine RequestPhotoLibraryPermission(GrantedAll grantedAllCallback);

    /// Finds what is missing, explains it as the parameter says, and asks the system for it.
    static engine::Routine RequestPermissions(RequestPermissionParameter parameter);
    /// Only asks the system.
    static engine::Routine RequestPermissions(std::vector<std::string> permissions, GrantedAll grantedAllCallback);
    /// The explanation, in a box of the system; the callback hears whether the player goes on.
    static engine::Routine ShowRequestPermissionDialog(std::string message, std::function<void(bool)> respondCallback);

    /// Shows the start notice if one of the permissions is missing and was never asked for. The list outlives the call.
    static engine::Routine ShowStartPermissionsDialog(Permissions permissions = PERMISSIONS_OF_GOOGLE_ACCOUNT);
    /// The start notice: it says that the system is about to ask, and ends with either button.
    static engine::Routine ShowStartPermissionDialog();

    // The mark that a permission was asked for before. It outlives the run, and nothing clears it.

    static std::string GetPermissionKey(std::string_view permission);
    static bool IsSavedPermission(std::string_view permission);
    static void SavePermission(std::string_view permission);

private:
    static constexpr engine::WaitSeconds WaitForMessageBoxResponseLatency{0.5f};
    static constexpr const char* PREFIX_PERMISSION = "Permission_";
    static constexpr std::int32_t SAVED_PERMISSION = 1;
    static constexpr std::int32_t NOT_SAVED_PERMISSION = 0;

    using PendingAnswer = std::shared_ptr<Answer<bool>>;
    static engine::Routine PassOn(PendingAnswer answer, std::function<void(bool)> callback);
};

} // namespace game
