/*
 * Opens bundle files together with those they depend on, over frames or at once. Both ways share
 * their state through PatchInfo: the load state tells how far an item is, busy keeps routines from
 * working on it together, and wasDamaged carries the finding of a failed open to the step that
 * fetches the file again. After a failed open the file is hashed, deleted if it differs, and its
 * state read anew. The load at once doesn't wait for busy, so the routines check the state again
 * after waiting.
 */
#include "assets/loader/LoadRelatedAssetBundles.h"

#include "assets/bundles/AssetBundleDecompressor.h"
#include "assets/bundles/AssetBundleDownloader.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/catalogue/MD5Hash.h"
#include "assets/loader/ResMng.h"
#include "core/util/BackgroundWork.h"
#include "core/util/RaisedFlag.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <cmath>

namespace game {

using State = PatchInfo::DownloadAndLoadState;

namespace {

/// The bundle itself comes last. None without a catalogue.
std::vector<std::shared_ptr<PatchInfo>> GetItems(const PatchInfo& patchInfo) {
    const auto& catalogue = AssetBundleManager::Instance()->allPatchInfo();
    return catalogue ? catalogue->GetDependencies(patchInfo) : std::vector<std::shared_ptr<PatchInfo>>();
}

/// A load that is given up leaves the bundle as it was.
class LoadingState {
public:
    explicit LoadingState(PatchInfo& patchInfo) : m_patchInfo(patchInfo) {
        m_patchInfo.downloadAndLoadState = State::Loading;
    }
    ~LoadingState() {
        m_patchInfo.loadingFileSize = 0;
        // Only a state that is still Loading is put back, so a result set meanwhile survives.
        if (m_patchInfo.downloadAndLoadState == State::Loading) m_patchInfo.downloadAndLoadState = State::Decompressed;
    }
    LoadingState(const LoadingState&) = delete;
    LoadingState& operator=(const LoadingState&) = delete;

private:
    PatchInfo& m_patchInfo;
};

/// For a file that couldn't be loaded. A damaged one would fail every time; without it the bundle can be downloaded
/// anew. One that is as the catalogue says stays: something else went wrong.
void DeleteIfDamaged(const std::string& path, const std::string& hash) {
    const std::string found = MD5Hash::GetMD5HashFromFile(path);
    // Without a hash there is nothing to compare, so the file is left alone.
    if (found.empty() || found == hash) return;
    engine::Log::Warning("The bundle file " + path + " is damaged and will be deleted");
    if (const engine::FileResult<> deleted = engine::Files::Delete(path); !deleted)
        engine::Log::Warning(deleted.error().message);
}

// Call it after DeleteIfDamaged: a deleted file shows as a state other than Decompressed, and that
// sets the mark.
void NoteWhetherDamaged(PatchInfo& item) {
    item.downloadAndLoadState = item.FindStateOfFiles();
    item.wasDamaged = item.downloadAndLoadState != State::Decompressed;
}

/// Damage inside a bundle must show when it is opened: the asset that it would show in is just absent for whoever asks.
engine::BundleCheck CheckFor(const PatchInfo& item) {
    return item.loadedOnce ? engine::BundleCheck::Index : engine::BundleCheck::Everything;
}

engine::Routine OpenOverFrames(std::shared_ptr<PatchInfo> item) {
    const LoadingState loading(*item);
    const auto load = engine::AssetBundle::LoadFromFileOverFrames(item->GetFilePath(), CheckFor(*item));
    while (!load->IsDone()) {
        // Progress in bytes, rounded to the nearest: 4000 bytes at 0.25 give 1000.
        item->loadingFileSize = std::llrint(static_cast<double>(item->downloadFileInfo.size) * load->Progress());
        co_await engine::EndOfFrame();
    }
    // Somebody who couldn't wait may have taken it by now.
    if (item->downloadAndLoadState == State::Loading) item->SetAssetBundle(load->GetBundle());
    if (load->GetBundle().WasSet()) co_return;
    // Hashing reads the file, so it is kept out of the frame. The lambda owns copies of path and
    // hash and doesn't touch the item, which others may change meanwhile.
    co_await BackgroundWork::Start(
        [path = item->GetFilePath(), hash = item->fileInfo.hash] { DeleteIfDamaged(path, hash); });
    // Others may have loaded the item during the wait; noting damage then would overwrite their
    // state.
    if (item->downloadAndLoadState == State::Decompressed) NoteWhetherDamaged(*item);
}

engine::Routine FetchAgain(std::shared_ptr<PatchInfo> item) {
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    // A patch run that the player gave up has left it set.
    ResMng::Instance().SetAbortDownload(false);
    // An item past NotDownloaded goes straight to decompressing, and one whose download failed
    // isn't saved. Success shows only in the state, which the caller checks.
    if (item->downloadAndLoadState == State::NotDownloaded) {
        co_await bundles->downloader()->RequestDownload(item);
        if (item->downloadAndLoadState == State::Downloaded) co_await bundles->downloader()->RequestSave(item);
    }
    co_await bundles->decompressor()->RequestDecompress(item);
}

/// For a load that couldn't wait. Nobody is asked when this fails: the next load tries again.
engine::Routine FetchAgainUnasked(std::shared_ptr<PatchInfo> item) {
    // Gives up on a busy item where DoSomething would wait, so repeated loads don't queue up one
    // fetch after another.
    if (item->busy) co_return;
    const RaisedFlag busy(item->busy);
    co_await FetchAgain(item);
}

void SyncDownloaded() {
    if (const auto& catalogue = AssetBundleManager::Instance()->allPatchInfo()) catalogue->SyncDownloaded();
}

} // namespace

bool IsYetToBeDownloaded(const std::string& assetPath) {
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    // False also covers what can't be told: no manager, no catalogue, or an asset unknown to it.
    if (!bundles || !bundles->allPatchInfo()) return false;
    const std::shared_ptr<PatchInfo> patchInfo = bundles->allPatchInfo()->TryGetPatchInfoByAssetPath(assetPath);
    if (!patchInfo) return false;
    patchInfo->CheckDownloadState();
    // Relies on the order of the enum, in which the states before Decompressed are those of a
    // bundle that isn't ready on the device.
    return patchInfo->downloadAndLoadState < State::Decompressed;
}

std::shared_ptr<LoadRelatedAssetBundleAsyncOperation>
LoadRelatedAssetBundleAsyncOperation::Start(std::shared_ptr<PatchInfo> patchInfo, WhenFailed whenFailed) {
    auto operation = std::make_shared<LoadRelatedAssetBundleAsyncOperation>(std::move(patchInfo), whenFailed);
    operation->DoSomethingAndWait();
    return operation;
}

// The base is built before the member, so GetItems reads patchInfo before it is moved away. It
// must not be null.
LoadRelatedAssetBundleAsyncOperation::LoadRelatedAssetBundleAsyncOperation(std::shared_ptr<PatchInfo> patchInfo,
                                                                           WhenFailed whenFailed)
    : WaitRetryMultiAsyncOperation(GetItems(*patchInfo), whenFailed), m_patchInfo(std::move(patchInfo)) {}

bool LoadRelatedAssetBundleAsyncOperation::IsSkip(PatchInfo& item) {
    item.CheckDownloadState();
    return item.downloadAndLoadState == State::Loaded;
}

engine::Routine LoadRelatedAssetBundleAsyncOperation::DoSomething(Item item) {
    // Nothing suspends between the end of this loop and the raising of the flag, so of two
    // routines waiting for one item the second finds it busy again.
    while (item->busy)
        co_await engine::EndOfFrame();
    const RaisedFlag busy(item->busy);
    item->CheckDownloadState();
    const auto isReady = [&] { return item->downloadAndLoadState == State::Decompressed; };
    // An item that isn't on the device counts as a success, so that nobody is asked to try again;
    // so does one that was loaded during the wait. Whoever needs the bundle must check
    // assetBundle().
    if (!isReady() && !item->wasDamaged) {
        SetSuccess(item, true);
        co_return;
    }

    if (isReady()) co_await OpenOverFrames(item);
    // A damaged file gets its second opening in the same run: failed open, deleted, fetched,
    // opened. An intact file that won't open skips this and is reported as failed below.
    if (item->wasDamaged) {
        co_await FetchAgain(item);
        if (isReady()) co_await OpenOverFrames(item);
    }
    SetSuccess(item, item->downloadAndLoadState == State::Loaded);
}

void LoadRelatedAssetBundleAsyncOperation::Done() {
    SyncDownloaded();
}

bool LoadRelatedAssetBundlesSyncOperation::DoSomethingAndWait() {
    if (!m_patchInfo) return false;
    const std::vector<std::shared_ptr<PatchInfo>> items = GetItems(*m_patchInfo);
    for (const std::shared_ptr<PatchInfo>& item : items) {
        item->CheckDownloadState();
        const State state = item->downloadAndLoadState;
        // Loading is taken too, because this caller can't wait for it; OpenOverFrames then sees
        // the changed state and leaves the bundle alone.
        if (state == State::Decompressed || state == State::Loading) {
            item->SetAssetBundle(engine::AssetBundle::LoadFromFile(item->GetFilePath(), CheckFor(*item)));
            if (item->assetBundle()) continue;
            DeleteIfDamaged(item->GetFilePath(), item->fileInfo.hash);
            NoteWhetherDamaged(*item);
        }
        if (item->wasDamaged) engine::AsyncStepExecutor::Start(FetchAgainUnasked(item));
    }
    // The requested bundle is last in the list, and the result speaks only for it: a dependency
    // that failed doesn't make it false.
    if (!items.empty()) m_assetBundle = items.back()->assetBundle();
    SyncDownloaded();
    return static_cast<bool>(m_assetBundle);
}

} // namespace game
