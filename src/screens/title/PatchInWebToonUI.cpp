#include "screens/title/PatchInWebToonUI.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/patch/CheckAssetBundleDownload.h"
#include "assets/patch/DownloadAndDecompressAssetBundlesAsyncOperation.h"
#include "core/text/StringExtension.h"
#include "engine/objects/Engine.h"
#include "engine/platform/Settings.h"
#include "screens/webtoon/WebToonUI.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/Constants.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

using engine::Routine;

CLASS_TABLE(PatchInWebToonUI)

namespace {

/// The signs that mean something in a link, as they stand in one that is nested in another.
using LinkEscape = std::pair<std::string_view, char>;
constexpr LinkEscape LinkEscapes[] = {{"%25", '%'}, {"%26", '&'}, {"%3D", '='}, {"%3F", '?'}};

std::string EscapeLink(std::string_view link) {
    std::string escaped;
    for (const char sign : link) {
        const auto escape = std::ranges::find(LinkEscapes, sign, &LinkEscape::second);
        escaped += escape == std::end(LinkEscapes) ? std::string_view(&sign, 1) : escape->first;
    }
    return escaped;
}

std::string UnescapeLink(std::string_view escaped) {
    std::string link;
    while (!escaped.empty()) {
        const auto escape = std::ranges::find(LinkEscapes, escaped.substr(0, 3), &LinkEscape::first);
        const bool isPlain = escape == std::end(LinkEscapes);
        link += isPlain ? escaped[0] : escape->second;
        escaped.remove_prefix(isPlain ? 1 : 3);
    }
    return link;
}

/// In mebibytes, as the question tells it.
constexpr float LeastToAskAbout = 0.1f;

/// The panel that shows how far the patch is.
void ShowProgress(bool showEveryTime) {
    if (const auto progress = UI::Manager::checkAssetBundleDownload()) progress->SetShowEveryTime(showEveryTime);
}

float MebibytesToDownload() {
    return AssetBundleManager::Instance()->allPatchInfo()->downloadInfo().RemainingMebibytes();
}

} // namespace

std::string PatchInWebToonUI::GetDeepLink(std::string_view nextScene, std::string_view nextDeepLink,
                                          std::span<const std::string> assetBundleGroups, bool askDownload) {
    return "/PatchInWebToonUI?nextScene=" + std::string(nextScene) + "&nextDeepLink=" + EscapeLink(nextDeepLink) +
           "&assetBundleGroups=" + StringExtension::ToStringWithToken(assetBundleGroups, ",") +
           "&askDownload=" + (askDownload ? "True" : "False");
}

void PatchInWebToonUI::SetDeepLink(std::string_view nextScene, std::string_view nextDeepLink,
                                   std::span<const std::string> assetBundleGroups, bool askDownload) {
    m_NextDeepLink = GetDeepLink(nextScene, nextDeepLink, assetBundleGroups, askDownload);
}

std::shared_ptr<engine::AsyncOperation>
PatchInWebToonUI::OpenAndWaitAsyncOperation::Start(std::string nextDeepLink, std::vector<std::string> assetBundleGroups,
                                                   bool askDownload) {
    return OpenAndWaitViewControllerAsyncOperation::Start([=](PatchInWebToonUI& view) {
        view.m_NextDeepLink = nextDeepLink;
        view.m_AssetBundleGroups = assetBundleGroups;
        view.m_AskDownload = askDownload;
    });
}

void PatchInWebToonUI::SetParameters(const ViewParameters& parameters) {
    ViewControllerInMain::SetParameters(parameters);
    m_AssetBundleGroups = GetStringArrayParameter(parameters, "assetBundleGroups").value_or(std::vector<std::string>());
    m_NextScene = GetStringParameter(parameters, "nextScene").value_or("");
    m_NextDeepLink = UnescapeLink(GetStringParameter(parameters, "nextDeepLink").value_or(""));
    m_AskDownload = GetBoolParameter(parameters, "askDownload").value_or(false);
}

void PatchInWebToonUI::OnBackPressed(bool) {
    UI::Manager::ShowExitView();
}

void PatchInWebToonUI::OnViewDidAppear(bool first) {
    ViewControllerInMain::OnViewDidAppear(first);
    if (first) StartRoutine(OpenWebToonUI());
}

