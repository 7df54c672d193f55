#include "sdk/plugins/PermissionHelper.h"

#include "engine/input/PretendDevice.h"

namespace game {

bool PermissionHelper::IsGranted() {
    return engine::PretendDevice::GetMode() != engine::PretendDevice::Mode::Refusing;
}

engine::Routine PermissionHelper::Request(GrantedAll grantedAllCallback) {
    grantedAllCallback(IsGranted());
    co_return;
}

engine::Routine PermissionHelper::RequestStartPermission(GrantedAll grantedAllCallback) {
    return Request(std::move(grantedAllCallback));
}

engine::Routine PermissionHelper::RequestPhotoLibraryPermission(GrantedAll grantedAllCallback) {
    return Request(std::move(grantedAllCallback));
}

engine::Routine PermissionHelper::RequestAccessCameraPermission(GrantedAll grantedAllCallback) {
    return Request(std::move(grantedAllCallback));
}

engine::Routine PermissionHelper::RequestAccessCameraAndExternalPermission(GrantedAll grantedAllCallback) {
    return Request(std::move(grantedAllCallback));
}

} // namespace game
