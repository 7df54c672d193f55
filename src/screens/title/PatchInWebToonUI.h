/// Stands on the screen while asset bundles are being downloaded, then goes on to a scene or a view.
#pragma once

#include "ui/framework/making/OpenAndWait.h"

#include <span>

namespace game {

class PatchInWebToonUI : public ViewControllerInMain {
    ENGINE_CLASS(PatchInWebToonUI, ViewControllerInMain)

public:
    /// The link that opens it. The next link is escaped in it, with "%" and two digits for each sign that means
    /// something in a link.
    static std::string GetDeepLink(std::string_view nextScene, std::string_view nextDeepLink,
                                   std::span<const std::string> assetBundleGroups, bool askDownload);
    /// Asks the player to download all that is missing, and goes on to the link when the groups are there.
    static std::shared_ptr<engine::AsyncOperation> OpenAndWait(std::string nextDeepLink,
                                                               std::vector<std::string> assetBundleGroups);

    void SetDeepLink(std::string nextDeepLink) { m_nextDeepLink = std::move(nextDeepLink); }
    void SetAssetBundleGroups(std::vector<std::string> groups) { m_assetBundleGroups = std::move(groups); }
    /// Without it the view just closes at the end.
    void SetUseNextDeepLink(bool useDeepLink) { m_useNextDeepLink = useDeepLink; }
    /// Waits for the whole catalogue instead of the groups.
    void SetAllDownloadCheck(bool allDownloading) { m_allDownloadCheck = allDownloading; }

    void SetParameters(const ViewParameters& parameters) override;
    void OnBackPressed(bool pressed) override;

    /// For the template's button, which shows when the player has put the download off.
    void OnClickDownload();

protected:
    void OnViewDidAppear(bool first) override;
    void OnViewDestroy() override;

private:
    engine::Routine WaitAndDownload();
    void StartDownload();
    void GoOn();

    engine::Ref<engine::GameObject> downloadButton;

    std::string m_nextScene;
    std::string m_nextDeepLink;
    std::vector<std::string> m_assetBundleGroups;
    bool m_askDownload = false;
    bool m_startDownloading = false;
    bool m_allDownloadCheck = false;
    bool m_useNextDeepLink = true;
};

} // namespace game
