/// Files and folders as the patchers ask for them: what isn't there is no error.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game::Util {

void DeleteFile(const std::string& path);
/// None for a file that isn't there.
std::optional<std::int64_t> GetFileSizeAndExists(const std::string& path);
inline std::int64_t GetFileSize(const std::string& path) {
    return GetFileSizeAndExists(path).value_or(0);
}
/// With the folders above it. A path with an extension is a file's, and gets the folder that would hold it.
void CreateDirectory(const std::string& path);
/// Appends the files with that extension, in any letter case, or all for "*": a folder's own before those of its
/// subfolders. A folder that can't be listed raises an error.
void CollectFiles(const std::string& path, std::vector<std::string>& fileList, std::string_view fileExtension);

/// What follows the last dot, wherever that stands; all of a text without one.
std::string_view GetFileExtension(std::string_view filename);
std::string ToUnixPath(std::string path);
/// The first folder of a path; empty if it names none.
std::string GetRootDirectoryName(std::string path);

/// MD5 digests in capital digits; empty for a file that can't be read.
std::string GetMD5(const std::string& path);
/// The digest of the file's first bytes alone.
std::string GetForwardMD5(const std::string& path, std::int64_t readSize);

} // namespace game::Util
