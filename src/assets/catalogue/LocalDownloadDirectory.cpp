/*
 * Joins the bundles' folder onto the persistent data folder; `Receive` creates it on disk.
 */
#include "assets/catalogue/LocalDownloadDirectory.h"

#include "engine/platform/Folders.h"

namespace game {

std::string GetLocalDirectory() {
    return engine::Folders::PersistentData();
}

std::string LocalDownloadDirectory() {
    return GetLocalDirectory() + "/Downloaded";
}

} // namespace game
