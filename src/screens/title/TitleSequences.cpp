#include "screens/title/TitleSequences.h"

#include "assets/bundles/AssetBundleChecker.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/loader/LoadRelatedAssetBundles.h"
#include "camera/movies/VideoPlayerComponent.h"
#include "core/MainFrame.h"
#include "core/config/Config.h"
#include "core/config/ConfigDownloads.h"
#include "core/util/DiskFullMessage.h"
#include "core/util/StringExtension.h"
#include "devtools/TestClientIDForm.h"
#include "engine/base/Files.h"
#include "engine/base/TextCase.h"
#include "engine/content/TextAsset.h"
#include "engine/platform/Folders.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemFacts.h"
#include "net/login/NetworkFramePackets.h"
#include "screens/title/PatchInWebToonUI.h"
#include "sdk/crash/ZTCrash.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/making/OpenAndWait.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

using engine::Routine;

namespace {

constexpr const char* LinkAfterPatch = "/Title?initializeAssetBundles=false";

bool NeedsToDownload() {
    const std::shared_ptr<AllPatchInfo>& catalogue = AssetBundleManager::Instance()->allPatchInfo();
    if (Config::Instance().downloadAssetBundleFrom() == DownloadAssetBundleFromType::Local || !catalogue) return false;
    const DownloadInfo& info = catalogue->downloadInfo();
    return info.needsToDownload() || info.needsToDecompressed();
}

} // namespace

Routine TitlePreSequence() {
    LoadingIndicatorHold indicator("Title_Loading");
    indicator.Begin();
    // TODO: with the SDK, the terms of service.
    if (!Config::Instance().useZanthorS()) co_await OpenAndWaitViewControllerAsyncOperation<TestClientIDForm>::Start();
}

std::shared_ptr<TitleSequence> TitleSequence::Start() {
    auto sequence = std::make_shared<TitleSequence>();
    sequence->m_routine = engine::AsyncStepExecutor::Start(sequence->DoSequence());
    return sequence;
}

Routine TitleSequence::DoSequence() {
    if (Config::Instance().setConfigurationsBy() == SetConfigurationsBy::CDN) {
        const std::shared_ptr<DownloadZoneConfigAsyncOperation> zone = DownloadZoneConfigAsyncOperation::Start();
        co_await zone;
        if (zone->result() == DownloadZoneConfigAsyncOperation::Result::STOP_NEXT_STEP) co_return;
    }
    co_await AssetBundleManager::Instance()->checker()->Check();
    if (!NeedsToDownload())
        m_wait = false;
    else if (CheckStorageSize())
        co_await PatchInWebToonUI::OpenAndWait(LinkAfterPatch, {std::begin(AssetBundleManager::Essential_Group_Name),
                                                                std::end(AssetBundleManager::Essential_Group_Name)});
    else
        MessageBox::ShowBuiltIn("BUILT_IN_DATA_DL_FAIL_TITLE", "BUILT_IN_DATA_DL_FAIL_MSG",
                                "BUILT_IN_CONTENT_BTN_CLOSE",
                                [] { UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal); });
}

bool TitleSequence::CheckStorageSize() {
    const DownloadInfo& info = AssetBundleManager::Instance()->allPatchInfo()->downloadInfo();
    std::int64_t remaining = info.totalDownloadFileSize - info.downloadedFileSize;
    if (remaining == 0) remaining = info.totalDecompressedFileSize - info.decompressedFileSize;
    const std::int64_t reserve = std::int64_t{Config::Instance().downloadAssetBundleBufferSize()} * 1024 * 1024;
    // What the system can't tell is no reason to refuse the patch: a full disk shows itself while writing.
    const auto free = engine::FreeDiskSpace(engine::Folders::PersistentData());
    return !free || remaining + reserve < *free;
}

std::shared_ptr<TitlePostSequence> TitlePostSequence::Start() {
    auto sequence = std::make_shared<TitlePostSequence>();
    sequence->m_routine = engine::AsyncStepExecutor::Start(sequence->DoSequence());
    return sequence;
}

Routine TitlePostSequence::DoSequence() {
    const std::string playerID = Plugins::zanthorS().clientID();
    co_await InitializeManagers();
    // TODO: sign in to the SDK and load the push settings.
    ZTCrash::SetUserKey(playerID);
    const auto lookUp = NetworkFramePackets::SendGetAccountInfoAsyncOperation::Start(playerID, true);
    co_await NetworkFramePackets::WaitAsLoginStep(lookUp);
    m_getAccountInfo = std::make_shared<const GetAccountInfoResponse>(lookUp->response());
}

Routine TitlePostSequence::InitializeManagers() {
    LoadingIndicatorHold indicator("Title_Loading");
    if (MainFrame::NeedsToInitializeManagersForTable() || MainFrame::NeedsToInitializeManagersForViewTable()) {
        co_await indicator.Show();
        co_await MainFrame::InitializeManagersForTableAsync();
        co_await MainFrame::InitializeManagersForViewTableAsync();
    }
    MainFrame::InitializeManagersForRemote();
    UpdateMovies();
}

bool TitlePostSequence::UpdateMovies() {
    constexpr std::string_view WrittenHashKey = "FirstSequence.UpdateMovies";
    using Movies = VideoPlayerComponent;
    const auto& catalogue = AssetBundleManager::Instance()->allPatchInfo();
    const auto patch = catalogue ? catalogue->TryGetPatchInfoByName(engine::ToLower(Movies::DIRECTORY_NAME)) : nullptr;
    if (!patch || patch->fileInfo.hash == engine::Settings::GetText(WrittenHashKey)) return false;
    LoadRelatedAssetBundlesSyncOperation loading(patch);
    if (!loading.DoSomethingAndWait()) return false;

    bool isWhole = true;
    bool isDiskFull = false;
    const auto note = [&](const engine::FileResult<>& result) {
        isWhole &= static_cast<bool>(result);
        isDiskFull |= !result && result.error().code == engine::FileErrorCode::DiskFull;
    };
    note(engine::Files::Delete(Movies::GetDirectory()));
    note(engine::Files::MakeFolders(Movies::GetDirectory()));
    for (const std::string& assetPath : loading.assetBundle()->AssetPaths()) {
        std::string name = assetPath;
        StringExtension::ReplaceAll(name, Movies::BYTES_EXTENSION, Movies::MOVIE_FILE_EXTENSION);
        const auto movie = loading.assetBundle()->Load<engine::TextAsset>(assetPath);
        note(movie ? engine::Files::Write(Movies::GetMoviePath(name), movie->Bytes()) : engine::FileError());
    }
    UI::Manager::UnloadUnusedAssets();

    if (isDiskFull) SundriesFunc::ShowDiskFullMessageAndReset();
    if (!isWhole) return false;
    engine::Settings::SetText(WrittenHashKey, patch->fileInfo.hash);
    engine::Settings::Flush();
    return true;
}

} // namespace game