void PatchInWebToonUI::OnFrame() {
    ViewControllerInMain::OnFrame();
    SavePlace(); // a long download is where the system ends a client
}

void PatchInWebToonUI::OnViewDestroy() {
    ShowProgress(false);
    if (const auto progress = UI::Manager::checkAssetBundleDownload(); progress && engine::Engine::IsRunning())
        progress->Refresh();
    SavePlace();
    if (m_webToonUI) m_webToonUI->Close();
    ViewControllerInMain::OnViewDestroy();
}

void PatchInWebToonUI::SavePlace() const {
    if (!m_webToonUI) return;
    engine::Settings::SetInt(chapterPrefsKey, m_webToonUI->chapter());
    engine::Settings::SetInt(pagePrefsName, m_webToonUI->page());
}

// The reader

Routine PatchInWebToonUI::OpenWebToonUI() {
    const bool needsToWait = AssetBundleManager::NeedsToWait(
        AssetBundleManager::Instance()->GetPatchInfo(m_AssetBundleGroups, AssetBundleManager::AlsoAddOthers::No),
        AssetBundleManager::State::Decompressed);
    co_await WebToonUI::OpenMine({.needToDownload = m_AskDownload,
                                  .transparent = true,
                                  .targetChapter = engine::Settings::GetInt(chapterPrefsKey),
                                  .targetpage = engine::Settings::GetInt(pagePrefsName),
                                  .openNextChapter = true},
                                 {this, [this](const engine::Ref<WebToonUI>& reader) { TakeReader(reader); }},
                                 [](const engine::Ref<WebToonUI>&) { UI::Manager::ShowExitView(); });
    // The question waits for a few pages to be read, unless the reader has closed for lack of them. Who comes back for
    // an update has read them.
    if (m_AskDownload) AskAssetBundlesDownloding();
    while (m_AskDownload && needsToWait && m_webToonUI && !m_waitAndDownload)
        co_await UI::Constants::WaitForLoading;
    StartWaitAndDownload();
}

void PatchInWebToonUI::TakeReader(const engine::Ref<WebToonUI>& reader) {
    m_webToonUI = reader;
    if (m_AskDownload) reader->OnChangedCurrentPage = {this, [this] { AskAssetBundlesDownloding(); }};
    reader->OnClickDownloadButton = {this, [this] { OnClickDownload(); }};
    reader->OnClickSkipButton = {this, [this] { OnClickSkip(); }};
    reader->OnFinishedPage = {this, [this] { ShowSkipMessage(); }};
    reader->ShowCloseButton(false);
}

void PatchInWebToonUI::AskAssetBundlesDownloding() {
    // Behind the last page the reader begins anew, so its place alone doesn't tell who has read enough.
    const bool wasAsked = engine::Settings::GetInt(askedPrefsKey) != 0 || AllPatchInfo::HasPatchedBefore();
    const bool hasReadEnough =
        wasAsked || !m_webToonUI || m_webToonUI->page() > LastPageBeforeQuestion || m_webToonUI->chapter() >= 1;
    if (hasReadEnough || MebibytesToDownload() < LeastToAskAbout) StartWaitAndDownload();
}

void PatchInWebToonUI::OnClickDownload() {
    StartRoutine(ShowMessage(MebibytesToDownload()));
}

// The download

void PatchInWebToonUI::StartWaitAndDownload() {
    if (!m_waitAndDownload) m_waitAndDownload = StartRoutine(WaitAndDownload());
}

Routine PatchInWebToonUI::WaitAndDownload() {
    using Others = AssetBundleManager::AlsoAddOthers;
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    if (m_AskDownload)
        co_await AskAbout(bundles->GetPatchInfo(m_AssetBundleGroups, Others::Yes), MebibytesToDownload());
    co_await WaitForBundles(bundles->GetPatchInfo(m_AssetBundleGroups, Others::No));
    bundles->allPatchInfo()->UpdateLastDateTime();
    ShowProgress(false);
    co_await WaitShowSkipMessage();
    co_await StringMng::Instance().InitializationPostFontAsync();
    GoOn();
}

