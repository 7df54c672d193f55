/// How far the bundles of the catalogue are. Everything counts in bytes of the downloaded files, unpacking and loading
/// too.
#pragma once

#include <cstdint>

namespace game {

struct DownloadInfo {
    std::int64_t totalDownloadFileSize = 0;
    std::int64_t targetDownloadFileSize = 0; ///< of the bundles whose files have been looked at
    std::int64_t needsToDownloadFileSize = 0;
    std::int64_t downloadingFileSize = 0;
    std::int64_t downloadedFileSize = 0;
    std::int32_t downloadedCount = 0;

    std::int64_t totalDecompressedFileSize = 0;
    std::int64_t targetDecompressedFileSize = 0;
    std::int64_t needsToDecompressedFileSize = 0;
    std::int64_t decompressedFileSize = 0;

    std::int64_t loadingFileSize = 0;
    std::int64_t loadedFileSize = 0;

    // These were counted when the patch began.
    std::int64_t initialiDownloadedFileSize = 0;
    std::int64_t initialiDecompressedFileSize = 0;

    bool needsToDownload() const { return needsToDownloadFileSize != 0; }
    bool needsToDecompressed() const { return needsToDecompressedFileSize != 0; }
    bool downloading() const { return needsToDownload() && downloadingFileSize > 0; }
    bool needsToLoad() const { return loadedOrLoadingFileSize() < totalDownloadFileSize; }
    bool loading() const { return loadedOrLoadingFileSize() < targetDownloadFileSize; }

    std::int64_t downloadingOrDownloadedFileSize() const { return downloadingFileSize + downloadedFileSize; }
    std::int64_t loadedOrLoadingFileSize() const { return loadingFileSize + loadedFileSize; }
    /// What is still to be downloaded; when that is nothing, what is still to be unpacked.
    float RemainingMebibytes() const {
        const std::int64_t toDownload = totalDownloadFileSize - downloadedFileSize;
        const std::int64_t bytes = toDownload != 0 ? toDownload : totalDecompressedFileSize - decompressedFileSize;
        return static_cast<float>(bytes) / (1024 * 1024);
    }
};

} // namespace game
