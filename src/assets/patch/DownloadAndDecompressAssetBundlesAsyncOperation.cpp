#include "assets/patch/DownloadAndDecompressAssetBundlesAsyncOperation.h"

#include "assets/bundles/AssetBundleDecompressor.h"
#include "assets/bundles/AssetBundleDownloader.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/loader/ResMng.h"
#include "core/config/Config.h"
#include "logs/ZTLogManager.h"

namespace game {

using State = PatchInfo::DownloadAndLoadState;
using Run = DownloadAndDecompressAssetBundlesAsyncOperation;

std::shared_ptr<Run> Run::Start(std::vector<Item> items, WhenFailed whenFailed, PatchState patchState) {
    auto operation = std::make_shared<Run>(std::move(items), whenFailed, patchState);
    // A run that the player gave up has left it set.
    ResMng::Instance().SetAbortDownload(false);
    ResMng::Instance().SetDownloadAssetOperation(operation);
    ZTLogManager::Instance().PatchStart(patchState);
    operation->DoSomethingAndWait();
    return operation;
}

Run::DownloadAndDecompressAssetBundlesAsyncOperation(std::vector<Item> items, WhenFailed whenFailed,
                                                     PatchState patchState)
    : WaitRetryMultiAsyncOperation(std::move(items), whenFailed), m_patchState(patchState) {}

bool Run::IsSkip(PatchInfo& item) {
    return item.downloadAndLoadState > State::Downloaded;
}

int Run::GetMaxMultiCount() const {
    const Config& config = Config::Instance();
    if (config.downloadAssetBundleBackground()) return 0;
    return std::max(config.bundleParallelDownloadCount(), config.bundleParallelDecompressionCount());
}

engine::Routine Run::DoSomething(Item item) {
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    if (item->downloadAndLoadState == State::NotDownloaded) {
        co_await bundles->downloader()->RequestDownload(item);
        if (item->downloadAndLoadState != State::Downloaded) co_return;
        co_await bundles->downloader()->RequestSave(item);
        if (item->downloadAndLoadState != State::Downloaded) co_return;
    }
    SendPatchStateLog(*item);
    if (postponement()) {
        AddArrearsWork(item);
        SetSuccess(item, true);
        co_return;
    }
    const bool isToUnpack = item->downloadAndLoadState == State::Downloaded;
    if (isToUnpack) co_await bundles->decompressor()->RequestDecompress(item);
    SetSuccess(item, !isToUnpack || item->downloadAndLoadState == State::Decompressed);
}

/// Additional bundles begin a phase of their own, and so do those that are downloaded behind something else.
void Run::SendPatchStateLog(const PatchInfo& item) {
    ZTLogManager& log = ZTLogManager::Instance();
    if (m_patchState != PatchState::Reamin_Bundle_Download_And_Decompres &&
        !AssetBundleManager::Instance()->CheckEssentialAssetBundle(item)) {
        const PatchState before = m_patchState;
        if (before == PatchState::Essential_Bundle_Download_And_Decompres) {
            log.PatchEnd(before);
            log.PatchStart(PatchState::Additional_Bundle_Download_And_Decompres);
        }
        if (postponement() && before == PatchState::Additional_Bundle_Download_And_Decompres) {
            log.PatchEnd(before);
            log.PatchStart(PatchState::Background_Bundle_Download);
        }
        m_patchState = postponement() ? PatchState::Background_Bundle_Download
                                      : PatchState::Additional_Bundle_Download_And_Decompres;
    }
    log.PatchContinue(m_patchState, item.fileInfo.nameWithExtension);
}

void Run::OnCompleteDoSomethingAndWaitLoop() {
    ZTLogManager::Instance().PatchEnd(m_patchState);
}

void Run::OnStartArrearsWorkAndWaitLoop() {
    m_patchState = PatchState::Reamin_Bundle_Download_And_Decompres;
}

void Run::OnCompleteArrearsWorkAndWaitLoop() {
    ZTLogManager::Instance().PatchEnd(m_patchState);
}

} // namespace game
