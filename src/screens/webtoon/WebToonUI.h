/// The reader of comics: of the story's chapters, or of the season's comic. It holds one chapter view at a time.
///
///     co_await WebToonUI::OpenMine({.targetChapter = 1}, [](const auto& reader) { reader->ShowCloseButton(true); });
#pragma once

#include "ui/framework/views/ViewController.h"

namespace game {

class InteractiveWebToonItem;

class WebToonUI : public ViewControllerInModal {
    ENGINE_CLASS(WebToonUI, ViewControllerInModal)

public:
    using ViewCallback = ActionWith<const engine::Ref<WebToonUI>&>;

    struct Options {
        bool needToDownload = false;
        bool transparent = false;
        std::int32_t targetChapter = 0; ///< One that can't be read yet gives way to the very beginning.
        std::int32_t targetpage = 0;
        bool openNextChapter = false; ///< Otherwise the reader closes at the chapter's end.
    };

    // Both hand the reader to `view` when it is open.

    static engine::Routine OpenMine(Options options, ViewCallback view = {}, ViewCallback overrideOnBackPressed = {});
    /// `path` is the comic's template. The one that the season names goes before it.
    static engine::Routine OpenSeasonComic(std::string path = {}, ViewCallback view = {}, Action closeCallBack = {});

    /// Whether the chapter is known, and built in or downloaded.
    bool CheckAssetBundleState(std::int32_t chapter) const;
    /// Whether all bundles with that word in their name are ready to be loaded.
    static bool IsDecompressedBundle(std::string_view name);

    std::int32_t chapter() const { return m_chapter; }
    std::int32_t page() const { return m_page; }
    void SetPage(std::int32_t page) { m_page = page; }
    bool needToDownload() const { return m_needToDownload; }
    const std::vector<std::string>& interactiveWebtoonNames() const { return m_InteractiveWebtoonNames; }

    void ShowCloseButton(bool show);
    engine::Ref<engine::GameObject> DownloadButton() const { return m_downloadButtonToggle; }
    engine::Ref<engine::GameObject> SkipButton() const { return m_skipButtonToggle; }

    void Close(Tween tween = Tween::Yes) override;
    void OnBackPressed(bool pressed) override;

    // For the template's buttons.

    void OnClickNext();
    void OnClickDownload() { OnClickDownloadButton(); }
    void OnClickSkip() { OnClickSkipButton(); }

    Action OnChangedCurrentPage; ///< When the page's number has grown, before that page is shown.
    Action OnFinishedPage;       ///< The player has read past the last chapter.
    Action OnClickDownloadButton;
    Action OnClickSkipButton;
    Action OnClose;
    ViewCallback overrideOnBackPressed;

protected:
    void OnViewCreate() override;
    void OnViewWillAppear(bool first) override;
    void OnViewDidAppear(bool first) override;
    void OnViewDestroy() override;

private:
    /// False when there is nothing to show.
    bool SetWebToon(std::int32_t chapter, std::int32_t page, bool isSeasonComic);
    std::string SeasonComicName() const;
    void ReplaceChapterView(const std::string& viewName);
    void DestroyChapterView();
    bool ShowPage();
    void HideNextButton();
    void ShowNextButton();

    std::vector<std::string> m_InteractiveWebtoonNames; // of each chapter's view
    engine::Ref<engine::GameObject> m_parent;
    engine::Ref<engine::GameObject> m_nextButton;
    engine::Ref<engine::GameObject> m_closeButton;
    engine::Ref<engine::GameObject> m_downloadButtonToggle;
    engine::Ref<engine::GameObject> m_skipButtonToggle;

    std::int32_t m_chapter = 0;
    std::int32_t m_page = 0;
    engine::Ref<InteractiveWebToonItem> m_currentWebToon;
    std::string m_seasonComicPath;
    bool m_isSeasonComic = false;
    bool m_openNextChapter = false;
    bool m_needToDownload = false;
};

} // namespace game
