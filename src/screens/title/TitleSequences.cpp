#include "screens/title/TitleSequences.h"

#include "assets/bundles/AssetBundleChecker.h"
#include "assets/bundles/AssetBundleManager.h"
#include "assets/loader/LoadRelatedAssetBundles.h"
#include "camera/movies/VideoPlayerComponent.h"
#include "client/MainFrame.h"
#include "core/config/Config.h"
#include "core/config/ConfigDownloads.h"
#include "core/config/MainFrameSettings.h"
#include "core/text/StringExtension.h"
#include "core/util/Answer.h"
#include "core/util/DiskFullMessage.h"
#include "devtools/TestClientIDForm.h"
#include "engine/base/Files.h"
#include "engine/base/TextCase.h"
#include "engine/content/TextAsset.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SystemFacts.h"
#include "net/login/NetworkFramePackets.h"
#include "screens/settings/ChannelOperations.h"
#include "screens/title/PatchInWebToonUI.h"
#include "screens/title/TermsOfServicePopup.h"
#include "sdk/crash/ZTCrash.h"
#include "sdk/game/Plugins.h"
#include "sdk/game/QZZanthorS.h"
#include "sdk/game/ZanthorSAsyncOperation.h"
#include "sdk/kits/PushManager.h"
#include "sdk/plugins/NativeUtility.h"
#include "ui/framework/loading/LoadingIndicatorHold.h"
#include "ui/framework/making/OpenAndWait.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

using engine::Routine;

namespace {

constexpr const char* TitleLoading = "Title_Loading";
constexpr const char* LinkAfterPatch = "/Title?initializeAssetBundles=false";

Routine ShowStorageIsShort() {
    if (const engine::Ref<MessageBox> box = co_await MessageBox::CreateBuildViewAsyncOperation::Start())
        box->SetTitleByTableID("BUILT_IN_DATA_DL_FAIL_TITLE")
            .SetMessageByTableID("BUILT_IN_DATA_DL_FAIL_MSG")
            .SetNegativeButtonByTableID("BUILT_IN_CONTENT_BTN_CLOSE",
                                        [] { UI::Manager::ResetAndShowFirstSplash(UI::ResetType::Normal); })
            .Open();
}

} // namespace

bool UseTitleChannelConnect() {
    const Config& config = Config::Instance();
    return config.titleChannelConnect() && config.buildConfig() &&
           config.buildConfig()->defaultApplicationIdentifier() == engine::SystemFacts::Current().applicationIdentifier;
}

Routine AuthenticateGameCenterQuietly() {
    const auto authenticating = std::make_shared<AuthenticateGameCenterChannelAsyncOperation>(ShowAlert::No);
    authenticating->DoSomethingAndWait();
    co_await authenticating;
}

// The terms

std::string TitlePreSequence::GetTermsOfServicePrefKey(std::string_view playerID) {
    return "TERMS_OF_SERVICE_" + std::string(playerID);
}

std::string TitlePreSequence::GetTermsOfServicePrefKey() {
    return GetTermsOfServicePrefKey(Plugins::zanthorS().clientID());
}

bool TitlePreSequence::NeedTermsOfServicePopup() {
    return !engine::Settings::Has(GetTermsOfServicePrefKey());
}

void TitlePreSequence::SaveTermsOfServiceAgree() {
    engine::Settings::SetText(GetTermsOfServicePrefKey(), "");
    engine::Settings::Flush();
}

Routine TitlePreSequence::DoSequence() {
    LoadingIndicatorHold indicator(TitleLoading);
    indicator.Begin();
    if (Config::Instance().useZanthorS())
        co_await ShowTermsOfService();
    else
        co_await OpenAndWaitViewControllerAsyncOperation<TestClientIDForm>::Start();
    m_wait = false;
}

Routine TitlePreSequence::ShowTermsOfService() {
    if (!Config::Instance().useZanthorS() || !NeedTermsOfServicePopup()) co_return;
    const engine::Ref<TermsOfServicePopup> popup = co_await CreateUIViewAsyncOperation<TermsOfServicePopup>::Start();
    if (!popup) co_return;
    // A refusal leads to another title without closing the popup, and must not be taken for an agreement.
    const auto isAgreed = Answer<bool>::Make();
    popup->SetCloseCallback(isAgreed->Is(true));
    popup->Open();
    if (co_await isAgreed) SaveTermsOfServiceAgree();
}

// The zone and the patch

Routine TitleSequence::DoSequence() {
    if (Config::Instance().setConfigurationsBy() == SetConfigurationsBy::CDN) {
        const std::shared_ptr<DownloadZoneConfigAsyncOperation> zone = DownloadZoneConfigAsyncOperation::Start();
        co_await zone;
        if (zone->result() == DownloadZoneConfigAsyncOperation::Result::STOP_NEXT_STEP) co_return;
    }
    co_await CheckAndAskDownloadAssetBundles();
    const auto& groups = AssetBundleManager::Essential_Group_Name;
    if (!m_needsToDownload)
        m_wait = false;
    else if (CheckStorageSize())
        co_await PatchInWebToonUI::OpenAndWaitAsyncOperation::Start(LinkAfterPatch,
                                                                    {std::begin(groups), std::end(groups)}, true);
    else
        co_await ShowStorageIsShort();
}

Routine TitleSequence::CheckAndAskDownloadAssetBundles() {
    co_await AssetBundleManager::Instance()->checker()->Check();
    const std::shared_ptr<AllPatchInfo>& catalogue = AssetBundleManager::Instance()->allPatchInfo();
    if (Config::Instance().downloadAssetBundleFrom() == DownloadAssetBundleFromType::Local || !catalogue) co_return;
    m_needsToDownload = catalogue->downloadInfo().needsToDownload() || catalogue->downloadInfo().needsToDecompressed();
}

bool TitleSequence::CheckStorageSize() {
    const float remaining = AssetBundleManager::Instance()->allPatchInfo()->downloadInfo().RemainingMebibytes();
    const auto buffer = static_cast<float>(Config::Instance().downloadAssetBundleBufferSize());
    return remaining + buffer < Plugins::utility().GetAvailableStorageSize();
}

// After the patch

Routine TitlePostSequence::DoSequence() {
    const bool useZanthorS = Config::Instance().useZanthorS();
    const std::string playerID = Plugins::zanthorS().clientID();
    co_await InitializeManagers();
    if (useZanthorS) co_await SignIn();
    ZTCrash::SetUserKey(playerID);
    PushManager::Instance().Load();

    const auto lookUp = NetworkFramePackets::SendGetAccountInfoAsyncOperation::Start(playerID, true);
    co_await NetworkFramePackets::WaitAsLoginStep(lookUp);
    m_getAccountInfo = std::make_shared<const GetAccountInfoResponse>(lookUp->response());
    if (useZanthorS && Config::isDevice_IOS() && UseTitleChannelConnect()) co_await AuthenticateGameCenterQuietly();
    m_wait = false;
}

Routine TitlePostSequence::SignIn() {
    LoadingIndicatorHold indicator(TitleLoading);
    indicator.Begin();
    co_await SignInAsyncOperation::Start();
}

Routine TitlePostSequence::InitializeManagers() {
    LoadingIndicatorHold indicator(TitleLoading);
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
