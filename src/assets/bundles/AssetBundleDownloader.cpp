/*
 * Fetches bundle files over several attempts and checks each by its hash before it gets its final
 * name. RequestDownload repeats DownloadOnce until the state of the bundle changes, the failures
 * are used up or downloads are aborted. RequestSave comes after it and turns the partial file into
 * the downloaded one. Each of the two has its own limit on how many run at once.
 */
#include "assets/bundles/AssetBundleDownloader.h"

#include "assets/bundles/BundleTransfer.h"
#include "assets/catalogue/MD5Hash.h"
#include "assets/loader/ResMng.h"
#include "core/util/BackgroundWork.h"
#include "core/util/WorkSlot.h"
#include "engine/base/Log.h"
#include "engine/objects/Clock.h"
#include "sdk/crash/ZTCrash.h"

#include <filesystem>

namespace game {

using State = PatchInfo::DownloadAndLoadState;

CLASS_TABLE(AssetBundleDownloader)

namespace {

/// For one file, before the player is asked.
constexpr std::int64_t MostSlowAttempts = 1000;

} // namespace

engine::Routine AssetBundleDownloader::RequestDownload(std::shared_ptr<PatchInfo> patchInfo) {
    while (m_downloadingCount >= m_setting.parallelDownloadCount)
        co_await engine::EndOfFrame();
    const WorkSlot slot(m_downloadingCount);
    std::int64_t furthest = 0;
    // Only attempts without enough progress are counted, so the loop can run more often than
    // retryCount.
    for (int failures = 0; failures < m_setting.retryCount;) {
        if (ResMng::Instance().isAbortDownload()) co_return;
        if (patchInfo->downloadAndLoadState != State::NotDownloaded &&
            patchInfo->downloadAndLoadState != State::CheckedNotDownloaded)
            co_return;
        bool isSlow = false;
        co_await DownloadOnce(patchInfo, isSlow);
        // A large file on a slow line takes more attempts than may fail. A trickle, and a server that always begins
        // anew, get nowhere.
        const std::int64_t leastStep = patchInfo->downloadFileInfo.size / MostSlowAttempts;
        // For a file of 50,000,000 bytes the least step is 50,000. After 3,000,000 bytes, a slow
        // attempt that reaches 3,040,000 counts as a failure, and one that reaches 3,100,000
        // doesn't. Below 1000 bytes the step is 0, and any new byte is enough.
        const bool isComing = isSlow && patchInfo->downloadedLocalFileSize > furthest + leastStep;
        furthest = std::max(furthest, patchInfo->downloadedLocalFileSize);
        if (!isComing) ++failures;
    }
}

engine::Routine AssetBundleDownloader::DownloadOnce(std::shared_ptr<PatchInfo> patchInfo, bool& isSlow) {
    BundleTransfer transfer(patchInfo, m_setting.requestTimeout);
    while (!transfer.IsDone()) {
        co_await engine::NextFrame();
        // Has to come before the test for a standstill, or the time spent away would count as
        // silence.
        if (m_isAway && m_setting.useBackgroundDownload) transfer.SetAlive();
        const bool stalls = engine::Clock::RealSinceStart() - transfer.lastSignOfLife() >= m_setting.downloadTimeout;
        if (stalls && !transfer.IsDone()) {
            engine::Log::Warning("The download of " + patchInfo->downloadFileInfo.nameWithExtension + " stood still");
            ZTCrash::ReportCustomLog("CDN Test Log - DownloadOneOperation Dispose",
                                     "DownloadOneOperation - HTTP : Abort Timeout! " + transfer.url());
        }
        // Aborting doesn't leave the loop; that happens once the transfer says that it is done.
        if (stalls || ResMng::Instance().isAbortDownload()) transfer.Abort();
    }
    isSlow = transfer.HasRunOutOfTime();
}

namespace {

/// What isn't verified when this ends is as good as not there, also when the work was stopped.
struct Verification {
    explicit Verification(PatchInfo& patchInfo) : patchInfo(patchInfo) {}
    // A copy made before the check would reset the state of a good bundle when it is destroyed.
    Verification(const Verification&) = delete;
    ~Verification() {
        if (!isGood) patchInfo.downloadAndLoadState = State::NotDownloaded;
    }
    PatchInfo& patchInfo;
    bool isGood = false;
};

} // namespace

engine::Routine AssetBundleDownloader::RequestSave(std::shared_ptr<PatchInfo> patchInfo) {
    // Created before the wait for a slot, so a routine that is stopped while waiting also leaves
    // the bundle NotDownloaded.
    Verification verification(*patchInfo);
    while (m_verifyingCount >= m_setting.parallelDecompressCount)
        co_await engine::EndOfFrame();
    const WorkSlot slot(m_verifyingCount);
    const std::string partialPath = patchInfo->GetPartialFilePath();
    const auto isGood = std::make_shared<bool>(false);
    co_await BackgroundWork::Start(
        [isGood, partialPath, path = patchInfo->GetDownloadedFilePath(), hash = patchInfo->downloadFileInfo.hash] {
            // The hash is taken under the partial name, and only a match leads to the renaming;
            // otherwise isGood stays false.
            if (MD5Hash::GetMD5HashFromFile(partialPath) != hash) return;
            std::filesystem::rename(partialPath, path);
            *isGood = true;
        });
    // Has to be set before the routine returns. A good bundle then keeps the state it came with.
    verification.isGood = *isGood;
    if (*isGood) co_return;

    engine::Log::Warning("The bundle file " + patchInfo->downloadFileInfo.nameWithExtension + " came damaged");
    // A failed deletion is only logged; the bundle becomes NotDownloaded all the same.
    if (const engine::FileResult<> deleted = engine::Files::Delete(partialPath); !deleted)
        engine::Log::Warning(deleted.error().message);
}

} // namespace game
