#include "assets/catalogue/LocalDownloadDirectory.h"

#include "engine/platform/Folders.h"

namespace game {

std::string LocalDownloadDirectory() {
    return engine::Folders::PersistentData() + "/Downloaded";
}

} // namespace game
