/// A set of files by path, as a folder or a bundle holds them.
#pragma once

#include "engine/base/Files.h"

#include <string>
#include <vector>

namespace engine {

/// Doesn't change once it is made, and can be read from any thread.
class ContentFiles {
public:
    virtual ~ContentFiles() = default;

    const std::vector<std::string>& Paths() const { return m_paths; }
    /// The bytes of the file at that place among the paths.
    virtual FileResult<std::string> Read(size_t file) const = 0;
    /// A short text that changes when the file does.
    virtual std::string StampOf(size_t file) const;

protected:
    std::vector<std::string> m_paths;
};

/// The files of several folders as one; of two with the same path the first folder's counts.
class FolderFiles : public ContentFiles {
public:
    /// Every path begins with `prefix`, as in "Assets/".
    explicit FolderFiles(std::vector<std::string> folders, std::string prefix = "");
    FileResult<std::string> Read(size_t file) const override;
    std::string StampOf(size_t file) const override;

private:
    std::string PlaceOf(size_t file) const;

    std::vector<std::string> m_folders;
    std::string m_prefix;
    std::vector<size_t> m_folderOf;
};

} // namespace engine
