/*
 * Brings a bundle from Downloaded to Decompressed, with a limit on how many are worked on at once.
 * The file work runs in the background and leaves only a result; the routine turns that into the
 * bundle's state afterwards. Bundles in any state but Downloaded are left as they are.
 */
#include "assets/bundles/AssetBundleDecompressor.h"

#include "assets/bundles/Compression.h"
#include "core/util/BackgroundWork.h"
#include "core/util/WorkSlot.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <filesystem>

namespace game {

using State = PatchInfo::DownloadAndLoadState;

CLASS_TABLE(AssetBundleDecompressor)

engine::Routine AssetBundleDecompressor::RequestDecompress(std::shared_ptr<PatchInfo> patchInfo) {
    if (patchInfo->downloadAndLoadState != State::Downloaded) co_return;
    if (patchInfo->compressZipOption == PatchInfo::CompressZipOption::None) {
        patchInfo->downloadAndLoadState = State::Decompressed;
        co_return;
    }
    // No wait lies between this test and taking the slot, so routines on the same thread can't
    // pass on the same count.
    while (m_doingCount >= m_parallelDecompressionCount)
        co_await engine::EndOfFrame();
    const WorkSlot slot(m_doingCount);
    const std::string archive = patchInfo->GetDownloadedFilePath();
    // Starts as a failure, so only work that reports success counts as done.
    const auto result = std::make_shared<Compression::Result>(Compression::Result::FailedOther);
    co_await BackgroundWork::Start(
        [result, archive, bundle = patchInfo->GetFilePath(), size = patchInfo->fileInfo.size] {
            const auto hasBundle = [&] {
                std::error_code error;
                // For a missing file the size is the largest value of its type rather than an
                // exception, so it doesn't match.
                return std::filesystem::file_size(bundle, error) == static_cast<std::uintmax_t>(size);
            };
            const std::string folder = std::filesystem::path(bundle).parent_path().string();
            // A run that was stopped meanwhile may have unpacked it.
            *result = archive != bundle && hasBundle() ? Compression::Result::Success
                                                       : Compression::Decompress(archive, folder, size);
            if (*result != Compression::Result::Success) return;
            // The next start would take a bundle of another size for a damaged one.
            if (!hasBundle())
                *result = Compression::Result::FailedOther;
            else if (archive != bundle)
                (void)engine::Files::Delete(archive);
        });
    // FailedUnzip sets this mark too, but only FullDisk keeps the archive for another try.
    patchInfo->isFullDisk = *result == Compression::Result::FullDisk || *result == Compression::Result::FailedUnzip;
    if (*result == Compression::Result::Success) {
        patchInfo->downloadAndLoadState = State::Decompressed;
    } else if (*result != Compression::Result::FullDisk) {
        engine::Log::Warning("The archive " + patchInfo->downloadFileInfo.nameWithExtension + " can't be unpacked");
        // If the archive can't be deleted, the bundle stays Downloaded.
        if (engine::Files::Delete(archive)) patchInfo->downloadAndLoadState = State::NotDownloaded;
    }
}

} // namespace game
