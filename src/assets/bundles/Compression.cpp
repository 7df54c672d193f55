/*
 * Unpacks a ZIP archive into a folder with libzip. Decompress first goes through all entry names
 * and only then unpacks the files one after another, stopping at the first failure. Each file is
 * written in chunks to a ".part" file beside its target and renamed at the end, so a target name
 * never shows a half-written file. One byte budget is passed by reference through all entries.
 */
#include "assets/bundles/Compression.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/SafePath.h"

#include <filesystem>
#include <optional>
#include <zip.h>

namespace game {

using Compression::Result;

namespace {

constexpr std::size_t ChunkBytes = 256 * 1024;

struct Closer {
    // The archive is only read, so it is closed by discarding, which writes nothing back.
    void operator()(zip_t* archive) const { zip_discard(archive); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
};

Result ResultOf(const engine::FileError& error) {
    engine::Log::Warning(error.message);
    return error.code == engine::FileErrorCode::DiskFull ? Result::FullDisk : Result::FailedOther;
}

/// The end of the content is where its checksum is compared.
Result Write(zip_file_t& content, const std::string& path, std::int64_t& bytesLeft) {
    std::string chunk(ChunkBytes, '\0');
    for (;;) {
        const zip_int64_t count = zip_fread(&content, chunk.data(), chunk.size());
        if (count < 0) return Result::FailedUnzip;
        // The budget counts the bytes that really come out, not the sizes the archive states, and
        // it is shared by all files. With 300 KB allowed, a first file of 200 KB leaves 100 KB,
        // and a second of 150 KB brings it to -50 KB and fails before that chunk is written.
        if ((bytesLeft -= count) < 0) return Result::FailedOther;
        const std::string_view bytes(chunk.data(), static_cast<std::size_t>(count));
        // The append comes before the check for the end, so an entry without content passes
        // through it too; the rename afterwards needs a file to be there.
        if (const engine::FileResult<> written = engine::Files::Append(path, bytes); !written)
            return ResultOf(written.error());
        if (count == 0) return Result::Success;
    }
}

Result Unpack(zip_t& archive, zip_uint64_t index, const std::string& path, std::int64_t& bytesLeft) {
    const std::unique_ptr<zip_file_t, Closer> content(zip_fopen_index(&archive, index, 0));
    if (!content) return Result::FailedUnzip;
    const std::string partialPath = path + ".part";
    if (const auto made = engine::Files::MakeFolders(std::filesystem::path(path).parent_path().string()); !made)
        return ResultOf(made.error());
    // A rest from an interrupted run must go first, because Write only appends.
    if (const auto deleted = engine::Files::Delete(partialPath); !deleted) return ResultOf(deleted.error());

    Result result = Write(*content, partialPath, bytesLeft);
    std::error_code error;
    if (result == Result::Success) std::filesystem::rename(partialPath, path, error);
    if (error) result = Result::FailedOther;
    if (result != Result::Success) (void)engine::Files::Delete(partialPath);
    return result;
}

} // namespace

Result Compression::Decompress(const std::string& zipArchive, const std::string& outputPath, std::int64_t mostBytes) {
    const std::unique_ptr<zip_t, Closer> archive(zip_open(zipArchive.c_str(), ZIP_RDONLY, nullptr));
    if (!archive) return Result::FailedUnzip;

    // The position in this list is the entry's index in the archive, which is why folders keep an
    // empty slot instead of being skipped.
    std::vector<std::optional<std::string>> paths; // none for a folder
    for (zip_int64_t index = 0; index < zip_get_num_entries(archive.get(), 0); ++index) {
        const char* name = zip_get_name(archive.get(), static_cast<zip_uint64_t>(index), ZIP_FL_ENC_RAW);
        if (!name) return Result::FailedUnzip;
        const std::optional<std::string> path = engine::JoinBelow(outputPath, name);
        if (!path) {
            engine::Log::Warning("An archive was refused: it holds the name " + std::string(name));
            return Result::FailedOther;
        }
        paths.push_back(std::string_view(name).ends_with('/') ? std::nullopt : path);
    }
    for (zip_uint64_t index = 0; index < paths.size(); ++index) {
        if (!paths[index]) continue;
        // Files unpacked before a failure stay in the folder.
        const Result result = Unpack(*archive, index, *paths[index], mostBytes);
        if (result != Result::Success) return result;
    }
    return Result::Success;
}

} // namespace game
