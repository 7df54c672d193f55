/// Asks the player for what the phone's system protects. A desktop protects nothing of it.
#pragma once

#include "engine/objects/Routine.h"

#include <functional>

namespace game {

class PermissionHelper {
public:
    using GrantedAll = std::function<void(bool)>;

    /// Reading and writing files that other programs see.
    static bool HasStartPermission() { return true; }
    static engine::Routine RequestStartPermission(GrantedAll grantedAllCallback);
    static bool HasPhotoLibrary() { return true; }
    static engine::Routine RequestPhotoLibraryPermission(GrantedAll grantedAllCallback);
};

} // namespace game
