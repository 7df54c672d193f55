/// The folder that holds downloaded asset bundles.
#pragma once

#include <string>

namespace game {

std::string LocalDownloadDirectory();

} // namespace game
