#include "screens/webtoon/WebToonUI.h"

#include "assets/bundles/AssetBundleManager.h"
#include "core/scene/SceneObjects.h"
#include "screens/webtoon/InteractiveWebToonItem.h"
#include "state/Holder.h"
#include "state/season/SeasonPassTF.h"
#include "tables/localize/StringMng.h"
#include "ui/framework/making/CreateUIView.h"
#include "ui/framework/manager/Manager.h"

namespace game {

using engine::Ref;
using engine::Routine;

CLASS_TABLE(WebToonUI, FIELD(m_InteractiveWebtoonNames), NEEDED_FIELD(m_parent), NEEDED_FIELD(m_nextButton),
            NEEDED_FIELD(m_closeButton), NEEDED_FIELD(m_downloadButtonToggle), NEEDED_FIELD(m_skipButtonToggle),
            METHOD(OnClickNext), METHOD(OnClickDownload), METHOD(OnClickSkip))

namespace {

/// Null unless the season names a comic that this client has.
const ViewTable::Item* FindComicOfSeason() {
    const Ref<SeasonPassTF> season = FindHolder<SeasonPassTF>();
    if (!season || !season->resPath() || season->resPath()->webtoon().empty()) return nullptr;
    return UI::Manager::viewTable().GetViewFromAssetPath(season->resPath()->webtoon());
}

} // namespace

// Opening and closing

Routine WebToonUI::OpenMine(Options options, ViewCallback view, ViewCallback overrideOnBackPressed) {
    const Ref<WebToonUI> reader = co_await CreateUIViewAsyncOperation<WebToonUI>::Start();
    if (!reader) co_return;
    if (!reader->CheckAssetBundleState(options.targetChapter)) options.targetChapter = options.targetpage = 0;
    reader->m_needToDownload = options.needToDownload;
    reader->SetTransparent(options.transparent);
    reader->m_chapter = options.targetChapter;
    reader->m_page = options.targetpage;
    reader->m_isSeasonComic = false;
    reader->m_openNextChapter = options.openNextChapter;
    reader->overrideOnBackPressed = std::move(overrideOnBackPressed);
    reader->Open();
    view(reader);
}

Routine WebToonUI::OpenSeasonComic(std::string path, ViewCallback view, Action closeCallBack) {
    const Ref<WebToonUI> reader = co_await CreateUIViewAsyncOperation<WebToonUI>::Start();
    if (!reader) co_return;
    const ViewTable::Item* ofSeason = FindComicOfSeason();
    reader->SetTransparent(false);
    reader->m_seasonComicPath = ofSeason ? ofSeason->assetPath() : std::move(path);
    reader->m_isSeasonComic = true;
    reader->OnClose = std::move(closeCallBack);
    reader->ShowCloseButton(true);
    reader->Open();
    view(reader);
}

void WebToonUI::OnViewCreate() {
    ViewControllerInModal::OnViewCreate();
    StringMng::Instance().LoadFontByLoadType(LoadType::Webtoon, FontData::From::Client);
}

void WebToonUI::OnViewWillAppear(bool first) {
    ViewControllerInModal::OnViewWillAppear(first);
    if (first) SetWebToon(m_chapter, m_page, m_isSeasonComic);
}

void WebToonUI::OnViewDidAppear(bool first) {
    ViewControllerInModal::OnViewDidAppear(first);
    if (!m_currentWebToon) Close();
}

void WebToonUI::OnViewDestroy() {
    DestroyChapterView();
    StringMng::Instance().UnloadFontByLoadType(LoadType::Webtoon);
    ViewControllerInModal::OnViewDestroy();
}

void WebToonUI::Close(Tween tween) {
    OnClose();
    ViewControllerInModal::Close(tween);
}

void WebToonUI::OnBackPressed(bool pressed) {
    if (overrideOnBackPressed)
        overrideOnBackPressed(this);
    else
        ViewControllerInModal::OnBackPressed(pressed);
}

// What can be read

bool WebToonUI::CheckAssetBundleState(std::int32_t chapter) const {
    if (chapter < 0 || chapter >= std::ssize(m_InteractiveWebtoonNames)) return false;
    const ViewTable::Item* item =
        UI::Manager::viewTable().GetViewFromName(m_InteractiveWebtoonNames[static_cast<size_t>(chapter)]);
    if (!item) return false;
    return item->isBuiltIn() || (IsDecompressedBundle("webtoon_common") &&
                                 IsDecompressedBundle(engine::Format("webtoon_chapter{0:00}", chapter + 1)));
}

bool WebToonUI::IsDecompressedBundle(std::string_view name) {
    if (name.empty()) return false;
    const std::shared_ptr<AllPatchInfo>& catalogue = AssetBundleManager::Instance()->allPatchInfo();
    if (!catalogue) return true;
    return std::ranges::all_of(catalogue->TryGetPatchInfosByKeyword(name), [&](const AllPatchInfo::Bundle& bundle) {
        return !catalogue->IsSameVariant(*bundle) ||
               bundle->downloadAndLoadState >= PatchInfo::DownloadAndLoadState::Decompressed;
    });
}

std::string WebToonUI::SeasonComicName() const {
    constexpr std::string_view Extension = ".prefab";
    if (m_seasonComicPath.empty()) return "WebToon_SeasonPass";
    std::string name = m_seasonComicPath.substr(m_seasonComicPath.rfind('/') + 1);
    if (name.ends_with(Extension)) name.resize(name.size() - Extension.size());
    return name;
}

// Turning the pages

bool WebToonUI::SetWebToon(std::int32_t chapter, std::int32_t page, bool isSeasonComic) {
    m_page = page;
    if (isSeasonComic) {
        ReplaceChapterView(SeasonComicName());
    } else {
        if (chapter >= std::ssize(m_InteractiveWebtoonNames)) OnFinishedPage();
        if (!CheckAssetBundleState(chapter)) return chapter != 0 && SetWebToon(0, 0, false);
        if (!m_currentWebToon || chapter != m_chapter) {
            m_chapter = chapter;
            ReplaceChapterView(m_InteractiveWebtoonNames[static_cast<size_t>(chapter)]);
        }
    }
    ShowPage();
    return static_cast<bool>(m_currentWebToon);
}

void WebToonUI::ReplaceChapterView(const std::string& viewName) {
    DestroyChapterView();
    m_currentWebToon = CreateUIView<InteractiveWebToonItem>(viewName);
    if (!m_currentWebToon) return;
    m_currentWebToon->webToonUI = this;
    m_currentWebToon->SetParent(m_parent);
    m_currentWebToon->Show();
}

void WebToonUI::DestroyChapterView() {
    if (const Ref<InteractiveWebToonItem> shown = std::exchange(m_currentWebToon, nullptr)) shown->Destroy();
}

bool WebToonUI::ShowPage() {
    return m_currentWebToon &&
           m_currentWebToon->Show(m_page, {this, [this] { HideNextButton(); }}, {this, [this] { ShowNextButton(); }});
}

void WebToonUI::OnClickNext() {
    ++m_page;
    OnChangedCurrentPage();
    if (ShowPage()) return;
    if (!m_openNextChapter || !SetWebToon(m_chapter + 1, 0, false)) Close();
}

void WebToonUI::ShowCloseButton(bool show) {
    m_closeButton->SetActive(show);
}

void WebToonUI::HideNextButton() {
    m_nextButton->SetActive(false);
}

void WebToonUI::ShowNextButton() {
    m_nextButton->SetActive(true);
}

} // namespace game
