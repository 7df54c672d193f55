#include "sdk/plugins/PermissionHelper.h"

namespace game {

engine::Routine PermissionHelper::RequestStartPermission(GrantedAll grantedAllCallback) {
    grantedAllCallback(true);
    co_return;
}

engine::Routine PermissionHelper::RequestPhotoLibraryPermission(GrantedAll grantedAllCallback) {
    grantedAllCallback(true);
    co_return;
}

} // namespace game
