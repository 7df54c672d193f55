#include "engine/base/Files.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <system_error>

#include <dirent.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/base/NumberFormat.h"

namespace engine {

namespace {

FileError MakeError(int systemError, std::string_view action, std::string_view path) {
    FileErrorCode code = FileErrorCode::Other;
    if (systemError == ENOSPC || systemError == EDQUOT) code = FileErrorCode::DiskFull;
    if (systemError == ENOENT || systemError == ENOTDIR) code = FileErrorCode::NotFound;
    if (systemError == EACCES || systemError == EPERM || systemError == EROFS) code = FileErrorCode::AccessDenied;
    return {code, Format("Can't {0} {1}: {2}", action, path, std::generic_category().message(systemError))};
}

/// Ends with a slash. Any thread may open a file meanwhile.
std::atomic<std::shared_ptr<const std::string>> g_privateFolder;

mode_t ModeOfNewFile(std::string_view path) {
    const std::shared_ptr<const std::string> folder = g_privateFolder.load();
    return folder && path.starts_with(*folder) ? 0600 : 0666;
}

class OpenFile {
public:
    OpenFile(const std::string& path, int flags)
        : m_handle(::open(path.c_str(), flags | O_CLOEXEC, ModeOfNewFile(path))) {}
    ~OpenFile() { Close(); }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    int handle() const { return m_handle; }
    bool isOpen() const { return m_handle >= 0; }

    /// Some file systems tell of a full disk only now.
    bool Close() {
        const int handle = std::exchange(m_handle, -1);
        return handle < 0 || ::close(handle) == 0;
    }

    bool Write(std::string_view bytes) {
        while (!bytes.empty()) {
            const ssize_t written = ::write(m_handle, bytes.data(), bytes.size());
            if (written < 0 && errno == EINTR) continue;
            if (written < 0) return false;
            bytes.remove_prefix(static_cast<std::size_t>(written));
        }
        return true;
    }

    /// Gives the count read, 0 at the end, -1 on failure.
    ssize_t Read(char* bytes, std::size_t count) {
        for (;;) {
            const ssize_t got = ::read(m_handle, bytes, count);
            if (got >= 0 || errno != EINTR) return got;
        }
    }

