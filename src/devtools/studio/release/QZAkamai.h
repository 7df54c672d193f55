/// Clears the CDN's cached copies of files after a release, by running the purge program of `ToolSettings`.
#pragma once

#include "engine/classes/ClassTable.h"

#include <string>
#include <string_view>
#include <vector>

namespace game::QZAkamai {

/// The CDN's account. A purge needs only the host.
struct Setting {
    std::string host; ///< the base address of the product's files
    std::string user;
    std::string password;
};
Setting GetSetting();

/// Blocks until the program has ended. True when it reports status 201 and has written no error. An address with a
/// comma is refused, since the program would read it as two.
bool Purge(const std::vector<std::string>& targetURL);
/// Takes paths below the host.
bool PurgeWithRemoteFilePath(const std::string& path);
bool PurgeWithRemoteFilePath(const std::vector<std::string>& paths);

/// The body that the purge service takes; the program makes its own.
std::string CreateRequestData(const std::vector<std::string>& targetURL);

struct Arguments {
    ENGINE_RECORD(Arguments)
    std::string cdnZone;
    std::string version;
    bool android = false;
    bool ios = false;
};

/// For build scripts that name a release themselves.
struct PurgeArguments {
    std::string version;
    std::string zone;
};

/// Purges the catalogues that the command line names, as in `-cdnZone dev -version 1.0.0 -android true`, and prints how
/// that went.
bool CommandPurge_Patch();
/// Adds the patch file and the file of bundle groups.
void AppendPathFilesRemotePath(std::vector<std::string>& list, std::string_view zone, std::string_view version,
                               std::string_view platform);

} // namespace game::QZAkamai
