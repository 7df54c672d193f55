/*
 * Reads files by their place in a list of paths, and gives each a stamp by which a change can be
 * noticed: a hash of the bytes by default, size and modification time for files in folders.
 */
#include "engine/content/ContentFiles.h"

#include <unordered_set>

#include <sys/stat.h>

namespace engine {

std::string ContentFiles::StampOf(size_t file) const {
    const FileResult<std::string> bytes = Read(file);
    return bytes ? std::to_string(std::hash<std::string>()(*bytes)) : "";
}

FolderFiles::FolderFiles(std::vector<std::string> folders, std::string prefix)
    : m_folders(std::move(folders)), m_prefix(std::move(prefix)) {
    std::unordered_set<std::string> known;
    for (size_t folder = 0; folder < m_folders.size(); ++folder) {
        const auto paths = Files::List(m_folders[folder], Files::ListDepth::AllSubfolders);
        if (!paths) continue;
        for (const std::string& path : *paths) {
            // Folders are gone through in order, so a path that is known already stays with the
            // earlier folder.
            if (!known.insert(path).second) continue;
            m_paths.push_back(m_prefix + path);
            m_folderOf.push_back(folder);
        }
    }
}

FileResult<std::string> FolderFiles::Read(size_t file) const {
    return Files::Read(PlaceOf(file));
}

std::string FolderFiles::StampOf(size_t file) const {
    struct stat facts{};
    if (stat(PlaceOf(file).c_str(), &facts) != 0) return {};
    return std::to_string(facts.st_size) + " " + std::to_string(facts.st_mtim.tv_sec) + "." +
           std::to_string(facts.st_mtim.tv_nsec);
}

std::string FolderFiles::PlaceOf(size_t file) const {
    // With the prefix "Assets/", the path "Assets/a.png" from the folder "content" lies at
    // "content/a.png".
    return m_folders[m_folderOf[file]] + "/" + m_paths[file].substr(m_prefix.size());
}

} // namespace engine
