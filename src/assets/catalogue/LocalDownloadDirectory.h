/// The folder that holds downloaded asset bundles.
#pragma once

#include <string>

namespace game {

/// The folder of all that the client fetches and keeps: the bundles' folder lies in it, and the movies'.
std::string GetLocalDirectory();
std::string LocalDownloadDirectory();

} // namespace game
