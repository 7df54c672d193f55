#include "assets/loader/LoadRelatedAssetBundles.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/catalogue/MD5Hash.h"
#include "assets/patch/BackgroundWork.h"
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
        if (m_patchInfo.downloadAndLoadState == State::Loading) m_patchInfo.downloadAndLoadState = State::Decompressed;
    }
    LoadingState(const LoadingState&) = delete;
    LoadingState& operator=(const LoadingState&) = delete;

private:
    PatchInfo& m_patchInfo;
};

/// For a file that couldn't be loaded. A damaged one would fail every time; without it the next patch run downloads the
/// bundle anew. One that is as the catalogue says stays: something else went wrong.
void DeleteIfDamaged(const std::string& path, const std::string& hash) {
    const std::string found = MD5Hash::GetMD5HashFromFile(path);
    if (found.empty() || found == hash) return;
    engine::Log::Warning("The bundle file " + path + " is damaged and will be deleted");
    if (const engine::FileResult<> deleted = engine::Files::Delete(path); !deleted)
        engine::Log::Warning(deleted.error().message);
}

} // namespace

std::shared_ptr<LoadRelatedAssetBundleAsyncOperation>
LoadRelatedAssetBundleAsyncOperation::Start(std::shared_ptr<PatchInfo> patchInfo, WhenFailed whenFailed) {
    auto operation = std::make_shared<LoadRelatedAssetBundleAsyncOperation>(std::move(patchInfo), whenFailed);
    operation->DoSomethingAndWait();
    return operation;
}

LoadRelatedAssetBundleAsyncOperation::LoadRelatedAssetBundleAsyncOperation(std::shared_ptr<PatchInfo> patchInfo,
                                                                           WhenFailed whenFailed)
    : WaitRetryMultiAsyncOperation(GetItems(*patchInfo), whenFailed), m_patchInfo(std::move(patchInfo)) {}

bool LoadRelatedAssetBundleAsyncOperation::IsSkip(PatchInfo& item) {
    item.CheckDownloadState();
    return item.downloadAndLoadState == State::Loaded;
}

engine::Routine LoadRelatedAssetBundleAsyncOperation::DoSomething(Item item) {
    while (item->busy)
        co_await engine::EndOfFrame();
    const RaisedFlag busy(item->busy);
    item->CheckDownloadState();
    if (item->downloadAndLoadState != State::Decompressed) {
        SetSuccess(item, true);
        co_return;
    }

    const LoadingState loading(*item);
    const auto load = engine::AssetBundle::LoadFromFileOverFrames(item->GetFilePath());
    while (!load->IsDone()) {
        item->loadingFileSize = std::llrint(static_cast<double>(item->downloadFileInfo.size) * load->Progress());
        co_await engine::EndOfFrame();
    }
    // Somebody who couldn't wait may have taken it by now.
    if (item->downloadAndLoadState == State::Loading) item->SetAssetBundle(load->GetBundle());
    if (SetSuccess(item, load->GetBundle().WasSet())) co_return;
    co_await BackgroundWork::Start(
        [path = item->GetFilePath(), hash = item->fileInfo.hash] { DeleteIfDamaged(path, hash); });
    if (item->downloadAndLoadState == State::Decompressed) item->downloadAndLoadState = item->FindStateOfFiles();
}

engine::Ref<engine::AssetBundle> LoadRelatedAssetBundlesSync(const PatchInfo& patchInfo) {
    const std::vector<std::shared_ptr<PatchInfo>> items = GetItems(patchInfo);
    for (const std::shared_ptr<PatchInfo>& item : items) {
        item->CheckDownloadState();
        const State state = item->downloadAndLoadState;
        if (state != State::Decompressed && state != State::Loading) continue;
        item->SetAssetBundle(engine::AssetBundle::LoadFromFile(item->GetFilePath()));
        if (item->assetBundle()) continue;
        DeleteIfDamaged(item->GetFilePath(), item->fileInfo.hash);
        item->downloadAndLoadState = item->FindStateOfFiles();
    }
    return items.empty() ? nullptr : items.back()->assetBundle();
}

} // namespace game