    /// EINVAL: what is open has nothing to flush.
    bool Flush() { return ::fsync(m_handle) == 0 || errno == EINVAL; }

private:
    int m_handle;
};

std::string FolderOf(const std::string& path) {
    const std::size_t slash = path.rfind('/');
    if (slash == std::string::npos) return ".";
    return path.substr(0, std::max<std::size_t>(slash, 1));
}

/// Calls `fill` with a new file beside `path`, which takes the place of `path` only when all of it is on the disk.
template <class Fill>
FileResult<> Replace(const std::string& path, Fill fill) {
    static std::atomic<unsigned> counter;
    const std::string besidePath = Format("{0}.{1}-{2}.part", path, ::getpid(), ++counter);
    OpenFile beside(besidePath, O_WRONLY | O_CREAT | O_TRUNC);
    if (!beside.isOpen()) return MakeError(errno, "write", path);

    if (!fill(beside) || !beside.Flush() || !beside.Close() || ::rename(besidePath.c_str(), path.c_str()) != 0) {
        const int systemError = errno;
        ::unlink(besidePath.c_str());
        return MakeError(systemError, "write", path);
    }
    // The new file is in place either way; this only makes its name last through a power cut.
    if (OpenFile folder(FolderOf(path), O_RDONLY | O_DIRECTORY); folder.isOpen()) folder.Flush();
    return {};
}

/// Whether Replace gave the name, in a process that has ended since.
bool IsUnfinished(const std::filesystem::path& file) {
    int process = 0;
    unsigned number = 0;
    return file.extension() == ".part" &&
           std::sscanf(file.stem().extension().c_str(), ".%9d-%9u", &process, &number) == 2 && process > 0 &&
           ::kill(process, 0) != 0 && errno == ESRCH;
}

} // namespace

void Files::DeleteUnfinished(const std::string& folder) {
    const FileResult<std::vector<std::string>> files = List(folder, ListDepth::AllSubfolders);
    if (!files) return;
    for (const std::string& file : *files)
        if (file.ends_with(".part") && IsUnfinished(file)) ::unlink((folder + "/" + file).c_str());
}

FileResult<std::string> Files::Read(const std::string& path) {
    OpenFile file(path, O_RDONLY);
    struct stat status;
    if (!file.isOpen() || ::fstat(file.handle(), &status) != 0) return MakeError(errno, "read", path);

    // One byte more than the file has, so that the last read can see the end.
    std::string bytes(static_cast<std::size_t>(std::max<off_t>(status.st_size, 0)) + 1, '\0');
    std::size_t length = 0;
    for (;;) {
        if (length == bytes.size()) bytes.resize(bytes.size() * 2);
        const ssize_t got = file.Read(bytes.data() + length, bytes.size() - length);
        if (got < 0) return MakeError(errno, "read", path);
        if (got == 0) break;
        length += static_cast<std::size_t>(got);
    }
    bytes.resize(length);
    return bytes;
}

FileResult<> Files::Write(const std::string& path, std::string_view bytes) {
    return Replace(path, [&](OpenFile& file) { return file.Write(bytes); });
}

FileResult<> Files::Append(const std::string& path, std::string_view bytes) {
    OpenFile file(path, O_WRONLY | O_CREAT | O_APPEND);
    struct stat before;
    if (!file.isOpen() || ::fstat(file.handle(), &before) != 0) return MakeError(errno, "append to", path);
    if (!file.Write(bytes)) {
        const int systemError = errno;
        // Where this fails too, as on a device, there is no half-written end to cut off.
        [[maybe_unused]] const int result = ::ftruncate(file.handle(), before.st_size);
        return MakeError(systemError, "append to", path);
    }
    if (!file.Close()) return MakeError(errno, "append to", path);
    return {};
}

FileResult<> Files::Copy(const std::string& from, const std::string& to) {
    OpenFile source(from, O_RDONLY);
    if (!source.isOpen()) return MakeError(errno, "read", from);
    return Replace(to, [&](OpenFile& file) {
        std::vector<char> bytes(256 * 1024);
        for (;;) {
            const ssize_t got = source.Read(bytes.data(), bytes.size());
            if (got <= 0) return got == 0;
            if (!file.Write({bytes.data(), static_cast<std::size_t>(got)})) return false;
        }
    });
}

FileResult<> Files::Delete(const std::string& path) {
    std::error_code error;
    std::filesystem::remove_all(path, error);
    if (error) return MakeError(error.value(), "delete", path);
    return {};
}

FileResult<> Files::MakeFolders(const std::string& path) {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    if (error) return MakeError(error.value(), "make the folder", path);
    return {};
}

FileResult<> Files::MakePrivateFolder(const std::string& path) {
    if (const FileResult<> made = MakeFolders(path); !made) return made;
    g_privateFolder = std::make_shared<const std::string>(path + "/");
    std::error_code error; // in somebody else's folder the files still are the process's own
    std::filesystem::permissions(path, std::filesystem::perms::owner_all, error);
    return {};
}

bool Files::Exists(const std::string& path) {
    std::error_code error;
    return std::filesystem::exists(path, error);
}

namespace {

/// DT_REG for a file and for a link to one, DT_DIR for a folder that isn't a link.
unsigned char TypeOf(const dirent& entry, int folder) {
    struct stat facts{};
    unsigned char type = entry.d_type;
    // Not every file system tells it.
    if (type == DT_UNKNOWN && ::fstatat(folder, entry.d_name, &facts, AT_SYMLINK_NOFOLLOW) == 0)
        type = IFTODT(facts.st_mode);
    const bool leadsToFile =
        type == DT_LNK && ::fstatat(folder, entry.d_name, &facts, 0) == 0 && S_ISREG(facts.st_mode);
    return leadsToFile ? DT_REG : type;
}

/// Adds the files below `folder`, each by its path from there behind `start`. Gives the system's error, or 0. The
/// standard library's iterator, which takes each path apart, needs several times as long.
int AddFiles(const std::string& folder, const std::string& start, Files::ListDepth depth,
             std::vector<std::string>& files) {
    const std::unique_ptr<DIR, int (*)(DIR*)> open(::opendir(folder.c_str()), &::closedir);
    if (!open) return errno;
    for (;;) {
        errno = 0;
        const dirent* const entry = ::readdir(open.get());
        if (!entry) return errno;
        const std::string_view name = entry->d_name;
        if (name == "." || name == "..") continue;
        const unsigned char type = TypeOf(*entry, ::dirfd(open.get()));
        if (type == DT_REG) files.push_back(start + entry->d_name);
        if (type != DT_DIR || depth == Files::ListDepth::Folder) continue;
        const std::string path = start + entry->d_name + "/";
        if (const int error = AddFiles(folder + "/" + entry->d_name, path, depth, files)) return error;
    }
}

} // namespace

FileResult<std::vector<std::string>> Files::List(const std::string& folder, ListDepth depth) {
    std::vector<std::string> files;
    if (const int error = AddFiles(folder, "", depth, files)) return MakeError(error, "list", folder);
    std::sort(files.begin(), files.end());
    return files;
}

} // namespace engine
