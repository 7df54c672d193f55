/// Unpacks ZIP archives that come from a server.
#pragma once

#include <string>

namespace game::Compression {

enum class Result {
    Success,
    FailedUnzip, ///< damaged, or no archive
    FullDisk,
    FailedOther, ///< can't be written, or names files outside the folder
};

/// Unpacks all files into the folder. Each gets its name when it is whole; an archive with a name that leads out of the
/// folder is refused before anything is written. Any thread may call it.
Result Decompress(const std::string& zipArchive, const std::string& outputPath);

} // namespace game::Compression
