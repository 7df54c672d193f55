#include "engine/platform/Folders.h"

#include "engine/base/Error.h"
#include "engine/base/Files.h"

#include <cstdlib>
#include <filesystem>

namespace engine::Folders {

namespace {

FolderSet s_folders;

// Two levels down: bundles and logs go above the application's data and must stay inside our own tree.
constexpr std::string_view ApplicationDataBelowPersistent = "/Client/Data";

std::string UserFolder(const char* variable, std::string_view belowHome) {
    const char* const chosen = std::getenv(variable);
    if (chosen && chosen[0] == '/') {
        return chosen;
    }
    const char* const home = std::getenv("HOME");
    if (!home || home[0] != '/') {
        throw Error("HOME names no folder to keep files in");
    }
    return std::string(home) + std::string(belowHome);
}

const std::string& Chosen(const std::string& folder) {
    if (folder.empty()) {
        throw Error("a folder was asked for before Folders::Use");
    }
    return folder;
}

void Require(const FileResult<>& made, const std::string& folder) {
    if (!made) {
        throw Error("can't make the folder " + folder + ": " + made.error().message);
    }
}

std::string WithoutLastSlash(std::string folder) {
    while (folder.size() > 1 && folder.back() == '/') {
        folder.pop_back();
    }
    return folder;
}

} // namespace

FolderSet OnDesktop(std::string_view applicationName) {
    const std::string name = '/' + std::string(applicationName);
    FolderSet folders;
    folders.persistentData = UserFolder("XDG_DATA_HOME", "/.local/share") + name;
    folders.temporaryCache = UserFolder("XDG_CACHE_HOME", "/.cache") + name;
    folders.builtInContent = std::filesystem::canonical("/proc/self/exe").parent_path().string() + "/content";
    folders.applicationData = folders.persistentData + std::string(ApplicationDataBelowPersistent);
    return folders;
}

FolderSet Below(std::string_view folder) {
    const std::string root(folder);
    return {root + "/persistent", root + "/cache", root + "/content",
            root + "/persistent" + std::string(ApplicationDataBelowPersistent)};
}

void Use(FolderSet folders) {
    for (std::string* folder :
         {&folders.persistentData, &folders.temporaryCache, &folders.builtInContent, &folders.applicationData}) {
        *folder = WithoutLastSlash(std::move(*folder));
    }
    Require(Files::MakePrivateFolder(folders.persistentData), folders.persistentData);
    Require(Files::MakeFolders(folders.temporaryCache), folders.temporaryCache);
    Require(Files::MakeFolders(folders.applicationData), folders.applicationData);
    s_folders = std::move(folders);
}

const std::string& PersistentData() {
    return Chosen(s_folders.persistentData);
}

const std::string& TemporaryCache() {
    return Chosen(s_folders.temporaryCache);
}

const std::string& BuiltInContent() {
    return Chosen(s_folders.builtInContent);
}

const std::string& ApplicationData() {
    return Chosen(s_folders.applicationData);
}

} // namespace engine::Folders
