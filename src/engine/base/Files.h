/// Whole files, read and written so that a crash or a full disk never costs the older file.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

/// The system's own error numbers stay inside: some of them equal the codes that mean a full disk to callers.
enum class FileErrorCode : int {
    Other = 1,
    NotFound = 2,
    AccessDenied = 5,
    DiskFull = 112,
};

struct FileError {
    FileErrorCode code = FileErrorCode::Other;
    std::string message;
};

/// What a file call gives: true and a value, or false and an error.
template <class Value = std::monostate>
class [[nodiscard]] FileResult {
public:
    FileResult() = default;
    FileResult(Value value) : m_state(std::in_place_index<0>, std::move(value)) {}
    FileResult(FileError error) : m_state(std::in_place_index<1>, std::move(error)) {}

    explicit operator bool() const { return m_state.index() == 0; }
    Value& operator*() { return std::get<0>(m_state); }
    const Value& operator*() const { return std::get<0>(m_state); }
    Value* operator->() { return &std::get<0>(m_state); }
    const Value* operator->() const { return &std::get<0>(m_state); }
    const FileError& error() const { return std::get<1>(m_state); }

private:
    std::variant<Value, FileError> m_state;
};

namespace Files {

FileResult<std::string> Read(const std::string& path);

/// Writes beside the target, flushes to the disk, then renames. The folder must exist.
FileResult<> Write(const std::string& path, std::string_view bytes);

/// Deletes, in the folder and below it, what Write had put beside its target when its process was killed.
void DeleteUnfinished(const std::string& folder);

/// Adds to the end, or makes the file. On failure nothing of `bytes` stays behind.
FileResult<> Append(const std::string& path, std::string_view bytes);

/// Copies one file as Write writes it.
FileResult<> Copy(const std::string& from, const std::string& to);

/// Deletes a file, or a folder with all that is in it. What isn't there counts as deleted.
FileResult<> Delete(const std::string& path);

FileResult<> MakeFolders(const std::string& path);

/// Makes the one folder in which this process keeps what is nobody else's business: from now on only its owner can read
/// what lies and what is written there.
FileResult<> MakePrivateFolder(const std::string& path);

bool Exists(const std::string& path);

enum class ListDepth { Folder, AllSubfolders };

/// The files of a folder as paths below it, sorted.
FileResult<std::vector<std::string>> List(const std::string& folder, ListDepth depth = ListDepth::Folder);

} // namespace Files

} // namespace engine
