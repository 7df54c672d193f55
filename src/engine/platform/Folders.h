/// Where the client keeps its files, by what they are for. Set once at the start, before anything reads or writes.
#pragma once

#include <string>
#include <string_view>

namespace engine {

struct FolderSet {
    std::string persistentData;  // saved for as long as the client is installed, and read by nobody but the player
    std::string temporaryCache;  // may vanish between two starts
    std::string builtInContent;  // came with the client, only read
    std::string applicationData; // some files lie one or two levels above it, so those levels are ours too
};

namespace Folders {

/// The desktop's customary folders for an application of this name. Built-in content lies beside the program.
FolderSet OnDesktop(std::string_view applicationName);

/// All of them below one folder, as tests and portable copies want it.
FolderSet Below(std::string_view folder);

/// Takes the set and makes the folders that are written to. Raises an error when that can't be done.
void Use(FolderSet folders);

/// These raise an error before `Use`. No path ends with a slash.
const std::string& PersistentData();
const std::string& TemporaryCache();
const std::string& BuiltInContent();
const std::string& ApplicationData();

} // namespace Folders

} // namespace engine
