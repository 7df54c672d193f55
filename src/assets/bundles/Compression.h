/// Unpacks ZIP archives that come from a server.
#pragma once

#include <cstdint>
#include <string>

namespace game::Compression {

enum class Result {
    Success,
    FailedUnzip, ///< damaged, or no archive
    FullDisk,
    FailedOther, ///< can't be written, names files outside the folder, or holds too much
};

/// Unpacks all files into the folder. Each gets its name when it is whole; an archive with a name that leads out of the
/// folder is refused before anything is written, and one that holds more than `mostBytes` when they are written: a few
/// kilobytes can unpack to a full disk. Any thread may call it.
Result Decompress(const std::string& zipArchive, const std::string& outputPath, std::int64_t mostBytes = INT64_MAX);

} // namespace game::Compression
