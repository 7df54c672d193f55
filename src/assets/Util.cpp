#include "assets/Util.h"

#include "assets/catalogue/MD5Hash.h"
#include "engine/base/Files.h"
#include "engine/base/TextCase.h"

#include <filesystem>

namespace game {

void Util::DeleteFile(const std::string& path) {
    if (GetFileSizeAndExists(path)) (void)engine::Files::Delete(path);
}

std::optional<std::int64_t> Util::GetFileSizeAndExists(const std::string& path) {
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(path, error);
    return error ? std::nullopt : std::optional(static_cast<std::int64_t>(size));
}

void Util::CreateDirectory(const std::string& path) {
    const std::filesystem::path given(path);
    (void)engine::Files::MakeFolders((given.has_extension() ? given.parent_path() : given).string());
}

void Util::CollectFiles(const std::string& path, std::vector<std::string>& fileList, std::string_view fileExtension) {
    std::vector<std::string> folders;
    for (const std::filesystem::directory_entry& entry : std::filesystem::directory_iterator(path)) {
        std::string found = entry.path().string();
        if (entry.is_directory())
            folders.push_back(std::move(found));
        else if (fileExtension == "*" || engine::EqualsIgnoreCase(GetFileExtension(found), fileExtension))
            fileList.push_back(ToUnixPath(std::move(found)));
    }
    for (const std::string& folder : folders)
        CollectFiles(folder, fileList, fileExtension);
}

std::string_view Util::GetFileExtension(std::string_view filename) {
    return filename.substr(filename.rfind('.') + 1);
}

std::string Util::ToUnixPath(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path;
}

std::string Util::GetRootDirectoryName(std::string path) {
    path = ToUnixPath(std::move(path));
    const size_t slash = path.find('/');
    return slash == std::string::npos ? "" : path.substr(0, slash);
}

std::string Util::GetMD5(const std::string& path) {
    return engine::ToUpper(MD5Hash::GetMD5HashFromFile(path));
}

std::string Util::GetForwardMD5(const std::string& path, std::int64_t readSize) {
    return engine::ToUpper(MD5Hash::GetMD5HashFromFile(path, readSize));
}

} // namespace game
