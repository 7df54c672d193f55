#include "screens/title/PatchInWebToonUI.h"

#include "assets/bundles/AssetBundleManager.h"
#include "assets/patch/CheckAssetBundleDownload.h"
#include "assets/patch/DownloadAndDecompressAssetBundlesAsyncOperation.h"
#include "core/util/SceneObjects.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/Constants.h"
#include "ui/framework/making/DeepLinkManager.h"
#include "ui/framework/manager/Manager.h"
#include "ui/framework/notices/MessageBox.h"

namespace game {

using engine::Routine;

CLASS_TABLE(PatchInWebToonUI, NEEDED_FIELD(downloadButton), METHOD(OnClickDownload))

namespace {

std::string EscapeLink(std::string_view link) {
    std::string escaped;
    for (const char sign : link) {
        switch (sign) {
        case '%':
            escaped += "%25";
            break;
        case '&':
            escaped += "%26";
            break;
        case '=':
            escaped += "%3D";
            break;
        case '?':
            escaped += "%3F";
            break;
        default:
            escaped += sign;
        }
    }
    return escaped;
}

std::string UnescapeLink(std::string_view escaped) {
    constexpr std::pair<std::string_view, char> signs[] = {{"%25", '%'}, {"%26", '&'}, {"%3D", '='}, {"%3F", '?'}};
    std::string link;
    while (!escaped.empty()) {
        const auto sign = std::ranges::find(signs, escaped.substr(0, 3), &std::pair<std::string_view, char>::first);
        link += sign == std::end(signs) ? escaped[0] : sign->second;
        escaped.remove_prefix(sign == std::end(signs) ? 1 : 3);
    }
    return link;
}

/// The panel that shows how far the patch is.
void ShowProgress(bool showEveryTime) {
    if (const auto progress = UI::Manager::checkAssetBundleDownload()) progress->SetShowEveryTime(showEveryTime);
}

float MebibytesToDownload() {
    const DownloadInfo& info = AssetBundleManager::Instance()->allPatchInfo()->downloadInfo();
    std::int64_t bytes = info.totalDownloadFileSize - info.downloadedFileSize;
    if (bytes == 0) bytes = info.totalDecompressedFileSize - info.decompressedFileSize;
    return static_cast<float>(bytes) / (1024 * 1024);
}

} // namespace

std::string PatchInWebToonUI::GetDeepLink(std::string_view nextScene, std::string_view nextDeepLink,
                                          std::span<const std::string> assetBundleGroups, bool askDownload) {
    std::string groups;
    for (const std::string& group : assetBundleGroups)
        groups += (groups.empty() ? "" : ",") + group;
    return "/PatchInWebToonUI?nextScene=" + std::string(nextScene) + "&nextDeepLink=" + EscapeLink(nextDeepLink) +
           "&assetBundleGroups=" + groups + "&askDownload=" + (askDownload ? "True" : "False");
}

std::shared_ptr<engine::AsyncOperation> PatchInWebToonUI::OpenAndWait(std::string nextDeepLink,
                                                                      std::vector<std::string> assetBundleGroups) {
    return OpenAndWaitViewControllerAsyncOperation<PatchInWebToonUI>::Start([=](PatchInWebToonUI& view) {
        view.m_nextDeepLink = nextDeepLink;
        view.m_assetBundleGroups = assetBundleGroups;
        view.m_askDownload = true;
    });
}

void PatchInWebToonUI::SetParameters(const ViewParameters& parameters) {
    ViewControllerInMain::SetParameters(parameters);
    m_nextScene = GetStringParameter(parameters, "nextScene").value_or("");
    m_nextDeepLink = UnescapeLink(GetStringParameter(parameters, "nextDeepLink").value_or(""));
    m_assetBundleGroups = GetStringArrayParameter(parameters, "assetBundleGroups").value_or(std::vector<std::string>());
    m_askDownload = GetBoolParameter(parameters, "askDownload").value_or(false);
}

void PatchInWebToonUI::OnBackPressed(bool) {
    UI::Manager::ShowExitView();
}

void PatchInWebToonUI::OnViewDidAppear(bool first) {
    ViewControllerInMain::OnViewDidAppear(first);
    if (first) StartRoutine(WaitAndDownload());
}

void PatchInWebToonUI::OnViewDestroy() {
    ShowProgress(false);
    if (const auto progress = UI::Manager::checkAssetBundleDownload()) progress->Refresh();
    ViewControllerInMain::OnViewDestroy();
}

void PatchInWebToonUI::OnClickDownload() {
    const StringMng& texts = StringMng::Instance();
    const auto answer = [view = engine::Ref(this)](bool startDownloading) {
        if (!view) return;
        view->m_startDownloading = startDownloading;
        SundriesFunc::SetActive(view->downloadButton, !startDownloading);
    };
    MessageBox::ShowSelectionInBuild(
        texts.GetBuiltInString("BUILT_IN_TITLE_EXTRA_DOWNLOAD"),
        texts.GetFormattedString("BUILT_IN_CONTENT_DOWNLOAD_QUESTION_FORMAT", MebibytesToDownload(), 0),
        texts.GetBuiltInString("BUILT_IN_CONTENT_BTN_DOWNLOAD_ALL"), [answer] { answer(true); },
        texts.GetBuiltInString("BUILT_IN_CONTENT_BTN_CLOSE"), [answer] { answer(false); });
}

Routine PatchInWebToonUI::WaitAndDownload() {
    if (m_askDownload) {
        OnClickDownload();
        while (!m_startDownloading)
            co_await UI::Constants::WaitForLoading;
        StartDownload();
    }
    const engine::Ref<AssetBundleManager> bundles = AssetBundleManager::Instance();
    const auto needed = bundles->GetPatchInfo(m_assetBundleGroups, AssetBundleManager::AlsoAddOthers::No);
    if (m_allDownloadCheck) bundles->allPatchInfo()->UpdateDownloadInfo(AllPatchInfo::ResetInitialDownload::No);
    while (m_allDownloadCheck ? bundles->allPatchInfo()->downloadInfo().needsToDecompressed()
                              : AssetBundleManager::NeedsToWait(needed, AssetBundleManager::State::Decompressed))
        co_await UI::Constants::WaitForLoading;
    bundles->allPatchInfo()->UpdateLastDateTime();
    ShowProgress(false);
    co_await StringMng::Instance().InitializationPostFontAsync();
    GoOn();
}

void PatchInWebToonUI::StartDownload() {
    DownloadAndDecompressAssetBundlesAsyncOperation::Start(
        AssetBundleManager::Instance()->GetPatchInfo(m_assetBundleGroups, AssetBundleManager::AlsoAddOthers::Yes),
        WhenFailed::Restart);
    ShowProgress(true);
}

void PatchInWebToonUI::GoOn() {
    if (!m_useNextDeepLink)
        Close();
    else if (m_nextScene.empty())
        engine::AsyncStepExecutor::Start(DeepLinkManager::MoveWithDeepLinkByCoroutine(m_nextDeepLink, Tween::Yes));
    else
        UI::Manager::LoadSceneAsync(m_nextScene, {.deepLink = m_nextDeepLink, .resetManually = true});
}

} // namespace game
