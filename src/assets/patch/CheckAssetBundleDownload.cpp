#include "assets/patch/CheckAssetBundleDownload.h"

#include "assets/bundles/AssetBundleDecompressor.h"
#include "assets/bundles/AssetBundleDownloader.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/loader/ResMng.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/loading/DownloadProgress.h"

namespace game {

CLASS_TABLE(CheckAssetBundleDownload, FIELD(m_Use), FIELD(m_ShowEveryTime), FIELD(m_ShowRemainingDownload),
            NEEDED_FIELD(m_DownloadProgress))

namespace {

constexpr float LookInterval = 0.25f;
constexpr float HideDelay = 1.0f;
/// So many idle frames mean the end: between two bundles nothing may run for a moment.
constexpr int IdleFramesBeforeTheEnd = 60;

const std::shared_ptr<AllPatchInfo>& Catalogue() {
    return AssetBundleManager::Instance()->allPatchInfo();
}

float Ratio(std::int64_t part, std::int64_t whole) {
    return whole == 0 ? 0 : static_cast<float>(part) / static_cast<float>(whole);
}

float Mebibytes(std::int64_t bytes) {
    return static_cast<float>(bytes) / (1024 * 1024);
}

} // namespace

void CheckAssetBundleDownload::OnCreate() {
    ComponentEx::OnCreate();
    HideAtOnce();
    Owner().SetActive(m_Use);
}

void CheckAssetBundleDownload::OnEnable() {
    m_show = StartRoutine(Show());
}

void CheckAssetBundleDownload::Refresh() {
    m_show.Stop();
    m_hide.Stop();
    m_lastDecompressedFileSize = 0;
    m_DownloadProgress->ResetAll();
    HideAtOnce();
    m_show = StartRoutine(Show());
}

void CheckAssetBundleDownload::HideAtOnce() {
    m_DownloadProgress->Hide(Tween::No);
}

bool CheckAssetBundleDownload::NeedsToDownlodingShow() const {
    return m_ShowEveryTime || AssetBundleManager::Instance()->downloader()->downloadingCount() != 0;
}

bool CheckAssetBundleDownload::NeedsToDecompressShow() const {
    return m_ShowEveryTime || AssetBundleManager::Instance()->decompressor()->doingCount() != 0;
}

engine::Routine CheckAssetBundleDownload::Show() {
    for (;;) {
        co_await engine::WaitSeconds(LookInterval);
        if (!Catalogue() || !(NeedsToDownlodingShow() || NeedsToDecompressShow())) continue;
        m_hide.Stop();
        if (!m_DownloadProgress->IsShowingOrShown()) m_DownloadProgress->Show();
        co_await ShowDownlodProgression();
        if (!ResMng::Instance().PostponementDecompressing()) co_await ShowDecompressProgression();
        m_hide = StartRoutine(Hide());
    }
}

engine::Routine CheckAssetBundleDownload::ShowDownlodProgression() {
    for (int idleFrames = 0; idleFrames < IdleFramesBeforeTheEnd;) {
        Set();
        co_await engine::EndOfFrame();
        idleFrames = NeedsToDownlodingShow() ? 0 : idleFrames + 1;
    }
}

engine::Routine CheckAssetBundleDownload::ShowDecompressProgression() {
    for (int idleFrames = 0; idleFrames < IdleFramesBeforeTheEnd;) {
        SetDecompress();
        co_await engine::EndOfFrame();
        idleFrames = NeedsToDecompressShow() ? 0 : idleFrames + 1;
    }
}

engine::Routine CheckAssetBundleDownload::Hide() {
    co_await engine::WaitSeconds(HideDelay);
    m_DownloadProgress->Hide();
}

void CheckAssetBundleDownload::Set() {
    const std::shared_ptr<AllPatchInfo>& catalogue = Catalogue();
    if (!catalogue) return;
    catalogue->UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::No);
    const DownloadInfo& info = catalogue->downloadInfo();
    const std::int64_t before = m_ShowRemainingDownload ? info.initialiDownloadedFileSize : 0;
    const std::int64_t done = info.downloadingOrDownloadedFileSize() - before;
    const std::int64_t total = info.totalDownloadFileSize - before;
    const std::string pattern = StringMng::Instance().GetBuiltInString("BUILT_IN_CONTENT_DOWNLOADING_FORMAT_2");
    m_DownloadProgress->SetMessage(
        engine::TryFormat(pattern, Mebibytes(done), Mebibytes(total), Ratio(done, total) * 100).value_or(""));
    m_DownloadProgress->SetTargetDownloadProgress(Ratio(info.targetDownloadFileSize - before, total));
    m_DownloadProgress->SetDownloadedProgress(Ratio(done, total));
    m_DownloadProgress->SetLoadedProgress(Ratio(info.loadedOrLoadingFileSize(), total));
}

void CheckAssetBundleDownload::SetDecompress() {
    const std::shared_ptr<AllPatchInfo>& catalogue = Catalogue();
    if (!catalogue) return;
    catalogue->UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::No);
    const DownloadInfo& info = catalogue->downloadInfo();
    const std::int64_t before = info.initialiDecompressedFileSize;
    const std::int64_t total = info.totalDecompressedFileSize - before;
    m_lastDecompressedFileSize =
        std::min(std::max(m_lastDecompressedFileSize, info.decompressedFileSize - before), total);
    m_DownloadProgress->SetMessage(StringMng::Instance().GetBuiltInString("BUILT_DL_DECOMPRESSION"));
    m_DownloadProgress->SetTargetDownloadProgress(Ratio(info.targetDecompressedFileSize - before, total));
    m_DownloadProgress->SetDownloadedProgress(Ratio(m_lastDecompressedFileSize, total));
    m_DownloadProgress->SetLoadedProgress(Ratio(info.loadedOrLoadingFileSize(), total));
}

} // namespace game
