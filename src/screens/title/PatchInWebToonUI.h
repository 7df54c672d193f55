/// Lets the player read the webtoon while asset bundles are being downloaded, then goes on to a scene or a view.
#pragma once

#include "ui/framework/making/OpenAndWait.h"

#include <span>

namespace game {

class PatchInfo;
class WebToonUI;

class PatchInWebToonUI : public ViewControllerInMain {
    ENGINE_CLASS(PatchInWebToonUI, ViewControllerInMain)

public:
    class OpenAndWaitAsyncOperation;

    /// The link that opens it. The next link is escaped in it, with "%" and two digits for each sign that means
    /// something in a link.
    static std::string GetDeepLink(std::string_view nextScene, std::string_view nextDeepLink,
                                   std::span<const std::string> assetBundleGroups, bool askDownload);

    void SetDeepLink(std::string nextDeepLink) { m_NextDeepLink = std::move(nextDeepLink); }
    /// Leads on to a second patch view, which these parameters are for.
    void SetDeepLink(std::string_view nextScene, std::string_view nextDeepLink,
                     std::span<const std::string> assetBundleGroups, bool askDownload);
    void SetAssetBundleGroups(std::vector<std::string> groups) { m_AssetBundleGroups = std::move(groups); }
    /// Without it the view just closes at the end.
    void SetUseNextDeepLink(bool useDeepLink) { m_useNextDeepLink = useDeepLink; }
    /// Waits for the whole catalogue instead of the groups.
    void SetAllDownloadCheck(bool allDownloading) { m_allDownloadCheck = allDownloading; }

    const std::string& nextScene() const { return m_NextScene; }
    const std::string& nextDeepLink() const { return m_NextDeepLink; }
    const std::vector<std::string>& assetBundleGroups() const { return m_AssetBundleGroups; }
    /// Whether it starts the download, once the player agrees. Otherwise one must be running.
    bool askDownload() const { return m_AskDownload; }
    bool AllDownloadCheck() const { return m_allDownloadCheck; }

    void SetParameters(const ViewParameters& parameters) override;
    bool CanComeBack() const override { return false; }
    void OnBackPressed(bool pressed) override;

    /// The stored settings that say how far the player has read.
    static constexpr const char* chapterPrefsKey = "WEBTOON_CHAPTER_ID";
    static constexpr const char* pagePrefsName = "WEBTOON_Page_ID";
    /// Whether the player was ever asked about a download.
    static constexpr const char* askedPrefsKey = "WEBTOON_Asked";
    /// A page of the first chapter, counted from 0.
    static constexpr std::int32_t LastPageBeforeQuestion = 2;

protected:
    void OnViewDidAppear(bool first) override;
    void OnFrame() override;
    void OnViewDestroy() override;

private:
    using Bundles = std::vector<std::shared_ptr<PatchInfo>>;

    engine::Routine OpenWebToonUI();
    void TakeReader(const engine::Ref<WebToonUI>& reader);
    /// How far the player has read.
    void SavePlace() const;

    // What the reader calls.

    void AskAssetBundlesDownloding();
    void OnClickDownload();
    void OnClickSkip() { m_skipWebToon = true; }
    void ShowSkipMessage();

    /// Only the first call starts the download.
    void StartWaitAndDownload();
    engine::Routine WaitAndDownload();
    engine::Routine AskAbout(Bundles allPatchInfo, float fileSize);
    /// Ends when the question is open. Next to nothing is downloaded without it.
    engine::Routine ShowMessage(float fileSize);
    void SetStartDownloading(bool startDownloading);
    engine::Routine WaitForBundles(Bundles allPatchInfoFiltered);
    engine::Routine WaitShowSkipMessage();
    void ShowSkipButton();
    void GoOn();

    std::string m_NextScene;
    std::string m_NextDeepLink;
    std::vector<std::string> m_AssetBundleGroups;
    bool m_AskDownload = false;
    bool m_allDownloadCheck = false;
    bool m_useNextDeepLink = true;

    engine::Ref<WebToonUI> m_webToonUI;
    std::optional<engine::RoutineHandle> m_waitAndDownload;
    bool m_startDownloading = false;   // the player has agreed
    bool m_completeAndWaiting = false; // the bundles are here, and the player still reads
    bool m_skipWebToon = false;        // the player wants to leave
};

/// Opens the view, which goes on to the link when the groups are there.
class PatchInWebToonUI::OpenAndWaitAsyncOperation : public OpenAndWaitViewControllerAsyncOperation<PatchInWebToonUI> {
public:
    static std::shared_ptr<engine::AsyncOperation> Start(std::string nextDeepLink,
                                                         std::vector<std::string> assetBundleGroups, bool askDownload);
};

} // namespace game