Routine PatchInWebToonUI::AskAbout(Bundles allPatchInfo, float fileSize) {
    using Download = DownloadAndDecompressAssetBundlesAsyncOperation;
    co_await ShowMessage(fileSize);
    while (!m_startDownloading)
        co_await UI::Constants::WaitForLoading;
    Download::Start(std::move(allPatchInfo), WhenFailed::Restart,
                    Download::PatchState::Essential_Bundle_Download_And_Decompres);
    ShowProgress(true);
}

Routine PatchInWebToonUI::ShowMessage(float fileSize) {
    if (fileSize < LeastToAskAbout) co_return SetStartDownloading(true);
    const engine::Ref<MessageBox> box = co_await MessageBox::CreateBuildViewAsyncOperation::Start();
    if (!box) co_return;
    const auto refuse = [this] {
        SetStartDownloading(false);
        if (!m_webToonUI) OnClickDownload(); // only a reader has the button that asks again
    };
    box->SetTitleByTableID("BUILT_IN_TITLE_EXTRA_DOWNLOAD")
        .SetMessageByTableID("BUILT_IN_CONTENT_DOWNLOAD_QUESTION_FORMAT", {fileSize, 0})
        .SetPositiveButtonByTableID("BUILT_IN_CONTENT_BTN_DOWNLOAD_ALL", {this, [this] { SetStartDownloading(true); }})
        .SetNegativeButtonByTableID("BUILT_IN_CONTENT_BTN_CLOSE", {this, refuse})
        .Open();
    engine::Settings::SetInt(askedPrefsKey, 1);
}

void PatchInWebToonUI::SetStartDownloading(bool startDownloading) {
    m_startDownloading = startDownloading;
    if (m_webToonUI) m_webToonUI->DownloadButton()->SetActive(!startDownloading);
}

Routine PatchInWebToonUI::WaitForBundles(Bundles allPatchInfoFiltered) {
    if (!m_allDownloadCheck) {
        while (AssetBundleManager::NeedsToWait(allPatchInfoFiltered, AssetBundleManager::State::Decompressed))
            co_await UI::Constants::WaitForLoading;
        co_return;
    }
    m_skipWebToon = false;
    const std::shared_ptr<AllPatchInfo> catalogue = AssetBundleManager::Instance()->allPatchInfo();
    catalogue->UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::No);
    while (catalogue->downloadInfo().needsToDecompressed())
        co_await UI::Constants::WaitForLoading;
}

// Leaving

Routine PatchInWebToonUI::WaitShowSkipMessage() {
    m_completeAndWaiting = true;
    if (m_skipWebToon) co_return ShowSkipButton();
    ShowSkipMessage();
    while (!m_skipWebToon)
        co_await engine::NextFrame();
}

void PatchInWebToonUI::ShowSkipMessage() {
    if (!m_completeAndWaiting) return;
    const StringMng& texts = StringMng::Instance();
    const auto readOn = [this] {
        m_skipWebToon = !m_webToonUI; // without a reader there is no other way out
        ShowSkipButton();
    };
    MessageBox::ShowSelectionInBuild(
        texts.GetBuiltInString("BUILT_IN_DATA_DL_POP_COMPLETE_TITLE"),
        texts.GetBuiltInString("BUILT_IN_DATA_DL_POP_COMPLETE_MSG"), texts.GetBuiltInString("BUILT_IN_DATA_DL_BTN_3"),
        {this, [this] { OnClickSkip(); }}, texts.GetBuiltInString("BUILT_IN_DATA_DL_BTN_4"), {this, readOn},
        {.isUnasked = true});
}

void PatchInWebToonUI::ShowSkipButton() {
    if (m_webToonUI) m_webToonUI->SkipButton()->SetActive(true);
}

void PatchInWebToonUI::GoOn() {
    if (!m_useNextDeepLink)
        Close();
    else if (m_NextScene.empty())
        engine::AsyncStepExecutor::Start(DeepLinkManager::MoveWithDeepLinkByCoroutine(m_NextDeepLink, Tween::Yes));
    else
        UI::Manager::LoadSceneAsync(m_NextScene, {.deepLink = m_NextDeepLink, .resetManually = true});
}

} // namespace game
