/// Asks the player for what the phone's system protects. A desktop protects nothing of it; the pretend device may
/// refuse it all.
#pragma once

#include "engine/objects/Routine.h"

#include <functional>

namespace game {

class PermissionHelper {
public:
    using GrantedAll = std::function<void(bool)>;

    /// Reading and writing files that other programs see.
    static bool HasStartPermission() { return IsGranted(); }
    static engine::Routine RequestStartPermission(GrantedAll grantedAllCallback);
    static bool HasPhotoLibrary() { return IsGranted(); }
    static engine::Routine RequestPhotoLibraryPermission(GrantedAll grantedAllCallback);
    static bool HasAccessCameraPermission() { return IsGranted(); }
    static engine::Routine RequestAccessCameraPermission(GrantedAll grantedAllCallback);
    static bool HasAccessCameraAndExternalPermission() { return IsGranted(); }
    static engine::Routine RequestAccessCameraAndExternalPermission(GrantedAll grantedAllCallback);

private:
    static bool IsGranted();
    static engine::Routine Request(GrantedAll grantedAllCallback);
};

} // namespace game
