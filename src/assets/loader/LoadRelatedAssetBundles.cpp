#include "assets/loader/LoadRelatedAssetBundles.h"

#include "assets/bundles/AssetBundleManager.h"
#include "core/util/RaisedFlag.h"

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
    SetSuccess(item, load->GetBundle().WasSet());
}

engine::Ref<engine::AssetBundle> LoadRelatedAssetBundlesSync(const PatchInfo& patchInfo) {
    const std::vector<std::shared_ptr<PatchInfo>> items = GetItems(patchInfo);
    for (const std::shared_ptr<PatchInfo>& item : items) {
        item->CheckDownloadState();
        const State state = item->downloadAndLoadState;
        if (state == State::Decompressed || state == State::Loading)
            item->SetAssetBundle(engine::AssetBundle::LoadFromFile(item->GetFilePath()));
    }
    return items.empty() ? nullptr : items.back()->assetBundle();
}

} // namespace game
