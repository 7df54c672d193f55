/*
 * Turns the two downloaded answers, catalogue and groups, into objects the bundle manager can use.
 * In each operation `Set` hands the bytes to `Receive`, whose worker parses them, keeps a copy on
 * the disk and leaves the outcome in a shared `Received`; `Set` then resumes and passes the
 * content on. The catalogue's worker also compares old files with the new hashes, which must
 * happen before the kept catalogue is overwritten. After the catalogue is installed, the workers
 * are configured and unused files are deleted. Success is set last, so an early return leaves the
 * result as it was.
 */
#include "assets/catalogue/InitializeAssetBundle.h"

#include "assets/bundles/AssetBundleDecompressor.h"
#include "assets/bundles/AssetBundleDownloader.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/catalogue/LocalDownloadDirectory.h"
#include "assets/catalogue/MD5Hash.h"
#include "core/config/Config.h"
#include "core/text/TextFunctions.h"
#include "core/util/BackgroundWork.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/NumberFormat.h"

#include <array>
#include <set>
#include <unordered_set>

namespace game {

namespace {

/// What came, as it is to be used, and whether there was room to keep a copy of it.
template <class T>
struct Received {
    // Null if the text couldn't be read or the disk was full. The worker fills it, so it is read
    // only after the wait for that work.
    std::shared_ptr<T> content;
    bool isDiskFull = false;
};

/// Later, files are known by their names and sizes, and a new version may have both of the old one. So what the last
/// catalogue doesn't vouch for is compared now, before the new one takes its place.
void DeleteOutdatedFiles(const AllPatchInfo& catalogue, const std::string& folder, const std::string& lastCatalogue) {
    // Pairs of file name and hash. The same name with another hash is a different pair, which is
    // how a changed file stands out.
    std::set<std::pair<std::string, std::string>> known;
    const auto filesOf = [](const PatchInfo& bundle) { return std::array{&bundle.fileInfo, &bundle.downloadFileInfo}; };
    const engine::FileResult<std::string> text = engine::Files::Read(lastCatalogue);
    // Without a readable last catalogue nothing is known, and each catalogued file on the disk
    // gets hashed.
    if (const auto last = text ? AllPatchInfo::ImportFromJson(*text) : nullptr)
        for (const std::shared_ptr<PatchInfo>& bundle : last->allPatchInfo)
            for (const PatchInfo::FileInfo* file : filesOf(*bundle))
                known.emplace(file->nameWithExtension, file->hash);
    for (const std::shared_ptr<PatchInfo>& bundle : catalogue.allPatchInfo) {
        for (const PatchInfo::FileInfo* file : filesOf(*bundle)) {
            const std::string path = folder + "/" + file->nameWithExtension;
            // `emplace` tests and records at once: `second` is true only for a pair not met
            // before, so a bundle listed both as bundle and as download is hashed once. Suppose
            // a.bundle had hash 11 and the new catalogue says 22 at the same size: the pair is
            // new, the file still hashes to 11, and it is deleted. A size check alone would have
            // kept it. Hashing reads the whole file, so it comes after the cheaper tests.
            if (known.emplace(file->nameWithExtension, file->hash).second && engine::Files::Exists(path) &&
                MD5Hash::GetMD5HashFromFile(path) != file->hash)
                (void)engine::Files::Delete(path);
        }
    }
}

/// Keeps the answer in the download folder and reads it, beside the main thread.
template <class T>
std::shared_ptr<BackgroundWork> Receive(std::string fileName, std::string bytes,
                                        const std::shared_ptr<Received<T>>& received) {
    // The lambda owns copies of the name, the bytes and the folder, and shares `received`, so the
    // worker doesn't depend on the operation that started it.
    return BackgroundWork::Start([=, folder = LocalDownloadDirectory()] {
        (void)engine::Files::MakeFolders(folder);
        const auto content = T::ImportFromJson(SundriesFunc::ConvertByteArrayToUTF8String(bytes));
        // This has to precede the write below: both use the same path, and afterwards the old
        // catalogue could no longer say which files it vouched for.
        if constexpr (std::is_same_v<T, AllPatchInfo>)
            if (content) DeleteOutdatedFiles(*content, folder, folder + "/" + fileName);
        // The bytes are kept as they came, even if they couldn't be parsed. A failed write other
        // than for a full disk is only logged, and the content is still used.
        if (const engine::FileResult<> kept = engine::Files::Write(folder + "/" + fileName, bytes); !kept) {
            engine::Log::Warning(kept.error().message);
            received->isDiskFull = kept.error().code == engine::FileErrorCode::DiskFull;
        }
        // A full disk withholds even readable content, so `Set` stops before it replaces anything
        // in the manager.
        if (!received->isDiskFull) received->content = content;
    });
}

/// Deletes what no catalogued bundle of any variant needs, and what a killed client has left half written.
std::shared_ptr<BackgroundWork> DeleteUnusedAssetBundleFiles(const AllPatchInfo& catalogue) {
    // Collected before the work starts, so the worker has its own set of names and never touches
    // the records, which the main thread may change meanwhile.
    std::unordered_set<std::string> used;
    for (const std::shared_ptr<PatchInfo>& bundle : catalogue.allPatchInfo) {
        used.insert(bundle->fileInfo.nameWithExtension);
        used.insert(bundle->downloadFileInfo.nameWithExtension);
    }
    return BackgroundWork::Start(
        [used = std::move(used), folder = LocalDownloadDirectory(), all = GetLocalDirectory()] {
            engine::Files::DeleteUnfinished(all);
            const auto files = engine::Files::List(folder);
            if (!files) return;
            // The catalogue and the groups are kept in this folder too and aren't in `used`; the
            // test for ".json" spares them.
            for (const std::string& file : *files)
                if (!file.ends_with(".json") && !used.contains(file)) (void)engine::Files::Delete(folder + "/" + file);
        });
}

// Runs at each new catalogue, so changed settings take effect then. The count for unpacking goes
// to the downloader and the decompressor alike; change both together.
void ConfigureWorkers() {
    const Config& config = Config::Instance();
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    bundles->downloader()->SetSetting({.parallelDownloadCount = config.bundleParallelDownloadCount(),
                                       .parallelDecompressCount = config.bundleParallelDecompressionCount(),
                                       .requestTimeout = config.bundleRequestTimeout(),
                                       .downloadTimeout = config.bundleDownloadTimeout(),
                                       .retryCount = config.bundleDownloadRetryCount(),
                                       .useBackgroundDownload = config.downloadAssetBundleBackground()});
    bundles->decompressor()->SetParallelDecompressionCount(config.bundleParallelDecompressionCount());
}

} // namespace

InitializeAssetBundleAsyncOperation::InitializeAssetBundleAsyncOperation(const std::string& remoteURL,
                                                                         std::string patchInfoFileName)
    : DownloadAndSetAsyncOperation(remoteURL + "/" + patchInfoFileName),
      m_remoteURL(remoteURL),
      m_fileName(std::move(patchInfoFileName)) {}

engine::Routine InitializeAssetBundleAsyncOperation::Set() {
    const auto received = std::make_shared<Received<AllPatchInfo>>();
    co_await Receive(m_fileName, responseBytes(), received);
    // Copied before the early return, so that a full disk can be told from unreadable text.
    m_isDiskFull = received->isDiskFull;
    if (!received->content) co_return;
    // The lookups and folders must be set up before the manager gets the catalogue. This also
    // unloads the loaded bundles, so it is reached only with usable content.
    received->content->InitializeInPlayer(m_remoteURL, LocalDownloadDirectory());
    AssetBundleManager::Instance()->SetAllPatchInfo(received->content);
    ConfigureWorkers();
    // Success waits for the clean-up, so files aren't being deleted here once the operation
    // reports it.
    co_await DeleteUnusedAssetBundleFiles(*received->content);
    m_result = Result::DOWNLOAD_AND_SET_SUCCESS;
}

InitializeAssetBundleGroupsAsyncOperation::InitializeAssetBundleGroupsAsyncOperation(const std::string& remoteURL)
    : DownloadAndSetAsyncOperation(remoteURL + "/" + AssetBundleGroups::FileName) {}

engine::Routine InitializeAssetBundleGroupsAsyncOperation::Set() {
    const auto received = std::make_shared<Received<AssetBundleGroups>>();
    co_await Receive(AssetBundleGroups::FileName, responseBytes(), received);
    m_isDiskFull = received->isDiskFull;
    // The groups need no setting up; on failure the manager keeps its earlier ones.
    if (!received->content) co_return;
    AssetBundleManager::Instance()->SetAssetBundleGroups(received->content);
    m_result = Result::DOWNLOAD_AND_SET_SUCCESS;
}

} // namespace game
