#include "engine/content/ContentFiles.h"

#include <unordered_set>

namespace engine {

FolderFiles::FolderFiles(std::vector<std::string> folders, std::string prefix)
    : m_folders(std::move(folders)), m_prefix(std::move(prefix)) {
    std::unordered_set<std::string> known;
    for (size_t folder = 0; folder < m_folders.size(); ++folder) {
        const auto paths = Files::List(m_folders[folder], Files::ListDepth::AllSubfolders);
        if (!paths) continue;
        for (const std::string& path : *paths) {
            if (!known.insert(path).second) continue;
            m_paths.push_back(m_prefix + path);
            m_folderOf.push_back(folder);
        }
    }
}

FileResult<std::string> FolderFiles::Read(size_t file) const {
    return Files::Read(m_folders[m_folderOf[file]] + "/" + m_paths[file].substr(m_prefix.size()));
}

} // namespace engine
